/*
 * Starts, ends and kills the player's singletons inside one process, over a database and
 * preferences in a temporary folder, to see what a later start finds. A start opens the database,
 * hands its connection to the storage manager and then initialises the user; tests about a closed
 * database call Init without the first two steps. An orderly end stores what is pending, a kill
 * drops it, and both reset the singletons so that the next start reads from the disk. The date
 * comes from a stopped clock, and a test moves it by putting another one in a narrower scope.
 */
#include "config/ContentSource.h"
#include "config/GlobalConfig.h"
#include "engine/content/Content.h"
#include "level/LevelManager.h"
#include "player/User.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "analytics/ReportListener.h"
#include "core/AssertSample.h"
#include "core/http/RemoteDownloadModule.h"
#include "core/RunOnThreadPoolSafe.h"
#include "db/Database.h"
#include "db/DBManager.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Task.h"
#include "player/HeadPictures.h"
#include "player/UserAvatarData.h"
#include "player/UserPrefs.h"
#include "storage/SqliteStorage.h"
#include "storage/StorageManager.h"
#include "support/FullDisk.h"
#include "support/TemporaryFolder.h"

namespace {

namespace fs = std::filesystem;
using core::DateTime;
using namespace player;

// Keeps each event as one string, its name and the value of its first parameter, so that a test
// can compare whole lists: "Coins_Gain 5". Further parameters are dropped.
struct PlayerReports : analytics::ReportListener {
  std::vector<std::string> events;
  void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
    events.push_back(std::string(event) + (parameters.empty() ? "" : " " + parameters[0].second));
  }
};

// The order of the members matters: folder and clock exist before the constructor's body starts
// the player, and are destroyed only after the destructor's body has ended it.
struct UserTest : testing::Test {
  tests::TemporaryFolder folder;
  PlayerReports services;
  core::StoppedClock clock{DateTime(2026, 3, 10, 12, 0, 0, core::DateTimeKind::Utc)};

  UserTest() { Start(); }
  ~UserTest() override {
    End();
    engine::Loop::Reset();
  }
  static User& user() { return User::Instance(); }
  void Start() { OpenDatabase(), InitUser(); }
  // Opening goes on in the loop, so the loop is turned until it is done; only then is there a
  // connection to hand over. ASSERT_TRUE returns from the function, which is why it must be void.
  static void OpenDatabase() {
    db::DBManager::Instance().Start().Start();
    ASSERT_TRUE(engine::Loop::RunUntil([] { return db::DBManager::Instance().IsOpen(); }, 10'000'000));
    storage::StorageManager::Instance().SetSharedConnection(db::DBManager::Instance().Connection());
  }
  // Needs OpenDatabase first if rows are to be read. The steps of the login come after IsInit,
  // because they work on the values that Init has loaded.
  static void InitUser() {
    user().Init().Start();
    ASSERT_TRUE(engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 10'000'000));
    user().UserLoginInit();
    user().CheckNewDayMainState();
    user().IsOnEnterGame = true;
  }
  // The user is ended first, while storage and database are still open to take their last values.
  // The pool is finished before the stores are cleared, and the storage manager lets go of the
  // shared connection before the database is closed. Reloading the preferences makes the next
  // start read their file, not what is left in memory.
  void End() {
    user().OnDestroy();
    engine::FinishPool();
    UserAvatarData::Instance().Clear();
    storage::StorageManager::Instance().Dispose();
    db::DBManager::Instance().OnDestroy();
    User::Reset();
    engine::Preferences::Reload();
  }
  // Folder and clock stay the same, so whatever differs afterwards was not kept on the disk.
  void Restart() { End(), Start(); }
  // The process ends without a word; what was not committed is gone.
  void Kill() {
    engine::FinishPool();
    // Comes before Dispose, and there is no OnDestroy of the user as in End: pending writes must
    // not be brought to the disk on the way out.
    storage::StorageManager::Instance().StopForGood();
    storage::StorageManager::Instance().Dispose();
    UserAvatarData::Instance().Clear();
    db::DBManager::Instance().OnDestroy();
    User::Reset();
    engine::Preferences::Reload();
  }
};

