#pragma once
// A bubble with all events that get more from levels now, and how much more.
//
//   UICtrlBuffToast::ShowLevelStart(*uiview->InfoBtn_rect, 4);     // by the level's difficulty and running buffs
#include "engine/ui/LayoutGroup.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"
#include "ui/popups/UITipsBase.h"

namespace activities {

enum class ToastType { CakeAndMissile = 0, LevelStart = 1 };

struct BuffToastRequest : ui::UITipsBaseData {
  ToastType Type = ToastType::LevelStart;
  int Magnification = 1;
};

struct UIViewBuffToast : ui::UIViewTips {
  PARTS(engine::GridLayout, ItemGrid);
  TEXTS(DescribeTxt);
};

class UICtrlBuffToast
    : public ui::UICtrlBase<UICtrlBuffToast, UIViewBuffToast, ui::Shows<BuffToastRequest, ui::UITipsBase>> {
 public:
  // Beside a prize that doubles collecting.
  static void ShowReward(engine::RectTransform& anchor, engine::RectTransform& bounds);
  static void ShowLevelStart(engine::RectTransform& anchor, int magnification);

 private:
  static void Open(BuffToastRequest request);
  void OnShow() override;
  void ShowItems();
};

// One event in it.
class UICtrlBuffToastItem : public ui::UIItemBase {
 public:
  IMAGES(IconImg);
  TEXTS(DoubleTxt_simple);
};

}  // namespace activities
