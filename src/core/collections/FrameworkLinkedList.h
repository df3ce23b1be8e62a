#pragma once
// The game doesn't use this yet.
// A list whose nodes are kept when they leave it and used again by the next that come.
#include <list>

#include "core/FrameworkException.h"

namespace core {

template <class T>
class FrameworkLinkedList {
 public:
  using Node = typename std::list<T>::iterator;  // stays valid until it leaves the list

  int Count() const { return int(m_linkedList.size()); }
  int CachedNodeCount() const { return int(m_cachedNodes.size()); }
  Node First() { return m_linkedList.begin(); }
  Node End() { return m_linkedList.end(); }  // behind the last
  auto begin() const { return m_linkedList.begin(); }
  auto end() const { return m_linkedList.end(); }

  Node AddFirst(T value) { return AddBefore(First(), std::move(value)); }
  Node AddLast(T value) { return AddBefore(End(), std::move(value)); }
  Node AddAfter(Node node, T value) { return AddBefore(std::next(node), std::move(value)); }
  Node AddBefore(Node node, T value) {
    if (m_cachedNodes.empty()) return m_linkedList.insert(node, std::move(value));
    Node cached = m_cachedNodes.begin();
    *cached = std::move(value);
    m_linkedList.splice(node, m_cachedNodes, cached);
    return cached;
  }

  void Remove(Node node) {
    *node = T();
    m_cachedNodes.splice(m_cachedNodes.end(), m_linkedList, node);
  }
  bool Remove(const T& value) {  // the first that is equal
    Node found = Find(value);
    if (found == End()) return false;
    Remove(found);
    return true;
  }
  void RemoveFirst() {
    if (Count() == 0) throw FrameworkException("First is invalid.");
    Remove(First());
  }
  void RemoveLast() {
    if (Count() == 0) throw FrameworkException("Last is invalid.");
    Remove(std::prev(End()));
  }
  void Clear() {
    while (Count() > 0) Remove(First());
  }
  void ClearCachedNodes() { m_cachedNodes.clear(); }

  Node Find(const T& value) {  // End() when there is none
    Node node = First();
    while (node != End() && !(*node == value)) ++node;
    return node;
  }
  bool Contains(const T& value) { return Find(value) != End(); }

 private:
  std::list<T> m_linkedList, m_cachedNodes;
};

// Neighbouring nodes of such a list, up to but not including the terminal.
template <class T>
class FrameworkLinkedListRange {
 public:
  using Node = typename FrameworkLinkedList<T>::Node;
  FrameworkLinkedListRange() = default;  // empty, and not valid
  FrameworkLinkedListRange(Node first, Node terminal)
      : m_first(first), m_terminal(terminal), m_isValid(true) {
    if (first == terminal) throw FrameworkException("Range is invalid.");
  }
  bool IsValid() const { return m_isValid; }
  Node begin() const { return m_first; }
  Node end() const { return m_terminal; }
  int Count() const { return m_isValid ? int(std::distance(m_first, m_terminal)) : 0; }
  bool Contains(const T& value) const {
    for (Node node = m_first; node != m_terminal; ++node) {
      if (*node == value) return true;
    }
    return false;
  }

 private:
  Node m_first{}, m_terminal{};
  bool m_isValid = false;
};

}  // namespace core
