// A plan makes a level take about as many moves as it wants, and stays with it.
#include <cstdio>

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "level/difficulty/LevelProgressCurveTable.h"
#include "level/difficulty/LevelSteering.h"
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/WholeGame.h"

namespace tests {
namespace {

using level::LevelPlan;

// For all levels that begin while it is there.
struct Planned : level::LevelPlans {
  explicit Planned(LevelPlan plan) : plan(std::move(plan)) { SetCurrent(this); }
  ~Planned() override { SetCurrent(nullptr); }
  std::optional<LevelPlan> Make(const config::LevelScriptable&) override { return plan; }
  LevelPlan plan;
};

LevelPlan PlanFor(int number, const config::LevelScriptableData& data, int offset) {
  static const auto strategy = [] {
    level::LevelDifficultyConfig config;
    engine::FromJson(engine::Json::Parse(ReadContent("tables/default_strategy.json")), config);
    return config;
  }();
  level::LevelProgressCurveTable table;
  table.Load(level::LevelProgressCurveTable::Encode(engine::Json::Parse(
      ReadContent(engine::Format("levels/LevelProgressCurveTable{}.json", number / 100)))));
  LevelPlan plan;
  plan.BaseStep = data.limit;
  plan.OffsetStep = offset;
  plan.ColorCount = data.ColorLimitList.empty() ? data.colorLimit : int(data.ColorLimitList.size());
  plan.Completness = table.Lookup(number)->at(data.limit + offset);
  plan.Strategy = strategy;
  return plan;
}

// The moves that an ordinary player takes on an average, and the share of a hundred that the limit is enough for.
struct Result {
  double moves = 0;
  int wins = 0;
};
Result Play(config::LevelScriptableData data, int games) {
  const int limit = data.limit;
  data.limit *= 2;
  Result result;
  for (int seed = 1; seed <= games; ++seed) {
    BoardGame game(data, seed);
    level::MachinePlayer player(level::PlayerSkill::Ordinary, seed);
    int moves = 0;
    for (; game.Level().IsReady(); ++moves) {
      const board::MatchTipsData move = player.Choose(game.Level());
      if (!move.Orign) break;
      level::MachinePlayer::Play(game.Level(), move);
      game.Rest();
    }
    result.moves += double(moves) / games;
    result.wins += game.Level().State == board::CurLevelState::Win && moves <= limit;
  }
  result.wins = 100 * result.wins / games;
  return result;
}

// For the table by hand: PLANS="games level level..."
TEST(DifficultyTest, LevelsTakeAboutAsManyMovesAsWanted) {
  std::istringstream asked(std::getenv("PLANS") ? std::getenv("PLANS") : "24 45 77");
  int games = 0, level = 0;
  for (asked >> games; asked >> level;) {
    const config::LevelScriptableData data = ReadLevel(level);
    const Result asItIs = Play(data, games);
    std::vector<Result> results;
    for (int offset : {-5, 0, 3}) {
      const Planned planned(PlanFor(level, data, offset));
      results.push_back(Play(data, games));
    }
    if (std::getenv("PLANS")) {
      std::printf("level %3d, %2d moves: as it is %5.1f (%3d %%)", level, data.limit, asItIs.moves,
                  asItIs.wins);
      for (size_t i = 0; i < 3; ++i)
        std::printf("   for %2d: %5.1f (%3d %%)", data.limit + std::array{-5, 0, 3}[i], results[i].moves,
                    results[i].wins);
      std::puts("");
      std::fflush(stdout);
    }
    EXPECT_GT(results[1].moves, results[0].moves) << "level " << level;
    EXPECT_GT(results[2].moves, results[1].moves) << "level " << level;
  }
}

std::string PlayOn(BoardGame& game, int moves, int leaveAfter = 0) {
  std::string played;
  for (int i = 1; i <= moves && game.Level().IsReady(); ++i) {
    const board::MatchTipsData move = level::MachinePlayer().Choose(game.Level());
    if (!move.Orign) break;
    level::MachinePlayer::Play(game.Level(), move);
    game.Rest();
    played += game.Picture() + "\n";
    if (leaveAfter && i % leaveAfter == 0 && game.Level().IsReady()) game.GoOn(game.Leave());
  }
  return played;
}

// However often it is drawn, and after it was left and continued.
TEST(DifficultyTest, APlannedLevelIsAlwaysTheSameGame) {
  for (int number : {12, 45, 77}) {
    const config::LevelScriptableData data = ReadLevel(number);
    for (int offset : {-8, 6}) {
      SCOPED_TRACE(testing::Message() << "level " << number << " by " << offset);
      const Planned planned(PlanFor(number, data, offset));
      const auto play = [&](PlayOptions options, int leaveAfter = 0) {
        BoardGame game(data, 7, options);
        return PlayOn(game, 25, leaveAfter);
      };
      const std::string played = play({});
      EXPECT_EQ(play({.stepsEach = 0}), played);
      EXPECT_EQ(play({.stepsEach = 3}), played);
      EXPECT_EQ(play({.isShown = true}), played);
      EXPECT_EQ(play({}, 5), played);
    }
  }
}

// With the content that players get.
struct DifficultyGameTest : WholeGame {};
TEST_F(DifficultyGameTest, APlayersLevelHasAPlanWithItsCurve) {
  config::GameTable::AsyncLoadLevelFuuuCurveTable(45).Start();
  ASSERT_TRUE(Comes([] { return !level::LevelProgressCurveTableAsset.IsEmpty(); }));
  ASSERT_TRUE(level::LevelManager::Instance().StartLevel(45));
  const auto* steering = dynamic_cast<level::LevelSteering*>(&level::LevelManager::Instance().Steering());
  ASSERT_TRUE(steering);
  const LevelPlan& plan = steering->Plan();
  EXPECT_EQ(int(plan.Completness.size()), plan.ExceptStep());
  EXPECT_TRUE(plan.Strategy.ColorAdjustConfig.Color_Adjust_New.contains(plan.ColorCount));
}

}  // namespace
}  // namespace tests
