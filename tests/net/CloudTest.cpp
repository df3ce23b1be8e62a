/*
 * Checks that one player's game stays whole between several phones and the cloud, against a server
 * that can be told to fail, to wait or to lose its answers. A test typically takes a phone, signs
 * in, plays and waits for the upload, then takes another phone or the same one again and compares
 * what is found there. The player is one shared object that stands for whichever phone was taken
 * last, so values needed later are copied before the change. The game's managers run while a test
 * waits, so a wait belongs between a change and its check. Some tests also read or rewrite the
 * server's tables directly, to bring about a state that play alone would hardly reach.
 */
#include <functional>
#include <thread>

#include "account/gamecenter/GameCenterManager.h"
#include "account/QNLoginManager.h"
#include "account/returning/ReinstallABConfigTable.h"
#include "account/ThirdPartyLoginManager.h"
#include "app/device/Platform.h"
#include "core/Encoding.h"
#include "core/time/TimeUtils.h"
#include "db/DBManager.h"
#include "engine/files/Files.h"
#include "engine/loop/Time.h"
#include "events/breakthrough/BreakThroughLimitedTask.h"
#include "events/gemdash/GemDashData.h"
#include "events/season/SeasonTables.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/QNRequestHelper.h"
#include "net/ServerTime.h"
#include "player/UserPrefs.h"
#include "rewards/BackpackManager.h"
#include "rewards/RewardManager.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/purchase/PaymentData.h"
#include "shop/purchase/PurchaseDelivery.h"
#include "storage/StorageManager.h"
#include "support/CloudPlayer.h"
#include "support/Purchases.h"
#include "trial/TrialGames.h"

namespace {

using account::QNLoginManager;
using net::DbServerManager;
using net::QNDataSyncManager;
using net::QNRequestHelper;
using net::RequestDbMethod;
using storage::UserDataType;
using tests::kHammer;
using tests::PayFor;

struct CloudTest : tests::CloudPlayer {
  // Changes the gemdash record without any doing of the player, which by itself is no reason for
  // an upload.
  static void RivalsPlayOn() { events::GemDashData::Instance().minCompleteTime += 1; }
};

TEST_F(CloudTest, EverythingIsThereAgainOnANewPhone) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(214, 3120, 4);
  // The 5 sets bits 0 and 2 of the finished buildings; bit 2 is looked for on the new phone below.
  user().MiniBuildCurAreasId = 3, user().MiniBuildFinishAreas = "1:2", user().MiniBuildFinishBuild.Copy(5);
  ASSERT_TRUE(Uploads());

  const std::string other = NewPhone();
  TakePhone(other);
  // The new phone has to begin at level 1, or the 214 below would prove nothing about the
  // download.
  EXPECT_EQ(user().MaxLevel, 1);
  ASSERT_TRUE(GetsEverything());
  EXPECT_EQ(user().MaxLevel, 214);
  EXPECT_EQ(user().Gems, 3120);
  EXPECT_EQ(Hammers(), 4);
  EXPECT_EQ(user().MiniBuildCurAreasId, 3);
  EXPECT_TRUE(user().MiniBuildFinishBuild.get(2));
}

TEST_F(CloudTest, TheFirstDayIsTheSameOnASecondPhone) {
  ASSERT_TRUE(SignsIn());
  player::UserPrefs::Instance().SetUserFirstLaunchVersionName("1.0");
  player::UserPrefs::Instance().SetUserFirstLaunchVersionCode("7");
  ASSERT_TRUE(Uploads());
  const core::DateTime first = user().RegisterTime.Get().Date();
  // The clock stands nine days ahead until the test ends. If the second phone kept its own first
  // day, the dates would differ by nine. Whole dates are compared, so the time of day plays no
  // part.
  const core::StoppedClock later(core::DateTime::UtcNow().AddDays(9));
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().RegisterTime.Get().Date(), first);
}

// In one request: half of a purchase on another phone would be a gift, or a loss. And nobody has to say what changed.
TEST_F(CloudTest, WhateverChangesGoesUpByItself) {
  constexpr int kStarterPack = 5, kIceBreak = 27;
  ASSERT_TRUE(SignsIn());
  ASSERT_TRUE(Uploads());
  // Makes the count of bulk requests begin here, without the upload just made.
  server.Forget();
  PlayUpTo(914, 3120, 4);
  user().AddGiftBagBuyTimes(kStarterPack), user().AddGiftBagBuyTimes(kIceBreak);
  user().SuperColorWinLevel = 1, user().OneLevelUseStepOfEnd = 7;
  ASSERT_TRUE(Comes([&] { return server.Asked("/qn/user/me/text_storage/bulk") > 0; }, 60));
  // A second request would come before everything is at rest, so the count is taken only after
  // that.
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }, 60));
  EXPECT_EQ(server.Asked("/qn/user/me/text_storage/bulk"), 1);
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Gems, 3120);
  EXPECT_EQ(user().GetGiftBagBuyTimes(kStarterPack), 1);
  EXPECT_EQ(user().GetGiftBagBuyTimes(kIceBreak), 1);
  EXPECT_EQ(user().SuperColorWinLevel, 1);
  EXPECT_EQ(user().OneLevelUseStepOfEnd, 7);
}

// What rivals do by themselves closes no pages on another phone.
TEST_F(CloudTest, WhatOnlyGoesAlongWaitsForOtherChanges) {
  ASSERT_TRUE(SignsIn());
  ASSERT_TRUE(Uploads());
  const auto kept = [this] { return server.Rows("select value from storage where key='gemdash'"); };
  auto before = kept();
  RivalsPlayOn();
  EXPECT_FALSE(Comes([&] { return kept() != before; }, 5));
  // At rest although the phone's record differs from the cloud's: such a change isn't counted as
  // waiting.
  EXPECT_TRUE(DbServerManager::Instance().IsAtRest());
  user().Gems += 10;
  EXPECT_TRUE(Comes([&] { return kept() != before; }));
  // Without this wait the upload might still be under way, and the next comparison would start
  // from a row that is about to change.
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
  before = kept();
  RivalsPlayOn();
  DbServerManager::Instance().OnApplicationFocus(false);
  EXPECT_TRUE(Comes([&] { return kept() != before; })) << "he leaves";
  DbServerManager::Instance().OnApplicationFocus(true);
}

// So that what he then does there isn't undone.
TEST_F(CloudTest, ATabletThatLiesThereWithTheGameOpenFollowsHisPhone) {
  const std::string tablet = engine::Files::PersistentFolder();
  ASSERT_TRUE(PlaysOn(tablet, 214, 3120, 4));
  // A copy of the storage table keeps the cloud as it was at this moment. CloudHas() brings such a
  // copy back, so the tablet can sign in as if the phone hadn't been played yet.
  server.Rows("create table earlier as select * from storage");
  ASSERT_TRUE(PlaysOn(NewPhone(), 215, 3200, 4));
  server.Rows("create table later as select * from storage");
  CloudHas("earlier");
  TakePhone(tablet);
  ASSERT_TRUE(SignsIn());
  CloudHas("later");
  // Between the change in the cloud and this there is neither a restart nor a new sign-in, so the
  // running game has to notice the later version by itself.
  EXPECT_TRUE(Comes([] { return user().MaxLevel == 215; }));
}

