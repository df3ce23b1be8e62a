/*
 * Decides what becomes of an old cloud save that turns up after a reinstall, and carries the
 * decision out. EvaluateRestoreDecision applies the save, discards it or leaves it pending; for
 * pending data TryShowRestorePopupIfNeeded asks the player or goes straight to KeepNewGame. If the
 * old game was far, keeping the new one moves it to a second device account, and the icon offers
 * the way back. Once the new game is far as well, it takes over the old account, and the second
 * one is deleted. ProtectData holds the status, flags and device ids that link these steps.
 */
#include "account/returning/UserProgressRestoreManager.h"

#include "account/ChangePlayer.h"
#include "account/ChannelLogin.h"
#include "account/QNLoginManager.h"
#include "account/returning/OldGame.h"
#include "account/returning/ReinstallABConfigTable.h"
#include "account/returning/UserProtectManager.h"
#include "account/SignInSteps.h"
#include "account/ThirdPartyLoginManager.h"
#include "account/windows/PlayerQuestions.h"
#include "account/windows/UICtrlAccountDataLoading.h"
#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "app/device/Platform.h"
#include "config/GameTable.h"
#include "core/While.h"
#include "engine/base/Format.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/DbServerManager.h"
#include "net/QNRequestHelper.h"
#include "player/UserEvents.h"
#include "social/friends/FriendMgr.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamMembership.h"
#include "ui/popups/AutoPopUIManager.h"

namespace account {

using core::DateTime;
using core::While;
using net::DbPullData;
using net::DbServerManager;
using net::ObtainDbDataType;
using net::QNDataSyncManager;
using net::RestoreDecision;
using player::User;
using Status = RestoreProgressStatus;

namespace {

bool Is(Status status) { return ProtectData().restore_status == int(status); }
// Restored and UserRejected also mark the reinstall as completed; PendingConfirm and EntryActive
// leave that flag as it was.
void Set(Status status) {
  ProtectData().restore_status = int(status);
  ProtectData().restore_check_time = DateTime::Now().Ticks();
  if (status == Status::Restored || status == Status::UserRejected) ProtectData().reinstall_completed = true;
}

const ReinstallABConfigData* Config() {
  return config::GameTable::ReinstallABConfigTableAsset.GetCurrentUserConfig();
}
// A missing row or a value below 1 gives 20, so a zero in the table can't make almost any old game
// count as far.
int RestoreEntryMinLevel() {
  const auto* row = Config();
  return row && row->RestoreEntryMinLevel >= 1 ? row->RestoreEntryMinLevel : 20;
}
int RestoreEntryExpireLevel() {
  const auto* row = Config();
  return row && row->RestoreEntryExpireLevel >= 1 ? row->RestoreEntryExpireLevel : 51;
}
// Strictly above the limit: with the fallback of 20, an old game at level 20 isn't far, one at 21
// is.
bool WasFar() { return ProtectData().restore_old_level > RestoreEntryMinLevel(); }
// Here the limit itself counts: with the fallback of 51, the new game is far at level 51, but not
// at 50.
bool IsFar() { return User::Instance().MaxLevel >= RestoreEntryExpireLevel(); }

// WasFar, the windows and the reports need these numbers later, also where no pulled data is at
// hand, as behind the icon.
void Remember(const OldGame& game) {
  ProtectData().restore_since_days = game.sinceLastDays;
  ProtectData().restore_old_level = game.level, ProtectData().restore_old_coin = game.coins;
  ProtectData().restore_last_active_dayn = game.lastActiveDayn;
}
AccountBasicInfo Remembered() { return {ProtectData().restore_old_coin, ProtectData().restore_old_level}; }

void ShowIcon(bool isShown) {
  core::EventDispatcher::Notify(home::event::OnHomePageIconDynamicChange, isShown,
                                home::enIconType::enRestoreProgress);
}

// The new game isn't theirs.
void LeaveOldFriends() {
  const bool isInTeam = !social::M3UnionInfo::Instance().GetSelfUnionID().empty();
  if (isInTeam) social::TeamMembership::Instance().Quit().Start();
  // The loop runs over a copy, so it doesn't depend on what the removals do to the manager's own
  // list.
  const auto friends = social::FriendMgr::Instance().GetFriendList();
  for (const auto& each : friends) {
    // An entry without an id counts as the player himself, so no request goes out with an empty
    // id.
    const bool isSelf = each.user_id.empty() || each.user_id == User::Instance().QNServer_UserID.Get();
    if (!isSelf) social::FriendMgr::Instance().SendRequestRemoveFriend(each.user_id);
  }
}

bool IsAtHome() { return app::AppStateManager::Instance().IsMainState(); }

// Pauses the automatic pop-ups for as long as it lives. They are restarted only at home, so a
// question that ends because home was left doesn't set them going elsewhere.
struct PopupsWait {
  PopupsWait() { core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause); }
  ~PopupsWait() {
    if (IsAtHome()) core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  }
};

}  // namespace

