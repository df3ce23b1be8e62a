#pragma once
// The game controller that was plugged in first, as it is held at this moment.
#include <string>

#include "engine/base/Math.h"

namespace engine {

struct GamepadInputSample {
  bool Connected = false;
  bool Confirm = false, Cancel = false, ZoomOut = false, ZoomIn = false;  // buttons that are held
  Vec2 Move, Scroll;   // left and right stick, -1 to 1, up positive
  std::string Device;  // another one when the controller was changed
};

class IGamepadInputSource {
 public:
  virtual ~IGamepadInputSource() = default;
  virtual GamepadInputSample Read() = 0;
  virtual bool CanRumble() { return false; }
  virtual void Rumble(int /*milliseconds*/, float /*strength*/) {}  // to 1
};

// Of the system. Nothing is connected while no window is open.
class WindowGamepad : public IGamepadInputSource {
 public:
  GamepadInputSample Read() override;
  bool CanRumble() override;
  void Rumble(int milliseconds, float strength) override;
};

}  // namespace engine
