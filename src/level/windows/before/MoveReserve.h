#pragma once
// Moves that the player has put aside before a level: a badge beside the counter, until the others have run
// out. Nothing is seen of them without the level's screen.
//
//   MoveReserve::FlyIn(card, begin);      // they were bought there
//   MoveReserve::Pour([] { Begin(); });   // into the counter; then this follows
#include <functional>

#include "engine/scene/Node.h"

namespace level {

class MoveReserve {
 public:
  static void Show();  // as it is, or not at all
  static void FlyIn(const engine::Node& from, std::function<void()> landed);
  static void Pour(std::function<void()> poured);

 private:
  static bool PutUp();  // the badge, if there is anything to show
  static void TakeDown();
  static inline engine::Ref<engine::Node> s_badge;
};

}  // namespace level
