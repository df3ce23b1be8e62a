/*
 * Runs a task, stores the reason if an exception escapes it, and asks the loop to quit.
 */
#include "app/StartGuard.h"

#include "engine/loop/Loop.h"

namespace app {

void StartGuard::Run(engine::Task<> step) { Watch(std::move(step)).Start(); }

engine::Task<> StartGuard::Watch(engine::Task<> step) {
  try {
    co_await step;
  } catch (const std::exception& e) {
    Fail(e.what());
  }
}

void StartGuard::Fail(const std::string& reason) {
  // During quitting, the reason stays as it was.
  if (engine::Loop::IsQuitting()) return;
  s_failure = reason;
  engine::Loop::Quit();
}

}  // namespace app
