#pragma once
// A widget that looks different in each of a few states: it switches on what belongs to the new one and off
// what doesn't. Its template says what; code only names the state.
//
//   enum class PassState { Locked, Waiting, Claimed };
//   class PassStateHandle : public UIStateHandle<PassState> {};     // and a line among the components
//
//   "PassStateHandle": { "stateBinders": [{ "state": 1, "visibleList": ["Glow"], "disableList": ["Lock"] }] }
#include <vector>

#include "core/utils/Objects.h"
#include "engine/base/Fields.h"
#include "engine/base/Handler.h"
#include "engine/scene/Node.h"

namespace ui {

template <class T>
struct UIStateBinder {
  T state{};
  std::vector<engine::Ref<engine::Node>> visibleList, disableList;
  FIELDS(state, visibleList, disableList)

  void OnStateChange(T changeState) const {
    if (state != changeState) return;
    for (const auto& object : visibleList) core::Utils::SetObjActive(object, true);
    for (const auto& object : disableList) core::Utils::SetObjActive(object, false);
  }
};

template <class T>
class UIStateHandle : public engine::Component {
 public:
  T curState{};
  std::vector<UIStateBinder<T>> stateBinders;  // in the order in which they act
  FIELDS(curState, stateBinders)
  engine::HandlerList<T> onStageChange;  // after every change, to the same state too

  T CurState() const { return curState; }
  void ChangeState(T state) {
    curState = state;
    for (const auto& binder : stateBinders) binder.OnStateChange(state);
    onStageChange.Notify("state change", state);
  }
};

}  // namespace ui
