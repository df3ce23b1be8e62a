#include "home/updates/UpdateWindows.h"

#include "analytics/Report.h"
#include "home/updates/UpdateInvitationManger.h"

namespace home {

static void ReportTap(const char* button) {
  analytics::Report("Update_Popup_Icon_Click", {{"update_popup_click", button}});
}

// Who has seen the store may go on with this version until the next start: there may be no newer one for his phone.
void UICtrlUpdateInvitation::RegisterEvent() {
  AddUIClickEvent(uiview->OKBtn_btn, [this] {
    ReportTap("ok");
    Answer(&UpdateInvitationManger::GotoUpdate);
  });
}

void UICtrlUpdateInvitation::OnShow() {
  analytics::Report("Update_Popup_Show");
  Tick();
}

void UICtrlUpdateInvitation::Tick() { uiview->CloseBtn_btn.SetActive(UpdateInvitationManger::CanClose()); }

void UICtrlUpdateInvitation::OnClickClose() {
  if (!UpdateInvitationManger::CanClose()) return;
  ReportTap("close");
  Destroy();
}

bool UICtrlUpdateInvitation::AndroidBackPressed() {
  OnClickClose();
  return true;
}

}  // namespace home
