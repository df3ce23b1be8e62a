#pragma once
// The counters at the top of home: the player's head, lives, coins, diamonds, and the way to the settings.
// While a reward flies to one of them, that one lies above all windows.
#include "rewards/RewardData.h"
#include "ui/core/UICtrlBase.h"

namespace home {

struct UIViewUserProperty : ui::UIViewBase {
  NODES(HeadRoot, HeadGreenPoint);  // the second while he has looks or cups that he hasn't seen yet
  BUTTONS(ShopResponseAreaBtn, BuildCoinBtn, SettingBtn);
  NODES(SettingRedPoint_obj);                       // the help desk has answered
  NODES(ShopCouponAnchor, ShopCouponRedPoint_obj);  // a coupon for the shop; the second while it is new
  PARTS(engine::RectTransform, ShopCoupon);         // both
  PARTS(engine::Canvas, LifeGroup, StoreGroup, MiniBuildGroup);
};

class UICtrlUserProperty : public ui::UICtrlBase<UICtrlUserProperty, UIViewUserProperty> {
 public:
  void RaiseHead(bool isAbove);  // above all windows, while a look flies to it

 private:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }

  void OnRewardItemStartMove(rewards::ItemType type);
  void OnOneRewardArrive(rewards::ItemType type);
  void OnAllRewardArrive();
  void PutBack();
  void ShowNews();
  void ShowAnswers();
  void PlaceCoupon();
  void OnCupArrives();
  void ShowWhereCupsAre();
  void OnClickShop();
  engine::Canvas* GroupOf(rewards::ItemType type) const;  // null for what has no counter
};

}  // namespace home
