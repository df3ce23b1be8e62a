// What a player has stored survives full disks and damaged files.
#include <gtest/gtest.h>

#include <fstream>

#include "db/Database.h"
#include "db/Prefs.h"
#include "engine/base/Log.h"
#include "engine/loop/Stall.h"
#include "engine/loop/Time.h"
#include "storage/SqliteStorage.h"
#include "storage/StorageManager.h"
#include "storage/TestData.h"
#include "support/FullDisk.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace storage;

// Codes of the failures heard since the last Restart. The list stands outside the fixture because
// the handler is handed over to the manager, and the fixture keeps no pointer to it.
std::vector<int> s_reported;

struct FailureReports : IStorageExceptionHandler {
  void OnException(std::string_view, std::string_view, const db::SqliteException& e) override {
    s_reported.push_back(e.code);
  }
};

// The folder is declared first and so is destroyed last, after the connection into it has been
// closed. The destructor disposes of the manager before either goes.
struct StorageFailureTest : testing::Test {
  tests::TemporaryFolder folder;
  engine::LogCapture log;
  StorageManager& manager = StorageManager::Instance();
  TestData& data = TestData::Instance();
  std::shared_ptr<db::SqliteConnection> connection;

  StorageFailureTest() {
    Restart();
    manager.SetExceptionHandler(std::make_unique<FailureReports>());
  }
  ~StorageFailureTest() override {
    manager.Dispose();
    manager.SetExceptionHandler(nullptr);
  }
  // Clear comes before Dispose, so a value set just before a restart has to reach the file from
  // what waits to be written and not from the members. The reports are emptied last, so that
  // failures while closing and opening don't count in the test that follows.
  void Restart() {
    data.Clear();
    manager.Dispose();
    connection.reset();
    connection = db::OpenDatabase(db::GamesPath());
    manager.SetSharedConnection(connection);
    s_reported.clear();
  }
  // Rows of a page each, so that one damaged page takes few of them.
  void StoreLetters() {
    // The letter is captured by value because the function may run long after the loop has moved
    // on. The leading 5 is the byte that stored strings begin with, and with 3000 letters behind
    // it no two rows fit into 4096 bytes.
    for (char c = 'a'; c <= 'z'; ++c) {
      manager.Sqlite().Set("TestData", std::string(3, c), [c] { return std::string(1, 5).append(3000, c); });
    }
  }
  // Spoils some bytes of every page that holds this text.
  void Damage(const std::string& text) {
    // Dispose writes what still waits, so callers need no Commit of their own, and the file is
    // closed before its bytes are read and replaced.
    manager.Dispose();
    connection.reset();
    std::string bytes = *engine::Files::Read(db::GamesPath());
    ASSERT_NE(bytes.find(text), std::string::npos);
    // The first page is passed over: it holds the file's header and the schema, without which no
    // table would be found. Twelve bytes replace twelve, so the pages behind keep their places.
    for (size_t page = 4096; page < bytes.size(); page += 4096) {
      if (bytes.substr(page, 4096).find(text) != std::string::npos) bytes.replace(page, 12, 12, '\xEE');
    }
    engine::Files::Write(db::GamesPath(), bytes);
  }
};

