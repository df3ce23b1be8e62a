/*
 * Finds the player to whom a person at a service leads, and moves the phone to him if need be.
 * AskService yields the person. FindPlayerOf links the account to this phone's player or, if it
 * leads to another, logs in there and hands that to ChooseBetweenPlayers, which compares the two
 * and asks. FindProgressElsewhereOf looks at the other platform's server first and falls back to
 * FindPlayerOf when nothing is there. The attempt travels through all of them: isUnasked keeps
 * waiting signs and needless questions away, and isFree tells that the phone's player has no
 * account of this service yet.
 */
#include "account/SignInSteps.h"

#include <algorithm>

#include "account/ChangePlayer.h"
#include "account/ChannelLogin.h"
#include "account/CrossPlatform.h"
#include "account/LoginReports.h"
#include "account/windows/PlayerQuestions.h"
#include "account/windows/UICtrlAccountDataLoading.h"
#include "app/AppStateManager.h"
#include "config/GameTable.h"
#include "core/Encoding.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Json.h"
#include "engine/loop/Time.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "player/UserPrefs.h"
#include "records/LevelConfig.pb.h"
#include "rewards/RewardManager.h"
#include "rewards/ServerGifts.h"
#include "rewards/ui/RewardWindows.h"
#include "storage/OneCommit.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlProgressHUD.h"

namespace account {

using app::SignedInPerson;
using app::SignInChannel;
using engine::Json;
using player::User;
using player::UserPrefs;

constexpr char kPromised[] = "login_gift_promised";
// Kept in the preferences, so the promise outlasts a restart until GivePromisedReward redeems it.
void PromiseGift() { UserPrefs::SetInt(kPromised, 1); }

// The sign is bound to a scope, so each early co_return takes it down. Where it must go before a
// question, an optional holds it and is reset.
Waiting::Waiting() { ui::UICtrlProgressHUD::OpenUI(); }
Waiting::~Waiting() { ui::UICtrlProgressHUD::CloseUI(); }

void SayTryAgain() {
  constexpr int kTryAgain = 10036;
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kTryAgain));
}

// ---------------------------------------------------------------- the service's page

// It covers the game for as long as the player likes, and no frames are drawn meanwhile: only those count in which he
// waits before the game.
engine::Task<std::optional<SignedInPerson>> AskService(LoginChannelType channel) {
  struct Answer {
    std::optional<SignedInPerson> person;
    bool isHere = false, isTooLate = false;
  };
  // Shared, because the service may answer after the wait has run out and this coroutine is gone;
  // the callback then still has somewhere to write.
  const auto answer = std::make_shared<Answer>();
  SignInChannel::Current().SignIn(channel, [=](std::optional<SignedInPerson> person) {
    // The answer is written on the main thread, where the loop below reads it, so it needs no
    // lock.
    engine::RunOnMain([=] {
      answer->person = person, answer->isHere = true;
      // The caller has gone on without this late person, so he is signed out again; otherwise the
      // service and the game would disagree.
      if (person && answer->isTooLate) SignInChannel::Current().SignOut(channel);
    });
  });
  const Waiting waiting;
  constexpr float kLongestFrame = 0.1f;
  float waited = 0;
  while (!answer->isHere && waited < ThirdPartyLoginManager::LongestWait) {
    co_await engine::NextFrame();
    // If the service's page covered the game for 30 seconds, the long frame after it counts as 0.1
    // seconds, not 30.
    waited += std::min(engine::Time::RealDelta(), kLongestFrame);
  }
  answer->isTooLate = !answer->isHere;
  co_return answer->person;
}

// ---------------------------------------------------------------- whose account it is

