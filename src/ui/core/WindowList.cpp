#include "ui/core/WindowList.h"

namespace ui {

WindowList& WindowList::All() {
  static auto& all = *new WindowList;
  return all;
}

void WindowList::Add(const std::vector<WindowClass>& looks) {
  for (const WindowClass& look : looks) m_windows[look.name] = &look;
}

const WindowClass* WindowList::Find(std::string_view className) const {
  auto at = m_windows.find(className);
  return at == m_windows.end() ? nullptr : at->second;
}

std::vector<std::string> WindowList::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, window] : m_windows) names.push_back(name);
  return names;
}

}  // namespace ui
