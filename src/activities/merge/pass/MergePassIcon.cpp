/*
 * Shows the pass button only while the pass is open, and the count badge only above zero. Show
 * works both out afresh, and MergePassNoticeChanged runs it again; a tap calls OnTap, then opens
 * the page.
 */
#include "activities/merge/pass/MergePassIcon.h"

#include "activities/merge/pass/UICtrlMergePassMain.h"

namespace activities {

void MergePassIcon::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(btn, [this] {
    if (OnTap) OnTap();
    UICtrlMergePassMain::OpenUI();
  });
  AddEvent(event::MergePassNoticeChanged, engine::On<&MergePassIcon::Show>(this));
}

void MergePassIcon::Show() {
  UIItemBase::Show();
  const bool isOpen = MergePassManager::Instance().IsOpen();
  btn.SetActive(isOpen);
  const int count = isOpen ? MergePassManager::GetGreenNoticeNum() : 0;
  greenNoticeObj.SetActive(count > 0);
  greenNoticeText->SetString(std::to_string(count));
}

}  // namespace activities
