#pragma once
// While an event with a list of its own runs, that list has a tab among the boards. Its folder says so in Register.cpp:
//
//   const core::Registration<social::EventBoard> s_board([](social::EventBoard& board) {
//     board = {.IsOpen = [] { return Contest().IsOpen(); }, .Show = &ShowTheTen};
//   });
#include "core/Registration.h"
#include "engine/scene/Node.h"
#include "ui/guides/EnGuideType.h"

namespace social {

struct EventBoard {
  bool (*IsOpen)() = [] { return false; };
  bool (*HasNews)() = [] { return false; };  // the player has climbed since he looked
  ui::EnGuideType guide = {};                // that leads to it the first time
  bool (*NeedsGuide)() = [] { return false; };
  void (*Show)(engine::Node* root) = [](engine::Node*) {};  // each time the player turns to it
  static const EventBoard& Get() {
    static const EventBoard board = [] {
      EventBoard filled;
      core::Registration<EventBoard>::FillAll(filled);
      return filled;
    }();
    return board;
  }
};

}  // namespace social
