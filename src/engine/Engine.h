#pragma once
// Starts the engine's parts, runs the game until it ends, and stops them again.
#include <string>
#include <vector>

#include "engine/window/Window.h"

namespace engine {

class Engine {
 public:
  struct Options {
    bool headless = false;  // no window, no sound; as many steps a second as the processor gives
    Window::Options window;
    std::vector<std::string> packages;  // to mount, later ones over earlier ones
    bool sound = true;
  };
  // Throws std::runtime_error when a package or the screen is missing.
  static void Start(const Options& options);
  static void Run();  // until Loop::Quit
  static void Stop();

  // Puts the parts in their places in the loop and lets templates name their components. Start does it; tests that
  // need no window call it alone.
  static void Connect();
};

}  // namespace engine
