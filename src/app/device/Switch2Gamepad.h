#pragma once
// The game doesn't use this yet.
// The controller 057e:2069, which phones don't offer as one. The phone's own code opens it over USB and hands its
// reports on; who does so makes it the game's controller:
//
//   Switch2BridgeInputSource controller([] { return bridge.drain(); });
//   engine::GamepadPointerService::SetSource(&controller);
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/window/Gamepad.h"

namespace app {

struct Switch2UsbReport {
  int Buttons0 = 0, Buttons1 = 0;
  engine::Vec2 Move, Scroll;  // the sticks, -1 to 1

  // A report of 64 bytes. The calibration has 18, or none: each stick's middle, and its ways up and down.
  static std::optional<Switch2UsbReport> TryDecode(std::string_view report,
                                                   std::string_view calibration = {});
};

class Switch2BridgeInputSource : public engine::IGamepadInputSource {
 public:
  // What has come since it was last asked: {"items": [report in Base64...], "calibration": Base64}. In place of a
  // report "overflow" (some were lost) and "disconnected". One that fails isn't asked again.
  using Drain = std::function<std::string()>;
  explicit Switch2BridgeInputSource(Drain drain) : m_drain(std::move(drain)) {}

  engine::GamepadInputSample Read() override;
  void SetSuspended(bool isSuspended);

 private:
  void AcceptBatch(std::string_view json);
  void Accept(const Switch2UsbReport& report);
  void ClearPackets();

  Drain m_drain;
  std::string m_calibration;
  std::deque<Switch2UsbReport> m_pending;  // whose buttons have changed: each is seen for a frame
  std::optional<Switch2UsbReport> m_received;
  double m_lastReceived = 0;
  bool m_isSuspended = false;
};

}  // namespace app
