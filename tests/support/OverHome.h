#pragma once
// What lies over home in a whole game.
#include <algorithm>
#include <chrono>
#include <thread>

#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace tests {

// Clocks on pages count real time, of which hardly any passes while the game runs as fast as it can.
inline void LetClocksRunOut() {
  std::this_thread::sleep_for(std::chrono::milliseconds(30));
  Windows::Wait(1);
}

inline ui::GUIManager::List WindowsOverHome() {
  constexpr std::string_view kHome[] = {"UICtrlTab", "UICtrlUserProperty", "UICtrlRewardPos"};
  ui::GUIManager::List windows = ui::GUIManager::Instance().UIList();
  std::erase_if(windows, [&](const auto& window) {
    return !window || !window->IsActive() || std::ranges::count(kHome, window->ClassName()) > 0;
  });
  return windows;
}

// All of it goes; what waited behind it comes, and goes, too.
inline void LeaveAllWindows() {
  for (auto windows = WindowsOverHome(); !windows.empty(); windows = WindowsOverHome()) {
    for (const auto& window : windows) {
      if (window) window->DestroyImmediately();
    }
    Windows::Wait(1);
  }
  Windows::Wait(1);
}

}  // namespace tests