// Changes one value of each of several kinds (a number, a list, flags, a counted row, a list of
// another module), because each may take its own way to the disk and back.
TEST_F(UserTest, TheFirstStartMakesAPlayerAndTheNextFindsThem) {
  EXPECT_TRUE(user().IsFirstLogin);
  EXPECT_EQ(user().Gems, 2000);
  EXPECT_EQ(user().Lives, 5);
  EXPECT_EQ(user().ActiveDay, 1);
  std::string id = user().PseudoID();
  EXPECT_EQ(id.size(), 32u);
  int segment = user().UserSegment;
  DateTime registered = user().RegisterTime;
  // 2000 - 1900 leaves the 100 that the next start must find.
  user().Gems -= 1900;
  user().TennisDuel_StageDifficultyList = {1, 2};
  // Index 40 would not fit into flags held in 32 bits.
  user().SeasonActivityRewardClaimState.Set(true, 40);
  user().AddGiftBagBuyTimes(7);
  UserAvatarData::Instance().badgeList.Add(20005);
  Restart();
  EXPECT_FALSE(user().IsFirstLogin);
  EXPECT_EQ(user().Gems, 100);
  EXPECT_EQ(user().PseudoID(), id);
  EXPECT_EQ(user().UserSegment, segment);
  EXPECT_EQ(user().RegisterTime.Get(), registered);
  EXPECT_EQ(user().TennisDuel_StageDifficultyList.Get(), (std::vector{1, 2}));
  EXPECT_TRUE(user().SeasonActivityRewardClaimState.get(40));
  EXPECT_EQ(user().GetGiftBagBuyTimes(7), 1);
  EXPECT_TRUE(UserAvatarData::Instance().badgeList.Contains(20005));
}

// First nothing is committed before the kill, then everything. The order counts: the second round
// expects 2000 + 50 and so relies on the first having left nothing behind.
TEST_F(UserTest, AGiftAndItsMarkReachTheDiskTogether) {
  for (bool isCommitted : {false, true}) {
    UserAvatarData::Instance().badgeList.Add(1);  // the mark
    // A preference outside the stores changes as well; even so, the coins may not reach the disk
    // without the mark.
    if (!isCommitted) engine::Preferences::SetInt("of no store", 1);
    user().AddGems(50, "gift", GainFrom::Reward);
    user().AddGiftBagBuyTimes(7);
    if (isCommitted) {
      storage::StorageManager::Instance().FlushPendingSqliteWrites();
      storage::StorageManager::Instance().Update();
    }
    Kill(), Start();
    // The bool is compared as a number: no badge and no purchase without the commit, one of each
    // with it.
    EXPECT_EQ(UserAvatarData::Instance().badgeList.Count(), isCommitted);
    EXPECT_EQ(user().Gems, isCommitted ? 2050 : 2000);
    EXPECT_EQ(user().GetGiftBagBuyTimes(7), isCommitted);
  }
}

TEST_F(UserTest, CoinsAreNeverAheadOfTheMarkOfTheirGift) {
  // Brings the new player to the disk while there is still room, so that only the gift is at stake
  // below.
  user().StoreAll();
  // SQLite doesn't set this limit below the present size of the file, so 1 means that no page can
  // be added.
  db::DBManager::Instance().Connection()->Execute("PRAGMA max_page_count = 1");  // as full as it is
  engine::LogCapture log;
  UserAvatarData::Instance().badgeList.Add(1);  // the mark
  user().AddGems(50, "gift", GainFrom::Reward);
  // Far more text than the pages in use could take in, so that the write which also carries the
  // mark fails.
  user().CUID = std::string(200'000, 'x');
  user().StoreAll();
  // A time so late that any delay before saving the preferences has passed. The coins must be held
  // back because the mark wasn't written, not because saving wasn't due.
  db::PrefsDataBase::SaveWhenDue(1e9);
  Kill(), Start();
  EXPECT_EQ(user().Gems, 2000);
}

TEST_F(UserTest, LostPreferencesComeBackFromTheDatabase) {
  user().Gems = 70;
  storage::StorageManager::Instance().Commit();
  Kill();
  // Both files go, the current and the previous one, which leaves the database as the only source
  // of the 70 coins.
  engine::Files::Delete(folder.Path() + "/preferences");
  engine::Files::Delete(folder.Path() + "/preferences.previous");
  Start();
  EXPECT_EQ(user().Gems, 70);

  // And what was earned while the database was closed isn't taken back by it.
  End();
  // Without OpenDatabase the 90 coins can only go to the preferences. The database still says 70
  // when Restart opens it, and the newer 90 must win.
  user().Init().Start();
  engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 100'000'000);
  user().IsOnEnterGame = true;
  user().Gems = 90;
  Restart();
  EXPECT_EQ(user().Gems, 90);
}

