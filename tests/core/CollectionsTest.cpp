/*
 * Checks the containers: a linked list that reuses its nodes, dictionaries with several values or
 * a fixed order, a list sorted by key, a counter of grouped values and a serializer with versions.
 * Besides the contents, the tests fix things that callers can notice, such as the place of an
 * entry, the number of spare nodes and the result for a missing key. Some misses are answered with
 * false or null, others throw.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sstream>

#include "core/collections/CommonCounter.h"
#include "core/collections/FrameworkDictionary.h"
#include "core/collections/FrameworkMultiDictionary.h"
#include "core/collections/FrameworkSerializer.h"
#include "core/collections/FrameworkSortList.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"

namespace {

using namespace core;
using testing::ElementsAre;

std::vector<int> Items(const auto& range) { return {range.begin(), range.end()}; }

TEST(CollectionsTest, AListKeepsItsNodes) {
  FrameworkLinkedList<int> list;
  for (int i : {1, 2, 3, 2}) list.AddLast(i);
  EXPECT_TRUE(list.Remove(2));
  EXPECT_THAT(Items(list), ElementsAre(1, 3, 2));
  const int* node = &*list.First();
  list.Clear();
  EXPECT_EQ(list.CachedNodeCount(), 4);
  list.AddLast(7);
  EXPECT_EQ(list.CachedNodeCount(), 3);
  list.AddLast(8);
  // Spare nodes are reused oldest first. The removed 2 went in first, then Clear added those of 1,
  // 3 and 2. So 7 takes the node of the removed 2, and 8 the one that held 1.
  EXPECT_EQ(&*std::next(list.First()), node);  // the one that left after the removed 2
  list.Clear();
  EXPECT_THROW(list.RemoveFirst(), FrameworkException);
}

TEST(CollectionsTest, AKeyHoldsSeveralValues) {
  FrameworkMultiDictionary<std::string, int> values;
  // The key "j" comes between the values of "k", which must still read as one unbroken run.
  values.Add("k", 1), values.Add("j", 9), values.Add("k", 2), values.Add("k", 1);
  EXPECT_THAT(Items(values["k"]), ElementsAre(1, 2, 1));
  // Removes the first equal value only: 1, 2, 1 becomes 2, 1. Below, removing the last value of
  // "j" takes the key along.
  EXPECT_TRUE(values.Remove("k", 1));
  EXPECT_THAT(Items(values["k"]), ElementsAre(2, 1));
  EXPECT_TRUE(values.Remove("j", 9));
  EXPECT_FALSE(values.Contains("j"));
  EXPECT_FALSE(values["j"].IsValid());
  EXPECT_TRUE(values.RemoveAll("k"));
  EXPECT_FALSE(values.RemoveAll("k"));
  EXPECT_EQ(values.CachedNodeCount(), 6);  // four values and the ends of two keys
}

TEST(CollectionsTest, EntriesHaveAPlace) {
  FrameworkDictionary<int, std::string> byArrival;
  FrameworkSortedDictionary<int, std::string> byKey;
  for (int key : {3, 1, 2}) byArrival.Set(key, "x"), byKey.Set(key, "x");
  EXPECT_THAT(byArrival.Keys(), ElementsAre(3, 1, 2));
  EXPECT_THAT(byKey.Keys(), ElementsAre(1, 2, 3));
  // Setting a key that exists changes its value and keeps its place, while Add refuses such a key.
  byArrival.Set(1, "y");
  EXPECT_EQ(byArrival.GetValueByIndex(1), "y");
  EXPECT_THROW(byArrival.Add(1, "z"), std::invalid_argument);
  EXPECT_TRUE(byArrival.Remove(3));
  EXPECT_FALSE(byArrival.Remove(3));
  // The later entries move up when one is removed, so key 1 goes from place 1 to 0.
  EXPECT_EQ(byArrival.GetKey(0), 1);
}

TEST(CollectionsTest, ASortListFindsByKey) {
  struct Item : FrameworkSortListData {
    explicit Item(int key) { mKey = key; }
  };
  FrameworkSortList<Item> list;
  for (int key : {30, 10, 20}) list.Add(std::make_shared<Item>(key));
  int index = 0;
  EXPECT_EQ(list.QuickFind(20, index)->mKey, 20);
  // The place is handed back through the second argument, and is -1 if nothing was found.
  EXPECT_EQ(index, 1);
  EXPECT_EQ(list.QuickFind(25, index), nullptr);
  EXPECT_EQ(index, -1);
  auto second = std::make_shared<Item>(20);
  list.Add(second);
  // Of two items with the same key the newer stands in front: it takes place 1 and moves the older
  // to 2.
  EXPECT_EQ(list[1], second);
  // Four items have the places 0 to 3.
  EXPECT_FALSE(list.RemoveAt(4));
  EXPECT_TRUE(list.RemoveByKey(30));
}

TEST(CollectionsTest, GroupsCountTheirValues) {
  CommonCounter<std::string, int> counter;
  EXPECT_EQ(counter.AddValue("a", 1), 1);
  // Returns how many different values the group has, so the same one again does not raise it.
  EXPECT_EQ(counter.AddValue("a", 1), 1);
  EXPECT_EQ(counter.AddValue("a", 2), 2);
  EXPECT_EQ(counter.PopupValue("a"), 2);
  EXPECT_EQ(counter.RemoveValue("a", 1), 0);
  // A group goes away with its last value.
  EXPECT_EQ(counter.GetList("a"), nullptr);

  CommonCounter<int, engine::Node*> nodes;
  nodes.SetMaxCount(1);
  nodes.AddValue(0, engine::Node::Create("kept"));
  engine::Node* late = engine::Node::Create("late");
  // The group is full with one node. The true has the refused one destroyed, and the count stays
  // 1.
  EXPECT_EQ(nodes.AddValue(0, late, true), 1);
  EXPECT_FALSE(late->IsAlive());
  engine::Loop::Reset();
}

struct Scores : FrameworkSerializer<int> {
  std::string GetHeader() const override { return "SCR"; }
};

TEST(CollectionsTest, EveryVersionIsRead) {
  Scores scores;
  EXPECT_THROW(scores.RegisterSerializeCallback(1, nullptr), FrameworkException);
  // The higher version is registered first, so "newest" must mean the greatest number and not the
  // last call.
  for (uint8_t version : {3, 1}) {
    scores.RegisterSerializeCallback(version,
                                     [](std::ostream& out, int score) { return bool(out << score); });
    scores.RegisterDeserializeCallback(version, [version](std::istream& in) {
      int score = 0;
      in >> score;
      // The factor shows which callback read the data: 5 comes back as 15 from version 3 and as 5
      // from version 1.
      return score * version;
    });
  }
  std::stringstream newest, old, foreign("XYZ");
  scores.Serialize(newest, 5);
  scores.Serialize(old, 5, 1);
  // The header is followed by one byte for the version and then by the data. The literal is in two
  // parts because "\x035" would be read as a single escape.
  EXPECT_EQ(newest.str(),
            "SCR\x03"
            "5");
  EXPECT_EQ(scores.Deserialize(newest), 15);
  EXPECT_EQ(scores.Deserialize(old), 5);
  EXPECT_THROW(scores.Serialize(old, 5, 2), FrameworkException);
  EXPECT_THROW(scores.Deserialize(foreign), FrameworkException);
}

}  // namespace
