/*
 * Three registrations, made as the program starts, enter the windows of the brave rush, its stake
 * in a level and its manager with the icon into the lists of the program.
 */
#include "activities/Activities.h"
#include "events/braverush/BraveRushWindows.h"
#include "events/braverush/UICtrlBraveRushMain.h"
#include "level/windows/EventPanels.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBraveRushInstruction>();
  windows.Add<UICtrlBraveRushMain>();
  windows.Add<UICtrlBraveRushReward>();
  windows.Add<UICtrlBraveRushStart>();
  windows.Add<UICtrlIconBraveRush>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::BraveRush, []() -> std::optional<level::LevelStake> {
    // Outside a race nothing is at stake; during one it is a single point, as ScoreOfLevel gives.
    if (!BraveRushManager::Instance().IsRacing()) return {};
    return level::LevelStake{.count = 1};
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<BraveRushManager, UICtrlIconBraveRush>();
});

}  // namespace events
