/*
 * Times basic services one by one: reaching a singleton, ticking and creating timers, drawing
 * random numbers and writing a countdown. The timer benchmarks each own a TimerManager, so neither
 * ticks the timers of the other or of the game.
 */
#include <benchmark/benchmark.h>

#include "core/SingletonBase.h"
#include "core/time/Countdown.h"
#include "core/TimerManager.h"
#include "core/utils/Random.h"

namespace {

struct Manager : core::SingletonBase<Manager> {
  int value = 1;
};

void Instance(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Manager::Instance().value);
}
BENCHMARK(Instance);

void TickTenThousandTimers(benchmark::State& state) {
  core::TimerManager timers;
  int64_t fired = 0;
  for (int i = 0; i < 10'000; ++i) {
    // Intervals go from 0 to 99 * 0.016 = 1.584 s with a hundred timers on each, so the loops come
    // due at different steps.
    timers.CreateTimer({.type = core::TimerType::enLoop,
                        .interval = float(i % 100) * 0.016f,
                        .keep = [] { return true; },
                        .body = [&fired] { ++fired; }});
  }
  for (auto _ : state) timers.OnFixedUpdate();
  benchmark::DoNotOptimize(fired);
}
BENCHMARK(TickTenThousandTimers)->Unit(benchmark::kMicrosecond);

void CreateAndFireATimer(benchmark::State& state) {
  core::TimerManager timers;
  int64_t fired = 0;
  for (auto _ : state) {
    timers.CreateTimer({.body = [&fired] { ++fired; }});
    timers.OnFixedUpdate();
  }
}
BENCHMARK(CreateAndFireATimer);

void DrawAMillionNumbers(benchmark::State& state) {
  for (auto _ : state) {
    int sum = 0;
    for (int i = 0; i < 1'000'000; ++i) sum += core::Utils::RandomRange(0, 6);
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(DrawAMillionNumbers)->Unit(benchmark::kMillisecond);

void FormatACountdown(benchmark::State& state) {
  double seconds = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(core::TimeUtils::GetFormatCountDownStr(seconds));
    // Starts over once past 80,000 s, about 22 h 13 min, so the text varies in hours, minutes and
    // seconds but never reaches a full day.
    seconds = seconds > 80'000 ? 0 : seconds + 1;
  }
}
BENCHMARK(FormatACountdown);

}  // namespace
