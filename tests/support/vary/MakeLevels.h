#pragma once
// Fills the gaps of the path with levels made of drawn ones; see tools/vary.
#include "support/vary/Varier.h"

namespace tests {

struct VaryPlan {
  int first = 0, last = 0;
  int boards = 3000;  // to be tried
  int luck = 0;       // other boards with each number
};
std::vector<DrawnLevel> ReadPath(int last = 9999);  // without those that are missing
void MakeLevels(const VaryPlan& plan);              // tells what became of them
// Finds other places for the made levels there, and lists them for tools/renumber; 0: there is none.
void SpreadLevels(const VaryPlan& plan, const std::string& file);

}  // namespace tests
