// After an update: who is told what is new, and both gifts.
#include "home/whatsnew/UpgradeVersionRewardManager.h"

#include "app/device/Platform.h"
#include "net/cloud/CloudRecords.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/RareRewardWindows.h"
#include "rewards/ui/RewardWindows.h"
#include "support/CloudPlayer.h"
#include "support/Content.h"
#include "support/TimedEvents.h"
#include "ui/popups/AutoPopSilence.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using app::ENState;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

// Works on the manager's singleton, so a version told in one step of a test counts as told in the
// next. Begin() runs once the table has been named to the base.
struct WhatsNewTest : tests::TimedEvents {
  home::UpgradeVersionRewardManager& news = home::UpgradeVersionRewardManager::Instance();

  WhatsNewTest() : TimedEvents({"UpgradeNoticeTable"}) { Begin(); }
  // One start of the program `to` over data that `from` left behind. The check has to come before
  // the notice, which goes by what the check found.
  void Update(const char* from, const char* to) {
    app::Platform::Instance().VersionCode = to;
    news.StartUpgradeCheck(true, from, false);
    news.TryShowUpgradeNotice();
  }
  // Waits for a window, takes its gift and gives it time to go, so that the next Take meets the
  // next window. A failed ASSERT leaves only this function, not the test that called it.
  template <class TWindow>
  static void Take() {
    Wait(2);
    ASSERT_TRUE(TWindow::UICtrl() && TWindow::UICtrl()->IsActive());
    Click("NormalBtn");
    Wait(4);
  }
};

TEST_F(WhatsNewTest, IsToldOnceToThoseWhoComeFromAnEarlierVersion) {
  auto& table = config::GameTable::UpgradeNoticeTableAsset;
  table = {};
  table.Add({.Id = 1, .Version = 100, .Reward = 916901});
  table.Add({.Id = 2, .Version = 120, .Reward = 916901, .PreVersionLimit = 95});
  // The order matters, as what was told is remembered: 90 to 119 passes version 100 and is told.
  // 94 to 120 passes 100 again, which was told already, and 120, whose limit of 95 shuts out 94.
  // An empty version or "1.2" tells nothing.
  const struct {
    const char *from, *to;
    bool isTold;
  } cases[] = {{"90", "99", false},   {"90", "119", true},  {"100", "119", false},
               {"94", "120", false},  {"95", "120", false},  // it was ruled out for good with the case before
               {"120", "121", false}, {"", "130", false},   {"1.2", "130", false}};
  GoTo(ENState::enGamePlay);  // nothing is shown there
  for (const auto& each : cases) {
    Update(each.from, each.to);
    EXPECT_EQ(AutoPopUIManager::Instance().HasPop(VERSION_UPGRADE_REWARD), each.isTold)
        << each.from << " to " << each.to;
    // A window still queued here would be found by the next case.
    AutoPopUIManager::Instance().CancelUI(VERSION_UPGRADE_REWARD);
  }
  // Forgets what the loop claimed, so that this can't be why nothing is told below: only the
  // installation is left as a reason.
  home::UpgradeVersionRewardData::Instance().lastClaimedUpgradeVersion = 0;
  news.StartUpgradeCheck(false, "", true);  // installed
  news.TryShowUpgradeNotice();
  Update("130", "131");
  EXPECT_FALSE(AutoPopUIManager::Instance().HasPop(VERSION_UPGRADE_REWARD)) << "he began with all of it";
}

TEST_F(WhatsNewTest, IsToldAlsoIfAnotherPhoneWasPlayedLast) {
  const net::CsDataBase& record = *net::CloudRecords::All().Find(storage::UserDataType::upgrade_reward);
  // Taken before the check, so it knows nothing of this update. Applied between check and notice,
  // it must not undo what the check found.
  const std::string ofTheOther = record.GetUploadData();
  GoTo(ENState::enGamePlay);
  app::Platform::Instance().VersionCode = "2";
  news.StartUpgradeCheck(true, "1", false);
  record.ApplyData(ofTheOther);
  news.TryShowUpgradeNotice();
  EXPECT_TRUE(AutoPopUIManager::Instance().HasPop(VERSION_UPGRADE_REWARD));
  AutoPopUIManager::Instance().CancelUI(VERSION_UPGRADE_REWARD);
}

TEST_F(WhatsNewTest, BothGiftsComeOneAfterTheOther) {
  const int coins = user().Gems;
  Update("1", "2");
  // The second gift is queued behind that of the update: 250 coins come with the first and 500
  // with the second, 750 together.
  news.ShowVersionUpgradeReward(817, 21231);
  Take<rewards::UICtrlUpgradeNotice>();
  EXPECT_EQ(user().Gems, coins) << "the next window hands it over";
  Take<rewards::UICtrlCommonReward>();
  EXPECT_EQ(user().Gems, coins + 250);
  Take<rewards::UICtrlUpgradeCommonReward>();
  EXPECT_EQ(user().Gems, coins + 750);
}

TEST_F(WhatsNewTest, BothAreKeptWhenTheGameEndsBeforeTheyWereSeen) {
  const int coins = user().Gems;
  Update("1", "2");
  news.ShowVersionUpgradeReward(817, 21231);
  // No window was opened or clicked until here, so the 750 can only come from what was stored.
  StartAnew();
  EXPECT_EQ(user().Gems, coins + 750);
  Update("1", "2");
  EXPECT_FALSE(AutoPopUIManager::Instance().HasPop(VERSION_UPGRADE_REWARD));
}

// His tablet was further.
struct UpdatedPhoneTest : tests::CloudPlayer {};
TEST_F(UpdatedPhoneTest, TheGiftComesToTheGameThatGoesOn) {
  tests::LoadTables({"UpgradeNoticeTable", "RewardTable"});
  // Held to the end of the test: the gift can't be taken from a window and has to be settled by
  // CheckSettle.
  const ui::AutoPopSilence silence(true);
  const std::string phone = NewPhone(), tablet = NewPhone();
  ASSERT_TRUE(PlaysOn(phone, 20, 500, 1));
  ASSERT_TRUE(PlaysOn(tablet, 30, 900, 1));
  TakePhone(phone);
  app::Platform::Instance().VersionCode = "2";
  auto& news = home::UpgradeVersionRewardManager::Instance();
  // Before signing in: the gift belongs to the phone's game of level 20, which then gives way to
  // the tablet's of level 30.
  news.StartUpgradeCheck(true, "1", false);
  news.TryShowUpgradeNotice();
  ASSERT_TRUE(SignsIn());
  LetTimePass();
  rewards::DelayRewardManager::Instance().CheckSettle();
  EXPECT_EQ(user().MaxLevel, 30);
  // The tablet's 900 and the gift. The phone's 500 are gone with its game.
  EXPECT_EQ(user().Gems, 900 + 250);
}

}  // namespace
