/*
 * Checks how a controller's reports of 64 bytes become buttons and sticks, and how an input source
 * plays them out frame by frame. Reports are put together byte by byte and go either straight to
 * the decoder or, in Base64, into a JSON batch that a callback hands over once and empties. The
 * steps of the second test build on one another: the source remembers its last state, and a batch
 * it can't read ends its work, so that case has to come last.
 */
#include "app/device/Switch2Gamepad.h"

#include <gtest/gtest.h>

#include "core/Encoding.h"
#include "engine/input/GameInput.h"

namespace {

using app::Switch2BridgeInputSource;
using app::Switch2UsbReport;

// Bytes that aren't named stay zero. Byte 0 tells the kind of report: 9 and 5 are decoded here, 7
// is refused.
std::string Report(std::initializer_list<std::pair<size_t, int>> bytes) {
  std::string report(64, '\0');
  for (const auto& [at, value] : bytes) report[at] = char(value);
  return report;
}

// Two numbers of 12 bits in three bytes.
std::string Packed(int x, int y) { return {char(x), char(x >> 8 | (y & 15) << 4), char(y >> 4)}; }

TEST(Switch2GamepadTest, ReportsAreDecodedByTheirKind) {
  std::string nine = Report({{0, 9}, {3, 18}, {4, 16}});
  // Bytes 6 to 11 hold both sticks, three bytes each. The ends 0 and 4095 become -1 and 1, the
  // middle 2048 becomes 0, and 3072 lies about half way up.
  nine.replace(6, 6, Packed(0, 4095) + Packed(2048, 3072));
  const auto first = Switch2UsbReport::TryDecode(nine);
  ASSERT_TRUE(first);
  EXPECT_EQ(first->Buttons0, 18);
  EXPECT_EQ(first->Buttons1, 16);
  EXPECT_EQ(first->Move, engine::Vec2(-1, 1));
  EXPECT_EQ(first->Scroll.x, 0);
  EXPECT_NEAR(first->Scroll.y, 0.5f, 0.001f);

  // This kind keeps its buttons in other bytes and bits: 0x48 in byte 5 has to come out as 2 + 16
  // = 18, as the first kind has it.
  const auto second = Switch2UsbReport::TryDecode(Report({{0, 5}, {5, 0x48}, {7, 0x40}}));
  ASSERT_TRUE(second);
  EXPECT_EQ(second->Buttons0, 18) << "A and the shoulder";
  EXPECT_EQ(second->Buttons1, 16);

  // For each stick a middle and two ways, 18 bytes in all. With the middle at 1000 and a way of
  // 500, x = 2048 gives (2048 - 1000) / 500, about 2.1, which is cut to 1. A middle of 4095 taken
  // at its word would turn the full y into 0.
  const std::string middle = Packed(1000, 4095), ways = Packed(500, 500);
  const auto own = Switch2UsbReport::TryDecode(nine, middle + ways + ways + middle + ways + ways);
  EXPECT_EQ(own->Scroll.x, 1) << "beyond this controller's own way";
  EXPECT_EQ(own->Move.y, 1) << "a middle at the edge is none";

  EXPECT_FALSE(Switch2UsbReport::TryDecode(nine.substr(1)));
  EXPECT_FALSE(Switch2UsbReport::TryDecode(Report({{0, 7}})));
}

TEST(Switch2GamepadTest, EachChangeOfButtonsIsSeenForAFrame) {
  std::string batch;
  const auto add = [&](int buttons) {
    batch +=
        (batch.empty() ? R"({"items": [")" : R"(", ")") + core::Base64Encode(Report({{0, 9}, {3, buttons}}));
  };
  for (int buttons : {0, 2, 2, 0}) add(buttons);
  batch += R"("], "calibration": ""})";
  Switch2BridgeInputSource pad([&] { return std::exchange(batch, ""); });
  // Four reports make three frames, since the two equal ones in a row count as one. The fourth
  // read finds no new batch and keeps the last state, still connected.
  for (bool isPressed : {false, true, false, false}) {
    const engine::GamepadInputSample sample = pad.Read();
    EXPECT_TRUE(sample.Connected);
    EXPECT_EQ(sample.Confirm, isPressed);
  }
  const int before = engine::GameInput::CancelVersion();
  batch = R"({"items": ["disconnected"], "calibration": ""})";
  EXPECT_FALSE(pad.Read().Connected);
  EXPECT_GT(engine::GameInput::CancelVersion(), before);

  batch = "no batch";
  EXPECT_FALSE(pad.Read().Connected);
  batch.clear();
  add(2);
  batch += R"("], "calibration": ""})";
  EXPECT_FALSE(pad.Read().Connected) << "what has failed isn't asked again";
}

}  // namespace
