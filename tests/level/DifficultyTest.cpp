// A plan makes a level take about as many moves as it wants, and stays with it.
#include <cstdio>

#include "board/falling/DropColors.h"
#include "board/map/BoardEvents.h"
#include "board/moves/PossibleMoves.h"
#include "config/GameTable.h"
#include "core/EventDispatcher.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "level/difficulty/LevelProgressCurveTable.h"
#include "level/difficulty/LevelSteering.h"
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/Plans.h"
#include "support/Player.h"
#include "support/WholeGame.h"

namespace tests {
namespace {

using level::LevelPlan;

// The moves that an ordinary player takes on an average, and the share of a hundred that the limit is enough for.
struct Course {
  double moves = 0;
  int wins = 0;
};
Course PlayAll(config::LevelScriptableData data, int games) {
  // The limit is kept before it is doubled, so that a game the real limit would cut short plays on
  // and still tells how many moves it takes. With a limit of 30, a game won after 38 moves adds 38
  // to the average but does not count as a win.
  const int limit = data.limit;
  data.limit *= 2;
  Course result;
  // The same seed goes to the board and to the player, and the seeds start from 1 in each call, so
  // two plans for a level are compared on the same seeds.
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

// For the table by hand: PLANS="games level level...", and STRATEGY for the file of another strategy.
TEST(DifficultyTest, LevelsTakeAboutAsManyMovesAsWanted) {
  // The first number is how many games to play, the others are levels: by default 24 games on each
  // of levels 30, 45, 77 and 121.
  std::istringstream asked(std::getenv("PLANS") ? std::getenv("PLANS") : "24 24 30 45 77 121");
  const std::string strategy = std::getenv("STRATEGY") ? std::getenv("STRATEGY") : "";
  double sums[3] = {};  // a single level's few games vary too much
  int games = 0, level = 0;
  for (asked >> games; asked >> level;) {
    const config::LevelScriptableData data = ReadLevel(level);
    const Course asItIs = PlayAll(data, games);
    std::vector<Course> results;
    for (int offset : {-5, 0, 3}) {
      // Lives for one turn of this loop, so a plan covers only the games of its own offset. On a
      // level of 30 moves the offsets ask for 25, 30 and 33.
      const Planned planned(PlanFor(level, data, offset, strategy));
      results.push_back(PlayAll(data, games));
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
    for (size_t i = 0; i < 3; ++i) sums[i] += results[i].moves;
  }
  // Only the order is checked, not how near the averages come to the wanted moves: plans for five
  // fewer must take the fewest in sum, and plans for three more the most.
  EXPECT_GT(sums[1], sums[0]);
  EXPECT_GT(sums[2], sums[1]);
}

// Makes up to so many moves and returns the pictures of the board after them, so that two games
// can be compared as text. With `leaveAfter` 5 the game is left and continued after moves 5, 10
// and so on; 0 plays it in one go.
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

// A strategy that says the same of every moment, for who is far behind all the time.
LevelPlan FarBehind(int moves) {
  LevelPlan plan;
  plan.BaseStep = moves;
  plan.ColorCount = 4;
  // The plan wants the whole target done from the first move on, so whoever has not finished yet
  // is behind. There is one value for each move.
  plan.Completness.assign(size_t(moves), 1.0f);
  auto& status = plan.Strategy.NewDynamicProgressStatus.Progress_Status;
  status.step_ranges = {{{0, 2}, 0}};
  status.completion_diff_ranges = {1};
  // The first key is the number of colours and has to match ColorCount. The 0.2 is what
  // WhoOverlooksAStrongPairIsHelpedToUseIt finds in SameColorProbability when no help takes its
  // place.
  plan.Strategy.ColorAdjustConfig.Color_Adjust_New[4][0] = {{{0.2f}}};
  return plan;
}

// Seven by seven cells, the four colours that FarBehind plans for, and a gap for the number of
// moves. 999 red are far out of reach in so few moves, so these games end by their moves and not
// by a win.
constexpr const char* kOpenBoard =
    "moves {}\ntarget red 999\ncolors red green blue yellow\nboard\n"
    ". . . . . . .\n. . . . . . .\n. . . . . . .\n. . . . . . .\n. . . . . . .\n. . . . . . .\n. . . . . . "
    ".\n";

bool HasPiece(board::TiledMap& map, int id) {
  const auto& cells = map.TiledArray();
  return std::any_of(cells.begin(), cells.end(), [&](const auto& tiled) {
    return tiled->IsValidTiled() && tiled->CanMoveBlocker && tiled->CanMoveBlocker->Id() == id;
  });
}

// After how many plain moves one can be made that leaves such a piece.
int ChancesFor(board::ComposeMode mode) {
  int chances = 0;
  for (int seed = 1; seed <= 15; ++seed) {
    BoardGame game(engine::Format(kOpenBoard, 20), seed);
    level::MachinePlayer player(level::PlayerSkill::Careless, seed);
    while (game.Level().IsReady()) {
      const board::MatchTipsData move = player.Choose(game.Level());
      if (!move.Orign) break;
      level::MachinePlayer::Play(game.Level(), move);
      game.Rest();
      const auto moves = board::FindPossibleMoves(game.Map());
      // Adds one for a settled board, however many such moves it offers, so 15 games of 20 moves
      // give at most 300.
      chances += std::any_of(moves.begin(), moves.end(), [&](const auto& each) { return each.Mode == mode; });
    }
  }
  return chances;
}

struct SteeringTest : Player {};

TEST_F(SteeringTest, PlannedDropsMakeSpecialPiecesPossible) {
  using Mode = board::ComposeMode;
  struct Case {
    Mode mode;
    int colorBomb, area, line, square;
  };
  for (const Case& c : {Case{Mode::Comp_SameColor, 1, 0, 0, 0}, Case{Mode::Comp_Area, 0, 1, 0, 0},
                        Case{Mode::Comp_Line, 0, 0, 1, 0}, Case{Mode::Comp_Square, 0, 0, 0, 1}}) {
    LevelPlan plan = FarBehind(20);
    // The lambda ends the life of this first Planned before the plan is changed, so the plain plan
    // and the helped one don't overlap.
    const int asItIs = [&] {
      const Planned planned(plan);
      return ChancesFor(c.mode);
    }();
    // The last four go line, colour bomb, area, square, which is not the order of the fields in
    // Case. One of them is 1 in each case. They must be set before the Planned below takes the
    // plan.
    plan.Strategy.NewDropRuleConfig.New_DropRule[4][0] = {{0},      {1},           {99},     {0},
                                                          {c.line}, {c.colorBomb}, {c.area}, {c.square}};
    const Planned planned(plan);
    const int helped = ChancesFor(c.mode);
    // The rule must bring over a ninth more chances, in whole numbers: 90 without it ask for at
    // least 101 with it, and 0 for at least 1.
    EXPECT_GT(helped, asItIs * 10 / 9) << "mode " << int(c.mode);
  }
}

// In how many of ten games such a piece lies there after so many moves.
int GamesWith(int id, const LevelPlan& plan, int moves) {
  const Planned planned(plan);
  int games = 0;
  for (int seed = 1; seed <= 10; ++seed) {
    BoardGame game(engine::Format(kOpenBoard, plan.BaseStep), seed);
    level::MachinePlayer player(level::PlayerSkill::Careless, seed);
    for (int move = 1; move <= moves; ++move) {
      // Plays without asking whether the level is still ready or a move was found, so callers have
      // to stay within BaseStep, as they do with 1 of 1 and 3 of 9.
      level::MachinePlayer::Play(game.Level(), player.Choose(game.Level()));
      game.Rest();
    }
    games += HasPiece(game.Map(), id);
  }
  return games;
}

// The plan has a single move, so the first is also the last. Without the window up to 3 games in
// 10 may still show the piece by luck; with it at least 8 must.
TEST_F(SteeringTest, TheLastMoveMayBringAColorBomb) {
  LevelPlan plan = FarBehind(1);
  EXPECT_LE(GamesWith(board::BlockerID::multicolor, plan, 1), 3);
  plan.Strategy.Near_Defeat_Window_Config = {true, {{{0, 1}, 1}}, {{{1}}}};
  EXPECT_GE(GamesWith(board::BlockerID::multicolor, plan, 1), 8);
}

// Three times, one after the other.
TEST_F(SteeringTest, WhoStaysFarBehindGetsABomb) {
  LevelPlan plan = FarBehind(9);
  EXPECT_LE(GamesWith(board::BlockerID::package, plan, 3), 3);
  plan.Strategy.ConsecutiveBehindProtectionConfig = {false, true, 1};
  EXPECT_GE(GamesWith(board::BlockerID::package, plan, 3), 8);
}

// What drops in for a colour bomb slides off into the gap on the right, and makes the next match there.
TEST_F(SteeringTest, AMoveComesToAnEndThoughEachMatchBringsTheNext) {
  LevelPlan plan = FarBehind(9);
  auto& config = plan.Strategy.SameColorDropConfig.SameColorDropConfigData;
  config.Switch = true;
  config.Check_Ball_Drop[4][0] = {int(board::SameColorDropConfigType::DropSameColorBlockAuto)};
  config.Check_Ball_Prob[4][0] = {1};
  const Planned planned(plan);
  BoardGame game(PlainLevel("r r b r r\ny b r r -\nb y g b r\ny b y r g\nb y b g r\n"));
  // Rows and columns count from 0 at the top left. The red at (3, 3) changes places with the green
  // on its right, which puts three reds into the last column, in rows 2 to 4, right below the gap.
  game.Swipe(3, 3, board::Direction::Right);
  EXPECT_TRUE(game.Rest()) << game.Picture();
}

// While a strong pair lies there unused, what drops in is easy, and no bomb comes for nothing.
TEST_F(SteeringTest, WhoOverlooksAStrongPairIsHelpedToUseIt) {
  LevelPlan plan = FarBehind(20);
  plan.Strategy.ConsecutiveBehindProtectionConfig = {false, true, 1};
  // Both strategies are on at once, to show that delayed help holds back the protection that would
  // otherwise be due for a player so far behind.
  plan.Strategy.DelayedHelpConfig = {
      .Switch = true, .LineBlock_AreaBlockDetection = true, .Color_Adjust_MAX = 1.7f};
  const Planned planned(plan);
  struct Case {
    int left, right;
    bool isStrong;
  };
  namespace BlockerID = board::BlockerID;
  for (const Case& c : {Case{BlockerID::package, BlockerID::package, true},
                        Case{BlockerID::package, BlockerID::vertical, true},
                        Case{BlockerID::vertical, BlockerID::vertical, false},
                        Case{BlockerID::package, BlockerID::squareid, false}}) {
    BoardGame game(engine::Format(kOpenBoard, 20), 3);
    const board::Tiled::Birth quietly{
        .playRebound = false, .needTarget = false, .isShowDes = false, .needFalling = false};
    game.At(6, 0).UpdateToSpecial(c.left, quietly);
    game.At(6, 1).UpdateToSpecial(c.right, quietly);
    auto& steering = static_cast<level::LevelSteering&>(game.Level().Steering());
    // The moves are only reported, for a cell away from the pair, and none is made on the board.
    // So the pair still lies there unused at all three reports.
    for (int i = 0; i < 3; ++i) steering.OnMoveCounted(game.At(0, 5), nullptr, board::EffectType::None);
    EXPECT_EQ(steering.Memory().DelayedHelps, c.isStrong ? 3 : 0) << c.left << " beside " << c.right;
    EXPECT_EQ(steering.Memory().IsProtectionDue, !c.isStrong);
    EXPECT_EQ(steering.Memory().SameColorProbability, std::vector{c.isStrong ? 1.7f : 0.2f});
  }
}

// Obstacles that clear much say so before they do: it isn't made up for by harder drops.
TEST_F(SteeringTest, LargeEffectsOfObstaclesAreToldBeforehand) {
  // Takes the place of the level's own steering and notes the width of the large effects it is
  // told of, by type. It holds only a reference, so the map must outlive it.
  struct Told final : board::ProgressSteering {
    explicit Told(std::map<board::EffectType, int>& all) : all(all) {}
    void OnMoveCounted(board::Tiled&, board::Tiled*, board::EffectType) override {}
    void OnStruck(board::Tiled&) override {}
    bool UseLastCompletionSwitch() const override { return false; }
    void OnLargeEffect(board::Tiled&, board::EffectType type, board::Direction way, int width) override {
      // Effects other than these two are taken as sweeps and count only with a direction: one told
      // without it leaves no entry.
      const bool isSweep =
          type != board::EffectType::MortarCrush && type != board::EffectType::FlamethrowerExplore;
      if (!isSweep || way != board::Direction::None) all[type] = width;
    }
    void OnBlockerGone() override {}
    void OnColorWanted() override {}
    void OnNewDropRule() override {}
    int PlannedColorBeside(const board::Tiled&) const override { return 0; }
    std::map<board::EffectType, int>& all;
  };
  const auto levels = AllLevels();
  using enum board::EffectType;
  for (const auto& [trial, effect] : {std::pair{"mortar", MortarCrush},
                                      {"vacuum", VacuumCrush},
                                      {"boxing_glove", BoxingGlove},
                                      {"spring_guard", SpringGuardCrush},
                                      {"flamethrower", FlamethrowerExplore}}) {
    std::map<board::EffectType, int> told;
    config::LevelScriptableData data = levels.at(engine::Format("levels/trials/{}.txt", trial));
    data.limit = 99;
    BoardGame game(data, 1);
    game.Level().SetSteering(std::make_unique<Told>(told));
    level::MachinePlayer player;
    while (game.Level().IsReady() && !told.contains(effect)) {
      const board::MatchTipsData move = player.Choose(game.Level());
      if (!move.Orign) break;
      level::MachinePlayer::Play(game.Level(), move);
      game.Rest();
    }
    // A missing entry is created as 0 here, so an effect that was not told fails just like one
    // without a width.
    EXPECT_GE(told[effect], 1) << trial;
    game.Level().SetSteering(nullptr);
  }
}

// A level isn't always hard in the same places, and asks for as much in the end.
TEST_F(SteeringTest, BumpsChangeTheWayNotTheGoal) {
  level::LevelProgressCurveTableAsset.Load(level::LevelProgressCurveTable::Encode(
      engine::Json::Parse(ReadContent("levels/LevelProgressCurveTable0.json"))));
  auto& difficulty = level::LevelDifficultyTopicManager::Instance();
  LevelPlan plan;
  plan.BaseStep = ReadLevel(45).limit;
  const std::vector<float> plain = difficulty.TryGetLevelCompletness(plan, 45);
  // The value tells of the latest curve worked out, so it is read before the bumpy one is made.
  EXPECT_EQ(difficulty.Value("upsanddowns_num"), "0");
  plan.Strategy.InternalDynamicUpsanddownsData = {true, 1, {0.05f, 0.1f}, {2}, {0.2f, 0.8f}};
  const std::vector<float> bumpy = difficulty.TryGetLevelCompletness(plan, 45);
  EXPECT_EQ(difficulty.Value("upsanddowns_num"), "2");
  EXPECT_NE(bumpy, plain);
  EXPECT_EQ(bumpy.size(), plain.size());
  EXPECT_TRUE(std::is_sorted(bumpy.begin(), bumpy.end()));
  EXPECT_EQ(bumpy.back(), 1);
}

// What is told of a level that was lost, and of one that was won.
TEST_F(SteeringTest, ReportsSayHowFarALevelWasFromItsPlan) {
  LevelPlan plan = FarBehind(3);
  // Three moves are allowed but only two wanted, so that the two results below come out
  // differently.
  plan.OffsetStep = -1;
  const Planned planned(plan);
  BoardGame game(engine::Format(kOpenBoard, 3), 3);
  auto& difficulty = level::LevelDifficultyTopicManager::Instance();
  EXPECT_EQ(difficulty.Value("lv_progress_curve"), "");
  PlayOn(game, 1);
  EXPECT_EQ(difficulty.Value("lv_progress_curve").back(), '|');
  PlayOn(game, 1);
  const std::string curve = difficulty.Value("lv_progress_curve");
  EXPECT_EQ(std::count(curve.begin(), curve.end(), '|'), 1) << curve;
  EXPECT_TRUE(curve.starts_with("-")) << curve;
  difficulty.OnGameComplete();
  // Two moves were made. Against the limit that is 2 - 3 = -1, against the wanted number 2 - (3 -
  // 1) = 0.
  EXPECT_EQ(difficulty.Value("result_step"), "-1") << "a move was left";
  EXPECT_EQ(difficulty.Value("result_expected_step_adj"), "0") << "two were made, and wanted";
  EXPECT_EQ(difficulty.Value("enrichment_strategy"), "0|0|0|0|0|0");
  PlayOn(game, 1);
  core::EventDispatcher::Notify(board::event::OnShowAddFive);
  EXPECT_EQ(difficulty.Value("result_step"), "-999") << "nobody knows how this level usually goes";
  EXPECT_TRUE(difficulty.Value("fail_reason").starts_with("0|")) << difficulty.Value("fail_reason");
}

// As often as the strategy allows, until a level is won.
TEST_F(SteeringTest, AStrategyChoosesWhereBoostersCome) {
  using enum boosters::PlanType;
  LevelPlan plan = FarBehind(9);
  plan.MacroAndMicroStep = 3;
  // The step of 3 lies outside -9 to 2 and inside 3 to 9, so the second entry holds. Its last
  // number allows two helpings, hence PlanA twice and then PlanC.
  plan.Strategy.PrepositiveEffectDatas = {true, {{{-9, 2}, {4}, {1}, 9}, {{3, 9}, {1}, {1}, 2}}};
  const Planned planned(plan);
  BoardGame game(engine::Format(kOpenBoard, 9));
  auto& difficulty = level::LevelDifficultyTopicManager::Instance();
  // Asking counts: a call uses up one of the two, so the third gets another answer. OnGameComplete
  // starts the count anew.
  for (auto expected : {PlanA, PlanA, PlanC}) EXPECT_EQ(difficulty.GetCurLevelPlanType(), expected);
  difficulty.OnGameComplete();
  EXPECT_EQ(difficulty.GetCurLevelPlanType(), PlanA);
}

// With the content that players get.
struct DifficultyGameTest : WholeGame {};
TEST_F(DifficultyGameTest, APlayersLevelHasAPlanWithItsCurve) {
  config::GameTable::AsyncLoadLevelFuuuCurveTable(45).Start();
  ASSERT_TRUE(Comes([] { return !level::LevelProgressCurveTableAsset.IsEmpty(); }));
  ASSERT_TRUE(level::LevelManager::Instance().StartLevel(45));
  // A null here means that the level runs under some other steering, without this plan.
  const auto* steering = dynamic_cast<level::LevelSteering*>(&level::LevelManager::Instance().Steering());
  ASSERT_TRUE(steering);
  const LevelPlan& plan = steering->Plan();
  EXPECT_EQ(int(plan.Completness.size()), plan.ExceptStep());
  EXPECT_TRUE(plan.Strategy.ColorAdjustConfig.Color_Adjust_New.contains(plan.ColorCount));
}

}  // namespace
}  // namespace tests
