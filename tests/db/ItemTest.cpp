/*
 * Runs the item table against an open database: which items CheckIsSave makes from the products,
 * when they unlock, and how an older backpack file is taken over. The fixture turns the loop until
 * the database is open. Load fills a new ItemDB from it, so a second Load shows what was stored
 * and not what is still in memory. CheckIsSave tells whether the call changed anything.
 */
#include <gtest/gtest.h>

#include "config/BinaryHelper.h"
#include "db/DBManager.h"
#include "db/ItemDB.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "storage/StorageManager.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace db;

struct ItemTest : testing::Test {
  tests::TemporaryFolder folder;
  // Built from `folder`, which therefore has to be declared before it.
  std::string oldFile = folder.Path() + "/backpackItems.bin";
  // Products 1 and 3 share an ItemType, so the four of them make three items.
  const std::vector<ItemDB::BoostProduct> products = {
      {.ID = 1, .ItemType = 0, .LimitCondition = enNormal, .UnlockLevel = 5, .RewardNumber = 3},
      {.ID = 2, .ItemType = 1, .LimitCondition = enLimited, .UnlockLevel = 20},
      {.ID = 3, .ItemType = 0, .LimitCondition = enNormal, .UnlockLevel = 9},  // another pack of 1
      {.ID = 30, .ItemType = 7, .LimitCondition = enNormal}};

  ItemTest() {
    // The first Start returns a task and the second sets it going. It needs the loop to get on,
    // hence the wait below.
    DBManager::Instance().Start().Start();
    engine::Loop::RunUntil([] { return DBManager::Instance().IsOpen(); }, 100'000'000);
  }
  ~ItemTest() override {
    // Storage writes the items to the database, so it is disposed of before the database is shut.
    storage::StorageManager::Instance().Dispose();
    DBManager::Instance().OnDestroy();
    engine::Loop::Reset();
  }
  static std::unique_ptr<ItemDB> Load() {
    auto items = std::make_unique<ItemDB>();
    DBManager::Instance().Run([&](SqliteConnection& c) { items->Tables()[0]->Load(c)(); });
    return items;
  }
};

TEST_F(ItemTest, EachKindHasOneItemWhichOpensWithTheLevels) {
  auto items = Load();
  EXPECT_TRUE(items->CheckIsSave(products, 5, false));
  ASSERT_EQ(items->BackpackItemList().size(), 3u);
  EXPECT_TRUE(items->FindItem(1)->isLocked);
  EXPECT_FALSE(items->CheckIsSave(products, 5, false));
  // Reaching UnlockLevel isn't enough: at 5 the item is still locked, at 6 it opens and brings its
  // RewardNumber of 3.
  EXPECT_TRUE(items->CheckIsSave(products, 6, false));
  EXPECT_EQ(items->FindItem(1)->count, 3);
  // Changes wait in memory until this call, and the fresh Load below would miss them without it.
  storage::StorageManager::Instance().Update();
  EXPECT_EQ(Load()->FindItem(1)->count, 3) << "written with this step";
}

TEST_F(ItemTest, TheBackpackOfEarlierVersionsMovesInOnce) {
  config::BinaryHelper out;
  auto body = [&](int count) {
    // The count comes first, and the first of the two times returns as `receivedTime`.
    out.Write(count), out.Write(int64_t(11)), out.Write(int64_t(12)), out.Write(false), out.Write(99);
  };
  // The number of entries that follow.
  out.Write(5);
  out.Write(3), out.Write(30), out.Write(7), out.Write(0), body(4);
  // An entry without a product is dropped, but still has to be read to its last number, or the
  // ones behind it would be read from the wrong place.
  out.Write(3), out.Write(77), out.Write(7), out.Write(3), body(9), out.Write(1);  // no such item any more
  out.Write(2), out.Write(2), body(5), out.Write(1), out.Write(2), out.Write(2'000'000'000);
  out.Write(1), out.Write(1), body(6);
  out.Write(3), out.Write(30), out.Write(7), out.Write(0), body(1);  // the first of an id counts
  engine::Files::Write(oldFile, out.GetBytes());

  auto items = Load();
  EXPECT_TRUE(items->CheckIsSave(products, 100, false));
  EXPECT_EQ(items->FindItem(30)->count, 4);
  EXPECT_EQ(items->FindItem(30)->receivedTime, 11);
  EXPECT_EQ(items->FindItem(2)->count, 5);
  EXPECT_EQ(items->FindItem(2)->deadlineTime, 2'000'000'000);
  // The count from the file stands as it is, without the 3 that product 1 brings when it opens.
  EXPECT_EQ(items->FindItem(1)->count, 6);
  EXPECT_EQ(items->FindItem(77), nullptr);
  EXPECT_FALSE(engine::Files::Exists(oldFile));
  // No Update came before this, so the import stores what it took by itself and nothing depends on
  // the deleted file.
  EXPECT_EQ(Load()->FindItem(2)->count, 5);
}

TEST_F(ItemTest, AFileCutShortGivesWhatItHasAndStays) {
  engine::LogCapture log;
  config::BinaryHelper out;
  // Two entries are announced, but the data ends after the first number of the second.
  out.Write(2);
  out.Write(1), out.Write(1), out.Write(6), out.Write(int64_t()), out.Write(int64_t()), out.Write(false),
      out.Write(99), out.Write(1);
  engine::Files::Write(oldFile, out.GetBytes());
  auto items = Load();
  items->CheckIsSave(products, 100, false);
  EXPECT_EQ(items->FindItem(1)->count, 6);
  // The file is kept when it couldn't be read to its end, so what it still holds isn't lost.
  EXPECT_TRUE(engine::Files::Exists(oldFile));
}

}  // namespace
