/*
 * Gets the phone a session at the account back end and starts the cloud sync that fits the answer.
 * A known advertising id or a returning network leads to OnCheckLoginState, which starts
 * OnDeviceLoginDb if no session is stored. LoginAgainAsync then picks the identity to sign in
 * with, and ExecuteLoginRequestAsync sends it and parses the answer. On success the session is
 * stored before the sync begins; a failure is reported and passed on to the sync. m_deviceLogining
 * keeps a second device login from running beside the first.
 */
#include "account/QNLoginManager.h"

#include <algorithm>

#include "account/ChannelLogin.h"
#include "account/LinkedAccountsData.h"
#include "account/returning/UserProgressRestoreManager.h"
#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/device/Platform.h"
#include "core/utils/Texts.h"
#include "engine/base/Json.h"
#include "net/cloud/QNDataSyncManager.h"

namespace account {

using app::Platform;
using net::ObtainDbDataType;
using net::QNDataSyncManager;
using player::User;
using player::UserTag;

namespace {

// Other back ends wrap it.
std::string ReadEmail(const engine::Json& email) {
  // The first of these names that is present wins, in this order; if none is, the value itself is
  // read as the text.
  for (const char* name : {"email_address", "address", "email", "value"}) {
    if (const engine::Json* text = email.Find(name)) return text->AsString();
  }
  return email.AsString();
}

}  // namespace

ServerUserData ServerUserData::Parse(const std::string& text) {
  const engine::Json json = engine::Json::Parse(text, "account answer");
  const engine::Json& user = json["user"];
  ServerUserData data{.uid = user["uid"].AsString(),
                      .name = user["name"].AsString(),
                      .email = ReadEmail(user["email"]),
                      .cuid = user["cuid"].AsString(),
                      .session = {user["session"]["session_token"].AsString()},
                      .is_new_user = user["is_new_user"].AsBool()};
  for (const engine::Json& each : user["social_accounts"].Items()) {
    data.social_accounts.push_back({each["platform"].AsString(), each["access_token"].AsString(),
                                    each["id"].AsString(), each["expiration_date"].AsInt()});
  }
  // An answer that names no player is thrown as a JsonError too, so callers handle it together
  // with unreadable text.
  if (data.uid.empty()) throw engine::JsonError("account answer", json.Line(), "it names no player");
  return data;
}

// "1" is what stands there before the first session.
bool QNLoginManager::IsLoggedInDb() {
  const std::string& token = User::Instance().Token;
  return !token.empty() && token != "1";
}

QNLoginManager::QNLoginManager() {
  core::EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                                     engine::On<&QNLoginManager::OnConnectivityChange>(this));
}

void QNLoginManager::OnConnectivityChange(bool isConnect) {
  // The check is repeated with whatever id is known now; if it is still empty, OnADIDRequested
  // stops at once.
  if (isConnect) OnADIDRequested(Platform::Instance().ADID());
}

void QNLoginManager::OnADIDRequested(const std::string& adid) {
  // A login during a pull would replace the session and start another sync in the middle of it.
  if (adid.empty() || m_deviceLogining || QNDataSyncManager::Instance().IsPullingData()) return;
  OnCheckLoginState();
}

void QNLoginManager::OnCheckLoginState() {
  if (!net::QNRequestHelper::HasServer()) return;
  if (!IsLoggedInDb()) OnDeviceLoginDb().Start();
}

engine::Task<> QNLoginManager::OnDeviceLoginDb() {
  if (m_deviceLogining) {
    // A second caller waits for the first login but learns nothing of its outcome. It has to look
    // at the session itself, or let its next request fail.
    co_await engine::Until([this] { return !m_deviceLogining; });
    co_return;
  }
  m_deviceLogining = true;
  const auto result = co_await LoginAgainAsync();
  // Cleared before the outcome is handled, so that nothing called from the handlers takes this
  // login for one still running.
  m_deviceLogining = false;
  if (result.Success) {
    HandleLoginSuccess(result.Data);
  } else {
    HandleLoginFailed(result.ErrorMessage);
    QNDataSyncManager::Instance().OnNoAnswer();
  }
}

// As the one who plays. That may be somebody whom the phone knows only by his accounts elsewhere: its own id leads to
// another player then.
engine::Task<LoginFlowResult<LoginResponseUserData>> QNLoginManager::LoginAgainAsync() {
  bool isKnownElsewhere = false;
  for (const ChannelAccountInfo& account : LinkedAccountsData::Instance().accounts) {
    // Accounts bound to the phone are skipped because the phone's own id leads to the same player.
    // Example: the phone's id belongs to A, and he switched to B by facebook. That entry is
    // unbound and has B as qn_uid, so B has to come back by facebook.
    if (account.is_bound_to_device || account.qn_uid != User::Instance().QNServer_UserID.Get()) continue;
    const auto channel = LoginChannelType(account.channel_type.Get());
    const auto person = PersonAt(channel);
    // The service must still have the same person signed in; another one's login would bring
    // another player's session.
    if (person && person->uid == account.uid.Get())
      co_return co_await ExecuteLoginRequestAsync(co_await GetChannelLoginQuenmarkBodyData(channel, *person));
    isKnownElsewhere = true;
  }
  // Signing in by the phone's id here would quietly put its own player in place of the one who
  // plays, so the login fails instead.
  if (isKnownElsewhere)
    co_return LoginFlowResult<LoginResponseUserData>::Failed("signed out at the services");
  co_return co_await LoginWithDeviceAsync();
}

