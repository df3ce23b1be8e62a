#pragma once
// A player of the land under clouds who needs no picture: opens what can be seen and paid for, in an order of their
// own, until nothing more can be done.
//
//   tests::LandVisitor visitor([](size_t choices) { return 0; });   // always the first
//   visitor.Visit();
#include <functional>

#include "exploration/FogExplorationActivityManager.h"

namespace tests {

// Two chapters over three regions, and nine things: 3 opens the clouds over the second half, 7 and 8 open each other.
std::vector<exploration::FogExplorationItemData> ThingsOfSmallLand();
void UseSmallLand();  // in place of the one that is drawn
void UseFirstLand();  // that one, with its films

class LandVisitor {
 public:
  using Choose = std::function<size_t(size_t choices)>;
  explicit LandVisitor(Choose choose) : m_choose(std::move(choose)) {}

  std::vector<const exploration::FogExplorationItemData*> Choices() const;  // what can be opened now
  bool Step();                                                              // false: nothing can
  int Visit();  // how much was opened, or paid in part

 private:
  Choose m_choose;
};

}  // namespace tests
