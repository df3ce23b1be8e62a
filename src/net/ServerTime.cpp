/*
 * Asks the game server for its time until it gets one, and corrects the player's clock by it.
 * Request starts the asking, and Ask repeats it with growing pauses. IsAwaited goes by s_askedAt,
 * which Request sets.
 */
#include "net/ServerTime.h"

#include <algorithm>

#include "account/QNLoginManager.h"
#include "core/GameServices.h"
#include "engine/loop/Time.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"

namespace net {

using player::User;

constexpr float kPatience = 5;  // seconds
// Before the first Request nothing is awaited: even at 0 seconds the difference is 5, which isn't
// below kPatience.
static double s_askedAt = -kPatience;

static engine::Task<> Ask(engine::CancelToken asked) {
  constexpr float kFirstPause = 2, kLongestPause = 60;  // seconds
  // The pauses are 2, 4, 8, 16, 32 and from then on 60 seconds.
  for (float pause = kFirstPause;; pause = std::min(pause * 2, kLongestPause)) {
    co_await engine::Until(&account::QNLoginManager::IsLoggedInDb);
    const engine::Json body = engine::Json::Object{{"user_id", User::Instance().QNServer_UserID.Get()}};
    const GameAnswer answer = co_await QNRequestHelper::Instance().DoRequestDataToGameServer(
        RequestDbMethod::GetServerTime, body.Dump(), asked);
    if (const int64_t time = answer.data["time"].AsInt(); time > 0) {
      co_return User::Instance().FixAppTime(core::DateTime::UnixEpoch().AddSeconds(double(time)));
    }
    co_await engine::RealSeconds(pause);
  }
}

void ServerTime::Request() {
  static engine::CancelSource last;
  last.Cancel();
  // Without a network IsAwaited says no at once, though Ask is started all the same.
  s_askedAt = core::GameServices::Current().IsNetworkState() ? engine::Time::Real() : -kPatience;
  Ask(last.Token()).Start();
}

bool ServerTime::IsAwaited() {
  return !User::Instance().AppTimeIsValid && engine::Time::Real() - s_askedAt < kPatience;
}

}  // namespace net
