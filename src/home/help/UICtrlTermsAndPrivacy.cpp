/*
 * Runs a settings window with two faces, chosen by isFromSupport: ways to reach the help desk, or
 * the legal pages and the deletion of the account. The buttons pass their work to Answer as
 * callbacks that don't capture the window, so none of it relies on the window's state. Deletion
 * goes from a question to the player, through a request to the server, to User::DeleteAccount.
 */
#include "home/help/UICtrlTermsAndPrivacy.h"

#include "account/windows/AccountWindows.h"
#include "adverts/AdReports.h"
#include "analytics/Report.h"
#include "app/device/Phone.h"
#include "config/GameTable.h"
#include "config/GlobalConfig.h"
#include "home/help/HelpDesk.h"
#include "home/help/UICtrlUserFeedback.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlProgressHUD.h"

namespace home {

using config::GlobalConfig;
using player::User;

void UICtrlTermsAndPrivacy::RegisterEvent() {
  AddUIClickEvent(uiview->HelpCenterBtn_btn, [this] { Answer([] { UICtrlUserFeedback::OpenUI(); }); });
  AddUIClickEvent(uiview->ContactUsBtn_btn, [this] {
    adverts::AdReports::Instance().TrackMaxProductReview();
    Answer([] { UICtrlUserFeedback::OpenUI({.isForSupport = true}); });
  });
  AddUIClickEvent(uiview->PrivacyPolicyBtn_btn, [this] { OpenPage(GlobalConfig::Instance().PRIVACY_URL); });
  AddUIClickEvent(uiview->TermsOfServiceBtn_btn, [this] { OpenPage(GlobalConfig::Instance().SERVICE_URL); });
  AddUIClickEvent(uiview->DeleteAccountBtn_btn, [this] {
    analytics::Report("AccountDeletion_Btn_Click");
    Answer([] { AskToDeleteAccount().Start(); });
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
  // The callback owns its copy of the address and doesn't capture this. An address that AddressOf
  // turns into an empty string opens nothing.
  Answer([address = HelpDesk::AddressOf(address)] {
    if (!address.empty()) app::Phone::Current().OpenPage(address);
  });
}

// ---------------------------------------------------------------- the account

engine::Task<> UICtrlTermsAndPrivacy::AskToDeleteAccount() {
  analytics::Report("AccountDeletion_NormalConfirmPopup_Show");
  // Nothing is deleted before Ask comes back with true; a refusal is only reported.
  const bool isSure = co_await account::UICtrlDeleteAccount::Ask();
  analytics::Report(isSure ? "AccountDeletion_NormalConfirmPopup_Confirm"
                           : "AccountDeletion_NormalConfirmPopup_Cancel");
  if (isSure) co_await DeleteAccount();
}

// Without a server there is only what the phone keeps.
engine::Task<> UICtrlTermsAndPrivacy::DeleteAccount() {
  constexpr int kFailed = 911094;
  if (!net::QNRequestHelper::HasServer()) co_return User::Instance().DeleteAccount(true);
  analytics::Report("AccountDeletion_Request");
  ui::UICtrlProgressHUD::OpenUI();
  const net::ServerAnswer answer =
      co_await net::QNRequestHelper::Instance().DoRequestDataToServer(net::RequestDbMethod::DeleteAccount);
  ui::UICtrlProgressHUD::CloseUI();
  // User hears of both outcomes. After a failure it gets false with the HTTP code, and the player
  // sees a toast as well.
  User::Instance().DeleteAccount(answer.IsDone(), {}, answer.httpCode);
  if (!answer.IsDone()) ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kFailed));
}

}  // namespace home
