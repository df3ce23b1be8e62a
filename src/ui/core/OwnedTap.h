#pragma once
// An answer to a tap that knows whose it is. A button has one at a time: whoever replaces somebody else's has made a
// mistake, as that one is never called again.
#include <functional>

#include "engine/scene/Node.h"

namespace ui {

struct OwnedTap {
  const void* owner;
  std::function<void(engine::Node*)> answer;
  void operator()(engine::Node* button) const { answer(button); }
};

}  // namespace ui
