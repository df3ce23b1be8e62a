/*
 * Modules enter one shared list as they are created, and lookups by class or by name walk it from
 * the front through the same search. Shutting down empties the list first and then quits the loop
 * or changes the scene.
 */
#include "core/modules/Module.h"

#include <vector>

#include "core/FrameworkLog.h"
#include "core/TypeName.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"

namespace core {
namespace {

std::vector<engine::Ref<Module>> s_modules;

template <class Test>
Module* FindModule(Test test) {
  for (const auto& module : s_modules) {
    if (module && test(typeid(*module))) return module.Get();
  }
  return nullptr;
}

}  // namespace

void Module::OnCreated() { ModuleSystem::RegisterModule(*this); }

void ModuleSystem::RegisterModule(Module& module) {
  // typeid of a reference gives the object's real class, so a module and one derived from it can
  // both be listed. With two of the same class the first stays.
  if (GetModule(typeid(module))) {
    return FrameworkLog::Error(
        engine::Format("Framework component type '{0}' is already exist.", TypeName(typeid(module))));
  }
  s_modules.emplace_back(&module);
}

Module* ModuleSystem::GetModule(std::type_index type) {
  return FindModule([&](const std::type_info& found) { return type == found; });
}

Module* ModuleSystem::GetModule(std::string_view typeName) {
  return FindModule([&](const std::type_info& found) {
    return TypeName(found) == typeName || ShortTypeName(found) == typeName;
  });
}

void ModuleSystem::Shutdown(ShutdownType shutdownType) {
  // Indexed by the value of ShutdownType, so the order must match the enum: Quit is 2.
  constexpr const char* names[] = {"None", "Restart", "Quit"};
  FrameworkLog::Info(engine::Format("Shutdown Framework ({0})...", names[int(shutdownType)]));
  s_modules.clear();
  if (shutdownType == ShutdownType::Quit) engine::Loop::Quit();
  if (shutdownType == ShutdownType::Restart) engine::Scene::Change();
}

}  // namespace core
