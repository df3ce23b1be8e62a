#pragma once
// Boards that were found fair, with the games that show it. They outlast a run, and the next one begins with them: so
// the playing, which takes the time, needn't be done again to fill other places, or by a stricter taste. They lie in
// fair.txt beside the program; delete it when levels play otherwise than before.
#include <string>
#include <vector>

#include "support/vary/Fairness.h"

namespace tests {

struct FairBoard {
  std::string drawing;
  std::vector<Course> courses;
};
std::vector<FairBoard> ReadFairBoards();
void KeepFairBoard(const FairBoard& board);

}  // namespace tests
