#pragma once
// Preferences that belong to no store: consent, where the player came from, facts of the first launch, and
// single flags of features. Nothing is held in memory, and every change is on the disk before it returns.
#include <string>
#include <string_view>

#include "core/time/DateTime.h"

namespace db {

class UserPrefs {
 public:
  static UserPrefs& Instance();

  static int GetInt(std::string_view key, int fallback = 0);
  static std::string GetString(std::string_view key);
  static float GetFloat(std::string_view key);
  static bool HasKey(std::string_view key);
  static void SetInt(std::string_view key, int value);
  static void SetString(std::string_view key, std::string_view value);
  static void SetFloat(std::string_view key, float value);
  static void DeleteAll();

  class Number {
   public:
    explicit Number(const char* key, int fallback = 0) : m_key(key), m_fallback(fallback) {}
    operator int() const { return GetInt(m_key, m_fallback); }
    Number& operator=(int value) { return SetInt(m_key, value), *this; }

   private:
    const char* const m_key;
    const int m_fallback;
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
  Number PendingLevelCoinReportCount{"PendingLevelCoinReportCount"};
  Number PendingInfiniteLevelCoinReportCount{"PendingInfiniteLevelCoinReportCount"};
  Number AdTmpInterval{"AdTmpInterval", -1};
  Number LoginGuideCount{"login_guide_count"};
  Text AppPreviousVersion{"AppPreviousVersion"}, AppPreviousVersionCode{"PreviousAppVersionCode"};
  Text OSPreviousVersion{"OSPreviousVersion"};
  Text CurUserName{"UserName"};
  Date RewardAdShowTime{"normal_ad_show_time"}, RewardAdShouldShowTime{"reward_ad_should_show_time"};
  Date InterstitialAdShowTime{"interstitial_ad_show_time"};

  // By the name of the offer.
  int GetDoubleShownCount(std::string_view type) const;
  void SetDoubleShownCount(std::string_view type, int value);
  bool GetDoubleHasShown(std::string_view type) const;
  void SetDoubleHasShown(std::string_view type, bool value);

  // The first launch: stored when first asked for.
  std::string UserFirstTouchTimeStamp();
  std::string UserFirstLaunchVersionName(std::string_view current);
  std::string UserFirstLaunchVersionCode(std::string_view current);

  // What the attribution service says, as JSON: where the player came from.
  void GetAppFlyerEventAndSave(std::string_view jsonData);
};

}  // namespace db
