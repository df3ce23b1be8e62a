/*
 * Takes tables from JSON sources to their binary files and back into rows, and pins down the file
 * layout that both directions share. EncodeTable checks the source and writes the bytes, and
 * LoadTable reads them into a table by the FIELDS of its row type. Mistakes in a source surface as
 * JsonError while encoding, faults in a file as DataError while loading. Rows are reached by key,
 * and pointers to them have to stay good over later loads. Some tests write the bytes by hand to
 * reach cases that the encoder would not produce.
 */
#include <gtest/gtest.h>

#include "config/SerializedText.h"
#include "config/TableFormat.h"
#include "config/tables/FixHouseTables.h"
#include "config/tables/LevelTables.h"

namespace {

using namespace config;
using engine::Json;

// The name starts as something other than empty, so a test can tell a field that was left alone
// from one that was set to nothing.
struct JoinedRow {
  int ID = 0;
  std::string Name = "nobody";
  int16_t Small = 0;
  bool Flag = false;
  std::vector<int> Numbers;
  std::vector<float> Parts;
  std::vector<std::string> Words;
  // Parts the items of the lists, which lie in the file as one text per field.
  static constexpr char separator = '|';
  FIELDS(ID, Name, Small, Flag, Numbers, Parts, Words)
};

TEST(TableTest, RowsComeBackFromTheirFile) {
  Table<JoinedRow> table;
  LoadTable(table, EncodeTable<Table<JoinedRow>>(Json::Parse(R"([
    {"ID": 3, "Name": "Zoë 🍒", "Small": -7, "Flag": true, "Numbers": [1, -2], "Parts": [0.5, 100],
     "Words": ["a", "b"]},
    {"ID": 1}])")));
  ASSERT_EQ(table.Rows().size(), 2u);
  const JoinedRow* row = table.Lookup(3);
  ASSERT_TRUE(row);
  EXPECT_EQ(row->Name, "Zoë 🍒");
  EXPECT_EQ(row->Small, -7);
  EXPECT_TRUE(row->Flag);
  EXPECT_EQ(row->Numbers, (std::vector<int>{1, -2}));
  EXPECT_EQ(row->Parts, (std::vector<float>{0.5f, 100}));
  EXPECT_EQ(row->Words, (std::vector<std::string>{"a", "b"}));
  // The second row gives nothing but its ID, so the other fields keep what their initialisers say.
  EXPECT_EQ(table.Lookup(1)->Name, "nobody");
  EXPECT_EQ(table.Lookup(2), nullptr);
}

struct Prices {
  int ID = 0, Coins = 0, Gems = 0;
  FIELDS(ID, Coins, Gems)
};
// The same names and types as Prices with two columns exchanged. Both are int, so the bytes alone
// could not show the mix-up.
struct TurnedPrices {
  int ID = 0, Coins = 0, Gems = 0;
  FIELDS(ID, Gems, Coins)
};
struct FinerPrices {
  int ID = 0;
  float Coins = 0;
  int Gems = 0;
  FIELDS(ID, Coins, Gems)
};

// A phone that read one for the other would take a column for its neighbour.
TEST(TableTest, OtherColumnsAreAnotherTable) {
  // The text has to change with the order of the columns and with their types, not just with their
  // names.
  const std::string columns = ColumnsOf<Table<Prices>>();
  EXPECT_NE(ColumnsOf<Table<TurnedPrices>>(), columns);
  EXPECT_NE(ColumnsOf<Table<FinerPrices>>(), columns);
}

TEST(TableTest, ARowLiesInItsFileFieldByField) {
  BinaryHelper out;
  // The file begins with the number of rows. The fields then follow in the order of FIELDS,
  // without names or marks between them, so one wrong width shifts all that comes after.
  out.Write(1);
  // 0x10001 is 65537, whose lower 16 bits are 1, and a flag byte of 2 is true because it is not
  // zero.
  out.Write(5), out.Write(""), out.Write(0x10001), out.Write(uint8_t(2));
  // Empty pieces of a list are skipped, so "1||2|" gives 1 and 2. A float may have spaces around
  // it, commas between its digits and an exponent.
  out.Write("1||2|"), out.Write(" 1,000.5 |1e2"), out.Write("");
  Table<JoinedRow> table;
  LoadTable(table, out.GetBytes());
  const JoinedRow& row = table.Rows().at(0);
  EXPECT_EQ(row.Name, "nobody") << "an empty text leaves what the row started with";
  EXPECT_EQ(row.Small, 1) << "four bytes, of which two count";
  EXPECT_TRUE(row.Flag);
  EXPECT_EQ(row.Numbers, (std::vector<int>{1, 2}));
  EXPECT_EQ(row.Parts, (std::vector<float>{1000.5f, 100}));
  EXPECT_TRUE(row.Words.empty());
}

struct ListRow {
  int ID = 0;
  std::vector<int> List;
  FIELDS(ID, List)
};

TEST(TableTest, AFaultyFileIsRefusedAndTheTableKeepsWhatItHad) {
  BinaryHelper cut, twice, wordy, negative;
  // Promises a million rows but ends after the ID of the second, so the count cannot be relied on
  // to size anything. Row 7 is whole and comes before the fault.
  cut.Write(1000000), cut.Write(7), cut.Write("1"), cut.Write(8);
  // Key 7 comes twice, and the first of the two rows is good.
  twice.Write(3), twice.Write(7), twice.Write("1"), twice.Write(7), twice.Write("2"), twice.Write(9);
  // The fault lies in the first row, so no row comes before it.
  wordy.Write(1), wordy.Write(7), wordy.Write("1,two");
  negative.Write(-5);
  for (const BinaryHelper* file : {&cut, &twice, &wordy}) {
    Table<ListRow> table;
    EXPECT_THROW(LoadTable(table, file->GetBytes()), DataError);
    EXPECT_EQ(table.Lookup(7) != nullptr, file != &wordy) << "an empty table takes the rows before the fault";
    // A good load drops row 7 again. The table now has something to keep, so the next failure must
    // leave row 3 and bring back nothing of the faulty file.
    LoadTable(table, EncodeTable<Table<ListRow>>(Json::Parse(R"([{"ID": 3}])")));
    EXPECT_THROW(LoadTable(table, file->GetBytes()), DataError);
    EXPECT_TRUE(table.Lookup(3));
    EXPECT_FALSE(table.Lookup(7));
  }
  // A negative count reads as no rows, while a file too short to hold a count at all is refused.
  Table<ListRow> table;
  LoadTable(table, negative.GetBytes());
  EXPECT_TRUE(table.IsEmpty());
  EXPECT_THROW(LoadTable(table, ""), DataError);
}

TEST(TableTest, AMistakeInASourceIsNamedWithItsLine) {
  // Gives the line and the reason of the mistake as one text, or an empty text if the source was
  // accepted.
  auto error = [](const char* source) -> std::string {
    try {
      EncodeTable<Table<JoinedRow>>(Json::Parse(source));
    } catch (const engine::JsonError& e) {
      return std::to_string(e.line) + ": " + e.reason;
    }
    return "";
  };
  EXPECT_EQ(error("[{\"ID\": 1},\n{\"ID\": 1}]"), "2: two rows have the same key");
  EXPECT_EQ(error("[{\"ID\": 1,\n\"Colour\": 1}]"), "2: \"Colour\" is not known here, or stands twice");
}

NAMED_ENUM(Weather, int, Sun = 1, Rain = 2, Snow = 5)
struct DayRow {
  // Sky takes one name and becomes its number. Later stays a text in which several names may be
  // joined, so "Rain|Sun" becomes "2|1". Plain numbers pass unchanged in both.
  int ID = 0, Sky = 0;
  std::string Later;
  FIELDS(ID, Sky, Later)
  static constexpr CodeNames Codes[] = {{"Sky", EnumItems(Weather())}, {"Later", EnumItems(Weather()), true}};
};

TEST(TableTest, NamesStandForCodes) {
  Table<DayRow> table;
  LoadTable(table,
            EncodeTable<Table<DayRow>>(Json::Parse(
                R"([{"ID": 1, "Sky": "Snow", "Later": "Rain|Sun"}, {"ID": 2, "Sky": 2, "Later": "5"}])")));
  EXPECT_EQ(table.Lookup(1)->Sky, 5);
  EXPECT_EQ(table.Lookup(1)->Later, "2|1");
  EXPECT_EQ(table.Lookup(2)->Sky, 2);
  EXPECT_EQ(table.Lookup(2)->Later, "5");
  EXPECT_THROW(EncodeTable<Table<DayRow>>(Json::Parse(R"([{"ID": 1, "Sky": "Fog"}])")), engine::JsonError);
}

TEST(TableTest, ARowOnTheScreenSurvivesAReload) {
  Table<JoinedRow> table;
  std::string file =
      EncodeTable<Table<JoinedRow>>(Json::Parse(R"([{"ID": 1, "Name": "a long enough name"}])"));
  LoadTable(table, file);
  // The pointer is taken before the second load and read after it, so a row whose key comes again
  // must stay at its address.
  const JoinedRow* held = table.Lookup(1);
  LoadTable(table, file);
  EXPECT_EQ(held->Name, "a long enough name");
}

TEST(TableTest, ListTextsFollowTheirRules) {
  // The list form skips empty pieces, the array form refuses them.
  EXPECT_EQ(ConvertorTool::StringToList_Int("1,,2,", ','), (std::vector<int>{1, 2}));
  EXPECT_THROW(ConvertorTool::StringToArray_Int("1,,2", ','), DataError);
  // With '|' nothing is split, and "1,,2," as a whole is no integer. 99999999999 below is beyond
  // the 32-bit limit of 2147483647.
  EXPECT_THROW(ConvertorTool::StringToList_Int("1,,2,", '|'), DataError);
  EXPECT_THROW(ConvertorTool::StringToList_Int("99999999999", ','), DataError);
  EXPECT_THROW(ConvertorTool::StringToList_Float("0.5,  ", ','), DataError) << "spaces alone are no number";
  EXPECT_EQ(ConvertorTool::StringToList_Int(" +3 ,-4", ','), (std::vector<int>{3, -4}));
  EXPECT_EQ(ConvertorTool::ListToString(std::vector<float>{0.5f, 3}, '|'), "0.5|3");
}

TEST(TableTest, TheLevelVersionIsOneTextAndNothingElse) {
  // 300 does not fit into one byte, so a length kept in a single byte would fail here.
  std::string version(300, 'v');
  std::string bytes = WriteSerializedText(version);
  EXPECT_EQ(ReadSerializedText(bytes), version);
  EXPECT_THROW(ReadSerializedText(bytes + "x"), DataError);
  // Cuts the record after each possible number of bytes, none included; no shorter piece may pass
  // for a whole text.
  for (size_t size = 0; size < bytes.size(); ++size) {
    EXPECT_THROW(ReadSerializedText(bytes.substr(0, size)), DataError);
  }
  bytes[17] = 5;  // the record of an object of some class
  EXPECT_THROW(ReadSerializedText(bytes), DataError);
}

TEST(TableTest, HouseTablesFindWhatBelongsTogether) {
  config::FixHouseStepTable steps;
  LoadTable(steps, EncodeTable<config::FixHouseStepTable>(Json::Parse(R"([
      {"ID": 1, "FixAreaID": 1, "Step": 2, "StepList": [5, 6]},
      {"ID": 2, "FixAreaID": 1, "Step": 1, "StepList": [6]}])")));
  // Both rows of area 1 list build 6, and the one with ID 1 is found although its Step is the
  // higher.
  EXPECT_EQ(steps.GetStepByAreaIDAndBuildID(1, 6)->ID, 1);
  EXPECT_EQ(steps.GetStepByAreaIDAndBuildID(2, 6), nullptr);
  // The steps of an area are ordered by Step, not by ID or place in the file: row 2 has Step 1 and
  // comes first.
  EXPECT_EQ(steps.GetStepsByAreaID(1).begin()->second->ID, 2);

  FixHouseTable builds;
  auto load = [&](const char* rows) { LoadTable(builds, EncodeTable<FixHouseTable>(Json::Parse(rows))); };
  load(R"([{"ID": 1, "AreasId": 1, "BuildId": 1}, {"ID": 2, "AreasId": 1, "BuildId": 2}])");
  const FixHouseData *first = builds.Lookup(1), *second = builds.Lookup(2);
  // Row 1 is rewritten where it lies, so the old pointer shows the 3. Row 2 is missing from this
  // file: it stays reachable by its key but leaves the group of its area.
  load(R"([{"ID": 1, "AreasId": 1, "BuildId": 1, "SpinePlayWaitTime": 3}])");
  EXPECT_EQ(first->SpinePlayWaitTime, 3);
  EXPECT_EQ(builds.Lookup(2), second) << "still there for who holds it";
  EXPECT_EQ(builds.GetBuildMapByAreasId(1)->size(), 1u);

  FixHouseDialogTable dialogs;
  dialogs.Load(FixHouseDialogTable::Encode(Json::Parse(R"([
      {"ID": 1, "AreaID": 2, "BuildID": 1, "DialogContent": "3;4"},
      {"ID": 2, "AreaID": 1, "BuildID": 1}])")));
  // The key of a dialog is the pair of area and build, in that order, and not its ID.
  EXPECT_EQ(dialogs.Lookup(2, 1)->DialogContent, "3;4");
  EXPECT_EQ(dialogs.Lookup(2, 2), nullptr);
}

}  // namespace
