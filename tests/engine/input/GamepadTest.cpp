// A controller moves the one pointer.
#include "engine/input/GamepadPointer.h"
#include "support/InterfacePage.h"

namespace {

using namespace engine;

// What a test puts into held is read again in every poll until the test changes it, as with a
// stick or button that stays pressed.
struct Pad : IGamepadInputSource {
  GamepadInputSample held;
  GamepadInputSample Read() override { return held; }
};

struct Listens : Component, PointerClickHandler, PointerUpHandler {
  int clicks = 0, cancelled = 0;
  void OnPointerClick(PointerEvent&) override { ++clicks; }
  // Adds one for a cancelled release and nothing for an ordinary one, so clicks and cancels can be
  // told apart.
  void OnPointerUp(PointerEvent& event) override { cancelled += event.isCancelled; }
};

struct GamepadTest : tests::InterfacePage {
  Pad pad;
  Listens* button = nullptr;
  void SetUp() override {
    InterfacePage::SetUp();
    GameInput::EnsureCreated();
    GamepadPointerService::SetSource(&pad);
    pad.held = {.Connected = true, .Device = "one"};
    button = Box("Button", {700, 900, 200, 120}).GetNode().Add<Listens>();
    Frame(2);
  }
  static const GamepadPointerState& State() { return GamepadPointerService::State(); }
  void Steer(Vec2 stick, int frames) {
    pad.held.Move = stick;
    Frame(frames);
    pad.held.Move = {};
    // One more frame with the stick centred, so the next check or press finds the cursor at rest.
    Frame();
  }
};

TEST_F(GamepadTest, TheStickMovesTheCursorAndConfirmClicks) {
  EXPECT_EQ(State().Position, Vec2(540, 960));
  Steer({0.15f, 0}, 10);
  EXPECT_FALSE(State().Active) << "a stick never rests quite in its middle";
  Steer({1, 0}, 13);  // 1.2 widths of the page a second
  // A frame moves it 1.2 * 1080 * 0.016 = 20.7 units, so 13 frames end near x = 810. That is
  // inside the button, which spans 700 to 900, and the press below depends on it.
  EXPECT_NEAR(State().Position.x, 540 + 1.2f * 1080 * 13 * 0.016f, 2);
  pad.held.Confirm = true;
  Frame(3);
  EXPECT_TRUE(GameInput::IsHeld());
  pad.held.Confirm = false;
  Frame(3);
  EXPECT_EQ(button->clicks, 1);
  Steer({1, 1}, 1000);
  // Far more frames than the way needs: the cursor stops on the last pixel of a page of 1080 by
  // 1920.
  EXPECT_EQ(State().Position, Vec2(1079, 1919));
}

TEST_F(GamepadTest, WhatTakesItAwayEndsThePressWithoutAClick) {
  const auto unplug = [&] { pad.held = {}; };
  // Confirm stays down here; the new device name alone has to end the press.
  const auto change = [&] { pad.held.Device = "other"; };
  // A tap in the corner, away from the button, sent by way of the window's events while Confirm is
  // still down.
  const auto touch = [&] {
    Window::Events().Notify("touch", {.kind = Kind::PointerDown, .position = {5, 5}, .pointer = 0});
    Window::Events().Notify("touch", {.kind = Kind::PointerUp, .position = {5, 5}, .pointer = 0});
  };
  Steer({1, 0}, 13);
  int cancelled = 0;
  for (const std::function<void()>& take :
       {std::function<void()>(unplug), std::function<void()>(change), std::function<void()>(touch)}) {
    pad.held = {.Connected = true, .Confirm = true, .Device = "one"};
    Frame(3);
    ASSERT_TRUE(State().IsHeld);
    take();
    Frame(3);
    // The expected count grows by one a round, so a press that is cancelled twice fails as well as
    // one that isn't cancelled.
    EXPECT_EQ(button->cancelled, ++cancelled);
    EXPECT_FALSE(State().IsHeld) << "confirm has to be released first";
    // Lets go of Confirm and brings the first device back; otherwise the next round's press would
    // still be blocked.
    pad.held = {.Connected = true, .Device = "one"};
    Frame(3);
  }
  EXPECT_EQ(button->clicks, 0);
}

}  // namespace
