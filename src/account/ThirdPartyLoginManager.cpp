#include "account/ThirdPartyLoginManager.h"

#include <algorithm>

#include "account/ChangePlayer.h"
#include "account/LoginReports.h"
#include "account/QNLoginManager.h"
#include "account/windows/AccountWindows.h"
#include "account/windows/PlayerQuestions.h"
#include "account/windows/UICtrlAccountDataLoading.h"
#include "app/device/Platform.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Json.h"
#include "engine/loop/Time.h"
#include "net/cloud/DbServerManager.h"
#include "net/offline/UICtrlConnectionLost.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace account {

using app::SignedInPerson;
using app::SignInChannel;
using engine::Json;
using player::User;

namespace {

// One sign-in, from the tap to its end.
struct Attempt {
  LoginChannelType channel = LoginChannelType::none;
  LoginClickPage page = LoginClickPage::SettingPage;
  SignedInPerson person;
};

// For as long as it lives.
struct Taken {
  explicit Taken(bool& flag) : flag(flag) { flag = true; }
  ~Taken() { flag = false; }
  Taken(const Taken&) = delete;
  bool& flag;
};
// ---------------------------------------------------------------- what the server wants to know

Json ProofOf(const Attempt& attempt) {
  const SignedInPerson& person = attempt.person;
  if (attempt.channel == LoginChannelType::google_play_games) return Json::Object{{"player_id", person.uid}};
  return Json::Object{
      {"access_token", person.access_token}, {"id", person.uid}, {"expiration_date", person.expiration_date}};
}
std::string LinkInfoOf(const Attempt& attempt) {
  return Json(Json::Object{{core::NameOf(attempt.channel), ProofOf(attempt)}}).Dump();
}
std::string LoginBodyOf(const Attempt& attempt) {
  return Json(Json::Object{{core::NameOf(attempt.channel), ProofOf(attempt)},
                           {"cuid", app::Platform::Instance().ADID()}})
      .Dump();
}

// ---------------------------------------------------------------- the service's page

// It covers the game for as long as the player likes, and no frames are drawn meanwhile: only those count in which he
// waits before the game.
engine::Task<std::optional<SignedInPerson>> AskService(LoginChannelType channel) {
  struct Answer {
    std::optional<SignedInPerson> person;
    bool isHere = false, isTooLate = false;
  };
  const auto answer = std::make_shared<Answer>();
  SignInChannel::Current().SignIn(channel, [=](std::optional<SignedInPerson> person) {
    engine::RunOnMain([=] {
      answer->person = person, answer->isHere = true;
      if (person && answer->isTooLate) SignInChannel::Current().SignOut(channel);
    });
  });
  const AccountDataLoading loading;
  constexpr float kLongestFrame = 0.1f;
  float waited = 0;
  while (!answer->isHere && waited < ThirdPartyLoginManager::LongestWait) {
    co_await engine::NextFrame();
    waited += std::min(engine::Time::RealDelta(), kLongestFrame);
  }
  answer->isTooLate = !answer->isHere;
  co_return answer->person;
}

// ---------------------------------------------------------------- whose account it is

void GiveFirstLoginReward() {
  constexpr int kGift = 54;
  using core::CommonSourceAlias::FacebookLogin;
  rewards::RewardManager::Instance().SendReward(kGift, FacebookLogin, {.delay = true});
  rewards::UICtrlCommonReward::OpenUI({.RewardId = kGift, .DelayRenderFromWayStr = FacebookLogin});
}

SignInEnd Fail(const Attempt& attempt, const std::string& whyNot) {
  TrackLoginConnectResult(attempt.channel, whyNot);
  return SignInEnd::Failed;
}

SignInEnd LeadsHere(const Attempt& attempt) {
  User& user = User::Instance();
  LinkedAccountsData& linked = LinkedAccountsData::Instance();
  const ChannelAccountInfo* known = linked.GetChannelAccount(attempt.channel);
  const bool isOfAnotherPhone = known && known->uid == attempt.person.uid && !known->is_bound_to_device;
  linked.SetChannelAccount(attempt.channel, attempt.person, !isOfAnotherPhone, user.QNServer_UserID);
  TrackLoginConnectResult(attempt.channel);
  net::DbServerManager::Instance().BringUpEverything().Start();
  return SignInEnd::Linked;
}

// The account there leads to another player. Both are looked at before anybody is asked.
engine::Task<SignInEnd> ChooseBetweenPlayers(Attempt attempt) {
  QNLoginManager& server = QNLoginManager::Instance();
  std::optional<AccountDataLoading> loading(std::in_place);
  const auto login = co_await server.ExecuteLoginRequestAsync(LoginBodyOf(attempt));
  if (!login.Success) co_return Fail(attempt, login.ErrorMessage);
  if (login.Data.user.uid == User::Instance().QNServer_UserID.Get()) co_return LeadsHere(attempt);
  const auto there = co_await server.QueryAccountDetailInfoAsync(login.Data);
  if (!there.Success) co_return Fail(attempt, there.ErrorMessage);
  loading.reset();
  TrackAccountPopupShow("switch");
  const ComparedPlayers players{QNLoginManager::GetCurrentAccountBasicInfo(), there.Data};
  if (co_await UICtrlSwitchAccount::Ask(players) != Chosen::There) {
    TrackAccountPopupResult("switch", "user_cancel");
    co_return SignInEnd::Kept;
  }
  loading.emplace();
  const NextPlayer next{login.Data, attempt.channel, attempt.person};
  if (!co_await ChangePlayer(next)) co_return SignInEnd::Failed;
  TrackAccountPopupResult("switch");
  co_return SignInEnd::Switched;
}

engine::Task<SignInEnd> FindPlayerOf(Attempt attempt) {
  QNLoginManager& server = QNLoginManager::Instance();
  std::optional<AccountDataLoading> loading(std::in_place);
  if (!QNLoginManager::IsLoggedInDb()) co_await server.OnDeviceLoginDb();
  const auto player = co_await server.GetUserInfoAsync();
  if (!player.Success) co_return Fail(attempt, player.ErrorMessage);
  const auto& linked = player.Data.social_accounts;
  const auto there = std::ranges::find(linked, core::NameOf(attempt.channel), &ChannelAccountData::platform);
  if (there != linked.end() && there->id == attempt.person.uid) co_return LeadsHere(attempt);
  if (there == linked.end()) {
    const BindAccountResponse response = co_await server.BindThirdPartyAccountToQNAsync(LinkInfoOf(attempt));
    if (response.Success) {
      if (attempt.page == LoginClickPage::GuidePage) GiveFirstLoginReward();
      co_return LeadsHere(attempt);
    }
    if (!response.NeedUserDecision()) co_return Fail(attempt, response.ErrorMessage);
  }
  loading.reset();
  co_return co_await ChooseBetweenPlayers(attempt);
}

engine::Task<SignInEnd> Finish(Attempt attempt) {
  const SignInEnd end = co_await FindPlayerOf(attempt);
  if (end == SignInEnd::Switched) AskForRestart();
  // Nobody is signed in there for another player than the one who plays.
  if (end == SignInEnd::Kept || end == SignInEnd::Failed) SignInChannel::Current().SignOut(attempt.channel);
  app::EventDispatcher::Notify(event::OnUpdateChannelLoginState);
  co_return end;
}

}  // namespace

