// Limit: a level on a full board runs 2,000 times faster than real time at -O2, which is 8 µs a step.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "board/moves/FSM.h"
#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "config/level/LevelSource.h"
#include "config/TableFormat.h"
#include "core/TimerManager.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"

namespace {

void LoadTables() {
  // Climbs from the executable to the nearest folder that holds content/tables, so the bench can
  // run from a build folder anywhere beneath it.
  auto content = std::filesystem::read_symlink("/proc/self/exe");
  while (!std::filesystem::exists(content / "content/tables")) content = content.parent_path();
  for (const char* name : {"BlockTable", "EffectTable", "FinishStatePriorityTable"}) {
    const config::TableConfig& table = *config::GameTable::FindTable(name);
    const std::string path = "tables/" + std::string(name) + ".json";
    // The JSON is encoded in memory and handed to the table's own loader, so this needs the source
    // tables and no packed content.
    table.load(
        table.table,
        config::EncodeContent(path, *engine::Files::Read((content / "content" / path).string())).bytes);
  }
}

// Whole games of the machine player, its thinking left out; the time is that of one step.
void PlayAFullBoard(benchmark::State& state) {
  LoadTables();
  engine::Loop::Reset();
  engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) {
                                                    level::LevelManager::OnFixedUpdate();
                                                    core::TimerManager::Instance().OnFixedUpdate();
                                                  }});
  // A target of 999 red is far more than 30 moves are likely to collect, which keeps games from
  // being won early.
  std::string source = "moves 30\ntarget red 999\ncolors red green blue yellow\nboard\n";
  for (int row = 0; row < 9; ++row) source += ". . . . . . . . .\n";
  level::LevelManager& level = level::LevelManager::Instance();
  level.SetLevel(level::MakeLevel(config::ParseLevel(source)));
  int seed = 0;
  bool moves = false;
  for (auto _ : state) {
    // After a move two steps run before the FSM is asked again: a move made in pass 10 sets the
    // flag, pass 11 only clears it, and pass 12 is the first that can make another.
    if (!moves && board::FSM::Instance().IsFinished()) {
      state.PauseTiming();
      if (!level.IsReady()) {
        // Seeds count up from 1, one for each game, so successive games don't repeat the same
        // seed.
        level.PrepareGame(++seed);
        level.PlayGame();
      }
      level::MachinePlayer::Play(level, level::MachinePlayer().Choose(level));
      moves = true;
      state.ResumeTiming();
    } else {
      moves = false;
    }
    engine::Loop::RunSteps(1);
  }
  // Game time divided by measured time, which leaves out the paused parts. With steps of 16 ms,
  // 1,000 steps in 8 ms give 16 s / 0.008 s = 2,000.
  state.counters["times real time"] = benchmark::Counter(
      double(state.iterations()) * engine::Time::StepLength(), benchmark::Counter::kIsRate);
  level.OnQuit(false);
  engine::Loop::Reset();
}
BENCHMARK(PlayAFullBoard)->Unit(benchmark::kMicrosecond);

}  // namespace
