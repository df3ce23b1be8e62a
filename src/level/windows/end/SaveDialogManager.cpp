/*
 * Chooses which stakes the player is warned of before leaving a level, and owns the one dialog
 * that shows them. CheckSaveDialogWindow fills the list and leaves the dialog closed under the
 * given node. The first CheckGiveUp brings it up and answers false; asked again while it is
 * active, it answers true.
 */
#include "level/windows/end/SaveDialogManager.h"

#include <algorithm>

#include "level/onehit/OneHitWinManager.h"
#include "level/windows/end/UICtrlSaveDialog.h"
#include "level/windows/EventPanels.h"

namespace level {

using enum SaveDialogTypeEnum;

void SaveDialogManager::CheckSaveDialogWindow(engine::Node* anchor) {
  // The old dialog goes even if no new one follows, or it would answer CheckGiveUp for a window it
  // doesn't belong to.
  CheckDestroy();
  if (!anchor || !ShouldShow()) return;
  m_dialogCtrl = UICtrlSaveDialog::OpenChildUI(anchor);
  if (m_dialogCtrl) m_dialogCtrl->Close();  // waits there
}

bool SaveDialogManager::CheckGiveUp() {
  if (!m_dialogCtrl || IsStayState()) return true;
  m_dialogCtrl->Show();
  m_dialogCtrl->SetState();
  return false;
}

bool SaveDialogManager::IsStayState() const { return m_dialogCtrl && m_dialogCtrl->IsActive(); }

void SaveDialogManager::CheckDestroy() {
  if (m_dialogCtrl) m_dialogCtrl->DestroyImmediately();
  m_dialogCtrl = nullptr;
  m_isOneHitWinSaveDialog = false;
}

// A one-hit-win level leaves the list empty and still counts as one entry.
int SaveDialogManager::GetNeedShowSaveDialogCount() const {
  return m_isOneHitWinSaveDialog ? 1 : int(m_saveDialogList.size());
}

// What can't stand beside others is listed alone, or not at all.
bool SaveDialogManager::ShouldShow() {
  m_saveDialogList.clear();
  m_isOneHitWinSaveDialog = OneHitWinManager::Instance().IsOneHitWinLevel();
  if (m_isOneHitWinSaveDialog) return true;
  for (const SaveDialogTableData* examined : config::GameTable::SaveDialogTableAsset.OrderList()) {
    if (m_saveDialogList.size() == SAVE_DIALOG_MAX_COUNT) break;
    LevelStake stake;
    const SaveDialogTableData* row = Examine(*examined, stake);
    // Suppose A and C may stand together and B may not. In the order A, B, C the list becomes A,
    // C; in the order B, A, C it is B alone.
    if (!row || (!row->IsSupportMultiShow && !m_saveDialogList.empty())) continue;
    m_saveDialogList.push_back({row->Type(), std::move(stake)});
    if (!row->IsSupportMultiShow) break;
  }
  return !m_saveDialogList.empty();
}

// The two break-through events share their rows: whichever of them runs is named at the place of the first.
const SaveDialogTableData* SaveDialogManager::Examine(const SaveDialogTableData& row,
                                                      LevelStake& stake) const {
  // If only the missile race runs, the cake's row already yields the missile's row, with that
  // row's own flag. When the missile's turn comes, IsCoveredByAnother finds it chosen.
  std::vector<SaveDialogTypeEnum> types{row.Type()};
  if (row.Type() == CakeAdventureBoxOrDouble || row.Type() == MissileRaceBoxOrDouble) {
    types = {CakeAdventureBoxOrDouble, MissileRaceBoxOrDouble};
  } else if (row.Type() == CakeAdventureUnlock || row.Type() == MissileRaceUnlock) {
    types = {CakeAdventureUnlock, MissileRaceUnlock};
  }
  for (SaveDialogTypeEnum type : types) {
    if (IsCoveredByAnother(type)) continue;
    auto atStake = EventPanelList::All().AtStake(type);
    if (!atStake) continue;
    stake = std::move(*atStake);
    return config::GameTable::SaveDialogTableAsset.Lookup(int(type));
  }
  return nullptr;
}

bool SaveDialogManager::IsChosen(SaveDialogTypeEnum type) const {
  return std::any_of(m_saveDialogList.begin(), m_saveDialogList.end(),
                     [type](const Entry& entry) { return entry.type == type; });
}

// The prize of an event says more than its points: only one of the two is named.
bool SaveDialogManager::IsCoveredByAnother(SaveDialogTypeEnum type) const {
  // Looks only at what is already listed, so the order of the rows decides which of two is kept.
  switch (type) {
    case SeasonUnlockReward:
      return IsChosen(SeasonUnlockBox);
    case CakeAdventureBoxOrDouble:
    case MissileRaceBoxOrDouble:
      return IsChosen(CakeAdventureBoxOrDouble) || IsChosen(MissileRaceBoxOrDouble);
    case CakeAdventureUnlock:
    case MissileRaceUnlock:
      return IsChosen(CakeAdventureUnlock) || IsChosen(MissileRaceUnlock) ||
             IsChosen(type == CakeAdventureUnlock ? CakeAdventureBoxOrDouble : MissileRaceBoxOrDouble);
    default:
      return IsChosen(type);
  }
}

}  // namespace level
