/*
 * Leads signing in and out at outside services as coroutines that run from the tap to the last
 * window. A sign-in waits its turn, asks the service who is there, hands that person to a step
 * that compares players, and then tidies up and reports. Two flags keep these runs apart: m_isBusy
 * refuses a second one, and m_isLinking marks the run that the game began by itself, which the
 * others wait for. Start comes first: it clears what the last run left half done and registers the
 * offer to sign in again.
 */
#include "account/ThirdPartyLoginManager.h"

#include "account/ChangePlayer.h"
#include "account/ChannelLogin.h"
#include "account/LoginReports.h"
#include "account/SignInSteps.h"
#include "account/windows/AccountWindows.h"
#include "account/windows/PlayerQuestions.h"
#include "app/device/Platform.h"
#include "core/time/TimeUtils.h"
#include "core/While.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/offline/UICtrlConnectionLost.h"
#include "net/QNRequestHelper.h"
#include "shop/purchase/IAPManager.h"
#include "ui/popups/AutoPopManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace account {

using app::SignedInPerson;
using app::SignInChannel;
using player::User;

namespace {

// Being signed in at the service isn't enough. The recorded account must have the same uid, and
// must belong to the present player or to nobody yet. With a record for player A while B plays,
// this is false, though the service knows the person.
bool IsLinked(LoginChannelType channel) {
  const std::optional<SignedInPerson> person = PersonAt(channel);
  const ChannelAccountInfo* account = LinkedAccountsData::Instance().GetChannelAccount(channel);
  return person && account && account->uid == person->uid &&
         (account->qn_uid->empty() || account->qn_uid == User::Instance().QNServer_UserID.Get());
}

// The player has signed in once, and the service has forgotten it.
bool IsSignInLost() {
  constexpr auto kService = LoginChannelType::facebook;
  // As long as the service isn't initialized, a missing person proves nothing, so the pop-up holds
  // back.
  if (!LinkedAccountsData::Instance().IsChannelLinked(kService) || !net::QNRequestHelper::HasServer() ||
      !SignInChannel::Current().IsInitialized(kService)) {
    return false;
  }
  const std::optional<SignedInPerson> person = PersonAt(kService);
  // An expiration date of 0 counts as no limit; only a positive one that has passed makes the
  // sign-in lost.
  return !person || (person->expiration_date > 0 &&
                     person->expiration_date < core::TimeUtils::GetTotalSecondsSince1970UTC());
}

}  // namespace

void ThirdPartyLoginManager::Start() {
  User& user = User::Instance();
  m_putOff.clear();
  LinkedAccountsData::Instance().InitializeAndMigrateOldData();
  // Copied before the field is emptied, so that the switch is reported once and not again at the
  // next start.
  if (const std::string logType = user.AccountSwitchLogType; !logType.empty()) {
    user.AccountSwitchLogType = "";
    TrackLoginSwitchResult(logType);
  }
  // What was never finished. The games service isn't asked for it.
  for (LoginChannelType each : GetAllLoggedInChannels()) {
    // The list is a copy, so signing out inside the loop doesn't disturb it.
    if (each != LoginChannelType::google_play_games && !IsLinked(each)) SignOutAt(each);
  }
  const auto offer = [] {
    ui::AutoPopConfig pop = ui::AutoPopUIManager::CreateConfig<UICtrlFacebookReconnect>(
        ui::UIPopDefinitionEnum::FACEBOOK_TOKEN_EXPIRED);
    pop.CreateUI = []() -> ui::IUICtrlBase* {
      // The comma matters: the task is started first, and only then is its window fetched for the
      // pop-up queue.
      return Instance().OfferToSignInAgain().Start(), UICtrlFacebookReconnect::UICtrl();
    };
    ui::AutoPopUIManager::Instance().OpenUI(std::move(pop));
  };
  ui::AutoPopManager::Instance().Register({.ID = ui::UIPopDefinitionEnum::FACEBOOK_TOKEN_EXPIRED,
                                           .OpenMethod = offer,
                                           .ExtraCondition = &IsSignInLost});
}

bool ThirdPartyLoginManager::IsChannelLoggedIn(LoginChannelType channel) const { return IsLinked(channel); }

