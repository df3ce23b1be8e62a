/*
 * Reads the four fall settings at the first call and hands out that same copy from then on.
 */
#include "board/falling/FallingSpeed.h"

#include "config/GameSettings.h"

namespace board {

const FallingSpeed& FallingSpeed::Current() {
  static const FallingSpeed speed = [] {
    const config::GameSettings& s = config::GameSettings::Get();
    return FallingSpeed{s.fallingInitSpeed, s.fallingAcceleration, s.fallingMaxSpeed, s.fallingInterval};
  }();
  return speed;
}

}  // namespace board
