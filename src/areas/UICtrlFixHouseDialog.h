#pragma once
// A conversation over the place that is being built: one line after another, each by somebody on the left or
// on the right. A tap completes the line, the next one goes on.
//
//   UICtrlFixHouseDialog::OpenUI({.DialogContent = "3;7;8", .EndAction = [] { ... }});
//
// The lines stand in FixHouseDialogContentTable.
#include "config/tables/FixHouseTables.h"
#include "ui/core/UICtrlBase.h"

namespace areas {

struct FixHouseDialogData {
  std::string DialogContent;        // the ids of its lines
  std::function<void()> EndAction;  // once, however it ends
};

struct UIViewFixHouseDialog : ui::UIViewBase {
  TEXTS(DialogContent_Text, RoleName_Text_simple);
  IMAGES(MainRole_Img);
  PARTS(engine::RectTransform, MainRole, NameRoot_rect, DialogCorner_rect);
  NODES(OKButton_Obj);                // the line is complete
  BUTTONS(Next_Button, Skip_Button);  // the first is the whole screen
};

class UICtrlFixHouseDialog
    : public ui::UICtrlBase<UICtrlFixHouseDialog, UIViewFixHouseDialog, ui::Shows<FixHouseDialogData>> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  void OnClickClose() override {
    Answer([] {});
  }

  bool ReadLines();
  void ShowSpeaker(const config::FixHouseDialogContentTableData& line);
  engine::Task<> Speak(engine::CancelToken shown);

  std::vector<const config::FixHouseDialogContentTableData*> m_lines;
  bool m_isTapped = false;
};

}  // namespace areas
