#pragma once
// A conversation: one line after another, each by somebody on the left or on the right. A tap completes the line, the next
// one goes on. One that begins while another is shown comes after it.
//
//   UICtrlCommonDialog::Say({.Lines = {{.Text = "Land!", .Name = "Parrot", .Portrait = "parrot", .IsRight = true}},
//                            .EndAction = [] { ... }});
#include <deque>

#include "ui/core/UICtrlBase.h"

namespace ui {

struct DialogLine {
  std::string Text, Name, Portrait;
  bool IsRight = false;
  std::function<void()> Perform = {};  // goes with it; also with one that is skipped
};

struct UICtrlCommonDialogData {
  std::vector<DialogLine> Lines;
  std::function<void()> EndAction = {};   // once, however it ends
  std::function<void()> SkipAction = {};  // of its button; without one, that ends the conversation
};

struct UIViewCommonDialog : UIViewBase {
  TEXTS(DialogContent_Text, RoleName_Text_simple);
  IMAGES(MainRole_Img);
  PARTS(engine::RectTransform, MainRole, NameRoot_rect, DialogCorner_rect);
  NODES(OKButton_Obj);                // the line is complete
  BUTTONS(Next_Button, Skip_Button);  // the first is the whole screen
};

class UICtrlCommonDialog
    : public UICtrlBase<UICtrlCommonDialog, UIViewCommonDialog, Shows<UICtrlCommonDialogData>> {
 public:
  static void Say(UICtrlCommonDialogData data);
  static void Skip();  // all that is to be said has been

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  void OnClickClose() override {
    Answer([] {});
  }
  bool AndroidBackPressed() override;

  void ShowSpeaker(const DialogLine& line);
  engine::Task<> Speak(engine::CancelToken shown);
  engine::Task<> Type(std::string text, engine::CancelToken shown);
  void EndConversation();  // of which the rest is done at once

  std::deque<UICtrlCommonDialogData> m_next;
  size_t m_line = 0;  // the next
  bool m_isTapped = false;
};

}  // namespace ui
