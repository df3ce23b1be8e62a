#pragma once
// Who the player is to the phone's games service (app/device/GamesService.h), and whether that is who this game's
// account is linked to. He is signed in there at the start, without a word.
//
//   if (GameCenterManager::Instance().IsGPGAccountMatchingGameAccount()) ...
//
// What he has achieved is counted and told by OrvixGameCenter.
#include <map>
#include <set>
#include <string>
#include <vector>

#include "app/device/GamesService.h"
#include "core/SingletonBase.h"

namespace account {

class GameCenterManager : public core::SingletonBase<GameCenterManager> {
 public:
  void OnStart();  // once in each run
  bool IsAvailable() const { return m_isStarted; }

  const std::string& GetGooglePlayUserId() const { return m_player.id; }  // empty: nobody is signed in
  const std::string& GetGooglePlayUserName() const { return m_player.name; }
  bool IsGPGAccountMatchingGameAccount() const;
  bool IsLoginSuccess() const;  // achievements and statistics may be told
  // Somebody is signed in, but has declined to link this game to that account.
  bool IsGPGAccountMismatched() const;
  void ActivateGPGAchievements();  // asks what the service has, once they may
  void LogoutGooglePlay();         // until the next start

  void ReportAchievement(const std::string& achievementId, double progress);  // percent
  void ReportGameStat(const std::string& statKey, int value);
  void RequestGameStatsUpload();

 private:
  friend class core::SingletonBase<GameCenterManager>;
  GameCenterManager() = default;
  void ProcessAuthentication(app::GamesSignIn status);
  void ProcessAchievements(const std::vector<app::GamesAchievement>& achievements);
  void OnAchievementReported(const std::string& achievementId, double progress, bool isKept);

  bool m_isStarted = false, m_isAuthenticated = false, m_isActivated = false;
  app::GamesPlayer m_player;
  std::map<std::string, std::string> m_serviceIds;  // by the game's own: "coin_collect_1"
  std::set<std::string> m_completed;
};

}  // namespace account
