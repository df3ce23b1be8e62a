#pragma once
// The player's lives, and how to get more: wait, buy a refill, or take those that the team has sent.
//
//   UICtrlLife::OpenUI();                             // from the counter
//   UICtrlLife::OpenUI({.then = [] { Play(); }});     // goes on once there is one
#include <functional>

#include "level/windows/EventPanels.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/SafeAreaAdapters.h"

namespace rewards {

struct LifeWindowData {
  std::function<void()> then;     // the player has a life again
  std::function<void()> without;  // closed without one
  void GoOn() const;              // one of them
};

struct UIViewLife : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, CloseBtn_btn, FullBtn_btn);  // the last while none is missing
  BUTTONS(PayBtn_btn, FreeLivesBtn_btn);
  BUTTONS(Coins);  // how many there are; to the shop
  TEXTS(Head_txt1_simple, Cur_txt1_simple, Desc_txt1, RemainTime_txt1_simple, PayPrice_txt_simple,
        FreeLives_txt_simple);
  NODES(Heart, UnlimitedObj, Ways);
  PARTS(ui::UICenterHelper, Card);
  NODES(PurchaseBannerFather_rect);  // below it
};

// To a player who wants to play and has none: at home, and on the card of a lost level.
void OfferLives();

class UICtrlLife : public ui::UICtrlBase<UICtrlLife, UIViewLife, ui::Shows<LifeWindowData>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnClickClose() override;
  void OnEnd() override { m_banners = nullptr; }
  void OnNewScreen() override { LayOut(); }
  bool TakesTaps() const override { return !IsClosing && !IsOpening(); }

 private:
  void CheckState();
  void ShowBanners();
  void LayOut();
  bool OpenShop();
  void OnClickPay();
  void OnClickFreeLives();
  void LeaveWithLife(const std::function<void()>& add);

  level::EventPanelPtr m_banners;  // offers that bring lives, too
};

}  // namespace rewards
