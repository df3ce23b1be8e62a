#include "account/ChangePlayer.h"

#include "account/LoginReports.h"
#include "account/ThirdPartyLoginManager.h"
#include "app/device/Platform.h"
#include "engine/loop/Loop.h"
#include "net/cloud/DbServerManager.h"
#include "storage/OneCommit.h"
#include "storage/StorageManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace account {

using player::User;

engine::Task<bool> ChangePlayer(NextPlayer next) {
  const std::string logType = LogTypeOf(next.channel);
  if (!co_await net::DbServerManager::Instance().BringUpEverything()) {
    TrackLoginSwitchResult(logType, "the player before is not saved");
    co_return false;
  }
  // From here on without a wait.
  User& user = User::Instance();
  const ServerUserData& account = next.login.user;
  {
    const storage::OneCommit together;
    user.ResetLocalUserDatas();
    user.SetUserInfo(account.session.session_token, account.uid);
    user.NeedsAccountSwitchSync = true;
    user.AccountSwitchDataFrom = next.dataFrom, user.AccountSwitchLogType = logType;
    LinkedAccountsData::Instance().SetChannelAccount(next.channel, next.person, false, account.uid);
  }
  user.IsClearingUserData = true;  // what is still in memory isn't the new player's
  storage::StorageManager::Instance().StopForGood();
  for (LoginChannelType each : ThirdPartyLoginManager::Instance().GetAllLoggedInChannels()) {
    if (each != next.channel) app::SignInChannel::Current().SignOut(each);
  }
  co_return true;
}

void AskForRestart() {
  const auto restart = [] {
    app::Platform::Instance().DoRestart();
    engine::Loop::Quit();
  };
  const bool isAsked = ui::UICtrlCommonConfirmTip::OpenUI({.Title = 23530,
                                                           .Content = 23785,
                                                           .IsHideNoBtn = true,
                                                           .DisableBlackBackClose = true,
                                                           .YesAction = restart,
                                                           .CloseActiion = [=](std::string) { restart(); }});
  if (!isAsked) restart();
}

}  // namespace account
