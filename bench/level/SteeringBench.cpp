// Limit: to compare a move with the level's plan, and to set what drops in next, adds at most 1 ms to it at -O2.
#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

#include "assets/AssetManager.h"
#include "board/moves/FSM.h"
#include "config/GameTable.h"
#include "core/TimerManager.h"
#include "engine/content/Content.h"
#include "engine/Engine.h"
#include "engine/loop/Loop.h"
#include "level/difficulty/LevelSteering.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"

namespace {

using board::EffectType;

constexpr int kLevels = 150, kMoves = 20;
// What takes most to foresee.
constexpr EffectType kEffects[] = {EffectType::None, EffectType::SuperSameColor,
                                   EffectType::SuperSameColorLine, EffectType::SuperSameColorArea,
                                   EffectType::SuperSameColorSquare};

double ThreadTime() {  // in ms
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

bool Rest(level::LevelManager& level) {
  return engine::Loop::RunUntil(
      [&] { return board::FSM::Instance().IsFinished() && (level.IsReady() || level.IsOver()); }, 6000, 1);
}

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

// At every move of a game on each level. The time is the longest of any.
void SteerMoves(benchmark::State& state) {
  const auto package = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/game.pack";
  if (!std::filesystem::exists(package)) return state.SkipWithError("build the target content first");
  engine::Engine::Connect();
  engine::Content::Mount(package.string());
  for (const char* name : {"BlockTable", "EffectTable", "FinishStatePriorityTable", "IconTable"})
    config::GameTable::LoadConfigSync(name, config::ContentPackage::Main,
                                      *config::GameTable::FindTable(name));
  engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) {
                                                    level::LevelManager::OnFixedUpdate();
                                                    core::TimerManager::Instance().OnFixedUpdate();
                                                  }});
  level::LevelManager& level = level::LevelManager::Instance();
  double longest = 0, sum = 0;
  int number = 0, count = 0;
  for (auto _ : state) {
    for (int i = 1; i <= kLevels; ++i) {
      if (!level.StartLevel(i, 1)) continue;
      for (int move = 0; move < kMoves && Rest(level) && level.IsReady(); ++move) {
        const board::MatchTipsData next = level::MachinePlayer().Choose(level);
        if (!next.Orign) break;
        level::LevelSteering steering(PlanOf(level));
        for (EffectType effect : kEffects) {
          const double start = ThreadTime();
          steering.OnMoveCounted(*next.Orign, nullptr, effect);
          const double time = ThreadTime() - start;
          if (time > longest) longest = time, number = i;
          sum += time, ++count;
        }
        level::MachinePlayer::Play(level, next);
      }
    }
  }
  state.counters["in level"] = number;
  state.counters["longest ms"] = longest;
  state.counters["mean ms"] = sum / std::max(1, count);
  level.OnQuit(false);
  engine::Loop::Reset();
}
BENCHMARK(SteerMoves)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
