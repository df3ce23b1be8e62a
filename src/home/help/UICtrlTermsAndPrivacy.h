#pragma once
// What lies behind two buttons of the settings: the ways to help, or the rules, and how to delete the account.
#include "engine/loop/Task.h"
#include "ui/core/UICtrlBase.h"

namespace home {

struct TermsAndPrivacyData {
  bool isFromSupport = false;
};

struct UIViewTermsAndPrivacy : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, CloseBtn_btn);
  TEXTS(Title);
  NODES(SuportRoot_obj, PrivacyPolicyRoot_obj);
  BUTTONS(HelpCenterBtn_btn, ContactUsBtn_btn);
  NODES(ContactUsRedPoint_obj);  // the team has answered
  BUTTONS(PrivacyPolicyBtn_btn, TermsOfServiceBtn_btn, DeleteAccountBtn_btn);
};

class UICtrlTermsAndPrivacy
    : public ui::UICtrlBase<UICtrlTermsAndPrivacy, UIViewTermsAndPrivacy, ui::Shows<TermsAndPrivacyData>> {
  void RegisterEvent() override;
  void OnShow() override;
  void OpenPage(const std::string& address);
  static engine::Task<> AskToDeleteAccount();
  static engine::Task<> DeleteAccount();
};

}  // namespace home
