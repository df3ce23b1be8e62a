/*
 * Turns what happens in the game into achievement counts and statistics and passes them to
 * GameCenterManager. Counts are added up in GameCenterData and their family is marked in
 * m_changed; at home the marked families are turned into percentages, one for each level. A
 * successful sign-in clears the mark and a failed report sets it again. Answers of the service
 * come back the other way and can only raise a count. Init has to come first: it marks every
 * family and starts the service, without which counts are dropped.
 */
#include "account/gamecenter/OrvixGameCenter.h"

#include <algorithm>
#include <cmath>

#include "account/gamecenter/GameCenterData.h"
#include "account/gamecenter/GameCenterManager.h"
#include "account/gamecenter/GameCenterMismatchPending.h"
#include "account/ThirdPartyLoginManager.h"
#include "app/AppStateManager.h"
#include "app/device/Platform.h"
#include "areas/MiniBuildManager.h"
#include "boosters/BoosterEvents.h"
#include "config/GameTable.h"
#include "home/GameEntryManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "shop/purchase/IAPManager.h"
#include "shop/ShopEvents.h"

namespace account {
namespace {

using core::EventDispatcher;
using engine::On;
using player::User;
using Data = GameCenterData;

// One family of achievements. Each row of the table sets either count or derive, and
// GetCurrentValue relies on that. Levels rise from first to last, as the last one is taken for the
// whole range when a count is restored.
struct AchievementConfig {
  std::string_view family;
  std::vector<int> levels;  // what each of its achievements takes
  storage::StorageField<int> Data::*count = nullptr;
  int (*derive)() = nullptr;  // where the count follows from something else
  bool isNeedImmediateReport = false;

