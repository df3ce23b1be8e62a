#pragma once
// The gifts for whoever has come back, a day beside the other.
#include "rewards/ui/GUIRewardsDisplay.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIList.h"

namespace events {

class UIItemBackGiftReward : public ui::UIItemBase {
 public:
  void SetData(int day, int rewardId);
  void SetClaimBtnState();
  TEXTS(DayTxt);
  PARTS(rewards::GUIRewardsDisplay, Rewards);
  NODES(LockGo, TickIconGo);
  BUTTONS(ClaimBtn);

 private:
  int m_dayNum = 1;
};

struct UIViewBackGift : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BlackBackBtn);
  NODES(Card);
  PARTS(ui::UIList, RewardItemList);
};
class UICtrlBackGift : public ui::UICtrlBase<UICtrlBackGift, UIViewBackGift> {
  void OnShow() override;
  void Claim(int day, UIItemBackGiftReward& cell);
};

}  // namespace events