// A later version of the game brings it, and the server makes nothing that is there already.
TEST_F(CloudTest, ANewRecordComesToTheOthers) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(214, 3120, 4);
  ASSERT_TRUE(Uploads());
  // Leaves the cloud as it would be if no version had written this record yet. The next upload
  // then has to create one row and update the others.
  server.Rows("delete from storage where key='savingpot'");
  PlayUpTo(215, 3200, 4);
  user().SavingPotRank = user().SavingPotPurchaseMaxRank = 1, user().SavingPotCoinCount = 900;
  ASSERT_TRUE(Uploads());
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  // Get() is needed because a tuple would otherwise be made of the player's fields themselves
  // instead of their plain values.
  EXPECT_EQ(std::tuple(user().MaxLevel.Get(), user().SavingPotCoinCount.Get()), std::tuple(215, 900));
}

TEST_F(CloudTest, ANewGameGoesOverNothing) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(214, 3120, 4);
  ASSERT_TRUE(Uploads());
  // Sorted, because rows without an order may come in any, and the whole table is compared below.
  const auto before = server.Rows("select * from storage order by key");

  // The download fails, also after another start; meanwhile the player begins anew.
  const std::string other = NewPhone();
  TakePhone(other);
  // One missing record is enough to keep the phone out of step, and a thousand failures outlast
  // both starts.
  server.Next("/qn/user/me/storage/minibuild", "fail", {{"times", 1000}});
  for (int start = 0; start < 2; ++start) {
    EXPECT_FALSE(Comes(&IsInStep, 3));
    PlayUpTo(2 + start, 2100, 0);
    // The usual ways to bring something up are tried one after another: the direct call, leaving
    // the game and coming back. None may write while the cloud's game isn't here.
    DbServerManager::Instance().UpdateAllDatas();
    DbServerManager::Instance().OnApplicationFocus(false);
    DbServerManager::Instance().OnApplicationFocus(true);
    // The second start is on the same folder, so the new game that was begun is found there, and
    // it still may not count as the player's real one.
    if (start == 0) TakePhone(other);
  }
  EXPECT_EQ(server.Rows("select * from storage order by key"), before);
  server.Forget();
  ASSERT_TRUE(SignsIn());
  // The levels 2 and 3 that were played meanwhile give way to the stored game.
  EXPECT_EQ(user().MaxLevel, 214);
  EXPECT_EQ(user().Gems, 3120);
}

TEST_F(CloudTest, WhoseFirstSignInGotNoAnswerIsStillNew) {
  // The server carries out the sign-in but its answer goes astray. The phone's second try
  // therefore meets an account that exists already, and must not take this for a reinstallation.
  server.Next("/qn/user/login", "lost");
  TakePhone(NewPhone(), "two");
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Tag, int(player::UserTag::newUser));
  PlayUpTo(40, 900, 4);
  ASSERT_TRUE(Uploads());
  TakePhone(NewPhone(), "two");
  ASSERT_TRUE(SignsIn());
  // The same name on an empty phone, with a game in the cloud: now it really is a reinstallation,
  // which shows that the tag can tell the two apart.
  EXPECT_EQ(user().Tag, int(player::UserTag::reinstallUser));
}

TEST_F(CloudTest, WhoCantReadWhatIsStoredGoesOverNothing) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(214, 3120, 4);
  ASSERT_TRUE(Uploads());
  const auto before = server.Rows("select value from storage order by key");
  // All of it, or only what module storage has not.
  const std::function<void()> closings[] = {[] { storage::StorageManager::Instance().StopForGood(); },
                                            [] { db::DBManager::Instance().OnDestroy(); }};
  for (const auto& close : closings) {
    // The same folder again, as a restart: the round before has closed what this one needs open.
    TakePhone(engine::Files::PersistentFolder());
    ASSERT_TRUE(Comes(&IsInStep));
    close();
    // These are the values of a new game, the worst that could be written over level 214.
    PlayUpTo(1, 2000, 0);
    DbServerManager::Instance().UpdateAllDirtyData();
    // Nothing is expected to happen, so there is no condition to wait for; a fixed number of steps
    // gives a wrong upload time to show itself.
    for (int i = 0; i < 300; ++i) LetTimePass();
    EXPECT_EQ(server.Rows("select value from storage order by key"), before);
  }
}

TEST_F(CloudTest, WhatComesWhileEverythingIsBroughtUpBelongsToIt) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(214, 3120, 4);
  // No fault, only a delay of 0.1, which leaves time to change the coins while the request is on
  // its way.
  server.Next("/qn/user/me/text_storage/bulk", "", {{"wait", 0.1}});
  auto task = DbServerManager::Instance().BringUpEverything();
  user().Gems = 5000;
  // The order matters: the result may be asked for only once the task is done. It must be true
  // only if the 5000 went up as well, which the new phone then confirms.
  ASSERT_TRUE(Comes([&] { return task.IsDone(); }) && task.await_resume());
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Gems, 5000);
}

TEST_F(CloudTest, WhileThePlayerIsAskedNothingChanges) {
  tests::LoadTables({"ReinstallABConfigTable"});  // who was away for long is asked
  ASSERT_TRUE(SignsIn());
  PlayUpTo(214, 3120, 4);
  // Together with the table loaded above, thirty days of absence make the game ask before it takes
  // the cloud's data.
  user().DateOfExitTime = core::DateTime::Now().AddDays(-30);
  ASSERT_TRUE(Uploads());
  const auto atGamesService = DbServerManager::Instance().GetLevelEndSerializedData();
  const auto before = server.Rows("select * from storage order by key");
  // The first round leaves the question unanswered and the cloud untouched, so the second begins
  // from the same state and can accept.
  for (const bool keepsTheCloud : {false, true}) {
    const std::string other = NewPhone();
    TakePhone(other);
    QNDataSyncManager& sync = QNDataSyncManager::Instance();
    ASSERT_TRUE(Comes([&] { return sync.GetPendingReinstallData(); }));
    PlayUpTo(3, 2100, 1);
    DbServerManager::Instance().UpdateAllDatas();
    // The games service's copy would decide the question behind the player's back, so it is
    // refused as long as the question is open.
    EXPECT_FALSE(sync.ApplySavedGame(atGamesService, "gina"));
    // With the server failing, the restarted game can't learn of the question again. That the copy
    // is still refused shows that the phone itself has remembered it.
    server.Next("/qn/*", "fail", {{"times", 100'000}});
    TakePhone(other);  // the game has ended before he answered
    EXPECT_FALSE(sync.ApplySavedGame(atGamesService, "gina"));
    EXPECT_EQ(user().MaxLevel, 3);
    server.Forget();
    ASSERT_TRUE(Comes([&] { return sync.GetPendingReinstallData(); })) << "he is asked again";
    EXPECT_EQ(server.Rows("select * from storage order by key"), before);
    if (keepsTheCloud) {
      sync.ApplyPendingReinstallData();
      EXPECT_EQ(user().Gems, 3120);
    }
  }
  // The table is shared by the whole process; left in place, it would make later tests ask as
  // well.
  config::GameTable::ReinstallABConfigTableAsset = {};
}

TEST_F(CloudTest, WhatWasSpentOfflineStaysSpent) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(20, 1000, 0);
  ASSERT_TRUE(Uploads());
  app::Platform::Instance().OnConnectivityChanged(false);
  // The level stays 20 on both sides, so it can't decide. The 100 coins must win over the cloud's
  // 1000 because they are later, not because they are more.
  PlayUpTo(20, 100, 9);
  TurnOff();
  Restart();
  TurnOn("one");
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Gems, 100);
  EXPECT_EQ(Hammers(), 9);
  // Without this the new phone below would rightly find the 1000 coins.
  ASSERT_TRUE(Uploads());  // and the cloud knows it now

  const std::string other = NewPhone();
  TakePhone(other);
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Gems, 100);
  EXPECT_EQ(Hammers(), 9);
}

