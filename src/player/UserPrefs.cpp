/*
 * Reads and writes single preferences by key through engine::Preferences. A plain setter writes
 * the value and then has it saved through SaveWithThisStep, while a Number marked Soon leaves out
 * the flush. The facts of the first launch build on this: the first value is stored, and later
 * calls return it. Attribution data is written here too, and a new campaign goes on to User and
 * the systems that depend on it.
 */
#include "player/UserPrefs.h"

#include <algorithm>
#include <cctype>

#include "analytics/Report.h"
#include "core/utils/Texts.h"
#include "engine/base/Json.h"
#include "engine/files/Preferences.h"
#include "level/difficulty/predictor/CogvaneAggregator.h"
#include "player/User.h"
#include "storage/StorageManager.h"

namespace player {

using core::DateTime;
using engine::Preferences;

UserPrefs& UserPrefs::Instance() {
  static UserPrefs one;
  return one;
}

int UserPrefs::GetInt(std::string_view key, int fallback) { return Preferences::GetInt(key, fallback); }
std::string UserPrefs::GetString(std::string_view key) { return Preferences::GetString(key); }
float UserPrefs::GetFloat(std::string_view key) { return Preferences::GetFloat(key); }
bool UserPrefs::HasKey(std::string_view key) { return Preferences::HasKey(key); }
namespace {
void SaveWithThisStep() {
  db::PrefsDataBase::IsSave = true;
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}
}  // namespace

void UserPrefs::SetInt(std::string_view key, int value) {
  Preferences::SetInt(key, value), SaveWithThisStep();
}
void UserPrefs::SetString(std::string_view key, std::string_view value) {
  Preferences::SetString(key, value), SaveWithThisStep();
}
void UserPrefs::SetFloat(std::string_view key, float value) {
  Preferences::SetFloat(key, value), SaveWithThisStep();
}
void UserPrefs::DeleteAll() { Preferences::DeleteAll(), SaveWithThisStep(); }

// For Soon the value is set and marked but not flushed here, which spares counters that change
// during play a flush on each assignment.
UserPrefs::Number& UserPrefs::Number::operator=(int value) {
  if (m_saving == AtOnce) {
    SetInt(m_key, value);
  } else {
    Preferences::SetInt(m_key, value);
    db::PrefsDataBase::IsSave = true;
  }
  return *this;
}

UserPrefs::Date::operator DateTime() const {
  DateTime date;
  DateTime::TryParse(GetString(m_key), date);
  return date;
}

// Daily_Reward gives the key Daily_RewardDoubleRewardShownCount, so renaming a member of the enum
// loses the count stored under the old name.
int UserPrefs::GetDoubleShownCount(DoubleRewardType type) const {
  return GetInt(core::NameOf(type) + "DoubleRewardShownCount");
}
void UserPrefs::SetDoubleShownCount(DoubleRewardType type, int value) {
  SetInt(core::NameOf(type) + "DoubleRewardShownCount", value);
}
// Kept as an int: a missing key reads as 0, hence as not shown.
bool UserPrefs::GetDoubleHasShown(DoubleRewardType type) const {
  return GetInt(core::NameOf(type) + "DoubleRewardHasShown") != 0;
}
void UserPrefs::SetDoubleHasShown(DoubleRewardType type, bool value) {
  SetInt(core::NameOf(type) + "DoubleRewardHasShown", value);
}

// Reports first_open only when no time is stored, and stores one before that, so the next call
// returns early. A time already set through SetUserFirstTouchTimeStamp also keeps the report from
// being sent.
std::string UserPrefs::UserFirstTouchTimeStamp() {
  std::string time = GetString("first_touch_timestamp");
  if (!time.empty()) return time;
  time = DateTime::Now().ToString("yyyy-MM-ddTHH:mm:ss.fff0000K");
  SetString("first_touch_timestamp", time);
  analytics::Report("first_open");
  return time;
}

namespace {
// With 1.2 stored and 1.3 as current, it returns 1.2. An empty current is not stored, so a later
// call can still supply the first value.
std::string FirstValue(std::string_view key, std::string_view current) {
  std::string value = UserPrefs::GetString(key);
  if (value.empty() && !current.empty()) UserPrefs::SetString(key, value = current);
  return value;
}
}  // namespace

std::string UserPrefs::UserFirstLaunchVersionName(std::string_view current) {
  return FirstValue("app_info_first_launch_version_name", current);
}
std::string UserPrefs::UserFirstLaunchVersionCode(std::string_view current) {
  return FirstValue("app_info_first_launch_version_code", current);
}
// Replaces a time that is already stored, unlike the getter, which keeps it.
void UserPrefs::SetUserFirstTouchTimeStamp(std::string_view value) {
  if (!value.empty()) SetString("first_touch_timestamp", value);
}
void UserPrefs::SetUserFirstLaunchVersionName(std::string_view value) {
  if (!value.empty()) SetString("app_info_first_launch_version_name", value);
}
void UserPrefs::SetUserFirstLaunchVersionCode(std::string_view value) {
  if (!value.empty()) SetString("app_info_first_launch_version_code", value);
}

int UserPrefs::LevelPlayCount() { return User::Instance().LevelAttemptTime; }

void UserPrefs::GetAppFlyerEventAndSave(std::string_view jsonData) {
  if (jsonData.empty()) return;
  engine::Json data = engine::Json::Parse(jsonData, "attribution");
  // Must be read before the loop, which overwrites this key: afterwards the old and the new
  // campaign would look the same.
  std::string previousCampaign = GetString("user_property_af_campaign"),
              campaign = data["campaign"].AsString();
  for (auto [member, key] : {std::pair{"media_source", "user_property_af_media_source"},
                             {"campaign_id", "user_property_af_campaign_id"},
                             {"campaign", "user_property_af_campaign"},
                             {"af_siteid", "user_property_af_site_id"},
                             {"af_ad", "user_property_af_ad"},
                             {"advertising_id", "user_property_af_gaid"},
                             {"af_groupid", "user_property_af_adgroup_id"},
                             {"af_channel", "user_property_af_channel"},
                             {"af_status", "user_property_af_status"},
                             {"agency", "user_property_af_agency"}}) {
    std::string value = data[member].AsString();
    if (std::string_view(member) == "af_status") value = core::Utils::Lower(value);
    // An empty member leaves the earlier value in place. Writing to Preferences directly means one
    // flush after the loop instead of one for each key.
    if (!value.empty()) Preferences::SetString(key, value);
  }
  SaveWithThisStep();

  User& user = User::Instance();
  if (const std::string& link = data["deep_link_value"].AsString(); !link.empty())
    user.AfDeepLinkValue = link;
  if (previousCampaign != campaign) user.IsReportUserCampaign = false;
  // Also runs for an unchanged campaign as long as the flag is false. UserCampaign is set before
  // the dependent systems are told.
  if (!user.IsReportUserCampaign && !campaign.empty()) {
    user.UserCampaign = campaign;
    user.UpdateCampaignRelatedSystems();
  }
  level::CogvaneAggregator::Instance().OnAttributionKnown();
}

}  // namespace player
