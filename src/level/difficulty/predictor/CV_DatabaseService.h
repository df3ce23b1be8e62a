#pragma once
// What the forecast of purchases is made from: a row for each event that says something of the player, and one for
// the phone and the campaign. In a file of its own, that only CV_EventCollector's worker uses.
//
// Everything throws db::SqliteException.
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "db/Sqlite.h"
#include "db/TableInfo.h"

namespace level {

struct RawEventRow {
  static constexpr db::TableInfo Table{.name = "events", .key = "id"};
  int64_t id = 0;  // given by the database
  int64_t ts = 0;  // Unix seconds
  int day_n = 0;   // of the player
  std::string action;
  int level = 0;  // the highest that is open; 0: none was known
  int hold_coins = 0, currency = 0;
  std::string params;  // an object of texts
  FIELDS(id, ts, day_n, action, level, hold_coins, currency, params)
};

struct UserProfileRow {
  static constexpr db::TableInfo Table{.name = "user_profile", .key = "id"};
  int64_t id = 1;  // there is but one
  int64_t first_touch_time = 0;
  std::string campaign, media_source, af_ad, os_version, language;
  int gpu_ram = 0, screen_height = 0, screen_width = 0;
  std::string device_category;
  int device_quality_level = 0;
  std::string country;
  FIELDS(id, first_touch_time, campaign, media_source, af_ad, os_version, language, gpu_ram, screen_height,
         screen_width, device_category, device_quality_level, country)
};

// A number, or a text that may be missing.
struct Feature {
  std::string_view name;
  std::variant<double, std::optional<std::string>> value;
};
using Features = std::vector<Feature>;

class CV_DatabaseService {
 public:
  static std::string Path();
  CV_DatabaseService();  // opens the file, and makes what is missing
  void ResetAllData();

  void InsertEvent(const RawEventRow& event);
  std::vector<RawEventRow> GetAllEvents();                // the oldest first
  int GetFirstEventLevel() { return EventLevel("ASC"); }  // 0: none is known
  int GetLastEventLevel() { return EventLevel("DESC"); }

  void UpsertUserProfile(const UserProfileRow& profile);  // forgets the version
  std::optional<UserProfileRow> GetUserProfile();
  std::string GetAggregationVersion();  // empty: none is kept
  void SetAggregationVersion(std::string_view version);

  // The player as the models see them when this level is won; always the same features, in the same order.
  Features QueryFeatures(int nodeLevel);

 private:
  int EventLevel(const char* order);
  std::unique_ptr<db::SqliteConnection> m_db;
};

}  // namespace level
