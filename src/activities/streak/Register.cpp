/*
 * Connects the streak with the program by adding its table, windows, box, banner, level panels and
 * manager to their lists. The lambdas for banner, panels and stake ask StreakActivityManager when
 * they are called, so their answers follow the event's present state and not the one at
 * registration.
 */
#include "core/Register.h"
#include "activities/Activities.h"
#include "activities/streak/StreakActivityManager.h"
#include "activities/streak/StreakWindows.h"
#include "activities/streak/UICtrlStreakRewardShow.h"
#include "config/TableFormat.h"
#include "level/windows/WindowPanel.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("StreakTable", config::GameTable::StreakTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerStreak>();
  windows.Add<UICtrlBuffProgress>();
  windows.Add<UICtrlStreakRewardInfo>();
  windows.Add<UICtrlStreakRewardShow>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<StreakBox>("StreakBox");
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerStreak>(
      {.Type = home::ActBannerType::Streak,
       .IsShown = [](level::PopPositionType) { return StreakActivityManager::Instance().IsOpen(); },
       .NeedsAttention = [] { return StreakActivityManager::Instance().IsRankChanged(); }});
});

// Serves both panels below with one rule: while the event is closed the place gets a null panel.
// The position is ignored, so the answer is the same wherever the card is shown.
template <class Window>
level::EventPanelPtr OpenWhileOpen(level::PopPositionType, engine::Node& place) {
  return StreakActivityManager::Instance().IsOpen() ? level::WindowPanel<Window>::Open(place) : nullptr;
}

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::BuffProgress, &OpenWhileOpen<UICtrlBuffProgress>);
  panels.Add(level::EventPanelKind::StreakReward, &OpenWhileOpen<UICtrlStreakRewardShow>);
  panels.AddStake(level::SaveDialogTypeEnum::StreakWinTop, []() -> std::optional<level::LevelStake> {
    // An empty optional means that nothing is at stake; a default LevelStake is returned once the
    // current stage is the highest.
    if (!StreakActivityManager::Instance().CurrentStageIsMaxStage()) return {};
    return level::LevelStake();
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<StreakActivityManager>();
});

}  // namespace activities