TEST_F(UserTest, NoTwoValuesShareAPreference) {
  // Two values with one key would overwrite each other, so constructing such a store must throw.
  struct Twice : db::PrefsDB {
    db::Pref<int> lives{this, "Lives of two"}, coins{this, "Lives of two"};
  };
  EXPECT_THROW(Twice(), std::logic_error);
  std::set<std::string> keys;
  int count = 0;
  for (db::PrefsDB* store : db::PrefsDB::All()) {
    for (const db::PrefsDataBase* value : store->Values()) {
      // The insertion reports false for a key that some earlier value, of this or another store,
      // already has.
      EXPECT_TRUE(keys.insert(value->Key).second) << value->Key;
      ++count;
    }
  }
  // Keeps the loop above from passing merely because few or no stores were registered.
  EXPECT_GT(count, 700);
}

TEST_F(UserTest, ADatabaseThatStaysClosedMakesNobodyNew) {
  End();
  // A stored 0 is a value like any other: it must not be taken for a missing one and replaced by
  // the 2000 coins of a new player.
  engine::Preferences::SetInt("Gems", 0);
  user().Init().Start();
  engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 100'000'000);
  EXPECT_FALSE(user().IsFirstLogin);
  EXPECT_EQ(user().Gems, 0);

  // Nor does a table that can't be read; and it isn't written over.
  Restart();
  DateTime registered = user().RegisterTime;
  End();
  OpenDatabase();
  auto execute = [](const char* sql) {
    db::DBManager::Instance().Run([&](db::SqliteConnection& connection) { connection.Execute(sql); });
  };
  // Reading t_user now fails while its rows stay intact under another name.
  execute("ALTER TABLE t_user RENAME TO hidden");
  engine::LogCapture log;
  InitUser();
  EXPECT_FALSE(user().IsFirstLogin);
  // SQLite refuses this if a table t_user exists again, and the old registration time is compared
  // after the next start: both would show a player written anew.
  execute("ALTER TABLE hidden RENAME TO t_user");
  Restart();
  EXPECT_EQ(user().RegisterTime.Get(), registered);
}

TEST_F(UserTest, ADateThatIsNoneStopsNoStart) {
  user().Gems = 5;
  End();
  // Written past the player, while he is ended: a negative number and some far too large to be a
  // date. The start must get over them and still load the coins.
  db::SqliteConnection(db::GamesPath())
      .Execute("UPDATE t_user SET LoginTime = -1, DateOfExit = 9e18, apptime = 9e18");
  Start();
  EXPECT_EQ(user().Gems, 5);
  EXPECT_FALSE(user().IsFirstLogin);
}

TEST_F(UserTest, WhatEarlierVersionsKeptAsTextMovesIntoRows) {
  End();
  engine::Files::Delete(folder.Path() + "/games.db");
  engine::Files::Delete(folder.Path() + "/preferences");
  // Without this the deleted preferences would live on in memory and be saved again with the
  // values below.
  engine::Preferences::Reload();
  // Pairs of a key and a value, separated by semicolons. The 7 gets state 2; the x is no number,
  // so the 8 stays at 0 and does not spoil its neighbour.
  engine::Preferences::SetString("DurationActivityState", "7,2;8,x");
  engine::Preferences::SetString("UAEventReportedDic", "buy,True");
  // Month first: this is the first of March, as expected below.
  engine::Preferences::SetString("RegisterTime", "3/1/2026 8:00:00 AM");
  engine::Preferences::SetInt("Gems", 7);
  // More than is accepted; it is found as 2256 after the move.
  engine::Preferences::SetInt("MaxLevel", 100000);
  engine::Preferences::Save();
  // The first start of this version can't open the database: nothing may count as moved.
  user().Init().Start();
  ASSERT_TRUE(engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 10'000'000));
  End();
  Start();
  // The first round sees the values just moved from text, the second what was then stored in rows.
  // Nothing may be moved twice or lost between them.
  for (int start = 0; start < 2; ++start) {
    EXPECT_FALSE(user().IsFirstLogin);
    EXPECT_EQ(user().RegisterTime.Get(), DateTime(2026, 3, 1, 8));
    EXPECT_EQ(user().Activity(db::ActivityFamily::Duration, 7).State, 2);
    EXPECT_EQ(user().Activity(db::ActivityFamily::Duration, 8).State, 0);
    EXPECT_TRUE(user().GetUAEventReported("buy"));
    EXPECT_EQ(user().Gems, 7);
    EXPECT_EQ(user().MaxLevel, 2256);
    Restart();
  }
}

