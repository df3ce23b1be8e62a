#pragma once
// Shows what the player could still have before leaving. Its slots hold rewards, or whatever the caller
// draws.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"

namespace ui {

struct SaveDialogReward {
  int RewardId = 0, Count = 1;
};

// What stands as a text wins over its id.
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
  void Reset() { *this = {}; }
};

struct CommonSaveDialogRewardSlot : PartGroup {
  Part<engine::Node> SlotRoot{this, "SlotRoot"};  // holds the content; the slot itself where it is missing
};

struct UIViewCommonSaveDialog : UIViewBase {
  Part<GUIButton> BlackBackBtn{this, "BlackBackBtn"}, CloseBtn{this, "CloseBtn"};
  Part<GUIButton> StayBtn{this, "StayBtn"}, LeaveBtn{this, "LeaveBtn"};
  Part<SimpleTextMeshPro> TitleText{this, "TitleText_simple"}, DescText{this, "DescText_simple"};
  Part<SimpleTextMeshPro> StayBtnText{this, "StayBtnText_simple"}, LeaveBtnText{this, "LeaveBtnText_simple"};
  Parts<CommonSaveDialogRewardSlot> RewardSlots{this, "RewardSlots", 3};
};

class UICtrlCommonSaveDialog : public UICtrlBase<UIViewCommonSaveDialog> {
 public:
  static inline CommonSaveDialogUIData UIData;  // what OpenUI() shows
  static UICtrlCommonSaveDialog* OpenUI() { return OpenUI(UIData); }
  static UICtrlCommonSaveDialog* OpenUI(CommonSaveDialogUIData data);
  static UICtrlCommonSaveDialog* OpenUI(int descStringId, std::vector<SaveDialogReward> rewards,
                                        std::function<void()> onConfirm, std::function<void()> onCancel);

  // Makes the widget of a reward, or null; by the inventory once there is one. Until then slots stay empty.
  static inline UIItemBase* (*MakeRewardItem)(const SaveDialogReward& reward, engine::Node& parent) = nullptr;

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  void DestroyImmediately() override;
  bool AndroidBackPressed() override;

 private:
  void InitUI();
  void InitRewardSlots();
  void OnStayBtnClick();
  void OnLeaveBtnClick();
  void RecycleItems();

  static inline std::optional<CommonSaveDialogUIData> s_pendingData;  // of the one that is being opened
  CommonSaveDialogUIData m_data;
  std::vector<engine::Ref<UIItemBase>> m_spawnedGuiItems;
};

}  // namespace ui
