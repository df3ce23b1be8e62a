#pragma once
// An event's panel that is a child window:
//
//   EventPanelPtr Attach(...) { return WindowPanel<UICtrlLevelRepayBase>::Open(place); }
#include "level/windows/LevelEvents.h"
#include "ui/core/UICtrlBase.h"

namespace level {

template <class Window>
class WindowPanel final : public EventPanel {
 public:
  static EventPanelPtr Open(engine::Node& place, typename Window::Data data = {}) {
    Window* window = Window::OpenChildUI(&place, std::move(data));
    return window ? EventPanelPtr(new WindowPanel(window)) : nullptr;
  }
  ~WindowPanel() override {
    if (m_window) m_window->DestroyImmediately();
  }
  engine::Node* Root() override { return m_window ? &m_window->View()->GetNode() : nullptr; }
  bool Refresh() override {
    if (m_window) m_window->Show();
    return bool(m_window);
  }

 private:
  explicit WindowPanel(Window* window) : m_window(window) {}
  engine::Ref<Window> m_window;
};

}  // namespace level