namespace {

QNLoginManager& Server() { return QNLoginManager::Instance(); }
bool IsOfThisPhone(const std::string& player) { return player == User::Instance().QNServer_UserID.Get(); }

// Who has accepted the offer at home has it with the first sign-in that works, be it days later behind the gear.
void GivePromisedReward(const SignInAttempt& attempt) {
  constexpr int kGift = 54;
  using core::CommonSourceAlias::FacebookLogin;
  const bool hasHad = rewards::ServerGifts::Instance().HasAny(FacebookLogin);
  // All three must hold: the right service, an open promise and no such gift so far. For any other
  // channel the promise stays open.
  if (attempt.channel != LoginChannelType::facebook || !UserPrefs::GetInt(kPromised) || hasHad) return;
  // The promise is cleared before the reward is sent, so a second sign-in can't redeem it again.
  UserPrefs::SetInt(kPromised, 0);
  const rewards::RewardList given =
      rewards::RewardManager::Instance().SendReward(kGift, FacebookLogin, {.delay = true});
  rewards::ServerGifts::Instance().Keep({FacebookLogin, attempt.person.uid, given});
  ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(
      ui::UIPopDefinitionEnum::COMMON_HARVEST_NEW, {.RewardDataList = given});
}

SignInEnd Fail(const SignInAttempt& attempt, const std::string& whyNot) {
  TrackLoginConnectResult(attempt.channel, whyNot);
  return SignInEnd::Failed;
}

bool IsOwnerOfCopy(const SignInAttempt& attempt) {
  // copyOf is compared with a uid of the games service, so an equal uid from another service must
  // not count.
  return attempt.channel == LoginChannelType::google_play_games &&
         attempt.person.uid == net::CloudSyncData::Instance().copyOf.Get();
}

// There lies the game whose copy is played here: the rest of it comes, and what was won and bought since stays.
SignInEnd GoOnFromCopy(const LoginResponseUserData& owner, const SignInAttempt& attempt) {
  // Lives to the end of the function and so spans the changes below. They belong together:
  // accounts of one player beside the id of another would mislead the next login.
  const storage::OneCommit together;
  net::CloudSyncData::Instance().copyOf = "";
  LinkedAccountsData& linked = LinkedAccountsData::Instance();
  linked.accounts.Clear();  // others lead to the phone's own player
  // Not bound to the device, since the phone's own id leads to someone else. LoginAgainAsync
  // relies on this to come back by the account.
  linked.SetChannelAccount(attempt.channel, attempt.person, false, owner.user.uid);
  net::QNDataSyncManager::Instance().GoOnAs(owner);
  TrackLoginConnectResult(attempt.channel);
  return SignInEnd::Linked;
}

engine::Task<SignInEnd> LeadsHere(SignInAttempt attempt) {
  // The owner's account leads to this very player now, so his game is no longer treated as a copy.
  if (IsOwnerOfCopy(attempt)) net::CloudSyncData::Instance().copyOf = "";
  LinkedAccountsData& linked = LinkedAccountsData::Instance();
  // One unbound account shows that the player isn't the one of the phone's own id, so the new
  // account is stored as unbound too. With an empty list any_of is false, and the first account
  // becomes bound.
  const bool isOfAnotherPhone = std::ranges::any_of(
      linked.accounts.List(), [](const auto& account) { return !account->is_bound_to_device; });
  linked.SetChannelAccount(attempt.channel, attempt.person, !isOfAnotherPhone,
                           User::Instance().QNServer_UserID);
  GivePromisedReward(attempt);
  TrackLoginConnectResult(attempt.channel);
  co_await net::DbServerManager::Instance().BringUpEverything();  // what fails now comes later
  co_return SignInEnd::Linked;
}

engine::Task<BindAccountResponse> Link(SignInAttempt attempt) {
  const std::string body = co_await GetLinkToDbInfo(attempt.channel, attempt.person);
  // An empty body isn't sent: the bind call answers it with a failure of its own.
  co_return co_await Server().BindThirdPartyAccountToQNAsync(body);
}

// Whoever asks the server for a player makes one. Nobody has played there: the account is free for this phone's.
engine::Task<BindAccountResponse> LinkInsteadOf(ServerUserData nobody, SignInAttempt attempt) {
  // The account hangs on the player whom the login has just made, so his session is needed to
  // remove it. The answer isn't looked at; the link that follows decides.
  co_await Server().UnlinkAccountAsync(core::NameOf(attempt.channel), attempt.person.uid,
                                       nobody.session.session_token);
  co_return co_await Link(attempt);
}

// He may play for long before the cloud hears of him. Until then another phone would take him for nobody.
engine::Task<bool> TakePlace(std::string token) {
  // One stored level record is enough for QueryAccountDetailInfoAsync to find the player taken,
  // even at level 1 and without coins.
  Game::Proto::ConfLevelConfigData begins;
  begins.set_maxlevel(1);
  const Json item = Json::Object{{"category", 1},
                                 {"content_key", core::NameOf(storage::UserDataType::level_config)},
                                 {"content_value", core::Base64Encode(begins.SerializeAsString())}};
  // Sent with the session of the player who was chosen, not with the phone's own.
  const auto answer = co_await QNLoginManager::RequestAs(token, AccountServer::Own,
                                                         net::RequestDbMethod::CreateStorage, item.Dump());
  co_return answer.IsDone();
}

// Home that is built anew takes the question away. What he hasn't asked for comes again then, with the figures of that
// moment: `there` is played on, too. Left for a level, home asks on the next visit: nothing waits for it meanwhile.
engine::Task<std::optional<Chosen>> Ask(SignInAttempt attempt, LoginResponseUserData player,
                                        AccountBasicInfo& there) {
  // Without a channel nobody is signing in, so the question is about leaving the account.
  const bool isLeaving = attempt.channel == LoginChannelType::none;
  const auto ask = isLeaving ? &UICtrlLeaveAccount::AskHimself : &UICtrlSwitchAccount::AskHimself;
  const auto isHome = [] { return app::AppStateManager::Instance().IsMainState(); };
  while (true) {
    auto answer = ask({QNLoginManager::GetCurrentAccountBasicInfo(), there});
    // Noted before the wait. A question that didn't open must end the loop, or it would be asked
    // again without end.
    const bool isOpen = UICtrlSwitchAccount::UICtrl();
    const std::optional<Chosen> chosen = co_await answer;
    // Another round is made only for an unasked question that was open and vanished without an
    // answer.
    if (chosen || !attempt.isUnasked || !isOpen) co_return chosen;
    co_await engine::NextFrame();
    if (!isHome()) co_return std::nullopt;
    const auto now = co_await Server().QueryAccountDetailInfoAsync(player);
    // The request takes time in which he may have started a level, so home is checked again.
    if (!isHome()) co_return std::nullopt;
    // If the request fails, the earlier figures stay. The caller's own value is updated, so what
    // it decides afterwards rests on the latest state.
    if (now.Success) there = now.Data;
  }
}

}  // namespace

