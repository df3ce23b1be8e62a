/*
 * Makes each service on its first request and keeps it in a list sorted by priority, which both
 * the update and the shutdown follow. The list owns the services until the shutdown clears it.
 */
#include "core/modules/ModuleImp.h"

#include <algorithm>
#include <vector>

#include "core/MemoryPool.h"
#include "engine/base/Guard.h"

namespace core {
namespace {

struct Entry {
  std::type_index type;
  std::unique_ptr<ModuleImp> module;
};
std::vector<Entry> s_implementations;  // the greatest priority first; equal ones in the order of their making

}  // namespace

ModuleImp& ModuleImpSystem::GetModule(std::type_index type, std::unique_ptr<ModuleImp> (*make)()) {
  for (Entry& entry : s_implementations) {
    if (entry.type == type) return *entry.module;
  }
  std::unique_ptr<ModuleImp> module = make();
  ModuleImp& made = *module;
  // The place is sought only after make(), whose constructor may itself have added modules. With
  // priorities 1, 0 and -2 present, a new 0 goes just before the -2.
  auto lower = std::find_if(s_implementations.begin(), s_implementations.end(),
                            [&](const Entry& entry) { return entry.module->Priority() < made.Priority(); });
  s_implementations.insert(lower, {type, std::move(module)});
  return made;
}

void ModuleImpSystem::Update(float elapseSeconds, float realElapseSeconds) {
  // Pointers to the modules stay good when an insertion moves the entries, which iterators would
  // not.
  std::vector<ModuleImp*> present;
  for (Entry& entry : s_implementations) present.push_back(entry.module.get());
  for (ModuleImp* module : present) {
    engine::Guarded("module", [&] { module->Update(elapseSeconds, realElapseSeconds); });
  }
}

void ModuleImpSystem::Shutdown() {
  for (size_t i = s_implementations.size(); i-- > 0;) {
    engine::Guarded("ending a module", [&] { s_implementations[i].module->Shutdown(); });
  }
  s_implementations.clear();
  MemoryPool::ClearAll();
}

}  // namespace core
