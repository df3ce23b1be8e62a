#pragma once
// The bubble that explains something small: what a button does, what a chest holds, why a thing is locked. It
// goes after a while, or with the next touch; a second tap on its target takes it away.
//
//   UICtrlCommonTips::ShowDescriptionTips(40036, uiview->ChestBtn_rect);
//   UICtrlCommonTips::ShowRewardTips({{BoostProductId::Coin, 100}}, uiview->ChestBtn_rect);
#include "ui/core/UICtrlBase.h"
#include "ui/popups/UICtrlCommonSaveDialog.h"
#include "ui/popups/UITipsBase.h"

namespace ui {

struct UICtrlCommonTipsData : UITipsBaseData {
  std::string InPutText;
  std::vector<SaveDialogReward> rewardDatas;  // shown below the text
};

struct UIViewCommonTips : UIViewTips {
  TEXTS(DescText2);
  NODES(ItemContent1, ItemContent2);  // rows of rewards
};

class UICtrlCommonTips
    : public UICtrlBase<UICtrlCommonTips, UIViewCommonTips, Shows<UICtrlCommonTipsData, UITipsBase>> {
 public:
  using Target = engine::Ref<engine::RectTransform>;
  static void Open(UICtrlCommonTipsData data);  // in place of any other
  static void ShowDescriptionTips(std::string description, Target attachRect,
                                  EArrowDirection arrowDirection = EArrowDirection::Up);
  static void ShowDescriptionTips(int descriptionID, Target attachRect,
                                  EArrowDirection arrowDirection = EArrowDirection::Up);
  static void ShowRewardTips(std::vector<SaveDialogReward> rewards, Target attachRect,
                             EArrowDirection arrowDirection = EArrowDirection::Up);
  static void HideImmediately();

 private:
  void OnShow() override;
  void ShowRewards();
  std::vector<engine::Ref<UIItemBase>> m_items;
};

}  // namespace ui