TEST_F(CloudTest, TheGameGoesOnWhereItWasPlayedLast) {
  const std::string first = NewPhone(), second = NewPhone();
  ASSERT_TRUE(PlaysOn(first, 20, 1000, 0));
  // The second phone receives the 1000 coins first and spends from them, so its 100 are a
  // continuation of the first phone's game and not a rival to it.
  ASSERT_TRUE(PlaysOn(second, 20, 100, 9));
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Gems, 100) << "the higher balance was spent on the other phone";
  EXPECT_EQ(Hammers(), 9);

  // Played on both without a word to each other: where the player came further counts, whole.
  PlayUpTo(22, 50, 1);
  // The first phone has reached level 22 but not sent it. The second goes on from the common state
  // to level 21, with more coins and hammers. Level 22 wins, and takes its own 50 coins and one
  // hammer along instead of the best of both.
  ASSERT_TRUE(PlaysOn(second, 21, 500, 3));
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().MaxLevel, 22);
  EXPECT_EQ(user().Gems, 50);
  EXPECT_EQ(Hammers(), 1);
}

constexpr int kPurse = 101, kChest = 102, kTreasure = 103;  // wares

// Needs the shop's tables to be loaded, and a ware whose first content is its coins.
int CoinsIn(int shopId) { return shop::WareOf(shopId)->Contents.front().rewardNum; }

// On two phones that don't know of each other, whichever of them the game goes on from.
TEST_F(CloudTest, WhatWasPaidIsHadOnceOnEachPhone) {
  tests::LoadTables({"ShopTable", "SalesSKUTable"});
  // The second phone is behind the first one's level 20, level with it, or ahead. The name made
  // from the number gives each round a player of its own, so the rounds don't meet in the cloud.
  for (const int levelOfSecond : {19, 20, 25}) {
    SCOPED_TRACE(levelOfSecond);
    const std::string first = NewPhone(), second = NewPhone(),
                      name = "phone of " + std::to_string(levelOfSecond);
    TakePhone(first, name);
    ASSERT_TRUE(SignsIn());
    PlayUpTo(18, 500, 0);
    ASSERT_TRUE(Uploads());
    TakePhone(second, name);
    ASSERT_TRUE(SignsIn());
    PlayUpTo(levelOfSecond, 600, 0), PayFor(kChest);
    ASSERT_TRUE(Uploads());
    TakePhone(first, name);
    // Bought before this phone has heard of the chest: each phone now holds one purchase that the
    // other doesn't know.
    PlayUpTo(20, 700, 0), PayFor(kPurse);
    // The first phone comes twice and a new one last, so a purchase that was added again on any
    // later visit would show in the coins.
    for (const std::string& phone : {first, second, first, NewPhone()}) {
      TakePhone(phone, name);
      ASSERT_TRUE(SignsIn());
      // The base is the balance of the game that wins. With 19 it is the first phone's 700, for
      // its level 20 is higher. With 25 it is the second phone's 600, and with 20 on both sides as
      // well. Both wares are added to it in every case.
      const int won = levelOfSecond >= 20 ? 600 : 700;
      EXPECT_EQ(user().Gems, won + CoinsIn(kPurse) + CoinsIn(kChest));
      EXPECT_EQ(user().Purchases().size(), 2u);
      EXPECT_EQ(user().MaxLevel, std::max(levelOfSecond, 20));
      ASSERT_TRUE(Uploads());
    }
    const int before = user().Gems;
    TakePhone(NewPhone(), name);
    // The new phone adds this to its own new game. When the stored game arrives, that balance is
    // dropped and the ware alone is carried over, so the total is the earlier one plus the
    // treasure.
    PayFor(kTreasure);  // before his game is here
    ASSERT_TRUE(SignsIn());
    EXPECT_EQ(user().Gems, before + CoinsIn(kTreasure));
    EXPECT_EQ(user().MaxLevel, std::max(levelOfSecond, 20));
  }
}

// Both are switched on, and neither has been away since.
TEST_F(CloudTest, WhatIsBoughtOnAnotherPhoneMeanwhileStays) {
  tests::LoadTables({"ShopTable", "SalesSKUTable"});
  const std::string first = NewPhone(), second = NewPhone();
  ASSERT_TRUE(PlaysOn(first, 20, 1000, 0));
  server.Rows("create table earlier as select * from storage");
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  PayFor(kPurse);
  ASSERT_TRUE(Uploads());
  server.Rows("create table bought as select * from storage");

  // The cloud is put back to the time before the purchase, so that the first phone signs in
  // without seeing it.
  CloudHas("earlier");
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Gems, 1000);
  // Now the purchase is there, while the first phone runs on and believes that it knows the latest
  // version.
  CloudHas("bought");
  PlayUpTo(21, 1100, 0);
  server.Next("/qn/user/me/storage/level_config", "fail");  // no answer isn't "nobody has written"
  // Before it writes, the game looks whether another phone has written. That look fails here, and
  // if it were taken for a no, the upload would erase the purchase.
  DbServerManager::Instance().UpdateAllDirtyData();
  // The first phone's 1100 coins and the 1000 of the purse. Level 21 was won here and stays.
  EXPECT_TRUE(Comes([] { return user().Gems == 2100; }));
  EXPECT_EQ(user().MaxLevel, 21);
  ASSERT_TRUE(Uploads());
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(std::tuple(user().MaxLevel.Get(), user().Gems.Get()), std::tuple(21, 2100));
}

