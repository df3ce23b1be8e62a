/*
 * Keeps the machines in a list of plain pointers, each told from the others by its owner's class
 * together with its name. Standing in that list is what counts as being alive: ending a machine
 * takes it out before the pool gets it, and an update looks each one up again before calling it.
 */
#include "core/modules/FsmManager.h"

#include <algorithm>

#include "core/TypeName.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"

namespace core {
namespace {

std::string KeyText(const std::string& ownerType, const std::string& name) {
  // Owner "Bear" and name "bear" give "Bear.bear"; without a name it is "Bear", with no dot.
  return name.empty() ? ownerType : ownerType + "." + name;
}

}  // namespace

std::string FsmBase::FullName() const { return KeyText(TypeName(OwnerType()), m_name); }

void FsmBase::FailState(const char* message, const std::type_info& state) const {
  throw FrameworkException(engine::FormatText(message, FullName(), TypeName(state)));
}

FsmBase* FsmManager::Find(const std::type_info& ownerType, const std::string& name) const {
  for (FsmBase* fsm : m_fsms) {
    if (fsm->OwnerType() == ownerType && fsm->Name() == name) return fsm;
  }
  return nullptr;
}

void FsmManager::CheckIsNew(const std::type_info& ownerType, const std::string& name) const {
  if (!Find(ownerType, name)) return;
  throw FrameworkException(engine::Format("Already exist FSM '{0}'.", KeyText(TypeName(ownerType), name)));
}

bool FsmManager::DestroyFsm(FsmBase* fsm) {
  auto at = std::find(m_fsms.begin(), m_fsms.end(), fsm);
  if (at == m_fsms.end()) return false;
  m_fsms.erase(at);
  MemoryPool::Release(fsm);
  return true;
}

void FsmManager::Update(float elapseSeconds, float realElapseSeconds) {
  std::vector<FsmBase*> present = m_fsms;  // machines made meanwhile wait for the next time
  for (FsmBase* fsm : present) {
    // An earlier machine's update may have ended this one, so the copied pointer is only compared
    // until the list confirms it. If the first of three ends the second, the third still runs.
    bool isThere = std::find(m_fsms.begin(), m_fsms.end(), fsm) != m_fsms.end();
    if (isThere) engine::Guarded("state machine", [&] { fsm->Update(elapseSeconds, realElapseSeconds); });
  }
}

void FsmManager::Shutdown() {
  while (!m_fsms.empty()) DestroyFsm(m_fsms.front());
}

}  // namespace core
