/*
 * Times a HandlerList on its own, with no dispatcher around it. The list is declared after its
 * listener and so is destroyed first, which makes removal needless.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Handler.h"

namespace {

using namespace engine;

struct Listener {
  int64_t sum = 0;
  void OnScored(int points) { sum += points; }
};

// A million notices to one listener: at most 20 ms.
void MillionNotices(benchmark::State& state) {
  Listener listener;
  HandlerList<int> scored;
  scored.Add(On<&Listener::OnScored>(&listener));
  for (auto _ : state) {
    for (int i = 0; i < 1000000; ++i) scored.Notify("scored", i);
  }
  benchmark::DoNotOptimize(listener.sum);
}
BENCHMARK(MillionNotices)->Unit(benchmark::kMillisecond);

}  // namespace
