/*
 * Compares the versions of the system and the game with those kept in the player's preferences,
 * reports what differs and stores the new ones. It therefore needs the platform's values and the
 * player's data to be there already. A game start ends in one of three ways: nothing changed, a
 * first launch, or an update, and only an update sets the new-version flag and announces the
 * migration.
 */
#include "app/AppVersionChecker.h"

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/device/Platform.h"
#include "experiments/VXEventMgr.h"
#include "home/whatsnew/UpgradeVersionRewardManager.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace app {

using player::User;
using player::UserPrefs;

namespace {

constexpr const char* kFirstVersion = "app_info_first_launch_version_name";
constexpr const char* kFirstVersionCode = "app_info_first_launch_version_code";

// With nothing stored yet the version is kept without a report. Going from "14" to "15" reports
// "v14".
void CheckSystem() {
  const std::string before = UserPrefs::Instance().OSPreviousVersion;
  const std::string& now = Platform::Instance().DeviceOsVersion;
  if (before == now) return;
  if (!before.empty()) analytics::Report("os_update", {{"previous_os_version", "v" + before}});
  UserPrefs::Instance().OSPreviousVersion = now;
}

void AppVersionChanged() {
  const Platform& platform = Platform::Instance();
  UserPrefs::Instance().AppPreviousVersion = platform.VersionName;
  UserPrefs::Instance().AppPreviousVersionCode = platform.VersionCode;
  // Has to be read before the first version is written below, or no launch would count as the
  // first.
  const bool isFirst = UserPrefs::GetString(kFirstVersion).empty();
  User::Instance().InstallUser = !isFirst;
  if (isFirst) UserPrefs::SetString(kFirstVersion, platform.VersionName);
  // Checked apart from the name, so a player who has only the name stored gets the current code.
  if (UserPrefs::GetString(kFirstVersionCode).empty()) {
    UserPrefs::SetString(kFirstVersionCode, platform.VersionCode);
  }
}

}  // namespace

void CheckOSAndAppVersion() {
  const Platform& platform = Platform::Instance();
  const std::string name = UserPrefs::Instance().AppPreviousVersion;
  analytics::Report("app_launch", {{"event_state", name.empty() ? "first" : "other"}});
  CheckSystem();
  std::string code = UserPrefs::Instance().AppPreviousVersionCode;
  // Both must match: the same name with a new code still counts as an update.
  if (name == platform.VersionName && code == platform.VersionCode) return;
  auto& news = home::UpgradeVersionRewardManager::Instance();
  if (name.empty()) {
    news.StartUpgradeCheck(false, "", true);
    return AppVersionChanged();
  }
  // With no code stored, the current one stands in, so the report and the reward check don't get
  // an empty one.
  if (code.empty()) code = platform.VersionCode;
  analytics::Report("app_update",
                    {{"previous_app_version", name}, {"previous_app_version_code", code + "_c"}});
  news.StartUpgradeCheck(true, code, false);
  AppVersionChanged();
  User::Instance().IsNewVersion = true;
  experiments::VXEventMgr::Instance().IsUpgrade = User::Instance().IsPurchaseMode();
  // Comes last, so listeners find the stored versions and flags already up to date.
  core::EventDispatcher::Notify(event::AppUpdateDataMigration);
}

}  // namespace app
