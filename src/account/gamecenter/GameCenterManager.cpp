/*
 * Keeps the phone's games service informed of achievements and statistics, under the game's own
 * names. OnStart forgets the last sign-in, maps achievement ids to the service's, and
 * authenticates; success then loads what the service already knows and passes it to
 * OrvixGameCenter. Reports, statistics and uploads go through IsLoginSuccess, and are dropped
 * without a queue here while it is false.
 */
#include "account/gamecenter/GameCenterManager.h"

#include <algorithm>

#include "account/gamecenter/GameCenterData.h"
#include "account/gamecenter/OrvixGameCenter.h"
#include "account/LinkedAccountsData.h"
#include "account/returning/UserProgressRestoreManager.h"
#include "analytics/Report.h"
#include "config/GameSettings.h"
#include "config/GlobalConfig.h"
#include "player/User.h"

namespace account {
namespace {

using app::GamesService;
using app::GamesSignIn;
using player::User;

// They share GameCenterLoginState with real ids, so the field tells both who was last signed in
// and how an attempt ended.
constexpr std::string_view kNone = "none", kFail = "fail", kSignOut = "signout";  // in place of a player's id

// The key is what callers pass; event and property are what the service is sent.
struct GameStat {
  const char *key, *event, *property;
};
constexpr GameStat kStats[] = {
    {"current_level", "progressUpdate", "currentProgress"},
    {"levels_completed", "levelCompleted", "levelCompleted"},
    {"super_hard_levels_completed", "superHardLevelCompleted", "superHardLevelCompleted"},
    {"first_try_wins", "firstTryWin", "firstTryWin"},
    {"coins_earned", "coinsEarned", "coinsEarned"},
    {"hammers_used", "hammerUsed", "hammerUsed"},
    {"power_ups_created", "powerUpCreated", "powerUpCreated"},
};

}  // namespace

// Signing out first also clears m_isActivated; otherwise a second start wouldn't load the
// achievements again. Ids without a service id are left out of the map, and reports for them end
// quietly.
void GameCenterManager::OnStart() {
  LogoutGooglePlay();
  m_completed.clear();
  m_serviceIds.clear();
  for (const std::string& id : OrvixGameCenter::AllAchievementIds()) {
    const std::string& serviceId = config::GlobalConfig::Instance().GamesServiceId(id);
    if (!serviceId.empty()) m_serviceIds[id] = serviceId;
  }
  m_isStarted = true;
  if (!config::GameSettings::Get().IsGameCenterEnabled) return;
  GamesService::Current().Authenticate([this](GamesSignIn status) { ProcessAuthentication(status); });
}

// ---------------------------------------------------------------- who it is

void GameCenterManager::ProcessAuthentication(GamesSignIn status) {
  User& user = User::Instance();
  // A cancel turns "none" into "fail", which then stays. A stored id becomes "signout", and
  // further cancels leave that as it is.
  if (status == GamesSignIn::Canceled && user.GameCenterLoginState != kFail)
    user.GameCenterLoginState = std::string(user.GameCenterLoginState == kNone ? kFail : kSignOut);
  if (status != GamesSignIn::Success) return;
  m_player = GamesService::Current().Player();
  m_isAuthenticated = true;
  // What was counted here belongs to whoever was signed in then.
  if (user.GameCenterLoginState != m_player.id) GameCenterData::Instance().ResetAllData();
  user.GameCenterLoginState = m_player.id;
  ActivateGPGAchievements();
}

// While he is asked which of two games goes on, neither is told.
bool GameCenterManager::IsLoginSuccess() const {
  return m_isAuthenticated && !IsGPGAccountMismatched() &&
         !UserProgressRestoreManager::Instance().HasPendingRestore();
}

// The refusal that is stored with the player counts only as long as the account isn't linked. Once
// it is, the mismatch is gone without the stored id being cleared.
bool GameCenterManager::IsGPGAccountMismatched() const {
  return m_isAuthenticated && User::Instance().GpgBindingDismissedUid == m_player.id &&
         !IsGPGAccountMatchingGameAccount();
}

void GameCenterManager::ActivateGPGAchievements() {
  // The order matters: the flag is set only when the sign-in counts, so an early call can be
  // repeated later. After that, the achievements are loaded once for each sign-in.
  if (!IsLoginSuccess() || std::exchange(m_isActivated, true)) return;
  GamesService::Current().LoadAchievements([this](const auto& all) { ProcessAchievements(all); });
}

// An empty id is ruled out, so that two missing ids can't pass for a match.
bool GameCenterManager::IsGPGAccountMatchingGameAccount() const {
  return m_isAuthenticated && !m_player.id.empty() &&
         LinkedAccountsData::Instance().GetChannelUid(LoginChannelType::google_play_games) == m_player.id;
}

// Only forgets the sign-in on this side; the service isn't told.
void GameCenterManager::LogoutGooglePlay() {
  m_isActivated = m_isAuthenticated = false;
  m_player = {};
}

// ---------------------------------------------------------------- achievements

void GameCenterManager::ProcessAchievements(const std::vector<app::GamesAchievement>& achievements) {
  m_completed.clear();
  for (const auto& [serviceId, isCompleted, percent] : achievements) {
    // The map leads from the game's id to the service's, so this searches it by value.
    // Achievements the map doesn't know are skipped.
    const auto at = std::ranges::find(m_serviceIds, serviceId, [](const auto& pair) { return pair.second; });
    if (at == m_serviceIds.end()) continue;
    // Either sign of completion will do. One that is completed at 0 percent is passed on as 100,
    // and one at 40 as 40.
    if (isCompleted || percent >= 100) m_completed.insert(at->first);
    OrvixGameCenter::Instance().InitGameCenterData(at->first, isCompleted ? 100 : percent);
  }
  OrvixGameCenter::Instance().LoginSuccessRefresh();
}

void GameCenterManager::ReportAchievement(const std::string& achievementId, double progress) {
  const auto at = m_serviceIds.find(achievementId);
  if (!IsLoginSuccess() || at == m_serviceIds.end() || m_completed.contains(achievementId)) return;
  // The id and progress are captured by value, as the answer may come after the caller's string is
  // gone.
  GamesService::Current().ReportProgress(at->second, progress, [=, this](bool isKept) {
    OnAchievementReported(achievementId, progress, isKept);
  });
}

void GameCenterManager::OnAchievementReported(const std::string& achievementId, double progress,
                                              bool isKept) {
  if (!isKept) return OrvixGameCenter::Instance().OnReportFailed(achievementId);
  // Two reports of 100 may be under way before the first is answered. Only the first insertion
  // succeeds, so analytics hears of it once. A kept report of 60 changes nothing here.
  if (progress < 100 || !m_completed.insert(achievementId).second) return;
  analytics::Report("Game_Center_Achievement", {{"achievement_id", achievementId}});
}

// ---------------------------------------------------------------- statistics

// Home sends them all together.
void GameCenterManager::ReportGameStat(const std::string& statKey, int value) {
  // An unknown key is dropped. "coins_earned" with 50 becomes the event "coinsEarned" with its
  // property at 50.
  const auto stat = std::ranges::find(kStats, statKey, &GameStat::key);
  if (!IsLoginSuccess() || stat == std::end(kStats)) return;
  GamesService::Current().RecordEvent(stat->event, stat->property, value);
}

void GameCenterManager::RequestGameStatsUpload() {
  if (IsLoginSuccess()) GamesService::Current().UploadEvents();
}

}  // namespace account
