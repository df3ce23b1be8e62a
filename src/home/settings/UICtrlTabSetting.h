#pragma once
// The settings of home: those of a level, and what concerns the account and the app.
#include "level/windows/SettingsWindow.h"
#include "ui/widgets/lists/TabSliderSwitch.h"

namespace home {

struct UIViewTabSetting : level::UIViewSettingSwitches {
  CLOSE_BUTTONS(CloseBtn, BlackBackBtn);
  NODES(Id);  // while the player has one
  TEXTS(SessionID_txt, Version_txt);
  BUTTONS(SaveProgressBtn, ConnectedBtn);  // one of them, where progress can be saved
  NODES(Notification_obj);                 // where the phone has them
  PARTS(ui::TabSliderSwitch, NotificationSwitch);
  BUTTONS(CopyIDBtn, TermsAndPrivacyBtn);
  BUTTONS(SupprotBtn);      // while there is a help desk
  NODES(ContactUsRed_obj);  // it has answered
};

class UICtrlTabSetting : public ui::UICtrlBase<UICtrlTabSetting, UIViewTabSetting, level::SettingsWindow> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  void OnSwitched(Switch which) override;
  std::string_view OpenedFrom(Switch) const override { return "homepage"; }
  void OnClickCopyIDBtn();
  void OnNotificationStateChanged();
  void RefreshContactUsRedPoint();
  void RefreshAccount();
};

}  // namespace home
