/*
 * Makes the flying dog known to the rest of the program: its table and the check for it, its
 * windows, its manager with the icon, a row in reports, the stakes shown in the save dialog, and
 * its cloud record. Each block is a static object that holds a function for one list. The
 * functions read the player's state when they are called, not when they are registered.
 */
#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/flydog/FlyDogWindows.h"
#include "level/windows/EventPanels.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerBackpack.pb.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfServerFlyDogData;
using player::User;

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
  // The dog with its balloons is an item and not a window of its own; page and icon both contain
  // one.
  windows.AddItem<UIItemFlyDog>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<FlyDogActivityManager, UICtrlIconFlyDog>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  // An empty text stands for an event that isn't open.
  rows.Add("icon_countactivity_show",
           [] { return std::string(FlyDogActivityManager::Instance().IsOpen() ? "pirateTreasure" : ""); });
});

// A balloon; and with the last one, the way since the landing.
std::optional<level::LevelStake> BalloonsAtStake(bool isLast) {
  static constexpr const char* kIcons[] = {"ui_savedialog_flydog_oneball", "ui_savedialog_flydog_twoball",
                                           "ui_savedialog_flydog_threeball"};
  const int lives = FlyDogActivityManager::Instance().GetFlyDogCurLives();
  // Just one of the two stakes can apply. With 1 life the last-life stake answers and the other is
  // empty, with 2 or more it is the other way round, and with none both are empty.
  if (lives < 1 || (lives == 1) != isLast) return {};
  // More than three balloons show the icon for three, so the index stays within the list: 2 lives
  // give index 1, 5 lives give index 2.
  return level::LevelStake{.icon = kIcons[std::min(lives, 3) - 1]};
}

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::FlyDogLastLives, [] { return BalloonsAtStake(true); });
  panels.AddStake(level::SaveDialogTypeEnum::FlyDog, [] { return BalloonsAtStake(false); });
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<ConfServerFlyDogData>(
      storage::UserDataType::fly_dog,
      [](ConfServerFlyDogData& record) {
        // Progress is copied field by field, but the claimed prizes come packed in bits from the
        // manager. The way back goes through Take as a whole, so a new field has to be handled
        // there as well as here.
        const User& user = User::Instance();
        record.set_curlevel(user.FlyDogCurPassLevel);
        record.set_currank(user.FlyDogCurLevelRank);
        record.set_ispassalllevel(user.FlyDogIsFinishAllLevel);
        record.set_difficultyrank(user.FlyDogDifficultyRank);
        record.set_rewardclaimbits(FlyDogActivityManager::Instance().ClaimBits());
        record.set_isfirstrewardpopped(user.FlyDogFirstRewardIsPop);
        record.set_isfirstpopup(user.FlyDogIsPop);
        record.set_lives(user.FlyDogCurRankLives);
      },
      [](const ConfServerFlyDogData& record) { FlyDogActivityManager::Instance().Take(record); });
});

}  // namespace events
