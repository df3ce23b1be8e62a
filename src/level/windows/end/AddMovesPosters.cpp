/*
 * Turns the texts and numbers of the experiments into counts of moves. Two lists belong together
 * by position: IndexOfFailedTimes finds the place in the list of failures, and GetFailedAddStep
 * reads the moves at that place in the other.
 */
#include "level/windows/end/AddMovesPosters.h"

#include <algorithm>
#include <charconv>
#include <vector>

#include "level/windows/end/AddMovesManager.h"

namespace level {
namespace {

// "0,2,3"; what is no number counts as 0.
std::vector<int> Numbers(std::string_view text) {
  // The result has at least one entry, which GetFailedAddStep relies on: an empty text gives {0},
  // and "5, 10," gives {5, 10}.
  std::vector<int> numbers;
  while (true) {
    const size_t comma = std::min(text.find(','), text.size());
    const size_t start = std::min(text.find_first_not_of(' '), comma);
    int number = 0;
    std::from_chars(text.data() + start, text.data() + comma, number);
    numbers.push_back(number);
    if (comma + 1 >= text.size()) return numbers;  // a comma may stand at its end
    text.remove_prefix(comma + 1);
  }
}

// Nobody pays for none.
int AtLeastOne(int moves) { return moves > 0 ? moves : AddMovesManager::BaseAddSteps; }

}  // namespace

// Searches from the end, so the lists must rise. With the defaults, 4 failures give index 3 and so
// 20 moves; 1 failure gives index 0 and 5 moves.
int Poster_AddSteps::IndexOfFailedTimes(int failedTimes) const {
  const std::vector<int> failTimes = Numbers(GetFailListStr());
  for (int i = int(failTimes.size()) - 1; i >= 1; --i) {
    if (failTimes[size_t(i)] <= failedTimes) return i;
  }
  return 0;
}

int Poster_AddSteps::GetFailedAddStep(int failedTimes) const {
  const std::vector<int> steps = Numbers(GetStepsLstStr());
  const int moves =
      steps[std::min(size_t(IndexOfFailedTimes(failedTimes)), steps.size() - 1)];  // it may be shorter
  return AtLeastOne(moves);
}

int Poster_AddstepsOptimization::GetAdAddSteps() const {
  return AtLeastOne(GetIntValue("ad_addsteps", AddMovesManager::BaseAddSteps));
}
// A configured 0 becomes 5 in GetAdAddSteps, so it counts as not fixed.
bool Poster_AddstepsOptimization::IsAdStepsFixed() const {
  return GetAdAddSteps() != AddMovesManager::BaseAddSteps;
}

std::string Poster_LevelAddStepsControl::GetddstepsAdjustOWR() const {
  return GetStringValue("addsteps_adjust_owr",
                        R"({"Switch":true,"Addsteps_Adjust_Level":100,"Addsteps_Adjust_OWR":1.8})");
}

}  // namespace level
