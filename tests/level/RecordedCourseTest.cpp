// A level that comes with a course: what drops in is that of the course, as long as the player follows it. tools/courses
// runs this to record those of the first levels anew.
#include <array>
#include <cmath>
#include <fstream>

#include "board/map/BoardEvents.h"
#include "board/moves/MatchTipsManager.h"
#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"
#include "level/replay/OperateDataManager.h"
#include "pack/Lessons.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/Player.h"
#include "support/vary/MakeLevels.h"
#include "support/vary/Varier.h"

namespace tests {
namespace {

using board::Direction;

// Records what dropped in and what kites flew to during a game, then plays it back under other
// seeds, where the boards must come out the same. Small boards show when a course holds and when
// the seed decides again. Then a simulated newcomer plays the first levels by the guide and the
// hints, and the course stored for each must lead to a good win. With COURSES set, that last test
// first searches the seeds for the best course and writes it to its file.
const std::string kPlayedBoard = PlainLevel("g b r y g\nr r g r b\ny b y b g\nb g b y b\n");

std::string CourseOf(const level::RecordedCourse& course) {
  return R"({"datas": [)" + engine::ToJson(course).Dump() + "]}";
}

std::string PlayedBy(int seed, int row, int col, Direction way) {
  BoardGame game(kPlayedBoard, seed);
  game.Swipe(row, col, way);
  return game.Picture();
}

// One move, as it went with that seed.
std::string PlayedCourse() {
  // The seed has to be the one behind asRecorded, or the two pictures couldn't agree.
  BoardGame game(kPlayedBoard, 7);
  level::OperateDataManager::StartRecording();
  // A refused swipe must leave no step behind, as the replay makes just the second swipe and still
  // has to be on course.
  game.Swipe(3, 0, Direction::Right);  // comes to nothing
  game.Swipe(0, 2, Direction::Down);
  return CourseOf(*level::OperateDataManager::Recorded());
}

TEST(RecordedCourseTest, DecidesWhatDropsInWhileThePlayerFollows) {
  // This has to come before a course is put in place, while the seeds still decide.
  EXPECT_NE(PlayedBy(1, 0, 2, Direction::Down), PlayedBy(2, 0, 2, Direction::Down))
      << "without one the seed decides";
  const std::string asRecorded = PlayedBy(7, 0, 2, Direction::Down);
  engine::Content::AddBuiltIn("levels/seed_", PlayedCourse());
  EXPECT_EQ(PlayedBy(1, 0, 2, Direction::Down), asRecorded);
  EXPECT_EQ(PlayedBy(1, 0, 2, Direction::Down), PlayedBy(2, 1, 2, Direction::Up)) << "the same two pieces";
  // Off the course the drops depend on the seed again, so 1 and 2 differ.
  EXPECT_NE(PlayedBy(1, 2, 2, Direction::Down), PlayedBy(2, 2, 2, Direction::Down)) << "another move";
}

TEST(RecordedCourseTest, EachKiteOfAMoveHasATargetOfItsOwn) {
  const std::string board =
      "target 2 9\n" + PlainLevel("g b r y g\nS y H b S\ny b y b g\nb g . y b\n1 1 1 1 1\n");
  // What the first one flies to may be gone before it arrives: it has to look for something else.
  const auto play = [&](int seed, std::optional<int> gone) {
    BoardGame game(board, seed);
    level::OperateDataManager::StartRecording();
    game.Level().OnDoubleClick(game.Map().BoardTopRow() + 1, game.Map().BoardLeftCol() + 2);
    // The kites must be on their way by now but not yet there; a target removed later would make
    // none of them look again.
    game.Step(40);
    board::Blocker* target = gone ? game.Map().GetTiledByGUID(*gone)->MatchBlocker() : nullptr;
    if (target) target->ImediateDestroyWithoutTriggerFalling(false, false, true);
    game.Rest();
    return std::pair(game.Picture(), *level::OperateDataManager::Recorded());
  };
  const auto useCourse = [](const std::string& course) {
    engine::Content::AddBuiltIn("levels/seed_", course);
  };
  // An empty list leaves everything to the seed, so the recordings start from chance.
  useCourse(R"({"datas": []})");
  const auto [played, course] = play(7, {});
  const std::vector<int> targets = course.m_TotalStep.back().m_TargetTiledGuid;
  ASSERT_EQ(targets.size(), 2u) << played;
  const auto [otherwise, other] = play(7, targets.front());
  // Two kites and three targets: the third replaces the one that was removed.
  ASSERT_EQ(other.m_TotalStep.back().m_TargetTiledGuid.size(), 3u) << otherwise;
  for (int seed : {1, 2, 3}) {
    useCourse(CourseOf(course));
    EXPECT_EQ(play(seed, {}).first, played);
    useCourse(CourseOf(other));
    EXPECT_EQ(play(seed, targets.front()).first, otherwise);
  }
}

// Four have only a card: a belt, cakes, lanterns and monsters speak for themselves.
TEST(LessonTest, TheHandShowsAMoveInAllOthers) {
  LoadTables({"BlockTable", "ObstacleInfoTable"});
  std::vector<int> without;
  for (const DrawnLevel& level : ReadPath()) {
    // Fewer than two steps means that there is the card and no move to show.
    if (IsLesson(level) && pack::StepsOfLesson(level.number, ReadLevel(level.number)).size() < 2)
      without.push_back(level.number);
  }
  EXPECT_EQ(without, (std::vector{37, 40, 59, 101}));
}

// ---------------------------------------------------------------- the first levels

constexpr int kLevels = 10, kLeastMovesLeft = 2;
constexpr size_t kLeastMoves = 6;  // sooner won, it was no game

struct Step {
  int row, col;
  Direction way;  // None: a tap
};

// Does what the guide shows, then what a hint would.
class Newcomer {
 public:
  Newcomer(int number, const config::LevelScriptableData& data) {
    LoadTables({"ObstacleInfoTable"});
    engine::Json guide = engine::Json::Parse(ReadContent("levels/NewbieGuideTable.json"));
    // A lesson brings steps of its own, which take the place of the whole guide table.
    if (data.Lesson > 0) guide = engine::Json(pack::StepsOfLesson(number, data));
    for (const engine::Json& step : guide.Items()) {
      // The table holds the steps of many levels, and those without a start show no move.
      if (step["level"].AsInt() != number || !step.Find("startPos")) continue;
      const int row = step["startPos"]["x"].AsInt(), col = step["startPos"]["y"].AsInt();
      Direction way = Direction::None;
      if (step.Find("endPos")) {
        // Here x is the row and y the column. From 2, 3 to 3, 3 gives down = 1 and so Down; a step
        // without an end stays a tap.
        const int down = step["endPos"]["x"].AsInt() - row, right = step["endPos"]["y"].AsInt() - col;
        way = down > 0    ? Direction::Down
              : down < 0  ? Direction::Up
              : right > 0 ? Direction::Right
                          : Direction::Left;
      }
      m_shown.push_back({row, col, way});
    }
  }
  std::optional<Step> Choose(BoardGame& game, size_t moves) const {
    // The number of moves made so far picks the step shown; past the last one, the hints take
    // over.
    if (moves < m_shown.size()) return m_shown[moves];
    const std::vector<board::MatchTipsData> all = board::FindPossibleMoves(game.Map()),
                                            hints = board::WorthHinting(all);
    const auto special =
        std::ranges::find(all, board::ComposeMode::SingleSpecial, &board::MatchTipsData::Mode);
    // The modes are ordered, and from this one on they are plain matches. A special piece on the
    // board is then tapped instead, also when there is no hint.
    const bool isPlain = hints.empty() || hints.front().Mode >= board::ComposeMode::NormalThreeMatchTarget;
    if (isPlain && special != all.end())
      return Step{special->Orign->Row(), special->Orign->Col(), Direction::None};
    // Nothing to tap and nothing to swipe, which ends the game in PlayAsShown.
    if (hints.empty()) return {};
    return Step{hints.front().Orign->Row(), hints.front().Orign->Col(), hints.front().TargetDirection};
  }

