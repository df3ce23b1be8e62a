#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/flydog/FlyDogWindows.h"
#include "level/windows/LevelEvents.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("PosterFlyDogTable", config::GameTable::PosterFlyDogTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"PosterFlyDogTable"}, &FindFlyDogMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlFlyDog>();
  windows.Add<UICtrlFlyDogInstruction>();
  windows.Add<UICtrlIconFlyDog>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<FlyDogActivityManager, UICtrlIconFlyDog>();
});

// A balloon; and with the last one, the way since the landing.
std::optional<level::LevelStake> BalloonsAtStake(bool isLast) {
  static constexpr const char* kIcons[] = {"ui_savedialog_flydog_oneball", "ui_savedialog_flydog_twoball",
                                           "ui_savedialog_flydog_threeball"};
  const int lives = FlyDogActivityManager::Instance().GetFlyDogCurLives();
  if (lives < 1 || (lives == 1) != isLast) return {};
  return level::LevelStake{.icon = kIcons[std::min(lives, 3) - 1]};
}

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::FlyDogLastLives, [] { return BalloonsAtStake(true); });
  panels.AddStake(level::SaveDialogTypeEnum::FlyDog, [] { return BalloonsAtStake(false); });
});

}  // namespace events
