#pragma once
// The source of a merging event has become greater: it is shown, large, with what that brings.
#include "engine/ui/Image.h"
#include "ui/core/UICtrlBase.h"

namespace activities {

struct MergeUpgradeData {
  engine::Asset<engine::Sprite> icon;
  int text = 0;
};

struct UIViewMergeUpgrade : ui::UIViewBase {
  CLOSE_BUTTONS(ContinueBtn, BlackBack);
  IMAGES(Icon);
  TEXTS(DesText);
};

class UICtrlMergeUpgrade
    : public ui::UICtrlBase<UICtrlMergeUpgrade, UIViewMergeUpgrade, ui::Shows<MergeUpgradeData>> {
  void OnShow() override;
};

}  // namespace activities