TEST_F(UserTest, WhatBecomesOfCoinsIsReported) {
  // Starting the player may have reported something already.
  services.events.clear();
  user().AddGems(90, "LevelCoin", GainFrom::Reward);  // the level tells of them
  user().AddGems(5, "Shop", GainFrom::Purchase);
  // Both gains count, 2000 + 90 + 5 = 2095, but only the purchase is reported here.
  EXPECT_EQ(services.events, (std::vector<std::string>{"Coins_Gain 5"}));
  EXPECT_EQ(user().Gems, 2095);

  // One coin more than there is: refused, and nothing is taken, or the next line could not spend
  // all 2095.
  EXPECT_FALSE(user().SpendGems(2096, "AddSteps"));
  EXPECT_TRUE(user().SpendGems(2095, "AddSteps"));
  EXPECT_FALSE(user().SpendGems(0, "AddSteps")) << "nobody buys with nothing";
  // Still the last event, so the attempt to spend 0 has reported nothing.
  EXPECT_EQ(services.events.back(), "Coins_Consume 2095");
}

TEST_F(UserTest, LevelsOfTheLastDaysMoveOnWithTheDays) {
  // Counts by days ago, after so many days away.
  struct {
    int days;
    std::vector<int> passed;
  } const cases[] = {
      {1, {0, 5, 4, 3, 2, 1, 0, 0, 0, 0}}, {2, {0, 0, 5, 3, 2, 1, 0, 0, 0, 0}}, {12, {0, 0, 0, 0}}};
  for (const auto& c : cases) {
    // Gives 5, 4, 3, 2, 1 and then zeros, with index 0 for today. After one day away the 5 must
    // stand at index 1, and index 0 starts again at 0.
    for (int day = 0; day < 10; ++day) user().SetDayPassLevel(day, std::max(0, 5 - day));
    // Read before the later clock is set, which would change what UtcNow returns.
    DateTime today = DateTime::UtcNow();
    End();
    core::StoppedClock later{today.AddDays(c.days)};
    Start();
    for (size_t day = 0; day < c.passed.size(); ++day) {
      EXPECT_EQ(user().GetDayPassLevel(int(day)), c.passed[day])
          << c.days << " days away, " << day << " days ago";
    }
    EXPECT_EQ(user().Day_n, 1 + c.days);
    // Sets login and exit back to the first day, because the next round counts its days from there
    // again. Left at the later date, they would make its absence too short.
    user().LoginDateTime = today.Date();
    user().DateOfExitTime = today;
  }
}

TEST_F(UserTest, ANewDayIsSeenOnceHoweverSoonTheGameEnds) {
  const core::StoppedClock tomorrow{DateTime::UtcNow().AddDays(1)};
  End();
  OpenDatabase();
  // Only Init, without the login steps of InitUser: the process is killed between the two. If Init
  // alone stored the new day as seen, the next start would no longer count it.
  user().Init().Start();
  ASSERT_TRUE(engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 10'000'000));
  storage::StorageManager::Instance().Commit();
  Kill(), Start();
  EXPECT_EQ(user().ActiveDay, 2);
  Restart();
  EXPECT_EQ(user().ActiveDay, 2);
}

TEST_F(UserTest, DaysGoOnAfterTheDevicesClockWasAhead) {
  DateTime today = DateTime::UtcNow();
  // The start 300 days ahead counts as one more day, 2. Back at today nothing is added, the next
  // day makes 3, and a second start on that day leaves it at 3.
  for (auto [days, activeDay] : {std::pair{300, 2}, {0, 2}, {1, 3}, {1, 3}}) {
    End();
    core::StoppedClock then{today.AddDays(days)};
    Start();
    EXPECT_EQ(user().ActiveDay, activeDay) << days << " days later";
  }
}

