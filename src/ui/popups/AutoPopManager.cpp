/*
 * Finds the registered pop-ups that are due at a moment of home and counts those that were seen. A
 * check compares the row of conditions with the player's counters, asks the extra condition, then
 * runs the open method. It leaves the counters of showings alone: OnOpened changes them, so a
 * pop-up can be found due several times before it is first seen.
 */
#include "ui/popups/AutoPopManager.h"

#include <algorithm>

#include "core/DebugView.h"
#include "engine/base/Guard.h"
#include "player/User.h"

namespace ui {
namespace {

using player::User;

bool AreMet(const AutoPopConditionConfig& config, int id) {
  const User& user = User::Instance();
  // A limit of -1 switches the test off. Minimums include their value, maximums don't: with
  // MaxPopTimes 3 a pop-up passes after 0, 1 or 2 showings and fails after 3.
  const auto isAtLeast = [](int value, int wanted) { return wanted == -1 || value >= wanted; };
  const auto isBelow = [](int value, int most) { return most == -1 || value < most; };
  if (!isAtLeast(user.MaxLevel, config.MinLevel) || !isAtLeast(user.Day_n, config.MinInstallDay) ||
      !isAtLeast(user.ActiveDay, config.MinActivityDay) ||
      !isBelow(user.GetLifeTimeWindowPopTimes(id), config.MaxPopTimes) ||
      !isBelow(user.GetDailyWindowPopTimes(id), config.DailyMaxPopTimes)) {
    return false;
  }
  switch (config.Scene) {
    case PopScene::AfterLogin:
      return isAtLeast(user.DailyLoginTimes, config.DailyMinLoginTimes);
    case PopScene::AfterLevelSuccess:
      return isAtLeast(user.DailySuccessTimes, config.DailyMinSucceedTimes) &&
             isAtLeast(user.GetSuccessTimesWhenWindowPoped(id), config.SucceedTimesAfterLastPop);
    case PopScene::AfterLevelFailed:
      return isAtLeast(user.DailyFailedTimes, config.DailyMinFailedTimes);
    default:
      return true;
  }
}

}  // namespace

void BasePopManager::Register(AutoPop pop) {
  if (!GetAutoPopConditionConfig(int(pop.ID))) {
    core::DebugView::Assert("no conditions for pop-up " + std::to_string(int(pop.ID)));
  }
  m_checkItems.push_back(std::move(pop));
}

void BasePopManager::CheckAutoPopCondition(PopScene scene) {
  // A copy, since a callback may register another pop-up and so move the elements of m_checkItems
  // under the loop.
  for (const AutoPop& pop : std::vector(m_checkItems)) {
    const AutoPopConditionConfig* config = GetAutoPopConditionConfig(int(pop.ID));
    if (!config || config->Scene != scene) continue;
    engine::Guarded("pop-up check", [&] { CheckAutoPopCondition(pop, *config); });
  }
}

// The extra condition is asked in any case: what it finds may have to be settled without the pop-up.
void BasePopManager::CheckAutoPopCondition(const AutoPop& pop, const AutoPopConditionConfig& config) {
  // Settled first, so that what the extra condition changes in the player's counters has no say in
  // this check.
  const bool isDue = AreMet(config, int(pop.ID));
  if (pop.ExtraCondition && !pop.ExtraCondition()) {
    if (pop.OnExtraConditionFailed) pop.OnExtraConditionFailed();
    return;
  }
  if (isDue) ExecuteOpenMethod(pop);
}

void BasePopManager::OnOpened(UIPopDefinitionEnum id) {
  const auto pop = std::ranges::find(m_checkItems, id, &AutoPop::ID);
  if (pop == m_checkItems.end()) return;
  User& user = User::Instance();
  user.AddLifeTimeWindowPopTimes(int(id));
  user.AddDailyWindowPopTimes(int(id));
  user.ClearSuccessTimesWhenWindowPoped(int(id));
  if (pop->OnOpened) engine::Guarded("a pop-up that was seen", pop->OnOpened);
}

}  // namespace ui
