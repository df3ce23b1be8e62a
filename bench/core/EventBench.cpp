/*
 * Times notices on the global dispatcher, one event to ten listeners and a million to one. Both
 * benchmarks use the same event and register listeners that live on their own stack, so each takes
 * them off again before it returns.
 */
#include <benchmark/benchmark.h>

#include <array>

#include "core/EventDispatcher.h"

namespace {

constexpr core::Event<int> kScored{"BenchScored"};

struct Listener {
  int sum = 0;
  void OnScored(int points) { sum += points; }
};

void NotifyTenListeners(benchmark::State& state) {
  std::array<Listener, 10> listeners;
  for (Listener& listener : listeners) {
    core::EventDispatcher::AddListener(kScored, engine::On<&Listener::OnScored>(&listener));
  }
  for (auto _ : state) core::EventDispatcher::Notify(kScored, 1);
  // The library may call this function several times to settle its iteration count. A listener
  // left behind would be a dangling address at the next notice.
  for (Listener& listener : listeners) {
    core::EventDispatcher::RemoveListener(kScored, engine::On<&Listener::OnScored>(&listener));
  }
}
BENCHMARK(NotifyTenListeners);

// A million notices to one listener: at most 20 ms.
void MillionNoticesOnTheBus(benchmark::State& state) {
  Listener listener;
  core::EventDispatcher::AddListener(kScored, engine::On<&Listener::OnScored>(&listener));
  for (auto _ : state) {
    for (int i = 0; i < 1000000; ++i) core::EventDispatcher::Notify(kScored, 1);
  }
  core::EventDispatcher::RemoveListener(kScored, engine::On<&Listener::OnScored>(&listener));
}
BENCHMARK(MillionNoticesOnTheBus)->Unit(benchmark::kMillisecond);

}  // namespace
