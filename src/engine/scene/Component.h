#pragma once
// What a node can do: drawing, a rule of the game, a window. Owned by its node.
//
// Set-up belongs in OnCreated, never in a constructor: only then have the template's fields been filled. The
// callbacks below are public, take nothing, and each failure is logged without stopping the others.
#include <memory>
#include <string_view>
#include <type_traits>

#include "engine/loop/Cancel.h"
#include "engine/scene/Object.h"

namespace engine {

class Node;

class Component : public Object {
 public:
  Node& GetNode() const { return *m_node; }
  bool IsEnabled() const { return m_enabled; }  // its own switch
  void SetEnabled(bool enabled);
  bool IsRunning() const { return m_running; }  // switched on, on a node that is active in the hierarchy
  void Destroy();                               // marked at once, freed at the end of the frame
  const struct ComponentType* Type() const { return m_type; }
  CancelToken Alive();  // cancelled when it is destroyed; for tasks that belong to it

  virtual void OnCreated() {}    // once, when its node is active for the first time
  virtual void OnEnabled() {}    // every time it starts to run
  virtual void OnStarted() {}    // once, before its first fixed, frame or late callback
  virtual void OnFixed() {}      // every fixed step, in the order in which components were made
  virtual void OnFrame() {}      // every drawn frame
  virtual void OnLate() {}       // every drawn frame, after all OnFrame
  virtual void OnDisabled() {}   // every time it stops running
  virtual void OnDestroyed() {}  // once, if it was ever created

  // For the engine's own parts, which have to be right on inactive nodes too.
  virtual void OnAttached() {}  // as soon as it belongs to its node, before any field is filled
  virtual void OnFilled() {}    // after a template or a copy has filled its fields
  virtual void OnEnding() {}    // before OnDestroyed, also if it was never created

 private:
  friend class Node;
  friend class Components;
  Node* m_node = nullptr;
  const struct ComponentType* m_type = nullptr;
  std::unique_ptr<CancelSource> m_alive;
  uint32_t m_serial = 0;  // order of creation
  bool m_enabled = true, m_created = false, m_started = false, m_running = false;
  bool m_ending = false;  // from the first of its last notices on
};

// What is known of a component class: which callbacks it overrides, and how content makes and fills one.
struct ComponentType {
  const char* name = "";  // in templates; empty for classes that no template uses
  bool hasStarted = false, hasFixed = false, hasFrame = false, hasLate = false;
  Component* (*create)() = nullptr;
  void (*fill)(Component&, const class Json&, class FieldLinks&) = nullptr;
  void (*copy)(const Component& from, Component& to, class FieldLinks&) = nullptr;
};

template <class C>
ComponentType& TypeOf() {
  static ComponentType type = [] {
    ComponentType t;
    t.hasStarted = !std::is_same_v<decltype(&C::OnStarted), void (Component::*)()>;
    t.hasFixed = !std::is_same_v<decltype(&C::OnFixed), void (Component::*)()>;
    t.hasFrame = !std::is_same_v<decltype(&C::OnFrame), void (Component::*)()>;
    t.hasLate = !std::is_same_v<decltype(&C::OnLate), void (Component::*)()>;
    if constexpr (std::is_default_constructible_v<C>) t.create = []() -> Component* { return new C; };
    return t;
  }();
  return type;
}

}  // namespace engine