 private:
  std::vector<Step> m_shown;
};

void Make(BoardGame& game, const Step& step) {
  step.way == Direction::None ? game.Level().OnDoubleClick(step.row, step.col)
                              : game.Level().OnBeginDrag(step.row, step.col, step.way);
  // The board has to be at rest before its picture is taken or the next move chosen.
  game.Rest();
}

struct PlayedGame {
  std::vector<std::string> boards;  // after each move
  std::vector<int> pairs;           // of special pieces that have met in it
  int movesLeft = -1;               // -1: not won
  level::RecordedCourse course;
};

PlayedGame PlayAsShown(int number, int seed) {
  struct Pairs {
    Pairs() {
      core::EventDispatcher::AddListener(board::event::SpecialPairSetOff, engine::On<&Pairs::Count>(this));
    }
    ~Pairs() {
      core::EventDispatcher::RemoveListener(board::event::SpecialPairSetOff, engine::On<&Pairs::Count>(this));
    }
    void Count(int) { ++count; }
    int count = 0;
  } pairs;
  const config::LevelScriptableData data = ReadLevel(number);
  const Newcomer newcomer(number, data);
  BoardGame game(data, seed);
  // Recording starts before the first move, so step i of the course belongs to board i.
  level::OperateDataManager::StartRecording();
  PlayedGame played;
  while (game.Level().IsReady() && int(played.boards.size()) < data.limit) {
    const std::optional<Step> step = newcomer.Choose(game, played.boards.size());
    if (!step) break;
    // Read before the move: if the count is the same afterwards and the level isn't won, the move
    // was refused, and trying it again could go on forever.
    const int left = game.Level().CurrentLevelLimit();
    Make(game, *step);
    if (game.Level().State != board::CurLevelState::Win && game.Level().CurrentLevelLimit() == left)
      break;  // refused
    const bool isWon = game.Level().State == board::CurLevelState::Win;
    played.boards.push_back(isWon ? "won" : game.Picture());  // the bonus after it is left to chance
    // Taken and set back to 0 after each move, so the pairs stay in step with the boards.
    played.pairs.push_back(std::exchange(pairs.count, 0));
    // A limit of 20 and a win on the 12th move leave 8.
    if (isWon) played.movesLeft = data.limit - int(played.boards.size());
  }
  played.course = *level::OperateDataManager::Recorded();
  return played;
}

// The sooner the better, as the player may take another way at any move.
double ValueOf(const PlayedGame& game) {
  // A game that wasn't won has -1 moves left and so is worth 0 as well.
  if (game.movesLeft < kLeastMovesLeft || game.boards.size() < kLeastMoves) return 0;
  double value = 0;
  for (size_t i = 0; i < std::min(game.boards.size(), game.course.m_TotalStep.size()); ++i) {
    int dropped = 0;
    for (const auto& [entry, ids] : game.course.m_TotalStep[i].m_StepColData) dropped += int(ids.size());
    // Each move weighs three quarters of the one before. With 12 pieces dropped and one pair the
    // first gives 12 - 3 + 8 = 17; with 40 and no pair the second gives 0.75 * (30 - 3) = 20.25.
    // Three pieces, the least a match brings, add nothing.
    value += std::pow(0.75, double(i)) * (std::min(dropped, 30) - 3 + 8 * game.pairs[i]);
  }
  return value;
}

std::string FileOfCourse(int number) { return engine::Format("levels/seed_{:06}.json", number); }

struct FirstCoursesTest : testing::TestWithParam<int> {
  // The courses are put into shared content and would otherwise steer the games of the next test.
  ~FirstCoursesTest() override { engine::Content::Reset(); }
};
// The end of the range is left out, so this runs levels 1 to 10.
INSTANTIATE_TEST_SUITE_P(Levels, FirstCoursesTest, testing::Range(1, kLevels + 1));

TEST_P(FirstCoursesTest, WhoDoesAsShownSeesMuchAndWins) {
  const int number = GetParam();
  // The variable holds how many seeds to try. Text that is no number counts as 0, and then the
  // search ends with no course and fails.
  if (const char* games = std::getenv("COURSES")) {
    std::string best;
    double most = 0;
    for (int seed = 1; seed <= std::atoi(games); ++seed) {
      // The seed before may have left its course in place, and this game has to be a fresh one.
      engine::Content::AddBuiltIn("levels/seed_", R"({"datas": []})");
      const PlayedGame played = PlayAsShown(number, seed);
      const double value = ValueOf(played);
      // Checked before the replays, which cost up to four more games. As most starts at 0, a game
      // worth nothing is not kept.
      if (value <= most) continue;
      const std::string course = CourseOf(played.course);
      engine::Content::AddBuiltIn("levels/seed_", course);
      if (!std::ranges::all_of(std::array{1, 2, 3, 4},
                               [&](int other) { return PlayAsShown(number, other).boards == played.boards; }))
        continue;  // chance has a say in it
      most = value, best = course;
      std::printf("level %d, seed %d: %.1f, %d moves left\n", number, seed, value, played.movesLeft);
    }
    ASSERT_FALSE(best.empty());
    std::ofstream(SourceFolder() / "content" / FileOfCourse(number)) << best << "\n";
  }
  const std::string course = ReadContent(FileOfCourse(number));
  engine::Content::AddBuiltIn("levels/seed_", course);
  PlayedGame one = PlayAsShown(number, 1);
  // Seeds 1 and 2 agree on every board, so nothing up to the win is left to chance.
  EXPECT_EQ(one.boards, PlayAsShown(number, 2).boards);
  EXPECT_GE(one.movesLeft, kLeastMovesLeft);
  // The drops are now counted from the stored course, while the boards and pairs are those of the
  // replay.
  engine::FromJson(engine::Json::Parse(course)["datas"].Items().front(), one.course);
  // The weights add up to less than 4, so ten pieces a move without any pair stay below (10 - 3) *
  // 4 = 28.
  EXPECT_GT(ValueOf(one), 30) << "a few matches, and nothing more";
}

}  // namespace
}  // namespace tests
