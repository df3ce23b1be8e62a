// Limit: in the busiest cascade a drawn frame costs at most 2 ms of our own time at -O2: a step of the game
// and of all motion, and everything seen made ready for the graphics chip.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <filesystem>

#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "config/GameTable.h"
#include "config/level/LevelSource.h"
#include "core/TimerManager.h"
#include "engine/content/Content.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/DrawOrder.h"
#include "engine/Engine.h"
#include "engine/loop/Loop.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"

namespace {

using namespace board;

void LoadTable(const char* name) {
  config::GameTable::LoadConfigSync(name, config::ContentPackage::Main, *config::GameTable::FindTable(name));
}

void PutPair(TiledMap& map, int first, int second) {
  const Tiled::Birth quietly{
      .playRebound = false, .needTarget = false, .isShowDes = false, .needFalling = false};
  map.GetTiled(4, 4)->UpdateToSpecial(first, quietly);
  map.GetTiled(4, 5)->UpdateToSpecial(second, quietly);
}

// In ms; what else the machine does isn't counted.
double ThreadTime() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// One pair after the other, each of which fills the board with light and bits. The time is that of one frame.
void DrawBlasts(benchmark::State& state) {
  const auto package = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/game.pack";
  if (!std::filesystem::exists(package)) return state.SkipWithError("build the target content first");
  engine::Engine::Connect();
  engine::Content::Mount(package.string());
  for (const char* name : {"BlockTable", "EffectTable", "FinishStatePriorityTable", "IconTable"})
    LoadTable(name);
  engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) {
                                                    level::LevelManager::OnFixedUpdate();
                                                    core::TimerManager::Instance().OnFixedUpdate();
                                                  }});
  std::string source = "moves 9999\ntarget red 9999\ncolors red green blue yellow purple\nboard\n";
  for (int row = 0; row < 9; ++row) source += ". . . . . . . . .\n";
  level::LevelManager& level = level::LevelManager::Instance();
  level.ShowIn(engine::Node::Create("Level"), nullptr);
  level.SetLevel(level::MakeLevel(config::ParseLevel(source)));
  level.PrepareGame(1);
  level.PlayGame();

  constexpr int kPartners[] = {BlockerID::package, BlockerID::horizontal, BlockerID::squareid,
                               BlockerID::multicolor};
  size_t next = 0;
  std::vector<double> frames;  // ms
  engine::DrawList list;
  int triangles = 0;
  for (auto _ : state) {
    if (level.IsReady() && FSM::Instance().IsFinished()) {
      state.PauseTiming();
      PutPair(level.Map(), BlockerID::multicolor, kPartners[next++ % std::size(kPartners)]);
      level.OnBeginDrag(4, 4, Direction::Right);
      state.ResumeTiming();
    }
    const double start = ThreadTime();
    engine::Loop::RunSteps(1);
    engine::DrawOrder::Settle();
    list.Start({-5.4f, -9.6f, 10.8f, 19.2f}, 100);
    engine::DrawOrder::Draw(list, {}, ~0u);
    list.Finish();
    triangles = std::max(triangles, list.TriangleCount());
    frames.push_back(ThreadTime() - start);
  }
  std::sort(frames.begin(), frames.end());
  state.counters["triangles"] = double(triangles);
  state.counters["busiest ms"] = frames[frames.size() * 999 / 1000];
  level.OnQuit(false);
  level.ShowIn(nullptr, nullptr);
  engine::Loop::Reset();
}
BENCHMARK(DrawBlasts)->Unit(benchmark::kMillisecond)->Iterations(6000);

}  // namespace
