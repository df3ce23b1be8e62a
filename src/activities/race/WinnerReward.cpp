/*
 * Adds the player's own head to the reward window once the base class has shown it.
 */
#include "activities/race/WinnerReward.h"

#include "home/profile/UIItemCommonHead.h"

namespace activities {

void WinnerReward::OnShow() {
  RewardWindow::OnShow();
  engine::Node* root = static_cast<UIViewWinnerReward&>(*View()).playerRoot.Get();
  // A head from an earlier showing is kept, not doubled.
  if (!root || root->GetInChildren<home::UIItemCommonHead>()) return;
  if (home::UIItemCommonHead* head = home::UIItemCommonHead::OpenUI(root)) head->SetIsSelf(true);
}

}  // namespace activities
