/*
 * Sends signed HTTP requests to the account server, of this platform or the other one, and to the
 * game server. A method is looked up in a route table, Request builds and signs the message, and
 * Send turns the response into a ServerAnswer. Send also notices that the player's session has
 * ended and starts OnSessionEnded, which asks the game server before the account is given up. What
 * can't go out for want of network, sign-in, token or route is answered at once, with a reason in
 * text or, for the game server, with an empty GameAnswer.
 */
#include "net/QNRequestHelper.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "account/QNLoginManager.h"
#include "app/device/Platform.h"
#include "config/GlobalConfig.h"
#include "core/Encoding.h"
#include "core/http/HttpClient.h"
#include "core/time/DateTime.h"
#include "net/GameServer.h"
#include "player/User.h"

namespace net {

using account::QNLoginManager;
using config::GlobalConfig;
using player::User;
using Method = RequestDbMethod;

namespace {

constexpr const char* kSession = "X-Quenmark-Session-Token";

// The key is simply appended: GetStorage with the key "coins" asks for
// "/qn/user/me/storage/coins". For a path without the final "/" the key has to be empty.
struct Route {
  Method method;
  const char *verb, *path;  // a path that ends with "/" goes on with the record's key
};

constexpr Route kAccountRoutes[] = {
    {Method::Login, "POST", "/qn/user/login"},
    {Method::MatchUser, "POST", "/qn_gold/match_users"},
    {Method::GetDbUserInfo, "GET", "/qn/user/me"},
    {Method::LinkToDb, "POST", "/qn/user/me/socialaccount"},
    {Method::GetAllStorage, "GET", "/qn/user/me/storage?page=1&per_page=30"},
    {Method::GetStorage, "GET", "/qn/user/me/storage/"},
    {Method::CreateStorage, "POST", "/qn/user/me/storage"},
    {Method::UpdateStorage, "PUT", "/qn/user/me/storage/"},
    {Method::DeleteStorage, "DELETE", "/qn/user/me/storage/"},
    {Method::DeleteAllStorages, "DELETE", "/qn/user/me/storage"},
    {Method::CreateStorageInBulk, "POST", "/qn/user/me/text_storage/bulk"},
    {Method::UpdateStorageInBulk, "PUT", "/qn/user/me/text_storage/bulk"},
    {Method::DeleteAccount, "POST", "/qn/user/me/deactivate"},
    {Method::UpdateDeviceId, "POST", "/qn/user/me/session/ids"},
    {Method::PurchaseType, "POST", "/as/purchase_info"},
};

// Kept apart because these go to GAME_SERVER_URL. InfiniteGetUserStatus and InfiniteGetGroupRank
// share a path, so only the body tells them apart; the method itself isn't sent.
constexpr Route kGameRoutes[] = {
    {Method::InfiniteGetLevelTime, "POST", "/game/system_open/config"},
    {Method::InfiniteEnter, "POST", "/game/infinite_level/entry/v2"},
    {Method::InfiniteGetUserStatus, "POST", "/game/infinite_level/query/v2"},
    {Method::InfiniteLevelUpgrade, "POST", "/game/infinite_level/update/v2"},
    {Method::InfiniteGetGroupRank, "POST", "/game/infinite_level/query/v2"},
    {Method::InfiniteGetLevels, "POST", "/game/infinite_level/levels"},
    {Method::GetServerTime, "POST", "/game/login/current_time"},
    {Method::GetLeaderboardFriends, "POST", "/game/rank/friend"},
    {Method::GetLeaderboardPlayers, "POST", "/game/rank/user"},
    {Method::GetLeaderboardTeams, "POST", "/game/rank/clan"},
    {Method::GetSystemActivityConfig, "POST", "/game/system_open/config"},
    {Method::CompensationAdd, "POST", "/api/compensation/add"},
};

// Takes tables of any length. The pointer leads into a constant table and stays valid; null means
// that the method belongs to the other table or to none.
template <size_t N>
const Route* Find(const Route (&routes)[N], Method method) {
  for (const Route& route : routes) {
    if (route.method == method) return &route;
  }
  return nullptr;
}

ServerConfig Here() {
  const GlobalConfig& config = GlobalConfig::Instance();
  return {config.QN_APP_ID, config.QN_KEY_ID, config.QN_KEY_SECRET, config.QN_DOMAIN};
}
ServerConfig OtherPlatform() {
  const GlobalConfig& config = GlobalConfig::Instance();
  return {config.QN_APP_ID_Other_Platform, config.QN_KEY_ID_Other_Platform,
          config.QN_KEY_SECRET_Other_Platform, config.QN_DOMAIN_Other_Platform};
}

bool IsOnline() { return app::Platform::Instance().NetworkState(); }

// "unknown" is what remains when the player is signed in and online, as for a method without a
// route.
const char* WhyNot() {
  if (!QNLoginManager::IsLoggedInDb()) return "not logged in db";
  return IsOnline() ? "unknown" : "is not network state";
}

// The key's proof that the game has sent this now.
std::string Sign(const ServerConfig& server, const std::string& body) {
  // With ticks of 100 nanoseconds, 10'000 of them make this Unix time in milliseconds.
  const std::string time =
      std::to_string((core::DateTime::UtcNow() - core::DateTime::UnixEpoch()).ticks / 10'000);
  // The body must be signed byte for byte as it is sent. The time is sent along in the header,
  // since the server needs it to build the same text.
  const std::string signedText = server.AppId + time + body;
  unsigned char mac[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  // SHA-256 gives 32 bytes, so the header starts with 64 hex digits, followed by the time and the
  // key's id.
  HMAC(EVP_sha256(), server.KeySecret.data(), int(server.KeySecret.size()),
       reinterpret_cast<const unsigned char*>(signedText.data()), signedText.size(), mac, &size);
  return core::HexEncode({reinterpret_cast<const char*>(mac), size}) + "," + time + "," + server.KeyId;
}

core::HttpRequest Request(const ServerConfig& server, const std::string& address, const char* verb,
                          std::string body, const std::string& token) {
  // The order matters: members are initialized from top to bottom, so Sign reads the body before
  // it is moved into the request.
  core::HttpRequest request{
      .url = address,
      .method = verb,
      .headers = {{"Content-Type", "application/json"},
                  {"Accept", "application/vnd.quenmark.v1+json"},
                  {"X-Quenmark-Sign", Sign(server, body)}},
      .body = std::move(body),
      .timeout = QNRequestHelper::Timeout,
      .followsRedirections = false};  // what is signed, and the session, are for this server alone
  // A login has no session yet and goes without this header.
  if (!token.empty()) request.headers.emplace_back(kSession, token);
  return request;
}

ServerAnswer AnswerOf(core::HttpResponse response) {
  // Here ok only says that the client reported no error; the status goes along for the caller to
  // judge. On an error the text holds the reason instead of the body.
  ServerAnswer answer{response.error.empty(), std::move(response.body), response.status};
  if (!answer.ok) answer.text = response.isTimeout ? "timeout" : response.error;
  return answer;
}

// Perhaps because the player has deleted his account on another phone: a new one must not get all that back. The game
// server knows, and as long as it is silent nobody signs in again.
engine::Task<> OnSessionEnded(std::string token) {
  static std::string s_asked;  // several requests learn of it together
  // If three requests fail with the same token, the first stores it and asks; the other two get it
  // back from the exchange and stop here.
  if (std::exchange(s_asked, token) == token) co_return;
  const GameAnswer answer =
      co_await QNRequestHelper::Instance().DoRequestDataToGameServer(Method::GetServerTime, "{}");
  // Cleared once the answer is there, so that a later failure can ask again if the game server was
  // silent this time.
  s_asked.clear();
  User& user = User::Instance();
  // The player may have signed in anew during the wait.
  if (token != user.Token.Get()) co_return;  // it isn't his any more
  if (answer.code == GameAnswer::kAccountDeleted) user.IsDeleteAccount = true;
  // A status from 200 to 499 counts as a word from the game server, while 503 counts as silence.
  // With silence the account stays as it is, unless the game has no game server whose word could
  // be waited for.
  const bool isKnown = answer.httpCode >= 200 && answer.httpCode < 500;
  if (user.IsDeleteAccount || (!isKnown && GameServer::IsThere())) co_return;
  user.DeleteAccount(true, "account.invalid_session");
}

engine::Task<ServerAnswer> Send(core::HttpRequest request, std::string token, engine::CancelToken owner) {
  const ServerAnswer answer = AnswerOf(co_await core::HttpClient::Send(std::move(request), owner));
  const bool isEnded = answer.Says("account.invalid_session");
  // A late word about a session that has been replaced meanwhile concerns nobody.
  if (isEnded && !answer.IsDone() && !token.empty() && token == User::Instance().Token.Get()) {
    // Started, not awaited: the caller gets his answer without waiting for the game server.
    OnSessionEnded(token).Start();
  }
  co_return answer;
}

// All is taken by value, because the coroutine keeps its arguments beyond the call:
// DoRequestLoginToServer just returns the task, and its own parameters are gone by then.
engine::Task<ServerAnswer> SendTo(ServerConfig server, Method method, std::string body, std::string token,
                                  std::string key, engine::CancelToken owner) {
  const Route* route = Find(kAccountRoutes, method);
  if (!IsOnline() || !route) co_return ServerAnswer{.text = WhyNot()};
  // Request copies the token into a header, so it can still be moved into Send, which compares it
  // with the player's current one.
  auto request = Request(server, server.ServerUrl + route->path + key, route->verb, std::move(body), token);
  co_return co_await Send(std::move(request), std::move(token), owner);
}

}  // namespace

bool QNRequestHelper::HasServer() { return !GlobalConfig::Instance().QN_DOMAIN.Get().empty(); }

engine::Task<ServerAnswer> QNRequestHelper::DoRequestLoginToServer(Method method, std::string body,
                                                                   engine::CancelToken owner) {
  // No sign-in is asked for, and the empty token also keeps a failed login from starting
  // OnSessionEnded.
  return SendTo(Here(), method, std::move(body), {}, {}, owner);
}

engine::Task<ServerAnswer> QNRequestHelper::DoRequestDataToServer(Method method, std::string body,
                                                                  std::string key,
                                                                  engine::CancelToken owner) {
  // SendTo checks only network and route, so the sign-in has to be checked here.
  if (!QNLoginManager::IsLoggedInDb()) co_return ServerAnswer{.text = WhyNot()};
  co_return co_await SendTo(Here(), method, std::move(body), User::Instance().Token, std::move(key), owner);
}

engine::Task<ServerAnswer> QNRequestHelper::DoRequestsInTurn(
    DataRequest first, std::function<std::optional<DataRequest>(const ServerAnswer&)> next,
    engine::CancelToken owner) {
  if (!IsOnline() || !QNLoginManager::IsLoggedInDb()) co_return ServerAnswer{.text = WhyNot()};
  // Server and token are read once for the whole row. Should another player sign in meanwhile, the
  // later requests still go out under the session that began it.
  const std::string token = User::Instance().Token;
  const auto make = [server = Here(), token](DataRequest asked) {
    const Route& route = *Find(kAccountRoutes, asked.method);
    return Request(server, server.ServerUrl + route.path + asked.key, route.verb, std::move(asked.body),
                   token);
  };
  core::HttpRequest request = make(std::move(first));
  request.line = "in turn";
  // Each answer goes to the caller's next, which names the following request or ends the row with
  // nullopt. AnswerOf gets a copy, so the response itself stays untouched.
  request.next = [make, next](const core::HttpResponse& response) -> std::optional<core::HttpRequest> {
    std::optional<DataRequest> following = next(AnswerOf(response));
    if (!following) return std::nullopt;
    return make(std::move(*following));
  };
  co_return co_await Send(std::move(request), token, owner);
}

engine::Task<ServerAnswer> QNRequestHelper::DoRequestDataToServerWithCustomToken(
    Method method, std::string body, std::string token, std::string key, engine::CancelToken owner) {
  // The token stands for itself, so no sign-in is needed. If its session has ended, OnSessionEnded
  // starts only when it is also the player's current token.
  if (token.empty()) co_return ServerAnswer{.text = "Custom token is null or empty"};
  co_return co_await SendTo(Here(), method, std::move(body), std::move(token), std::move(key), owner);
}

engine::Task<ServerAnswer> QNRequestHelper::DoRequestDataToServerWithCustomUrl(
    std::string path, std::string verb, std::string body, std::string token, bool requiresAuth,
    engine::CancelToken owner) {
  const bool isSignedIn = QNLoginManager::IsLoggedInDb();
  // With requiresAuth, either a sign-in or a given token is enough.
  if (!IsOnline() || (requiresAuth && !isSignedIn && token.empty())) co_return ServerAnswer{.text = WhyNot()};
  // A given token goes before the player's own. Without either, and without requiresAuth, the
  // request goes out with no session header.
  if (token.empty() && isSignedIn) token = User::Instance().Token;
  const ServerConfig server = Here();
  auto request = Request(server, server.ServerUrl + path, verb.c_str(), std::move(body), token);
  co_return co_await Send(std::move(request), std::move(token), owner);
}

engine::Task<ServerAnswer> QNRequestHelper::DoRequestLoginToOtherPlatformServer(Method method,
                                                                                std::string body,
                                                                                engine::CancelToken owner) {
  // Signed with the other platform's key and sent to its domain; network and route are checked as
  // for this one.
  return SendTo(OtherPlatform(), method, std::move(body), {}, {}, owner);
}

engine::Task<ServerAnswer> QNRequestHelper::DoRequestDataToOtherPlatformServer(
    Method method, std::string body, std::string token, std::string key, engine::CancelToken owner) {
  if (token.empty()) co_return ServerAnswer{.text = "Other platform token is empty"};
  co_return co_await SendTo(OtherPlatform(), method, std::move(body), std::move(token), std::move(key),
                            owner);
}

engine::Task<GameAnswer> QNRequestHelper::DoRequestDataToGameServer(Method method, std::string body,
                                                                    engine::CancelToken owner) {
  const Route* route = Find(kGameRoutes, method);
  const std::string& address = GlobalConfig::Instance().GAME_SERVER_URL;
  if (!route || address.empty() || !IsOnline() || !QNLoginManager::IsLoggedInDb()) co_return GameAnswer();
  auto request = Request(Here(), address + route->path, route->verb, std::move(body), User::Instance().Token);
  // Goes to the client directly and not through Send, so an ended session can't start
  // OnSessionEnded from here, which itself waits for this method.
  const core::HttpResponse response = co_await core::HttpClient::Send(std::move(request), owner);
  // The status is kept even when nothing else can be read; OnSessionEnded tells silence from an
  // answer by it.
  GameAnswer answer{.httpCode = response.status};
  if (!response.error.empty() || response.status != 200) co_return answer;
  try {
    const engine::Json json = engine::Json::Parse(response.body, route->path);
    const engine::Json* data = json.Find("data");
    // The code is kept for a refusal too, which is how kAccountDeleted reaches OnSessionEnded. For
    // ok it takes both code 0 and "data": {"code": 0} alone isn't enough.
    answer.code = json["code"].AsInt(-1);
    if (answer.code == 0 && data) answer.ok = true, answer.data = *data;
  } catch (const engine::JsonError&) {}
  co_return answer;
}

// Put together anew at each call, so an id that becomes known later is in the next one.
engine::Json QNRequestHelper::ClientIDs() {
  app::Platform& platform = app::Platform::Instance();
  User& user = User::Instance();
  return engine::Json::Object{{"cuid", platform.ADID()},
                              {"device_os", platform.OperatingSystem},
                              {"gaid", platform.GAID()},
                              {"uuid", user.UserUUID()},
                              {"appsflyer_id", user.AppsflyerId.Get()},
                              {"app_version", platform.VersionName},
                              {"app_instance_id", user.AppInstanceId.Get()}};
}

}  // namespace net
