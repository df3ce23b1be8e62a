#pragma once
// The game doesn't use this yet.
// Several values for each key, in the order in which they were added. All lie in one list, so that the nodes
// of a removed value serve the next one of any key.
#include <map>

#include "core/collections/FrameworkLinkedList.h"

namespace core {

template <class TKey, class TValue>
class FrameworkMultiDictionary {
 public:
  using Range = FrameworkLinkedListRange<TValue>;

  int Count() const { return int(m_dictionary.size()); }  // of keys
  auto begin() const { return m_dictionary.begin(); }
  auto end() const { return m_dictionary.end(); }
  Range operator[](const TKey& key) const {  // not valid when there is no such key
    auto found = m_dictionary.find(key);
    return found == m_dictionary.end() ? Range() : found->second;
  }
  bool Contains(const TKey& key) const { return m_dictionary.contains(key); }
  bool Contains(const TKey& key, const TValue& value) const { return (*this)[key].Contains(value); }

  void Add(const TKey& key, TValue value) {
    auto found = m_dictionary.find(key);
    if (found != m_dictionary.end()) {
      m_linkedList.AddBefore(found->second.end(), std::move(value));
      return;
    }
    // Each key's values are followed by a node of their own that ends them.
    auto first = m_linkedList.AddLast(std::move(value));
    m_dictionary.emplace(key, Range(first, m_linkedList.AddLast({})));
  }

  bool Remove(const TKey& key, const TValue& value) {  // the first that is equal
    auto found = m_dictionary.find(key);
    if (found == m_dictionary.end()) return false;
    auto [first, terminal] = std::pair(found->second.begin(), found->second.end());
    for (auto node = first; node != terminal; ++node) {
      if (!(*node == value)) continue;
      if (found->second.Count() == 1) return RemoveAll(key);
      if (node == first) found->second = Range(std::next(first), terminal);
      m_linkedList.Remove(node);
      return true;
    }
    return false;
  }

  bool RemoveAll(const TKey& key) {
    auto found = m_dictionary.find(key);
    if (found == m_dictionary.end()) return false;
    auto node = found->second.begin(), last = std::next(found->second.end());
    while (node != last) m_linkedList.Remove(node++);
    m_dictionary.erase(found);
    return true;
  }

  void Clear() {
    m_dictionary.clear();
    m_linkedList.Clear();
  }
  int CachedNodeCount() const { return m_linkedList.CachedNodeCount(); }

 private:
  FrameworkLinkedList<TValue> m_linkedList;
  std::map<TKey, Range> m_dictionary;
};

}  // namespace core