engine::Task<SignInEnd> ThirdPartyLoginManager::SignIn(LoginChannelType channel, LoginClickPage page) {
  if (m_isBusy) co_return SignInEnd::Busy;
  const Taken taken(m_isBusy);
  if (!app::Platform::Instance().NetworkState()) {
    net::UICtrlConnectionLost::OpenUI({.OpenType = "FacebookLogin"});
    co_return SignInEnd::NotSignedIn;
  }
  const std::optional<SignedInPerson> person = co_await AskService(channel);
  SignInEnd end = SignInEnd::NotSignedIn;
  if (person) {
    const Attempt attempt{channel, page, *person};
    end = co_await Finish(attempt);
  }
  const bool isLinked = end == SignInEnd::Linked;
  if (end != SignInEnd::Kept && end != SignInEnd::Switched)
    co_await UICtrlLoginResult::Ask({isLinked, channel});
  co_return end;
}

engine::Task<SignInEnd> ThirdPartyLoginManager::OnLoginContinue(LoginChannelType channel) {
  const std::optional<SignedInPerson> person = SignInChannel::Current().Person(channel);
  if (m_isBusy) co_return SignInEnd::Busy;
  if (!person) co_return SignInEnd::NotSignedIn;
  const Taken taken(m_isBusy);
  const Attempt attempt{channel, LoginClickPage::MapPage, *person};
  co_return co_await Finish(attempt);
}

// ---------------------------------------------------------------- who is signed in

void ThirdPartyLoginManager::Start() { LinkedAccountsData::Instance().InitializeAndMigrateOldData(); }

bool ThirdPartyLoginManager::IsChannelLoggedIn(LoginChannelType channel) const {
  return SignInChannel::Current().Person(channel) && LinkedAccountsData::Instance().IsChannelLinked(channel);
}

std::vector<LoginChannelType> ThirdPartyLoginManager::GetAllLoggedInChannels() const {
  std::vector<LoginChannelType> channels;
  for (LoginChannelType each : {LoginChannelType::facebook, LoginChannelType::apple,
                                LoginChannelType::google_play_games, LoginChannelType::google}) {
    if (SignInChannel::Current().Person(each)) channels.push_back(each);
  }
  return channels;
}

void ThirdPartyLoginManager::OnLogOut(LoginChannelType channel) {
  SignInChannel::Current().SignOut(channel);
  LinkedAccountsData::Instance().RemoveChannel(channel);
  app::EventDispatcher::Notify(event::OnUpdateChannelLoginState);
}

void ThirdPartyLoginManager::OnLogOutAllChannels() {
  for (LoginChannelType each : GetAllLoggedInChannels()) OnLogOut(each);
}

}  // namespace account
