#include "ui/popups/AutoPopManager.h"

#include "core/DebugView.h"
#include "engine/base/Guard.h"
#include "player/User.h"

namespace ui {
namespace {

using player::User;

bool AreMet(const AutoPopConditionConfig& config, int id) {
  const User& user = User::Instance();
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
  for (const AutoPop& pop : std::vector(m_checkItems)) {
    const AutoPopConditionConfig* config = GetAutoPopConditionConfig(int(pop.ID));
    if (!config || config->Scene != scene) continue;
    engine::Guarded("pop-up check", [&] { CheckAutoPopCondition(pop, *config); });
  }
}

// The extra condition is asked in any case: what it finds may have to be settled without the pop-up.
void BasePopManager::CheckAutoPopCondition(const AutoPop& pop, const AutoPopConditionConfig& config) {
  const int id = int(pop.ID);
  const bool isDue = AreMet(config, id);
  if (pop.ExtraCondition && !pop.ExtraCondition()) {
    if (pop.OnExtraConditionFailed) pop.OnExtraConditionFailed();
    return;
  }
  if (!isDue) return;
  ExecuteOpenMethod(pop);
  User& user = User::Instance();
  user.AddLifeTimeWindowPopTimes(id);
  user.AddDailyWindowPopTimes(id);
  user.ClearSuccessTimesWhenWindowPoped(id);
}

}  // namespace ui
