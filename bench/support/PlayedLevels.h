/*
 * Plays level after level without a person and lets a benchmark time its own work in the middle of
 * real play. Play prepares engine and content, ties the level and the timers to the ticks of the
 * loop, and hands the level and the chosen move to a callback before that move is made. The
 * callback gives its work to Measure, which keeps sum, count and longest time, and Play reports
 * these as counters at the end. Play changes the global loop and resets it when it is done.
 */
#pragma once
// The first 150 levels, played by the machine, and how long something takes there at the most:
//
//   tests::PlayedLevels levels(state);
//   levels.Play(20, [&](level::LevelManager& level, const board::MatchTipsData& next) {   // before each of 20 moves
//     levels.Measure([&] { ... });
//   });
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <filesystem>

#include "board/moves/FSM.h"
#include "config/GameTable.h"
#include "core/TimerManager.h"
#include "engine/content/Content.h"
#include "engine/Engine.h"
#include "engine/loop/Loop.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"

namespace tests {

class PlayedLevels {
 public:
  explicit PlayedLevels(benchmark::State& state) : m_state(state) {}

  template <class Look>
  void Play(int moves, Look look) {
    constexpr int kLevels = 150;
    // Looked for beside the executable, so the working directory doesn't matter.
    const auto package = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/game.pack";
    if (!std::filesystem::exists(package)) return m_state.SkipWithError("build the target content first");
    engine::Engine::Connect();
    engine::Content::Mount(package.string());
    for (const char* name : {"BlockTable", "EffectTable", "FinishStatePriorityTable", "IconTable"})
      config::GameTable::LoadConfigSync(name, config::ContentPackage::Main,
                                        *config::GameTable::FindTable(name));
    // Rest runs the loop, and through this handler the loop moves the level and the timers on.
    engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) {
                                                      level::LevelManager::OnFixedUpdate();
                                                      core::TimerManager::Instance().OnFixedUpdate();
                                                    }});
    level::LevelManager& level = level::LevelManager::Instance();
    for (auto _ : m_state) {
      for (m_level = 1; m_level <= kLevels; ++m_level) {
        if (!level.StartLevel(m_level, 1)) continue;
        // Rest comes before each move, the first included. It is also true for a level that is
        // over, so IsReady is asked once more.
        for (int move = 0; move < moves && Rest(level) && level.IsReady(); ++move) {
          const board::MatchTipsData next = level::MachinePlayer().Choose(level);
          if (!next.Orign) break;
          look(level, next);
          level::MachinePlayer::Play(level, next);
        }
      }
    }
    m_state.counters["in level"] = m_longestIn;
    m_state.counters["longest ms"] = m_longest;
    // At least 1, so that a callback that never measures gives 0 and no division by zero.
    m_state.counters["mean ms"] = m_sum / std::max(1, m_count);
    level.OnQuit(false);
    engine::Loop::Reset();
  }

  // Times of 2, 5 and 3 ms in levels 4, 7 and 9 give a longest of 5 in level 7 and a mean of 3.33.
  // Of equal times the first keeps its level.
  template <class Work>
  void Measure(Work work) {
    const double start = ThreadTime();
    work();
    const double time = ThreadTime() - start;
    if (time > m_longest) m_longest = time, m_longestIn = m_level;
    m_sum += time, ++m_count;
  }

 private:
  // Processor time of this thread only: waits and work on other threads don't count. 2 s and
  // 500,000,000 ns are 2500 ms.
  static double ThreadTime() {  // in ms
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
  }
  static bool Rest(level::LevelManager& level) {
    return engine::Loop::RunUntil(
        [&] { return board::FSM::Instance().IsFinished() && (level.IsReady() || level.IsOver()); }, 6000, 1);
  }

  benchmark::State& m_state;
  int m_level = 0, m_longestIn = 0, m_count = 0;
  double m_longest = 0, m_sum = 0;
};

}  // namespace tests
