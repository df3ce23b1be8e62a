// Whole games, played by the machine: every level comes to an end, and the board is sound whenever it rests.
#include "board/map/BoardRecord.h"
#include "board/moves/FSM.h"
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

int Seeds() {
  const char* more = std::getenv("SEEDS");  // for a long run by hand
  return more ? std::stoi(more) : 3;
}

// One move; what is wrong afterwards.
testing::AssertionResult PlayOn(BoardGame& game) {
  const std::string before = game.Picture();
  const int movesBefore = game.Level().CurrentLevelLimit();
  const board::MatchTipsData move = level::MachinePlayer().Choose(game.Level());
  if (!move.Orign) return testing::AssertionFailure() << "no move\n" << before;
  level::MachinePlayer::Play(game.Level(), move);
  const bool rests = game.Rest();
  const bool isRefused = game.Level().CurrentLevelLimit() == movesBefore && game.Level().IsReady();
  if (rests && !isRefused && game.Faults().empty()) return testing::AssertionSuccess();
  return testing::AssertionFailure() << before << "move at " << move.Orign->Row() - game.Map().BoardTopRow()
                                     << ", " << move.Orign->Col() - game.Map().BoardLeftCol() << " to "
                                     << int(move.TargetDirection) << "\n"
                                     << game.Picture() << game.Faults() << (isRefused ? "and is refused" : "")
                                     << (rests ? "" : "and never rests");
}

void PlayToTheEnd(const config::LevelScriptableData& data) {
  for (int seed = 1; seed <= Seeds(); ++seed) {
    SCOPED_TRACE(testing::Message() << "seed " << seed);
    BoardGame game(data, seed);
    while (game.Level().IsReady()) ASSERT_TRUE(PlayOn(game));
    EXPECT_TRUE(game.Level().IsOver());
  }
}

TEST(MachineGamesTest, FinishesEveryLevel) {
  const char* only = std::getenv("LEVEL");  // by hand: one alone
  for (const auto& [name, data] : AllLevels()) {
    if (only && name.find(only) == name.npos) continue;
    SCOPED_TRACE(name);
    PlayToTheEnd(data);
  }
}

// Which one, and on which of the cells that take it, goes by the number.
void UseBooster(BoardGame& game, int number) {
  using Type = board::FSBoostData::BoostCrushType;
  constexpr Type kTypes[] = {Type::enHammerMallet, Type::enCrossLine, Type::enTNT, Type::enWinnower};
  std::vector<board::Tiled*> cells;
  for (const auto& tiled : game.Map().TiledArray()) {
    if (tiled->IsValidTiled() && tiled->CheckCanUseBoost()) cells.push_back(tiled.get());
  }
  if (cells.empty()) return;
  const Type type = kTypes[number % 4];
  board::Tiled* aimedAt = type == Type::enWinnower ? nullptr : cells[size_t(number) * 7919 % cells.size()];
  EXPECT_TRUE(board::FSM::Instance().BoostStart({.crushType = type, .CurTiled = aimedAt}));
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Faults(), "");
}

// What a level wants can be had there: nothing that counts gets lost on the way, or stays out of reach. Every other
// game is played with boosters.
TEST(MachineGamesTest, WinsEveryLevelWithEnoughMoves) {
  constexpr int kEnough = 400, kBoosters = 30;
  const char* only = std::getenv("LEVEL");
  for (auto& [name, data] : AllLevels()) {
    if (only && name.find(only) == name.npos) continue;
    data.limit = kEnough;
    for (int seed = 1; seed < Seeds(); ++seed) {
      SCOPED_TRACE(testing::Message() << name << ", seed " << seed);
      BoardGame game(data, seed);
      for (int move = 1; game.Level().IsReady(); ++move) {
        ASSERT_TRUE(PlayOn(game));
        if (seed % 2 == 0 && move <= kBoosters && game.Level().IsReady())
          UseBooster(game, seed / 2 * 13 + move);
      }
      EXPECT_EQ(game.Level().State, board::CurLevelState::Win) << game.Picture();
    }
  }
}

// In the midst of a game the board is put away and taken out again.
TEST(MachineGamesTest, GoesOnWhereEveryLevelWasLeft) {
  int seed = 0;
  for (const auto& [name, data] : AllLevels()) {
    SCOPED_TRACE(name);
    BoardGame game(data, ++seed);
    for (int i = 0; i < 4 && game.Level().IsReady(); ++i) ASSERT_TRUE(PlayOn(game));
    if (!game.Level().IsReady()) continue;
    const std::string before = game.Picture();
    const board::BoardRecord record = RecordBoard(game.Map());
    game.Map().Create(&record);
    game.Rest();
    ASSERT_EQ(game.Picture(), before);
    ASSERT_EQ(game.Faults(), "");
    for (int i = 0; i < 4 && game.Level().IsReady(); ++i) ASSERT_TRUE(PlayOn(game));
  }
}

}  // namespace
}  // namespace tests
