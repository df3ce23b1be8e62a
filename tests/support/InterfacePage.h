#pragma once
#include <gtest/gtest.h>

#include "engine/input/GameInput.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Register.h"

namespace tests {

// An empty page of 1080 × 1920 under a canvas, and a finger to touch it with. Runs the input and the layout
// at their places in the loop, as the engine does.
struct InterfacePage : testing::Test {
  void SetUp() override {
    Forget();
    engine::Loop::Parts() = {.pointers = &engine::EventSystem::Deliver,
                             .input = &engine::GameInput::TickFixed,
                             .layout = &engine::Layout::Settle};
    canvas = engine::Node::Create("Canvas")->Add<engine::Canvas>();
    canvas->GetNode().Add<engine::GraphicRaycaster>();
    Frame();
  }
  void TearDown() override {
    Forget();
    engine::Loop::Parts() = {};
  }
  static void Forget() {
    engine::Loop::Reset();
    engine::ResetInterface();
  }

  static void Frame(int count = 1) { engine::Loop::RunSteps(count); }

  // A box with its lower left corner there, in units from that of the parent.
  engine::RectTransform& Box(const char* name, engine::Rect place, engine::Node* parent = nullptr) {
    engine::Node* node = engine::Node::Create(name, parent ? parent : &canvas->GetNode());
    auto* image = node->Add<engine::Image>();
    engine::RectTransform& rectangle = image->Rectangle();
    rectangle.SetAnchors({0, 0});
    rectangle.SetPivot({0, 0});
    rectangle.SetAnchoredPosition(place.Min());
    rectangle.SetSize(place.Size());
    return rectangle;
  }

  using Kind = engine::WindowEvent::Kind;
  static void Feed(Kind kind, engine::Vec2 at, int finger = 0) {
    engine::Input::Feed({.kind = kind, .position = at, .pointer = finger});
  }
  static void Touch(engine::Vec2 at, int finger = 0) { Feed(Kind::PointerDown, at, finger), Frame(); }
  static void Move(engine::Vec2 to, int finger = 0) { Feed(Kind::PointerMove, to, finger), Frame(); }
  static void Lift(engine::Vec2 at, int finger = 0) { Feed(Kind::PointerUp, at, finger), Frame(); }
  static void Tap(engine::Vec2 at) { Touch(at), Lift(at), Frame(); }

  engine::Canvas* canvas = nullptr;
};

}  // namespace tests
