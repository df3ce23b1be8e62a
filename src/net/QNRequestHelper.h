#pragma once
// Requests to the account back end, where players and their cloud records are, and to the game server's services.
//
//   ServerAnswer answer = co_await QNRequestHelper::Instance().DoRequestDataToServer(RequestDbMethod::GetStorage, {}, key);
//   if (answer.ok) ...
//
// None fails by an exception, waits for ever or is sent twice by itself.
#include <functional>
#include <optional>
#include <string>

#include "core/SingletonBase.h"
#include "engine/base/Json.h"
#include "engine/loop/Task.h"

namespace net {

enum class RequestDbMethod {
  Login = 0,
  MatchUser = 1,
  GetDbUserInfo = 2,
  LinkToDb = 3,
  GetAllStorage = 4,
  GetStorage = 5,
  CreateStorage = 6,
  UpdateStorage = 7,
  DeleteStorage = 8,
  DeleteAllStorages = 9,
  CreateStorageInBulk = 10,
  UpdateStorageInBulk = 11,
  UnlinkAcount = 12,
  DeleteAccount = 13,
  UpdateDeviceId = 14,
  InfiniteGetLevelTime = 16,
  InfiniteEnter = 17,
  InfiniteGetUserStatus = 18,
  InfiniteLevelUpgrade = 19,
  InfiniteGetGroupRank = 20,
  InfiniteGetLevels = 21,
  InfiniteSwitchRound = 22,
  PurchaseType = 23,
  GetServerTime = 24,
  GetLeaderboardFriends = 25,
  GetLeaderboardPlayers = 26,
  GetLeaderboardTeams = 27,
  GetSystemActivityConfig = 28,
  LoveRenovationConfig = 29,
  CompensationAdd = 30
};

struct ServerAnswer {
  bool ok = false;    // an answer came, whatever its status says
  std::string text;   // of the answer, or why there is none
  int httpCode = -1;  // -1: nothing was sent
  bool IsDone() const { return ok && httpCode >= 200 && httpCode < 300; }
  bool Says(std::string_view reason) const { return text.find(reason) != std::string::npos; }
};

struct DataRequest {
  RequestDbMethod method;
  std::string body, key;
};

struct GameAnswer {
  // By another phone, or by somebody else: it depends on whom was asked about. Also said over the connection that stays.
  static constexpr int kAccountDeleted = 20007;
  bool ok = false;
  engine::Json data;  // null when it failed
  int httpCode = -1;
  int64_t code = -1;  // the server's own word: 0 when all is well
};

// Where another platform keeps the player.
struct ServerConfig {
  std::string AppId, KeyId, KeySecret, ServerUrl;
};

class QNRequestHelper : public core::SingletonBase<QNRequestHelper> {
 public:
  // --- the account back end. `key` is that of a storage record ---
  engine::Task<ServerAnswer> DoRequestLoginToServer(RequestDbMethod method, std::string body,
                                                    engine::CancelToken owner = {});
  engine::Task<ServerAnswer> DoRequestDataToServer(RequestDbMethod method, std::string body = {},
                                                   std::string key = {}, engine::CancelToken owner = {});
  // Several in turn: `next` says what follows an answer, on another thread, and nothing to end. So they go on where the
  // game has no frames, in the background. What is begun later waits until all of them are over. The last answer.
  engine::Task<ServerAnswer> DoRequestsInTurn(
      DataRequest first, std::function<std::optional<DataRequest>(const ServerAnswer&)> next,
      engine::CancelToken owner = {});
  // In the name of another session than the player's.
  engine::Task<ServerAnswer> DoRequestDataToServerWithCustomToken(RequestDbMethod method, std::string body,
                                                                  std::string token, std::string key = {},
                                                                  engine::CancelToken owner = {});
  engine::Task<ServerAnswer> DoRequestDataToServerWithCustomUrl(std::string path, std::string verb,
                                                                std::string body = {}, std::string token = {},
                                                                bool requiresAuth = true,
                                                                engine::CancelToken owner = {});
  engine::Task<ServerAnswer> DoRequestLoginToOtherPlatformServer(RequestDbMethod method, std::string body,
                                                                 engine::CancelToken owner = {});
  engine::Task<ServerAnswer> DoRequestDataToOtherPlatformServer(RequestDbMethod method, std::string body,
                                                                std::string token, std::string key = {},
                                                                engine::CancelToken owner = {});

  // --- the game server ---
  engine::Task<GameAnswer> DoRequestDataToGameServer(RequestDbMethod method, std::string body,
                                                     engine::CancelToken owner = {});

  static inline float Timeout = 10;  // seconds. Tests are in a hurry
  static bool HasServer();           // this game has one
  static engine::Json ClientIDs();   // who and where the player is, for questions about purchases

 private:
  friend class core::SingletonBase<QNRequestHelper>;
  QNRequestHelper() = default;
};

}  // namespace net
