/*
 * Checks how typed rows are kept in SQLite on three levels: free functions on a bare connection, a
 * cached set of rows that writes back its edits, and manager singletons that open the database
 * through the engine's loop. On the first two levels the test owns the connection, so it can
 * change tables behind their back with plain SQL. The last level is asynchronous: a test starts
 * the manager, runs the loop until it is open, and lets the pool finish before it looks at what
 * was stored. Managers and loop outlive a test, so they are closed and reset at its end.
 */
#include "db/Table.h"

#include <gtest/gtest.h>

#include "db/Database.h"
#include "db/DBManager.h"
#include "db/Rows.h"
#include "db/Tables.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "player/User.h"
#include "social/LeaderboardDBManager.h"
#include "storage/StorageManager.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace db;

// The order of the members matters: the folder exists before GamesPath() is asked for, and it is
// destroyed after the connection has closed.
struct RowTableTest : testing::Test {
  tests::TemporaryFolder folder;
  SqliteConnection connection{db::GamesPath()};
};

TEST_F(RowTableTest, RowsComeBackAsTheyWere) {
  CreateTable<SqlLeaderboardFriendData>(connection);
  SqlLeaderboardFriendData row;
  // Both kinds of quote would break a statement glued together from text, and the three zero bytes
  // come back whole only if their length is kept.
  row.Rank = 3, row.Name = "a'b\"", row.MainLevel = -4, row.IsPaid = true,
  row.SocialProfile = {std::string(3, '\0')};
  EXPECT_EQ(Replace(connection, row), 1);
  // Rank is still 3, so the second Replace overwrites the row instead of adding one.
  row.Name = "again";
  EXPECT_EQ(Replace(connection, row), 1);
  auto rows = SelectAll<SqlLeaderboardFriendData>(connection);
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0].Name, "again");
  EXPECT_EQ(rows[0].MainLevel, -4);
  EXPECT_TRUE(rows[0].IsPaid);
  EXPECT_EQ(rows[0].SocialProfile, row.SocialProfile);

  row.Rank = 4;
  EXPECT_EQ(Update(connection, row), 0) << "no such row";
  row.Rank = 3, row.Name = "changed";
  EXPECT_EQ(Update(connection, row), 1);
  EXPECT_EQ(SelectAll<SqlLeaderboardFriendData>(connection)[0].Name, "changed");
  EXPECT_EQ(Delete<SqlLeaderboardFriendData>(connection, 3), 1);
  EXPECT_EQ(GetCount<SqlLeaderboardFriendData>(connection), 0);
}

TEST_F(RowTableTest, AnOlderTableGetsTheColumnsItLacks) {
  connection.Execute(
      "CREATE TABLE t_activitydata (ID integer primary key, State integer);"
      "INSERT INTO t_activitydata VALUES (7, 2)");
  CreateTable<SqlActivityTableData>(connection);
  // The second call meets a table that is already complete and must leave row 7 and its filled-in
  // defaults alone.
  CreateTable<SqlActivityTableData>(connection);
  auto rows = SelectAll<SqlActivityTableData>(connection);
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0].Id, 7);
  EXPECT_EQ(rows[0].State, 2);
  EXPECT_EQ(rows[0].ActiveIds, "empty");
  EXPECT_EQ(rows[0].StartTime, 0);
}

