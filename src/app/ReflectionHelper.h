#pragma once
// Makes the managers that live as long as the game, in a fixed order. Those that hear of things by the event
// bus are all there before anything happens.
namespace app {

class ReflectionHelper {
 public:
  static void InitializeSingletonManagers();
};

}  // namespace app
