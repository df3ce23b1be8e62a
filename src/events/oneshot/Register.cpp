/*
 * Enters the cup into the program's lists: its data tables and the check on them, its windows, a
 * banner, the stake for a save dialog, and the activity itself. Each constant hands a lambda to
 * core::Registration, and the lambda fills the list that it is given. The inner lambdas of the
 * banner and the stake ask OneShotManager each time they are called, so they answer for that
 * moment and nothing is kept here.
 */
#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/oneshot/OneShotTable.h"
#include "events/oneshot/OneShotWindows.h"
#include "level/windows/EventPanels.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("OneShotRewardTable", OneShotRewardTableAsset);
  tables.Add("OneShotTierConfigTable", OneShotTierConfigTableAsset);
  tables.Add("OneShotTierScorePercentilesTable", OneShotTierScorePercentilesTableAsset);
  tables.Add("OneShotTierLevelPercentilesTable", OneShotTierLevelPercentilesTableAsset);
  tables.Add("OneShotTierMaxStreakPercentilesTable", OneShotTierMaxStreakPercentilesTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  // These names repeat the ones in s_tables, so a rename has to be made in both places.
  checks.Add({"OneShotRewardTable", "OneShotTierConfigTable", "OneShotTierScorePercentilesTable",
              "OneShotTierLevelPercentilesTable", "OneShotTierMaxStreakPercentilesTable"},
             &FindOneShotMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerOneShot>();
  windows.Add<UICtrlIconOneShot>();
  windows.Add<UICtrlOneShotInstruction>();
  windows.Add<UICtrlOneShotList>();
  windows.Add<UICtrlOneShotListCell>();
  windows.Add<UICtrlOneShotOpen>();
  windows.Add<UICtrlOneShotReward>();
  windows.Add<UICtrlOneShotRewardItem>();
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerOneShot>(
      {.Type = home::ActBannerType::OneShot, .IsShown = [](level::PopPositionType) {
         // An open event isn't enough: the manager must also report a race. The position passed in
         // makes no difference.
         return OneShotManager::Instance().IsOpen() && OneShotManager::Instance().IsRacing();
       }});
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::OneShot, []() -> std::optional<level::LevelStake> {
    const OneShotManager& cup = OneShotManager::Instance();
    const int fire = cup.SelfFactorIndex();
    // Index 0 means no stake, so the count below is never read from the first factor.
    if (!cup.IsRacing() || fire == 0) return {};
    return level::LevelStake{.count = cup.WinCountScoreFactor()[size_t(fire)]};
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<OneShotManager, UICtrlIconOneShot>();
});

}  // namespace events
