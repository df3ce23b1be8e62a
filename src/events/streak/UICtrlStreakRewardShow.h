#pragma once
// As a level begins, a glass box opens over the board, and what levels won in a row bring jumps out of it, one
// after the other, onto its cells. The level waits for it:
//
//   EventDispatcher::Notify(level::event::OnStreakRewardShow, &isShown);    // and then OnStreakRewardDone
#include "activities/ranks/StreakBox.h"
#include "boosters/BoostUseManager.h"
#include "ui/core/UICtrlBase.h"

namespace events {

struct UIViewStreakRewardShow : ui::UIViewBase {
  PARTS(engine::Animation, Shade);
  PARTS(StreakBox, GlassBox);
  NODES(Flying);
};

class UICtrlStreakRewardShow : public ui::UICtrlBase<UICtrlStreakRewardShow, UIViewStreakRewardShow> {
 private:
  using Reward = boosters::StreakReward;
  void RegisterEvent() override;
  void OnShow() override { ShowBox(false); }

  void OnStreakRewardShow(bool* isShown);
  engine::Task<> PlayAnim(engine::CancelToken);
  engine::Task<> Fly(engine::Ref<engine::Node> item, Reward reward, engine::CancelToken);
  engine::Node* LetOut(engine::Node& item);
  void ShowBox(bool isShown);
};

}  // namespace events
