#pragma once
// The process-wide event bus. Every event has one signature, so its name is a typed constant in the header of
// whoever sends it, and a listener or a notice that doesn't fit fails to compile:
//
//   namespace event { inline constexpr core::Event<int, bool> GameComplete{"GameComplete"}; }
//   EventDispatcher::AddListener(event::GameComplete, On<&TeamManager::OnGameComplete>(this));
//   EventDispatcher::Notify(event::GameComplete, level, firstTry);
//
// Listeners run from the last added to the first. One that fails is logged and the others still run. They may
// add and remove listeners meanwhile: an added one waits for the next notice, a removed one isn't called.
// Main thread only.
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "core/TypeName.h"
#include "engine/base/Handler.h"

namespace core {

template <class... Args>
struct Event {
  const char* name;
};

class EventDispatcher {
 public:
  // Refused, with a line in the log, when the same method of the same object listens already.
  template <class... Args, auto Method, class F>
  static void AddListener(Event<Args...> event, engine::Bound<Method, F> listener) {
    engine::Handler<Args...> handler = listener;
    Add(event.name, Erase(handler), &Signature<Args...>, MethodName<Method>());
  }
  template <class... Args>
  static void RemoveListener(Event<Args...> event, std::type_identity_t<engine::Handler<Args...>> listener) {
    Remove(event.name, Erase(listener), &Signature<Args...>);
  }
  template <class... Args>
  static void Notify(Event<Args...> event, std::type_identity_t<Args>... args) {
    auto call = [&](const Listener& listener) {
      reinterpret_cast<void (*)(void*, Args...)>(listener.call)(listener.target, args...);
    };
    Walk(event.name, &Signature<Args...>, &call,
         [](void* f, const Listener& listener) { (*static_cast<decltype(call)*>(f))(listener); });
  }

 private:
  struct Listener {
    void* target = nullptr;
    void (*call)() = nullptr;
    bool operator==(const Listener&) const = default;
  };
  friend struct Listeners;

  template <class... Args>
  static constexpr char Signature = 0;  // its address tells one list of types from another
  template <class... Args>
  static Listener Erase(engine::Handler<Args...> handler) {
    return {handler.target, reinterpret_cast<void (*)()>(handler.call)};
  }
  static void Add(std::string_view name, Listener listener, const char* signature, std::string_view method);
  static void Remove(std::string_view name, Listener listener, const char* signature);
  static void Walk(std::string_view name, const char* signature, void* f,
                   void (*call)(void*, const Listener&));
};

}  // namespace core