// It was on its way for long, and whoever wrote it didn't know what has been won here since.
TEST_F(CloudTest, WhatArrivesLateIsntTakenForLater) {
  const std::string first = NewPhone(), second = NewPhone();
  ASSERT_TRUE(PlaysOn(first, 20, 1000, 0));
  server.Rows("create table earlier as select * from storage");
  ASSERT_TRUE(PlaysOn(second, 20, 100, 0));
  server.Rows("create table late as select * from storage");
  // The second phone's upload is taken out of the cloud and kept in the table late, as if it were
  // still on its way while the first phone plays on.
  CloudHas("earlier");
  ASSERT_TRUE(PlaysOn(first, 20, 1500, 3));
  CloudHas("late");
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  // Both games are at level 20, so it depends on their descent: the late one was made from the
  // 1000 coins and knows nothing of the 1500, and therefore doesn't replace them.
  EXPECT_EQ(std::tuple(user().Gems.Get(), Hammers()), std::tuple(1500, 3));
}

// What was won on the other phone meanwhile is more than what was paid here, and both are his.
TEST_F(CloudTest, ATicketThatTheCloudHasntHeardOfHoldsNothingBack) {
  constexpr int kGoldenTicket = 1;
  tests::LoadTables({"ShopTable", "SalesSKUTable"});
  const std::string first = NewPhone(), second = NewPhone();
  ASSERT_TRUE(PlaysOn(first, 20, 1000, 0));
  ASSERT_TRUE(PlaysOn(second, 23, 900, 2));
  TakePhone(first);
  // Bought while the cloud is already at level 23, which this phone hasn't seen.
  PayFor(kGoldenTicket);
  for (const std::string& phone : {first, second}) {
    TakePhone(phone);
    ASSERT_TRUE(SignsIn());
    // The ticket doesn't make level 20 the better game: level, coins and hammers are the second
    // phone's, and only the ticket comes from the first. The second round shows that this has
    // reached the second phone too.
    EXPECT_EQ(std::tuple(user().MaxLevel.Get(), user().Gems.Get(), Hammers()), std::tuple(23, 900, 2));
    EXPECT_TRUE(events::SeasonData::Instance().isNextTicketPaid);
    ASSERT_TRUE(Uploads());
  }
}

