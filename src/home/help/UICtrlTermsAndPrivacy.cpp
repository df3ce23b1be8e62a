#include "home/help/UICtrlTermsAndPrivacy.h"

#include "app/device/Phone.h"
#include "config/GameTable.h"
#include "config/GlobalConfig.h"
#include "home/help/HelpDesk.h"
#include "home/help/UICtrlUserFeedback.h"
#include "net/QNRequestHelper.h"
#include "player/PlayerServices.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlProgressHUD.h"

namespace home {

using config::GlobalConfig;
using player::User;

static void Report(const char* event) { player::PlayerServices::Current().Report(event); }

void UICtrlTermsAndPrivacy::RegisterEvent() {
  AddUIClickEvent(uiview->HelpCenterBtn_btn, [this] { Answer([] { UICtrlUserFeedback::OpenUI(); }); });
  AddUIClickEvent(uiview->ContactUsBtn_btn,
                  [this] { Answer([] { UICtrlUserFeedback::OpenUI({.isForSupport = true}); }); });
  AddUIClickEvent(uiview->PrivacyPolicyBtn_btn, [this] { OpenPage(GlobalConfig::Instance().PRIVACY_URL); });
  AddUIClickEvent(uiview->TermsOfServiceBtn_btn, [this] { OpenPage(GlobalConfig::Instance().SERVICE_URL); });
  AddUIClickEvent(uiview->DeleteAccountBtn_btn, [this] {
    Report("AccountDeletion_Btn_Click");
    Answer(&UICtrlTermsAndPrivacy::AskToDeleteAccount);
  });
}

void UICtrlTermsAndPrivacy::OnShow() {
  constexpr int kHelp = 911080, kPrivacy = 911088;
  uiview->Title->SetString(m_data.isFromSupport ? kHelp : kPrivacy);
  uiview->SuportRoot_obj.SetActive(m_data.isFromSupport);
  uiview->PrivacyPolicyRoot_obj.SetActive(!m_data.isFromSupport);
  uiview->ContactUsRedPoint_obj.SetActive(HelpDesk::Instance().NewMessagesCount() > 0);
}

void UICtrlTermsAndPrivacy::OpenPage(const std::string& address) {
  Answer([address = HelpDesk::AddressOf(address)] {
    if (!address.empty()) app::Phone::Current().OpenPage(address);
  });
}

// ---------------------------------------------------------------- the account

void UICtrlTermsAndPrivacy::AskToDeleteAccount() {
  constexpr int kTitle = 911090, kWhatGoes = 911091, kDelete = 911092, kKeep = 911093;
  Report("AccountDeletion_NormalConfirmPopup_Show");
  const std::string& id = User::Instance().QNServer_UserID;
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = kTitle,
       .ContentStr = config::GameTable::GetStr(kWhatGoes) + (id.empty() ? "" : "\nID: " + id),
       .YesStrId = kDelete,
       .NoStrId = kKeep,
       .YesAction =
           [] {
             Report("AccountDeletion_NormalConfirmPopup_Confirm");
             DeleteAccount().Start();
           },
       .NoAction = [] { Report("AccountDeletion_NormalConfirmPopup_Cancel"); }});
}

// Without a server there is only what the phone keeps.
engine::Task<> UICtrlTermsAndPrivacy::DeleteAccount() {
  constexpr int kFailed = 911094;
  if (!net::QNRequestHelper::HasServer()) co_return User::Instance().DeleteAccount(true);
  Report("AccountDeletion_Request");
  ui::UICtrlProgressHUD::OpenUI();
  const net::ServerAnswer answer =
      co_await net::QNRequestHelper::Instance().DoRequestDataToServer(net::RequestDbMethod::DeleteAccount);
  ui::UICtrlProgressHUD::CloseUI();
  User::Instance().DeleteAccount(answer.IsDone(), {}, answer.httpCode);
  if (!answer.IsDone()) ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kFailed));
}

}  // namespace home
