#pragma once
// The order in which a frame runs: as many fixed steps as time asks for, then frame callbacks, late
// callbacks, layout, drawing, and the freeing of what was destroyed.
//
// A fixed step is: one buffered frame of input; the game's own ticks; the components' fixed callbacks; tasks;
// motion (tweens, clips, skeletons, particles). Outside a level, tasks and motion run once for each drawn
// frame instead; while a level runs they belong to the step, so that the same moves give the same game at any
// frame rate.
#include "engine/base/Handler.h"

namespace engine {

class Loop {
 public:
  // What the engine's own parts do at their place in the frame. Set by Engine::Start; a part left out does
  // nothing.
  struct Stages {
    void (*pointers)() = nullptr;  // what came in since the last drawn frame; the interface hears of it
    void (*input)() = nullptr;     // one buffered frame of it, for the coming step
    void (*motion)(float seconds) = nullptr;  // tweens, clips, skeletons, particles
    void (*layout)() = nullptr;
    void (*draw)() = nullptr;
    void (*reset)() = nullptr;  // forgets all motion; by Reset
  };
  static Stages& Parts();

  // The game's own ticks, called in the order they were added. The application facade adds one of each.
  static HandlerList<>& StepTicks();
  static HandlerList<>& FrameTicks();

  static HandlerList<bool>& PauseChanged();  // true: into the background
  static HandlerList<bool>& FocusChanged();  // true: focused
  static HandlerList<>& Quitting();          // once, before anything is torn down

  static bool IsInStep();  // while a fixed step runs

  // One drawn frame, this much later on the wall than the last.
  static void RunFrame(double realSeconds);
  // Frames without waiting, each of exactly `stepsEach` steps (0 too), until `done` or the number of steps
  // has run. For headless play and tests. False when it ended by the number.
  static bool RunSteps(int count, bool (*done)(void*) = nullptr, void* context = nullptr, int stepsEach = 1);
  template <class Done>
  static bool RunUntil(Done done, int maxSteps = 100000, int stepsEach = 1) {
    return RunSteps(
        maxSteps, [](void* d) { return bool((*static_cast<Done*>(d))()); }, &done, stepsEach);
  }

  // While on, tasks and motion run in the fixed step. A level switches it on when it starts and off when it
  // ends.
  static void SetLevelRuns(bool runs);
  static bool LevelRuns();

  static void Quit();  // the program ends after this frame; Engine::Run then tells Quitting
  static bool IsQuitting();

  // Back to the first frame: no objects, tasks, listeners or motion; clocks at zero. For tests.
  static void Reset();
};

}  // namespace engine