// Coins without the marks of what they were paid for would be paid once more. But one record that never comes doesn't
// keep the others from him.
TEST_F(CloudTest, AGameComesWholeOrLater) {
  constexpr int kSaved = 300;
  ASSERT_TRUE(SignsIn());
  PlayUpTo(21, 1500, 0);
  user().SavingPotRank = user().SavingPotPurchaseMaxRank = 1, user().SavingPotCoinCount = kSaved;
  ASSERT_TRUE(Uploads());
  for (const bool comes : {true, false}) {
    // Two failures are got over by asking again; a hundred thousand last for the whole test.
    server.Next("/qn/user/me/storage/savingpot", "fail", {{"times", comes ? 2 : 100'000}});
    TakePhone(NewPhone());
    EXPECT_TRUE(Comes([&] {
      // Checked at every step of the wait and not just at its end, because a game that was whole
      // only afterwards might have been seen, played and paid for without its piggy bank in
      // between.
      EXPECT_FALSE(comes && user().Gems == 1500 && user().SavingPotCoinCount == 0);
      return IsInStep();
    }));
    EXPECT_EQ(user().Gems, 1500);
    // If the record stays out, the coins are there all the same and the piggy bank keeps its
    // starting value of 0.
    EXPECT_EQ(user().SavingPotCoinCount, comes ? kSaved : 0);
  }
}

// The copy has levels, coins and items only.
TEST_F(CloudTest, TheGamesServicesCopyGivesWayToAllThatTheCloudHas) {
  tests::LoadTables({"ReinstallABConfigTable"});  // who has two games is asked
  ASSERT_TRUE(SignsIn());
  PlayUpTo(214, 3120, 4);
  user().SavingPotRank = user().SavingPotPurchaseMaxRank = 1, user().SavingPotCoinCount = 900;
  // Taken at level 214 with 900 coins in the piggy bank, which the copy doesn't carry.
  const auto copy = DbServerManager::Instance().GetLevelEndSerializedData();
  ASSERT_TRUE(Uploads());
  const std::string other = NewPhone();
  // The server is out of reach, so what the phone has after the next step can come from the copy
  // alone.
  server.Next("/qn/*", "fail", {{"times", 100'000}});
  TakePhone(other);
  ASSERT_TRUE(QNDataSyncManager::Instance().ApplySavedGame(copy, "gina"));
  EXPECT_EQ(user().MaxLevel, 214);
  PlayUpTo(216, 3150, 4);
  // The first phone has to join its level 216 with the cloud's 900 and send both up; the new phone
  // then shows that they arrived there together.
  for (const std::string& phone : {other, NewPhone()}) {
    TakePhone(phone);
    // Only now may the server answer: the game has been started while it still failed.
    server.Forget();
    ASSERT_TRUE(SignsIn());
    EXPECT_EQ(std::tuple(user().MaxLevel.Get(), user().SavingPotCoinCount.Get()), std::tuple(216, 900));
    ASSERT_TRUE(Uploads());
  }
}

// A copy of gina's game, which she plays on a phone of her own.
struct GamesCopyTest : CloudTest {
  std::map<std::string, std::string> copy;
  std::string gina;

  // Builds gina's side once for every test: signs in, plays, takes the copy, links the game to her
  // name and uploads it. EXPECT stands here because ASSERT returns from its function, which a
  // constructor doesn't allow.
  GamesCopyTest() {
    tests::LoadTables({"ShopTable", "SalesSKUTable"});
    app::TrialGames::Use("gina");
    account::GameCenterManager::Instance().OnStart();
    // Needed before the link below, which ties her name to the account that is signed in.
    EXPECT_TRUE(SignsIn());
    PlayUpTo(214, 3120, 4);
    user().SavingPotRank = user().SavingPotPurchaseMaxRank = 1, user().SavingPotCoinCount = 900;
    copy = DbServerManager::Instance().GetLevelEndSerializedData();
    EXPECT_EQ(ComesHome(), account::SignInEnd::Linked);
    EXPECT_TRUE(Uploads());
    // The account's id is kept as a string, because the player object will stand for other phones
    // later.
    gina = user().QNServer_UserID;
  }
  // Both services are shared by the whole process, so without this gina would still be signed in
  // when the next test begins.
  ~GamesCopyTest() override {
    account::GameCenterManager::Instance().LogoutGooglePlay();
    app::GamesService::SetCurrent(nullptr);
  }
  // Links the phone to the games service's player and hands back how it ended. It waits without a
  // question being answered, so Linked means that none was needed.
  static account::SignInEnd ComesHome() {
    auto task = account::ThirdPartyLoginManager::Instance().LinkGamesPlayer();
    EXPECT_TRUE(Comes([&] { return task.IsDone(); }));
    return task.await_resume();
  }
  // Leaves the server failing, so the caller has to call Forget() before the phone can sign in.
  // The name two makes it a phone that isn't gina's own.
  bool TakesCopyOn(const std::string& phone) {
    server.Next("/qn/*", "fail", {{"times", 100'000}});
    TakePhone(phone, "two");
    return QNDataSyncManager::Instance().ApplySavedGame(copy, "gina");
  }
};

// The server answers at last, and knows neither this phone nor whose game is played on it.
TEST_F(GamesCopyTest, LeadsToTheGameThatItWasMadeOf) {
  const std::string other = NewPhone();
  ASSERT_TRUE(TakesCopyOn(other));
  PlayUpTo(216, 3150, 4), PayFor(kPurse);
  server.Forget();
  ASSERT_TRUE(SignsIn());
  ASSERT_TRUE(Uploads());
  // The server has made an account for the unknown phone. Without this check the link below might
  // succeed just because the phone was gina's already.
  EXPECT_NE(user().QNServer_UserID.Get(), gina);
  EXPECT_EQ(ComesHome(), account::SignInEnd::Linked) << "without a question";
  // The sessions are deleted after the first round, so the second has to sign in anew and must
  // still arrive at gina's account, not at the one that was made for the phone.
  for (int start = 0; start < 2; ++start) {
    ASSERT_TRUE(SignsIn());
    EXPECT_EQ(user().QNServer_UserID.Get(), gina);
    // Level and coins come from what was played on the copy, the purse included, and the 900 from
    // gina's own game in the cloud.
    EXPECT_EQ(std::tuple(user().MaxLevel.Get(), user().Gems.Get(), user().SavingPotCoinCount.Get()),
              std::tuple(216, 3150 + CoinsIn(kPurse), 900));
    ASSERT_TRUE(Uploads());
    server.Rows("delete from sessions");
    TakePhone(other, "two");
  }
}

// The phone's own player has gone on for long: the game that came back is no copy of hers.
TEST_F(GamesCopyTest, LeadsNowhereOnceThePhonesOwnGameIsBack) {
  // This player has a game of his own at level 300 under the same name that TakesCopyOn() uses for
  // its phone below.
  TakePhone(NewPhone(), "two");
  ASSERT_TRUE(SignsIn());
  PlayUpTo(300, 5000, 9);
  ASSERT_TRUE(Uploads());
  const std::string own = user().QNServer_UserID;
  ASSERT_TRUE(TakesCopyOn(NewPhone()));
  server.Forget();
  // The server recognises the name and gives back level 300, which takes the place of the copy.
  // From then on nothing ties this phone to gina's game.
  ASSERT_TRUE(SignsIn());
  EXPECT_NE(ComesHome(), account::SignInEnd::Linked) << "he is asked first";
  EXPECT_EQ(std::tuple(user().QNServer_UserID.Get(), user().MaxLevel.Get(), user().Gems.Get()),
            std::tuple(own, 300, 5000));
}

constexpr int kNewer = 299;  // a field

// Of a record of either kind, and of a part of one. Whatever the older version does, the newer one finds its own again.
TEST_F(CloudTest, AnOlderVersionKeepsWhatANewerOneHasWritten) {
  const std::string first = NewPhone(), second = NewPhone();
  // The stored bytes of one record. The row has to exist, since the first one is taken without
  // asking.
  const auto in = [&](const std::string& key) {
    return core::Base64Decode(
        server.Rows("select value from storage where key='" + key + "'")[0]["value"].AsString());
  };
  // Walks through the fields of a message and gives the text of the last one with this tag, or an
  // empty text if there is none.
  const auto newerIn = [&](std::string_view message, int tag = kNewer) {
    std::string text;
    storage::WireReader reader(message);
    for (storage::WireField field; reader.Next(field);)
      if (field.tag == tag) text = storage::ToText(field);
    return text;
  };
  constexpr int kPart = 2;  // of what is kept of the cake
  ASSERT_TRUE(PlaysOn(first, 20, 1000, 0));
  for (const std::string key : {"user_goldcount", "streak_num", "cake_adventure"}) {
    std::string bytes = in(key), newer;
    storage::PutBytes(newer, kNewer, "a gift that waits");
    // Protobuf allows a field to be appended to a finished message. Two records get the new field
    // directly; the cake gets it one level deeper, wrapped in field 2, to see that unknown fields
    // survive within a part as well.
    key == "cake_adventure" ? storage::PutBytes(bytes, kPart, newer) : void(bytes += newer);
    server.Rows("update storage set value='" + core::Base64Encode(bytes) + "' where key='" + key + "'");
  }
  const std::string before = in("streak_num");
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  ASSERT_TRUE(Uploads());
  // The same bytes in the same order: a record that the older version has nothing to add to isn't
  // written anew.
  EXPECT_EQ(in("streak_num"), before) << "nothing has changed";
  // Two rounds, because the first rewrites what the newer version wrote, and the second what the
  // older one has written itself after another start.
  for (const int coins : {900, 800}) {
    TakePhone(second);
    ASSERT_TRUE(SignsIn());
    user().Gems = coins;
    events::CakeLimitedReward::Instance().daily_pass_count = coins;
    ASSERT_TRUE(Uploads());
    EXPECT_EQ(newerIn(in("user_goldcount")), "a gift that waits");
    EXPECT_EQ(newerIn(in("streak_num")), "a gift that waits");
    // The inner call takes out the part, the outer one looks for the new field within it.
    EXPECT_EQ(newerIn(newerIn(in("cake_adventure"), kPart)), "a gift that waits");
  }

  // The update: what was kept is known now.
  std::string coins;
  storage::Put(coins, 1, 700);
  // Puts aside a coin record as an older version would have kept it, with field 1 at 700.
  net::CloudSyncData::Instance().newer.Set(int(UserDataType::user_goldcount), coins);
  // Another name than that of the running version, so that the sign-in looks through what was put
  // aside.
  net::CloudSyncData::Instance().lookedThroughBy = "the one before";
  QNDataSyncManager::Instance().OnLogin();
  EXPECT_EQ(user().Gems, 700);
  // Taken over once and then emptied, or the 700 would come back over later coins at another
  // update.
  EXPECT_EQ(net::CloudSyncData::Instance().newer.Get(int(UserDataType::user_goldcount)), "");
}

// Ten minutes ahead of the server's, at each start. The game's own clock goes by steps: at the third one it is half a second
// ahead of the device's.
TEST_F(CloudTest, AFastClockTakesNoTimeFromWhatLastsForAWhile) {
  constexpr int kQuarterHourOfLollipops = 12, kAhead = 600;
  const std::string phone = NewPhone(), other = NewPhone();
  const core::DateTime begin = core::DateTime::UtcNow();
  // Seconds since the beginning. From the second start to the third the time goes back by half a
  // second, which must not count as cheating or as time gone by.
  for (const double passed : {0.0, 60.0, 59.5}) {
    const core::DateTime now = begin.AddSeconds(passed);
    const core::StoppedClock device{now.AddSeconds(kAhead)};
    // The server has the right time and the phone's clock stands 600 seconds ahead of it at every
    // start.
    server.SetTime(now);
    TakePhone(phone);
    ASSERT_TRUE(SignsIn());
    net::ServerTime::Request();
    ASSERT_TRUE(Comes([] { return user().AppTimeIsValid; }));
    // Given once, at the first start: four times a quarter of an hour makes 3600 seconds.
    if (passed == 0) rewards::RewardManager::Instance().SendRewardByNum(kQuarterHourOfLollipops, 4, "shop");
    // At the second start more than 3600 - 60 - 10 = 3530 seconds must be left, the 10 being a
    // margin for the run itself. If the 600 seconds of the fast clock were taken off even once, at
    // most 3000 would remain.
    EXPECT_GT(rewards::BackpackManager::Instance().GetBoosterUnlimitedTime(rewards::ItemType::SameColor),
              3600 - passed - 10);
    TakePhone(other);  // this one is closed at its own time
  }
}

// Without a word to each other: one game gives way to the other, and nobody pays for what he hasn't.
struct CloudPurchaseTest : CloudTest, tests::Purchases {};
TEST_F(CloudPurchaseTest, WhatIsPaidOnTwoPhonesIsHadOnBoth) {
  constexpr int kCoins = 101, kMoreCoins = 102;
  const std::string first = NewPhone(), second = NewPhone();
  const auto buys = [](int ware) {
    // TakePhone() starts a new game, so the shop is made ready before every purchase.
    shop::IAPManager::Instance().TryInitializePurchasing();
    Buy(ware), Wait(2), Land();
  };
  TakePhone(first);
  Answer("paid");
  shop::GoodsPurchaseInfoManager::Instance().Init();
  ASSERT_TRUE(SignsIn());
  // Beginning at 0 coins makes the balance equal to what was bought.
  PlayUpTo(20, 0, 0);
  ASSERT_TRUE(Uploads());
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  buys(kCoins);
  EXPECT_EQ(user().Gems, 1000);
  ASSERT_TRUE(Uploads());
  TakePhone(second);
  // Bought before the sign-in, so this phone can't know yet that the first one has bought
  // something too.
  buys(kMoreCoins);
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Gems, 2700 + 1000)
      << "it goes on from its own game, with what was bought in the other one";
  ASSERT_TRUE(Uploads());
  // Every phone is visited twice more. A purchase given again on a visit would raise the 3700
  // coins or the number of purchases.
  for (int again = 0; again < 2; ++again) {
    for (const std::string& phone : {first, second}) {
      TakePhone(phone);
      ASSERT_TRUE(SignsIn());
      Land();
      EXPECT_EQ(user().Gems, 2700 + 1000);
      EXPECT_EQ(user().Purchases().size(), 2);
      ASSERT_TRUE(Uploads());
    }
  }
}

// The first is switched off before the store hears that it has given them, or before the cloud does.
TEST_F(CloudPurchaseTest, GoodsThatTheStoreTellsToBothPhonesAreHadOnce) {
  constexpr int kCoins = 101;
  for (const bool doesCloudKnow : {true, false}) {
    SCOPED_TRACE(doesCloudKnow);
    const std::string first = NewPhone(), second = NewPhone(), name = doesCloudKnow ? "known" : "unknown";
    // The trial store's orders, which lie in the phone's folder.
    const std::string book = "/trial_store.json";
    TakePhone(first, name);
    ASSERT_TRUE(SignsIn());
    PlayUpTo(20, 0, 0);
    ASSERT_TRUE(Uploads());
    TakePhone(second, name);
    ASSERT_TRUE(SignsIn());
    TakePhone(first, name);
    ASSERT_TRUE(SignsIn());
    Answer("paid");
    Buy(kCoins), Wait(2), Land();
    EXPECT_EQ(user().Gems, 1000);
    // In the second case the upload is left out, so the cloud knows nothing of the goods when the
    // second phone comes.
    ASSERT_TRUE(!doesCloudKnow || Uploads());

    const core::StoppedClock later(core::DateTime::UtcNow().AddSeconds(60));
    std::string orders = *engine::Files::Read(first + book);
    // Turns the first order back to one that is paid but not confirmed, as the store sees it if
    // the phone was switched off too soon. The 9 is the length of the word that is replaced.
    orders.replace(orders.find("Confirmed"), 9, "Paid");
    TakePhone(second, name);
    // Both phones now belong to the same buyer, and the store offers the second one an order that
    // the first has already given out.
    engine::Files::Write(second + book, orders);
    ASSERT_TRUE(SignsIn());
    Answer("paid");
    Wait(2), Land();
    EXPECT_EQ(store().Book()[0].State, shop::TrialOrderState::Confirmed);
    // 1000 and not 2000. If the cloud knows the order, the coins have come with the game and the
    // store's order adds nothing; if it doesn't, the second phone gives them out itself.
    EXPECT_EQ(user().Gems, 1000);
    ASSERT_TRUE(Uploads());
    // The first phone still has its own 1000 from the same order. When the two games meet, these
    // must be recognised as the same goods.
    for (const std::string& phone : {first, second}) {
      TakePhone(phone, name);
      ASSERT_TRUE(SignsIn());
      Land();
      EXPECT_EQ(user().Gems, 1000);
      ASSERT_TRUE(Uploads());
    }
  }
}

// In the background there are no frames, and the phone may never go on from there.
TEST_F(CloudTest, WhatChangedLastGoesUpAsThePhoneIsPutAway) {
  const std::string first = NewPhone(), second = NewPhone();
  ASSERT_TRUE(PlaysOn(first, 20, 1000, 0));
  // The first upload is held back by 0.1, so that it is still on its way when the phone is put
  // away with something newer.
  server.Next("/qn/user/me/text_storage/bulk", "", {{"wait", 0.1}});  // the later one doesn't overtake it
  PlayUpTo(21, 950, 0);
  DbServerManager::Instance().UpdateAllDirtyData();
  const auto items = [this] {
    return server.Rows("select value from storage where key='backpack'")[0]["value"].AsString();
  };
  const std::string before = items();
  // Changed after the first upload was begun, so that one can't contain it.
  PlayUpTo(21, 900, 1);
  DbServerManager::Instance().OnApplicationFocus(false);
  const double end = engine::Time::Real() + 20;
  // Sleeps instead of using Comes(), which would let the game run on. What reaches the cloud now
  // must have been set going by the loss of focus alone. The limit of 20 seconds keeps a failure
  // from hanging the run.
  while (items() == before && engine::Time::Real() < end)
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  DbServerManager::Instance().OnApplicationFocus(true);
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  // The hammer and the 900 coins belong to the second change; had the first upload arrived last,
  // there would be 950 and none.
  EXPECT_EQ(std::tuple(user().MaxLevel.Get(), user().Gems.Get(), Hammers()), std::tuple(21, 900, 1));
  PlayUpTo(21, 100, 9);
  ASSERT_TRUE(Uploads());
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  // Fewer coins at the same level are still the later game, and the first phone has nothing of its
  // own to set against it.
  EXPECT_EQ(std::tuple(user().Gems.Get(), Hammers()), std::tuple(100, 9)) << "nobody has played here since";
}

// Also what only one of them had noticed: here the coins that were put into the piggy bank.
TEST_F(CloudTest, WhoeverWinsBringsAllOfHisOwn) {
  const std::string first = NewPhone(), second = NewPhone();
  const auto play = [](int level, int coins, int saved) {
    Phones::PlayUpTo(level, coins), user().SavingPotCoinCount = saved;
  };
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  // Set on the first phone only; the second receives it with the game.
  user().SavingPotRank = user().SavingPotPurchaseMaxRank = 1;
  play(20, 1000, 500);
  ASSERT_TRUE(Uploads());
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  play(21, 700, 810);
  ASSERT_TRUE(Uploads());
  TakePhone(first);
  // The piggy bank is at 500 as it was at the last upload, so to this phone it looks unchanged,
  // while the cloud has 810 by now.
  play(22, 1020, 500);
  server.Next("/qn/user/me/storage/savingpot", "fail",
              {{"times", 2}});  // what the other one had isn't known here
  ASSERT_TRUE(SignsIn());
  ASSERT_TRUE(Uploads());
  for (const std::string& phone : {first, second, NewPhone()}) {
    TakePhone(phone);
    ASSERT_TRUE(SignsIn());
    // Level 22 wins with its own 500. If only the changed records were sent, the cloud would end
    // with 1020 coins and the 810 of the other game.
    EXPECT_EQ(std::tuple(user().MaxLevel.Get(), user().Gems.Get(), user().SavingPotCoinCount.Get()),
              std::tuple(22, 1020, 500));
  }
}

TEST_F(CloudTest, ALevelThatWasLeftHereAndWonOnAnotherPhoneIsNotLost) {
  const std::string first = NewPhone(), second = NewPhone();
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  PlayUpTo(20, 1000, 0);
  // As if the player had left level 20 in the middle, with a life spent on it.
  user().LastLevelIsFinish = false, user().Lives = 3;
  ASSERT_TRUE(Uploads());
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  PlayUpTo(21, 1020, 0);
  ASSERT_TRUE(Uploads());
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  EXPECT_TRUE(user().LastLevelIsFinish);
  // The level has since been won elsewhere, so it counts as finished and its life is given back: 3
  // and 1 make 4.
  EXPECT_EQ(user().Lives, 4);
}

// A gift that brings neither coins nor items, for example; and what the first phone sent in vain was no later version.
TEST_F(CloudTest, WhatAnotherPhoneHasWrittenIsSeenWhateverItIs) {
  const std::string first = NewPhone(), second = NewPhone();
  ASSERT_TRUE(PlaysOn(first, 20, 1000, 0));
  for (int i = 0; i < 3; ++i) {
    // Switches between true and false, so that there is something new to send in every round.
    user().FreeRewardState = i % 2 == 0;
    server.Next("/qn/user/me/text_storage/bulk", "fail", {{"times", 2}});
    auto task = DbServerManager::Instance().BringUpEverything();
    // The task has to end with false: after two failures this attempt is given up and nothing has
    // been stored. If the phone counted its attempts as versions, it would be three ahead of the
    // cloud now.
    ASSERT_TRUE(Comes([&] { return task.IsDone(); }) && !task.await_resume());
  }
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  // Level, coins and hammers stay the same, so nothing but the version of the cloud's game can
  // tell the first phone that there is something to fetch.
  user().UnlimitedLifeTime = 600;
  ASSERT_TRUE(Uploads());
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().UnlimitedLifeTime, 600);
}

// Whatever goes wrong on the way, the cloud has all of it in the end, and a new phone as well.
TEST_F(CloudTest, FaultsOfTheServerCostNothing) {
  ASSERT_TRUE(SignsIn());
  ASSERT_TRUE(Uploads());
  int level = 10;
  // Every round has its own numbers, from level 11 with 110 coins up to level 15 with 150, so a
  // game left over from the round before can't pass for the new one.
  for (const char* fault : {"silent", "cut", "lost", "fail", "twice"}) {
    ++level;
    PlayUpTo(level, level * 10, level);
    // First the upload is disturbed twice, further down the sign-in and download of the new phone
    // three times. Both have to get through by trying again.
    server.Next("/qn/user/me/*", fault, {{"times", 2}});
    EXPECT_TRUE(Uploads()) << fault;
    const std::string other = NewPhone();
    TakePhone(other);
    server.Next("/qn/user/*", fault, {{"times", 3}});
    ASSERT_TRUE(SignsIn()) << fault;
    EXPECT_EQ(user().MaxLevel, level) << fault;
    EXPECT_EQ(user().Gems, level * 10) << fault;
    EXPECT_EQ(Hammers(), level) << fault;
    // What is left of the fault is cleared away, so that it doesn't mix with the next kind.
    server.Forget();
  }
}

TEST_F(CloudTest, NotEverythingIsUpWhileMoreComes) {
  ASSERT_TRUE(SignsIn());
  auto isUp = DbServerManager::Instance().BringUpEverything();
  // The comma raises the coins at every look, so whenever a request is finished there is already
  // something newer. The task must end all the same, and say false instead of claiming that
  // everything is up.
  ASSERT_TRUE(Comes([&] { return ++user().Gems, isUp.IsDone(); }));
  EXPECT_FALSE(isUp.await_resume());
}

TEST_F(CloudTest, WhatCantBeReadChangesNothingAndStays) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(20, 1000, 2);
  user().UnlimitedLifeTime = 600;
  ASSERT_TRUE(Uploads());
  // Different ways to be unreadable, among them nothing at all and JSON whose value has the wrong
  // type.
  for (const char* text : {"", "?", "AAAA", "{\"unlimitLiveTime\": \"x\"}"}) {
    server.Rows("update storage set value='" + std::string(text) + "' where key='unlimitlivetime'");
    const std::string other = NewPhone();
    TakePhone(other);
    ASSERT_TRUE(SignsIn()) << text;
    // One broken record doesn't keep the others from the phone.
    EXPECT_EQ(user().Gems, 1000) << text;
    EXPECT_EQ(user().UnlimitedLifeTime, 0) << text;
    // A change of just this record, which would normally send it up. The stored text must outlast
    // it, since a version that can read it may still come.
    user().UnlimitedLifeTime = 5;
    ASSERT_TRUE(Uploads());
    EXPECT_EQ(server.Rows("select value from storage where key='unlimitlivetime'")[0]["value"].AsString(),
              text);
  }
}

TEST_F(CloudTest, RecordsOfEarlierVersionsAreRead) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(20, 1000, 2);
  ASSERT_TRUE(Uploads());
  // A bare number in place of a record.
  server.Rows("update storage set value='1234' where key='user_goldcount'");
  // JSON with a name that isn't known; it is passed over and the level beside it is still read.
  server.Rows(R"(update storage set value='{"maxlevel": 77, "old": 1}' where key='level_config')");
  server.Rows(
      R"(update storage set value='{"list": [{"Id": 27, "BeginTime": 3, "BuyTimes": 5, "Version": 8}]}'
                 where key='goods')");
  server.Rows(
      R"(update storage set value='{"list": [{"goods_id": 2, "goods_price": 3.5, "goods_purchase_time": 5,
                 "good_purchase_archive_level": 6}]}' where key='goodspurchaseinfo')");
  server.Rows(R"(update storage set value='{"SqlActivityTableDatas": [{"Id": 1, "StartTime": 5, "State": 10,
                 "ReadyCount": 12, "ActiveIds": "13", "NextActiveIds": ""}]}' where key='activitydata')");
  const std::string other = NewPhone();
  TakePhone(other);
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().Gems, 1234);
  EXPECT_EQ(user().MaxLevel, 77);

  const db::SqlGiftBagTableData& bag = user().GiftBags.Edit(27);
  EXPECT_EQ(std::tuple(bag.BeginTime, bag.BuyTimes, bag.Version), std::tuple(3, 5, 8));
  ASSERT_EQ(user().Purchases().size(), 1u);
  const db::SqlGoodsPurchaseInfo& bought = user().Purchases().front();
  // The price is compared as a float without a margin, which works because 3.5 can be represented
  // exactly.
  EXPECT_EQ(std::tuple(bought.GoodsId, bought.GoodsPrice, bought.GoodsPurchaseTime), std::tuple(2, 3.5f, 5));
  EXPECT_EQ(bought.GoodPurchaseArchiveLevel, 6);
  const db::SqlActivityTableData& event = user().Activities.Edit(1);
  EXPECT_EQ(std::tuple(event.StartTime, event.State, event.ReadyCount), std::tuple(5, 10, 12));
  EXPECT_EQ(event.ActiveIds + event.NextActiveIds, "13empty");
}

