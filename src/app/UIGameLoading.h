#pragma once
// The view of an interlude. Its animator closes it over the screen in the state "Close" and opens it again in
// the state "Open". One of its tips is shown, drawn by lot.
#include <functional>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Node.h"

namespace app {

class UIGameLoading : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Node>> UIInterludeTips;
  engine::Ref<engine::Node> Adapter;  // made smaller on wide screens
  engine::Ref<engine::Animator> Main_ani;
  FIELDS(UIInterludeTips, Adapter, Main_ani)

  void Show(std::function<void()> closed);  // calls back once the screen behind can't be seen any more
  void Hide(std::function<void()> hidden);  // at once when it isn't shown
  std::string Name() const { return GetNode().IsActive() ? "UIInterlude" : ""; }

 private:
  void Adapt();
  void ShowTip();
  engine::Task<> Play(std::string state, std::function<void()> then, bool staysShown,
                      engine::CancelToken owner);
  engine::CancelSource m_motion;
};

}  // namespace app
