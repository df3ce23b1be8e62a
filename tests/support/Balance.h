#pragma once
// How often machine players of three skills win the levels of the path at the first try, or at the second, with the
// difficulty that the game gives them there, or none. The games are shared out among the processor's cores, and the
// same each time.
#include <array>
#include <vector>

#include "level/MachinePlayer.h"

namespace tests {

struct Tally {
  int games = 0, wins = 0, movesLeft = 0;  // the latter of won games
  std::vector<int> movesTaken;             // by those that won, if need be beyond the limit; the fewest first
  int MovesFor(int share) const;           // so often it is won with these; 0 when never
  int Share() const { return games ? 100 * wins / games : 0; }  // of a hundred
  double MovesLeft() const { return wins ? double(movesLeft) / wins : 0; }
};

struct LevelBalance {
  int level = 0, wantedWins = 0;  // 0: its drawing says nothing of it
  int moves = 0;
  std::array<Tally, 3> skills;  // by level::PlayerSkill
  std::array<Tally, 3> secondTries;
  Tally streak;  // of the ordinary player who has won three levels in a row, and gets special pieces for it
  const Tally& Of(level::PlayerSkill skill) const { return skills[size_t(skill)]; }
  bool IsOffBy(int share) const;  // of a hundred wins of the ordinary player
};

struct BalancePlan {
  int first = 1, last = 0;  // 0: to the end of the path
  bool isSample = false;    // only drawn ones, and every tenth of the others
  int games = 20;           // of each player in each level
  bool isSteered = true;    // helped and held back, as the game does it
  bool hasSecondTries = false;
  bool hasStreaks = false;
  std::vector<level::PlayerSkill> players{level::PlayerSkill::Ordinary};
};

std::vector<LevelBalance> PlayLevels(const BalancePlan& plan);
std::string DrawCurve(const std::vector<LevelBalance>& levels);  // as SVG

}  // namespace tests