TEST_F(UserTest, WhoHasBoughtStaysABuyer) {
  user().IsPurchaseGood = true;
  // Setting false has no effect once it was true; only the reset of the whole player below takes
  // it back.
  user().IsPurchaseGood = false;
  EXPECT_TRUE(user().IsPurchaseGood);
  user().SuperColorBombIsUnLock = true;
  user().SuperColorBombIsUnLock = false;
  EXPECT_TRUE(user().SuperColorBombIsUnLock);
  user().ResetLocalUserDatas();
  EXPECT_FALSE(user().IsPurchaseGood);
}

TEST_F(UserTest, TheClockFollowsTheServerAndNeverTheDeviceBack) {
  DateTime before = user().AppTime;
  {
    // Nine days behind the fixture's clock. The game's time may not follow it; the ten seconds
    // leave room for time that passes meanwhile.
    core::StoppedClock back{DateTime(2026, 3, 1)};
    user().UpdateAppTime();
    EXPECT_NEAR((user().AppTime.Get() - before).TotalSeconds(), 0, 10);
  }
  // Also earlier than the game's time of 10 March, yet accepted, because this date comes from the
  // server.
  user().FixAppTime(DateTime(2026, 3, 5));
  EXPECT_TRUE(user().AppTimeIsValid);
  EXPECT_EQ(user().AppTime.Get(), DateTime(2026, 3, 5));
  EXPECT_EQ(user().UserPurchaseType, "no_purchase");
}

TEST_F(UserTest, TheClockGoesOnWhileTheGameIsClosed) {
  End();
  core::StoppedClock later{DateTime(2026, 3, 10, 15, 0, 0, core::DateTimeKind::Utc)};
  Start();
  // Left at 12:00 and started at 15:00: the three hours in between count.
  EXPECT_EQ(user().AppTime.Get(), DateTime::UtcNow());
}

// What the game's clock says at each start, while the device's is turned.
struct ClockStart {
  const char* what;
  DateTime device, game;
};
// The fixture has started a player already, so he is ended first. Each End runs under the same
// device clock as its Start, which makes that the time of leaving for the next one. The last Start
// gives the destructor a player to end.
static void ExpectClocks(UserTest& test, std::initializer_list<ClockStart> starts) {
  test.End();
  for (const ClockStart& start : starts) {
    core::StoppedClock device{start.device};
    test.Start();
    EXPECT_EQ(User::Instance().AppTime.Get(), start.game) << start.what;
    test.End();
  }
  test.Start();
}

// The device's clock was ahead once: events must not wait until it has caught up.
TEST_F(UserTest, TheClockGoesOnBehindOneThatWasAhead) {
  const auto on = [](int day, int hour) {
    return DateTime(2026, 3, day, hour, 0, 0, core::DateTimeKind::Utc);
  };
  // From the second start on, the game's clock is nine days ahead of the device's. It keeps its
  // lead and adds only what passes on the device: three hours make 12:00 into 15:00. Setting the
  // device back by six hours takes nothing away. On the 22nd the device is ahead of the 20th,
  // 15:00, and is followed again.
  ExpectClocks(*this, {{"ahead", on(20, 12), on(20, 12)},
                       {"set right", on(11, 12), on(20, 12)},
                       {"three hours later", on(11, 15), on(20, 15)},
                       {"set back", on(11, 9), on(20, 15)},
                       {"it has caught up", on(22, 9), on(22, 9)}});
}

TEST_F(UserTest, ADateThatWasFarAheadIsGivenUpAfterThreeDays) {
  // A year ahead, the clock first behaves as above: it stands still on 11 March and adds one day
  // on the 12th. On the 13th the lead is dropped and the device's date taken. From then on that
  // date holds, also against a device set back to the 12th.
  ExpectClocks(*this, {{"far ahead", {2027, 3, 10}, {2027, 3, 10}},
                       {"set right", {2026, 3, 11}, {2027, 3, 10}},
                       {"a day later", {2026, 3, 12}, {2027, 3, 11}},
                       {"two days later", {2026, 3, 13}, {2026, 3, 13}},
                       {"set back", {2026, 3, 12}, {2026, 3, 13}}});
}

