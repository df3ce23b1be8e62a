// The ways that a player takes most often, with the whole game behind them. Nothing is drawn, and the curtain
// between home and a level isn't counted.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "engine/content/Content.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "player/User.h"
#include "trial/FollowOptions.h"
#include "ui/core/GUIManager.h"

namespace {

using app::AppStateManager;
using app::ENState;

void RunTo(ENState state) {
  constexpr int kAtMost = 1'000'000;  // the database opens beside the steps
  engine::Loop::RunUntil([state] { return AppStateManager::Instance().CurrentStateType() == state; },
                         kAtMost);
  engine::Loop::RunSteps(1);
}

// With the game's content, as the target "content" packs it.
void StartGame() {
  engine::Loop::Reset();
  engine::Content::Reset();
  engine::Engine::Connect();
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  engine::Content::Mount((folder / "content" / "game.pack").string());
  app::AppFacade::Instance().OnStart().Start();
  RunTo(ENState::enMain);
}

// Who has won the first level: a new player begins there, not at home.
void UsePlayerAtHome() {
  engine::Files::UseFolderOfThisRun();
  app::PrepareOptions({.set = {"MaxLevel=2"}});
}

void EndGame() {
  ui::GUIManager::Instance().CloseAllUI();
  app::AppFacade::Instance().OnAppQuit();
  engine::FinishPool();
  player::User::Reset();
  engine::Loop::Reset();
}

// From the start of the game to a home that can be touched: at most 0.5 s.
void StartToHome(benchmark::State& state) {
  UsePlayerAtHome();
  for (auto _ : state) {
    StartGame();
    state.PauseTiming();
    EndGame();
    state.ResumeTiming();
  }
}
BENCHMARK(StartToHome)->Unit(benchmark::kMillisecond)->Iterations(5);

// Into a level and home again: at most 0.3 s each way.
void HomeToLevelAndBack(benchmark::State& state) {
  UsePlayerAtHome();
  StartGame();
  for (auto _ : state) {
    app::ChooseLevel(1);
    AppStateManager::Instance().SwitchState(ENState::enPrepare);
    RunTo(ENState::enGamePlay);
    AppStateManager::Instance().SwitchState(ENState::enMain);
    RunTo(ENState::enMain);
  }
  EndGame();
}
BENCHMARK(HomeToLevelAndBack)->Unit(benchmark::kMillisecond);

// Nobody touches it: at most 0.05 ms, sixty times a second.
void StepAtHome(benchmark::State& state) {
  UsePlayerAtHome();
  StartGame();
  engine::Loop::RunSteps(1000);  // what comes first has come
  for (auto _ : state) engine::Loop::RunSteps(1);
  EndGame();
}
BENCHMARK(StepAtHome)->Unit(benchmark::kMicrosecond);

}  // namespace
