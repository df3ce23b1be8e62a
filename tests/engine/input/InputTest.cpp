/*
 * Feeds window events into the input and records, as one letter each, what fixed steps and drawn
 * frames see of them. Input::Feed queues the events, the loop then runs the two GameInput ticks,
 * and the fixture's callbacks read GameInput::Frame(). Most expectations are therefore strings in
 * which a letter stands for one step. Loop and GameInput keep static state, so it is reset around
 * every test.
 */
#include <gtest/gtest.h>

#include "engine/input/GameInput.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"

namespace {

using namespace engine;

// What the fixed steps and the drawn frames see: "D" down, "h" held, "U" up, "C" cancelled, "." nothing.
struct InputTest : testing::Test {
  void SetUp() override {
    Loop::Reset();
    GameInput::Reset();
    Loop::Parts() = {.pointers = &GameInput::Tick, .input = &GameInput::TickFixed};
    // The callbacks point at this fixture. Resetting the loop drops them, without which a second
    // SetUp in the same test would record each letter twice.
    Loop::StepTicks().Add(On<&InputTest::OnStep>(this));
    Loop::FrameTicks().Add(On<&InputTest::OnFrame>(this));
  }
  void TearDown() override {
    Loop::Parts() = {};
    Loop::Reset();
    GameInput::Reset();
  }
  // The order decides when several flags are set: a cancel hides the rest, and the first step of a
  // press is 'D' rather than 'h' although the finger is held.
  static char Letter(const PointerFrame& frame) {
    if (frame.Canceled) return 'C';
    if (frame.Down) return 'D';
    if (frame.Up) return 'U';
    return frame.IsHeld ? 'h' : '.';
  }
  void OnStep() {
    steps += Letter(GameInput::Frame());
    positions.push_back(GameInput::Position().x);
    // Adds one for each step that sees the key, so a press seen by three steps of one frame would
    // count as 3.
    backs += GameInput::BackPressed();
  }
  void OnFrame() { frames += Letter(GameInput::Frame()); }
  using Kind = WindowEvent::Kind;
  static void Feed(Kind kind, Vec2 at = {}, int finger = 0) {
    Input::Feed({.kind = kind, .position = at, .pointer = finger});
  }

  std::string steps, frames;
  std::vector<float> positions;
  int backs = 0;
};

TEST_F(InputTest, EveryStepSeesOneFrameOfTheFinger) {
  struct Case {
    const char* what;
    int stepsEach;
    const char *steps, *frames;
  };
  // A press and a release that arrive together are still spread out. With three steps to a frame
  // the first frame covers "Dhh" and the second "U..", so each drawn frame shows one change. With
  // 0 there are more frames than steps, and neither side may miss or repeat the tap.
  const Case cases[] = {{"one step each", 1, "DU....", "DU...."},
                        {"three steps in a frame", 3, "DhhU..", "DU"},
                        {"more frames than steps", 0, "DU....", "DU.........."}};
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    // Begins each case with a fresh loop and input. The recorded strings belong to the fixture and
    // aren't touched by this, so they are cleared separately.
    TearDown();
    SetUp();
    steps = frames = "";
    Feed(Kind::PointerDown);
    Feed(Kind::PointerUp);
    Loop::RunSteps(6, nullptr, nullptr, c.stepsEach);
    EXPECT_EQ(steps, c.steps);
    // Compared only as far as the expected text reaches, as the number of drawn frames isn't what
    // is tested.
    EXPECT_EQ(frames.substr(0, std::string(c.frames).size()), c.frames);
  }
}

TEST_F(InputTest, ASwipeIsSeenBeforeItEnds) {
  Feed(Kind::PointerDown, {10, 0});
  Feed(Kind::PointerMove, {50, 0});
  Feed(Kind::PointerUp, {90, 0});
  Loop::RunSteps(4);
  EXPECT_EQ(steps, "DhU.");
  // The first step reports the press at 10. The held step that follows is already at the newest
  // place, 90, and not at the 50 of the move, and the release comes a step later.
  EXPECT_EQ(positions, (std::vector<float>{10, 90, 90, 90})) << "the press is where it was";
}

TEST_F(InputTest, FramesWithoutAStepLoseNothing) {
  // Four drawn frames, then one with all their steps.
  Feed(Kind::PointerDown);
  // The four frames last 0.004 s together, too short for a step. With the press above, five
  // changes are waiting: down, up, down, up, down.
  for (int frame = 0; frame < 4; ++frame) {
    Loop::RunFrame(0.001);
    Feed(frame % 2 ? Kind::PointerDown : Kind::PointerUp);
  }
  // Now 0.094 s have gathered, enough for five steps of 0.016 s, and each takes one change in
  // order.
  Loop::RunFrame(0.09);
  EXPECT_EQ(steps.substr(0, 5), "DUDUD");
}

