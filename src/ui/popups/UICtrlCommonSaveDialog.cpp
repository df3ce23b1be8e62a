/*
 * Fills the dialog's texts and slots, then reports how the player left it. Slots are drawn by the
 * caller's CustomSlotRenderer or, without one, get widgets from MakeRewardItem, which are kept in
 * m_spawnedGuiItems until they are recycled.
 */
#include "ui/popups/UICtrlCommonSaveDialog.h"

#include <algorithm>

namespace ui {
namespace {

constexpr float kRewardCenterX = 136, kRewardSlotSpacing = 140;
constexpr float kRewardScale = 0.82f;

// With neither a text nor an id above 0, the label keeps what it already says.
void Fill(const Part<SimpleTextMeshPro>& label, const std::string& text, int textId) {
  if (!label) return;
  if (!text.empty()) {
    label->SetString(text);
  } else if (textId > 0) {
    label->SetString(textId);
  }
}

}  // namespace

void UICtrlCommonSaveDialog::RegisterEvent() {
  AddUIClickEvent(uiview->LeaveBtn, [this] { OnLeaveBtnClick(); });
}

void UICtrlCommonSaveDialog::OnShow() {
  Fill(uiview->TitleText_simple, m_data.TitleStr, m_data.TitleStringId);
  Fill(uiview->DescText_simple, m_data.DescStr, m_data.DescStringId);
  Fill(uiview->LeaveBtnText_simple, m_data.ConfirmBtnText, m_data.ConfirmBtnStringId);
  Fill(uiview->StayBtnText_simple, m_data.CancelBtnText, m_data.CancelBtnStringId);
  InitRewardSlots();
}

void UICtrlCommonSaveDialog::InitRewardSlots() {
  // Gives back the widgets of an earlier showing first, or new ones would pile up on them.
  RecycleItems();
  const int there = int(uiview->RewardSlots.size());
  const int wanted = m_data.CustomSlotRenderer ? m_data.SlotCount : int(m_data.Rewards.size());
  // Never more than the view has slots; rewards beyond that aren't shown.
  const int used = std::clamp(wanted, 0, there);
  for (int i = 0; i < there; ++i) {
    engine::Node& slot = *uiview->RewardSlots[size_t(i)];
    slot.SetActive(i < used);
    if (i >= used) continue;
    auto& rectangle = engine::RectTransform::Ensure(slot);
    // Centres the used slots on x = 136: two stand at 66 and 206, three at -4, 136 and 276.
    const float x = kRewardCenterX + (float(i) - float(used - 1) / 2) * kRewardSlotSpacing;
    rectangle.SetAnchoredPosition({x, rectangle.GetAnchoredPosition().y});
    if (m_data.CustomSlotRenderer) {
      m_data.CustomSlotRenderer(i, slot, slot.Get<GUIButton>());
    } else if (UIItemBase* item =
                   MakeRewardItem ? MakeRewardItem(m_data.Rewards[size_t(i)], slot) : nullptr) {
      item->GetNode().SetLocalScale(kRewardScale);
      m_spawnedGuiItems.push_back(item);
    }
  }
}

// Staying. Whoever asked hears it when the dialog has gone.
void UICtrlCommonSaveDialog::OnClickClose() {
  // Copied before Destroy, so that nothing after it needs to read the dialog.
  const auto data = m_data;
  Destroy();
  if (data.OnCancel) data.OnCancel();
  if (data.OnClose) data.OnClose();
}

void UICtrlCommonSaveDialog::OnLeaveBtnClick() {
  const auto onConfirm = m_data.OnConfirm;
  Destroy();
  if (onConfirm) onConfirm();
}

void UICtrlCommonSaveDialog::OnEnd() {
  if (m_data.CustomSlotCleanup) engine::Guarded("slot cleanup", m_data.CustomSlotCleanup);
}

void UICtrlCommonSaveDialog::RecycleItems() {
  // The list is emptied before the widgets are recycled, so none is given back twice. A reference
  // may be empty by now if its widget has already gone.
  for (const auto& item : std::exchange(m_spawnedGuiItems, {})) {
    if (item) item->Recycle();
  }
}

}  // namespace ui
