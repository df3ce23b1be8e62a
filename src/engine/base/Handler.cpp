#include "engine/base/Handler.h"

#include <algorithm>

#include "engine/base/Guard.h"

namespace engine {

bool HandlersBase::Add(Item item) {
  if (Has(item)) return false;
  m_items.push_back(item);
  return true;
}

bool HandlersBase::Remove(Item item) {
  auto at = std::find(m_items.begin(), m_items.end(), item);
  if (at == m_items.end()) return false;
  if (m_walks > 0) {
    *at = {};
  } else {
    m_items.erase(at);
  }
  return true;
}

void HandlersBase::RemoveAll() {
  if (m_walks > 0) {
    std::fill(m_items.begin(), m_items.end(), Item{});
  } else {
    m_items.clear();
  }
}

bool HandlersBase::Has(Item item) const {
  return std::find(m_items.begin(), m_items.end(), item) != m_items.end();
}

bool HandlersBase::IsEmpty() const {
  return std::none_of(m_items.begin(), m_items.end(), [](const Item& item) { return item.call != nullptr; });
}

void HandlersBase::CallEach(const char* what, void (*call)(void* with, Item item), void* with) {
  ++m_walks;
  for (size_t i = 0, count = m_items.size(); i < count; ++i) {
    if (Item item = m_items[i]; item.call) Guarded(what, [&] { call(with, item); });
  }
  if (--m_walks == 0) std::erase_if(m_items, [](const Item& item) { return !item.call; });
}

}  // namespace engine