TEST_F(InputTest, AChangeOfFingerCancelsInsteadOfReleasing) {
  Feed(Kind::PointerDown, {10, 0}, 0);
  Feed(Kind::PointerDown, {500, 0}, 1);
  Loop::RunSteps(1);
  EXPECT_TRUE(GameInput::Frame().HasSecondaryTouch);
  const int version = GameInput::CancelVersion();
  Feed(Kind::PointerCancel, {10, 0}, 0);
  Loop::RunSteps(2);
  // The first finger's cancel gives 'C'. The second is still down, yet the next step sees nothing;
  // it has to be lifted and put down again before "Dh" follows.
  EXPECT_EQ(steps, "DC.") << "the second finger doesn't take over";
  EXPECT_GT(GameInput::CancelVersion(), version);
  Feed(Kind::PointerUp, {500, 0}, 1);
  Loop::RunSteps(1);
  Feed(Kind::PointerDown, {500, 0}, 1);
  Loop::RunSteps(2);
  EXPECT_EQ(steps, "DC..Dh");
}

TEST_F(InputTest, APinchIsMeasuredBetweenTwoFingers) {
  Feed(Kind::PointerDown, {100, 0}, 0);
  Feed(Kind::PointerDown, {200, 0}, 1);
  Loop::RunSteps(1);
  EXPECT_TRUE(GameInput::Frame().SecondaryTouchBegan);
  Feed(Kind::PointerMove, {50, 0}, 0);
  Feed(Kind::PointerMove, {230, 0}, 1);
  Loop::RunSteps(1);
  // The distance grows from 100 to 230 - 50 = 180. Both moves fall into one step and add up to 80.
  EXPECT_EQ(GameInput::Frame().PinchDelta, 80);
  EXPECT_FALSE(GameInput::Frame().SecondaryTouchBegan);
  EXPECT_EQ(GameInput::TouchCount(), 2);
}

TEST_F(InputTest, OneOfTwoFingersIsSeenWhereOneIsEnough) {
  GameInput::SetAllowMultiTouch(false);
  Loop::RunSteps(1);
  // Drops the letter of the step that ran after the switch, so the strings below begin with the
  // first press.
  steps.clear();
  Feed(Kind::PointerDown, {10, 0}, 0);
  Feed(Kind::PointerDown, {500, 0}, 1);
  Feed(Kind::PointerUp, {500, 0}, 1);
  Loop::RunSteps(2);
  EXPECT_EQ(steps, "Dh");
  EXPECT_EQ(GameInput::TouchCount(), 1);
  Feed(Kind::PointerUp, {10, 0}, 0);
  Feed(Kind::PointerDown, {500, 0}, 1);
  Loop::RunSteps(3);
  // The lift and the next finger's press arrive together but get a step each: 'U', then 'D', then
  // 'h'.
  EXPECT_EQ(steps, "DhUDh") << "the next finger may follow at once";
}

TEST_F(InputTest, WhatIsHeldThroughACancelIsIgnoredUntilReleased) {
  GameInput::EnsureCreated();
  Feed(Kind::PointerDown);
  Loop::RunSteps(1);
  Loop::PauseChanged().Notify("pause", true);
  Feed(Kind::PointerMove, {50, 0});
  Loop::RunSteps(2);
  Feed(Kind::PointerUp, {50, 0});
  Loop::RunSteps(1);
  Feed(Kind::PointerDown, {50, 0});
  Loop::RunSteps(1);
  // Step by step: the press, the cancel by the pause, one step that ignores the finger still down,
  // one for its release, and then a new press that counts again.
  EXPECT_EQ(steps, "DC..D");
}

TEST_F(InputTest, TooManyUnreadFramesCancelTheGesture) {
  const int version = GameInput::CancelVersion();
  for (int i = 0; i < 70; ++i) {
    Feed(Kind::PointerDown);
    Feed(Kind::PointerUp);
  }
  // A frame of no time brings no fixed step, so the 140 changes are drawn one by one while no step
  // reads them.
  for (int i = 0; i < 140; ++i) Loop::RunFrame(0);
  Loop::RunSteps(1);
  // However many changes were dropped, the gesture is cancelled once.
  EXPECT_EQ(GameInput::CancelVersion(), version + 1);
}

TEST_F(InputTest, TheBackKeyReachesExactlyOneStep) {
  // One step to a frame, three steps to a frame, and frames without a step: in each the key must
  // be seen once, or a single press would go back several times or not at all.
  for (int stepsEach : {1, 3, 0}) {
    backs = 0;
    Input::Feed({.kind = Kind::KeyDown, .key = Key::Back});
    Input::Feed({.kind = Kind::KeyUp, .key = Key::Back});
    Loop::RunSteps(6, nullptr, nullptr, stepsEach);
    EXPECT_EQ(backs, 1);
  }
}

TEST_F(InputTest, TheMouseIsAPointerToo) {
  Feed(Kind::PointerMove, {10, 20}, WindowEvent::Mouse);
  Feed(Kind::PointerDown, {10, 20}, WindowEvent::Mouse);
  Feed(Kind::PointerMove, {30, 20}, WindowEvent::Mouse);
  Loop::RunSteps(2);
  EXPECT_EQ(steps, "Dh");
  // The move before the press is mere hovering. The press is reported at 10 and the move after it
  // in the next step, which gives the delta of 20.
  EXPECT_EQ(positions, (std::vector<float>{10, 30}));
  EXPECT_EQ(GameInput::Frame().Delta.x, 20);
  // A mouse drives the pointer but isn't counted as a touch.
  EXPECT_EQ(GameInput::TouchCount(), 0);
  Input::Feed({.kind = Kind::Wheel, .scroll = {0, 2}});
  Loop::RunSteps(1);
  EXPECT_EQ(GameInput::Frame().ZoomDelta, 2);
}

}  // namespace
