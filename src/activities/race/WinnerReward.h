#pragma once
// The last prize of a race, and who has won it:
//
//   class UICtrlBraveRushReward : public WinnerRewardOf<UICtrlBraveRushReward> {};
//
// with a template that uses "WinnerReward".
#include "rewards/ui/RewardWindow.h"

namespace activities {

struct UIViewWinnerReward : rewards::UIViewReward {
  NODES(playerRoot);
};
class WinnerReward : public rewards::RewardWindow {
 public:
  void OnShow() override;
};

template <class TCtrl>
using WinnerRewardOf = rewards::RewardWindowOf<TCtrl, UIViewWinnerReward, WinnerReward>;

}  // namespace activities
