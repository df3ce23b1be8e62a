#pragma once
// Before a level is given up, the player is told once what running events would lose by it. The window
// through which the level is given up holds the dialog, which goes with it:
//
//   SaveDialogManager::Instance().CheckSaveDialogWindow(anchor);    // when it opens
//   if (SaveDialogManager::Instance().CheckGiveUp()) ...            // true: nothing to say, or it was said
#include <vector>

#include "core/SingletonBase.h"
#include "engine/scene/Node.h"
#include "level/windows/end/SaveDialogTable.h"

namespace level {

class UICtrlSaveDialog;

class SaveDialogManager : public core::SingletonBase<SaveDialogManager> {
 public:
  static constexpr size_t SAVE_DIALOG_MAX_COUNT = 6;
  static constexpr int kLeaveAnywayText = 40042;  // its title
  static constexpr float kReadFirst = 0.5f;       // seconds in which it can't be passed over
  struct Entry {
    SaveDialogTypeEnum type;
    LevelStake stake;
  };

  void CheckSaveDialogWindow(engine::Node* anchor);
  bool CheckGiveUp();
  void CheckDestroy();

  bool IsStayState() const;  // it is being read
  bool ShouldShow();         // chooses what the dialog lists
  int GetNeedShowSaveDialogCount() const;
  bool IsOneHitWinSaveDialog() const { return m_isOneHitWinSaveDialog; }
  const std::vector<Entry>& SavaDialogList() const { return m_saveDialogList; }

 private:
  bool IsChosen(SaveDialogTypeEnum type) const;
  bool IsCoveredByAnother(SaveDialogTypeEnum type) const;
  const SaveDialogTableData* Examine(const SaveDialogTableData& row, LevelStake& stake) const;
  engine::Ref<UICtrlSaveDialog> m_dialogCtrl;
  std::vector<Entry> m_saveDialogList;
  bool m_isOneHitWinSaveDialog = false;
};

}  // namespace level
