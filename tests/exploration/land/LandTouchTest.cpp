// Fingers on the land, and on what is pinned to it.
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandPin.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/land/MapInputProvider.h"
#include "support/InterfacePage.h"

namespace exploration {
namespace {

using engine::Vec2;

// Counts the clicks that reach it, so a test can tell a tap on the price, which must raise the
// count, from a drag that begins there, which must not.
struct Price : engine::Component, engine::PointerClickHandler {
  int taps = 0;
  void OnPointerClick(engine::PointerEvent&) override { ++taps; }
};

struct LandTouchTest : tests::InterfacePage {
  void SetUp() override {
    InterfacePage::SetUp();
    camera = engine::Node::Create("Camera")->Add<MapCameraController>();
    camera->GetNode().SetPosition({20, 30, -10});
    camera->SetCameraBounds({0, 0}, {40, 60});
    camera->Init();
    camera->SetCameraOrthographicSize(10);
    Box("Touch", {0, 0, 1080, 1920}).GetNode().Add<MapInputProvider>();
    engine::Node& node = Box("Price", {0, 0, 200, 100}, LandPin::Layer()).GetNode();
    price = node.Add<Price>();
    node.Add<LandPin>()->SetPoint({22, 32});
    Frame();
  }
  Vec2 OnScreen(Vec2 point) const { return camera->WorldToScreenPoint(point).XY(); }
  Vec2 Place() const { return camera->GetNode().Position().XY(); }

  MapCameraController* camera = nullptr;
  Price* price = nullptr;
};

TEST_F(LandTouchTest, ADragMovesTheLandAlsoWhenItBeginsOnAPriceAndATapOnThatPays) {
  // Half of the box's 200 by 100 is added, so the finger lands in its middle.
  const Vec2 onPrice = OnScreen({22, 32}) + Vec2{100, 50};  // its corner stands there
  Tap(onPrice);
  EXPECT_EQ(price->taps, 1);
  EXPECT_EQ(Place(), Vec2(20, 30));

  // Both starts are worked out before the loop runs. The second is therefore the pixel where {18,
  // 26} stood before the first drag moved the land.
  for (const Vec2 begin : {onPrice, OnScreen({18, 26})}) {
    const Vec2 before = Place();
    Touch(begin);
    // Ten moves of 30 pixels to the left end where the finger is lifted, 300 from the start. The
    // camera goes the other way, so its x grows.
    for (int i = 1; i <= 10; ++i) Move(begin - Vec2{30, 0} * float(i));
    Lift(begin - Vec2{300, 0});
    Frame(200);
    EXPECT_GT(Place().x, before.x + 2);
    EXPECT_EQ(price->taps, 1) << "that was no tap";
  }
  // The price is placed on the canvas and its point on the land. Both are turned into pixels of
  // the screen before they are compared.
  const Vec2 pinned = canvas->WorldToScreen(price->GetNode().Position());
  EXPECT_NEAR((pinned - OnScreen({22, 32})).Length(), 0, 1) << "it has stayed over its point";
}

TEST_F(LandTouchTest, WhatIsTouchedStaysUnderASlowFinger) {
  const Vec2 touched{18, 26}, begin = OnScreen(touched), end = begin + Vec2{-240, 160};
  Touch(begin);
  // 240 by 160 pixels in 80 moves are 3 and 2 pixels a move, slow enough that the land must
  // neither lag behind nor glide on afterwards.
  for (int i = 1; i <= 80; ++i) Move(begin + (end - begin) * (float(i) / 80));
  Frame(30);
  EXPECT_NEAR((OnScreen(touched) - end).Length(), 0, 2);
  Lift(end);
  Frame(60);
  EXPECT_NEAR((OnScreen(touched) - end).Length(), 0, 2) << "it was let go at rest";

  Touch(end);
  Move(end + Vec2{60, 0});
  core::EventDispatcher::Notify(exploration::event::SetFogExplorationMapClickable, false);
  // Taken after the event but before the finger goes on: the drag that is already under way must
  // end there, too, not only new ones.
  const Vec2 place = Place();
  Move(end + Vec2{200, 0});
  Lift(end + Vec2{200, 0});
  EXPECT_EQ(Place(), place) << "a film has begun";
}

TEST_F(LandTouchTest, TwoFingersZoom) {
  Touch({400, 900}, 0);
  Touch({700, 900}, 1);
  // The second finger goes from 700 to 900 while the first rests at 400, so their distance grows
  // from 300 to 500 pixels and the size must fall from 10 to below 9.
  for (int i = 1; i <= 10; ++i) Move({700.0f + 20 * float(i), 900}, 1);
  EXPECT_LT(camera->GetCurrentCameraOrthoSize(), 9);
  EXPECT_EQ(camera->State(), MapCameraController::CameraState::Zooming);
  Lift({900, 900}, 1);
  Lift({400, 900}, 0);
  EXPECT_EQ(camera->State(), MapCameraController::CameraState::Idle);
}

}  // namespace
}  // namespace exploration
