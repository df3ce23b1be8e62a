#pragma once
// Tells that a buff is earned. Its picture flies to the play button of home, and the buff begins.
//
//   class UICtrlCoinBuffReward : public ui::UICtrlBase<UICtrlCoinBuffReward, UIViewBuffReward, BuffReward> {
//     LevelBuffManager& Buff() const override { return CoinBuffMgr::Instance(); }
//   };
#include "activities/buffs/LevelBuffManager.h"
#include "engine/motion/TweenGraphView.h"
#include "ui/core/UICtrlBase.h"

namespace activities {

struct UIViewBuffReward : ui::UIViewBase {
  BUTTONS(CloseBtn);
  PARTS(engine::TweenGraphView, tweenGraph);  // flows "show", and "fly" to "target_end"
  TEXTS(RewardDesc);
};

class BuffReward : public ui::IUICtrlBase {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override { return true; }  // a gift is taken, not left

 protected:
  virtual LevelBuffManager& Buff() const = 0;
  virtual std::string Text() const = 0;

 private:
  UIViewBuffReward& Parts() const { return static_cast<UIViewBuffReward&>(*View()); }
  void Fly();
  void Arrive();
};

}  // namespace activities
