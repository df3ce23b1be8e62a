/*
 * Finds out when the player's last visit ended, and starts what depends on the absence. OnLogin
 * and OnBackToGame set m_left, then Begin replaces any older wait by a new AskForAbsence, which
 * ends in TellAbsence. OnRecordsTaken can correct m_left in between.
 */
#include "player/Visit.h"

#include <algorithm>
#include <utility>

#include "account/returning/UserProtectManager.h"
#include "app/AppStateManager.h"
#include "core/Call.h"
#include "events/welcomeback/RewardBackManager.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "player/User.h"

namespace player {

using core::Call;
using core::DateTime;

void Visit::OnLogin() {
  const User& user = User::Instance();
  const bool isHisPhone = !user.IsFirstLogin && !user.IsReloadUser && !user.NeedsAccountSwitchSync;
  // In the other cases the exit time stored here isn't taken as his, and m_left stays empty until
  // records bring one.
  m_left = isHisPhone ? std::optional(user.DateOfExitTime.Get()) : std::nullopt;
  User::Instance().CheckNewDayMainState();
  Begin();
}

void Visit::OnBackToGame() {
  // Must run before Begin, which resets m_isKnown for the new visit.
  if (m_isKnown) m_left = User::Instance().DateOfExitTime;  // else he has only looked in
  Begin();
}

void Visit::Begin() {
  m_isKnown = false;
  // Ends the older wait, or two of them could each reach TellAbsence.
  m_visit.Cancel();
  AskForAbsence(m_visit.Token()).Start();
}

engine::Task<> Visit::AskForAbsence(engine::CancelToken) {
  constexpr float kPatience = 5;  // seconds
  const auto isInStep = [] { return net::QNDataSyncManager::Instance().IsAccountReady(); };
  const auto mayTake = [=] { return isInStep() || app::AppStateManager::Instance().IsMainState(); };
  if (!mayTake()) co_await engine::Until(mayTake);  // in a level none are taken
  // When the time is up it goes on with what m_left holds, even nothing.
  if (!isInStep()) co_await engine::Until(isInStep, kPatience);
  m_isKnown = true;
  TellAbsence();
}

void Visit::TellAbsence() {
  Call<&level::LevelDifficultyTopicManager::OnPlayerIsBack>();
  Call<&account::UserProtectManager::CheckReturnProtect>();
  Call<&events::RewardBackManager::CheckPopWelcomeBack>();
}

void Visit::OnRecordsTaken() {
  const DateTime left = User::Instance().DateOfExitTime;
  // The later exit wins, whichever phone it came from.
  m_left = m_left ? std::max(*m_left, left) : left;
  // Taking the day out keeps a later call from beginning the same day again.
  const auto day = std::exchange(DayOfRecords, std::nullopt);
  if (day && *day < DateTime::Now().Date()) core::EventDispatcher::Notify(event::OnNewDay);
}

int Visit::DaysAway() const {
  const auto left = EndOfLast();
  // Parts of a day are dropped, so 47 hours give 1. An unknown absence gives 0 too.
  return left ? int((DateTime::Now() - *left).TotalDays()) : 0;
}

}  // namespace player
