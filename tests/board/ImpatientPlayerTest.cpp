// A player who doesn't wait: swipes and taps while pieces are still swapped, fall and burst.
#include <cstdlib>
#include <random>

#include "board/falling/FallingManager.h"
#include "board/moves/FSM.h"
#include "engine/base/Format.h"
#include "support/Obstacles.h"
#include "support/Workers.h"

namespace tests {
namespace {

using board::CurLevelState;
using board::Direction;

// The second swipe finds nothing. When it has swapped back, the first one's pieces have long come to rest,
// and only what it left there completes the target.
TEST(ImpatientPlayerTest, ASwapBackDoesNotSwallowTheEndOfTheMove) {
  BoardGame game(
      "moves 9\ntarget red 3\ncolors red green blue yellow\nboard\n"
      "g b g b y\nr y g g y\nr g y r r\nb g y r y\n");
  const int top = game.Map().BoardTopRow(), left = game.Map().BoardLeftCol();
  game.Level().OnBeginDrag(top + 2, left + 1, Direction::Right);
  game.Step(34);
  game.Level().OnBeginDrag(top + 3, left + 2, Direction::Up);
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Level().State, CurLevelState::Win) << game.Picture();
}

// Another red piece is on its way to join the three: the swap stands all the same.
TEST(ImpatientPlayerTest, ASwapIsNotTakenBackBecauseOfAPieceThatFalls) {
  BoardGame game(PlainLevel("g b y b\ny g b y\nb y r g\ng b g b\ny g y g\nr r b r\n"));
  for (int row : {3, 4})
    game.At(row, 2).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
  game.Level().OnBeginDrag(game.Map().BoardTopRow() + 5, game.Map().BoardLeftCol() + 3, Direction::Left);
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 8) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// The first swipe opens what stands in the middle. It throws while the second one, which finds nothing, swaps back
// below; then the piece under one of those goes.
TEST(ImpatientPlayerTest, NothingIsThrownIntoASwap) {
  for (const auto& [id, hits] :
       {std::pair<int, int>(board::BlockerID::candy_jar_c_id, 3), {board::BlockerID::bread_machine_id, 4}}) {
    for (int seed = 1; seed <= 8; ++seed) {
      SCOPED_TRACE(testing::Message() << id << ", seed " << seed);
      BoardGame game(
          PlainLevel("r r b r y\ny {" + std::to_string(id) + "} . b g\ng . . y b\nb y g b y\ny b y g g"),
          seed);
      for (int i = 1; i < hits; ++i) Hit(game.At(1, 1));
      const int top = game.Map().BoardTopRow(), left = game.Map().BoardLeftCol();
      game.Level().OnBeginDrag(top, left + 3, Direction::Left);
      game.Step(9);
      game.Level().OnBeginDrag(top + 3, left + 3, Direction::Right);
      game.Step(20);
      for (int col : {3, 4}) {
        board::Blocker* below = game.At(4, col).CanMoveBlocker;
        if (below && !below->Marked) below->ImediateDestroyWithoutTriggerFalling(false, false, true);
      }
      EXPECT_TRUE(game.Rest());
      EXPECT_EQ(game.Faults(), "") << game.Picture();
    }
  }
}

// One piece of a swap vanishes on its way, and the other one matches: the move counts, and both cells are free again.
TEST(ImpatientPlayerTest, ASwapStandsThoughOneOfItsPiecesIsGone) {
  BoardGame game(PlainLevel("g b y g b\nr r y r g\nb y g b y\ny g b y g"));
  game.Level().OnBeginDrag(game.Map().BoardTopRow() + 1, game.Map().BoardLeftCol() + 2, Direction::Right);
  game.Step(4);
  game.At(1, 3).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
  game.Rest();
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 8);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

TEST(ImpatientPlayerTest, NothingIsSwipedWhereSomethingWillLand) {
  BoardGame game(PlainLevel("g b y g b\nr r y r g\nb y g b y\ny g b y g"));
  game.Level().Reserve(game.At(0, 3));
  game.At(0, 3).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
  game.Rest();
  const board::Blocker* piece = game.At(0, 4).CanMoveBlocker;
  game.Level().OnBeginDrag(game.Map().BoardTopRow(), game.Map().BoardLeftCol() + 4, Direction::Left);
  game.Step(2);
  EXPECT_EQ(game.At(0, 4).CanMoveBlocker, piece) << game.Picture();
}

TEST(ImpatientPlayerTest, WaitsForTheBelts) {
  BoardGame game(
      "moves 9\ntarget red 99\ncolors red green blue yellow\nboard\n"
      "g b r y g b\nr r g r b y\ny b y b g b\nb y g y b y\n. . . . . .\n. . . r . .\n. r r g r .\n\n"
      "belts\n. . . . . .\n. . . . . .\n. . . . . .\n. . . . . .\n> > > > > >\n");
  const int top = game.Map().BoardTopRow(), left = game.Map().BoardLeftCol();
  game.Level().OnBeginDrag(top, left + 2, Direction::Down);
  game.Step(20);
  ASSERT_FALSE(board::FSM::Instance().IsFinished());
  game.Level().OnBeginDrag(top + 5, left + 3, Direction::Down);
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 8) << "the belts have carried on once";
}

// --- whole games ---

