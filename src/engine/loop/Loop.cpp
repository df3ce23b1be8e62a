/*
 * Drives the program's frames and keeps its clocks. RunFrame turns real seconds into scaled time
 * owed, pays it off in steps of fixed length, then draws once with whatever is left over; RunSteps
 * does the same by count, without looking at a clock. Both go through RunStep and RunDrawnFrame,
 * which set s_loop.delta before any callback runs, so Time::Delta means the step inside a step and
 * the drawn frame outside it. All state sits in s_loop, apart from the stages in s_parts and the
 * sleep added by trials.
 */
#include "engine/loop/Loop.h"

#include <algorithm>
#include <atomic>
#include <ctime>
#include <utility>

#include "engine/loop/Stall.h"
#include "engine/loop/Task.h"
#include "engine/loop/Time.h"
#include "engine/scene/Components.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr double kLongestFrame = 0.1;  // seconds of catching up after a stall
constexpr double kLongestStall = 2;    // after more, the game was away, and its clocks see to that

struct LoopState {
  HandlerList<> stepTicks, frameTicks, quitting;
  HandlerList<bool> pauseChanged, focusChanged;
  float stepLength = 0.016f, scale = 1, delta = 0, realDelta = 0;
  double stepTime = 0;   // scaled time of the last step
  double frameTime = 0;  // scaled time of the last drawn frame: a little after the last step
  double due = 0;        // scaled time not yet stepped
  double stall = 0;      // real seconds that won't be; and those before the present step
  float leftOut = 0;
  uint64_t frame = 0, step = 0;
  bool inStep = false, levelRuns = false, quit = false;
};
LoopState s_loop;
Loop::Stages s_parts;

// Called from the step or from the drawn frame, never both while levelRuns stays the same; motion
// gets the delta of whichever called it.
void RunTasksAndMotion() {
  RunTasks();
  if (s_parts.motion) Guarded("motion", [] { s_parts.motion(s_loop.delta); });
}

void RunStep() {
  s_loop.inStep = true;
  s_loop.delta = s_loop.stepLength;
  // The first step after a stall reports all of it, and further steps of the same frame report 0.
  s_loop.leftOut = float(std::exchange(s_loop.stall, 0));
  // The clock moves before the callbacks, so they see the time at the end of their step.
  s_loop.stepTime += s_loop.stepLength;
  ++s_loop.step;
  if (s_parts.input) Guarded("input", s_parts.input);
  s_loop.stepTicks.Notify("step");
  Components::RunFixed();
  if (s_loop.levelRuns) RunTasksAndMotion();
  s_loop.inStep = false;
}

void RunDrawnFrame(double scaledSeconds) {
  ++s_loop.frame;
  s_loop.delta = float(scaledSeconds);
  s_loop.frameTicks.Notify("frame");
  Components::RunFrame();
  if (!s_loop.levelRuns) RunTasksAndMotion();
  Components::RunLate();
  if (s_parts.layout) Guarded("layout", s_parts.layout);
  if (s_parts.draw) Guarded("drawing", s_parts.draw);
  // Last, so that objects destroyed during the frame stay in memory through layout and drawing.
  Scene::FreeDestroyed();
}

std::atomic<double> s_slept = 0;  // in trials

