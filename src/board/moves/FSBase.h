#pragma once
// A step of a move. States form chains: each starts its successor, or ends and tells its predecessor, back to
// the head. OnFinish: it worked. BackMove: it didn't, and what led to it is undone.
//
//   auto& falling = StateFactory::Create<FSFalling>();
//   falling.Start(this);                    // its OnFinish comes back to this one's
//
// Owned by the StateFactory and used again once it has reported.
#include <memory>

namespace board {

enum class FSStateType : int {
  enNone = 0,
  enFSM = 1,
  enAdpater = 2,
  enPrepare = 3,
  enSwitch = 4,
  enShuffle = 5,
  enSecondStageBlockers = 6,
  enInitFalling = 7,
  enFalling = 8,
  enExecuteEffect = 9,
  enEndPreMatch = 10,
  enConveryor = 11,
  enConveryorMatch = 12,
  enCheck = 13,
  enBoostCheck = 14,
  enDuckWaterSpread = 15,
};

class FSBase {
 public:
  explicit FSBase(FSStateType type) : m_stateType(type) {}
  virtual ~FSBase() = default;
  FSBase(const FSBase&) = delete;
  FSBase& operator=(const FSBase&) = delete;
  FSStateType StateType() const { return m_stateType; }

  void Start(FSBase* pre) {
    m_preState = pre;
    m_isStop = false;
    OnStart();
  }
  virtual void Reset() {}                 // before it is used again
  virtual bool IsOver() { return true; }  // waiting for the board: whether it may end when that rests
  virtual void OnFinish() { Report(true); }
  virtual void BackMove() { Report(false); }

 protected:
  virtual void OnStart() = 0;
  void Report(bool finished);  // to the predecessor, and back to the pool

  FSBase* m_preState = nullptr;
  bool m_isStop = true;

 private:
  const FSStateType m_stateType;
};

class StateFactory {
 public:
  template <class State>
  static State& Create() {
    return static_cast<State&>(*Create(State::Type, [] { return std::unique_ptr<FSBase>(new State); }));
  }
  static FSBase* Create(FSStateType type);  // one that the finish table names; null for any other
  static void Recycle(FSBase* state);
  static void OnQuit();  // a level is left: chains that ran are forgotten

 private:
  static FSBase* Create(FSStateType type, std::unique_ptr<FSBase> (*make)());
};

}  // namespace board
