/*
 * Puts tables together from JSON, loads them, and checks what GameTable and GlobalConfig then
 * answer. The fixture runs the rows through the encoder of their own table and files them as
 * built-in content, from where a load call reads them. Content therefore has to be added before
 * the load that is to see it. Among the cases are a broken table, missing rows, empty texts and
 * constants that come in two variants.
 */
#include "config/GameTable.h"

#include <gtest/gtest.h>

#include "assets/AssetManager.h"
#include "config/GlobalConfig.h"
#include "config/TableFormat.h"
#include "config/tables/AINamesTable.h"
#include "config/tables/DictionaryTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "config/tables/LevelTables.h"
#include "config/tables/VibrateTable.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"

namespace {

using namespace config;
using engine::Content;
using engine::Json;

struct GameTableTest : testing::Test {
  // Loop and Content outlive a single test, so they are reset before it as well as after it:
  // tables of one test must not answer in the next.
  void SetUp() override { Reset(); }
  void TearDown() override { Reset(); }
  static void Reset() {
    engine::Loop::Reset();
    Content::Reset();
  }
  // The name has to be one that FindTable knows, since the encoder of the table found is used at
  // once. Tables of the level package need the folder "levels/".
  static void Add(const std::string& name, const char* rows, const char* folder = "tables/") {
    Content::AddBuiltIn(folder + name, GameTable::FindTable(name)->encode(Json::Parse(rows)));
  }
  static void AddTexts(const char* language, const char* texts) {
    Content::AddBuiltIn(std::string("tables/DictionaryTable_") + language,
                        DictionaryTable::Encode(Json::Parse(texts)));
  }
};

TEST_F(GameTableTest, ThePassReadsAllAndAFaultyTableStopsNoOther) {
  Add("GlobalConfigTable", R"([{"ID": 5, "Param": 300}])");
  Add("AINamesTable", R"({"Names": ["Ada", "Bo"]})");
  Add("VibrateTable", R"([{"ID": 1, "VibrateType": 3}])");
  // No encoder made these bytes. The pass has to log the table by its name and still load the
  // others.
  Content::AddBuiltIn("tables/AudiosTable", "broken");
  engine::LogCapture log;
  GameTable::AsyncLoadTable().Start();
  engine::Loop::RunSteps(2);
  EXPECT_TRUE(log.Has("[GameTable] LoadConfigAsync AudiosTable failed"));
  // The second argument is the answer for a missing row: the row with 300 wins over the 1, while
  // TeamOpenLevel has no row here and gives back its 21.
  EXPECT_EQ(GameTable::GlobalConfigAsset.Param(GlobalTableID::AddLifePriceForCoin, 1), 300);
  EXPECT_EQ(GameTable::GlobalConfigAsset.Param(GlobalTableID::TeamOpenLevel, 21), 21);
  EXPECT_EQ(GameTable::AINamesTable.Lookup().Names.size(), 2u);
  EXPECT_EQ(GameTable::VibrateTableAsset.Lookup(1)->VibrateType, VibrateType::Loop);
}

TEST_F(GameTableTest, TheLoadListHasItsOrderAndNoTableTwice) {
  std::vector<std::string_view> names;
  for (const TableConfig& table : GameTable::LoadList()) names.push_back(table.AssetName);
  auto place = [&](std::string_view name) {
    return std::find(names.begin(), names.end(), name) - names.begin();
  };
  EXPECT_LT(place("GlobalConfigTable"), place("AudiosTable"));
  EXPECT_LT(place("AudiosTable"), place("IconTable"));
  EXPECT_LT(place("FixHouseTable"), place("FixHouseStepTable"));
  // Sorting brings equal names side by side, where adjacent_find sees them. It destroys the load
  // order, so the places are compared before.
  std::sort(names.begin(), names.end());
  EXPECT_EQ(std::adjacent_find(names.begin(), names.end()), names.end());
}

TEST_F(GameTableTest, TextsFallBackToEnglish) {
  Content::AddBuiltIn(
      "tables/DictionaryMapTable",
      DictionaryMapTable::Encode(Json::Parse(R"({"en": "DictionaryTable_en", "fr": "DictionaryTable_fr"})")));
  // In this raw string the JSON holds a backslash and an n, not a line break; the text read back
  // has a real one.
  AddTexts("en",
           R"({"1": "Play\\nnow", "2": "Quit", "50000": "Ada", "50001": "Bo", "50002": "Cy", "60000": "x"})");
  // The narrow no-break space comes back as a plain space, and the empty text 2 counts as missing,
  // so the English one is taken.
  AddTexts("fr", "{\"1\": \"Jouer\u202F!\", \"2\": \"\"}");
  GameTable::LoadMultilanguageTable("fr");
  EXPECT_EQ(GameTable::GetStr(1), "Jouer !");
  EXPECT_EQ(GameTable::GetStr(2), "Quit");
  EXPECT_EQ(GameTable::GetStr(3), "");
  EXPECT_EQ(GameTable::GetDefaultLanguageStr(1), "Play\nnow");
  // The names are 50000 to 50002; 60000 is not counted. Of three names a list of two can be had,
  // both different, but a list of three comes back empty.
  EXPECT_EQ(GameTable::DictionaryTableAsset_Default.LanNameCount(), 3);
  auto names = GameTable::GetRobotNameList(2);
  ASSERT_EQ(names.size(), 2u);
  EXPECT_NE(names[0], names[1]);
  EXPECT_TRUE(GameTable::GetRobotNameList(3).empty());

  GameTable::LoadMultilanguageTable("en");
  EXPECT_EQ(GameTable::GetStr(1), "Play\nnow");
}

TEST_F(GameTableTest, LevelsShareACurveByTheHundred) {
  EXPECT_EQ(GameTable::GetFuuuCurveIdx(99), 0);
  EXPECT_EQ(GameTable::GetFuuuCurveIdx(199), 1);
  EXPECT_EQ(GameTable::GetFuuuCurveIdx(1000523), 10000) << "a variant of level 52";
  EXPECT_EQ(GameTable::GetFuuuCurveIdx(1001523), 10001);
}

TEST_F(GameTableTest, LevelTablesComeFromTheLevelPackage) {
  Add("LevelConfigTable", R"({"MaxOpenLevel": 30})", "levels/");
  Add("LevelColorTable_enDefaultLevel", R"({"7": 5})", "levels/");
  Add("LevelColorTable_enInfiniteLevel", "{}", "levels/");
  GameTable::LoadLevelConfigTable();
  GameTable::LoadLevelColorTable();
  EXPECT_EQ(GameTable::LevelConfigTableAsset.Lookup().MaxOpenLevel, 30);
  // The row doesn't name MaxDesignLevel, so it keeps its default of 500.
  EXPECT_EQ(GameTable::LevelConfigTableAsset.Lookup().MaxDesignLevel, 500);
  EXPECT_EQ(GameTable::LevelColorTableAsset.GetColorCount(7), 5);
  EXPECT_EQ(GameTable::LevelColorTableAsset.GetColorCount(8), 0);
}

TEST_F(GameTableTest, ConstantsOfOurServersHaveTwoVariants) {
  GlobalConfig& config = GlobalConfig::Instance();
  // The release key stands here twice, and the later row wins. An app id that is no number is read
  // as 1.
  Add("appconstconfig", R"([{"configKey": "QN_DOMAIN_debug", "configValue": "here"},
      {"configKey": "QN_DOMAIN_release", "configValue": "old"},
      {"configKey": "QN_DOMAIN_release", "configValue": "there"},
      {"configKey": "GAME_SERVER_APP_ID", "configValue": "abc"}])");
  config.Init();
  EXPECT_EQ(config.QN_DOMAIN.Get(), "there");
  config.IsDebugServer = true;
  EXPECT_EQ(config.QN_DOMAIN.Get(), "here");
  // The fixture's Reset doesn't touch GlobalConfig, so the flag is put back here.
  config.IsDebugServer = false;
  EXPECT_EQ(config.GAME_SERVER_APP_ID(), 1);

  Add("appconstconfig", R"([{"configKey": "QN_DOMAIN_debug", "configValue": "{server}"},
      {"configKey": "WS_SERVER_URL_debug", "configValue": "{socket}/socket"}])");
  // The debug rows answer from here on, though the flag was put back to false. {server} becomes
  // the address as given, {socket} the same host and port with wss in place of https.
  config.UseServer("https://here:7070");
  EXPECT_EQ(config.QN_DOMAIN.Get(), "https://here:7070");
  EXPECT_EQ(config.WS_SERVER_URL.Get(), "wss://here:7070/socket");
  config.UseServer("");
  EXPECT_EQ(config.QN_DOMAIN.Get(), "");
  EXPECT_EQ(config.PRIVACY_URL.Get(), "");
}

}  // namespace
