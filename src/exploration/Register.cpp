#include "core/Register.h"
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "core/Answers.h"
#include "exploration/FogExplorationTaskTables.h"
#include "exploration/windows/FogExplorationWindows.h"
#include "exploration/windows/UICtrlFogExplorationBuyEnergy.h"
#include "exploration/windows/UICtrlFogExplorationTaskMain.h"
#include "rewards/RewardServices.h"
#include "ui/core/WindowList.h"

namespace exploration {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("FogExplorationChapterConfigTable", config::GameTable::FogExplorationChapterConfigTableAsset);
  tables.Add("FogExplorationTaskConfigTable", config::GameTable::FogExplorationTaskConfigTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlFogExplorationBuyEnergy>();
  windows.Add<UICtrlFogExplorationExitRetention>();
  windows.Add<UICtrlFogExplorationFinish>();
  windows.Add<UICtrlFogExplorationGiftBoxReward>();
  windows.Add<UICtrlFogExplorationInstruction>();
  windows.Add<UICtrlFogExplorationStart>();
  windows.Add<UICtrlFogExplorationTaskMain>();
  windows.Add<UICtrlIconFogExploration>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<FogExplorationActivityManager, UICtrlIconFogExploration>();
});

namespace {

struct ForRewards : rewards::FogEnergy {
  void AddFogEnergy(int count) override {
    FogExplorationActivityManager::Instance().ChangeEnergyCount(count);
  }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) { answers.Add<ForRewards>(); });

}  // namespace exploration
