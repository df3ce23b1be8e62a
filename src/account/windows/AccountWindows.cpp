/*
 * Fills the account windows when they are shown. OnShow turns what the asking task has passed in,
 * or the current user's id, into texts, pictures and visible parts. The window for saving progress
 * also ties its buttons to the answers which that task waits for; what follows from an answer is
 * left to the task.
 */
#include "account/windows/AccountWindows.h"

#include "account/LinkedAccountsData.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "player/User.h"

namespace account {
namespace {

constexpr int kSafeText = 911202;  // the progress can be had on any device

struct ChannelLook {
  const char* logo;
  int signOut, signedOut;  // texts
};
// Any channel but Apple and Google gets the look of Facebook, and that includes none, the default
// in LoginResultData.
ChannelLook LookOf(LoginChannelType channel) {
  switch (channel) {
    case LoginChannelType::apple:
      return {"ui_loginresult_apple", 23545, 23548};
    case LoginChannelType::google:
      return {"ui_loginresult_google", 24152, 24154};
    default:
      return {"ui_loginresult_facebook", 23544, 23546};
  }
}

}  // namespace

// Takes the place of the yes button that Question would bind, as there are three answers here.
// Closing the window gives SaveProgressChoice::None.
void UICtrlSavePorgress::RegisterEvent() {
  AddReply(uiview->signIn_btn, SaveProgressChoice::SignIn);
  AddReply(uiview->signOut_btn, SaveProgressChoice::SignOut);
  AddReply(uiview->crossPlatformMigration_btn, SaveProgressChoice::RestoreProgress);
}

void UICtrlSavePorgress::OnShow() {
  uiview->faceBookLogin_obj.SetActive(!m_data.isSignedIn);
  uiview->faceBookLogout_obj.SetActive(m_data.isSignedIn);
  if (m_data.isSafe) uiview->Says_txt->SetString(kSafeText);
  // Has to come after isSafe: if both are set, the text for isBack overwrites the other.
  if (!m_data.isBack) return;
  constexpr int kWelcomeBack = 911230, kGoesOnHere = 961201;
  uiview->Title_txt->SetString(kWelcomeBack);
  uiview->Says_txt->SetString(kGoesOnHere);
}

void UICtrlLoginGuide::OnShow() {
  constexpr int kReward = 20223;
  uiview->Reward.SetActive(m_data.coins > 0);
  uiview->CoinRewardNum_txt->SetString(engine::FormatText(config::GameTable::GetStr(kReward), m_data.coins));
}

void UICtrlLoginResult::OnShow() {
  constexpr int kConnected = 10064, kFailed = 20250, kTryAgain = 911212;
  uiview->SucceedSpr_obj.SetActive(m_data.IsSuccess);
  uiview->FailedSpr_obj.SetActive(!m_data.IsSuccess);
  uiview->Title_txt->SetString(m_data.IsSuccess ? kConnected : kFailed);
  uiview->Says_txt->SetString(m_data.IsSuccess ? kSafeText : kTryAgain);
  core::Utils::SetSprite(uiview->ChannelLogo_img, LookOf(m_data.Ctype).logo);
}

void UICtrlLogout::OnShow() {
  const bool isSafe = LinkedAccountsData::Instance().IsLinkedBeside(m_data);
  uiview->description_txt->SetString(isSafe ? kSafeText : LookOf(m_data).signOut);
}

void UICtrlLogoutResult::OnShow() {
  uiview->Title_txt->SetString(LookOf(m_data).signedOut);
  core::Utils::SetSprite(uiview->ChannelLogo_img, LookOf(m_data).logo);
}

void UICtrlDeleteAccount::OnShow() {
  const std::string& id = player::User::Instance().QNServer_UserID;
  constexpr int kIdText = 953011;
  // Without an id the whole line is hidden, so the text never appears with a gap in it.
  uiview->UserIDTxt.SetActive(!id.empty());
  uiview->UserIDTxt->SetStringFormat(kIdText, id);
}

}  // namespace account
