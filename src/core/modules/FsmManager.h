#pragma once
// The game doesn't use this yet: its states stand in app/states/, those of a move in board/moves/.
// All state machines, by the class of their owner and a name.
#include <string>
#include <vector>

#include "core/modules/Fsm.h"
#include "core/modules/Module.h"
#include "core/modules/ModuleImp.h"

namespace core {

class FsmManager : public ModuleImp {
 public:
  // Not started yet. Throws when there is one of this name for this class of owner.
  template <class T>
  Fsm<T>& CreateFsm(std::string name, T& owner, FsmStates<T> states) {
    CheckIsNew(typeid(T), name);
    auto* fsm = MemoryPool::Acquire<Fsm<T>>();
    try {
      fsm->Init(std::move(name), owner, std::move(states));
    } catch (...) {
      MemoryPool::Release(fsm);
      throw;
    }
    m_fsms.push_back(fsm);
    return *fsm;
  }
  template <class T>
  Fsm<T>* GetFsm(const std::string& name = {}) const {  // null when there is none
    return static_cast<Fsm<T>*>(Find(typeid(T), name));
  }
  template <class T>
  bool HasFsm(const std::string& name = {}) const {
    return GetFsm<T>(name) != nullptr;
  }
  template <class T>
  bool DestroyFsm(const std::string& name = {}) {  // false when there is none
    return DestroyFsm(Find(typeid(T), name));
  }
  bool DestroyFsm(FsmBase* fsm);
  const std::vector<FsmBase*>& GetAllFsms() const { return m_fsms; }
  int Count() const { return int(m_fsms.size()); }

  int Priority() const override { return 1; }
  void Update(float elapseSeconds, float realElapseSeconds) override;
  void Shutdown() override;

 private:
  FsmBase* Find(const std::type_info& ownerType, const std::string& name) const;
  void CheckIsNew(const std::type_info& ownerType, const std::string& name) const;
  std::vector<FsmBase*> m_fsms;
};

// Offers the manager in the scene.
class FsmModule : public Module {
 public:
  FsmManager& Manager() const { return ModuleImpSystem::GetModule<FsmManager>(); }
};

}  // namespace core