TEST_F(CloudTest, AnEndedSessionCostsNothing) {
  ASSERT_TRUE(SignsIn());
  PlayUpTo(20, 1000, 2);
  ASSERT_TRUE(Uploads());
  const std::string account = user().QNServer_UserID;
  // The phone still holds its token, but the server no longer knows it. The upload that follows is
  // what finds this out.
  server.Rows("delete from sessions");
  user().Gems = 900;
  DbServerManager::Instance().UpdateAllDirtyData();
  ASSERT_TRUE(Comes([] { return !QNLoginManager::IsLoggedInDb(); }));
  ASSERT_TRUE(SignsIn());
  // Signing in again must lead to the same account, and the 900 coins that couldn't be sent must
  // win over the 1000 in the cloud.
  EXPECT_EQ(user().QNServer_UserID.Get(), account);
  EXPECT_EQ(user().Gems, 900);
  EXPECT_EQ(user().MaxLevel, 20);
}

// Whether another phone of his is running then, or is opened later.
TEST_F(CloudTest, ADeletedAccountComesBackFromNoPhone) {
  const std::string first = NewPhone(), second = NewPhone();
  ASSERT_TRUE(PlaysOn(first, 20, 1000, 2));
  // The first phone's session is copied before the second is taken, so the deletion can come from
  // the first while the second one is running.
  const std::string session = user().Token;
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  auto deletion = QNRequestHelper::Instance().DoRequestDataToServerWithCustomToken(
      RequestDbMethod::DeleteAccount, "{}", session);
  // Two different answers: the task's IsDone() says that it has ended, the one of its result that
  // the server has carried the deletion out.
  ASSERT_TRUE(Comes([&] { return deletion.IsDone(); }) && deletion.await_resume().IsDone());
  user().Gems = 900;
  constexpr char kGameServer[] = "/game/login/current_time";
  // The account is gone, but the game server, which the game asks for confirmation, fails once.
  // The phone may draw no conclusion from that.
  server.Next(kGameServer, "fail");
  DbServerManager::Instance().UpdateAllDirtyData();
  ASSERT_TRUE(Comes([&] { return server.Asked(kGameServer) > 0; }));
  for (int i = 0; i < 50; ++i) LetTimePass();
  EXPECT_TRUE(QNLoginManager::IsLoggedInDb()) << "without its word nobody signs in anew";
  // Tries again now that the game server answers, and this time the deletion is recognised.
  DbServerManager::Instance().UpdateAllDirtyData();
  EXPECT_TRUE(Comes([] { return user().IsDeleteAccount; }));
  // The other case: this phone was off during the deletion and hears of it when it is opened.
  TakePhone(first);
  EXPECT_TRUE(Comes([] { return user().IsDeleteAccount; }));
  // Neither phone may have made the account anew or uploaded its game, though both still had one.
  EXPECT_TRUE(server.Rows("select * from accounts").empty());
  EXPECT_TRUE(server.Rows("select * from storage").empty());
}

