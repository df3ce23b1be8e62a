#pragma once
// An event's panel that is a child window:
//
//   EventPanelPtr Attach(...) { return WindowPanel<UICtrlLevelRepayBase>::Open(place); }
//
// What a panel is told or asked, a window with a method of that name is too: OnWindowOpened, IsGuiding ... It
// goes once a static IsDue answers false.
#include "level/windows/EventPanels.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/WindowClass.h"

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
    if constexpr (requires { Window::IsDue(); }) {
      if (!Window::IsDue()) return false;
    }
    if (!m_window || m_window->ClassName() != ui::WindowClass::Of<Window>().name)
      return false;  // another look
    m_window->Show();
    return true;
  }

#define TELL(Method)                                  \
  void Method() override {                            \
    if constexpr (requires { m_window->Method(); }) { \
      if (m_window) m_window->Method();               \
    }                                                 \
  }
#define ASK(Type, Method)                             \
  Type Method() override {                            \
    if constexpr (requires { m_window->Method(); }) { \
      if (m_window) return m_window->Method();        \
    }                                                 \
    return {};                                        \
  }
  TELL(OnWindowOpens)
  TELL(OnWindowOpened)
  ASK(bool, IsGuiding)
  TELL(OnGameUIStateBusy)
  TELL(OnGameUIStateFree)
  TELL(OnLevelPass)
  TELL(StartGuideTopPanel)
  TELL(FinishGuideTopPanel)
  ASK(engine::Node*, RoleMount)
#undef TELL
#undef ASK

 private:
  explicit WindowPanel(Window* window) : m_window(window) {}
  engine::Ref<Window> m_window;
};

}  // namespace level