TEST_F(RowTableTest, ListsAreWrittenWholeOrNotAtAll) {
  CreateTable<SqlBuffTableData>(connection);
  // The first pair alone would be accepted; the second repeats key 1 and throws, and the count of
  // 0 shows that the first was undone with it.
  EXPECT_THROW(InsertAll<SqlBuffTableData>(connection, {{1, 0.5}, {1, 2}}), SqliteException);
  EXPECT_EQ(GetCount<SqlBuffTableData>(connection), 0);
  // Here the later pair with key 1 wins, which leaves rows 1, 3 and 5. Position 1, counted from
  // zero, is therefore the row with Id 3.
  ReplaceAll<SqlBuffTableData>(connection, {{1, 1'700'000'000.25}, {1, 2}, {3, 4}, {5, 6}});
  EXPECT_EQ(SelectAll<SqlBuffTableData>(connection)[0].EndTime, 2);
  EXPECT_EQ(SelectRange<SqlBuffTableData>(connection, 1, 2)[0].Id, 3);

  CreateTable<SqlGoodsPurchaseInfo>(connection);
  SqlGoodsPurchaseInfo purchase{.Number = 1, .GoodsId = 8};
  Replace(connection, purchase);
  Replace(connection, purchase);
  EXPECT_EQ(GetCount<SqlGoodsPurchaseInfo>(connection), 2) << "every purchase is a row of its own";
}

struct BuffsDB : PrefsDB {
  Rows<SqlBuffTableData> Buffs{this};
};

TEST_F(RowTableTest, OnlyWhatChangedIsWritten) {
  CreateTable<SqlBuffTableData>(connection);
  BuffsDB store;
  // Load returns a callable, which has to be run before the rows are used.
  store.Buffs.Load(connection)();
  EXPECT_EQ(store.Buffs[1].EndTime, 0);
  EXPECT_FALSE(store.Buffs.IsChanged()) << "reading changes nothing";
  for (int id : {1, 2, 3}) store.Buffs.Edit(id).EndTime = id;
  store.Buffs.Write(connection);
  EXPECT_TRUE(store.Buffs.IsChanged()) << "until the commit has succeeded";
  store.Buffs.OnWritten();
  // This goes past the cache, which still holds 3 for this row. Had the next Write sent the whole
  // set again, the 9 would be gone.
  connection.Execute("UPDATE t_buffs SET EndTime = 9 WHERE Id = 3");
  store.Buffs.Edit(1).EndTime = 7;
  store.Buffs.Write(connection);
  auto rows = SelectAll<SqlBuffTableData>(connection);
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(rows[0].EndTime, 7);
  EXPECT_EQ(rows[2].EndTime, 9) << "untouched";
  store.Buffs.Remove(2);
  store.Buffs.Write(connection);
  EXPECT_EQ(GetCount<SqlBuffTableData>(connection), 2);
}

TEST_F(RowTableTest, WhatANewerVersionKeepsInARowStaysThere) {
  CreateTable<SqlBuffTableData>(connection);
  connection.Execute(
      "ALTER TABLE t_buffs ADD COLUMN Stars integer; INSERT INTO t_buffs VALUES (1, 2, 3), (4, 5, 6)");
  BuffsDB store;
  store.Buffs.Load(connection)();
  // The row type knows nothing of Stars. Writing row 1 as a whole would lose its 3, so an edited
  // row has to be updated in place.
  store.Buffs.Edit(1).EndTime = 7;
  store.Buffs.Remove(4);
  store.Buffs.Write(connection);
  SqliteQuery rows(connection, "SELECT Id, EndTime, Stars FROM t_buffs");
  ASSERT_TRUE(rows.Step());
  EXPECT_EQ(rows.Real(1), 7);
  EXPECT_EQ(rows.Int(2), 3);
  EXPECT_FALSE(rows.Step());
}

// The destructor's body runs before the members are destroyed, so the manager lets go of its
// database while the folder still exists.
struct DBManagerTest : testing::Test {
  tests::TemporaryFolder folder;
  engine::LogCapture log;
  DBManager& manager = DBManager::Instance();
  ~DBManagerTest() override {
    manager.OnDestroy();
    engine::Loop::Reset();
  }
  void Start() {
    manager.Start().Start();
    // A failed ASSERT leaves only this helper; the test that called it goes on.
    ASSERT_TRUE(engine::Loop::RunUntil([&] { return manager.IsOpen(); }, 100'000'000));
  }
};

TEST_F(DBManagerTest, NothingHappensWhileItIsClosed) {
  EXPECT_TRUE(manager.SelectAll<SqlBuffTableData>().empty());
  Start();
  manager.Replace(SqlBuffTableData{1, 2});
  EXPECT_EQ(manager.GetCount<SqlBuffTableData>(), 1);
  manager.OnDestroy();
  EXPECT_EQ(manager.Replace(SqlBuffTableData{1, 2}), 0);
}

TEST_F(DBManagerTest, AnUnusableTableFailsAloneAndIsMadeAnew) {
  // The temporary connection closes at the end of this statement, before the manager opens the
  // same database.
  SqliteConnection(GamesPath()).Execute("CREATE TABLE t_buffs (color)");
  // The second round replaces the same keys, so both counts stay at 1 if the table made anew is
  // kept and not thrown away again.
  for (int start = 0; start < 2; ++start) {
    Start();
    manager.Replace(SqlBuffTableData{1, 2});
    manager.Replace(SqlHotfixTableData{"group", 3});
    EXPECT_EQ(manager.GetCount<SqlBuffTableData>(), 1);
    EXPECT_EQ(manager.GetCount<SqlHotfixTableData>(), 1);
  }
  EXPECT_TRUE(log.Has("t_buffs is unusable"));
}

TEST(LeaderboardTest, AShorterListReplacesALongerOneAndNoneReplacesNothing) {
  tests::TemporaryFolder folder;
  auto& manager = DBManager::Instance();
  manager.Start().Start();
  ASSERT_TRUE(engine::Loop::RunUntil([&] { return manager.IsOpen(); }, 100'000'000));
  auto& boards = social::LeaderboardDBManager::Instance();
  // The argument serves only to name the row type; its value is not used.
  auto load = [&]<class Row>(Row) {
    auto task = boards.Load<Row>();
    engine::Loop::RunUntil([&] { return task.IsDone(); }, 100'000'000);
    return task.await_resume();
  };

  std::vector<social::PlayerLeaderboardCellData> friends(12);
  for (int i = 0; i < 12; ++i) friends[size_t(i)].rank = i + 1;
  friends[0] = {{"7", "Ann", 300, 2, true, 3, 4, 5, 30001, {}}, 1, "Reds", "70", true, "icon"};
  friends[0].social_profile = {{"chat", "Zo\u00eb", ""}, {"", "", "a.png"}};
  boards.Store<SqlLeaderboardFriendData>(friends);
  engine::FinishPool();
  // Ranks 11 and 12 are stored already. Replacing by rank alone would leave them behind, so the
  // longer list has to be removed first. The empty list after it changes nothing, and ten friends
  // are loaded.
  friends.resize(10);
  boards.Store<SqlLeaderboardFriendData>(friends);
  engine::FinishPool();
  boards.Store<SqlLeaderboardFriendData>({});
  engine::FinishPool();
  EXPECT_EQ(load(SqlLeaderboardFriendData()), friends);

  std::vector<social::PlayerLeaderboardFriendCellData> strangers(1);
  strangers[0].rank = 1, strangers[0].friends_num = 6;
  boards.Store<SqlLeaderboardRecommendFriendData>(strangers);
  engine::FinishPool();
  EXPECT_EQ(load(SqlLeaderboardRecommendFriendData()), strangers);
  // For recommended friends an empty list does count: it empties the table, unlike the list of
  // friends above.
  boards.Store<SqlLeaderboardRecommendFriendData>({});
  engine::FinishPool();
  EXPECT_TRUE(load(SqlLeaderboardRecommendFriendData()).empty());

  std::vector<social::TeamsLeaderboardCellData> teams = {{1, "badge", "Reds", "70", 30, 5000, "Local"}};
  boards.Store<SqlLeaderboardTeamLocalData>(teams);
  engine::FinishPool();
  EXPECT_EQ(load(SqlLeaderboardTeamLocalData()), teams);
  // What still comes for the player before is none of the next one's.
  boards.Store<SqlLeaderboardFriendData>(friends);
  // The pool was not waited for, so the Store just before may still be under way when the boards
  // are cleared.
  boards.ClearAll();
  storage::StorageManager::Instance().SetSharedConnection(manager.Connection());
  storage::StorageManager::Instance().ForgetAll();
  storage::StorageManager::Instance().Commit();
  // While this flag is set, a Store must leave no rows, even one that is called after the
  // clearing.
  player::User::Instance().IsClearingUserData = true;
  boards.Store<SqlLeaderboardFriendData>(friends);
  engine::FinishPool();
  EXPECT_EQ(manager.GetCount<SqlLeaderboardFriendData>(), 0);
  player::User::Reset();
  // The storage manager shares the database manager's connection, so it is disposed of before that
  // connection is closed.
  storage::StorageManager::Instance().Dispose();
  manager.OnDestroy();
  engine::Loop::Reset();
}

}  // namespace
