#pragma once
// What home asks of the rounds that a player plays for a rank once all levels are won: InfiniteLevelsManager
// and InfiniteLevelProgressData. While they are open, their button takes the place of the hammer.
#include <optional>

#include "app/EventDispatcher.h"
#include "core/ServiceBase.h"

namespace home {

class InfiniteLevels : public core::ServiceBase<InfiniteLevels> {
 public:
  struct PlayerData {
    int rank = 0;
    int current_level = 0;  // won in this round
  };

  virtual bool IsOpen() { return false; }
  virtual void Play() {}                                            // the play button was tapped
  virtual std::optional<PlayerData> GetPlayerData() { return {}; }  // none until the player has a rank
  virtual int TakeFormerRank() { return 1; }  // before it last changed; the next answer is the current one
  virtual double GetInfiniteLevelRemainTime() { return 0; }  // seconds
  virtual int GetOldStage() { return 1; }                    // which its button is dressed for
  virtual int GetCanClaimProgressRewardCount() { return 0; }

  virtual void OpenContest() {}  // pop-ups of home: the ranks, and once it is over what was won
  virtual void OpenSettlement() {}
  virtual bool NeedsBtnGuide() { return false; }
  virtual void SetBtnGuideSeen() {}
};

namespace event {
using app::Event;
inline constexpr Event<> OnInfiniteLevelOpen{"OnInfiniteLevelOpen"};
inline constexpr Event<> OnInfiniteLevelCloseRefreshHomepage{"OnInfiniteLevelCloseRefreshHomepage"};
inline constexpr Event<> OnInfiniteLevelRankChange{"OnInfiniteLevelRankChange"};
inline constexpr Event<> OnInfiniteLevelBtnGuide{"OnInfiniteLevelBtnGuide"};
inline constexpr Event<> OnInfiniteLevelRewardCountChange{"OnInfiniteLevelRewardCountChange"};
// What a level has brought flies to the button: one by one, then all are there.
inline constexpr Event<> OnInfiniteBtnCollectOne{"OnInfiniteBtnCollectOne"};
inline constexpr Event<> OnInfiniteLevelCollectAnimEnd{"OnInfiniteLevelCollectAnimEnd"};
}  // namespace event

}  // namespace home
