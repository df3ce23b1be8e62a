#include "ui/popups/UICtrlCommonSaveDialog.h"

#include <algorithm>

namespace ui {
namespace {

constexpr float kRewardCenterX = 136, kRewardSlotSpacing = 140;
constexpr float kRewardScale = 0.82f;

void Fill(const Part<SimpleTextMeshPro>& label, const std::string& text, int textId) {
  if (!label) return;
  if (!text.empty()) {
    label->SetString(text);
  } else if (textId > 0) {
    label->SetString(textId);
  }
}

}  // namespace

UICtrlCommonSaveDialog* UICtrlCommonSaveDialog::OpenUI(CommonSaveDialogUIData data) {
  s_pendingData = std::move(data);
  auto* dialog = GUIManager::Instance().OpenUI<UICtrlCommonSaveDialog>();
  s_pendingData.reset();  // one that was open already keeps its own
  return dialog;
}

UICtrlCommonSaveDialog* UICtrlCommonSaveDialog::OpenUI(int descStringId,
                                                       std::vector<SaveDialogReward> rewards,
                                                       std::function<void()> onConfirm,
                                                       std::function<void()> onCancel) {
  CommonSaveDialogUIData data;
  data.DescStringId = descStringId;
  data.Rewards = std::move(rewards);
  data.OnConfirm = std::move(onConfirm);
  data.OnCancel = std::move(onCancel);
  return OpenUI(std::move(data));
}

void UICtrlCommonSaveDialog::InitCtrl() {
  m_data = s_pendingData ? *std::exchange(s_pendingData, {}) : UIData;
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlCommonSaveDialog::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->StayBtn, On<&UICtrlCommonSaveDialog::OnStayBtnClick>(this));
  AddUIClickEvent(uiview->LeaveBtn, On<&UICtrlCommonSaveDialog::OnLeaveBtnClick>(this));
  AddUIClickEvent(uiview->CloseBtn, On<&UICtrlCommonSaveDialog::OnStayBtnClick>(this));
  AddUIClickEvent(uiview->BlackBackBtn, On<&UICtrlCommonSaveDialog::OnStayBtnClick>(this));
}

void UICtrlCommonSaveDialog::Show() {
  UICtrlBase::Show();
  InitUI();
  PlayOpenAnim();
}

void UICtrlCommonSaveDialog::InitUI() {
  Fill(uiview->TitleText, m_data.TitleStr, m_data.TitleStringId);
  Fill(uiview->DescText, m_data.DescStr, m_data.DescStringId);
  Fill(uiview->LeaveBtnText, m_data.ConfirmBtnText, m_data.ConfirmBtnStringId);
  Fill(uiview->StayBtnText, m_data.CancelBtnText, m_data.CancelBtnStringId);
  InitRewardSlots();
}

void UICtrlCommonSaveDialog::InitRewardSlots() {
  RecycleItems();
  const int there = int(uiview->RewardSlots.size());
  const int wanted = m_data.CustomSlotRenderer ? m_data.SlotCount : int(m_data.Rewards.size());
  const int used = std::clamp(wanted, 0, there);
  for (int i = 0; i < there; ++i) {
    const auto& slot = uiview->RewardSlots[size_t(i)];
    engine::Node& root = *slot->Root();
    root.SetActive(i < used);
    if (i >= used) continue;
    auto& rectangle = engine::RectTransform::Ensure(root);
    const float x = kRewardCenterX + (float(i) - float(used - 1) / 2) * kRewardSlotSpacing;
    rectangle.SetAnchoredPosition({x, rectangle.GetAnchoredPosition().y});
    engine::Node& parent = slot->SlotRoot ? *slot->SlotRoot : root;
    if (m_data.CustomSlotRenderer) {
      m_data.CustomSlotRenderer(i, parent, root.Get<GUIButton>());
    } else if (UIItemBase* item =
                   MakeRewardItem ? MakeRewardItem(m_data.Rewards[size_t(i)], parent) : nullptr) {
      item->GetNode().SetLocalScale(kRewardScale);
      m_spawnedGuiItems.push_back(item);
    }
  }
}

void UICtrlCommonSaveDialog::OnStayBtnClick() {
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

bool UICtrlCommonSaveDialog::AndroidBackPressed() {
  if (!IsOpening()) OnStayBtnClick();
  return true;
}

void UICtrlCommonSaveDialog::DestroyImmediately() {
  if (auto cleanup = std::exchange(m_data.CustomSlotCleanup, nullptr))
    engine::Guarded("slot cleanup", cleanup);
  RecycleItems();
  UICtrlBase::DestroyImmediately();
}

void UICtrlCommonSaveDialog::RecycleItems() {
  for (const auto& item : std::exchange(m_spawnedGuiItems, {})) {
    if (item) item->Recycle();
  }
}

}  // namespace ui