TEST_F(UserTest, AnEndedSessionKeepsEverythingAndADeletedAccountNothing) {
  user().SetUserInfo("session", "42");
  Restart();
  EXPECT_EQ(user().Token.Get(), "session");
  // The preferences do have the token, since the restart found it, but not as readable text.
  EXPECT_EQ(engine::Preferences::GetString("Token").find("session"), std::string::npos) << "not in the clear";

  // An invalid session costs only the token, which becomes "1". Coins and player are still there
  // after the next start.
  user().DeleteAccount(true, "account.invalid_session");
  EXPECT_EQ(user().Token.Get(), "1");
  Restart();
  EXPECT_EQ(user().Gems, 2000);
  EXPECT_FALSE(user().IsFirstLogin);

  user().IsDeleteAccount = true;  // as the server's code 20007 says
  // The deletion is carried out by the user's regular update, not by setting the flag, so the
  // update is hooked into the loop and given 250 steps.
  engine::Loop::StepTicks().Add(engine::On<&User::OnFixedUpdate>(&user()));
  engine::Loop::RunSteps(250);
  EXPECT_TRUE(engine::Loop::IsQuitting());
  EXPECT_FALSE(engine::Files::Exists(folder.Path() + "/games.db"));
  EXPECT_FALSE(engine::Files::Exists(folder.Path() + "/preferences.previous"));
  UserAvatarData::Instance().curHead = 3;  // late, and in vain
  // The loop is quitting and still holds the user's update; it must be fresh before Restart turns
  // it again.
  engine::Loop::Reset();
  Restart();
  EXPECT_TRUE(user().IsFirstLogin);
  EXPECT_EQ(UserAvatarData::Instance().curHead, 0);
}

TEST_F(UserTest, BeginningAnewKeepsTheSettingsAndTheDevice) {
  std::string id = user().PseudoID();
  user().CUID = "phone", user().CUIDType = "4", user().UserUpdateUUIDTypeCode = 1;
  user().Music = 0;
  player::UserPrefs::SetInt("IS_REPORT_CMP_PURPOSE", 1);  // asked about his data
  player::UserPrefs::SetInt("DebugView_AssertSample", 7);
  user().MaxLevel = 30;
  user().AddGiftBagBuyTimes(7);
  user().ResetLocalUserDatas();
  // Checked at once for the memory, and again after the restart for the disk.
  EXPECT_EQ(user().MaxLevel, 1);
  Restart();
  EXPECT_TRUE(user().IsFirstLogin);
  EXPECT_EQ(user().MaxLevel, 1);
  EXPECT_EQ(user().Music, 0);
  EXPECT_EQ(player::UserPrefs::GetInt("IS_REPORT_CMP_PURPOSE"), 1);
  // Would draw a number if none were kept; the 7 from before the reset must still be there.
  core::ReadAssertSample();
  EXPECT_EQ(player::UserPrefs::GetInt("DebugView_AssertSample"), 7) << "drawn once for each install";
  EXPECT_EQ(user().PseudoID(), id);
  EXPECT_EQ(user().CUIDType, "4") << "not taken for one of the earlier numbers";
}

TEST_F(UserTest, AnotherPlayerBeginsOnAFullDisk) {
  user().MaxLevel = 30;
  storage::StorageManager::Instance().Commit();
  {
    // Full only during the reset. The checks and the restart have room again, so a level of 30
    // could only come from a reset that failed halfway.
    const tests::FullDisk full;
    user().ResetLocalUserDatas();
  }
  // The reset must come to its end although it can't write, or the player would be stuck in it.
  EXPECT_FALSE(user().IsClearingUserData);
  EXPECT_EQ(user().MaxLevel, 1);
  Restart();
  EXPECT_EQ(user().MaxLevel, 1);
}

