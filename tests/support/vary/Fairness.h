#pragma once
// Whether a level is fair and lively, as machine players find it: within the range of the drawn ones.
#include <array>
#include <string_view>
#include <vector>

#include "config/level/LevelScriptableData.h"
#include "level/MachinePlayer.h"

namespace tests {

// One game, with as many moves as a level has at most.
struct Course {
  level::PlayerSkill skill = level::PlayerSkill::Ordinary;
  int moves = 0;  // until it was won; else more than it had
  bool isWon = false;
  int idle = 0, longestIdle = 0;  // moves that brought no target nearer
  int choices = 0;                // moves that there were to choose from
  int shuffles = 0;               // as there was none left; not kept with fair boards
};
Course PlayCourse(const config::LevelScriptableData& level, level::PlayerSkill skill, int seed);

// Each level, once with each player and seed; shared out among the processor's cores. Who breaks down leaves some out.
using Seats = std::vector<std::pair<level::PlayerSkill, int>>;
std::vector<std::vector<Course>> PlayCourses(const std::vector<const config::LevelScriptableData*>& levels,
                                             const Seats& seats);

struct Figures {
  explicit Figures(const std::vector<Course>& courses);
  int MovesFor(int share) const;  // with which an ordinary player wins so many of a hundred games
  double luck = 0;                // moves for 80 wins of 100, to those for 20
  double skill = 0;               // moves that a careless player needs, to a skilled one's
  double won = 0, idle = 0, longestIdle = 0, choices = 0, shuffles = 0;

  // Empty when nothing is. After few games it should be more lenient: 1 after four of each player.
  std::string_view WhatIsWrong(double lenience) const;

 private:
  std::vector<int> m_moves;  // of the ordinary player, the fewest first
};

}  // namespace tests