UserProgressRestoreManager::UserProgressRestoreManager() {
  core::EventDispatcher::AddListener(player::event::MaxLevelAddSuccess,
                                     engine::On<&UserProgressRestoreManager::OnMaxLevelAddSuccess>(this));
}

// ---------------------------------------------------------------- what the cloud has found

RestoreStrategy UserProgressRestoreManager::DetermineRestoreStrategy(int sinceLastDays, int oldLevel) {
  // The first check that fits decides. Take ReinstallMinDay 3, ReinstallMaxDay 30 and
  // ReinstallMinLevel 20, with the switch on: 30 days give NoRestore; 10 days give NeedConfirm for
  // an old level of 20 and NoRestore for 19; after 3 days the new game's level counts, so level 2
  // gets the old game back unasked and level 3 is asked.
  const ReinstallABConfigData* row = Config();
  // Without a row the old game comes back unasked, however far the new one is.
  if (!row) return RestoreStrategy::AutoRestore;
  if (row->ReinstallPopSwitch == ReinstallABConfigData::kNobodyIsAsked) return RestoreStrategy::NoRestore;
  // Both have to be zero or less here. If only the maximum is, the next check turns down any
  // number of days from zero up.
  if (row->ReinstallMinDay <= 0 && row->ReinstallMaxDay <= 0) return RestoreStrategy::NoRestore;
  if (sinceLastDays >= row->ReinstallMaxDay) return RestoreStrategy::NoRestore;
  if (sinceLastDays > row->ReinstallMinDay)
    return oldLevel < row->ReinstallMinLevel ? RestoreStrategy::NoRestore : RestoreStrategy::NeedConfirm;
  constexpr int kHardlyBegun = 2;
  return User::Instance().MaxLevel > kHardlyBegun ? RestoreStrategy::NeedConfirm
                                                  : RestoreStrategy::AutoRestore;
}

// The status is still EntryActive when the new game has signed back in to the old account. That
// makes the next pull discard the old data instead of raising the question again.
bool UserProgressRestoreManager::IsOldGameTurnedDown() const { return Is(Status::EntryActive); }

RestoreDecision UserProgressRestoreManager::EvaluateRestoreDecision(const DbPullData& pullData) {
  if (IsOldGameTurnedDown()) return RestoreDecision::DiscardServerData;
  // The question is settled, so the data is applied without being remembered as an old game.
  if (Is(Status::Restored) || Is(Status::UserRejected)) return RestoreDecision::ApplyServerData;
  const OldGame game = OldGame::Of(pullData);
  // Has to come before the decision, since WasFar below reads the level stored here.
  Remember(game);
  if (net::CloudSyncData::Instance().isCopy) {  // here is the same game, only less of it
    Set(Status::Restored);
    return RestoreDecision::ApplyServerData;
  }
  // A question left open by an earlier run is asked again with fresh numbers. The table isn't
  // consulted, as its row could give another strategy by now.
  if (Is(Status::PendingConfirm)) return RestoreDecision::WaitForUserConfirm;
  switch (DetermineRestoreStrategy(game.sinceLastDays, game.level)) {
    case RestoreStrategy::AutoRestore:
      Set(Status::Restored);
      return RestoreDecision::ApplyServerData;
    case RestoreStrategy::NeedConfirm:
      Set(Status::PendingConfirm);
      return RestoreDecision::WaitForUserConfirm;
    default:
      // The status stays unset, so HasPendingRestore is false and TryShowRestorePopupIfNeeded
      // picks KeepNewGame without asking.
      if (WasFar()) return RestoreDecision::WaitForUserConfirm;  // not for him, but for an account of its own
      Set(Status::UserRejected);
      LeaveOldFriends();
      return RestoreDecision::DiscardServerData;
  }
}

