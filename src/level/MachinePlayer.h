#pragma once
// Plays by itself: for tests of whole levels, and to see how hard one is.
//
//   MachinePlayer player(PlayerSkill::Ordinary, seed);
//   MachinePlayer::Play(level, player.Choose(level));
#include "board/moves/PossibleMoves.h"
#include "core/LevelRandom.h"

namespace level {

class LevelManager;

// The skilled one takes the move that collects most, prefers to make special pieces, and plans: he keeps them for each
// other and brings them together. Others overlook some moves and join what happens to lie side by side, and the
// careless one swaps what it happens to see.
enum class PlayerSkill { Careless, Ordinary, Skilled };

class MachinePlayer {
 public:
  explicit MachinePlayer(PlayerSkill skill = PlayerSkill::Skilled, int seed = 0)
      : m_skill(skill), m_luck(seed) {}
  board::MatchTipsData Choose(LevelManager& level);  // Orign is null when there is no move
  static void Play(LevelManager& level, const board::MatchTipsData& move);

 private:
  bool Notices(const board::MatchTipsData& move);
  int ValueOf(const board::TiledMap& map, const board::MatchTipsData& move);
  const PlayerSkill m_skill;
  int m_movesLeft = 0;  // after the next one
  core::LevelRandom m_luck;  // its own: the level's would change the board
};

}  // namespace level
