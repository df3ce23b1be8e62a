/*
 * Runs a boost that has no event of its own to show and lives off a host, the first merging event
 * that goes on and isn't finished. Opening settles the multiplier in the stored data, levels then
 * add to two counters, and closing reports the counters and clears them. IsOpen asks for the host
 * anew each time, so the boost stops counting as open as soon as none is left, even before OnClose
 * runs.
 */
#include "activities/merge/boost/MergeBoostManager.h"

#include "activities/Activities.h"
#include "activities/merge/boost/UICtrlMergeBoostActivate.h"
#include "analytics/Report.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

using core::EventDispatcher;
using ui::AutoPopUIManager;

namespace {

// The open condition looks for a running host, so the boost is given a late place in the order of
// state checks.
constexpr int kAfterItsHosts = 100;

}  // namespace

MergeBoostManager::MergeBoostManager()
    : TimeActivityOf(
          {.ActivityID = 68, .ActivityName = "merge_boost_activity", .CheckStateOrder = kAfterItsHosts}) {
  EventDispatcher::AddListener(event::OnActivityClosed,
                               engine::On<&MergeBoostManager::OnAnyActivityClosed>(this));
}

// With several hosts at once, the first in the order of the activity list wins.
IMergePassActivity* MergeBoostManager::GetBoostableHost() {
  for (BaseTimeActivityManager* event : ActivityList::All().Managers()) {
    auto* host = dynamic_cast<IMergePassActivity*>(event);
    if (host && event->GoesOn() && !host->IsAllFinished()) return host;
  }
  return nullptr;
}

bool MergeBoostManager::ExtraOpenCondition() {
  return Poster_MergeBoost::Instance().GetBoostEffect() > 1 && GetBoostableHost();
}

// ---------------------------------------------------------------- its run

// How much it brings is settled as the run begins.
void MergeBoostManager::RefreshLoopNum() const {
  const int loop = Schedule().GetLoopNumByTime(player::User::Instance().AppTime);
  // Without a valid run number nothing is touched, so the data of the last run stays.
  if (loop < 1) return;
  if (Data().loopNum != loop) {
    Data().loopNum = loop;
    Data().hasPoppedThisCycle = false;
    Data().boostLevelNum = 0;
    Data().boostMergeNum = 0;
    Data().boostMultiplier = 0;
  }
  // Set only while it is still 0, so a changed setting doesn't alter a run that has begun.
  // RefreshLoopNum may therefore be called any number of times.
  if (BoostMultiplier() < 1) Data().boostMultiplier = Poster_MergeBoost::Instance().GetBoostEffect();
}

void MergeBoostManager::OnOpen() {
  RefreshLoopNum();
  // Sends IsOpen() and not simply true, because that also asks for a host.
  EventDispatcher::Notify(event::MergeBoostStateChanged, IsOpen());
}

void MergeBoostManager::OnReady() {
  RefreshLoopNum();
  TellOfIt();
}

void MergeBoostManager::TellOfIt() {
  // By a date that may be wrong it may still go on; it invites nobody any more.
  if (Data().hasPoppedThisCycle || !IsBoostActive() || RemainTime() < 1) return;
  // IsBoostActive() above has already made sure that there is a host, so the pointer needs no
  // check here.
  if (!GetBoostableHost()->Event().IsRunning()) return;
  auto pop =
      AutoPopUIManager::CreateConfig<UICtrlMergeBoostActivate>(ui::UIPopDefinitionEnum::MERGE_BOOST_ACTIVATE);
  pop.Condition = [this] { return IsBoostActive(); };
  pop.OpenCallback = [] {
    // Noted in the callback and not when the popup is queued, so one that never opens doesn't use
    // up the run's only telling.
    Data().hasPoppedThisCycle = true;
    IMergePassActivity* host = GetBoostableHost();
    const int row = host ? host->Event().Schedule().GetTimeCtrlId() : -1;
    analytics::Report("MergeBoost_Pop_Show", {{"activity_id", std::to_string(row)}});
  };
  AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

void MergeBoostManager::OnClose() {
  // The report has to come before the counters are cleared. The multiplier and hasPoppedThisCycle
  // stay until a new run number replaces them.
  analytics::Report("MergeBoost_Finish", {{"level_number", std::to_string(Data().boostLevelNum)},
                                          {"merge_number", std::to_string(Data().boostMergeNum)}});
  Data().boostLevelNum = 0;
  Data().boostMergeNum = 0;
  EventDispatcher::Notify(event::MergeBoostStateChanged, false);
}

void MergeBoostManager::OnAnyActivityClosed(int activityId) {
  // The boost's own closing is left out, or it would try to end itself again.
  if (activityId != Def.ActivityID && IsActivityOpenByTime() && !GetBoostableHost()) End();
}

// ---------------------------------------------------------------- what levels bring

void MergeBoostManager::OnHostCollectOver(int finalCount) const {
  const int multiplier = boosters::BuffSystemManager::Instance().OfLevel().merging;
  if (finalCount < 1 || multiplier < 2) return;
  ++Data().boostLevelNum;
  // Adds only the extra part of a total that already holds the boost. With a multiplier of 2, a
  // count of 10 adds 10 - 5 = 5; a count of 7 adds 7 - 3 = 4, as the division rounds down.
  Data().boostMergeNum += finalCount - finalCount / multiplier;
}

}  // namespace activities