void UserProgressRestoreManager::OnRestored(const DbPullData& pullData) {
  const OldGame game = OldGame::Of(pullData);
  // The level below is read from the user, not from pullData, so the user has to hold the restored
  // progress by now.
  User& user = User::Instance();
  user.SetReinstallTime(DateTime::Now());
  UserProtectManager::Instance().CheckProtectOnReinstall(game.sinceLastDays, user.MaxLevel);
  analytics::Report("Reinstall_Update_Success", {{"last_active_dayn", std::to_string(game.lastActiveDayn)},
                                                 {"reinstall_level", std::to_string(user.MaxLevel)},
                                                 {"since_last_days", std::to_string(game.sinceLastDays)}});
}

// ---------------------------------------------------------------- the question

bool UserProgressRestoreManager::HasPendingRestore() const { return Is(Status::PendingConfirm); }

// Lets one question run at a time: a second, from home or from the icon, returns at once. Both
// guards are locals of the coroutine, so they last until the question has ended, whichever way it
// returns.
engine::Task<> UserProgressRestoreManager::Ask(engine::Task<> (UserProgressRestoreManager::*question)()) {
  if (m_isShowingRestorePopup) co_return;
  const While isAsking(m_isShowingRestorePopup);
  const PopupsWait untilAnswered;
  co_await (this->*question)();
}

bool UserProgressRestoreManager::TryShowRestorePopupIfNeeded() {
  if (!QNDataSyncManager::Instance().GetPendingReinstallData() || !IsAtHome()) return m_isShowingRestorePopup;
  Ask(HasPendingRestore() ? &UserProgressRestoreManager::ShowRestorePopupAsync
                          : &UserProgressRestoreManager::KeepNewGame)
      .Start();
  return m_isShowingRestorePopup;
}

// Goes round between two windows, the comparison and the confirmation of the chosen game.
// Declining the second leads back to the first. A confirmed new game leaves through KeepNewGame;
// the code after the loop is reached with a confirmed old one.
engine::Task<> UserProgressRestoreManager::ShowRestorePopupAsync() {
  constexpr int kOldComesBack = 24656, kOldGoes = 24657, kOldWaits = 911238;
  const AccountBasicInfo now = QNLoginManager::GetCurrentAccountBasicInfo(), before = Remembered();
  const ComparedPlayers both{now, before};
  for (bool isSure = false; !isSure;) {
    analytics::Report("Reinstall_Pop_Show",
                      {{"last_active_dayn", std::to_string(ProtectData().restore_last_active_dayn)},
                       {"reinstall_level", std::to_string(before.MaxLevel)},
                       {"since_last_days", std::to_string(ProtectData().restore_since_days)}});
    const Chosen chosen = co_await UICtrlRestoreProgressConfirm::Ask(both);
    if (chosen == Chosen::Neither) co_return;  // home was left
    const bool isOld = chosen == Chosen::There;
    analytics::Report("Reinstall_Pop_Click", {{"click_result", isOld ? "1" : "0"}});
    // The text follows what will happen. With the fallback levels, old 30 and new 5 give
    // kOldWaits, because the icon will offer the old game. Old 30 and new 51 give kOldGoes, as
    // IsRestoreEntryActive would be false from the start, and so does old 20.
    const int what = isOld ? kOldComesBack : WasFar() && !IsFar() ? kOldWaits : kOldGoes;
    const ConfirmedPlayer player{isOld ? before : now, what};
    isSure = co_await UICtrlRestoreSecondConfirm::Ask(player);
    // A closed window answers false just like a "no", so the place tells them apart: at home the
    // comparison comes again, elsewhere the status stays pending.
    if (!isSure && !IsAtHome()) co_return;
    if (isSure && !isOld) co_return co_await KeepNewGame();
  }
  if (!QNDataSyncManager::Instance().GetPendingReinstallData()) co_return;  // it is asked for anew
  Set(Status::Restored);
  QNDataSyncManager::Instance().ApplyPendingReinstallData();
}