// Asks the services themselves and not the records, so somebody may be listed whom IsLinked turns
// down. Start relies on that to find them.
std::vector<LoginChannelType> ThirdPartyLoginManager::GetAllLoggedInChannels() const {
  std::vector<LoginChannelType> channels;
  for (LoginChannelType each : {LoginChannelType::facebook, LoginChannelType::apple,
                                LoginChannelType::google_play_games, LoginChannelType::google}) {
    if (PersonAt(each)) channels.push_back(each);
  }
  return channels;
}

// ---------------------------------------------------------------- in

static engine::Task<SignInEnd> Finish(engine::Task<SignInEnd> step, LoginChannelType channel) {
  const SignInEnd end = co_await step;
  // After a switch the present player is still the old one until the restart, so IsLinked would be
  // judged against the wrong player. That is why this end is left out of the sign-out below. After
  // Kept, for example, the link leads elsewhere and the service is signed out.
  if (end == SignInEnd::Switched) AskForRestart();
  // Nobody is signed in there for another player than the one who plays.
  if (end != SignInEnd::Switched && !IsLinked(channel)) SignOutAt(channel);
  core::EventDispatcher::Notify(event::OnUpdateChannelLoginState);
  co_return end;
}

// What he asks for comes after what the game does by itself. If that has made him another player, nothing follows.
engine::Task<bool> ThirdPartyLoginManager::IsNext() {
  // Home is blocked while the game's own linking runs, except while the window that asks him to
  // choose is open: he must be able to answer it. The cover comes back if the linking goes on
  // after his answer.
  std::optional<Waiting> waiting;
  while (m_isLinking) {
    const bool isAsked = UICtrlSwitchAccount::UICtrl();
    if (isAsked) waiting.reset();
    if (!isAsked && !waiting) waiting.emplace();
    co_await engine::NextFrame();
  }
  // Checked after the wait, as another run may have begun or the player's data may be on its way
  // out by then.
  co_return !m_isBusy && !User::Instance().IsClearingUserData;
}

engine::Task<SignInEnd> ThirdPartyLoginManager::SignInAnd(Step step, LoginChannelType channel) {
  if (!co_await IsNext()) co_return SignInEnd::Busy;
  // Held until the coroutine ends, the result window included, so a tap made meanwhile ends as
  // Busy.
  const core::While isBusy(m_isBusy);
  if (!app::Platform::Instance().NetworkState()) {
    net::UICtrlConnectionLost::OpenUI({.OpenType = "FacebookLogin"});
    co_return SignInEnd::NotSignedIn;
  }
  SignInEnd end = SignInEnd::NotSignedIn;
  if (const std::optional<SignedInPerson> person = co_await AskService(channel)) {
    const SignInAttempt attempt{channel, *person};
    end = co_await Finish(step(attempt), channel);
  }
  // In these two ends he has chosen between players himself and needs no result window. Of the
  // others, only Linked is shown as a success.
  if (end == SignInEnd::Kept || end == SignInEnd::Switched) co_return end;
  const LoginResultData result{end == SignInEnd::Linked, channel};
  co_await UICtrlLoginResult::Ask(result);
  co_return end;
}

// Not a coroutine itself: the gift is promised at the call, even if the task then ends as Busy.
engine::Task<SignInEnd> ThirdPartyLoginManager::SignIn(LoginChannelType channel, LoginClickPage page) {
  if (page == LoginClickPage::GuidePage) PromiseGift();
  return SignInAnd(&FindPlayerOf, channel);
}

// His consent is asked before the busy flag is taken. Only SignInAnd waits for its turn.
engine::Task<SignInEnd> ThirdPartyLoginManager::RestoreProgress(LoginChannelType channel) {
  TrackAccountPopupShow("reminder");
  const bool goesOn = co_await UICtrlRestoreProgress::Ask();
  if (!goesOn) {
    TrackAccountPopupResult("reminder", "user_cancel");
    co_return SignInEnd::NotSignedIn;
  }
  TrackLoginClick(channel, "restore_progress");
  co_return co_await SignInAnd(&FindProgressElsewhereOf, channel);
}

