#pragma once
// Asks a player once how the game is: with five stars of its own, which lead on to the phone's review sheet, or at
// once with that sheet. Remote settings say when, and whom.
#include <optional>
#include <string>
#include <vector>

#include "config/posters/PosterBase.h"

namespace home {

// The question is due when one of these is reached; below 1: never because of that.
struct RatingPopupConfig {
  int day_game_time = -1;                // minutes of play today
  int continuous_login_day = -1;         // days in a row
  std::vector<int> streak_number{5, 0};  // levels won in a row without added moves; those after that level
  int guild_help_number = -1;            // helped members of the team
  int achieve_achievement_number = -1;   // cups of the second level or finer
  int build_complete_number = -1;        // finished areas
  int IAP_sum = -1;                      // spent
  FIELDS(day_game_time, continuous_login_day, streak_number, guild_help_number, achieve_achievement_number,
         build_complete_number, IAP_sum)
};

class Poster_RatingPopupStrategy
    : public config::PosterOf<Poster_RatingPopupStrategy, config::PosterBaseForRemoteListener> {
 public:
  Poster_RatingPopupStrategy() : PosterOf("poster-9hmy15rmy") {}
  // By where the player came from: "campaign" is any that was paid for, "default" everybody else.
  std::string GetFilterUsers() const {
    return GetStringValue("filter_user", R"({
        "campaign": {"pre_rating_switch": true, "store_rating_switch": true},
        "default": {"pre_rating_switch": false, "store_rating_switch": false}})");
  }
  std::string GetFilterEvents() const { return GetStringValue("filter_event", "{}"); }
  void RemoteValueGet() override;
  void InitSuccessUseLocalValue() override { RemoteValueGet(); }
};

enum class RatingPrompt { None, Popup, StorePage };

class RatingPopupManager : public core::SingletonBase<RatingPopupManager> {
 public:
  RatingPrompt GetRatingPopupType();  // that is due now
  void Open(RatingPrompt prompt);
  void OpenStoreRating();  // for who gave five stars
  void RefreshConfigCache();

 private:
  friend class core::SingletonBase<RatingPopupManager>;
  RatingPopupManager();
  void CheckTriggerOnHomepageShow();
  std::string CheckTriggerEventConditions();  // the name of what was reached; empty: nothing yet
  bool IsRatingEnabledForCurrentUser(std::string_view ratingType);
  bool GetNeedShowInAppRating() { return IsRatingEnabledForCurrentUser("pre_rating_switch"); }
  bool GetNeedShowStoreRating() { return IsRatingEnabledForCurrentUser("store_rating_switch"); }
  static void SetStreakNumOnConfigFetched(const RatingPopupConfig& config);

  // None: they couldn't be read, and nobody is asked.
  std::optional<RatingPopupConfig> m_cachedConfig;
  std::optional<engine::Json> m_cachedFilterUsers;
};

}  // namespace home
