/*
 * Takes a timed buff from the first level passed to its end. Won levels raise dailyPassedLevel
 * until isNeedSendReward is set, the reward window leads to SendBuffTimeAfterAnimate, and Tick
 * ends the buff when its time is up. The state lives in the stored record, so OnReady can show a
 * reward again that hasn't been taken yet.
 */
#include "activities/buffs/TimedBuffManager.h"

#include <algorithm>

#include "activities/TimeActivityControllerManager.h"
#include "home/buffs/HomeBuffs.h"
#include "level/windows/before/UICtrlMenuPlay.h"

namespace activities {
namespace {

void TellHome() { core::EventDispatcher::Notify(home::event::OnCheckHomepageBuffState); }

}  // namespace

bool TimedBuffManager::IsPrecedingActivityActivatedToday() const {
  // Goes by the timetable's row alone; a missing row counts as no preceding event.
  const auto* row = config::GameTable::TimeActivityControllerTableAsset.Lookup(Schedule().GetTimeCtrlId());
  return row && row->PreOpenControlID > 0;
}

bool TimedBuffManager::IsOnTheWay() {
  // Where no more levels are needed the buff is earned at the target itself, so it is never on the
  // way.
  const bool isAnnounced = Run().dailyPassedLevel >= GetTargetLevelNum() && GetActivationLevelNum() > 0;
  return isAnnounced && Run().finishTime == 0 && IsOpen();
}

// ---------------------------------------------------------------- its event

void TimedBuffManager::OnOpen() {
  LevelBuffManager::OnOpen();
  TellHome();
}

bool TimedBuffManager::IsPageDue() {
  return !Run().isPageSeen && !Run().isNeedSendReward && IsOnTheWay() && !IsHeldBack();
}

void TimedBuffManager::OnReady() {
  LevelBuffManager::OnReady();
  if (Run().isNeedSendReward) ShowSendRewardView();
}

// What was earned is still shown, and runs to its end.
bool TimedBuffManager::OnSettle() {
  if (Run().isNeedSendReward) ShowSendRewardView();
  // True only when the reward has been taken and the buff has run out.
  return !Run().isNeedSendReward && !Run().isBuffActivated;
}

void TimedBuffManager::OnClose() {
  LevelBuffManager::OnClose();
  Run().isBuffActivated = false;
  TellHome();
}

bool TimedBuffManager::IsBuffOfEventActive(int activityId) {
  // An unknown id or an event of another kind gives null here, and so false.
  const auto* event = dynamic_cast<const TimedBuffManager*>(
      TimeActivityControllerManager::Instance().GetActivityManager(activityId));
  return event && event->IsBuffActive();
}

void TimedBuffManager::PopMain(bool resumeMenuPlay) {
  const auto reopenCard = [] { level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enNone); };
  resumeMenuPlay ? OpenPage(nullptr, reopenCard) : OpenPage();
}

// ---------------------------------------------------------------- earned

void TimedBuffManager::OnLevelEnds(LevelEnd end) {
  // Once this run's buff has ended, further levels are no longer counted and can't earn another.
  const bool isOver = Run().finishTime > 0 && !IsBuffActive();
  if (end != LevelEnd::Won || !IsUnderWay() || isOver) return;
  const int passed = ++Run().dailyPassedLevel, target = GetTargetLevelNum();
  if (GetBuffRemainTime() > 0) {
    ++Run().dailyPassedLevelWithBuff;
    return;
  }
  // The level is already counted here. With a target of 10 and 5 more, a player held back until 17
  // levels earns the buff with the 18th.
  if (IsHeldBack()) return;
  const int more = std::max(GetActivationLevelNum(), 0);
  if (passed < target + more) {
    if (passed == target) PopMain(false);
    return;
  }
  Run().isNeedSendReward = true;
  // With nothing more to pass, the target's page wasn't opened in the branch above, so it is
  // opened here.
  if (more == 0) PopMain(false);
  if (IsOpen()) ShowSendRewardView();  // else with its pictures
}

void TimedBuffManager::SendBuffTimeAfterAnimate() {
  // Adds the time once for each reward, even if this is called again.
  if (!Run().isNeedSendReward) return;
  SendBuffTime();
  Run().isBuffActivated = true;
  Run().isNeedSendReward = false;
  OnBuffStarts();
  TellHome();
}

// One that runs still is made longer.
void TimedBuffManager::SendBuffTime() {
  const auto now = int64_t(Now());
  const auto length = int64_t(GetBuffTime());
  // At 1000 with a finish at 1600, a length of 1800 gives 3400; without a running buff it gives
  // 2800. A length below 1 lasts as long as the event.
  Run().finishTime = length < 1 ? now + int64_t(std::max(RemainTime(), 0.0))
                                : std::max(Run().finishTime.Get(), now) + length;
  Run().dailyPassedLevelWithBuff = 0;
}

void TimedBuffManager::Tick() {
  // Waits for a valid clock, so that a wrong date can't end the buff early. The flag goes down
  // first, so OnBuffEnds is called once.
  if (!Run().isBuffActivated || !IsOverForGood()) return;
  Run().isBuffActivated = false;
  TellHome();
  OnBuffEnds();
}

}  // namespace activities
