// A level that is put away after any of its moves goes on as the same game: the same board, moves and
// targets, and the same pieces drop in.
#include "activities/missions/MissionCounts.h"
#include "activities/missions/MissionType.h"
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

// For a long run by hand: more records of each level, and only levels with this in their name.
int Records() {
  const char* more = std::getenv("RECORDS");
  return more ? std::stoi(more) : 3;
}
bool IsWanted(const std::string& name) {
  const char* part = std::getenv("LEVEL");
  return !part || name.find(part) != name.npos;
}

std::string StateOf(BoardGame& game) {
  std::string state = game.Picture() + "moves " + std::to_string(game.Level().CurrentLevelLimit());
  for (const config::TargetData& target : *game.Level().TargetDataList) {
    state += ", target " + std::to_string(target.needCollect);
  }
  return state + "\n";
}

// The board after each move of the machine, until the level ends.
std::vector<std::string> PlayMoves(BoardGame& game, int moves) {
  std::vector<std::string> states;
  for (int i = 0; i < moves && game.Level().IsReady(); ++i) {
    const board::MatchTipsData move = level::MachinePlayer().Choose(game.Level());
    if (!move.Orign) break;
    level::MachinePlayer::Play(game.Level(), move);
    game.Rest();
    states.push_back(StateOf(game));
  }
  return states;
}

TEST(LevelRecordTest, EveryLevelGoesOnAsTheSameGame) {
  int level = 0, trial = 60;  // counted apart: trials keep their games when the path grows
  for (const auto& [name, data] : AllLevels()) {
    const int number = name.find("trials") != name.npos ? ++trial : ++level;
    if (!IsWanted(name)) continue;
    for (int i = 0; i < Records(); ++i) {
      const int moves = (number + i * 5) % 16;
      SCOPED_TRACE(testing::Message() << name << " after " << moves << " moves");
      BoardGame game(data, number + 100 * i);
      PlayMoves(game, moves);
      if (!game.Level().IsReady()) continue;
      const std::string state = StateOf(game);
      const std::string text = game.Leave();
      const std::vector<std::string> played = PlayMoves(game, 5);
      game.GoOn(text);
      EXPECT_EQ(StateOf(game), state);
      EXPECT_EQ(game.Faults(), "");
      EXPECT_EQ(PlayMoves(game, 5), played) << state;
    }
  }
}

TEST(LevelRecordTest, WhatMissionsCountInALevelGoesOnWithIt) {
  using activities::MissionType;
  BoardGame game(AllLevels().begin()->second, 1);
  MissionType::OnGameStart();
  MissionType::AddValueIfGameCompleted(MissionType::ColorBombs, 2);
  const std::string text = game.Leave();
  MissionType::OnGameStart();
  game.GoOn(text);
  EXPECT_EQ(activities::MissionCounts::OfThisLevel()[MissionType::ColorBombs], 2);
  MissionType::OnGameStart();
}

}  // namespace
}  // namespace tests
