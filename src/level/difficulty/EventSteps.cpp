/*
 * Builds the set of event rules once from the registrations and answers questions on it, so
 * registrations must come before the first call of All().
 */
#include "level/difficulty/EventSteps.h"

#include <algorithm>

#include "core/Registration.h"

namespace level {

const EventSteps& EventSteps::All() {
  static const EventSteps all = [] {
    EventSteps steps;
    core::Registration<EventSteps>::FillAll(steps);
    return steps;
  }();
  return all;
}

std::optional<int> EventSteps::InTurn(int wins) {
  const auto rules = Poster_WhenLvDifficulty::Instance().GetPaperPlane_With_SuperColorBomb();
  const std::vector<int>& steps = rules.Combo_Step_OWR_Loop;
  if (!rules.Switch || steps.empty()) return {};
  // Wins count round the list: with three steps, five wins read index 2. A turn without adjustment
  // gives NULL_VALUE, which still decides, unlike the empty result.
  const int step = steps[size_t(std::max(0, wins)) % steps.size()];
  return step == NO_ADJUST_VALUE ? NULL_VALUE : step;
}

float EventSteps::NearWinChance(const ActivityNearWinConfigData& config) const {
  float most = 0;
  for (Chance chance : m_nearWins) most = std::max(most, chance(config));
  return most;
}

}  // namespace level
