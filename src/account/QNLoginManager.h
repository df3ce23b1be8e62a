#pragma once
// Who the player is to the account back end. Each phone signs in once, by its own id, and keeps the session that it
// gets; what the cloud has of the player follows (net/cloud/QNDataSyncManager.h). Nothing happens in a build that knows
// no server.
#include <string>
#include <vector>

#include "account/AccountComparison.h"
#include "account/LoginFlowResult.h"
#include "core/SingletonBase.h"
#include "engine/base/Fields.h"
#include "engine/loop/Task.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"

namespace account {

namespace event {
inline constexpr core::Event<> OnGetQNServerToken{
    "OnGetQNServerToken"};  // signed in: there is another session; nobody listens
}  // namespace event

// An account elsewhere that belongs to the player's.
struct ChannelAccountData {
  std::string platform, access_token, id;
  int64_t expiration_date = 0;
  FIELDS(platform, access_token, id, expiration_date)
};

struct SessionToken {
  std::string session_token;
  FIELDS(session_token)
};

struct ServerUserData {
  std::string uid, name, email, cuid;
  SessionToken session;
  std::vector<ChannelAccountData> social_accounts;
  bool is_new_user = false;
  static ServerUserData Parse(const std::string& text);  // throws JsonError
};

struct LoginResponseUserData {
  ServerUserData user;
};

// What the server says to linking an account elsewhere to the player's.
struct BindAccountResponse {
  bool Success = false;
  std::string ErrorType, ErrorMessage;
  bool NeedUserDecision() const;  // it is another player's
};

enum class AccountServer { Own, OtherPlatform };  // each kind of phone has one

class QNLoginManager : public core::SingletonBase<QNLoginManager> {
 public:
  static bool IsLoggedInDb();  // the phone has a session

  void OnADIDRequested(const std::string& adid);  // the advertising id is known: signs in, if need be
  void OnConnectivityChange(bool isConnect);
  void OnCheckLoginState();
  engine::Task<> OnDeviceLoginDb();  // the phone gets a session; ends with the one that is on its way
  void OnAppQuit() { m_deviceLogining = false; }

  // Asks only: whoever takes the account calls SetUserInfo. By the phone's own id unless another is given.
  engine::Task<LoginFlowResult<LoginResponseUserData>> LoginWithDeviceAsync(std::string customDeviceId = {});
  engine::Task<LoginFlowResult<LoginResponseUserData>> ExecuteLoginRequestAsync(
      std::string bodyData, AccountServer server = AccountServer::Own);
  void SetUserInfo(const LoginResponseUserData& userData);
  static void UpdateUserTag(player::UserTag tag);

  // --- accounts elsewhere, and other players: QNLoginManager_Accounts.cpp ---
  engine::Task<LoginFlowResult<ServerUserData>> GetUserInfoAsync();  // of this phone's player
  engine::Task<BindAccountResponse> BindThirdPartyAccountToQNAsync(std::string linkInfo);
  // From this phone's player, or from the one of that session.
  engine::Task<net::ServerAnswer> UnlinkAccountAsync(std::string platform, std::string uid,
                                                     std::string token = {});
  static AccountBasicInfo GetCurrentAccountBasicInfo();
  // How far somebody else is. Fails when the server doesn't say: nobody shall choose by a guess.
  engine::Task<LoginFlowResult<AccountBasicInfo>> QueryAccountDetailInfoAsync(
      LoginResponseUserData who, AccountServer server = AccountServer::Own);
  static engine::Task<net::ServerAnswer> RequestAs(std::string token, AccountServer server,
                                                   net::RequestDbMethod method, std::string body = {},
                                                   std::string key = {});

  // --- the game doesn't call these yet ---
  std::string CurrentLoginDeviceId;  // by which it signed in last, in this run

 private:
  friend class core::SingletonBase<QNLoginManager>;
  QNLoginManager();
  engine::Task<LoginFlowResult<LoginResponseUserData>> LoginAgainAsync();
  void HandleLoginSuccess(const LoginResponseUserData& userData);
  static void HandleLoginFailed(const std::string& errorMsg);

  bool m_deviceLogining = false;
};

}  // namespace account
