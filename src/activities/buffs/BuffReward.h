#pragma once
// Tells that a buff is earned. Its picture flies to the play button of home, and the buff begins.
//
//   class UICtrlCoinBuffReward : public ui::UICtrlBase<UICtrlCoinBuffReward, UIViewBuffReward, BuffReward> {
//     void OnArrived() override { CoinBuffMgr::Instance().SendBuffTimeAfterAnimate(); }
//   };
#include "engine/motion/TweenGraphView.h"
#include "ui/core/UICtrlBaseClock.h"

namespace activities {

struct UIViewBuffReward : ui::UIViewBase {
  BUTTONS(CloseBtn);
  PARTS(engine::TweenGraphView, tweenGraph);  // flows "show", and "fly" to "target_end"
  TEXTS(RewardDesc);
};

class BuffReward : public ui::UICtrlBaseClock {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override { return true; }  // a gift is taken, not left

 protected:
  virtual std::string Text() const = 0;
  virtual engine::Node* Target() const;  // where it flies: home's play button
  virtual void OnArrived() {}            // and the window has gone

 private:
  UIViewBuffReward& Parts() const { return static_cast<UIViewBuffReward&>(*View()); }
  void Fly();
  void Arrive();
};

}  // namespace activities
