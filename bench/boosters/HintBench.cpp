// Limit: near the end of a level, looking for the booster that would finish it adds at most 2 ms to a move at
// -O2.
#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

#include "board/moves/FSM.h"
#include "boosters/hints/BoostTipsManager.h"
#include "config/GameTable.h"
#include "core/TimerManager.h"
#include "engine/content/Content.h"
#include "engine/Engine.h"
#include "engine/loop/Loop.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"

namespace {

constexpr int kLevels = 150, kMoves = 30;

double ThreadTime() {  // in ms
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

bool Rest(level::LevelManager& level) {
  return engine::Loop::RunUntil(
      [&] { return board::FSM::Instance().IsFinished() && (level.IsReady() || level.IsOver()); }, 6000, 1);
}

// After every move of a game on each level. The time is the longest of any.
void LookForHints(benchmark::State& state) {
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
  double longest = 0;
  for (auto _ : state) {
    int number = 0;
    for (int i = 1; i <= kLevels; ++i) {
      if (!level.StartLevel(i, 1)) continue;
      for (int move = 0; move < kMoves && Rest(level) && level.IsReady(); ++move) {
        const double start = ThreadTime();
        benchmark::DoNotOptimize(boosters::BoostTipsManager::FindTip(3));
        const double time = ThreadTime() - start;
        if (time > longest) longest = time, number = i;
        const board::MatchTipsData next = level::MachinePlayer().Choose(level);
        if (!next.Orign) break;
        level::MachinePlayer::Play(level, next);
      }
    }
    state.counters["in level"] = number;
  }
  state.counters["longest ms"] = longest;
  level.OnQuit(false);
  engine::Loop::Reset();
}
BENCHMARK(LookForHints)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
