#pragma once
// What a component implements to hear of the pointer. The topmost graphic under the pointer is asked first,
// then the nodes above it, until one has a component for the event at hand.
//
//   class Card : public Component, public PointerClickHandler {
//     void OnPointerClick(PointerEvent& event) override;
//   };
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Node.h"

namespace engine {

class Graphic;

// A graphic under a point of the screen.
struct PointerHit {
  Ref<Node> node;
  Graphic* graphic = nullptr;  // valid until the next frame
};

// One pointer: a finger, the mouse, or one moved by code. The same object is handed to every component from
// press to release.
struct PointerEvent {
  int pointer = 0;  // a finger's number from 0, or WindowEvent::Mouse
  int button = 0;   // of the mouse: 0 left, 1 right, 2 middle
  Vec2 position;    // pixels from the lower left corner
  Vec2 delta;       // since the last frame
  Vec2 pressPosition;
  Vec2 dragPosition;         // where a drag began: a little way from the press, so that nothing jumps
  Vec2 scroll;               // of the wheel: notches, up and right positive
  int clicks = 0;            // 2 for the second of two quick ones
  bool isDragging = false;   // it has left the place where it was pressed
  bool mayClick = false;     // releasing it over what was pressed is a click
  bool isCancelled = false;  // the phone or the game took the pointer away; nothing was chosen
  Ref<Node> over;            // the topmost under the pointer now
  Ref<Node> pressed;         // what took the press
  Ref<Node> dragged;         // what hears of the drag
  double pressTime = 0;      // Time::Real
};

class PointerEnterHandler {
 public:
  virtual void OnPointerEnter(PointerEvent& event) = 0;
};
class PointerExitHandler {
 public:
  virtual void OnPointerExit(PointerEvent& event) = 0;
};
class PointerDownHandler {
 public:
  virtual void OnPointerDown(PointerEvent& event) = 0;
};
// On what took the press, wherever the pointer is by now.
class PointerUpHandler {
 public:
  virtual void OnPointerUp(PointerEvent& event) = 0;
};
// Pressed and released over the same thing, without a drag in between.
class PointerClickHandler {
 public:
  virtual void OnPointerClick(PointerEvent& event) = 0;
};
// At the press already, for what must stand still under a finger: a list that glides.
class DragReadyHandler {
 public:
  virtual void OnDragReady(PointerEvent& event) = 0;
};
class DragHandler {
 public:
  virtual bool TakesDrag() const { return true; }  // false: it goes to what lies above, such as a list
  virtual void OnBeginDrag(PointerEvent&) {}
  virtual void OnDrag(PointerEvent&) {}
  virtual void OnEndDrag(PointerEvent&) {}
};
// On what lies under the pointer when a drag ends.
class DropHandler {
 public:
  virtual void OnDrop(PointerEvent& event) = 0;
};
class ScrollHandler {
 public:
  virtual void OnScroll(PointerEvent& event) = 0;
};

}  // namespace engine
