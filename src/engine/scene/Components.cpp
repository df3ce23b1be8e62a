#include "engine/scene/Components.h"

#include <algorithm>
#include <deque>

#include "engine/base/Guard.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// Running components in order of creation. What changes during a walk takes effect on the next one, but
// nothing that has stopped is called any more.
class RunList {
 public:
  void Add(uint32_t serial, Component* component) {
    if (m_walking) {
      m_added.push_back({serial, component});
    } else {
      Insert({serial, component});
    }
  }
  void Remove(uint32_t serial) {
    auto at = Place(serial);
    if (at != m_items.end() && at->serial == serial) {
      at->component = nullptr;
      m_hasHoles = true;
    }
    std::erase_if(m_added, [serial](const Item& item) { return item.serial == serial; });
  }
  template <class Call>
  void Walk(const char* what, Call call) {
    if (m_walking) return;
    m_walking = true;
    for (size_t i = 0; i < m_items.size(); ++i) {
      if (Component* component = m_items[i].component) Guarded(what, [&] { call(*component); });
    }
    m_walking = false;
    if (m_hasHoles) std::erase_if(m_items, [](const Item& item) { return !item.component; });
    m_hasHoles = false;
    for (const Item& item : m_added) Insert(item);
    m_added.clear();
  }

 private:
  struct Item {
    uint32_t serial;
    Component* component;
  };
  std::vector<Item>::iterator Place(uint32_t serial) {
    return std::lower_bound(m_items.begin(), m_items.end(), serial,
                            [](const Item& item, uint32_t s) { return item.serial < s; });
  }
  void Insert(Item item) {
    if (m_items.empty() || m_items.back().serial < item.serial) {
      m_items.push_back(item);
      return;
    }
    auto at = Place(item.serial);
    if (at->serial == item.serial) {
      *at = item;
    } else {
      m_items.insert(at, item);
    }
  }

  std::vector<Item> m_items, m_added;
  bool m_walking = false, m_hasHoles = false;
};

RunList s_fixed, s_frame, s_late;
std::deque<Ref<Component>> s_toStart;

}  // namespace

bool Components::IsEnding(const Component& component) {
  return component.m_ending || component.m_node->m_ending;
}

void Components::Create(Component& component) {
  if (component.m_created || IsEnding(component)) return;
  component.m_created = true;
  Guarded("OnCreated", [&] { component.OnCreated(); });
}

void Components::SetRunning(Component& component, bool running) {
  if (component.m_running == running || (running && IsEnding(component))) return;
  component.m_running = running;
  const ComponentType& type = *component.m_type;
  const uint32_t serial = component.m_serial;
  if (running) {
    if (type.hasStarted && !component.m_started) s_toStart.push_back(&component);
    if (type.hasFixed) s_fixed.Add(serial, &component);
    if (type.hasFrame) s_frame.Add(serial, &component);
    if (type.hasLate) s_late.Add(serial, &component);
    Guarded("OnEnabled", [&] { component.OnEnabled(); });
  } else {
    if (type.hasFixed) s_fixed.Remove(serial);
    if (type.hasFrame) s_frame.Remove(serial);
    if (type.hasLate) s_late.Remove(serial);
    Guarded("OnDisabled", [&] { component.OnDisabled(); });
  }
}

void Components::RunStarted() {
  while (!s_toStart.empty()) {
    Ref<Component> next = s_toStart.front();
    s_toStart.pop_front();
    Component* component = next.Get();
    if (!component || !component->m_running || component->m_started) continue;
    component->m_started = true;
    Guarded("OnStarted", [&] { component->OnStarted(); });
  }
}

void Components::RunFixed() {
  RunStarted();
  s_fixed.Walk("OnFixed", [](Component& c) { c.OnFixed(); });
}

void Components::RunFrame() {
  RunStarted();
  s_frame.Walk("OnFrame", [](Component& c) { c.OnFrame(); });
}

void Components::RunLate() {
  RunStarted();
  s_late.Walk("OnLate", [](Component& c) { c.OnLate(); });
}

}  // namespace engine
