// Limit: to compare a move with the level's plan, and to set what drops in next, adds at most 1 ms to it at -O2.
#include "assets/AssetManager.h"
#include "level/difficulty/LevelSteering.h"
#include "support/PlayedLevels.h"

namespace {

using board::EffectType;

// What takes most to foresee.
constexpr EffectType kEffects[] = {EffectType::None, EffectType::SuperSameColor,
                                   EffectType::SuperSameColorLine, EffectType::SuperSameColorArea,
                                   EffectType::SuperSameColorSquare};

level::LevelPlan PlanOf(const level::LevelManager& level) {
  level::LevelPlan plan;
  plan.BaseStep = level.CurrentLevelLimit();
  plan.ColorCount = 4;
  for (int move = 1; move <= plan.BaseStep; ++move)
    plan.Completness.push_back(float(move) / float(plan.BaseStep));
  plan.Strategy =
      level::LevelDifficultyConfig::Decode(assets::AssetManager::LoadTable("default_strategy").value());
  return plan;
}

void SteerMoves(benchmark::State& state) {
  tests::PlayedLevels levels(state);
  levels.Play(20, [&](level::LevelManager& level, const board::MatchTipsData& next) {
    level::LevelSteering steering(PlanOf(level));
    for (EffectType effect : kEffects)
      levels.Measure([&] { steering.OnMoveCounted(*next.Orign, nullptr, effect); });
  });
}
BENCHMARK(SteerMoves)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
