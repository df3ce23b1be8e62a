/*
 * Declares the windows of the wheel, each with a view that names its widgets and a controller that
 * acts on them. The controllers keep no copy of the event's state and read it from the manager and
 * its data, apart from the one result that the wheel is turning to.
 */
#pragma once
// The golden wheel, the chances of its prizes, and where turns are sold.
#include "activities/UICtrlActivityIcon.h"
#include "events/turntable/TurntableGiftManager.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/widgets/FortuneWheel.h"

namespace events {

struct UIViewTurntableGift : UIViewEventWindow {
  BUTTONS(SpanBtn, ChanceBtn);
  TEXTS(SpanCountTxt);
  PARTS(ui::FortuneWheel, WheelRoot);
  NODES(FirstFreeTextObj);
  LIST_OF(rewards::PrizeBox, RewardItemList);  // on the wheel
};
class UICtrlTurntableGift
    : public EventWindowOf<UICtrlTurntableGift, TurntableGiftManager, UIViewTurntableGift> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  void OnClickClose() override;
  void ShowWheel();
  void ShowCount();
  void OnSpanBtnClick();
  engine::Task<> Turn(engine::CancelToken shown);

  // Empty while the wheel rests. While it is set, taps are ignored and OnEnd still owes the prize.
  std::optional<TurntableSpin> m_spin;  // that runs
};

struct UIChance : ui::PartGroup {
  PARTS(rewards::PrizeBox, Prize);
  TEXTS(PercentText);
};
struct UIViewTurntableGiftChances : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBtn);
  LIST_OF(UIChance, ChanceSlotList);
};
class UICtrlTurntableGiftChances
    : public ui::UICtrlBase<UICtrlTurntableGiftChances, UIViewTurntableGiftChances> {
  void OnShow() override;
};

// Adds nothing of its own: the base page sells the offer of the manager named here. The wheel
// opens it when no turn is left.
class UICtrlTurntableGiftPurchase
    : public shop::OfferPageOf<UICtrlTurntableGiftPurchase, TurntableGiftManager> {};

class UICtrlIconTurntableGift : public UICtrlActivityIcon<UICtrlIconTurntableGift, TurntableGiftManager> {};

}  // namespace events