double SecondsSinceBoot() {
#ifdef CLOCK_BOOTTIME
  // On Linux this clock includes time asleep, which CLOCK_MONOTONIC leaves out there.
  constexpr clockid_t kClock = CLOCK_BOOTTIME;
#else
  constexpr clockid_t kClock = CLOCK_MONOTONIC;  // there it counts on during sleep
#endif
  timespec time;
  clock_gettime(kClock, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

}  // namespace

Loop::Stages& Loop::Parts() { return s_parts; }
HandlerList<>& Loop::StepTicks() { return s_loop.stepTicks; }
HandlerList<>& Loop::FrameTicks() { return s_loop.frameTicks; }
HandlerList<bool>& Loop::PauseChanged() { return s_loop.pauseChanged; }
HandlerList<bool>& Loop::FocusChanged() { return s_loop.focusChanged; }
HandlerList<>& Loop::Quitting() { return s_loop.quitting; }

bool Loop::IsInStep() { return s_loop.inStep; }

void Loop::RunFrame(double realSeconds) {
  s_loop.realDelta = float(realSeconds);
  if (s_parts.pointers) Guarded("pointers", s_parts.pointers);
  // At scale 1 and steps of 0.016, a frame of 0.05 seconds runs three steps and leaves about 0.002
  // for the next frame.
  s_loop.due += std::min(realSeconds, kLongestFrame) * s_loop.scale;
  // A frame of 0.5 seconds puts 0.1 into due and 0.4 into stall; one of 2 seconds or more adds
  // nothing to stall.
  if (realSeconds < kLongestStall) s_loop.stall += std::max(0.0, realSeconds - kLongestFrame);
  // Quit ends the catching up after the present step, but the frame is still drawn.
  while (s_loop.due >= s_loop.stepLength && !s_loop.quit) {
    s_loop.due -= s_loop.stepLength;
    RunStep();
  }
  double before = s_loop.frameTime;
  // Drawn time must not run backwards, which it could after RunSteps has thrown away what was due.
  s_loop.frameTime = std::max(before, s_loop.stepTime + s_loop.due);
  RunDrawnFrame(s_loop.frameTime - before);
}

bool Loop::RunSteps(int count, bool (*done)(void*), void* context, int stepsEach) {
  s_loop.due = 0;
  int frames = 0;
  // The count is looked at between frames only: 10 steps in frames of 4 make 12.
  for (int run = 0; run < count && !s_loop.quit;) {
    // Frames without a step are drawn in between: the game must not notice.
    int steps = stepsEach > 0 ? stepsEach : frames++ % 2;
    if (s_parts.pointers) Guarded("pointers", s_parts.pointers);
    for (int i = 0; i < steps; ++i, ++run) RunStep();
    double before = s_loop.frameTime;
    s_loop.frameTime = std::max(before, s_loop.stepTime);
    s_loop.realDelta = s_loop.stepLength * float(steps);
    RunDrawnFrame(s_loop.frameTime - before);
    if (done && done(context)) return true;
  }
  return false;
}

void Loop::SetLevelRuns(bool runs) { s_loop.levelRuns = runs; }
bool Loop::LevelRuns() { return s_loop.levelRuns; }
void Loop::Quit() { s_loop.quit = true; }
bool Loop::IsQuitting() { return s_loop.quit; }

void Loop::Reset() {
  Scene::Clear();
  DropTasks();
  if (s_parts.reset) s_parts.reset();
  // Comes last and drops the listeners along with the clocks. s_parts is left alone, so the
  // engine's stages stay connected.
  s_loop = LoopState();
}

float LeftOutSeconds() { return s_loop.leftOut; }
void PassAsleep(double seconds) { s_slept = s_slept + seconds; }

float Time::Delta() { return s_loop.delta; }
float Time::RealDelta() { return s_loop.realDelta; }
// While a level runs, tasks wait in steps, so even a wait begun in a frame callback is measured on
// the step clock.
double Time::Scaled() { return s_loop.inStep || s_loop.levelRuns ? s_loop.stepTime : s_loop.frameTime; }
double Time::Real() {
  // Set by the first call, so real time counts from there; Reset does not set it back.
  static const double start = SecondsSinceBoot();
  return SecondsSinceBoot() - start + s_slept;
}
uint64_t Time::Frame() { return s_loop.frame; }
uint64_t Time::Step() { return s_loop.step; }
float Time::StepLength() { return s_loop.stepLength; }
float Time::Scale() { return s_loop.scale; }
// A negative scale becomes 0, at which RunFrame adds nothing to due while drawing goes on.
void Time::SetScale(float scale) { s_loop.scale = std::max(0.0f, scale); }
void Time::SetStepLength(float seconds) { s_loop.stepLength = seconds; }

}  // namespace engine