TEST_F(StorageFailureTest, AFullDiskDelaysWritesAndLosesNone) {
  data.testInt = 1;
  manager.Commit();
  // SQLite never sets this limit below the present size, so 1 means that no page can be added. The
  // limit belongs to this connection and is not kept in the file.
  connection->Execute("PRAGMA max_page_count = 1");  // as full as it is
  data.testInt = 2;
  data.testString = std::string(100'000, 'x');
  manager.Commit();
  EXPECT_EQ(s_reported, std::vector<int>{db::SqliteFull}) << "the player is told";
  data.Clear();
  EXPECT_EQ(data.testInt, 2) << "read from what still waits";

  // Raised on the same connection, since the manager still writes through it.
  connection->Execute("PRAGMA max_page_count = 100000");
  manager.Commit();
  Restart();
  EXPECT_EQ(data.testInt, 2);
  EXPECT_EQ(data.testString->size(), 100'000u);
}

TEST_F(StorageFailureTest, OnAFullDiskItIsTriedLessAndLessOften) {
  manager.Commit();
  connection->Execute("PRAGMA max_page_count = 1");
  data.testString = std::string(100'000, 'x');
  constexpr int kMinutes = 5;
  const double began = engine::Time::Real();
  // Five minutes with a save asked for in each second: a try each time would give 300 reports, and
  // fewer than 12 are allowed.
  for (int second = 0; second < kMinutes * 60; ++second) {
    engine::PassAsleep(1);
    db::PrefsDataBase::IsSave = true;
    manager.Update();
  }
  // Had the clock stood still, the few reports would prove nothing.
  EXPECT_GT(engine::Time::Real(), began + kMinutes * 60);
  EXPECT_LT(s_reported.size(), 12u);
}

TEST_F(StorageFailureTest, AGameThatStartsOnAFullDiskKnowsItsPlayer) {
  data.testInt = 1;
  int found = 0, whileFull = 0;
  {
    // The 1 has to be in the file before the disk fills up. The 2 is set while there is no room,
    // and must wait for the Commit after the block.
    manager.Commit();
    tests::FullDisk full;
    Restart();
    found = data.testInt;
    data.testInt = 2;
    manager.Commit();
    whileFull = data.testInt;
  }
  EXPECT_EQ(found, 1);
  EXPECT_EQ(whileFull, 2);
  manager.Commit();
  Restart();
  EXPECT_EQ(data.testInt, 2);
}

TEST_F(StorageFailureTest, ADamagedFileWaitsForRoomBeforeItIsReplaced) {
  StoreLetters();
  data.testInt = 7;
  Damage("mmmmmmmm");
  {
    tests::FullDisk full;
    // The connection is dropped at once. What counts is that the damaged file is still in its
    // place, since its rows could not be moved anywhere yet.
    db::OpenDatabase(db::GamesPath());
  }
  EXPECT_FALSE(engine::Files::Exists(db::GamesPath() + ".damaged"));
  Restart();
  EXPECT_TRUE(engine::Files::Exists(db::GamesPath() + ".damaged"));
  EXPECT_EQ(data.testInt, 7);
}

TEST_F(StorageFailureTest, ADamagedTableGivesUpOnlyWhatCantBeRead) {
  StoreLetters();
  data.testInt = 7;
  manager.Commit();
  Damage("mmmmmmmm");

  // The program runs already when it meets the damage.
  connection = std::make_shared<db::SqliteConnection>(db::GamesPath());
  manager.SetSharedConnection(connection);
  data.Clear();
  // This connection was made without OpenDatabase, so nothing was repaired on opening, and this
  // read is the first to meet the spoiled page.
  EXPECT_EQ(manager.Sqlite().Get("TestData", "mmm"), std::nullopt);
  EXPECT_EQ(s_reported, std::vector<int>{db::SqliteCorrupt});
  EXPECT_EQ(data.testInt, 7);
  int kept = 0;
  for (char c = 'a'; c <= 'z'; ++c) kept += manager.Sqlite().Get("TestData", std::string(3, c)).has_value();
  // Of 26 letters the one on the spoiled page is lost.
  EXPECT_EQ(kept, 25);
  data.testInt = 8;
  Restart();
  EXPECT_EQ(data.testInt, 8);
}

TEST_F(StorageFailureTest, WhatADamagedTableLostIsSavedAgainFromMemory) {
  data.testInt = 7;
  data.testString = std::string(3000, 'm');
  Damage("mmmmmmmm");
  connection = std::make_shared<db::SqliteConnection>(db::GamesPath());
  manager.SetSharedConnection(connection);
  // The members were not cleared, so memory still holds both values. This read goes to the table
  // directly and meets the damage there.
  manager.Sqlite().Get("TestData", "testString");
  EXPECT_EQ(s_reported, std::vector<int>{db::SqliteCorrupt});
  Restart();
  EXPECT_EQ(data.testString, std::string(3000, 'm'));
  EXPECT_EQ(data.testInt, 7);
}

TEST_F(StorageFailureTest, WhatCantBeWrittenHoldsUpNoOther) {
  data.testInt = 7;
  // SQLite refuses to insert into a view, so this row fails in the database, while the next one
  // fails earlier, in the function that makes its bytes.
  connection->Execute("CREATE VIEW OtherData AS SELECT 1");
  manager.Sqlite().Set("OtherData", "a", [] { return std::string(1, 4); });
  manager.Sqlite().Set("LostData", "a", []() -> std::string { throw std::runtime_error("no such colour"); });
  EXPECT_FALSE(manager.Commit());
  EXPECT_TRUE(log.Has("no such colour"));
  data.testInt = 8;
  manager.Commit();
  EXPECT_EQ(s_reported, (std::vector<int>{db::SqliteError, db::SqliteError})) << "each once";
  const double committed = engine::Time::Real();
  data.testInt = 9;
  while (engine::Time::Real() < committed + 1.1) manager.Update();
  data.Clear();
  // With memory cleared and the waiting writes given up, the 9 has to come from the file, where
  // Update put it without a Commit.
  manager.Sqlite().Abandon();
  EXPECT_EQ(data.testInt, 9) << "each second";
}

TEST_F(StorageFailureTest, AFileCutShortGivesWhatIsLeftAndTheCopyTheRest) {
  for (bool hasCopy : {false, true}) {
    StoreLetters();
    manager.Commit();
    if (hasCopy) db::KeepCopy(*connection);
    manager.Dispose();
    connection.reset();
    std::string bytes = *engine::Files::Read(db::GamesPath());
    // Seven tenths of the file hold about 18 of the 26 letters. The bound of 15 leaves room for
    // pages without letters; with the copy none may be missing.
    engine::Files::Write(db::GamesPath(), std::string_view(bytes).substr(0, bytes.size() * 7 / 10));
    Restart();
    int kept = 0;
    for (char c = 'a'; c <= 'z'; ++c) kept += manager.Sqlite().Get("TestData", std::string(3, c)).has_value();
    EXPECT_GE(kept, hasCopy ? 26 : 15);
  }
}

TEST_F(StorageFailureTest, ADamagedFileIsSetAsideAndItsRowsMoveOver) {
  connection->Execute("CREATE TABLE t_user (Id integer primary key, name varchar)");
  for (int i = 0; i < 26; ++i) {
    db::SqliteQuery insert(*connection, "INSERT INTO t_user VALUES (?, ?)");
    insert.Bind(1, i);
    // Row 12 is the one full of 'm', so Damage takes that one and 25 remain.
    insert.Bind(2, std::string(3000, char('a' + i)));
    insert.Run();
  }
  data.testInt = 7;
  Damage("mmmmmmmm");
  Restart();
  EXPECT_TRUE(log.Has("damaged"));
  EXPECT_EQ(data.testInt, 7);
  db::SqliteQuery count(*connection, "SELECT count(*) FROM t_user");
  ASSERT_TRUE(count.Step());
  EXPECT_EQ(count.Int(0), 25);
  EXPECT_TRUE(engine::Files::Exists(db::GamesPath() + ".damaged"));
}

TEST_F(StorageFailureTest, AFileThatIsNoDatabaseMakesRoomForANewOne) {
  manager.Dispose();
  connection.reset();
  engine::Files::Write(db::GamesPath(), std::string(9000, '?'));
  std::vector<db::SqliteException> failures;
  // Given a list, the call puts the failure there and still returns a connection, to a new file
  // that can be written.
  connection = db::OpenDatabase(db::GamesPath(), &failures);
  ASSERT_TRUE(connection);
  ASSERT_EQ(failures.size(), 1u);
  EXPECT_EQ(failures[0].code, db::SqliteNotADatabase);
  connection->Execute("CREATE TABLE t (a)");
}

}  // namespace
