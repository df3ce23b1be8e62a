/*
 * Hands out the states of a move from a pool and passes their results back along the chain. Create
 * takes an idle state or makes one, and Report tells the predecessor before Recycle returns the
 * state to its idle list. Both lists live in one Pools object that is never deleted.
 */
#include "board/moves/FSBase.h"

#include <algorithm>
#include <map>
#include <vector>

#include "board/conveyors/FSConveyor.h"
#include "board/moves/FSStates.h"

namespace board {
namespace {

struct Pools {
  std::vector<std::unique_ptr<FSBase>> all;
  std::map<FSStateType, std::vector<FSBase*>> idle;
};
Pools& All() {
  static Pools& pools = *new Pools;
  return pools;
}

}  // namespace

void FSBase::Report(bool finished) {
  m_isStop = true;
  if (FSBase* pre = std::exchange(m_preState, nullptr)) finished ? pre->OnFinish() : pre->BackMove();
  // Only after the predecessor has run: a chain it starts could otherwise be handed this very
  // state. The FSM isn't from the pool.
  if (m_stateType != FSStateType::enFSM) StateFactory::Recycle(this);
}

FSBase* StateFactory::Create(FSStateType type, std::unique_ptr<FSBase> (*make)()) {
  auto& idle = All().idle[type];
  if (idle.empty()) {
    All().all.push_back(make());
    idle.push_back(All().all.back().get());
  }
  FSBase* state = idle.back();
  idle.pop_back();
  state->Reset();
  return state;
}

FSBase* StateFactory::Create(FSStateType type) {
  switch (type) {
    case FSStateType::enSecondStageBlockers:
      return &Create<FSSecondStageBlockers>();
    case FSStateType::enFalling:
      return &Create<FSFalling>();
    case FSStateType::enConveryor:
      return &Create<FSConveyor>();
    case FSStateType::enConveryorMatch:
      return &Create<FSConveryorMatch>();
    case FSStateType::enDuckWaterSpread:
      return &Create<FSDuckWaterSpread>();
    case FSStateType::enEndPreMatch:
      return &Create<FSEndPreMatch>();
    default:
      return nullptr;
  }
}

void StateFactory::Recycle(FSBase* state) {
  auto& idle = All().idle[state->StateType()];
  // OnQuit passes in idle states too; listed twice, one state would serve two chains.
  if (std::find(idle.begin(), idle.end(), state) == idle.end()) idle.push_back(state);
}

void StateFactory::OnQuit() {
  for (auto& state : All().all) {
    state->Reset();
    Recycle(state.get());
  }
}

}  // namespace board
