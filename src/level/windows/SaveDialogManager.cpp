/*
 * Picks what would be lost by giving up a level and holds the dialog that says so.
 * CheckSaveDialogWindow builds the list and prepares a closed dialog; the first CheckGiveUp shows
 * it with that list and returns false, and a further one, with the dialog active, returns true.
 * CheckDestroy removes the dialog and also runs before a new one is prepared.
 */
#include "level/windows/SaveDialogManager.h"

#include <algorithm>

#include "level/windows/LevelServices.h"
#include "level/windows/UICtrlSaveDialog.h"

namespace level {

using enum SaveDialogTypeEnum;

void SaveDialogManager::CheckSaveDialogWindow(engine::Node* anchor) {
  CheckDestroy();
  if (!anchor || !ShouldShow()) return;
  m_dialogCtrl = UICtrlSaveDialog::OpenUI(anchor);
  if (m_dialogCtrl) m_dialogCtrl->Close();  // waits there
}

bool SaveDialogManager::CheckGiveUp() {
  // Without a dialog nothing holds the player back; an active one has already been shown.
  if (!m_dialogCtrl || m_dialogCtrl->IsActive()) return true;
  m_dialogCtrl->Show();
  m_dialogCtrl->SetState(m_saveDialogList);
  return false;
}

void SaveDialogManager::CheckDestroy() {
  if (m_dialogCtrl) m_dialogCtrl->DestroyImmediately();
  m_dialogCtrl = nullptr;
}

// What can't stand beside others is listed alone, or not at all.
bool SaveDialogManager::ShouldShow() {
  m_saveDialogList.clear();
  for (const SaveDialogTableData* row : config::GameTable::SaveDialogTableAsset.OrderList()) {
    if (m_saveDialogList.size() == SAVE_DIALOG_MAX_COUNT) break;
    if (IsCoveredByAnother(row->Type())) continue;
    // If A and C may stand beside others and B may not, the order A, B, C lists A and C, while B,
    // A, C lists B alone.
    if (!row->IsSupportMultiShow && !m_saveDialogList.empty()) continue;
    auto atStake = LevelServices::Current().AtStake(row->Type());
    if (!atStake) continue;
    m_saveDialogList.push_back({row->Type(), std::move(*atStake)});
    if (!row->IsSupportMultiShow) break;
  }
  return !m_saveDialogList.empty();
}

bool SaveDialogManager::IsChosen(SaveDialogTypeEnum type) const {
  return std::any_of(m_saveDialogList.begin(), m_saveDialogList.end(),
                     [type](const Entry& entry) { return entry.type == type; });
}

// The prize of an event says more than its points: only one of the two is named.
bool SaveDialogManager::IsCoveredByAnother(SaveDialogTypeEnum type) const {
  // Looks only at what is already listed, so a prize has to come before its points in the table's
  // order to keep them out. Other types are compared with themselves, which keeps out a repeated
  // row.
  switch (type) {
    case SeasonUnlockReward:
      return IsChosen(SeasonUnlockBox);
    case CakeAdventureUnlock:
      return IsChosen(CakeAdventureBoxOrDouble);
    case MissileRaceUnlock:
      return IsChosen(MissileRaceBoxOrDouble);
    default:
      return IsChosen(type);
  }
}

}  // namespace level
