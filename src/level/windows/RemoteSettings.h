#pragma once
// What the remote configuration says about the windows of a level. Without one: nothing special.
#include <vector>

namespace level {

// The counter calls for attention while few moves are left.
struct StepsRemind {
  bool isOn = false;
  int minLevel = 0, remainingSteps = 0;
  static StepsRemind Get();
};

// Whether an advert may come before the page at the end of a level, rather than after it.
struct EndPageAdverts {
  bool success = false, fail = false;
  static EndPageAdverts Get();
};

// How many moves a lost level is continued with. The experiments that change it aren't asked yet.
struct AddStepsSettings {
  bool isOn = false;  // more of them after several failures
  std::vector<int> failTimes{0, 2, 3, 4, 5, 6, 7}, steps{5, 10, 15, 20, 25, 30, 35};
  int adSteps = 5;  // for an advert; 5: as many as for coins
  static AddStepsSettings Get() { return {}; }
};

int BaseCoinMultiplyCount();  // the reward with an advert, in times of that without; 0: not configured

}  // namespace level
