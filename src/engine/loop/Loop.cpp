#include "engine/loop/Loop.h"

#include <algorithm>
#include <chrono>

#include "engine/loop/Task.h"
#include "engine/loop/Time.h"
#include "engine/scene/Components.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr double kLongestFrame = 0.1;  // seconds of catching up after a stall

struct State {
  HandlerList<> stepTicks, frameTicks, quitting;
  HandlerList<bool> pauseChanged, focusChanged;
  float stepLength = 0.016f, scale = 1, delta = 0, realDelta = 0;
  double stepTime = 0;   // scaled time of the last step
  double frameTime = 0;  // scaled time of the last drawn frame: a little after the last step
  double due = 0;        // scaled time not yet stepped
  uint64_t frame = 0, step = 0;
  bool inStep = false, levelRuns = false, quit = false;
};
State s;
Loop::Stages s_parts;

void RunTasksAndMotion() {
  RunTasks();
  if (s_parts.motion) Guarded("motion", [] { s_parts.motion(s.delta); });
}

void RunStep() {
  s.inStep = true;
  s.delta = s.stepLength;
  s.stepTime += s.stepLength;
  ++s.step;
  if (s_parts.input) Guarded("input", s_parts.input);
  s.stepTicks.Notify("step");
  Components::RunFixed();
  if (s.levelRuns) RunTasksAndMotion();
  s.inStep = false;
}

void RunDrawnFrame(double scaledSeconds) {
  ++s.frame;
  s.delta = float(scaledSeconds);
  s.frameTicks.Notify("frame");
  Components::RunFrame();
  if (!s.levelRuns) RunTasksAndMotion();
  Components::RunLate();
  if (s_parts.layout) Guarded("layout", s_parts.layout);
  if (s_parts.draw) Guarded("drawing", s_parts.draw);
  Scene::FreeDestroyed();
}

}  // namespace

Loop::Stages& Loop::Parts() { return s_parts; }
HandlerList<>& Loop::StepTicks() { return s.stepTicks; }
HandlerList<>& Loop::FrameTicks() { return s.frameTicks; }
HandlerList<bool>& Loop::PauseChanged() { return s.pauseChanged; }
HandlerList<bool>& Loop::FocusChanged() { return s.focusChanged; }
HandlerList<>& Loop::Quitting() { return s.quitting; }

bool Loop::IsInStep() { return s.inStep; }

void Loop::RunFrame(double realSeconds) {
  s.realDelta = float(realSeconds);
  if (s_parts.pointers) Guarded("pointers", s_parts.pointers);
  s.due += std::min(realSeconds, kLongestFrame) * s.scale;
  while (s.due >= s.stepLength && !s.quit) {
    s.due -= s.stepLength;
    RunStep();
  }
  double before = s.frameTime;
  s.frameTime = std::max(before, s.stepTime + s.due);
  RunDrawnFrame(s.frameTime - before);
}

bool Loop::RunSteps(int count, bool (*done)(void*), void* context, int stepsEach) {
  s.due = 0;
  int frames = 0;
  for (int run = 0; run < count && !s.quit;) {
    // Frames without a step are drawn in between: the game must not notice.
    int steps = stepsEach > 0 ? stepsEach : frames++ % 2;
    if (s_parts.pointers) Guarded("pointers", s_parts.pointers);
    for (int i = 0; i < steps; ++i, ++run) RunStep();
    double before = s.frameTime;
    s.frameTime = std::max(before, s.stepTime);
    s.realDelta = s.stepLength * float(steps);
    RunDrawnFrame(s.frameTime - before);
    if (done && done(context)) return true;
  }
  return false;
}

void Loop::SetLevelRuns(bool runs) { s.levelRuns = runs; }
bool Loop::LevelRuns() { return s.levelRuns; }
void Loop::Quit() { s.quit = true; }
bool Loop::IsQuitting() { return s.quit; }

void Loop::Reset() {
  Scene::Clear();
  DropTasks();
  if (s_parts.reset) s_parts.reset();
  s = State();
}

float Time::Delta() { return s.delta; }
float Time::RealDelta() { return s.realDelta; }
double Time::Scaled() { return s.inStep || s.levelRuns ? s.stepTime : s.frameTime; }
double Time::Real() {
  static const auto start = std::chrono::steady_clock::now();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}
uint64_t Time::Frame() { return s.frame; }
uint64_t Time::Step() { return s.step; }
float Time::StepLength() { return s.stepLength; }
float Time::Scale() { return s.scale; }
void Time::SetScale(float scale) { s.scale = std::max(0.0f, scale); }
void Time::SetStepLength(float seconds) { s.stepLength = seconds; }

}  // namespace engine
