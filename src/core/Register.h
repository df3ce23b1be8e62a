#pragma once
// Lets templates name the components of the game. A folder lists its own in its Register.cpp:
//
//   const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
//     components.Add<BezierFlyer>("BezierFlyer");
//   });
#include "core/Registration.h"
#include "engine/content/Template.h"

namespace core {

struct ComponentList {
  template <class Component>
  void Add(const char* name) {
    engine::RegisterComponent<Component>(name);
  }
};

// Those of all folders, and the windows. After Engine::Connect, whose plain buttons and texts make way for
// the game's own.
void RegisterComponents();

}  // namespace core