engine::Task<LoginFlowResult<LoginResponseUserData>> QNLoginManager::LoginWithDeviceAsync(
    std::string customDeviceId) {
  using Result = LoginFlowResult<LoginResponseUserData>;
  const Platform& platform = Platform::Instance();
  if (!platform.NetworkState() || platform.ADID().empty()) {
    co_return Result::Failed("Network unavailable or ADID empty");
  }
  const std::string own = UserProgressRestoreManager::Instance().GetTempDeviceId();
  // A given id comes first, then the one UserProgressRestoreManager holds, and the platform's
  // DeviceId when both are empty.
  const std::string id = !customDeviceId.empty() ? customDeviceId : !own.empty() ? own : platform.DeviceId;
  const engine::Json body = engine::Json::Object{
      {"device", engine::Json::Object{{"id", id}}}, {"cuid", platform.ADID()}, {"login_device_id", id}};
  Result result = co_await ExecuteLoginRequestAsync(body.Dump(2));
  // Noted on success alone, so after a failure it still names the last id that worked.
  if (result.Success) CurrentLoginDeviceId = id;
  co_return result;
}

engine::Task<LoginFlowResult<LoginResponseUserData>> QNLoginManager::ExecuteLoginRequestAsync(
    std::string bodyData, AccountServer server) {
  using Result = LoginFlowResult<LoginResponseUserData>;
  if (bodyData.empty()) co_return Result::Failed("Body data is empty");
  net::QNRequestHelper& requests = net::QNRequestHelper::Instance();
  const auto send = server == AccountServer::Own ? &net::QNRequestHelper::DoRequestLoginToServer
                                                 : &net::QNRequestHelper::DoRequestLoginToOtherPlatformServer;
  const net::ServerAnswer answer =
      co_await (requests.*send)(net::RequestDbMethod::Login, std::move(bodyData), {});
  if (!answer.IsDone()) co_return Result::Failed(answer.text);
  try {
    Result result{.Success = true, .Data = {ServerUserData::Parse(answer.text)}};
    // Later requests need the session, so an answer without one fails even though it could be
    // parsed.
    if (result.Data.user.session.session_token.empty()) co_return Result::Failed("Parse error: no session");
    co_return result;
  } catch (const engine::JsonError& e) {
    co_return Result::Failed(std::string("Parse error: ") + e.what());
  }
}

void QNLoginManager::SetUserInfo(const LoginResponseUserData& userData) {
  User::Instance().SetUserInfo(userData.user.session.session_token, userData.user.uid);
  core::EventDispatcher::Notify(event::OnGetQNServerToken);
}

void QNLoginManager::HandleLoginSuccess(const LoginResponseUserData& userData) {
  User& user = User::Instance();
  const bool isNew = userData.user.is_new_user;
  // Compared before SetUserInfo below overwrites the stored id; afterwards the two would be equal
  // for everybody.
  const bool isSame = userData.user.uid == user.QNServer_UserID.Get();  // only the session had ended
  // Whether he goes on with what the cloud has may still be open.
  user.IsReloadUser = !isNew && (!isSame || user.IsReloadUser);
  analytics::Report("loading_request_qn",
                    {{"result", isNew ? "firstlevel" : "step2"}, {"reason", "success"}});
  SetUserInfo(userData);
  analytics::Report("Login_Connect_Success", {{"login_device", isNew ? "FirstLogin" : "Relogin"}});
  // The tag is settled here once, while it is still unknown. With InstallUser at 0, a new player
  // becomes newUser and a known one reinstallUser; with any other value they become
  // upgradeResetUser and upgradeUser.
  if (user.Tag == int(UserTag::unknownUser)) {
    const bool isUpgrade = user.InstallUser != 0;
    UpdateUserTag(isNew       ? isUpgrade ? UserTag::upgradeResetUser : UserTag::newUser
                  : isUpgrade ? UserTag::upgradeUser
                              : UserTag::reinstallUser);
  }
  // The same player whose reload is still open gets Reinstall again, not RestartApp, so a session
  // that ended halfway doesn't cut the reload short.
  QNDataSyncManager::Instance().OnStartSyncData(isNew               ? ObtainDbDataType::NewDeviceLogin
                                                : user.IsReloadUser ? ObtainDbDataType::Reinstall
                                                                    : ObtainDbDataType::RestartApp);
}

void QNLoginManager::UpdateUserTag(UserTag tag) {
  // An unchanged tag returns early, so the test value is reported on changes only.
  if (User::Instance().Tag == int(tag)) return;
  User::Instance().Tag = int(tag);
  analytics::ReportToTests("is_reinstall_user", tag == UserTag::newUser         ? 20
                                                : tag == UserTag::reinstallUser ? 10
                                                                                : 0);
}

void QNLoginManager::HandleLoginFailed(const std::string& errorMsg) {
  const std::string message = core::Utils::Lower(errorMsg);
  const int tag = User::Instance().Tag;
  // A failed login has no is_new_user to go by, so the tag stands in for it.
  const bool isFirst = tag == int(UserTag::newUser) || tag == int(UserTag::unknownUser);
  // Being offline outranks the text: a message with "timeout" counts as fail_nonetwork if there is
  // no network now. The text was lowered first, so "Timeout" is found as well.
  analytics::Report("loading_request_qn",
                    {{"result", isFirst ? "firstlevel" : "step2"},
                     {"reason", !Platform::Instance().NetworkState()           ? "fail_nonetwork"
                                : message.find("timeout") != std::string::npos ? "fail_overtime"
                                                                               : "fail_error"}});
  if (tag == int(UserTag::reinstallUser)) analytics::Report("Reinstall_Update_Failed");
}

}  // namespace account
