#pragma once
// On Sundays won levels bring twice as much to the merging event that runs. There is no boost without one, and it
// ends with it. A level gets what held when it began.
#include "activities/BaseTimeActivityManager.h"
#include "activities/merge/boost/MergeBoostData.h"
#include "activities/merge/IMergePassActivity.h"

namespace activities {

class MergeBoostManager : public TimeActivityOf<MergeBoostManager, MergeBoostData, Poster_MergeBoost> {
 public:
  MergeBoostManager();
  bool IsOpen() override { return GetBoostableHost() && BaseTimeActivityManager::IsOpen(); }
  bool IsBoostActive() { return IsOpen() && BoostMultiplier() > 1; }
  static int BoostMultiplier() { return Data().boostMultiplier; }
  static IMergePassActivity*
  GetBoostableHost();  // the event that goes on and still has something to make; or null
  void TellOfIt();     // once a run, when that event can be shown
  int ForNextLevel() { return IsBoostActive() ? BoostMultiplier() : 1; }  // times as much; 1: nothing more
  void OnHostCollectOver(int finalCount) const;                           // in the level just won

 private:
  void OnOpen() override;
  void OnReady() override;
  bool OnSettle() override { return true; }
  void OnClose() override;
  bool ExtraOpenCondition() override;
  void OnAnyActivityClosed(int activityId);
  void RefreshLoopNum() const;
};

namespace event {
inline constexpr core::Event<bool> MergeBoostStateChanged{"MergeBoostStateChanged"};  // it is there now
}

}  // namespace activities