// The first of three equal pieces in a row, or of four in a square, that nobody has noticed; null when there
// are none.
const board::Tiled* FindMatch(const board::TiledMap& map) {
  auto colorOf = [](const board::Tiled* tiled) {
    const board::Blocker* piece = tiled ? tiled->CanMoveBlocker : nullptr;
    const bool isOpen = piece && tiled->MatchBlocker() == piece && piece->ActiveMatch();
    return isOpen && board::IsBaseBlock(piece->Color()) ? piece->Color() : 0;
  };
  for (const auto& tiled : map.TiledArray()) {
    const int color = colorOf(tiled.get());
    for (Direction way : {Direction::Right, Direction::Down}) {
      const board::Tiled* next = tiled->Neighbor(way);
      if (color > 0 && colorOf(next) == color && colorOf(next->Neighbor(way)) == color) return tiled.get();
    }
    const bool isSquare = color > 0 && colorOf(tiled->Neighbor(Direction::Right)) == color &&
                          colorOf(tiled->Neighbor(Direction::Down)) == color &&
                          colorOf(tiled->Neighbor(Direction::RightDown)) == color;
    if (isSquare) return tiled.get();
  }
  return nullptr;
}

// Something every few steps, at any place: most of it comes to nothing.
class Fidgeter {
 public:
  Fidgeter(BoardGame& game, unsigned seed) : m_game(game), m_random(seed) {}

  // False when the game hangs, or rests although there is something to match.
  bool Play() {
    level::LevelManager& level = m_game.Level();
    for (int steps = 0, quiet = 0; !level.IsOver(); ++steps) {
      if (steps > kLongestGame || quiet > kLongestPause) return false;
      if (IsAtRest() && FindMatch(m_game.Map())) return false;
      const int before = level.CurrentLevelLimit();
      if (level.IsReady()) Touch();
      const int wait = Draw(m_isHasty ? 12 : 70);
      m_game.Step(1 + wait);
      quiet = level.CurrentLevelLimit() != before || level.IsReady() ? 0 : quiet + 1 + wait;
      if (Draw(20) == 0) m_isHasty = !m_isHasty;
    }
    return true;
  }

 private:
  static constexpr int kLongestGame = 400000, kLongestPause = 6000;  // steps

  bool IsAtRest() const {
    const board::FallingManager& falling = board::FallingManager::Instance();
    return m_game.Level().IsReady() && board::FSM::Instance().IsFinished() && falling.IsStopFalling() &&
           falling.DelayCount() == 0;
  }

  int Draw(int count) { return int(m_random() % unsigned(count)); }

  void Touch() {
    level::LevelManager& level = m_game.Level();
    const board::TiledMap& map = m_game.Map();
    const int row = map.BoardTopRow() + Draw(map.BoardBottomRow() - map.BoardTopRow() + 1),
              col = map.BoardLeftCol() + Draw(map.BoardRightCol() - map.BoardLeftCol() + 1);
    const board::Tiled* tiled = map.GetTiled(row, col);
    if (tiled->CanMoveBlocker && tiled->CanMoveBlocker->IsNoColor() && Draw(2) == 0) {
      level.OnDoubleClick(row, col);
    } else {
      level.OnBeginDrag(row, col, Direction(1 + Draw(4)));
    }
  }

  BoardGame& m_game;
  std::mt19937 m_random;
  bool m_isHasty = true;
};

TEST(ImpatientPlayerTest, ComesToTheEndOfEveryLevel) {
  // For a long run by hand: SEEDS=20, or SEEDS=21-40 beside it; LEVEL=mint for one alone.
  const char *more = std::getenv("SEEDS"), *only = std::getenv("LEVEL");
  const std::string range = more ? more : "1";
  const size_t dash = range.find('-');
  const int first = dash == range.npos ? 1 : std::stoi(range), last = std::stoi(range.substr(dash + 1));
  for (const auto& [name, data] : AllLevels()) {
    if (only && name.find(only) == name.npos) continue;
    for (int seed = first; seed <= last; ++seed) {
      SCOPED_TRACE(testing::Message() << name << ", seed " << seed);
      BoardGame game(data, seed);
      ASSERT_TRUE(Fidgeter(game, unsigned(seed)).Play()) << game.Picture() << game.Faults();
      EXPECT_EQ(game.Faults(), "") << game.Picture();
    }
  }
}

// Whoever keeps a piece for too long holds another one, as their objects are used again, or finds nothing where each
// piece is a new object: the same touches then lead to another board.
TEST(ImpatientPlayerTest, IsTheSameGameWhoseverObjectAPieceWas) {
  using Reuse = board::BlockerManager::Reuse;
  const char* more = std::getenv("SEEDS");  // for a long run by hand
  struct Game {
    int level, seed;
    bool isSame = false;
  };
  std::vector<Game> games;
  for (int level = 1; HasLevel(level); ++level) {
    for (int seed = 1; seed <= (more ? std::atoi(more) : 1); ++seed) games.push_back({level, seed});
  }
  const auto endOf = [](const Game& each, Reuse reuse) {
    BoardGame game(ReadLevel(each.level), each.seed, {.reuse = reuse});
    Fidgeter(game, unsigned(each.seed)).Play();
    return engine::Format("{}{} moves left; {}", game.Picture(), game.Level().CurrentLevelLimit(),
                          game.Map().GetTargetDataStr());
  };
  const auto play = [&](size_t i) {
    Game game = games[i];
    const std::string end = endOf(game, Reuse::Never);
    game.isSame = endOf(game, Reuse::AfterRest) == end && endOf(game, Reuse::AtOnce) == end;
    return game;
  };
  size_t played = 0;
  ShareOut<Game>(games.size(), play, [&](const Game& game) {
    ++played;
    EXPECT_TRUE(game.isSame) << "level " << game.level << ", seed " << game.seed;
  });
  EXPECT_EQ(played, games.size());
}

}  // namespace
}  // namespace tests
