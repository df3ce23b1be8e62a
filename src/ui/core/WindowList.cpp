#include "ui/core/WindowList.h"

namespace ui {

WindowList& WindowList::All() {
  static auto& all = *new WindowList;
  return all;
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
