#include "account/ChangePlayer.h"

#include <algorithm>

#include "account/ChannelLogin.h"
#include "account/LoginReports.h"
#include "account/returning/ReturnProtectLocalData.h"
#include "account/ThirdPartyLoginManager.h"
#include "account/windows/UICtrlAccountDataLoading.h"
#include "app/device/Platform.h"
#include "engine/loop/Loop.h"
#include "net/cloud/CloudRecords.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/DbServerManager.h"
#include "rewards/DelayRewardManager.h"
#include "storage/OneCommit.h"
#include "storage/StorageManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace account {

using player::User;

// What is still on its way to the counters is his, too, and so is what he is given meanwhile.
static engine::Task<bool> SaveEverything() {
  auto& parked = rewards::DelayRewardManager::Instance();
  do {
    parked.CheckSettle();
    if (!co_await net::DbServerManager::Instance().BringUpEverything()) co_return false;
  } while (!parked.Box().empty());
  co_return true;
}

engine::Task<bool> ChangePlayer(NextPlayer next) {
  User& user = User::Instance();
  const std::string logType = LogTypeOf(next.channel);
  const bool isSaved = co_await SaveEverything();
  user.IsClearingUserData = isSaved;  // nothing of the one before is stored or sent any more
  if (!isSaved || (next.fetch && !co_await next.fetch())) {
    user.IsClearingUserData = false;
    TrackLoginSwitchResult(logType, isSaved ? "not fetched" : "not saved");
    co_return false;
  }
  // From here on without a wait.
  const ServerUserData& account = next.login.user;
  const std::optional<app::SignedInPerson> gamer = PersonAt(LoginChannelType::google_play_games);
  {
    const storage::OneCommit together;
    // What leads to a new game beside an old one belongs to the phone, whoever plays there.
    ReturnProtectLocalData& returning = ReturnProtectLocalData::Instance();
    const bool hasNewGame = returning.is_temp_account_active && !next.endsNewGame;
    const engine::Json newGame = returning.ToJson();
    const net::CsDataBase* purchases =
        net::CloudRecords::All().Find(storage::UserDataType::goodspurchaseinfo);
    const std::string bought = next.endsNewGame ? purchases->GetUploadData() : std::string();
    user.ResetLocalUserDatas();
    if (hasNewGame) {
      returning.FromJson(newGame), returning.SaveAllToStorage();
      returning.protect_type = int(ProtectType::None);
    }
    user.SetUserInfo(account.session.session_token, account.uid);
    user.NeedsAccountSwitchSync = true;
    net::CloudSyncData::Instance().boughtBefore = bought;
    user.AccountSwitchDataFrom = next.dataFrom, user.AccountSwitchLogType = logType;
    if (gamer) user.GpgBindingDismissedUid = gamer->uid;  // he has just said who he wants to be
    LinkedAccountsData::Instance().SetChannelAccount(next.channel, next.person, false, account.uid);
  }
  storage::StorageManager::Instance().StopForGood();
  for (LoginChannelType each : ThirdPartyLoginManager::Instance().GetAllLoggedInChannels()) {
    if (each != next.channel) SignOutAt(each);
  }
  co_return true;
}

void AskForRestart() {
  const auto restart = [] {
    app::Platform::Instance().DoRestart();
    engine::Loop::Quit();
  };
  // Home would show somebody who has nothing.
  if (UICtrlAccountDataLoading* screen = UICtrlAccountDataLoading::OpenUI()) ++screen->Waiting;
  constexpr int kGoOn = 911207;
  const ui::UICommonConfirmTipData prompt{.Title = 23530,
                                          .Content = 23785,
                                          .YesStrId = kGoOn,
                                          .IsHideNoBtn = true,
                                          .DisableBlackBackClose = true};
  if (!ui::UICtrlCommonConfirmTip::OpenUI(prompt, restart)) restart();
}

}  // namespace account
