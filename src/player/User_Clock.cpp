// The player's own clock, and what is worked out from the purchases of the last days when it is confirmed.
#include <algorithm>
#include <utility>

#include "config/RemoteConfig.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Screen.h"
#include "db/InPassing.h"
#include "engine/loop/Time.h"
#include "net/GameServer.h"
#include "net/ServerTime.h"
#include "player/StartDays.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "records/RemoteConfig.pb.h"
#include "rewards/BackpackManager.h"
#include "shop/Shop.h"

namespace player {

using core::DateTime;
using shop::Shop;

void User::NoteClock(const DateTime& device) {
  LastUpdateAppTimeDate = device;
  m_clockNotedAt = engine::Time::Real();
}

void User::FixedUpdateAppTime() {
  m_appTimeClock += core::Utils::GetFixedUnscaledDeltaTime();
  if (m_appTimeClock < 1) return;
  const double passed = std::exchange(m_appTimeClock, 0);
  const db::InPassing itTicks;
  AppTime = AppTime.Get().AddSeconds(passed);
  NoteClock(AppTimeIsValid ? DateTime::UtcNow() : LastUpdateAppTimeDate.Get().AddSeconds(passed));
}

// By the device's clock, and until the game's own has caught up: that may wait for the server, in vain.
static double SecondsAway(const User& user) {
  return std::max(0.0, (DateTime::UtcNow() - user.LastUpdateAppTimeDate.Get()).TotalSeconds());
}

// The game's clock goes back to the device's only then: three different days have gone by a date long before it.
static bool WasFarAhead(const User& user) {
  constexpr int kDays = 7;
  const std::vector<DateTime> days = StartDays::LastThree();
  return !days.empty() && days.back().AddDays(kDays) < user.AppTime.Get();
}

// Turning the device's clock back doesn't turn the game back. One that is behind, since it was ahead once, still tells
// how long the player was away. So does one that is ahead of the server's, and takes nothing from what lasts for a while.
void User::GoByDevice() {
  constexpr double kBySteps = -5;  // seconds that the game's own clock may be ahead, as it goes by steps
  const DateTime now = DateTime::UtcNow();
  const bool wasSetBack = (now - LastUpdateAppTimeDate.Get()).TotalSeconds() < kBySteps;
  const double away = SecondsAway(*this);
  StartDays::Add(now);
  const bool wasAhead = WasFarAhead(*this);
  if (wasAhead)
    rewards::BackpackManager::Instance().UpdateAllUnlimitedTimeBooster((now - AppTime.Get()).TotalSeconds());
  const DateTime goesOn = AppTime.Get().AddSeconds(away);
  const bool isAhead = wasAhead || now > AppTime.Get();
  const bool isKept = !wasAhead && !wasSetBack && net::GameServer::IsThere();
  AppTime = !isAhead ? goesOn : isKept ? std::min(now, goesOn) : now;
  NoteClock(now);
}

// Where the time was known as he left, it goes on by how long he was away, whatever the device's clock says by now: what
// he begins before the server has answered runs from the true moment on.
void User::UpdateAppTime() {
  const bool hasServer = net::GameServer::IsThere();
  ClearActReportedState();
  const DateTime before = AppTime;
  AppTime = before.AddSeconds(AppTimeIsValid ? engine::Time::Real() - m_clockNotedAt : SecondsAway(*this));
  if (IsOnEnterGame) CheckNewDay();  // before another phone's records come, with their own counts of the day
  if (AppTimeIsValid) {
    NoteClock(DateTime::UtcNow());
  } else {
    AppTime = before;
    GoByDevice();
  }
  if (!hasServer) return FixAppTime(AppTime);
  AppTimeIsValid = false;
  // Also without a connection: what was asked hours ago may not be answered now.
  net::ServerTime::Request();
}

void User::FixAppTime(const DateTime& time) {
  rewards::BackpackManager::Instance().UpdateAllUnlimitedTimeBooster((time - AppTime.Get()).TotalSeconds());
  AppTime = time;
  NoteClock(DateTime::UtcNow());
  AppTimeIsValid = true;
  if (net::GameServer::IsThere()) StartDays::Forget();
  if (!FirstCmpShowAppTime.IsSet() && player::UserPrefs::GetInt("IS_REPORT_CMP_PURPOSE") == 1) {
    FirstCmpShowAppTime = time;
  }
  AppTimeDay_n = core::TimeUtils::GetDiffTotalDays(AppTime, FirstCmpShowAppTime);
  CheckUserPurchaseTypeServerDate();
  core::EventDispatcher::Notify(event::OnAppTimeUpdateSuccess);
}

void User::SetReinstallTime(const DateTime& time) {
  ReinstallTime = time;
  UpdateDay();
}

void User::SetActReportedState(int actId, bool state) { m_actReportedState[actId] = state; }

bool User::GetActReportedState(int actId) const {
  auto at = m_actReportedState.find(actId);
  return at != m_actReportedState.end() && at->second;
}

// Once in each run, then once a day, and not in the first two hours of one.
void User::CheckUserPurchaseTypeServerDate() {
  if (!m_isInitTable) return;
  if (m_getServerPurchaseType) {
    DateTime now = AppTime, last = LastRequestUserPurchaseTypeDate;
    if (now.Hour() < 2 || ((now - last).TotalHours() < 24 && last.Hour() >= 2)) return;
  }
  OnUpdateUserPurchaseType();
}

void User::OnUpdateUserPurchaseType() {
  m_getServerPurchaseType = true;
  LastRequestUserPurchaseTypeDate = AppTime;
  const shop::PurchaseHistory history = Shop::RecentPurchases();
  if (history.daysSinceLast == -1 || history.daysSinceLast > 30) {
    UserPurchaseType = IsPurchaseGood ? "purchase_before_30day" : "no_purchase";
    return;
  }
  const auto* remote = config::RemoteConfig::Instance().Data();
  if (!remote) return;
  const auto& least = remote->s2cuserpurchasedata();
  int isRecent = least.last_purchase_duration() >= history.daysSinceLast;
  int isFrequent = history.count >= least.recent_purchase_count();
  int isMuch = history.highestPrice >= least.recent_purchase_amount();
  UserPurchaseType =
      "r" + std::to_string(isRecent) + "_f" + std::to_string(isFrequent) + "_m" + std::to_string(isMuch);
}

}  // namespace player
