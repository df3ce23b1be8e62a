#pragma once
// A callback that can be told from another: the same method on the same object compares equal, so a list can
// refuse it twice and remove it again. Two words, no allocation.
//
//   button->Clicked.Add(On<&UICtrlShop::OnBuy>(this));
#include <algorithm>
#include <type_traits>
#include <utility>
#include <vector>
#include "engine/base/Guard.h"

namespace engine {

template <class... Args>
struct Handler {
  void* target = nullptr;
  void (*call)(void*, Args...) = nullptr;
  void operator()(Args... args) const { call(target, std::forward<Args>(args)...); }
  explicit operator bool() const { return call != nullptr; }
  bool operator==(const Handler&) const = default;
};

// A method on its object, on the way to becoming a Handler. The method may be inherited and may take its
// arguments by const reference; otherwise the types must match.
template <auto Method, class = decltype(Method)>
struct Bound;
template <auto Method, class C, class... Params>
struct Bound<Method, void (C::*)(Params...)> {
  C* target;
  template <class... Args>
  requires(sizeof...(Args) == sizeof...(Params) && (std::is_same_v<std::remove_cvref_t<Params>, Args> && ...))
  operator Handler<Args...>() const {
    return {target, [](void* t, Args... a) { (static_cast<C*>(t)->*Method)(std::forward<Args>(a)...); }};
  }
};

template <auto Method, class T>
Bound<Method> On(T* target) {
  return {target};
}

// Callbacks called in the order they were added. They may add and remove others, or destroy the list's
// owner's friends, while they run: an added one waits for the next notice, a removed one is not called any
// more.
template <class... Args>
class HandlerList {
 public:
  using Item = Handler<Args...>;

  // False when the same method on the same object is already there.
  bool Add(std::type_identity_t<Item> handler) {
    if (Has(handler)) return false;
    m_items.push_back(handler);
    return true;
  }
  bool Remove(std::type_identity_t<Item> handler) {
    auto at = std::find(m_items.begin(), m_items.end(), handler);
    if (at == m_items.end()) return false;
    if (m_walks > 0) {
      *at = {};
    } else {
      m_items.erase(at);
    }
    return true;
  }
  void RemoveAll() {
    if (m_walks > 0) {
      std::fill(m_items.begin(), m_items.end(), Item{});
    } else {
      m_items.clear();
    }
  }
  bool Has(std::type_identity_t<Item> handler) const {
    return std::find(m_items.begin(), m_items.end(), handler) != m_items.end();
  }
  bool IsEmpty() const {
    return std::none_of(m_items.begin(), m_items.end(), [](const Item& item) { return bool(item); });
  }

  // Each callback is guarded: one that fails is logged and the rest still run.
  void Notify(const char* what, std::type_identity_t<Args>... args) {
    ++m_walks;
    for (size_t i = 0, count = m_items.size(); i < count; ++i) {
      if (Item item = m_items[i]) Guarded(what, [&] { item(args...); });
    }
    if (--m_walks == 0) std::erase_if(m_items, [](const Item& item) { return !item; });
  }

 private:
  std::vector<Item> m_items;
  int m_walks = 0;
};

}  // namespace engine
