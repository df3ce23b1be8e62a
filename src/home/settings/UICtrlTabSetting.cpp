/*
 * Fills the settings window of home and wires its buttons. OnShow sets every part from the current
 * state; afterwards events for the login, the notifications and the help desk's messages refresh
 * just the part they concern. The switches shared with a level come from the base, by AddSwitches
 * and ShowSwitches.
 */
#include "home/settings/UICtrlTabSetting.h"

#include "account/SaveProgress.h"
#include "account/ThirdPartyLoginManager.h"
#include "analytics/Report.h"
#include "app/notifications/OrvixNotificationManager.h"
#include "config/CdnVersion.h"
#include "config/GameSettings.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/window/Window.h"
#include "home/help/HelpDesk.h"
#include "home/help/UICtrlTermsAndPrivacy.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace home {
namespace {

using app::OrvixNotificationManager;
using player::User;

constexpr int kCopiedText = 21840, kVersionText = 953010, kIdText = 953011;

}  // namespace

void UICtrlTabSetting::RegisterEvent() {
  AddSwitches(*uiview);
  AddUIClickEvent(uiview->CopyIDBtn, [this] { OnClickCopyIDBtn(); });
  AddEvent(app::event::OnNotificationStateChanged,
           engine::On<&UICtrlTabSetting::OnNotificationStateChanged>(this));
  AddUIClickEvent(uiview->SupprotBtn, [] {  // what it opens leads back here
    analytics::Report("Feedback_Support_Click");
    UICtrlTermsAndPrivacy::OpenUI({.isFromSupport = true});
  });
  AddUIClickEvent(uiview->TermsAndPrivacyBtn, [] { UICtrlTermsAndPrivacy::OpenUI(); });
  // Both buttons start the same dialogue; RefreshAccount decides which of them is seen. It starts
  // from the answer of this window.
  const auto askToSave = [this] { Answer([] { account::SaveProgress::Ask().Start(); }); };
  AddUIClickEvent(uiview->SaveProgressBtn, askToSave);
  AddUIClickEvent(uiview->ConnectedBtn, askToSave);
  AddEvent(account::event::OnUpdateChannelLoginState, engine::On<&UICtrlTabSetting::RefreshAccount>(this));
  AddEvent(event::OnRefreshNewMessageCount, engine::On<&UICtrlTabSetting::RefreshContactUsRedPoint>(this));
}

void UICtrlTabSetting::OnShow() {
  ShowSwitches();
  const std::string id = User::Instance().QNServer_UserID;
  // Without an id the whole node is hidden, so the text set next may be formatted with an empty
  // one.
  uiview->Id.SetActive(!id.empty());
  uiview->SessionID_txt->SetStringFormat(kIdText, id);
  uiview->SupprotBtn.SetActive(HelpDesk::IsThere());
  RefreshContactUsRedPoint();
  RefreshAccount();
  const auto& build = config::GameSettings::Get();
  uiview->Notification_obj.SetActive(OrvixNotificationManager::HasNotifications());
  // Begins at what the manager reports now. A tap just passes the wish on; the outcome comes back
  // through OnNotificationStateChanged.
  uiview->NotificationSwitch->Init(
      OrvixNotificationManager::Instance().IsCanPostNotification(), ui::EnSliderType::Notification,
      [](bool isOn, auto) { OrvixNotificationManager::Instance().SetNotificationState(isOn); });
  // A build version 1.4.0 with code 140 and CDN version 7 reads 1.4.0-140-7 inside the text.
  uiview->Version_txt->SetStringFormat(
      kVersionText,
      engine::Format("{}-{}-{}", build.buildVersion, build.buildVersionCode, config::CdnVersion()));
}

void UICtrlTabSetting::OnNotificationStateChanged() {
  // Takes the manager's state, not the one that was tapped: if notifications still can't be posted
  // after a tap to turn them on, the switch goes back to off.
  uiview->NotificationSwitch->SetTabState(OrvixNotificationManager::Instance().IsCanPostNotification());
}

void UICtrlTabSetting::RefreshAccount() {
  const bool canSave = account::SaveProgress::IsPossible();
  const bool isConnected = account::ThirdPartyLoginManager::Instance().IsFacebookLoggedIn();
  // The two conditions exclude each other, so at most one button shows, and neither where saving
  // isn't possible. Only a Facebook login counts as connected here.
  uiview->SaveProgressBtn.SetActive(canSave && !isConnected);
  uiview->ConnectedBtn.SetActive(canSave && isConnected);
}

void UICtrlTabSetting::RefreshContactUsRedPoint() {
  uiview->ContactUsRed_obj.SetActive(HelpDesk::Instance().NewMessagesCount() > 0);
}

void UICtrlTabSetting::OnSwitched(Switch which) {
  // The other switches pass through here without a report from this class.
  if (which == Switch::Speed) analytics::Report("Homepage_Setting_Speed_Click");
}

void UICtrlTabSetting::OnClickCopyIDBtn() {
  engine::Window::SetClipboard(User::Instance().QNServer_UserID);
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kCopiedText));
}

}  // namespace home
