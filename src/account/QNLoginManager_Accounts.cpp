// What the account back end is asked about accounts at other services, and about other players.
#include <algorithm>

#include "account/QNLoginManager.h"
#include "core/http/HttpClient.h"
#include "engine/base/Guard.h"
#include "engine/base/Json.h"
#include "net/cloud/CloudRecords.h"
#include "net/QNRequestHelper.h"
#include "records/GoodsPurchase.pb.h"
#include "records/LevelConfig.pb.h"

namespace account {

using net::QNRequestHelper;
using net::RequestDbMethod;
using net::ServerAnswer;
using player::User;
using storage::UserDataType;

// These errors lead FindPlayerOf on to the other player. Any other failure, also one whose
// ErrorType stayed empty, ends the attempt there.
bool BindAccountResponse::NeedUserDecision() const {
  return !Success && (ErrorType == "account.sp_linked_another" || ErrorType == "account.sp_linked_platform" ||
                      ErrorType == "account.email_already_exists");
}

engine::Task<LoginFlowResult<ServerUserData>> QNLoginManager::GetUserInfoAsync() {
  using Result = LoginFlowResult<ServerUserData>;
  // Asks with the phone's own session, so there has to be one already; FindPlayerOf sees to that
  // before it calls this.
  const ServerAnswer answer =
      co_await QNRequestHelper::Instance().DoRequestDataToServer(RequestDbMethod::GetDbUserInfo);
  if (!answer.IsDone()) co_return Result::Failed(answer.text);
  try {
    co_return Result{.Success = true, .Data = ServerUserData::Parse(answer.text)};
  } catch (const engine::JsonError& e) {
    co_return Result::Failed(std::string("Parse error: ") + e.what());
  }
}

engine::Task<BindAccountResponse> QNLoginManager::BindThirdPartyAccountToQNAsync(std::string linkInfo) {
  if (linkInfo.empty()) co_return BindAccountResponse{.ErrorMessage = "Link info is empty"};
  const ServerAnswer answer = co_await QNRequestHelper::Instance().DoRequestDataToServer(
      RequestDbMethod::LinkToDb, std::move(linkInfo));
  // The whole answer serves as the message for now; it is replaced below if an error object can be
  // read from it.
  BindAccountResponse response{.Success = answer.IsDone(), .ErrorMessage = answer.text};
  if (response.Success) co_return response;
  if (answer.text.empty()) response.ErrorMessage = "Server response is null";
  // Words may stand before and after it.
  const size_t begin = answer.text.find('{'), end = answer.text.rfind('}');
  if (begin == std::string::npos || end == std::string::npos || end < begin) co_return response;
  try {
    // From the first opening brace to the last closing one, both included. With begin at 10 and
    // end at 50, 41 characters are taken.
    const engine::Json json = engine::Json::Parse(answer.text.substr(begin, end - begin + 1), "link answer");
    response.ErrorType = json["error"]["error_type"].AsString();
    response.ErrorMessage = json["error"]["message"].AsString();
  } catch (const engine::JsonError& e) {
    // If the text can't be parsed, ErrorType stays empty, so NeedUserDecision says no and the
    // attempt ends as a plain failure.
    response.ErrorMessage = std::string("Parse error: ") + e.what();
  }
  co_return response;
}

engine::Task<ServerAnswer> QNLoginManager::UnlinkAccountAsync(std::string platform, std::string uid,
                                                              std::string token) {
  // Both become parts of the path; an empty one would make it name something else, so nothing is
  // sent.
  if (platform.empty() || uid.empty()) co_return ServerAnswer{.text = "Invalid platform or uid"};
  // Each part is encoded by itself: a slash within a uid would otherwise split the path.
  co_return co_await QNRequestHelper::Instance().DoRequestDataToServerWithCustomUrl(
      "/qn/user/me/socialaccount/" + core::UrlEncode(platform) + "/" + core::UrlEncode(uid), "DELETE", {},
      std::move(token));
}

engine::Task<ServerAnswer> QNLoginManager::RequestAs(std::string token, AccountServer server,
                                                     RequestDbMethod method, std::string body,
                                                     std::string key) {
  QNRequestHelper& requests = QNRequestHelper::Instance();
  // This is no coroutine: it hands on the task of the chosen server. Both servers take the same
  // arguments, so a caller changes between them by the enum alone.
  return server == AccountServer::Own ? requests.DoRequestDataToServerWithCustomToken(
                                            method, std::move(body), std::move(token), std::move(key))
                                      : requests.DoRequestDataToOtherPlatformServer(
                                            method, std::move(body), std::move(token), std::move(key));
}

AccountBasicInfo QNLoginManager::GetCurrentAccountBasicInfo() {
  const User& user = User::Instance();
  // Taken from the phone without a request, so it includes what the cloud hasn't heard of yet.
  return {user.Gems, user.MaxLevel};
}

namespace {

// Throws when it can't be read. A player without one has just begun.
template <class Record>
Record ReadRecord(UserDataType type, const ServerAnswer& answer) {
  Record record;
  if (answer.Says("item_not_found")) return record;
  // The record is wrapped several times: the answer is JSON, its content_value is text that
  // ReadServerData turns into bytes, and those are parsed as a protobuf message. Each step can
  // fail, so the caller runs this under engine::Guarded.
  const engine::Json json = engine::Json::Parse(answer.text, core::NameOf(type));
  const std::string& text = json["storage"]["content_value"].AsString();
  if (!record.ParseFromString(net::CloudRecords::All().Find(type)->ReadServerData(text)))
    throw std::runtime_error("no " + core::NameOf(type));
  return record;
}

}  // namespace

engine::Task<LoginFlowResult<AccountBasicInfo>> QNLoginManager::QueryAccountDetailInfoAsync(
    LoginResponseUserData who, AccountServer server) {
  using Result = LoginFlowResult<AccountBasicInfo>;
  // A player made by this very login can have nothing stored, so the empty default is the true
  // answer and no request is needed.
  if (who.user.is_new_user) co_return Result{.Success = true};
  // The lambda refers to the coroutine's own parameters, which live until it ends; the token is
  // copied for each request.
  const auto ask = [&](UserDataType type) {
    return RequestAs(who.user.session.session_token, server, RequestDbMethod::GetStorage, {},
                     core::NameOf(type));
  };
  auto coins = ask(UserDataType::user_goldcount), level = ask(UserDataType::level_config);
  const ServerAnswer coinsAnswer = co_await coins, levelAnswer = co_await level;
  for (const ServerAnswer& answer : {coinsAnswer, levelAnswer}) {
    // Nothing stored is a valid state, any other failure is not. Without this difference a lost
    // connection would show a far player as a beginner.
    if (!answer.IsDone() && !answer.Says("item_not_found")) co_return Result::Failed(answer.text);
  }
  Result result;
  result.Success = engine::Guarded("another player's progress", [&] {
    const auto gems = ReadRecord<Game::Proto::ConfGemsData>(UserDataType::user_goldcount, coinsAnswer);
    const auto levels = ReadRecord<Game::Proto::ConfLevelConfigData>(UserDataType::level_config, levelAnswer);
    // Without a level record maxlevel is 0 and is given as level 1, while the coins stay 0. One
    // record of the two is enough for the last value to be true, which ChooseBetweenPlayers reads
    // as IsTaken.
    result.Data = {gems.goldcount(), std::max(1, levels.maxlevel()),
                   coinsAnswer.IsDone() || levelAnswer.IsDone()};
  });
  if (!result.Success) result.ErrorMessage = "Failed to parse account data";
  co_return result;
}

}  // namespace account
