#pragma once
// The game doesn't use this yet: a manager has its Instance().
// Services that stand in the scene and are found by their class, one of each.
//
//   FsmModule* machines = ModuleSystem::GetModule<FsmModule>();
#include <string_view>
#include <typeindex>

#include "engine/scene/Component.h"

namespace core {

class Module : public engine::Component {
 public:
  void OnCreated() override;  // makes it known; a second one of its class is refused
};

enum class ShutdownType { None, Restart, Quit };

class ModuleSystem {
 public:
  static void RegisterModule(Module& module);  // by the module itself
  template <class T>
  static T* GetModule() {  // of exactly this class; null when there is none
    return static_cast<T*>(GetModule(typeid(T)));
  }
  static Module* GetModule(std::type_index type);
  static Module* GetModule(std::string_view typeName);  // "core::FsmModule" or "FsmModule"
  static void Shutdown(ShutdownType shutdownType);      // forgets all; then ends the game or clears the scene
};

}  // namespace core
