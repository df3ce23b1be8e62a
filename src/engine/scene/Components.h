#pragma once
// The lists of running components behind the loop's callbacks. Only the loop and Node use it.
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

class Components {
 public:
  static void RunFixed();
  static void RunFrame();
  static void RunLate();

 private:
  friend class Component;
  friend class Node;
  static void Create(Component& component);  // once
  static void SetRunning(Component& component, bool running);
  static bool IsEnding(const Component& component);  // or its node: then nothing of it starts any more
  static void RunStarted();
};

}  // namespace engine
