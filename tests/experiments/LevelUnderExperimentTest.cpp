// A level that began under one case of an experiment goes on as it began, whatever the player's case is by
// then.
#include <gtest/gtest.h>

#include "level/MachinePlayer.h"
#include "support/BoardGame.h"
#include "support/Plans.h"

namespace {

std::string PlayOn(tests::BoardGame& game, int moves) {
  std::string boards;
  for (int i = 0; i < moves && game.Level().IsReady(); ++i) {
    const board::MatchTipsData move = level::MachinePlayer().Choose(game.Level());
    const int row = move.Orign->Row() - game.Map().BoardTopRow(),
              col = move.Orign->Col() - game.Map().BoardLeftCol();
    move.TargetDirection == board::Direction::None ? game.Tap(row, col)
                                                   : game.Swipe(row, col, move.TargetDirection);
    boards += game.Picture() + "\n";
  }
  return boards;
}

TEST(LevelUnderExperimentTest, GoesOnAsItBegan) {
  constexpr int kLevel = 12, kOfA = 5, kOfB = -5;  // moves more or less than the level is drawn for
  const config::LevelScriptableData data = tests::ReadLevel(kLevel);
  const auto play = [&](int later) {
    tests::Planned plan(tests::PlanFor(kLevel, data, kOfB));
    tests::BoardGame game(data, 7);
    PlayOn(game, 4);
    const std::string record = game.Leave();
    plan.plan = tests::PlanFor(kLevel, data, later);
    game.GoOn(record);
    return PlayOn(game, 8);
  };
  const std::string boards = play(kOfB);
  EXPECT_FALSE(boards.empty());
  EXPECT_EQ(play(kOfA), boards);
}

}  // namespace
