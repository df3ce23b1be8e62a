#pragma once
// Preferences that belong to no store: consent, where the player came from, facts of the first launch, and
// single flags of features. Nothing is held in memory, and every change reaches the disk with the step of the
// game that made it, unless it says otherwise.
#include <string>
#include <string_view>

#include "core/NamedEnum.h"
#include "core/time/DateTime.h"

namespace player {

// Offers to double a reward. Their names are part of the keys.
NAMED_ENUM(DoubleRewardType, int32_t, None = -1, Daily_Reward = 1, Task_Reward = 2, Regular_Reward = 3,
           Lucky_Draw = 4, BeatLevel_Reward = 5, DailyMission_Reward = 6, Streak_Reward = 7,
           Lucky_Star_Double_Reward = 8, Lucky_Star_Again = 9, Accumulate_Reward = 10)

class UserPrefs {
 public:
  static UserPrefs& Instance();

  static int GetInt(std::string_view key, int fallback = 0);
  static std::string GetString(std::string_view key);
  static bool HasKey(std::string_view key);
  static void SetInt(std::string_view key, int value);
  static void SetString(std::string_view key, std::string_view value);

  enum Saving { AtOnce, Soon };  // soon: within a second, for what changes while the game is in motion
  class Number {
   public:
    explicit Number(const char* key, int fallback = 0, Saving saving = AtOnce)
        : m_key(key), m_fallback(fallback), m_saving(saving) {}
    operator int() const { return GetInt(m_key, m_fallback); }
    Number& operator=(int value);

   private:
    const char* const m_key;
    const int m_fallback;
    const Saving m_saving;
  };
  class Text {
   public:
    explicit Text(const char* key) : m_key(key) {}
    operator std::string() const { return GetString(m_key); }
    Text& operator=(std::string_view value) { return SetString(m_key, value), *this; }

   private:
    const char* const m_key;
  };
  class Date {
   public:
    explicit Date(const char* key) : m_key(key) {}
    operator core::DateTime() const;
    Date& operator=(const core::DateTime& value) { return SetString(m_key, value.ToString()), *this; }

   private:
    const char* const m_key;
  };

  Number GdprStatus{"GDPR_FLAG_CONFIRMED", -1};
  Number PendingLevelCoinReportCount{"PendingLevelCoinReportCount", 0, Soon};
  Number PendingInfiniteLevelCoinReportCount{"PendingInfiniteLevelCoinReportCount", 0, Soon};
  Number AdTmpInterval{"AdTmpInterval", -1};
  Number LoginGuideCount{"login_guide_count"};
  Text AppPreviousVersion{"AppPreviousVersion"}, AppPreviousVersionCode{"PreviousAppVersionCode"};
  Text OSPreviousVersion{"OSPreviousVersion"};
  Text CurUserName{"UserName"};
  Date RewardAdShowTime{"normal_ad_show_time"}, RewardAdShouldShowTime{"reward_ad_should_show_time"};
  Date InterstitialAdShowTime{"interstitial_ad_show_time"};

  // Of the level that the player has reached.
  static int LevelPlayCount();
  static bool IsFirstTry() { return LevelPlayCount() == 0; }
  static bool IsFirstWin() { return LevelPlayCount() == 1; }

  // The first launch: stored when first asked for.
  std::string UserFirstTouchTimeStamp();
  std::string UserFirstLaunchVersionName(std::string_view current);
  std::string UserFirstLaunchVersionCode(std::string_view current);
  // As another device of the player knows it; an empty text changes nothing.
  void SetUserFirstTouchTimeStamp(std::string_view value);
  void SetUserFirstLaunchVersionName(std::string_view value);
  void SetUserFirstLaunchVersionCode(std::string_view value);

  // What the attribution service says, as JSON: where the player came from.
  void GetAppFlyerEventAndSave(std::string_view jsonData);

  // --- the game doesn't call these yet ---
  static float GetFloat(std::string_view key);
  static void SetFloat(std::string_view key, float value);
  static void DeleteAll();
  int GetDoubleShownCount(DoubleRewardType type) const;
  void SetDoubleShownCount(DoubleRewardType type, int value);
  bool GetDoubleHasShown(DoubleRewardType type) const;
  void SetDoubleHasShown(DoubleRewardType type, bool value);
};

}  // namespace player
