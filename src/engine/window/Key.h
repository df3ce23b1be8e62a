#pragma once
// The keys that the game may ask for: the phone's back key, and what a keyboard gives to text fields and to
// the debug tools.

namespace engine {

// clang-format off
enum class Key {
  None,
  Back,  // the phone's back key; Escape on a keyboard
  Enter, Tab, Space, Backspace, Delete, Insert, Home, End, PageUp, PageDown,
  Left, Right, Up, Down,
  Shift, Control, Alt,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  Minus, Equals, Comma, Period, Slash,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Count
};
// clang-format on

}  // namespace engine
