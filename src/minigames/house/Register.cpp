/*
 * Makes the house game known to the program: its tables, its windows, its icon at home with
 * StoryMiniGameManager behind it, and its controller as one kind of small game.
 */
#include "core/Register.h"
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "minigames/house/StoryMiniGameController.h"
#include "minigames/house/StoryMiniGameData.h"
#include "minigames/house/StoryMiniGameWindows.h"
#include "ui/core/WindowList.h"

namespace minigames {

// A const at namespace scope is private to its source file, so s_tables and s_windows can exist in
// the other Register.cpp too.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("StoryMiniGameTable", config::GameTable::StoryMiniGameTableAsset);
  tables.Add("StoryMiniGameSceneTable", config::GameTable::StoryMiniGameSceneTableAsset);
  tables.Add("StoryMiniGameStepTable", config::GameTable::StoryMiniGameStepTableAsset);
  tables.Add("StoryMiniGameStepTransitionTable", config::GameTable::StoryMiniGameStepTransitionTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconStoryMiniGame>();
  windows.Add<UICtrlStoryMiniGameAreaList>();
  windows.Add<UICtrlStoryMiniGameLevel>();
  windows.Add<UICtrlStoryMiniGameLevelEnd>();
  windows.Add<UICtrlStoryMiniGameMain>();
  windows.Add<UICtrlStoryMiniGamePassReward>();
  windows.Add<UIItemStoryMiniGameAreaList>();
});

const core::Registration<activities::ActivityList> s_activities([](activities::ActivityList& activities) {
  activities.Add<StoryMiniGameManager, UICtrlIconStoryMiniGame>();
});

// StoryMiniGameController::CurrentContext casts whatever is found under enStoryMiniGame to this
// class, so no other class may be registered for that type.
const core::Registration<MiniGameKinds> s_kinds([](MiniGameKinds& kinds) {
  kinds.Add<StoryMiniGameController>();
});

}  // namespace minigames
