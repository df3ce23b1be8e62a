#pragma once
// The list of what would be lost, inside the window through which a level is given up.
#include "level/windows/SaveDialogManager.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"

namespace level {

// One thing that is at stake.
class SaveDialogCommonAsset : public ui::UIItemBase {
 public:
  ui::Part<engine::Image> SignalDialogIcon_image{this, "SignalDialogIcon_image"};
  ui::Part<engine::Node> SignalIconCrossSign_obj{this, "SignalIconCrossSign_obj"};
  ui::Part<ui::SimpleTextMeshPro> SignalIconCount_text_simple{this, "SignalIconCount_text_simple"};
  void SetState(const SaveDialogCommonData& data);
};

struct UIViewSaveDialog : ui::UIViewBase {
  ui::Part<ui::SimpleTextMeshPro> SaveDialogTxt{this, "SaveDialogTxt", 21721};
  ui::Part<engine::Node> DialogParents{this, "DialogParents"};  // arranges the entries
};

class UICtrlSaveDialog : public ui::UICtrlBase<UIViewSaveDialog> {
 public:
  static UICtrlSaveDialog* OpenUI(engine::Node* anchor);
  void InitCtrl() override;
  void Show() override;
  void SetState(const std::vector<SaveDialogManager::Entry>& entries);

 private:
  std::vector<engine::Ref<SaveDialogCommonAsset>> m_saveDialogAssetList;
};

}  // namespace level
