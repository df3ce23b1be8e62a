// Whole games, played by the machine: every level comes to an end, and the board is sound whenever it rests.
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

TEST(MachineGamesTest, FinishesEveryLevel) {
  const char* more = std::getenv("SEEDS");  // for a long run by hand
  const int seeds = more ? std::stoi(more) : 3;
  for (int number = 1; number <= 40; ++number) {
    const config::LevelScriptableData data = ReadLevel(number);
    for (int seed = 1; seed <= seeds; ++seed) {
      SCOPED_TRACE(testing::Message() << "level " << number << ", seed " << seed);
      BoardGame game(data, seed);
      level::LevelManager& level = game.Level();
      while (level.IsReady()) {
        const std::string before = game.Picture();
        const board::MatchTipsData move = level::MachinePlayer::Choose(level);
        ASSERT_NE(move.Orign, nullptr) << before;
        level::MachinePlayer::Play(level, move);
        const bool rests = game.Rest();
        ASSERT_TRUE(rests && game.Faults().empty())
            << before << "move at " << move.Orign->Row() - game.Map().BoardTopRow() << ", "
            << move.Orign->Col() - game.Map().BoardLeftCol() << " to " << int(move.TargetDirection) << "\n"
            << game.Picture() << game.Faults() << (rests ? "" : "and never rests");
      }
      EXPECT_TRUE(level.IsOver());
    }
  }
}

}  // namespace
}  // namespace tests
