#pragma once
// What the player sees of doubled collecting.
#include "activities/buffs/BuffReward.h"
#include "activities/EventPage.h"
#include "events/activitybuff/ActivityBuffMgr.h"

namespace events {

struct UIViewActivityBuffMain : UIViewEventPage {
  BUTTONS(InfoBtn);
  PARTS(engine::RectTransform, PointRect);  // the needle of a dial: from the left to the right
};

class UICtrlActivityBuffMain
    : public EventPageOf<UICtrlActivityBuffMain, ActivityBuffMgr, UIViewActivityBuffMain> {
 public:
  void RegisterEvent() override;
  void InitCtrl() override { ActivityBuffMgr::Instance().ESACtivityMainViewShow(); }
  void OnOpenAnimationEnd() override;

 private:
  void OnBarMoves() override;
};

class UICtrlActivityBuffInstruction : public EventRulesOf<UICtrlActivityBuffInstruction> {};

class UICtrlActivityBuffReward
    : public ui::UICtrlBase<UICtrlActivityBuffReward, UIViewBuffReward, BuffReward> {
  void OnArrived() override { ActivityBuffMgr::Instance().SendBuffTimeAfterAnimate(); }
  std::string Text() const override;
};

// Once more, for coins; as long as it is worth it.
struct UIViewActivityBuffBuy : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn);
  BUTTONS(BuyBtn);
  TEXTS(PriceText, TimeText);
  NODES(ClockRootTransform);
};
class UICtrlActivityBuffBuy
    : public ui::UICtrlBase<UICtrlActivityBuffBuy, UIViewActivityBuffBuy, ui::UICtrlBaseClock> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override { ActivityBuffMgr::Instance().OnBuyPopupClose(); }

 private:
  void Buy();
};

}  // namespace events
