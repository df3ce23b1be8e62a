#pragma once
// A whole line shines: what that is called, on the street below the doors, and its light, which flies to one of them. Whoever
// opens it hears by its end that the light has arrived.
#include "ui/core/UICtrlBase.h"

namespace events {

struct UICtrlBingoSuccessData {
  engine::Vec3 LinePos, FlyEndPos;  // in the world: the line's middle, and its door
};

struct UIViewBingoSuccess : ui::UIViewBase {
  NODES(ContentTransform, LightTransform);
  NUMBER(EffectTime, 0.7f);  // until the light leaves
  NUMBER(FlyTime, 0.6f);
};

class UICtrlBingoSuccess
    : public ui::UICtrlBase<UICtrlBingoSuccess, UIViewBingoSuccess, ui::Shows<UICtrlBingoSuccessData>> {
  void OnShow() override;
  engine::Task<> Fly(engine::CancelToken shown);
};

}  // namespace events
