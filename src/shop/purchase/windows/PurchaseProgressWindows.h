#pragma once
// The windows around a purchase: one that waits for the store, "Thank you", and why it came to nothing.
#include <functional>

#include "rewards/ui/GUIRewardsDisplay.h"
#include "shop/purchase/PhoneStore.h"
#include "shop/wares/StoreWaresInfo.h"
#include "ui/core/UICtrlBase.h"

namespace shop {

// Covers the screen until the store has answered. It also asks it, a moment after it came, so that its own sheet
// doesn't fall on the tap.
struct PurchaseStart {
  std::function<void()> start = {};
};
struct UIViewPurchaseLoading : ui::UIViewBase {
  NODES(Circle);     // turns
  BUTTONS(GoOnBtn);  // once it takes long: back to the game
};
class UICtrlPurchaseLoading
    : public ui::UICtrlBase<UICtrlPurchaseLoading, UIViewPurchaseLoading, ui::Shows<PurchaseStart>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnEnd() override;
  bool AndroidBackPressed() override;

 private:
  bool TakesLong() const;
  void OnColsePurchaseLoading(std::string result);
  void OnApplicationOutGame();
  void OnApplicationBackToGame();
  void OnTimeOut();
  float m_TmpTimer = 0;  // seconds, since it came or since the game came back
  bool m_isStarted = false;
  std::string m_CloseResult;  // for reports; empty: it went with all others, as home was built anew
};

struct PurchaseFailure {
  PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
  std::string from = {};  // for reports; "timeout": the store may still answer
};
struct UIViewPurchaseFailed : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, CloseBtn_btn, OKBtn_btn);
  TEXTS(TitleTxt_simple, MTxt_simple);
};
class UICtrlPurchaseFailed
    : public ui::UICtrlBase<UICtrlPurchaseFailed, UIViewPurchaseFailed, ui::Shows<PurchaseFailure>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  void OnColsePurchaseFail() { Destroy(); }
};

struct PurchaseThanks {
  rewards::RewardList goods = {};  // what was bought
  Ware ware = {};                  // in their place where there are none: a ticket, spins
};
struct UIViewPurchaseSuccess : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, CloseBtn_obj, OKBtn_obj);
  IMAGES(Bags);
  TEXTS(WareName);
  PARTS(rewards::GUIRewardsDisplay, Goods, MoreGoods);
  NODES(Moves);  // that came with it, for the level that had run out of them
};
class UICtrlPurchaseSuccess
    : public ui::UICtrlBase<UICtrlPurchaseSuccess, UIViewPurchaseSuccess, ui::Shows<PurchaseThanks>> {
 public:
  void OnShow() override;
  void OnEnd() override;
  static bool HasJustLeft();  // a price may lie under its button: a second tap isn't meant for that

 private:
  static inline double s_leftAt = -1;
  void ShowWare();
  void ShowGoods();
  void ShowMoves();
};

}  // namespace shop