// A far old game keeps its account, with friends and team, and the new one moves out. A near one
// is discarded, and its friends and team are left.
engine::Task<> UserProgressRestoreManager::KeepNewGame() {
  if (WasFar()) {
    const AccountDataLoading loading;
    // A failed switch changes neither the status nor the pending data, so the next call from home
    // can try again.
    if (!co_await SwitchToTempAccountAsync()) SayTryAgain();
    co_return;
  }
  if (!QNDataSyncManager::Instance().GetPendingReinstallData()) co_return;
  Set(Status::UserRejected);
  QNDataSyncManager::Instance().DiscardPendingReinstallData();
  LeaveOldFriends();
}

// ---------------------------------------------------------------- two accounts

std::string UserProgressRestoreManager::GetTempDeviceId() const {
  // temp_device_id is stored before the login, the flag only after it succeeded. Without the flag,
  // a failed switch would already sign the player in by the other name.
  return ProtectData().is_temp_account_active ? ProtectData().temp_device_id.Get() : "";
}

// The old game stays what it is, under the phone's own name.
engine::Task<bool> UserProgressRestoreManager::SwitchToTempAccountAsync() {
  ReturnProtectLocalData& data = ProtectData();
  // The names are made once and kept, so a second attempt reaches the same account instead of
  // making another. Device "abc" at tick 123 gives "abc_reinstall_123".
  if (data.temp_device_id.Get().empty()) {
    const std::string& device = app::Platform::Instance().DeviceId;
    data.original_device_id = device;
    data.temp_device_id = engine::Format("{0}_reinstall_{1}", device, DateTime::UtcNow().Ticks());
  }
  const auto login = co_await QNLoginManager::Instance().LoginWithDeviceAsync(data.temp_device_id);
  if (!login.Success) co_return false;
  data.is_temp_account_active = data.restore_entry_active = true;
  data.temp_user_id = login.Data.user.uid;
  Set(Status::EntryActive);
  if (const auto* old = QNDataSyncManager::Instance().GetPendingReinstallData())
    QNDataSyncManager::KeepHistoryOf(*old);
  // The games service leads to the old game, which he has just turned down.
  if (const auto gamer = PersonAt(LoginChannelType::google_play_games))
    User::Instance().GpgBindingDismissedUid = gamer->uid;
  User::Instance().IsReloadUser = false;
  QNLoginManager::Instance().SetUserInfo(login.Data);
  // The account needn't be new: an earlier attempt with the same name may have created it and then
  // been cut off.
  QNDataSyncManager::Instance().OnStartSyncData(login.Data.user.is_new_user ? ObtainDbDataType::NewDeviceLogin
                                                                            : ObtainDbDataType::RestartApp);
  ShowIcon(true);
  co_return true;
}

// Somebody else may play on this phone, signed in elsewhere.
bool UserProgressRestoreManager::IsCurrentlyOnTempAccount() const {
  return ProtectData().is_temp_account_active &&
         ProtectData().temp_user_id == User::Instance().QNServer_UserID.Get();
}

bool UserProgressRestoreManager::IsRestoreEntryActive() const {
  // The levels are compared on each call, so the entry closes by itself as soon as the new game is
  // far.
  return ProtectData().restore_entry_active && IsCurrentlyOnTempAccount() && WasFar() && !IsFar();
}

void UserProgressRestoreManager::OpenRestorePopupFromEntry() {
  Ask(&UserProgressRestoreManager::AskFromEntry).Start();
}

// Asks once, without the loop of ShowRestorePopupAsync: any other answer than a confirmed old game
// ends it, and the icon stays for another time.
engine::Task<> UserProgressRestoreManager::AskFromEntry() {
  constexpr int kOldComesBack = 24656;
  const ComparedPlayers both{QNLoginManager::GetCurrentAccountBasicInfo(), Remembered()};
  const ConfirmedPlayer old{Remembered(), kOldComesBack};
  if (co_await UICtrlRestoreProgressConfirm::Ask(both) != Chosen::There) co_return;
  if (!co_await UICtrlRestoreSecondConfirm::Ask(old)) co_return;
  // Sent after both answers, so it counts confirmed choices, not clicks on the icon.
  analytics::Report("Reinstall_Icon_Click");
  co_await ExecuteRestoreFromEntryAsync();
}

