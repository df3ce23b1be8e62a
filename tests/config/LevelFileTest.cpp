/*
 * Checks the binary form of a level against files that are written here value by value. File puts
 * together a whole level as a given version would have it, with Cell and Cells for its tiles, and
 * leaves out the parts that came later. The tests read such files with LevelScriptableData, write
 * them again, cut them short or damage them. The order of the writes is the format itself, so a
 * new version needs its parts added at the place where the reader expects them.
 */
#include <gtest/gtest.h>

#include "config/BinaryHelper.h"
#include "config/level/LevelScriptableData.h"

namespace {

using namespace config;
using Bytes = BinaryHelper;

// Bare values without a count, for fields that stand in a fixed number.
void Ints(Bytes& out, std::initializer_list<int32_t> values) {
  for (int32_t value : values) out.Write(value);
}
// The count goes first, so an empty list still takes up its place in the file.
void List(Bytes& out, std::initializer_list<int32_t> values) {
  out.WriteCount(values.size());
  Ints(out, values);
}

// A part of a file, and the first version that has it. The files are put together here by hand, so that
// reader and writer can't agree on a mistake.
struct Part {
  // A file of this version or a later one has the part; in an older one nothing stands in its
  // place.
  int since;
  void (*write)(Bytes& out);
};

// The order is that of the bytes, not of the versions: the part of version 6 stands before that of
// version 3, because it belongs to the one in front of it.
constexpr Part kCell[] = {
    {0,
     [](Bytes& out) {
       Ints(out, {1, 3});
     }},  // type, direction
    {0,
     [](Bytes& out) {
       List(out, {5, 133});
       Ints(out, {12});
     }},  // blocks; a magician has a colour
    {0,
     [](Bytes& out) {
       List(out, {201});
       List(out, {6, 7});
     }},  // borders, what leaves here
    {0, [](Bytes& out) { out.Write(true), out.Write(false), out.Write(-1), out.Write(true), out.Write(4); }},
    {0,
     [](Bytes& out) {  // belt
       out.Write(true), Ints(out, {1, 2, 3}), out.Write(true), out.Write(false), out.Write(true);
       // The type of the argument decides how many bytes are written. As plain ints these six
       // would take 24 bytes instead of 12, and all that follows would be read from the wrong
       // place.
       for (int16_t value : {90, 180, 270, -1, 1, 4}) out.Write(value);
       out.Write("turn");
     }},
    {0,
     [](Bytes& out) {
       out.Write(true), out.Write(8), out.Write(uint8_t(200)), Ints(out, {-1, 9});
     }},
    {6, [](Bytes& out) { out.Write(2); }},  // the last of the way before
    {3,
     [](Bytes& out) {
       out.Write(true), Ints(out, {64, 10});
     }},
    {5,
     [](Bytes& out) {
       out.Write(true), Ints(out, {1, 2});
     }},
    {13,
     [](Bytes& out) {
       out.Write(true), Ints(out, {3, 4});
     }},
    {14, [](Bytes& out) { out.Write(5); }},
    {23, [](Bytes& out) { out.Write(true), out.Write(6); }},
    {24,
     [](Bytes& out) {
       List(out, {23, 25});
     }},
    {29,
     [](Bytes& out) {
       out.Write(true), Ints(out, {7, 8, 9});
     }},
    {35,
     [](Bytes& out) {
       out.Write(true), Ints(out, {10, 11, 12});
     }},
    {38,
     [](Bytes& out) {
       out.Write(true), Ints(out, {13, 14, 15});
     }},
    {41, [](Bytes& out) { out.Write(true), out.Write(332); }},
    {46,
     [](Bytes& out) {
       out.Write(true), Ints(out, {16, 17, 18});
     }},
};

void Cell(Bytes& out, int version) {
  for (const Part& part : kCell) {
    if (version >= part.since) part.write(out);
  }
}
void Cells(Bytes& out, int version, int count) {
  out.Write(count);
  for (int i = 0; i < count; ++i) Cell(out, version);
}

// With boardsAfter the file holds that many further boards, one inside the other, so 4 makes five
// boards. The flag that announces them came with version 42; an older version can't be asked for
// any.
std::string File(int version, int boardsAfter = 0) {
  Bytes out;
  auto since = [&](int first, auto write) {
    if (version >= first) write();
  };
  out.Write(version);
  out.Write(true), Ints(out, {52, 0, 24, 4}), List(out, {100, 200, 300});
  Ints(out, {77, 9, 11, 8, 10, 3}), out.Write(true);
  List(out, {}), out.Write(1);
  Ints(out, {6, 1, 5, 2, 1, 3, 1}), List(out, {0, 8});  // a drop
  since(18, [&] { Ints(out, {2, 4, 6}); });
  Cells(out, version, 99);
  for (int i = 1; i <= 3; ++i) List(out, {i});
  out.Write(1), Ints(out, {86, 3}), List(out, {4}), List(out, {8, 9, 10, 11});
  since(1, [&] { List(out, {5}); });
  since(2, [&] { out.Write(2); });
  since(3, [&] { List(out, {6}); });
  since(4, [&] { out.Write(true), Ints(out, {7, 8}), List(out, {9}); });
  since(5, [&] { List(out, {10}); });
  since(6, [&] { out.Write(11); });
  since(7, [&] { out.Write(1), Ints(out, {76, 50}); });
  since(9, [&] { out.Write(1); });
  since(10, [&] { out.Write(1), out.Write(1), Ints(out, {1, 23, 2}), List(out, {12}), List(out, {13}); });
  since(11, [&] { Ints(out, {1, 2, 3, 4, 5, 6, 7}), List(out, {14}), List(out, {15}); });
  since(12, [&] { List(out, {16}), Cells(out, version, 1); });
  since(13, [&] { List(out, {17}); });
  since(14, [&] { List(out, {18}); });
  since(15, [&] { out.Write(1), Ints(out, {159, 4, 3, 2}); });
  // Version 22 made the entry just above longer, so its two values have to come before the parts
  // of version 16.
  since(22, [&] { Ints(out, {30, 1}); });  // the end of the basket before
  since(16, [&] { List(out, {19}), List(out, {20}); });
  since(17, [&] { List(out, {21}); });
  since(18, [&] { out.Write(1), out.Write(1), List(out, {8, 9}), List(out, {22}); });
  since(19, [&] { out.Write(true), Ints(out, {1, 5}), out.Write(0.25f); });
  since(20, [&] { Ints(out, {5, 8}); });
  since(21, [&] { out.Write(1), out.Write(0.5f), out.Write(0); });
  since(23, [&] { out.Write(23); });
  since(25, [&] { List(out, {24}); });
  since(26, [&] { out.Write(1), Ints(out, {198, 2, 3, 4, 5, 6}); });
  since(27, [&] { out.Write(1), Ints(out, {3, 1, 40}), out.Write(1), Ints(out, {4, 2, 41}); });
  since(28, [&] { out.Write(1), Ints(out, {3, 1, 8, 42, 0}); });
  since(29, [&] { out.Write(25); });
  since(34, [&] { out.Write(1), Ints(out, {5, 3, 43}); });
  since(36, [&] { out.Write(int64_t(9)); });
  since(37, [&] { out.Write(2), out.Write(0), List(out, {26}), out.Write(372), List(out, {27, 28}); });
  since(39, [&] { out.Write(1), Ints(out, {1, 44, 2}); });
  since(40, [&] { out.Write(1), Ints(out, {313, 2, 2, 45, 1}); });
  since(42, [&] { out.Write(boardsAfter > 0); });
  std::string bytes = out.GetBytes();
  // The next board is a whole file again, with its own version number, and lies in the middle of
  // this one: what versions 43 to 47 added comes behind it.
  if (boardsAfter > 0) bytes += File(version, boardsAfter - 1);
  Bytes end;
  // The lambda since and those passed to it hold out by reference, so they now fill an empty
  // buffer, which is appended after the nested boards.
  out = Bytes();
  since(43, [&] { out.Write(20.5f); });
  since(44, [&] { Ints(out, {46, 47}); });
  since(45, [&] {
    out.Write(1), Ints(out, {1, 48, 2, 3, 3}), out.Write(5), Ints(out, {8, 1, 9, 2, 10, 3, 8, 3, 8, 3});
  });
  since(47, [&] { out.Write(2); });
  return bytes + out.GetBytes();
}

// When VERSION goes up, this loop takes in the new version by itself, but File has to learn its
// new parts, or the reader will look for bytes that aren't there.
TEST(LevelFileTest, EveryVersionIsReadToItsLastByte) {
  for (int version = 0; version <= LevelScriptableData::VERSION; ++version) {
    SCOPED_TRACE(version);
    std::string bytes = File(version);
    BinaryHelper in(bytes);
    LevelScriptableData level;
    EXPECT_EQ(level.DeserializeVersion(in), version);
    level.Deserialize(in);
    // One field read too many or too few shows here, even if the values looked right.
    EXPECT_EQ(in.Left(), 0u);
    EXPECT_EQ(level.limit, 24);
    // The 11 is written from version 6 on; before that the field keeps its default of -1.
    EXPECT_EQ(level.BeginMoveDirectionOrder, version >= 6 ? 11 : -1);

    // Written in the newest version, it is the same level.
    LevelScriptableData again;
    again.Read(level.Write());
    EXPECT_EQ(again.MyVersion, LevelScriptableData::VERSION);
    EXPECT_TRUE(LevelScriptableData::IsEquals(level, again));
  }
}

TEST(LevelFileTest, WhatIsWrittenIsWhatWasReadByteForByte) {
  std::string bytes = File(LevelScriptableData::VERSION, 4);
  LevelScriptableData level;
  level.Read(bytes);
  // Write raises WriteTimes by one in each board. The files hold 9, so all five boards are set
  // back to 8, and the written bytes have 9 again.
  for (auto* board = &level; board; board = board->NextLevelData.get()) --board->WriteTimes;
  EXPECT_EQ(level.Write(), bytes);
  EXPECT_EQ(level.WriteTimes, 9);
}

TEST(LevelFileTest, AFaultyFileIsRefusedAndChangesNothing) {
  LevelScriptableData level;
  level.limit = 17;
  std::string whole = File(LevelScriptableData::VERSION);
  // Cut at 0, 7, 14 and so on, the file ends between fields as well as inside them. Each time the
  // reader has to throw, not fill in defaults.
  for (size_t size = 0; size < whole.size(); size += 7) {
    EXPECT_THROW(level.Read(whole.substr(0, size)), DataError) << size;
  }
  // Overwrites four bytes in a copy, so the whole file stays as it was for the next case.
  auto with = [&](size_t at, int32_t value) {
    std::string bytes = whole;
    std::memcpy(bytes.data() + at, &value, sizeof value);
    return bytes;
  };
  // Offsets in the head: the version takes 4 bytes, a bool 1 and four ints 16, so the count of the
  // stars is at 21. That count and three stars end at 37, one more int follows, then the columns
  // at 41 and the rows at 45. A change to the head in File moves them.
  constexpr size_t kStars = 21, kCols = 41, kRows = 45;
  // Has to be higher than VERSION, and so must grow along with it.
  EXPECT_THROW(level.Read(with(0, 48)), DataError) << "a newer version";
  EXPECT_THROW(level.Read(with(0, -1)), DataError);
  EXPECT_THROW(level.Read(with(kStars, 0x7FFFFFFF)), DataError) << "a count that no file could hold";
  EXPECT_THROW(level.Read(with(kCols, 10)), DataError) << "a board too wide";
  EXPECT_THROW(level.Read(with(kRows, 12)), DataError) << "a board too high";
  EXPECT_THROW(level.Read(File(LevelScriptableData::VERSION, 5)), DataError) << "a sixth board";
  // After all the refusals the level still has its own values: a failed Read must leave nothing
  // half read behind.
  EXPECT_EQ(level.limit, 17);
  EXPECT_EQ(level.MyVersion, 0);
}

TEST(LevelFileTest, AChainIsWrittenWithAtMostFiveBoards) {
  LevelScriptableData first;
  LevelScriptableData* board = &first;
  // Makes a chain of seven boards, of which the first six say that another follows.
  for (int i = 0; i < 6; ++i) {
    board->AllowSerializeNextLevel = true;
    board = &board->NextLevelData.Make();
  }
  LevelScriptableData read;
  read.Read(first.Write());
  int boards = 1;
  // The fifth board said that another follows, but is written without it, so its flag has to be
  // read back as false. Otherwise the reader would look for a sixth.
  for (board = &read; board->AllowSerializeNextLevel; board = board->NextLevelData.get()) ++boards;
  EXPECT_EQ(boards, 5);
}

TEST(LevelFileTest, EditionsOfOneLevelAreEqual) {
  LevelScriptableData a, b;
  a.NextLevelData.Make().limit = 3;
  b = a;
  // These four tell editions apart, not what is played, and the comparison passes over them.
  b.WriteTimes = 4, b.levelNum = 5, b.MyVersion = 6, b.ByteCount = 7;
  // Fractions are compared with some tolerance: a difference of 0.005 is still equal.
  a.TotalTargetCount = 1, b.TotalTargetCount = 1.005f;
  EXPECT_TRUE(LevelScriptableData::IsEquals(a, b));
  // The change lies in the second board, so the comparison has to follow the chain.
  b.NextLevelData->limit = 4;
  EXPECT_EQ(a.NextLevelData->limit, 3) << "a copy has boards of its own";
  EXPECT_FALSE(LevelScriptableData::IsEquals(a, b));
}

}  // namespace
