#pragma once
// Counts what the player does towards the achievements of the phone's games service, and tells it how far they are. An
// achievement is one level of a family: "coin_collect_2" takes 10,000 coins.
//
//   OrvixGameCenter::Instance().AddGuildHelp(1);
//
// Counts are told at home, some at once. A family of which something wasn't told is told again at the next visit.
// Statistics go out as they happen, or not at all.
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"

namespace account {

namespace event {
// Completed while the account there wasn't linked to this game.
inline constexpr core::Event<std::vector<std::string>> OnGameCenterPendingAchievementsUnlocked{
    "OnGameCenterPendingAchievementsUnlocked"};  // nobody listens
}  // namespace event

class OrvixGameCenter : public core::SingletonBase<OrvixGameCenter> {
 public:
  void Init();         // once in each run; signs in
  void OnHomeState();  // home is there
  static std::vector<std::string> AllAchievementIds();

  // --- what the player does ---
  void AddCoinCollect(int coins);
  void AddBombUsed(int count) { AddAchievementProgress("bomb_used", count); }
  void AddPlaneUsed(int count) { AddAchievementProgress("plane_used", count); }
  void AddRocketUsed(int count) { AddAchievementProgress("rocket_used", count); }
  void AddSameColorUsed(int count) { AddAchievementProgress("same_color_used", count); }
  void AddCatCookies(int count) { AddAchievementProgress("pumpkin_party", count); }
  void AddEggHuntMaster(int count) { AddAchievementProgress("egg_hunt_master", count); }
  void AddCrateCrusher(int count) { AddAchievementProgress("crate_crusher", count); }
  void AddGrassCutter(int count) { AddAchievementProgress("grass_cutter", count); }
  void AddComboHero(int count) { AddAchievementProgress("combo_hero", count); }
  void AddAbyssalGemQuest(int count) { AddAchievementProgress("volcano_win", count); }
  void AddGuildHelp(int count) { AddAchievementProgress("guild_help", count); }
  void AddGameStatPowerUpsCreated(int count) { ReportGameStatIncrement("power_ups_created", count); }
  void UpdateMiniBuildAchievementChange();  // an area is finished
  void OnLevelWon();                        // before the next one is entered
  void ResetWinStreak();

  // --- what the service answers ---
  void InitGameCenterData(const std::string& achievementId, double percentComplete);  // as it knows it
  void LoginSuccessRefresh();                                                         // that was all of it
  void OnReportFailed(const std::string& achievementId);

 private:
  friend class core::SingletonBase<OrvixGameCenter>;
  OrvixGameCenter();
  void AddAchievementProgress(std::string_view family, int count);
  void CheckAchievementProgress(std::string_view family);
  void CheckAllAchievementProgress();
  void ReportGameStatIncrement(const std::string& statKey, int count);
  void CheckGameStatCurrentLevel();
  void OnNewDay() { m_changed.insert("login_days"); }
  void OnAnyPurchase() { AddAchievementProgress("first_payment", 1); }
  void OnBoosterUsed(int productId);

  std::set<std::string, std::less<>> m_changed;  // families of which the service doesn't know all
  bool m_isLoginRefresh = false;                 // in this run it was told at home
  bool m_gameStatCurrentLevelDirty = false;
};

}  // namespace account
