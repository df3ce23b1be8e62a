/*
 * Runs the procedures as the states of one nameless machine that the FsmManager holds and whose
 * owner is the ProcedureManager. The scene's module makes them from registered names, hands them
 * over and starts the entrance a frame later; a restart swaps the whole set and starts at once.
 */
#include "core/modules/Procedure.h"

#include "core/FrameworkLog.h"
#include "engine/base/Format.h"
#include "engine/loop/Task.h"

namespace core {
namespace {

using MakeProcedure = std::unique_ptr<ProcedureBase> (*)();

// Made on the first call, so a class can be registered even while other statics are still being
// set up.
std::map<std::string, MakeProcedure>& Types() {
  static std::map<std::string, MakeProcedure> types;
  return types;
}

engine::Task<> StartNextFrame(const std::type_info& procedure, engine::CancelToken) {
  co_await engine::NextFrame();
  ModuleImpSystem::GetModule<ProcedureManager>().Machine().Start(procedure);
}

}  // namespace

void ProcedureManager::Initialize(FsmManager& fsmManager, Procedures procedures) {
  // Throws if the machine already exists, and then m_fsmManager keeps its former value.
  fsmManager.CreateFsm<ProcedureManager>({}, *this, std::move(procedures));
  m_fsmManager = &fsmManager;
}

Fsm<ProcedureManager>& ProcedureManager::Machine() const {
  auto* machine = m_fsmManager ? m_fsmManager->GetFsm<ProcedureManager>() : nullptr;
  if (!machine) throw FrameworkException("You must initialize procedure first.");
  return *machine;
}

// With priority -2 this runs before the shutdown of FsmManager, which has 1, so the manager is
// still there to end the machine.
void ProcedureManager::Shutdown() {
  if (m_fsmManager) m_fsmManager->DestroyFsm<ProcedureManager>();
  m_fsmManager = nullptr;
}

void ProcedureModule::AddType(std::string name, MakeProcedure make) { Types()[std::move(name)] = make; }

void ProcedureModule::OnStarted() {
  Procedures procedures;
  const std::type_info* entrance = nullptr;
  for (const std::string& name : availableProcedureTypeNames) {
    auto found = Types().find(name);
    if (found == Types().end()) {
      return FrameworkLog::Error(engine::Format("Can not find procedure type '{0}'.", name));
    }
    procedures.push_back(found->second());
    // The entrance must also be among the available names, or it is never found and nothing
    // starts.
    if (name == entranceProcedureTypeName) entrance = &typeid(*procedures.back());
  }
  if (!entrance) return FrameworkLog::Error("Entrance procedure is invalid.");
  Manager().Initialize(ModuleImpSystem::GetModule<FsmManager>(), std::move(procedures));
  StartNextFrame(*entrance, Alive()).Start();
}

bool ProcedureModule::RestartProcedure(Procedures procedures) {
  if (procedures.empty()) throw FrameworkException("RestartProcedure Failed procedures is invalid.");
  auto& machines = ModuleImpSystem::GetModule<FsmManager>();
  // The old machine has to go first, since a second one with the same owner class and name is
  // refused.
  if (!machines.DestroyFsm<ProcedureManager>()) return false;
  // Read before the move empties the list; the type_info itself lasts as long as the program.
  const std::type_info& first = typeid(*procedures.front());
  Manager().Initialize(machines, std::move(procedures));
  Manager().Machine().Start(first);
  return true;
}

}  // namespace core
