/*
 * Grants extra moves for a run of levels, to a player who was away for long or whose old progress
 * came back. The checks store the kind of protection in ProtectData and set the consumed levels to
 * zero; GetExtraSteps looks up the moves for the next level, and OnLevelPassed counts on until the
 * list is used up. After a restore the reinstall check runs first, and if it begins a protection,
 * the check for a long absence leaves that alone.
 */
#include "account/returning/UserProtectManager.h"

#include <algorithm>

#include "account/returning/OldGame.h"
#include "account/returning/ReinstallABConfigTable.h"
#include "account/returning/ReturnProtectLocalData.h"
#include "analytics/Report.h"
#include "core/time/DateTime.h"
#include "player/User.h"
#include "player/Visit.h"

namespace account {

using config::GameTable::ReinstallABConfigTableAsset;
using core::DateTime;
using player::User;

namespace {

constexpr int ReturnProtectThresholdDays = 14, ReinstallProtectCooldownDays = 14;

void Begin(ProtectType type) {
  ProtectData().protect_type = int(type);
  ProtectData().consumed_levels = 0;
}

// Those of all protected levels.
std::vector<int> GetExtraMovesArray() {
  switch (ProtectType(ProtectData().protect_type.Get())) {
    case ProtectType::Return:
      return {5, 4, 3, 2, 1};
    case ProtectType::Reinstall: {
      const ReinstallABConfigData* row = ReinstallABConfigTableAsset.GetCurrentUserConfig();
      if (!row) return {};
      std::vector<int> moves = row->GetExtraMovesArray();
      // The list is cut to ProtectLevelCount, not filled up: of four entries a count of 3 leaves
      // three, a count of 6 all four, and a negative count none.
      moves.resize(std::min(moves.size(), size_t(std::max(row->ProtectLevelCount, 0))));
      return moves;
    }
    default:
      return {};
  }
}

}  // namespace

void UserProtectManager::CheckReturnProtect() {
  if (const auto left = player::Visit::Instance().EndOfLast()) ProtectAfter(DaysSince(*left));
}

void UserProtectManager::ProtectAfter(int days) {
  // A running protection isn't started again, so being away can't refill a half-used list.
  if (User::Instance().IsFirstLogin || ProtectData().protect_type != int(ProtectType::None)) return;
  if (days >= ReturnProtectThresholdDays) Begin(ProtectType::Return);
}

void UserProtectManager::CheckProtectOnReinstall(int sinceLastDays, int reinstallLevel) {
  CheckReinstallProtect(sinceLastDays, reinstallLevel);
  ProtectAfter(DaysSince(User::Instance().DateOfExitTime));
}

void UserProtectManager::CheckReinstallProtect(int sinceLastDays, int reinstallLevel) {
  const int64_t last = ProtectData().trigger_time;
  // Zero means that there was none before. After 13 days the cooldown still holds, after 14 it is
  // over.
  if (last > 0 && DaysSince(DateTime::FromTicks(last)) < ReinstallProtectCooldownDays) return;
  const ReinstallABConfigData* row = ReinstallABConfigTableAsset.GetCurrentUserConfig();
  if (!row || row->ProtectLevelCount < 1 || row->GetExtraMovesArray().empty()) return;
  if (reinstallLevel < row->ReinstallMinLevel) return;
  // The lower limit is outside, the upper one inside: with 3 and 30, days 4 to 30 pass.
  if (sinceLastDays <= row->ReinstallMinDay || sinceLastDays > row->ReinstallMaxDay) return;
  Begin(ProtectType::Reinstall);
  ProtectData().trigger_time = DateTime::Now().Ticks();
}

int UserProtectManager::GetExtraSteps() const {
  const std::vector<int> moves = GetExtraMovesArray();
  const int level = ProtectData().consumed_levels;
  // The list is built anew on each call and may have become shorter than the levels already
  // consumed; then there are no extra moves.
  return level >= 0 && level < int(moves.size()) ? moves[size_t(level)] : 0;
}

void UserProtectManager::ReportProtectEvent(int extraSteps) const {
  const bool isReinstall = ProtectData().protect_type == int(ProtectType::Reinstall);
  analytics::Report(isReinstall ? "Reinstall_Level_Protect" : "Back_Level_Protect",
                    {{"game_current_level", std::to_string(User::Instance().OpenLevel())},
                     {"level_steps", std::to_string(extraSteps)}});
}

void UserProtectManager::OnLevelPassed() {
  const int count = int(GetExtraMovesArray().size());
  if (count == 0) return;
  ProtectData().consumed_levels += 1;
  // With five entries the fifth win ends the protection, and the type None lets a later absence
  // begin another.
  if (ProtectData().consumed_levels >= count) Begin(ProtectType::None);
}

}  // namespace account
