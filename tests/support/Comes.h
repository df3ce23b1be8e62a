#pragma once
// Lets the game go on until something holds that comes from a server or the disk, which take real time; false when it hasn't
// come after that many seconds:
//
//   ASSERT_TRUE(tests::Comes([&] { return server.Asked("/events") == 2; }));
//
// A function behind the condition does what else happens in each step.
#include <chrono>
#include <concepts>
#include <thread>

#include "core/ActionManager.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"

namespace tests {

template <class Condition, std::invocable More>
bool Comes(Condition condition, More inEachStep, double seconds = 20) {
  const double end = engine::Time::Real() + seconds;
  while (!condition() && engine::Time::Real() < end) {
    core::ActionManager::Instance().OnUpdate();
    inEachStep();
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return condition();
}
template <class Condition>
bool Comes(Condition condition, double seconds = 20) {
  return Comes(
      condition, [] {}, seconds);
}

}  // namespace tests