// The coins were spent, and there is no room for what he got for them.
TEST_F(UserTest, WhatAFullDiskHasNotKeptIsNotHalfKeptAtTheEnd) {
  user().Gems = 900;
  // Puts the 900 coins on the disk before the room is taken away.
  Restart();
  db::DBManager::Instance().Run([](db::SqliteConnection& c) { c.Execute("PRAGMA max_page_count = 1"); });
  user().Gems = 5;
  user().SetItem({.itemId = 3, .count = 9});
  // Too long for the pages there are, so the coins, the item and this text can't all be stored.
  // Then none may be: 900 coins and no item, not 5 coins and no item.
  player::UserPrefs::SetString("Long", std::string(100'000, 'x'));
  End();
  Start();
  EXPECT_EQ(user().Gems, 900);
  EXPECT_EQ(user().FindItem(3), nullptr);
}

// There was no room for a newer file of preferences, and there is none for the table that an update brings.
TEST_F(UserTest, AnUpdateOnAFullDiskBringsBackNoEarlierPlayer) {
  const std::string file = folder.Path() + "/preferences";
  user().Gems = 5;
  Restart();
  const auto earlier = engine::Files::Read(file);
  ASSERT_TRUE(earlier);
  user().Gems = 900;
  End();
  // Puts the older file with 5 coins beside a database that knows of 900, as if the last save of
  // the preferences had failed.
  engine::Files::Write(file, *earlier);
  engine::Preferences::Reload();
  // The next opening has to create this table again, which needs room that the full disk doesn't
  // give.
  db::SqliteConnection(db::GamesPath()).Execute("DROP TABLE t_buffs");
  {
    const tests::FullDisk full;
    OpenDatabase();
  }
  InitUser();
  EXPECT_EQ(user().Gems, 900);
}

TEST_F(UserTest, AnotherPlayerInheritsNothing) {
  UserAvatarData& avatar = UserAvatarData::Instance();
  user().StreakNum = 5;
  user().TeamIsGuide = 1;
  user().AddFiveActivityRank = 4;
  user().AddGiftBagBuyTimes(7);
  user().SetItem({.itemId = 3, .count = 9});
  user().Buffs.Edit(2).EndTime = 1e10;
  user().EditActivity(db::ActivityFamily::Duration, 4).State = 2;
  player::UserPrefs::SetInt("LevelPlayed", 1);
  storage::StorageModuleExtension::SetByPlayerPrefs(avatar, "seen", true);
  avatar.badgeList.Add(20005);
  // No module in memory knows this table, so a reset that went only through the loaded modules
  // would leave it to the next player.
  db::DBManager::Instance().Run([](db::SqliteConnection& connection) {  // of a feature not used in this run
    connection.Execute(
        "CREATE TABLE GemDashData (id INTEGER PRIMARY KEY, key TEXT, value BLOB);"
        "INSERT INTO GemDashData (key, value) VALUES ('score', x'0105000000')");
  });
  storage::StorageManager::Instance().Commit();
  avatar.curBadge = 20005;  // still on its way
  // The copy holds the old player as well. If it outlived the reset, he could be brought back from
  // it.
  db::KeepCopy(*db::DBManager::Instance().Connection());

  user().ResetLocalUserDatas();
  EXPECT_FALSE(engine::Files::Exists(db::GamesPath() + ".copy"));
  Kill(), Start();  // it was brought to the disk at once
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(user().StreakNum, 0);
    EXPECT_EQ(user().TeamIsGuide, 0);
    EXPECT_EQ(user().AddFiveActivityRank, 1);
    EXPECT_EQ(user().GetGiftBagBuyTimes(7), 0);
    EXPECT_EQ(user().FindItem(3), nullptr);
    EXPECT_EQ(user().Buffs[2].EndTime, 0);
    EXPECT_EQ(user().Activity(db::ActivityFamily::Duration, 4).State, 0);
    EXPECT_FALSE(player::UserPrefs::HasKey("LevelPlayed"));
    EXPECT_FALSE(storage::StorageModuleExtension::GetByPlayerPrefs(avatar, "seen", false));
    EXPECT_EQ(avatar.badgeList.Count() + avatar.curBadge, 0);
    EXPECT_EQ(storage::StorageManager::Instance().Sqlite().Get("GemDashData", "score"), std::nullopt);
    // The first round has checked what came from the disk. Now some values are set again and reset
    // without a restart, so that the second round checks the memory.
    if (start == 0) {
      user().StreakNum = 5;
      user().SetItem({.itemId = 3, .count = 9});
      avatar.badgeList.Add(20005);
      user().ResetLocalUserDatas();  // in memory as well
    }
  }
}

TEST_F(UserTest, SmallFacesAreAskedForInALargerSize) {
  // The template for larger pictures: {0} takes the id found in the address, {1} and {2} the size.
  engine::Content::AddBuiltIn(
      "tables/appconstconfig",
      config::EncodeContent(
          "tables/appconstconfig.json",
          R"([{"configKey": "HEAD_PICTURE_URL", "configValue": "https://all/{0}?width={1}&height={2}"}])")
          .bytes);
  config::GlobalConfig::Instance().Init();
  // The id is found behind "?" as well as behind an escaped "&amp;". An address stays as it is if
  // the name only ends in asid, as basid does, or if it asks for no size.
  for (const auto& [url, larger] :
       {std::pair("https://faces/?asid=123&height=50&width=50", "https://all/123?width=400&height=400"),
        {"https://faces/?a=1&amp;asid=7&height=50&width=50", "https://all/7?width=400&height=400"},
        {"http://faces/?height=50&width=50&basid=8", "http://faces/?height=50&width=50&basid=8"},
        {"http://faces/?asid=9", "http://faces/?asid=9"}}) {
    EXPECT_EQ(HeadPictures::LargerPicture(url), larger);
  }
  // Takes the table out again, since the content is shared with the tests that follow.
  engine::Content::Reset();
}

// Their files lie on the phone already.
TEST_F(UserTest, OfManyFacesTheLastTenStayInMemory) {
  const core::DownloadOptions options{.SubDirectory = "FacebookHeader"};
  // Weak, so that the list itself keeps no face alive and an expired entry means that the cache
  // has let go of it.
  std::vector<std::weak_ptr<const engine::Sprite>> faces;
  // The address is taken by value: a coroutine keeps its own copy, where a reference might not
  // outlive the caller's string.
  const auto look = [&](std::string address) -> engine::Task<> {
    const auto face = co_await HeadPictures::Load(address, {});
    EXPECT_TRUE(face) << address;
    faces.push_back(face);
  };
  fs::create_directories(core::RemoteDownloadModule::CacheRootPath() + "/FacebookHeader");
  for (int i = 0; i < 30; ++i) {
    const std::string address = "https://faces/" + std::to_string(i);
    // Written where the download would have put it, so that Load finds the file and needs no
    // network.
    engine::Files::Write(core::RemoteDownloadModule::GetCachedFilePath(address, options),
                         engine::Picture(4, 4).ToPng());
    const engine::Task<> task = look(address);
    ASSERT_TRUE(engine::Loop::RunUntil([&] { return task.IsDone(); }, 10'000'000));
  }
  EXPECT_EQ(std::ranges::count_if(faces, [](const auto& face) { return !face.expired(); }), 10);
}

TEST_F(UserTest, ProgressCountsOnlyTheNextLevel) {
  user().UpdateLevelData(1);
  // Level 1 is passed already and 2 is the next, so this second call changes nothing.
  user().UpdateLevelData(1);
  EXPECT_EQ(user().MaxLevel, 2);
  EXPECT_EQ(user().LastMaxLevel, 1);
  // Of 60 entries the last 50 stay, so index 10 holds the attempt with i = 20, a failure, and
  // index 11 the one with i = 21, the first success.
  for (int i = 0; i < 60; ++i) user().AddLastLevelPassState(i > 20);
  EXPECT_EQ(user().LastFirstTryLevelPassState->size(), 50u);
  EXPECT_EQ(user().LastFirstTryLevelPassState[10], 0);
  EXPECT_EQ(user().LastFirstTryLevelPassState[11], 1);
}

// The loading page may ask for them meanwhile.
TEST_F(UserTest, ItsRowsArePutInPlaceBetweenTwoFrames) {
  user().AddLifeTimeWindowPopTimes(9);
  End();
  OpenDatabase();
  user().Init().Start();
  // Waits for the work on other threads without turning the loop. The rows may have been read by
  // now, but they are put in place only by the loop, so the count is still 0.
  engine::FinishPool();
  EXPECT_EQ(user().GetLifeTimeWindowPopTimes(9), 0);
  engine::Loop::RunSteps(2);
  EXPECT_EQ(user().GetLifeTimeWindowPopTimes(9), 1);
}

}  // namespace
