#pragma once
// A whole level, played by a machine.
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"

namespace tests {

// Up to so many moves, as one may be refused. `onMove` comes after each of them, once the board rests. Returns how
// many he took to win; 0: he didn't.
template <class OnMove>
int PlayToTheEnd(BoardGame& game, level::PlayerSkill skill, int seed, int mostMoves, OnMove onMove) {
  level::LevelManager& level = game.Level();
  level::MachinePlayer player(skill, seed);
  for (int moves = 1; level.IsReady() && moves <= mostMoves; ++moves) {
    const board::MatchTipsData move = player.Choose(level);
    if (!move.Orign) break;
    level::MachinePlayer::Play(level, move);
    game.Rest();
    onMove();
    if (level.State == board::CurLevelState::Win) return moves;
  }
  return 0;
}

}  // namespace tests
