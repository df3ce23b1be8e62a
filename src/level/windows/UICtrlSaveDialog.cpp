/*
 * Shows what is at stake as a row of icon items, in a child window under the caller's anchor. The
 * window opens empty. SetState fills it from the entries it is given and can be called again,
 * since it replaces the former items.
 */
#include "level/windows/UICtrlSaveDialog.h"

#include "assets/AssetManager.h"

namespace level {
namespace {
constexpr int kLossText = 21721;
}

void SaveDialogCommonAsset::SetState(const SaveDialogCommonData& data) {
  SignalDialogIcon_image->sprite = assets::AssetManager::LoadSprite(data.IconName);
  SignalIconCrossSign_obj.SetActive(data.ShowCross);
  SignalIconCount_text_simple.SetActive(!data.SaveNumber.empty());
  SignalIconCount_text_simple->SetString(data.SaveNumber);
}

UICtrlSaveDialog* UICtrlSaveDialog::OpenUI(engine::Node* anchor) {
  return ui::GUIManager::Instance().OpenChildUI<UICtrlSaveDialog>(anchor);
}

void UICtrlSaveDialog::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlSaveDialog::Show() {
  UICtrlBase::Show();
  PlayRootAnimation("ui_anim_savedialog_open");
}

void UICtrlSaveDialog::SetState(const std::vector<SaveDialogManager::Entry>& entries) {
  // The list is emptied before its items are recycled, so it never holds recycled ones. Items that
  // are already gone are skipped.
  for (const auto& old : std::exchange(m_saveDialogAssetList, {})) {
    if (old) old->Recycle();
  }
  uiview->SaveDialogTxt->SetString(kLossText);
  for (const SaveDialogManager::Entry& entry : entries) {
    auto* asset = ui::GUIManager::Instance().AddUIItem<SaveDialogCommonAsset>(uiview->DialogParents.Get());
    if (!asset) continue;
    asset->SetState(entry.data);
    m_saveDialogAssetList.push_back(asset);
  }
}

}  // namespace level
