#pragma once
// The game doesn't use this yet: its states stand in app/states/, those of a move in board/moves/.
// A state machine: an owner, one object for each state, and values that the states share by name.
//
//   struct Idle : FsmState<Bear> {
//     void OnUpdate(Fsm<Bear>& fsm, float, float) override {
//       if (fsm.Owner().IsHungry()) fsm.ChangeState<Eat>();
//     }
//   };
//   Fsm<Bear>& fsm = machines.CreateFsm("bear", bear, MakeStates<Bear, Idle, Eat>());
//   fsm.Start<Idle>();
#include <any>
#include <map>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "core/FrameworkException.h"
#include "core/MemoryPool.h"
#include "core/TypeName.h"

namespace core {

template <class T>
class Fsm;

template <class T>
class FsmState {
 public:
  virtual ~FsmState() = default;
  virtual void OnInit(Fsm<T>&) {}  // once, when its machine is made
  virtual void OnEnter(Fsm<T>&) {}
  virtual void OnUpdate(Fsm<T>&, float /*elapseSeconds*/, float /*realElapseSeconds*/) {}
  virtual void OnLeave(Fsm<T>&, bool /*isShutdown*/) {}
  virtual void OnDestroy(Fsm<T>&) {}  // once, when its machine ends
};

template <class T>
using FsmStates = std::vector<std::shared_ptr<FsmState<T>>>;

template <class T, class... States>
FsmStates<T> MakeStates() {
  FsmStates<T> states;
  (states.push_back(std::make_shared<States>()), ...);
  return states;
}

// What is the same for machines of all owners.
class FsmBase : public IMemory {
 public:
  const std::string& Name() const { return m_name; }
  std::string FullName() const;  // of the owner's class and its own
  virtual const std::type_info& OwnerType() const = 0;
  virtual int FsmStateCount() const = 0;
  virtual bool IsRunning() const = 0;
  virtual std::string CurrentStateName() const = 0;  // its class; empty when there is none
  virtual void Update(float elapseSeconds, float realElapseSeconds) = 0;
  bool IsDestroyed() const { return m_isDestroyed; }
  float CurrentStateTime() const { return m_currentStateTime; }  // seconds of the game's time

  // --- shared values ---
  bool HasData(const std::string& name) const { return m_data.contains(Checked(name)); }
  template <class Data>
  Data GetData(const std::string& name) const {  // the empty value when there is none
    auto found = m_data.find(Checked(name));
    return found == m_data.end() ? Data() : std::any_cast<Data>(found->second);
  }
  template <class Data>
  void SetData(const std::string& name, Data data) {
    m_data[Checked(name)] = std::move(data);
  }
  bool RemoveData(const std::string& name) { return m_data.erase(Checked(name)) > 0; }

 protected:
  [[noreturn]] void FailState(const char* message, const std::type_info& state) const;  // names both
  std::string m_name;
  std::map<std::string, std::any> m_data;
  float m_currentStateTime = 0;
  bool m_isDestroyed = true;

 private:
  static const std::string& Checked(const std::string& name) {
    if (name.empty()) throw FrameworkException("Data name is invalid.");
    return name;
  }
};

template <class T>
class Fsm final : public FsmBase {
 public:
  T& Owner() const { return *m_owner; }
  const std::type_info& OwnerType() const override { return typeid(T); }
  int FsmStateCount() const override { return int(m_states.size()); }
  bool IsRunning() const override { return m_currentState != nullptr; }
  FsmState<T>* CurrentState() const { return m_currentState.get(); }
  std::string CurrentStateName() const override {
    return IsRunning() ? TypeName(typeid(*m_currentState)) : std::string();
  }

  template <class State>
  void Start() {
    Start(typeid(State));
  }
  void Start(const std::type_info& stateType) {
    if (IsRunning()) throw FrameworkException("FSM is running, can not start again.");
    Enter(Find(stateType, "FSM '{0}' can not start state '{1}' which is not exist."));
  }
  template <class State>
  void ChangeState() {  // also to the present one, which is left and entered again
    ChangeState(typeid(State));
  }
  void ChangeState(const std::type_info& stateType) {
    if (!IsRunning()) throw FrameworkException("Current state is invalid.");
    StateRef next = Find(stateType, "FSM '{0}' can not change state to '{1}' which is not exist.");
    StateRef(m_currentState)->OnLeave(*this, false);
    Enter(next);
  }
  template <class State>
  State* GetState() const {  // of exactly this class; null when there is none
    return static_cast<State*>(GetState(typeid(State)));
  }
  FsmState<T>* GetState(const std::type_info& stateType) const { return FindState(stateType).get(); }
  template <class State>
  bool HasState() const {
    return GetState<State>() != nullptr;
  }

  void Update(float elapseSeconds, float realElapseSeconds) override {
    if (!m_currentState) return;
    m_currentStateTime += elapseSeconds;
    StateRef(m_currentState)->OnUpdate(*this, elapseSeconds, realElapseSeconds);
  }

  // --- by the manager ---
  void Init(std::string name, T& owner, FsmStates<T> states) {
    if (states.empty()) throw FrameworkException("FSM states is invalid.");
    m_name = std::move(name);
    m_owner = &owner;
    m_isDestroyed = false;
    for (auto& state : states) {
      if (!state) throw FrameworkException("FSM states is invalid.");
      if (GetState(typeid(*state))) FailState("FSM '{0}' state '{1}' is already exist.", typeid(*state));
      m_states.push_back(std::move(state));
      m_states.back()->OnInit(*this);
    }
  }
  void Clear() override {  // when it goes back to the memory pool
    if (m_currentState) m_currentState->OnLeave(*this, true);
    m_currentState = nullptr;
    for (const auto& state : m_states) state->OnDestroy(*this);
    m_states.clear();
    m_data.clear();
    m_name.clear();
    m_owner = nullptr;
    m_currentStateTime = 0;
    m_isDestroyed = true;
  }

 private:
  using StateRef = std::shared_ptr<FsmState<T>>;  // held during a call: a state may end its own machine
  StateRef FindState(const std::type_info& stateType) const {
    for (const StateRef& state : m_states) {
      if (typeid(*state) == stateType) return state;
    }
    return nullptr;
  }
  StateRef Find(const std::type_info& stateType, const char* otherwise) const {
    StateRef state = FindState(stateType);
    if (!state) FailState(otherwise, stateType);
    return state;
  }
  void Enter(StateRef state) {
    m_currentStateTime = 0;
    m_currentState = state;
    state->OnEnter(*this);
  }

  T* m_owner = nullptr;
  FsmStates<T> m_states;
  StateRef m_currentState;
};

}  // namespace core
