// What those who run the game set for its levels, and what they hear of them.
#include <gmock/gmock.h>

#include "analytics/ReportListener.h"
#include "app/LevelEntry.h"
#include "board/blockers/core/BlockerID.h"
#include "config/ContentSource.h"
#include "config/level/LevelSource.h"
#include "config/posters/PosterBase.h"
#include "config/RemoteConfig.h"
#include "config/tables/LevelTables.h"
#include "engine/content/Content.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/LevelVersions.h"
#include "level/statistics/WayMilestones.h"
#include "level/windows/screen/EndlessLoopWatch.h"
#include "support/Player.h"

namespace tests {
namespace {

using config::LevelDifficulty;
using level::LevelManager;
using testing::ElementsAre;

// Sets what an operator can set from outside and looks at what the game then does and reports. The
// fixture is the player, the source of the coin topic and the listener for reports in one, and
// whatever is reported gathers in told, in the order it came. Try puts a table of level versions
// in place and then lets the game choose from it, as a start of the game would. Several tests read
// or clear told between steps, so their order matters.
struct OperatorTest : Player, analytics::ReportListener {
  struct Topics : config::RemoteTopics {
    engine::Json coins;
    // Until a test fills in the coins there is no topic at all, which is how the usual 10, 100 and
    // 150 are seen.
    const engine::Json* GetTopic(std::string_view name) override {
      return name == "poster-97mt67r23" && coins.IsObject() ? &coins : nullptr;
    }
  } topics;
  OperatorTest() { config::RemoteTopics::SetCurrent(&topics); }
  ~OperatorTest() override {
    config::RemoteTopics::SetCurrent(nullptr);
    // The table is static and outlives the fixture; left filled, it would give players of later
    // tests other versions.
    config::GameTable::CMSTestTableAsset.Set({});
  }
  void OnReport(std::string_view name, const analytics::Parameters& parameters) override {
    // A report becomes one string, its name and then the values without their keys, such as
    // "Game_Achieve 1".
    std::string& report = told.emplace_back(name);
    for (const auto& [key, value] : parameters) report += " " + value;
  }
  void OnReportToAttribution(std::string_view event) override { told.emplace_back(event); }

