#include "ui/core/WindowList.h"

namespace ui {

WindowList& WindowList::All() {
  static auto& all = *new WindowList;
  return all;
}

const WindowClass* WindowList::Find(std::string_view className) const {
  auto at = m_windows.find(className);
  return at == m_windows.end() ? nullptr : at->second.window;
}

std::vector<std::string> WindowList::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, entry] : m_windows) {
    if (entry.window) names.push_back(name);
  }
  return names;
}

std::unique_ptr<PartGroup> WindowList::PartsOf(std::string_view name) const {
  auto at = m_windows.find(name);
  return at == m_windows.end() ? nullptr : at->second.makeParts();
}

bool WindowList::IsItem(std::string_view name) const {
  auto at = m_windows.find(name);
  return at != m_windows.end() && at->second.isItem;
}

bool WindowList::IsCell(std::string_view name) const {
  auto at = m_windows.find(name);
  return at != m_windows.end() && at->second.isCell;
}

}  // namespace ui
