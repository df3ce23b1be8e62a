// The timers of windows and widgets, advanced in every fixed step.
#include "ui/core/GUIManager.h"

namespace ui {
namespace {

struct WindowTimer {
  const void* owner;  // null once it has run or was stopped
  float left;         // seconds
  std::function<void()> endAction;
};
std::vector<WindowTimer>& Timers() {
  static auto& timers = *new std::vector<WindowTimer>;
  return timers;
}

}  // namespace

void GUIManager::RegisterTimer(const void* owner, float delayTime, std::function<void()> endAction) {
  Timers().push_back({owner, delayTime, std::move(endAction)});
}

void GUIManager::RecycleTimer(const void* owner) {
  for (WindowTimer& timer : Timers()) {
    if (timer.owner == owner) timer.owner = nullptr, timer.endAction = nullptr;
  }
}

void GUIManager::UITimerTick() {
  auto& timers = Timers();
  // One that is added meanwhile waits for the next step.
  for (size_t i = 0, count = timers.size(); i < count; ++i) {
    if (!timers[i].owner) continue;
    timers[i].left -= engine::Time::Delta();
    if (timers[i].left > 0) continue;
    timers[i].owner = nullptr;
    if (auto action = std::exchange(timers[i].endAction, nullptr)) engine::Guarded("window timer", action);
  }
  std::erase_if(timers, [](const WindowTimer& timer) { return !timer.owner; });
}

}  // namespace ui
