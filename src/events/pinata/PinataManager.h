#pragma once
// A piñata in the shape of a dog that is broken open after levels won in a row, three times in each run of
// the event. A lost level begins the count anew.
#include "activities/BaseTimeActivityManager.h"
#include "activities/track/TrackPage.h"
#include "events/pinata/PinataData.h"
#include "events/pinata/PinataTable.h"

namespace events {

class PinataManager : public TimeActivityOf<PinataManager, PinataData, Poster_Pinata> {
 public:
  PinataManager();
  bool IsOpen() override;
  TrackState Track() const;  // for its page and its icon

  void OnLevelEnds(LevelEnd end) override;

 private:
  void OnReady() override;
  bool OnSettle() override;
  void OnClose() override;

  void CountWin();
  void BeginAnew();
  bool IsRewardDue() const;
  bool TryClaimPinataReward();
  void OnClaimRewardComplete();
};

namespace event {
inline constexpr app::Event<> OnPinataStageChanged{"OnPinataStageChanged"};
}

}  // namespace events
