#pragma once
// Shows the booster that an advert has won for the level. Any tap begins it.
#include "boosters/BoostProductTable.h"
#include "ui/core/UICtrlBase.h"

namespace boosters {

struct UIFreeBoosterData {
  const BoostProductTableData* BoosterData = nullptr;
};

struct UIViewFreeBooster : ui::UIViewBase {
  CLOSE_BUTTONS(ClickArea_obj);
  TEXTS(Describe_txt);
  IMAGES(Icon);
};

class UICtrlFreeBooster
    : public ui::UICtrlBase<UICtrlFreeBooster, UIViewFreeBooster, ui::Shows<UIFreeBoosterData>> {
 public:
  void OnShow() override;
};

}  // namespace boosters
