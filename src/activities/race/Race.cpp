#include "activities/race/Race.h"

#include <algorithm>

namespace activities {

// A clock that was set back doesn't prolong a race: from before its start on it is over.
static bool IsOver(const RaceRound& round, int64_t now) {
  constexpr int64_t kCorrection = 60;  // seconds by which a clock may be put right meanwhile
  return now >= round.end || now < round.start - kCorrection;
}

bool Race::CatchUp(int64_t now) {
  bool hasChanged = false;
  for (; IsRacing(); hasChanged = true) {
    const RaceRound round = Round();
    const std::vector<Racer> field = Field();
    const auto due = [](const Racer& racer) { return racer.isOut || racer.due <= 0 ? kNever : racer.due; };
    const auto next = std::ranges::min_element(field, {}, due);
    const bool isDue = next != field.end() && due(*next) < round.end && due(*next) <= now;
    if (!isDue && !IsOver(round, now)) break;
    if (!isDue || !Gain(int(next - field.begin()), next->due)) Decide(Places());
  }
  return hasChanged;
}

std::vector<int> Race::Places() const {
  const std::vector<Racer> field = Field();
  std::vector<int> places;
  for (int i = 0; i < int(field.size()); ++i) {
    if (!field[size_t(i)].isOut) places.push_back(i);
  }
  std::ranges::stable_sort(places, [&](int a, int b) {
    const Racer &left = field[size_t(a)], &right = field[size_t(b)];
    return left.score != right.score ? left.score > right.score : left.reachedAt < right.reachedAt;
  });
  return places;
}

int Race::PlaceOf(int racer) const {
  const std::vector<int> places = Places();
  const auto at = std::ranges::find(places, racer);
  return at == places.end() ? 0 : int(at - places.begin()) + 1;
}

}  // namespace activities
