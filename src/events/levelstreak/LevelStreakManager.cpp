/*
 * Counts levels won in a row and decides which page, if any, follows a win. OnLevelEnds lengthens
 * or ends the streak; a win also leaves a page type, which OnOpenLevelStreakPage uses up. The page
 * reports back through OnCloseLevelStreakPage, which runs the caller's continuation. The streak,
 * its record and the marks of what has been told live in StreakNumData, while the page type and
 * the continuation live only in this object.
 */
#include "events/levelstreak/LevelStreakManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "events/levelstreak/LevelStreakConfigTable.h"
#include "events/levelstreak/LevelStreakPages.h"
#include "home/HomePosters.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "player/UserEvents.h"

namespace events {

using core::EventDispatcher;
using player::User;
using enum LevelStreakManager::SettlementPageType;

namespace {

const LevelStreakConfigTable& Table() { return config::GameTable::LevelStreakConfigTableAsset; }

}  // namespace

LevelStreakManager::LevelStreakManager() {
  EventDispatcher::AddListener(player::event::OnNewDay, engine::On<&LoginStreak::OnNewDay>(&FirstWins));
  EventDispatcher::AddListener(player::event::OnAppTimeUpdateSuccess,
                               engine::On<&LoginStreak::OnTimeIsCertain>(&FirstWins));
}

void LevelStreakManager::Init() {
  MigrateStreakDataFromActivityDB();
  // Needs the migrated streak, so it comes after the move. Milestones already behind the player
  // count as told: a streak of 12 with milestones at 5 and 10 gives 10.
  if (StreakData().max_processed_milestone == 0)
    StreakData().max_processed_milestone = Table().GetMaxMilestoneBelow(StreakNum());
  FirstWins.Init();
}

// Earlier versions kept no more than the streak itself.
void LevelStreakManager::MigrateStreakDataFromActivityDB() {
  constexpr int kMoved = -999;
  auto& old = User::Instance().StreakNum;
  if (old > 0) StreakData().streak_num = StreakData().highest_streak = old.Get();
  // No longer above 0, so a later start does not overwrite the newer data with the old streak.
  old = kMoved;
}

bool LevelStreakManager::IsStreakFeatureEnabled() {
  return home::Poster_GameFeedback::GetStreakFeedbackSwitch();
}

int LevelStreakManager::GetStreakTier(int streak) {
  constexpr int kBadges = 6;
  // A table with more tiers than badges stays at the last badge: tier 8 gives levelstreak_06.
  return std::min(Table().TierOf(streak), kBadges);
}
std::string LevelStreakManager::GetStreakBadgeSpriteName(int streak) {
  return engine::Format("levelstreak_{:02}", GetStreakTier(streak));
}

bool LevelStreakManager::IsLong() {
  constexpr int kMissed = 5;
  return IsStreakFeatureEnabled() && StreakNum() >= kMissed;
}

std::optional<level::LevelStake> LevelStreakManager::AtStake() {
  constexpr int DEFAULT_SAVE_DIALOG_MIN_LEVEL = 24;
  if (User::Instance().MaxLevel < DEFAULT_SAVE_DIALOG_MIN_LEVEL || !IsLong()) return {};
  return level::LevelStake{.count = StreakNum(), .icon = GetStreakBadgeSpriteName(StreakNum())};
}

// ---------------------------------------------------------------- levels

void LevelStreakManager::OnLevelEnds(LevelEnd end) {
  if (end == LevelEnd::Won) CountWin();
  if (IsLost(end)) BeginAnew();
}

void LevelStreakManager::BeginAnew() {
  StreakNumData& data = StreakData();
  // Must be read before the streak is set to 0 below.
  m_isLongOneLost = IsLong();
  // Losing again at 0 is no failed streak. The count matters to TakeBestRecord, which needs one
  // earlier failure before it speaks of a record.
  if (data.streak_num > 0) data.streak_failed_count += 1;
  data.streak_num = data.max_processed_milestone = data.has_shown_best_streak_this_run = 0;
  m_isCurrentStreakNewRecord = false;
}

// One page at a time. A record or milestone that falls on the first win of a day has had its page with it.
void LevelStreakManager::CountWin() {
  StreakData().streak_num += 1;
  FirstWins.CorrectFutureDateRollback();
  // Both are taken before the page is chosen, so their marks are set even if another page wins.
  // When a record and a milestone fall together, the record's page is shown.
  const bool isBest = TakeBestRecord(), isMilestone = TakeMilestone(StreakNum());
  m_pageType = FirstWins.TakeFirstWin() ? FirstWin
               : isBest                 ? BestRecord
               : isMilestone            ? Milestone
                                        : NormalSettlement;
}

// Only a streak that beats an earlier one is a record, and is told once.
bool LevelStreakManager::TakeBestRecord() {
  StreakNumData& data = StreakData();
  const bool isHigher = data.highest_streak < data.streak_num;
  // The highest streak also grows during the first run, though that is no record yet. If that run
  // ends at 7, the 8th win of a later one is told; the 9th is still a record but brings no second
  // page.
  if (isHigher) data.highest_streak = data.streak_num;
  m_isCurrentStreakNewRecord = isHigher && data.streak_failed_count > 0;
  if (!IsStreakFeatureEnabled() || !m_isCurrentStreakNewRecord || data.has_shown_best_streak_this_run != 0)
    return false;
  data.has_shown_best_streak_this_run = 1;
  return true;
}

bool LevelStreakManager::TakeMilestone(int streak) {
  const auto* row = Table().GetMilestoneConfig(streak);
  // A milestone at or below the highest one told in this run is not told again. BeginAnew clears
  // that mark, so the next run can reach it anew.
  if (!IsStreakFeatureEnabled() || !row || !row->ShowSettlementPage ||
      StreakData().max_processed_milestone >= streak)
    return false;
  StreakData().max_processed_milestone = streak;
  if (row->ShowInChat) EventDispatcher::Notify(event::OnLevelStreakMilestone, streak);
  return true;
}

// ---------------------------------------------------------------- pages

void LevelStreakManager::OnOpenLevelStreakPage(std::function<void()> then) {
  m_afterPage = std::move(then);
  // Reset before the page opens, so one win cannot bring the same page twice.
  const SettlementPageType page = std::exchange(m_pageType, NormalSettlement);
  const bool isOpen = page == FirstWin ? UICtrlLevelFirstWin::OpenUI() != nullptr
                                       : UICtrlLevelMaxStreak::OpenUI({page == Milestone}) != nullptr;
  // With no page to close, the continuation has to run from here, or the caller would wait
  // forever.
  if (!isOpen) OnCloseLevelStreakPage();
  EventDispatcher::Notify(level::event::OnHideGameBottomPanel);
}

void LevelStreakManager::OnCloseLevelStreakPage() {
  // Emptied before the call: a second close does nothing, and the continuation may itself open a
  // page with a new one.
  if (const auto then = std::exchange(Instance().m_afterPage, nullptr)) then();
}

}  // namespace events
