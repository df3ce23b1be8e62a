#pragma once
// The clocks. Scaled time runs with the game: it stands still at time scale 0 and is capped after a stall.
// Inside a fixed step the delta is the step's length and the time is the step's; in a drawn frame both are
// the frame's.
#include <cstdint>

namespace engine {

class Time {
 public:
  static float Delta();       // seconds of scaled time since the last call of the same kind
  static float RealDelta();   // seconds on the wall since the last frame
  static double Scaled();     // since the start
  static double Real();       // since the start, and the phone's sleep counts; never set back
  static uint64_t Frame();    // drawn frames since the start
  static uint64_t Step();     // fixed steps since the start
  static float StepLength();  // 0.016 everywhere: the same moves give the same game
  static float Scale();       // steps a second, against normal; never their length
  static void SetScale(float scale);
  static void SetStepLength(float seconds);
};

}  // namespace engine