  static std::vector<int> CoinsOfWins() {
    LevelManager::Instance().SetLevel(level::MakeLevel(
        config::ParseLevel("moves 9\ntarget red 9\ncolors red green blue\nboard\n. . .\n"), 5));
    const level::WinCoins& coins = LevelManager::Instance().Coins();
    return {coins.BaseOf(LevelDifficulty::Default), coins.BaseOf(LevelDifficulty::Hard),
            coins.BaseOf(LevelDifficulty::SuperHard)};
  }
  // The table comes with each start of the game.
  static void Try(std::vector<config::CMSTestGroup> groups) {
    config::GameTable::CMSTestTableAsset.Set({std::move(groups)});
    level::ChooseLevelVersions();
  }
  static int VersionOf(int level) { return user().GetPacketIdByLevelId(level); }
  static void AddLevel(const std::string& number, int moves) {
    const auto file =
        config::EncodeContent("levels/" + number + ".txt",
                              "moves " + std::to_string(moves) +
                                  "\ntarget red 9\ncolors red green blue\nboard\n. . .\n. . .\n. . .\n");
    engine::Content::AddBuiltIn(file.name, file.bytes);
  }
  // A level that can't be loaded gives 0 moves.
  static int MovesOf(int number) {
    config::LevelScriptable level;
    return level::LoadLevel(number, level) ? level.data.limit : 0;
  }
  std::vector<std::string> told;
};

TEST_F(OperatorTest, SetsWhatAWinPays) {
  EXPECT_THAT(CoinsOfWins(), ElementsAre(10, 100, 150));
  topics.coins = engine::Json::Parse(R"({"level_coin": "20,120,500"})");
  EXPECT_THAT(CoinsOfWins(), ElementsAre(20, 120, 500));
  topics.coins = engine::Json::Parse(R"({"level_coin": "20;120", "convert_booster": 1})");
  EXPECT_THAT(CoinsOfWins(), ElementsAre(10, 100, 150)) << "nobody goes without for a slip";
  EXPECT_THAT(LevelManager::Instance().Coins().ConvertBoosters(), ElementsAre(board::BlockerID::squareid));
}

TEST_F(OperatorTest, GivesSomePlayersOtherVersionsOfALevel) {
  // The comma makes the new count happen before the result is read.
  const auto count = [] { return app::CountLevelsAnew(), app::LevelCount(); };
  AddLevel("000012", 20);
  const int levels = count();
  // This is version 1 of level 12; its 31 moves tell it from the 20 of the plain one.
  AddLevel("1000121", 31);
  EXPECT_EQ(count(), levels) << "a version of one is no further level";
  // The inner lists are the choices, with a version for each level in the same place: 12 and 13
  // get either 0 and 0 or 1 and 2.
  const config::CMSTestGroup group{{12, 13}, {{0, 0}, {1, 2}}};
  int others = 0;
  for (int player = 0; player < 100; ++player) {
    // Without this the player would keep the first choice, and the hundred rounds would count a
    // single one.
    user().Packets.Clear();
    Try({group});
    const bool isOther = VersionOf(12) == 1;
    others += isOther;
    EXPECT_EQ(VersionOf(13), isOther ? 2 : 0) << "it is one choice for both levels";
    EXPECT_EQ(MovesOf(12), isOther ? 31 : 20);
  }
  // With two equal chances the spread is about 5, so 25 leaves room for five times that.
  EXPECT_NEAR(others, 50, 25);

  user().Packets.Clear();
  Try({{{12, 13}, {{1, 2}}}});
  Restart();
  // The same pair is offered with the levels in the other order, 2 for 13 and 1 for 12, beside a
  // new choice the player must not move to.
  for (int start = 0; start < 20; ++start) Try({{{13, 12}, {{2, 1}, {5, 5}}}});
  EXPECT_EQ(VersionOf(12), 1) << "who has one keeps it";
  Try({{{12, 13}, {{1}, {2, 3}}}});
  EXPECT_EQ(VersionOf(12), 1) << "a table with holes changes nothing";
  // Level 12 has left the table and loses its version, while 13 held 2, which is no longer
  // offered, and gets 7.
  Try({{{13, 14}, {{7, 8}}}});
  EXPECT_EQ(VersionOf(12), -1);
  EXPECT_EQ(VersionOf(13), 7);
}

TEST_F(OperatorTest, HearsOfLevelsThatThisVersionCannotRead) {
  // The length is given because the text holds zero bytes. Its first byte, 0x30, is the 48 that
  // the report names first.
  engine::Content::AddBuiltIn("levels/000077", std::string("\x30\0\0\0", 4));
  EXPECT_EQ(MovesOf(77), 0);
  EXPECT_THAT(told, ElementsAre("Level_File_Version_Error 48 47 77"));
}

TEST_F(OperatorTest, HearsHowFarPlayersAre) {
  // Clearing told after MaxLevel is set leaves just what this win reports.
  const auto winLevel = [this](int level) {
    user().MaxLevel = level;
    told.clear();
    user().UpdateLevelData(level);
    return told;
  };
  user().OpenMaxLevel = 149;
  level::WayMilestones::OnLogin();
  EXPECT_THAT(winLevel(4), ElementsAre());
  EXPECT_THAT(winLevel(5), ElementsAre("Level_5_Complete"));
  EXPECT_THAT(winLevel(20), ElementsAre("Level_20_Complete"));
  // The two later milestones come one level before the number in their name, at 99 and 149, unlike
  // those of 5 and 20.
  EXPECT_THAT(winLevel(99), ElementsAre("level_100_complete"));
  EXPECT_THAT(winLevel(99), ElementsAre()) << "once";
  EXPECT_THAT(winLevel(149), ElementsAre("level_150_complete", "Game_Achieve 1"));
  told.clear();
  user().OpenMaxLevel = 200;  // an update brings more
  level::WayMilestones::OnLevelEntered();
  level::WayMilestones::OnLevelEntered();
  EXPECT_THAT(told, ElementsAre("Game_Achieve_Continue 1"));
}

TEST_F(OperatorTest, HearsOfPiecesThatFallAndFall) {
  engine::Content::AddBuiltIn(
      "tables/remoteconfig",
      config::RemoteConfig::Encode(R"({"LevelEndlessDropSwitch": true, "LevelEndlessDropInterval": 30})"));
  level::EndlessLoopWatch& watch = level::EndlessLoopWatch::Instance();
  // One call counts as one second. The result is the total since the test began, as told is not
  // cleared, so it goes from 0 to 1 to 2.
  const auto play = [&](int seconds, bool piecesRest) {
    for (int i = 0; i < seconds; ++i) watch.OnFixed(1, false, piecesRest);
    return std::ranges::count_if(
        told, [](const std::string& report) { return report.find("EndlessDrop") != report.npos; });
  };
  watch.ClearEndlessLoopParams();
  EXPECT_EQ(play(29, false), 0);
  EXPECT_EQ(play(1, true), 0) << "they came to rest in time";
  // The second of rest has set the count back; otherwise 29 and 29 would be well past the 30
  // configured.
  EXPECT_EQ(play(29, false), 0);
  EXPECT_EQ(play(60, false), 1) << "once a level";
  watch.ClearEndlessLoopParams();
  EXPECT_EQ(play(30, false), 2);
  watch.ClearEndlessLoopParams();
  LevelManager::Instance().State = board::CurLevelState::Win;
  EXPECT_EQ(play(60, false), 2) << "the bonus may last";
  // The manager is shared, so the state must not stay at Win for the next test.
  LevelManager::Instance().State = board::CurLevelState::None;
}

}  // namespace
}  // namespace tests
