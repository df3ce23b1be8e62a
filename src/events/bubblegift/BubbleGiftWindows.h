#pragma once
// The bubble over home, and what is in it.
#include "events/bubblegift/BubbleGiftMgr.h"
#include "rewards/ui/GUIRewardsDisplay.h"

namespace events {

struct UIViewBubbleGift : shop::UIViewOfferPage {
  PARTS(rewards::GUIRewardsDisplay, FreeRewards);
  BUTTONS(m_FreeBtn);  // only who buys gets them
};
class UICtrlBubbleGift : public shop::OfferPageOf<UICtrlBubbleGift, BubbleGiftMgr, UIViewBubbleGift> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override { BubbleGiftMgr::Instance().ReportClosed(PageFrom(), GetStandingSeconds()); }
  std::string EventName() const override { return {}; }  // told above, with what was looked at
  shop::PurchaseFrom BoughtFrom() const override { return shop::PurchaseFrom::ShowClick; }  // it has no icon
};

struct UIViewIconBubbleGift : ui::UIViewBase {
  PARTS(engine::RectTransform, m_MainRect, m_IconRect);  // drifts within the first
  BUTTONS(m_Btn);
  TEXTS(m_Clock);
  NUMBER(m_speed, 60);
};
class UICtrlIconBubbleGift : public ui::UICtrlBase<UICtrlIconBubbleGift, UIViewIconBubbleGift> {
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  bool AndroidBackPressed() override { return false; }
  bool TakesTaps() const override { return true; }
  void RefreshState();
  void OnSecond(int left);
  void Turn();
  void Burst();
  engine::Vec2 m_velocity;
  float m_toTurn = 0;
  int m_secondsLeft = -1;
};

}  // namespace events