  int GetCurrentValue() const { return derive ? derive() : (Data::Instance().*count).Get(); }
  // Levels count from 0 here and from 1 in the id: level 1 of "coin_collect" is "coin_collect_2".
  std::string IdOf(size_t level) const { return std::string(family) + "_" + std::to_string(level + 1); }
};

const AchievementConfig kFamilies[] = {
    {"coin_collect", {3000, 10000, 50000, 100000}, &Data::coin_collect, nullptr, true},
    {"bomb_used", {200, 3000, 50000}, &Data::bomb_used},
    {"plane_used", {200, 3000, 50000}, &Data::plane_used},
    {"rocket_used", {200, 3000, 50000}, &Data::rocket_used},
    {"same_color_used", {100, 1000, 10000}, &Data::same_color_used},
    {"win_streak", {20, 50, 100}, &Data::win_streak},
    {"volcano_win", {10, 50, 200}, &Data::volcano_win},
    {"decorate_region",
     {3, 30, 80},
     nullptr,
     [] { return areas::MiniBuildManager::Instance().GetBuildCompleteCount(); }},
    {"guild_help", {10, 80, 200}, &Data::guild_help, nullptr, true},
    {"login_days", {3, 30, 365}, nullptr, [] { return User::Instance().ActiveDay.Get(); }},
    {"level_passed", {101, 1001, 3001}, nullptr, [] { return User::Instance().MaxLevel.Get(); }},
    {"first_payment", {1}, &Data::first_payment, nullptr, true},
    {"pumpkin_party", {300, 1000, 3000}, &Data::pumpkin_party},
    {"egg_hunt_master", {300, 1000, 3000}, &Data::egg_hunt_master},
    {"crate_crusher", {250, 2000, 5000}, &Data::crate_crusher},
    {"grass_cutter", {400, 5000, 10000}, &Data::grass_cutter},
    {"combo_hero", {50, 1000, 5000}, &Data::combo_hero},
    {"first_win_vanguard", {15}, &Data::first_win_vanguard},
};

const AchievementConfig* Find(std::string_view family) {
  const auto at = std::ranges::find(kFamilies, family, &AchievementConfig::family);
  return at == std::end(kFamilies) ? nullptr : at;
}

std::string_view FamilyOf(std::string_view achievementId) {
  // Cuts at the last underscore, since families have some of their own: "coin_collect_2" gives
  // "coin_collect".
  return achievementId.substr(0, achievementId.rfind('_'));
}

GameCenterManager& Service() { return GameCenterManager::Instance(); }

}  // namespace

OrvixGameCenter::OrvixGameCenter() {
  EventDispatcher::AddListener(player::event::OnNewDay, On<&OrvixGameCenter::OnNewDay>(this));
  EventDispatcher::AddListener(shop::event::OnAnyPurchase, On<&OrvixGameCenter::OnAnyPurchase>(this));
  EventDispatcher::AddListener(boosters::event::OnInerBoostUsed, On<&OrvixGameCenter::OnBoosterUsed>(this));
}

std::vector<std::string> OrvixGameCenter::AllAchievementIds() {
  std::vector<std::string> ids;
  for (const AchievementConfig& each : kFamilies) {
    for (size_t level = 0; level < each.levels.size(); ++level) ids.push_back(each.IdOf(level));
  }
  return ids;
}

void OrvixGameCenter::Init() {
  m_changed.clear();
  // With all of them marked, the first check of a run tells every family whose count is above 0,
  // even if nothing was added since the last run.
  for (const AchievementConfig& each : kFamilies) m_changed.emplace(each.family);
  m_isLoginRefresh = false;
  m_gameStatCurrentLevelDirty = true;
  Service().OnStart();
}

void OrvixGameCenter::OnHomeState() {
  Service().ActivateGPGAchievements();
  shop::IAPManager::Instance().TryFetchPendingPlayGamesRewards();
  ThirdPartyLoginManager::Instance().LinkGamesPlayer().Start();
  // Without a finished sign-in m_isLoginRefresh stays false, so that LoginSuccessRefresh can still
  // do the telling when the answer arrives.
  if (!Service().IsLoginSuccess()) return;
  m_isLoginRefresh = true;
  CheckAllAchievementProgress();
}

void OrvixGameCenter::LoginSuccessRefresh() {
  // Runs once in a run at most, and only at home. Elsewhere the flag is left alone, and the next
  // OnHomeState takes over.
  if (m_isLoginRefresh || !app::AppStateManager::Instance().IsMainState()) return;
  m_isLoginRefresh = true;
  CheckAllAchievementProgress();
  // Taking the pending ones also forgets them, so this waits until the account is the linked one.
  // HasPending keeps an empty list from being announced.
  if (!Service().IsGPGAccountMatchingGameAccount() || !GameCenterMismatchPending::HasPending()) return;
  EventDispatcher::Notify(event::OnGameCenterPendingAchievementsUnlocked,
                          GameCenterMismatchPending::TakeLatestToShow());
}

// ---------------------------------------------------------------- counting

void OrvixGameCenter::AddAchievementProgress(std::string_view family, int count) {
  const AchievementConfig* config = Find(family);
  // Families that derive their value have no count to add to and end here; they are only marked,
  // as in OnNewDay.
  if (!Service().IsAvailable() || !config || !config->count) return;
  Data::Instance().*config->count += count;
  m_changed.emplace(family);
  // Even an immediate report goes out only at home and with a network. Otherwise the mark stays
  // for the next visit.
  if (config->isNeedImmediateReport) CheckAchievementProgress(family);
}

void OrvixGameCenter::AddCoinCollect(int coins) {
  AddAchievementProgress("coin_collect", coins);
  ReportGameStatIncrement("coins_earned", coins);
}

void OrvixGameCenter::UpdateMiniBuildAchievementChange() {
  m_changed.insert("decorate_region");
  CheckAchievementProgress("decorate_region");
}

void OrvixGameCenter::OnLevelWon() {
  const config::LevelGroupType type = home::GameEntryManager::Instance().LastGameType;
  if (level::LevelManager::Instance().Difficulty() == config::LevelDifficulty::SuperHard)
    ReportGameStatIncrement("super_hard_levels_completed", 1);
  if (config::IsDefaultLevelType(type)) {
    ReportGameStatIncrement("levels_completed", 1);
    if (User::Instance().LevelAttemptTime == 1) {
      AddAchievementProgress("first_win_vanguard", 1);
      ReportGameStatIncrement("first_try_wins", 1);
    }
  }
  AddAchievementProgress("win_streak", 1);
  // The value follows from MaxLevel, so marking the family is enough.
  m_changed.insert("level_passed");
  // Has to be set before the check, which does nothing without it. If the check can't tell the
  // level now, the flag stays for a later one.
  m_gameStatCurrentLevelDirty = true;
  CheckGameStatCurrentLevel();
}

void OrvixGameCenter::ResetWinStreak() {
  if (Service().IsAvailable()) Data::Instance().win_streak = 0;
}

void OrvixGameCenter::OnBoosterUsed(int productId) {
  const auto* product = config::GameTable::BoostProductTableAsset.Lookup(productId);
  if (product && product->ItemType == boosters::ItemType::HammerMallet)
    ReportGameStatIncrement("hammers_used", 1);
}

// ---------------------------------------------------------------- telling

void OrvixGameCenter::CheckAllAchievementProgress() {
  for (const AchievementConfig& each : kFamilies) CheckAchievementProgress(each.family);
  CheckGameStatCurrentLevel();
  Service().RequestGameStatsUpload();
}

void OrvixGameCenter::CheckAchievementProgress(std::string_view family) {
  const AchievementConfig* config = Find(family);
  // The callers pass only families that are in the table, so config needs no check for null.
  if (!Service().IsAvailable() || !m_changed.contains(family) || !app::Platform::Instance().NetworkState() ||
      !app::AppStateManager::Instance().IsMainState()) {
    return;
  }
  const int count = config->GetCurrentValue();
  if (count <= 0) return;
  // The mark goes before the reports, so that a failure during or after the loop can set it again
  // through OnReportFailed; erased afterwards, such a failure would be lost. Without a finished
  // sign-in the mark stays.
  if (Service().IsLoginSuccess()) m_changed.erase(m_changed.find(family));  // until a report of it fails
  for (size_t level = 0; level < config->levels.size(); ++level) {
    // With 12,000 coins the four levels of "coin_collect" get 400, 120, 24 and 12 percent. The
    // 100.0 keeps the division from being one of whole numbers.
    const double progress = 100.0 * count / config->levels[level];
    // What is complete is put aside while the player has declined the link; what isn't goes the
    // usual way. A family that stays marked comes by here again, and Add skips the ids it has.
    if (progress >= 100 && Service().IsGPGAccountMismatched()) {
      GameCenterMismatchPending::Add(config->IdOf(level));
    } else {
      Service().ReportAchievement(config->IdOf(level), progress);
    }
  }
}

void OrvixGameCenter::OnReportFailed(const std::string& achievementId) {
  m_changed.emplace(FamilyOf(achievementId));
}

// On a new phone: its last achievement tells how far the whole family is.
void OrvixGameCenter::InitGameCenterData(const std::string& achievementId, double percentComplete) {
  const AchievementConfig* config = Find(FamilyOf(achievementId));
  // Only the last level spans the whole range; an earlier one stops at 100 percent while the count
  // goes on. Unknown ids and derived families are passed over.
  if (!config || !config->count || achievementId != config->IdOf(config->levels.size() - 1)) return;
  // "bomb_used_3" at 12.5 percent gives 6,250 of 50,000. The cap keeps the result within the last
  // level.
  const int known = int(std::floor(std::min(percentComplete, 100.0) / 100 * config->levels.back()));
  auto& count = Data::Instance().*config->count;
  // Never lowers the count: this phone may have counted further than the service was told.
  if (count < known) count = known;
}

void OrvixGameCenter::ReportGameStatIncrement(const std::string& statKey, int count) {
  if (count > 0) Service().ReportGameStat(statKey, count);
}

void OrvixGameCenter::CheckGameStatCurrentLevel() {
  // Returning here leaves the flag set, so the level is told by a later check. Unlike the
  // increments this statistic is the level itself.
  if (!m_gameStatCurrentLevelDirty || !Service().IsLoginSuccess() ||
      level::InfiniteLevelsManager::Instance().IsOpen()) {
    return;
  }
  m_gameStatCurrentLevelDirty = false;
  Service().ReportGameStat("current_level", User::Instance().MaxLevel);
}

}  // namespace account
