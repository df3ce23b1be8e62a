#pragma once
// Where double boosts are sold: a bubble that points at their icon beside a level's card, to which those that
// were bought fly; and a page that explains them.
#include "boosters/buffs/UICtrlDoubleBoostBuffIcon.h"

namespace boosters {

struct DoubleBoostFrom {
  std::string page = "icon";                // or "pop", when it came by itself
  engine::Ref<engine::RectTransform> icon;  // that it points at
};

struct UIViewDoubleBoost : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_Btn, CloseBtn);
  BUTTONS(BuyBtn, InfoBtn);
  TEXTS(CostTxt, TagCountTxt, Count_txt);              // the last: the player's coins
  PARTS(engine::RectTransform, ScaleRoot, ArrowRoot);  // the bubble, and its arrow
  PARTS(engine::RectTransform, IconPlace);             // over the icon of the card below
  NODES(StaticEffect_obj, FlyEffect_obj);              // what is sold, and what flies
};

class UICtrlDoubleBoost
    : public ui::UICtrlBase<UICtrlDoubleBoost, UIViewDoubleBoost, ui::Shows<DoubleBoostFrom>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  void LayOut();
  void OnNewScreen() override { LayOut(); }
  void Buy();
  void FlyToIcon();
  void ShowCoins();
  engine::Ref<UICtrlDoubleBoostBuffIcon> m_icon;
};

struct UIViewDoubleBoostInstruction : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_Btn, ContinueBtn);
};
class UICtrlDoubleBoostInstruction
    : public ui::UICtrlBase<UICtrlDoubleBoostInstruction, UIViewDoubleBoostInstruction> {};

}  // namespace boosters
