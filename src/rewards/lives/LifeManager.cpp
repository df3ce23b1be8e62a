#include "rewards/lives/LifeManager.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Screen.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "player/LocalClock.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "rewards/BackpackManager.h"

namespace rewards {

using player::ClockOfUnlimitedLives;
using player::User;

namespace {

constexpr char NATURAL_RECOVER[] = "natural_recovery";
constexpr char kRestoredKey[] = "s_LivesRestored";  // when the player left; lives have come back until then
constexpr char kFreeTryKey[] = "s_LastTryWasFree";
constexpr char kUnlimitedKey[] = "s_UnlimitedLivesLeft";  // their end, and the most seconds that were left

void ReportGain(int count, const char* type, const std::string& fromWay) {
  analytics::Report("Life_Gain",
                    {{"life_time", std::to_string(count)}, {"life_type", type}, {"life_from", fromWay}});
}

// The end of unlimited lives is counted from there on, by the same clock.
int SecondsOfUnlimitedLives() {
  return int((ClockOfUnlimitedLives.Now() - core::DateTime(1970, 1, 1, 8)).TotalSeconds());
}

double SecondsSinceLivesCameBack() {
  const core::DateTime left = User::Instance().DateOfExitTime;
  int64_t since = 0, until = 0;
  std::istringstream(player::UserPrefs::GetString(kRestoredKey)) >> since >> until;
  if (since != left.Ticks()) return (player::ClockOfExit.Now() - left).TotalSeconds();
  return (core::DateTime::UtcNow() - core::DateTime::FromTicks(until)).TotalSeconds();
}

}  // namespace

LifeManager::LifeManager() {
  core::EventDispatcher::AddListener(app::event::OnApplicationBackToGame,
                                     engine::On<&LifeManager::Init>(this));
}

void LifeManager::Init() {
  WatchUnlimitedLives();
  RestoreAfterAbsence();
  StartCountDown = true;
}

// A clock that was set back brings nothing and takes nothing: the player waits as long as when they left.
void LifeManager::RestoreAfterAbsence() {
  constexpr double kWait = RESTORE_ONE_LIFE_WAIT_TIME;
  User& user = User::Instance();
  const double away = std::max(0.0, SecondsSinceLivesCameBack());
  const double left = std::clamp(double(user.RestoreLifeTimer), 0.0, kWait);
  const double waited = away + (left > 0 ? kWait - left : 0);
  const int missing = User::CapOfLife() - user.Lives;
  const double restored = std::floor(waited / kWait);
  if (missing <= 0 || restored >= missing) {
    LivesToFull(NATURAL_RECOVER);
    m_restoreLifeTimer = RESTORE_ONE_LIFE_WAIT_TIME;
  } else {
    AddLives(int(restored), NATURAL_RECOVER);
    m_restoreLifeTimer = float(kWait - std::fmod(waited, kWait));
  }
  KeepRestored();
}

// For who is killed before he leaves: the same time must not bring lives twice.
void LifeManager::KeepRestored() const {
  User& user = User::Instance();
  user.RestoreLifeTimer = m_restoreLifeTimer;
  player::UserPrefs::SetString(kRestoredKey, engine::Format("{} {}", user.DateOfExitTime.Get().Ticks(),
                                                            core::DateTime::UtcNow().Ticks()));
}

void LifeManager::OnLeave() {
  User& user = User::Instance();
  user.RestoreLifeTimer = m_restoreLifeTimer;
  if (user.UnlimitedLifeTime != 0) KeepUnlimitedSeconds();
}

void LifeManager::OnFixedUpdate() {
  User& user = User::Instance();
  WatchUnlimitedLives();
  if (!StartCountDown) return;
  if (user.Lives < User::CapOfLife()) {
    m_restoreLifeTimer -= core::Utils::GetFixedUnscaledDeltaTime();
    if (m_restoreLifeTimer > 0) return;
    AddLives(1, NATURAL_RECOVER);
    m_restoreLifeTimer = RESTORE_ONE_LIFE_WAIT_TIME;
    KeepRestored();
  }
  m_restoreLifeTimer = RESTORE_ONE_LIFE_WAIT_TIME;
}

void LifeManager::AddLives(int num, const std::string& fromWay) {
  User& user = User::Instance();
  const int added = std::min(num, User::CapOfLife() - user.Lives);
  if (added < 1) return;
  user.Lives += added;
  if (!fromWay.empty() && fromWay != NATURAL_RECOVER) ReportGain(added, "limited", fromWay);
}

void LifeManager::LivesToFull(const std::string& fromWay) { AddLives(User::CapOfLife(), fromWay); }

bool LifeManager::SpendLives(int num) {
  User& user = User::Instance();
  if (num < 0) return false;
  if (user.Lives < num) {
    analytics::Report("Life_Runout");
    return false;
  }
  user.Lives -= num;
  KeepRestored();
  return true;
}

bool LifeManager::SpendForTry() {
  const bool isFree = IsUnlimitLife();
  if (!isFree && !SpendLives(1)) return false;
  NoteTry(!isFree);
  return true;
}

// Unlimited lives may end, or begin, in the midst of it.
void LifeManager::NoteTry(bool hasCostLife) { player::UserPrefs::SetInt(kFreeTryKey, !hasCostLife); }
bool LifeManager::HasTryCostLife() const { return player::UserPrefs::GetInt(kFreeTryKey) == 0; }

void LifeManager::AddLiveForGameComplete() {
  if (HasTryCostLife()) AddLives(1, {});
}

bool LifeManager::CheckIsNoLife() const { return !IsUnlimitLife() && User::Instance().Lives < 1; }

// ---------------------------------------------------------------- unlimited lives

// By the phone's clock. One that was set back brings no more of them than were left.
int LifeManager::UnlimitedSeconds() const {
  constexpr int kDrift = 60;  // seconds between two clocks that are both right
  const int end = User::Instance().UnlimitedLifeTime, left = end - SecondsOfUnlimitedLives();
  const bool wasSetBack = end == m_unlimitedEnd && left > MostUnlimitedSeconds() + kDrift;
  return std::max(0, wasSetBack ? MostUnlimitedSeconds() : left);
}

int LifeManager::MostUnlimitedSeconds() const { return int(m_unlimitedUntil - engine::Time::Real()); }

void LifeManager::SetMostUnlimitedSeconds(int seconds) {
  m_unlimitedEnd = User::Instance().UnlimitedLifeTime;
  m_unlimitedUntil = engine::Time::Real() + seconds;
}

void LifeManager::KeepUnlimitedSeconds() const {
  player::UserPrefs::SetString(kUnlimitedKey,
                               engine::Format("{} {}", m_unlimitedEnd, MostUnlimitedSeconds()));
}

// A date that was ahead for a while takes nothing away: they are over once the server's time has passed their end, too.
void LifeManager::WatchUnlimitedLives() {
  User& user = User::Instance();
  const int end = user.UnlimitedLifeTime, left = end - SecondsOfUnlimitedLives();
  if (end == 0) return;
  if (end != m_unlimitedEnd) {  // a new start, or another phone has brought them
    int endThen = 0, leftThen = 0;
    std::istringstream(player::UserPrefs::GetString(kUnlimitedKey)) >> endThen >> leftThen;
    SetMostUnlimitedSeconds(end == endThen ? leftThen : left);
  }
  if (!user.AppTimeIsValid) return;
  const double ahead = (core::DateTime::UtcNow() - user.AppTime.Get()).TotalSeconds();
  const int most = std::max(left, int(left + ahead));
  if (most < MostUnlimitedSeconds()) SetMostUnlimitedSeconds(most);
  if (most <= 0) user.UnlimitedLifeTime = 0;
}

bool LifeManager::IsUnlimitLife() const { return UnlimitedSeconds() > 0; }

void LifeManager::AddUnlimitLife(int ID, int num, const std::string& fromWay) {
  const BoostProductTableData* product = BackpackManager::GetBoostProduct(ID);
  if (!product || product->ItemType != ItemType::UnlimitedLives) return;
  const int minutes = num * product->ExtParam;
  ReportGain(minutes, "unlimited", fromWay);
  const int seconds = UnlimitedSeconds() + minutes * core::TimeUtils::Minute2Second;
  ClockOfUnlimitedLives.SetHere();
  User::Instance().UnlimitedLifeTime = SecondsOfUnlimitedLives() + seconds;
  SetMostUnlimitedSeconds(seconds);
  KeepUnlimitedSeconds();
}

}  // namespace rewards
