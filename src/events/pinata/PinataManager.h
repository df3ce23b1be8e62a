#pragma once
// A piñata in the shape of a dog that is broken open after levels won in a row, three times in each run of
// the event. A lost level begins the count anew.
#include "activities/BaseTimeActivityManager.h"
#include "activities/EventProgress.h"
#include "events/pinata/PinataData.h"
#include "events/pinata/PinataTable.h"
#include "level/windows/end/SaveDialogTable.h"

namespace events {

class PinataManager : public TimeActivityOf<PinataManager, PinataData, Poster_Pinata> {
 public:
  PinataManager();
  EventProgress Progress() const;  // for its page and its icon
  int NextPrizes() const;          // a bundle; 0: all are claimed
  std::optional<level::LevelStake> AtStake();

  void OnLevelEnds(LevelEnd end) override;

 private:
  std::optional<EventPrize> DuePrize() override;
  bool IsAllWon() const override;
  bool IsPageDue() override { return !Data().mainPagePopped; }
  void OnPageShown() override { Data().mainPagePopped = 1; }
  void OnClose() override;
  void CountWin();
  void BeginAnew();
};

namespace event {
inline constexpr core::Event<> OnPinataStageChanged{"OnPinataStageChanged"};
}

}  // namespace events
