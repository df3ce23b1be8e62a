#pragma once
// The pointer as game code sees it: one finger or the mouse. Asked inside a fixed step, it answers for that
// step; elsewhere, for the drawn frame. Every press and release is seen by exactly one step, in order.
//
//   if (GameInput::Pressed()) m_start = GameInput::Position();
#include "engine/base/Handler.h"
#include "engine/input/PointerFrame.h"

namespace engine {

class GameInput {
 public:
  static const PointerFrame& Frame();
  static Vec3 Position() { return Frame().Position; }
  static bool Pressed() { return Frame().Down; }
  static bool IsHeld() { return Frame().IsHeld; }
  static int TouchCount() { return Frame().TouchCount; }
  static bool TouchMoved() { return Frame().TouchMoved; }
  static bool AnyKey() { return Frame().AnyKey; }
  static bool AnyPointerPressed() { return Frame().AnyPointerPressed; }
  static bool BackPressed();                   // the phone's back key; Escape on a keyboard
  static void SetAllowMultiTouch(bool allow);  // a change cancels the pointer

  static void Cancel();        // takes the pointer away from whoever follows it, until it is released
  static int CancelVersion();  // raised by every cancel

  // --- for the loop ---
  static void EnsureCreated();  // listens to the window, its focus and its pauses
  static void Tick();           // before the steps of every drawn frame; EventSystem::Deliver does it
  static void TickFixed();      // Loop::Parts().input: the next buffered frame, for the coming step
  static void Reset();

  // --- the game doesn't call these yet ---
  static bool Released() { return Frame().Up; }
  static bool IsCancelingPointer();  // while the interface is told of one
  static HandlerList<>& Canceled();
};

}  // namespace engine
