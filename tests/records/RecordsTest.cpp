// Records that players have in the cloud must stay readable: their fields, and the layout that came before
// them.
#include <google/protobuf/descriptor.h>
#include <gtest/gtest.h>

#include "core/Encoding.h"
#include "engine/base/Log.h"
#include "records/AbyssalGemQuest.pb.h"
#include "records/Bingo.pb.h"
#include "records/CoinBonanza.pb.h"
#include "records/LegacyRecords.h"
#include "records/OperationsRecord.pb.h"
#include "records/ServerMiniBuild.pb.h"
#include "records/TennisDuel.pb.h"

namespace {

using namespace Game::Proto;

// Writes the layout of earlier versions.
struct OldLayout {
  std::string bytes;
  template <class T>
  OldLayout& operator<<(T value) {
    // The bytes as they lie in memory, without padding between values: four for an int or a float,
    // one for a bool.
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    return *this;
  }
  // The length goes first and counts bytes, not characters: "me" is written as 4 and then four
  // bytes.
  OldLayout& operator<<(std::u16string_view text) {
    *this << int(text.size() * 2);
    bytes.append(reinterpret_cast<const char*>(text.data()), text.size() * 2);
    return *this;
  }
  std::string Text() const { return core::Base64Encode(bytes); }
};

TEST(LegacyRecordsTest, ReadWhatEarlierVersionsStored) {
  ConfAbyssalGemQuestData quest;
  // Set beforehand to show that Deserialize leaves alone what the old layout has no place for.
  quest.add_randombadgeidlist(7);
  OldLayout in;
  // The fields in their old order, each with its own number, so that a swapped or skipped one
  // shows. After them comes a list: its length 2, then 20 and 21.
  for (int i = 1; i <= 14; ++i) in << i;
  in << 2 << 20 << 21 << 15 << 16 << 17 << std::u16string_view(u"caf\u00e9 \U0001F600")
     << std::u16string_view() << 0;
  Deserialize(quest, in.Text());
  EXPECT_EQ(quest.dataupdatetime(), 1);
  EXPECT_EQ(quest.remainplayernumber_lastround(), 14);
  EXPECT_EQ(quest.randomheadidlist(1), 21);
  EXPECT_EQ(quest.gotrewardcount(), 17);
  EXPECT_EQ(quest.interruptstrategy(), "caf\u00e9 \U0001F600");
  // An empty text counts as a field that was never set.
  EXPECT_FALSE(quest.has_rewardstrategy());
  EXPECT_EQ(quest.randombadgeidlist(0), 7) << "the old layout didn't have it";

  ConfCoinBonanzaActivityData coins;
  Deserialize(coins, (OldLayout() << 1 << 2 << 3 << 4 << 5 << true << 6 << -7 << true).Text());
  EXPECT_EQ(coins.poprecord(), -7);
  EXPECT_TRUE(coins.iscanshowredpoint());

  ConfServerMiniGameData games;
  Deserialize(games, (OldLayout() << 1 << 2 << 3 << 4 << 2 << 8 << 9).Text());
  EXPECT_EQ(games.allminigametypeprolst(1), 9);
  // The text ends with the list. The flag that would follow counts as set all the same, with the
  // value false.
  EXPECT_TRUE(games.has_isshowguide());
  EXPECT_FALSE(games.isshowguide());
}

TEST(LegacyRecordsTest, ACutOrFalseTextDoesNoHarm) {
  ConfBingoActivityData bingo;
  // Only two numbers. The fields behind the cut get their defaults and count as set, and the list
  // stays empty.
  Deserialize(bingo, (OldLayout() << 1 << 2).Text());
  EXPECT_EQ(bingo.totalticketcount(), 2);
  EXPECT_TRUE(bingo.has_eventconfigid());
  EXPECT_EQ(bingo.rewardlist_size(), 0);
  OldLayout in;
  for (int i = 0; i < 13; ++i) in << i;
  // The list claims two billion entries but only one follows. Reading must stop at the end of the
  // text and not reserve room for the claimed length.
  Deserialize(bingo, (in << 2'000'000'000 << 5).Text());
  EXPECT_EQ(bingo.rewardlist_size(), 1) << "as many as there are";
  // Not Base64 at all, which is an error, unlike a text that is merely cut.
  EXPECT_THROW(Deserialize(bingo, "?"), std::invalid_argument);
}

TEST(LegacyRecordsTest, TheFirstTennisDuelsHadNoLead) {
  engine::LogCapture log;
  ConfTennisDuelManagerData duel;
  duel.set_wincount(3);
  OldLayout in;
  in << 1 << 2 << 3 << 4 << 5 << 6 << std::u16string_view(u"me") << std::u16string_view(u"you") << 9 << true;
  Deserialize(duel, in.Text());
  // The text ends before the lead, which gives -1 rather than 0, as 0 could be a real lead. The
  // wins set before stay.
  EXPECT_EQ(duel.leadingvalue(), -1);
  EXPECT_EQ(duel.wincount(), 3);
  EXPECT_TRUE(log.Has("selfBaseInfo = me, robotBaseInfo = you, currentLevel = 9, isLastLoopWin = True"));
  // The same text goes on where it ended, now with the later fields; the third number is the lead.
  Deserialize(duel, (in << 1 << 2 << 3 << 0.5f << 2.0f << true).Text());
  EXPECT_EQ(duel.leadingvalue(), 3);
  EXPECT_EQ(duel.fastratio(), 0.5f);
  EXPECT_TRUE(duel.rulesguidecompleted());
}

TEST(RecordsTest, AnOperationSaysWhatWasUsed) {
  // From 10000 on, the kind is the number divided by 10000 and the item the remainder: 40007 gives
  // 4 and 7. Below that, negative numbers included, the number itself is the kind and the item is
  // -1.
  struct {
    int operation, kind, item;
  } const cases[] = {{40007, 4, 7},    {10000, 1, 0}, {140000, 14, 0},
                     {9999, 9999, -1}, {3, 3, -1},    {-5, -5, -1}};
  for (const auto& c : cases) {
    OperationItem item;
    item.set_operation(c.operation);
    EXPECT_EQ(OpType(item), c.kind) << c.operation;
    EXPECT_EQ(PropType(item), c.item) << c.operation;
  }
  // The default of an unset field, so that a missing group can be told from group 0.
  EXPECT_EQ(OperationsRecord().level_group_type(), -1);
}

}  // namespace
