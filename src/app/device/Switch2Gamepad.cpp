/*
 * Turns a controller's raw USB reports into the samples the game reads. Each Read first drains the
 * bridge: AcceptBatch unpacks the JSON, TryDecode reads each report and Accept stores it. Reports
 * with changed buttons wait in a queue, from which each Read takes one; a moved stick only
 * replaces the newest state. After a second without reports, the controller counts as gone.
 */
#include "app/device/Switch2Gamepad.h"

#include <algorithm>

#include "core/Encoding.h"
#include "engine/base/Guard.h"
#include "engine/base/Json.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Time.h"

namespace app {
namespace {

constexpr double StaleSeconds = 1;
constexpr size_t MaxPendingPackets = 128;
constexpr int ButtonB = 1, ButtonA = 2, Shoulder = 16;
constexpr size_t kReportSize = 64, kCalibrationSize = 18;

// Where char is signed, a byte from 0x80 up would come out negative and spoil the shifts without
// the cast.
int ByteAt(std::string_view bytes, size_t at) { return uint8_t(bytes[at]); }

// Two numbers of 12 bits.
struct Pair {
  int x, y;
};
// The middle byte is shared: its low half tops x, its high half starts y. 0x34 0x12 0xAB gives x =
// 0x234 and y = 0xAB1.
Pair PairAt(std::string_view bytes, size_t at) {
  const int low = ByteAt(bytes, at), middle = ByteAt(bytes, at + 1), high = ByteAt(bytes, at + 2);
  return {low | (middle & 0x0F) << 8, middle >> 4 | high << 4};
}

float Normalized(int value, int center, int above, int below) {
  constexpr int kHighest = 4095, kCenter = 2048, kAbove = 2047, kBelow = 2048;
  // Missing calibration arrives here as zeros. One bad value replaces all three, and the division
  // below never meets a 0.
  if (center < 1 || center >= kHighest || above < 1 || below < 1)
    center = kCenter, above = kAbove, below = kBelow;
  const int way = value - center;
  // A stick can go past its calibrated way: 1800 of 1500 would be 1.2 and becomes 1.
  return std::clamp(float(way) / float(way >= 0 ? above : below), -1.0f, 1.0f);
}

engine::Vec2 StickAt(std::string_view report, size_t at, std::string_view calibration, size_t base) {
  const Pair value = PairAt(report, at);
  Pair center{0, 0}, above{0, 0}, below{0, 0};
  if (calibration.size() == kCalibrationSize) {
    center = PairAt(calibration, base);
    above = PairAt(calibration, base + 3);
    below = PairAt(calibration, base + 6);
  }
  return {Normalized(value.x, center.x, above.x, below.x), Normalized(value.y, center.y, above.y, below.y)};
}

}  // namespace

std::optional<Switch2UsbReport> Switch2UsbReport::TryDecode(std::string_view report,
                                                            std::string_view calibration) {
  // The fixed offsets below rely on this size.
  if (report.size() != kReportSize) return {};
  Switch2UsbReport state;
  size_t sticks = 0;
  switch (ByteAt(report, 0)) {
    case 0x09:
      state.Buttons0 = ByteAt(report, 3);
      state.Buttons1 = ByteAt(report, 4);
      sticks = 6;
      break;
    case 0x05:
      // Moves the bits to where the other kind of report has them: 0x08 becomes 2, ButtonA, and
      // 0x40 becomes 16, Shoulder.
      state.Buttons0 = ByteAt(report, 5) >> 2 & (ButtonA | ButtonB | Shoulder);
      state.Buttons1 = ByteAt(report, 7) >> 2 & Shoulder;
      sticks = 11;
      break;
    default:
      return {};
  }
  state.Move = StickAt(report, sticks, calibration, 0);
  state.Scroll = StickAt(report, sticks + 3, calibration, 9);
  return state;
}

engine::GamepadInputSample Switch2BridgeInputSource::Read() {
  if (m_drain && !m_isSuspended && !engine::Guarded("the controller", [this] {
        if (const std::string batch = m_drain(); !batch.empty()) AcceptBatch(batch);
      })) {
    m_drain = nullptr;
  }
  if (!m_received || engine::Time::Real() - m_lastReceived > StaleSeconds) return {};
  Switch2UsbReport now = *m_received;
  // Oldest first: if A goes down and up within one batch, one Read shows it pressed and the next
  // released.
  if (!m_pending.empty()) {
    now = m_pending.front();
    m_pending.pop_front();
  }
  return {.Connected = true,
          .Confirm = (now.Buttons0 & ButtonA) != 0,
          .Cancel = (now.Buttons0 & ButtonB) != 0,
          .ZoomOut = (now.Buttons1 & Shoulder) != 0,
          .ZoomIn = (now.Buttons0 & Shoulder) != 0,
          .Move = now.Move,
          .Scroll = now.Scroll,
          .Device = "switch2-usb-bridge:057e:2069"};
}

void Switch2BridgeInputSource::AcceptBatch(std::string_view json) {
  const engine::Json batch = engine::Json::Parse(json, "controller");
  m_calibration = core::Base64Decode(batch["calibration"].AsString());
  for (const engine::Json& item : batch["items"].Items()) {
    const std::string& text = item.AsString();
    if (text == "overflow" || text == "disconnected") {
      // The release of a held button may be among what was lost, so nothing from before is kept.
      ClearPackets();
      engine::GameInput::Cancel();
    } else if (const auto report = Switch2UsbReport::TryDecode(core::Base64Decode(text), m_calibration)) {
      Accept(*report);
    }
  }
}

void Switch2BridgeInputSource::Accept(const Switch2UsbReport& report) {
  const double now = engine::Time::Real();
  // After a long silence the old state is no comparison; once it is cleared, the next report is
  // queued whatever its buttons are.
  if (now - m_lastReceived > StaleSeconds) ClearPackets();
  if (!m_received || m_received->Buttons0 != report.Buttons0 || m_received->Buttons1 != report.Buttons1)
    m_pending.push_back(report);
  m_received = report;
  m_lastReceived = now;
  if (m_pending.size() <= MaxPendingPackets) return;
  // Too far behind to catch up: the queue is dropped, but m_received stays, so reading goes on
  // from the newest state.
  m_pending.clear();
  engine::GameInput::Cancel();
}

void Switch2BridgeInputSource::ClearPackets() {
  m_pending.clear();
  m_received.reset();
}

void Switch2BridgeInputSource::SetSuspended(bool isSuspended) {
  m_isSuspended = isSuspended;
  // Done on the way in and out, so that no report from before the change is played afterwards.
  ClearPackets();
}

}  // namespace app
