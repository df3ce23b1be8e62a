// What a report costs the main thread: 20 µs at most.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "analytics/reports/BuryingPointMgr.h"
#include "core/SerialQueue.h"
#include "db/UserPrefs.h"
#include "engine/files/Files.h"

namespace {

void BM_Report(benchmark::State& state) {
  engine::Files::UseFolderOfThisRun();
  db::UserPrefs::Instance().GdprStatus = 1;
  auto& reports = analytics::BuryingPointMgr::Instance();
  reports.Start();
  analytics::Parameters parameters;
  for (int i = 0; i < 40; ++i) parameters.emplace_back("booster_bomb_number", std::to_string(i));
  for (auto _ : state) reports.add("game_end", parameters);
  reports.OnDestroy();
  core::SerialQueue::Finish();
}
BENCHMARK(BM_Report)->Iterations(5000);  // as many as memory holds before they are on the disk

}  // namespace