TEST_F(CloudTest, RequestsSayWhyTheyFail) {
  // Waits for the end of a request of any kind and hands back its answer; the result may not be
  // asked for earlier.
  const auto wait = [](auto task) {
    EXPECT_TRUE(Comes([&] { return task.IsDone(); }));
    return task.await_resume();
  };
  QNRequestHelper& requests = QNRequestHelper::Instance();
  // Has to come before SignsIn(): the request is refused on the phone for want of a session.
  EXPECT_EQ(wait(requests.DoRequestDataToServer(RequestDbMethod::GetDbUserInfo)).text, "not logged in db");
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(wait(requests.DoRequestDataToServer(RequestDbMethod::GetStorage, {}, "nothing")).httpCode, 404);
  const std::string body = R"({"user_id": "x"})";
  EXPECT_GT(
      wait(requests.DoRequestDataToGameServer(RequestDbMethod::GetServerTime, body)).data["time"].AsInt(), 0);
  // The request itself succeeds with 200, but the code within the answer isn't 0. Such an answer
  // must not count as ok, although it has data.
  server.Next("/game/*", "answer", {{"answer", R"({"code": 5, "data": {"time": 1}})"}});
  const net::GameAnswer refused =
      wait(requests.DoRequestDataToGameServer(RequestDbMethod::GetServerTime, body));
  EXPECT_FALSE(refused.ok);
  EXPECT_EQ(refused.httpCode, 200);
  server.Next("/qn/user/me", "silent");
  EXPECT_EQ(wait(requests.DoRequestDataToServer(RequestDbMethod::GetDbUserInfo)).text, "timeout");
  // Comes last, because without a connection none of the requests above would reach the server.
  app::Platform::Instance().OnConnectivityChanged(false);
  EXPECT_EQ(wait(requests.DoRequestDataToServer(RequestDbMethod::GetDbUserInfo)).text,
            "is not network state");
}

TEST_F(CloudTest, BoostersThatWereOpenedHereStay) {
  const net::CsDataBase& backpack = *net::CloudRecords::All().Find(UserDataType::backpack);
  // Taken while the hammer is still locked, as another phone might have stored it.
  const std::string locked = backpack.GetUploadData();
  PlayUpTo(40, 1000, 3);
  // Applied over a game in which the hammer has been opened since. Neither the lock nor the older
  // count may come back with it.
  backpack.ApplyData(locked);
  EXPECT_EQ(Hammers(), 3);
  EXPECT_FALSE(user().FindItem(kHammer)->isLocked);
}

}  // namespace