engine::Task<SignInEnd> FindPlayerOf(SignInAttempt attempt) {
  std::optional<Waiting> waiting;
  if (!attempt.isUnasked) waiting.emplace();
  // The login returns no outcome; if it failed, the request below fails and ends the attempt.
  if (!QNLoginManager::IsLoggedInDb()) co_await Server().OnDeviceLoginDb();
  const auto player = co_await Server().GetUserInfoAsync();
  if (!player.Success) co_return Fail(attempt, player.ErrorMessage);
  const auto& linked = player.Data.social_accounts;
  const auto there = std::ranges::find(linked, core::NameOf(attempt.channel), &ChannelAccountData::platform);
  // The server's list counts here, not the phone's. An account that is linked there but not noted
  // here is thus simply written down again.
  if (there != linked.end() && there->id == attempt.person.uid) co_return co_await LeadsHere(attempt);
  // Comes after the check above, so a person turned down earlier is still recognised when his
  // account leads here, but nothing new is linked or asked.
  if (attempt.isTurnedDown) co_return SignInEnd::Kept;
  // If the list has this service with another uid, the account isn't free: linking is skipped and
  // the person's own player is looked up.
  attempt.isFree = there == linked.end();
  if (attempt.isFree) {
    const BindAccountResponse response = co_await Link(attempt);
    if (response.Success) co_return co_await LeadsHere(attempt);
    if (!response.NeedUserDecision()) co_return Fail(attempt, response.ErrorMessage);
  }
  const std::string body = co_await GetChannelLoginQuenmarkBodyData(attempt.channel, attempt.person);
  const auto login = co_await Server().ExecuteLoginRequestAsync(body);
  // ChooseBetweenPlayers puts up a sign of its own, so this one goes first.
  waiting.reset();
  co_return co_await ChooseBetweenPlayers(login, attempt);
}

