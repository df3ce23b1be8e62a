#include "core/EventDispatcher.h"

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <unordered_map>

#include "core/Caught.h"
#include "engine/base/Log.h"

namespace core {

// Those of one event, in the order in which they were added.
struct Listeners {
  std::vector<EventDispatcher::Listener> items;  // removed ones stay, empty, while somebody walks the list
  const char* signature = nullptr;
  int walks = 0;

  auto Find(const EventDispatcher::Listener& listener) {
    return std::find(items.begin(), items.end(), listener);
  }
};

namespace {

struct TextHash : std::hash<std::string_view> {
  using is_transparent = void;
};
using ListenerMap = std::unordered_map<std::string, Listeners, TextHash, std::equal_to<>>;

// Never destroyed: objects may still take their listeners back while the process ends.
ListenerMap& ByEvent() {
  static ListenerMap& all = *new ListenerMap;
  return all;
}

// Null when nobody ever listened. The same event often comes many times in a row.
Listeners* Find(std::string_view name) {
  static ListenerMap::value_type* last = nullptr;  // nothing is ever taken out of the map
  if (last && last->first == name) return &last->second;
  auto found = ByEvent().find(name);
  if (found == ByEvent().end()) return nullptr;
  last = &*found;
  return &last->second;
}

void CheckSignature(std::string_view name, const Listeners& listeners, const char* signature) {
  if (!listeners.items.empty() && listeners.signature != signature) {
    throw std::logic_error("the event " + std::string(name) + " has listeners for other arguments");
  }
}

}  // namespace

void EventDispatcher::Add(std::string_view name, Listener listener, const char* signature,
                          std::string_view method) {
  Listeners& listeners = ByEvent()[std::string(name)];
  CheckSignature(name, listeners, signature);
  if (listeners.Find(listener) != listeners.items.end()) {
    method.remove_prefix(method.rfind(':') + 1);
    engine::LogError(std::string("duplicate eventname:").append(name).append(" funcname:").append(method));
    return;
  }
  listeners.signature = signature;
  listeners.items.push_back(listener);
}

void EventDispatcher::Remove(std::string_view name, Listener listener, const char* signature) {
  Listeners* found = Find(name);
  if (!found) return;
  Listeners& listeners = *found;
  CheckSignature(name, listeners, signature);
  auto at = listeners.Find(listener);
  if (at == listeners.items.end()) return;
  if (listeners.walks > 0) {
    *at = {};
  } else {
    listeners.items.erase(at);
  }
}

void EventDispatcher::Walk(std::string_view name, const char* signature, void* f,
                           void (*call)(void*, const Listener&)) {
  Listeners* found = Find(name);
  if (!found) return;
  Listeners& listeners = *found;  // stays in its place, whatever is added to the map
  ++listeners.walks;
  for (size_t i = listeners.items.size(); i-- > 0;) {
    Listener listener = listeners.items[i];
    if (!listener.call) continue;
    try {
      CheckSignature(name, listeners, signature);
      call(f, listener);
    } catch (...) {
      LogCaught(std::string("Event::notify: event=").append(name).append("\n"));
    }
  }
  if (--listeners.walks == 0) std::erase(listeners.items, Listener());
}

}  // namespace core