// The order protects the new game: its storage is deleted last, after the old account has been
// reached, found to hold data and made the current player. A failure before that leaves it as it
// is.
engine::Task<> UserProgressRestoreManager::ExecuteRestoreFromEntryAsync() {
  const AccountDataLoading loading;
  QNLoginManager& logins = QNLoginManager::Instance();
  // Copied before ChangePlayer, after which the user is the old account; the deletion needs the
  // token of the new game.
  const std::string newGame = User::Instance().Token;
  const auto login = co_await logins.LoginWithDeviceAsync(ProtectData().original_device_id);
  if (!login.Success) co_return SayTryAgain();
  const auto found = co_await logins.QueryAccountDetailInfoAsync(login.Data);
  if (!found.Success || !found.Data.HasData()) co_return SayTryAgain();
  const NextPlayer before{.login = login.Data, .dataFrom = "restore", .endsNewGame = true};
  if (!co_await ChangePlayer(before)) co_return SayTryAgain();
  // It is his again, whatever comes of this.
  co_await net::QNRequestHelper::Instance().DoRequestDataToServerWithCustomToken(
      net::RequestDbMethod::DeleteAllStorages, {}, newGame);
  AskForRestart();
}

// ---------------------------------------------------------------- the new game takes the old one's place

void UserProgressRestoreManager::OnMaxLevelAddSuccess() {
  // Runs on each gained level and after each pull, so a take-over that was cut off begins again.
  // m_isFinalizing stops a second one while the first waits for the server.
  if (ProtectData().restore_entry_active && IsCurrentlyOnTempAccount() && IsFar() && !m_isFinalizing) {
    FinalizeNewAccountAndDiscardOriginalAsync().Start();
  }
}

engine::Task<> UserProgressRestoreManager::FinalizeNewAccountAndDiscardOriginalAsync() {
  const While isFinalizing(m_isFinalizing);
  ShowIcon(false);
  if (!co_await DbServerManager::Instance().BringUpEverything()) co_return;
  const auto login =
      co_await QNLoginManager::Instance().LoginWithDeviceAsync(ProtectData().original_device_id);
  // Read after the login has returned, because another sign-in may have begun during the wait and
  // could bring a different player.
  const bool mayAnotherCome = ThirdPartyLoginManager::Instance().IsBusy();
  if (!login.Success || mayAnotherCome) co_return;  // the next start tries again
  // Cleared before the sync starts, because OnPullDataEnded takes the missing temporary account as
  // the sign that the old one was taken over. The status has to stay EntryActive until then.
  ProtectData().restore_entry_active = ProtectData().is_temp_account_active = false;
  User::Instance().IsReloadUser = true;
  QNLoginManager::Instance().SetUserInfo(login.Data);
  QNDataSyncManager::Instance().OnStartSyncData(ObtainDbDataType::Reinstall);
}

void UserProgressRestoreManager::OnPullDataEnded() {
  OnMaxLevelAddSuccess();
  // This pair of values lasts from the take-over until the temporary account is deleted. It is
  // stored, so a deletion that failed is tried again after a later pull.
  const bool isReplaced = Is(Status::EntryActive) && !ProtectData().is_temp_account_active;
  if (isReplaced && !m_isFinalizing) DeleteTempAccount().Start();
}

engine::Task<> UserProgressRestoreManager::DeleteTempAccount() {
  // One at a time: a second one would find no name any more, and delete what the player has.
  const While isFinalizing(m_isFinalizing);
  // The temporary account may hold the only complete copy in the cloud until this has succeeded.
  if (!co_await DbServerManager::Instance().BringUpEverything()) co_return;
  // This login is for the session token alone; without SetUserInfo the player stays on the account
  // he has.
  const auto login = co_await QNLoginManager::Instance().LoginWithDeviceAsync(ProtectData().temp_device_id);
  if (!login.Success) co_return;
  const auto answer = co_await net::QNRequestHelper::Instance().DoRequestDataToServerWithCustomToken(
      net::RequestDbMethod::DeleteAllStorages, {}, login.Data.user.session.session_token);
  if (!answer.IsDone()) co_return;
  // The names go only after the server has confirmed: temp_device_id is what another try would
  // need to find the account.
  ProtectData().temp_device_id = ProtectData().original_device_id = "";
  Set(Status::UserRejected);
}

}  // namespace account