engine::Task<SignInEnd> ChooseBetweenPlayers(LoginFlowResult<LoginResponseUserData> login,
                                             SignInAttempt attempt) {
  std::optional<Waiting> waiting;
  if (!attempt.isUnasked) waiting.emplace();
  if (!login.Success) co_return Fail(attempt, login.ErrorMessage);
  // The login can still turn out to lead to the phone's player; then there is nothing to choose.
  if (IsOfThisPhone(login.Data.user.uid)) co_return co_await LeadsHere(attempt);
  auto there = co_await Server().QueryAccountDetailInfoAsync(login.Data);
  if (!there.Success) co_return Fail(attempt, there.ErrorMessage);
  // Nobody plays there and the phone's player has no account of this service, so it is moved over
  // without a question. If he has another one, this is skipped and the choice is his.
  if (attempt.isFree && !there.Data.IsTaken) {
    const BindAccountResponse response = co_await LinkInsteadOf(login.Data.user, attempt);
    if (!response.Success) co_return Fail(attempt, response.ErrorMessage);
    co_return co_await LeadsHere(attempt);
  }
  // An empty game isn't worth an interruption, and a question he didn't ask for may appear at home
  // only. The first case is settled as Kept, the second is Busy.
  if (attempt.isUnasked && !there.Data.HasData()) co_return SignInEnd::Kept;
  if (attempt.isUnasked && !app::AppStateManager::Instance().IsMainState()) co_return SignInEnd::Busy;
  // Copy and original are one game, so there is nothing to compare or ask.
  if (there.Data.HasData() && IsOwnerOfCopy(attempt)) co_return GoOnFromCopy(login.Data, attempt);
  waiting.reset();
  TrackAccountPopupShow("switch");
  const std::optional<Chosen> chosen = co_await Ask(attempt, login.Data, there.Data);
  // No value means that the question went away unanswered, which differs from Neither: the first
  // ends as Busy, the second as PutOff.
  if (attempt.isUnasked && !chosen) co_return SignInEnd::Busy;
  const bool isSwitched = chosen == Chosen::There;
  TrackAccountPopupResult("switch", isSwitched ? "" : "user_cancel");
  if (attempt.isUnasked && chosen == Chosen::Neither) co_return SignInEnd::PutOff;
  if (!isSwitched) co_return SignInEnd::Kept;
  const AccountDataLoading loading;
  NextPlayer next{login.Data, attempt.channel, attempt.person};
  // A player with nothing stored gets his first record, so that he is found as taken from now on.
  if (!there.Data.IsTaken)
    next.fetch = [token = login.Data.user.session.session_token] { return TakePlace(token); };
  const bool isDone = co_await ChangePlayer(next);
  if (!isDone && attempt.isUnasked) SayTryAgain();  // others read how it ended on a page
  co_return isDone ? SignInEnd::Switched : SignInEnd::Failed;
}

// ---------------------------------------------------------------- on the other kind of phone

engine::Task<SignInEnd> FindProgressElsewhereOf(SignInAttempt attempt) {
  std::optional<Waiting> waiting(std::in_place);
  const auto found = co_await QueryCrossPlatformDataAsync(attempt.channel, attempt.person);
  // Reported before success is checked: an empty message counts as success, any other as the
  // reason.
  TrackAccountPopupResult("reminder", found.ErrorMessage);
  if (!found.Success) co_return Fail(attempt, found.ErrorMessage);
  const CrossPlatformDataInfo& players = found.Data;
  const bool isHere = IsOfThisPhone(players.here.login.user.uid);
  const AccountBasicInfo there = players.there.state;
  // For the phone's own player the local figures are used, as the cloud may lag behind them.
  const AccountBasicInfo here = isHere ? QNLoginManager::GetCurrentAccountBasicInfo() : players.here.state;
  if (!there.HasData()) {
    constexpr int kNothingFound = 23666;
    waiting.reset();
    // Nothing lies on the other side, so this goes on as an ordinary sign-in. The notice is left
    // out if that fails.
    const SignInEnd end = co_await FindPlayerOf(attempt);
    if (end != SignInEnd::Failed) ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kNothingFound));
    co_return end;
  }
  waiting.reset();

  TrackAccountPopupShow("choice");
  ComparedPlayers choice{.there = there};
  // Set only if there is progress, so that the page can tell an empty side from a played one.
  if (here.HasData()) choice.here = here;
  const Chosen chosen = co_await UICtrlCrossPlatformSelect::Ask(choice);
  TrackAccountPopupResult("choice", chosen == Chosen::Neither ? "user_cancel" : "");
  if (chosen == Chosen::Neither) co_return SignInEnd::Kept;
  // He stays who he is, so linking is enough: no confirmation and no change of player.
  if (chosen == Chosen::Here && isHere) co_return co_await LeadsHere(attempt);
  TrackAccountPopupShow("confirm");
  const ConfirmedPlayer confirmed{chosen == Chosen::There ? there : here};
  const bool isSure = co_await UICtrlConfirmMigration::Ask(confirmed);
  if (!isSure) TrackAccountPopupResult("confirm", "user_cancel");
  if (!isSure) co_return SignInEnd::Kept;

  const AccountDataLoading loading;
  // The next player is the one on this platform's server in both cases. For There, fetch copies
  // the other side's progress to him; for Here, he is taken as he is.
  NextPlayer next{players.here.login, attempt.channel, attempt.person, "restore"};
  if (chosen == Chosen::There) next.fetch = [players] { return CopyCrossPlatformDataAsync(players); };
  const bool isDone = co_await ChangePlayer(next);
  TrackAccountPopupResult("confirm", isDone ? "" : "not copied");
  co_return isDone ? SignInEnd::Switched : SignInEnd::Failed;
}

}  // namespace account
