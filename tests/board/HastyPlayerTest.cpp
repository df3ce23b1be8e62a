// Somebody who swipes and taps all the time, whatever the board is doing. Each level comes to its end all the same,
// and whenever the board rests nothing on it is out of place.
#include <cstdlib>
#include <random>

#include "board/falling/FallingManager.h"
#include "board/moves/FSM.h"
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"
#include "support/Workers.h"

namespace tests {
namespace {

using board::Direction;

class HastyPlayer {
 public:
  HastyPlayer(BoardGame& game, unsigned seed) : m_game(game), m_random(seed) {}

  // The first fault that there was; empty: none.
  std::string Play() {
    level::LevelManager& level = m_game.Level();
    bool rested = true;
    for (int movesLeft = -1, since = 0; !level.IsOver(); ++since) {
      m_game.Step();
      const bool rests = IsAtRest();
      if (rests && !std::exchange(rested, rests)) {
        if (std::string faults = m_game.Faults(); !faults.empty()) return faults;
      }
      rested = rests;
      if (std::exchange(movesLeft, level.CurrentLevelLimit()) != level.CurrentLevelLimit()) since = 0;
      if (since > kHangs) return "it doesn't go on\n";
      if (since > kFindsNothing) {
        ShowMove();
      } else if (Draw(7) == 0) {
        Touch();
      }
    }
    m_game.Rest();
    return m_game.Faults();
  }

 private:
  static constexpr int kFindsNothing = 6000, kHangs = 20000;  // steps without a move

  int Draw(int count) { return int(m_random() % unsigned(count)); }

  bool IsAtRest() const {
    const level::LevelManager& level = m_game.Level();
    return board::FSM::Instance().IsFinished() && board::FallingManager::Instance().IsStopFalling() &&
           !level.IsShuffing && !level.InMapChanging && level.State == board::CurLevelState::None &&
           level.GameState() != board::LevelPlayState::enBoostBorn;
  }

  void ShowMove() {
    if (!m_game.Level().IsReady()) return;
    const board::MatchTipsData move = level::MachinePlayer().Choose(m_game.Level());
    if (move.Orign) level::MachinePlayer::Play(m_game.Level(), move);
  }

  void Touch() {
    const int row = Draw(m_game.Map().BoardBottomRow() + 1), col = Draw(m_game.Map().BoardRightCol() + 1);
    if (Draw(4) == 0) {
      m_game.Level().OnDoubleClick(row, col);
    } else {
      m_game.Level().OnBeginDrag(row, col, Direction(1 + Draw(4)));
    }
  }

  BoardGame& m_game;
  std::mt19937 m_random;
};

TEST(HastyPlayerTest, LeavesNoFaultInAnyLevel) {
  // For a long run by hand: SEEDS=20, and LEVEL=350 for one alone.
  const char *more = std::getenv("SEEDS"), *only = std::getenv("LEVEL");
  struct Game {
    int level, seed;
    char fault[200] = {};
  };
  std::vector<Game> games;
  for (int level = 1; HasLevel(level); ++level) {
    if (only && level != std::atoi(only)) continue;
    for (int seed = 1; seed <= (more ? std::atoi(more) : 1); ++seed) games.push_back({level, seed});
  }
  const auto play = [&](size_t i) {
    Game game = games[i];
    BoardGame board(ReadLevel(game.level), game.seed);
    const std::string fault = HastyPlayer(board, unsigned(1000 * game.level + game.seed)).Play();
    fault.copy(game.fault, sizeof game.fault - 1);
    return game;
  };
  size_t played = 0;
  ShareOut<Game>(games.size(), play, [&](const Game& game) {
    ++played;
    EXPECT_STREQ(game.fault, "") << "level " << game.level << ", seed " << game.seed;
  });
  EXPECT_EQ(played, games.size());
}

}  // namespace
}  // namespace tests
