#pragma once
// A callback that can be told from another: the same method on the same object compares equal, so a list can
// refuse it twice and remove it again. Two words, no allocation.
//
//   button->Clicked.Add(On<&UICtrlShop::OnBuy>(this));
#include <type_traits>
#include <utility>
#include <vector>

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

// The callbacks of a list, whatever they take.
class HandlersBase {
 public:
  void RemoveAll();
  bool IsEmpty() const;

 protected:
  struct Item {
    void* target = nullptr;
    void (*call)() = nullptr;  // of the list's own type
    bool operator==(const Item&) const = default;
  };
  bool Add(Item item);
  bool Remove(Item item);
  bool Has(Item item) const;
  // Each callback is guarded: one that fails is logged and the rest still run.
  void CallEach(const char* what, void (*call)(void* with, Item item), void* with);

 private:
  std::vector<Item> m_items;
  int m_walks = 0;
};

// Callbacks called in the order they were added. They may add and remove others, or destroy the list's
// owner's friends, while they run: an added one waits for the next notice, a removed one is not called any
// more.
template <class... Args>
class HandlerList : public HandlersBase {
 public:
  using Item = Handler<Args...>;

  // False when the same method on the same object is already there.
  bool Add(std::type_identity_t<Item> handler) { return HandlersBase::Add(Erase(handler)); }
  bool Remove(std::type_identity_t<Item> handler) { return HandlersBase::Remove(Erase(handler)); }
  bool Has(std::type_identity_t<Item> handler) const { return HandlersBase::Has(Erase(handler)); }

  void Notify(const char* what, std::type_identity_t<Args>... args) {
    auto call = [&](Erased item) {
      reinterpret_cast<void (*)(void*, Args...)>(item.call)(item.target, args...);
    };
    CallEach(
        what, [](void* with, Erased item) { (*static_cast<decltype(call)*>(with))(item); }, &call);
  }

 private:
  using Erased = HandlersBase::Item;
  static Erased Erase(const Item& item) { return {item.target, reinterpret_cast<void (*)()>(item.call)}; }
};

}  // namespace engine
