// Limit: near the end of a level, looking for the booster that would finish it adds at most 2 ms to a move at
// -O2.
#include "boosters/hints/BoostTipsManager.h"
#include "support/PlayedLevels.h"

namespace {

void LookForHints(benchmark::State& state) {
  tests::PlayedLevels levels(state);
  levels.Play(30, [&](level::LevelManager&, const board::MatchTipsData&) {
    levels.Measure([] { benchmark::DoNotOptimize(boosters::BoostTipsManager::FindTip(3)); });
  });
}
BENCHMARK(LookForHints)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
