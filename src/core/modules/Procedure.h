#pragma once
// The game doesn't use this yet: app/states/ holds its phases.
// The phases of an application, of which one runs at a time: the states of one machine. The scene's
// ProcedureModule lists them by name and starts the first.
#include <memory>
#include <string>
#include <vector>

#include "core/modules/FsmManager.h"
#include "engine/base/Fields.h"

namespace core {

class ProcedureManager;
using ProcedureBase = FsmState<ProcedureManager>;
using Procedures = FsmStates<ProcedureManager>;

// Everything but Initialize throws before there are procedures.
class ProcedureManager : public ModuleImp {
 public:
  void Initialize(FsmManager& fsmManager, Procedures procedures);
  template <class T>
  void StartProcedure() {
    Machine().template Start<T>();
  }
  template <class T>
  T* GetProcedure() const {  // null when there is none
    return Machine().template GetState<T>();
  }
  template <class T>
  bool HasProcedure() const {
    return GetProcedure<T>() != nullptr;
  }
  ProcedureBase* CurrentProcedure() const { return Machine().CurrentState(); }
  float CurrentProcedureTime() const { return Machine().CurrentStateTime(); }
  Fsm<ProcedureManager>& Machine() const;

  int Priority() const override { return -2; }
  void Shutdown() override;

 private:
  FsmManager* m_fsmManager = nullptr;
};

class ProcedureModule : public Module {
 public:
  std::vector<std::string> availableProcedureTypeNames;
  std::string entranceProcedureTypeName;
  FIELDS(availableProcedureTypeNames, entranceProcedureTypeName)

  // Lets scenes name a class of procedure.
  template <class T>
  static void RegisterProcedure(std::string name) {
    AddType(std::move(name), []() -> std::unique_ptr<ProcedureBase> { return std::make_unique<T>(); });
  }

  ProcedureManager& Manager() const { return ModuleImpSystem::GetModule<ProcedureManager>(); }
  // Ends the present procedures and starts the first of these. False when there were none.
  bool RestartProcedure(Procedures procedures);

  void OnStarted() override;  // makes the listed ones; the entrance starts in the next frame

 private:
  static void AddType(std::string name, std::unique_ptr<ProcedureBase> (*make)());
};

}  // namespace core