engine::Task<SignInEnd> ThirdPartyLoginManager::LinkGamesPlayer() {
  constexpr auto kGames = LoginChannelType::google_play_games;
  const std::optional<SignedInPerson> person = PersonAt(kGames);
  User& user = User::Instance();
  // Unlike the taps, this doesn't wait for its turn. It gives up at once, also while the player's
  // data isn't in step with the server.
  if (m_isBusy || !net::QNDataSyncManager::Instance().IsInStep()) co_return SignInEnd::Busy;
  if (!person) co_return SignInEnd::NotSignedIn;
  if (IsLinked(kGames)) co_return SignInEnd::Linked;
  if (person->uid == m_putOff) co_return SignInEnd::PutOff;
  const bool isTurnedDown = person->uid == user.GpgBindingDismissedUid.Get();
  // Say player P has turned down games account g. In this run m_hasNoGamesPlayer is P, and the
  // server isn't asked again. After a restart it is empty, so the question goes out once more,
  // marked as turned down.
  if (isTurnedDown && m_hasNoGamesPlayer == user.QNServer_UserID.Get()) co_return SignInEnd::NotSignedIn;
  // Both are needed: m_isBusy alone would make a tap fail, while m_isLinking lets IsNext wait for
  // the end.
  const core::While isBusy(m_isBusy), isLinking(m_isLinking);
  const SignInAttempt attempt{
      .channel = kGames, .person = *person, .isUnasked = true, .isTurnedDown = isTurnedDown};
  const SignInEnd end = co_await FindPlayerOf(attempt);
  // A refusal is stored with the player and outlasts the run. A question merely closed is kept in
  // m_putOff, which Start clears. Whatever the end, the games account stays signed in here, as it
  // does in Start.
  if (end == SignInEnd::Kept) {
    user.GpgBindingDismissedUid = person->uid;
    m_hasNoGamesPlayer = user.QNServer_UserID;
  }
  if (end == SignInEnd::PutOff) m_putOff = person->uid;
  if (end == SignInEnd::Linked) shop::IAPManager::Instance().TryFetchPendingPlayGamesRewards();
  if (end == SignInEnd::Switched) AskForRestart();
  co_return end;
}

// ---------------------------------------------------------------- out

engine::Task<SignInEnd> ThirdPartyLoginManager::SignOut(LoginChannelType channel) {
  if (!co_await IsNext()) co_return SignInEnd::Busy;
  const core::While isBusy(m_isBusy);
  const bool isSure = co_await UICtrlLogout::Ask(channel);
  TrackSignOut(!isSure);
  if (!isSure) co_return SignInEnd::Kept;
  const LinkedAccountsData& linked = LinkedAccountsData::Instance();
  const ChannelAccountInfo* account = linked.GetChannelAccount(channel);
  // Only the last link of a player who isn't bound to the phone needs this. With two linked
  // accounts the count is 2, and the channel is simply removed.
  if (account && !account->is_bound_to_device && linked.accounts.Count() == 1) {
    // Without it nothing leads to him any more: the phone's own player comes back.
    const auto login = co_await QNLoginManager::Instance().LoginWithDeviceAsync();
    const SignInAttempt nobodyElse;
    const SignInEnd end = co_await ChooseBetweenPlayers(login, nobodyElse);
    if (end == SignInEnd::Switched) AskForRestart();
    if (end == SignInEnd::Failed) SayTryAgain();
    // Linked means that the phone's own login leads to the same player, so he loses nothing by
    // signing out. Any other end returns before the channel is removed.
    if (end != SignInEnd::Linked) co_return end;
  }
  OnLogOut(channel);
  co_await UICtrlLogoutResult::Ask(channel);
  // Here this end means that the sign-out went through; Kept is the one for a change of mind.
  co_return SignInEnd::NotSignedIn;
}

// The event comes last, so that listeners find both the service and the record already changed. It
// neither waits nor looks at m_isBusy.
void ThirdPartyLoginManager::OnLogOut(LoginChannelType channel) {
  SignOutAt(channel);
  LinkedAccountsData::Instance().RemoveChannel(channel);
  core::EventDispatcher::Notify(event::OnUpdateChannelLoginState);
}

void ThirdPartyLoginManager::OnLogOutAllChannels() {
  for (LoginChannelType each : GetAllLoggedInChannels()) OnLogOut(each);
}

// A no leads to SignOut, which asks for its own confirmation. If he declines that, the link stays,
// and so does the reason for this offer.
engine::Task<> ThirdPartyLoginManager::OfferToSignInAgain() {
  constexpr auto kService = LoginChannelType::facebook;
  const std::optional<bool> signsIn = co_await UICtrlFacebookReconnect::AskHimself();
  if (!signsIn) co_return;  // home was built anew
  if (*signsIn) {
    co_await SignIn(kService, LoginClickPage::ReconnectPopup);
  } else {
    co_await SignOut(kService);
  }
}

}  // namespace account
