#pragma once
// An obstacle looks otherwise than it used to. Who knows it from before sees both looks, once, as a level with it
// begins.
//
//   if (BlockUpgradeGuideManager::TryOpenGuide([] { GoOn(); })) return;
#include <functional>

#include "ui/core/UICtrlBase.h"

namespace boosters {

struct UIBlockUpgradeGuideData {
  int BlockNameTextId = 0, DescriptionTextId = 0;
  std::string OldImage, NewImage;  // sprites
};

struct UIViewBlockUpgradeGuide : ui::UIViewBase {
  CLOSE_BUTTONS(SkipBtnResponse);
  TEXTS(TitleText, Desc);
  IMAGES(OldImage, NewImage);
};

class UICtrlBlockUpgradeGuide : public ui::UICtrlBase<UICtrlBlockUpgradeGuide, UIViewBlockUpgradeGuide,
                                                      ui::Shows<UIBlockUpgradeGuideData>> {
 public:
  void OnShow() override;
};

class BlockUpgradeGuideManager {
 public:
  static bool HasPendingGuideForCurrentLevel();
  static bool TryOpenGuide(std::function<void()> onClosed);  // false: there is none
};

}  // namespace boosters
