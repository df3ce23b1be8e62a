#pragma once
// Before a level is given up, the player is told once what running events would lose by it. The window
// through which the level is given up holds the dialog:
//
//   SaveDialogManager::Instance().CheckSaveDialogWindow(anchor);      // when it opens
//   if (SaveDialogManager::Instance().CheckGiveUp()) ...              // true: nothing to say, or said
//   already SaveDialogManager::Instance().CheckDestroy();                     // when it ends
#include <string>
#include <vector>

#include "core/SingletonBase.h"
#include "engine/scene/Node.h"
#include "level/windows/SaveDialogTable.h"

namespace level {

class UICtrlSaveDialog;

// How one thing that is at stake is shown.
struct SaveDialogCommonData {
  std::string IconName;
  std::string SaveNumber;  // empty: none
  bool ShowCross = false;
};

class SaveDialogManager : public core::SingletonBase<SaveDialogManager> {
 public:
  static constexpr size_t SAVE_DIALOG_MAX_COUNT = 6;
  struct Entry {
    SaveDialogTypeEnum type;
    SaveDialogCommonData data;
  };

  void CheckSaveDialogWindow(engine::Node* anchor);
  bool CheckGiveUp();
  void CheckDestroy();

  bool ShouldShow();  // chooses what the dialog lists
  const std::vector<Entry>& SavaDialogList() const { return m_saveDialogList; }

 private:
  bool IsChosen(SaveDialogTypeEnum type) const;
  bool IsCoveredByAnother(SaveDialogTypeEnum type) const;
  engine::Ref<UICtrlSaveDialog> m_dialogCtrl;
  std::vector<Entry> m_saveDialogList;
};

}  // namespace level
