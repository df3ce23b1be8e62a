#pragma once
// Shows what the player could still have before leaving. Its slots hold rewards, or whatever the caller
// draws.
#include <functional>
#include <string>
#include <vector>

#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"

namespace ui {

struct SaveDialogReward {
  int RewardId = 0, Count = 1;
};

// A text that is written out wins over its id.
struct CommonSaveDialogUIData {
  int TitleStringId = 0, DescStringId = 24692;
  int ConfirmBtnStringId = 0, CancelBtnStringId = 0;  // leaves; stays
  std::string TitleStr, DescStr, ConfirmBtnText, CancelBtnText;
  std::function<void()> OnConfirm;          // after leaving
  std::function<void()> OnCancel, OnClose;  // after any other way out, in this order
  std::vector<SaveDialogReward> Rewards;
  int SlotCount = 0;  // for the renderer: the slots it fills, with their buttons where they have one
  std::function<void(int slot, engine::Node& parent, engine::Ref<GUIButton>)> CustomSlotRenderer;
  std::function<void()> CustomSlotCleanup;
};

struct UIViewCommonSaveDialog : UIViewBase {
  CLOSE_BUTTONS(BlackBackBtn, CloseBtn, StayBtn);
  BUTTONS(LeaveBtn);
  TEXTS(TitleText_simple, DescText_simple, StayBtnText_simple, LeaveBtnText_simple);
  LIST_OF(engine::Node, RewardSlots);
};

class UICtrlCommonSaveDialog
    : public UICtrlBase<UICtrlCommonSaveDialog, UIViewCommonSaveDialog, Shows<CommonSaveDialogUIData>> {
 public:
  // Makes the widget of a reward, or null. The inventory hands it in.
  static inline UIItemBase* (*MakeRewardItem)(const SaveDialogReward& reward, engine::Node& parent) = nullptr;

  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override;
  void OnEnd() override;

 private:
  void InitRewardSlots();
  void OnLeaveBtnClick();
  void RecycleItems();
  std::vector<engine::Ref<UIItemBase>> m_spawnedGuiItems;
};

}  // namespace ui
