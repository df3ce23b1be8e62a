/*
 * Brings newly served levels into use while the game runs. Fetch starts the updates, Tick watches
 * them from step to step, and Take runs once the game stands quietly at home: it asks the served
 * content to switch, reads the level tables again and then tells the level managers and the
 * homepage. GiveUp goes the other way, dropping the served levels and reading the same tables
 * anew. Where there is no current ServedContent, these entry points do nothing.
 */
#include "app/NewLevels.h"

#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
#include "assets/served/ServedContent.h"
#include "config/GameTable.h"
#include "core/Call.h"
#include "engine/base/Format.h"
#include "home/UICtrlHomepage.h"
#include "level/difficulty/LevelSegmentManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelVersions.h"
#include "player/User.h"

namespace app {
namespace {

using assets::ServedContent;
using player::User;

// The first spans the wait inside Take, so that a later Tick doesn't start a second one. The other
// holds the last answer of AreLevelsComing.
bool s_isTaking = false, s_wereComing = false;

bool IsQuietAtHome() {
  return AppStateManager::Instance().IsMainState() && !LoadingManager::Instance().IsInterluding();
}

// Reports and replays say it. One without a version keeps the last one.
void KeepVersion() {
  const std::string version = config::GameTable::LoadLevelVersionConfig();
  if (!version.empty()) User::Instance().LevelConfigVersion = version;
}

void ReadLevelTables() {
  config::GameTable::LoadLevelConfigTable();
  level::LoadLevelVersions();
  config::GameTable::LoadLevelColorTable();
  config::GameTable::AsyncReloadLevelFuuuTable();
  config::GameTable::ReloadGuideTables();
  config::GameTable::CheckLoadGuideTable(config::LevelGroupType::enDefaultLevel);
  CountLevelsAnew();
  core::Call<&KeepVersion>();
}

engine::Task<> Take() {
  s_isTaking = true;
  const bool isTaken = co_await ServedContent::Current()->TakeNewLevels();
  s_isTaking = false;
  if (!isTaken) co_return;
  ReadLevelTables();
  // Put together only after ReadLevelTables, since KeepVersion may have renewed the version there.
  const std::string which =
      engine::Format("Apply Level {}: {}", level::LevelSegmentManager::Instance().GetLevelConfigGroup(),
                     User::Instance().LevelConfigVersion.Get());
  analytics::Report("Hotfix_Update", {{"update_result", which}});
  core::Call<&level::LevelSegmentManager::TryAddGameGroupingUpdateEvent>();
  core::Call<&User::OnRemoteConfigFileLoaded>();
  // The player may have left home during the wait. The tables are renewed all the same, only the
  // refresh is left out.
  if (!IsQuietAtHome()) co_return;
  core::Call<&level::InfiniteLevelsManager::Refresh>();
  core::EventDispatcher::Notify(home::event::OnRefreshHomepageUI);
}

}  // namespace

void NewLevels::OnLogin() { KeepVersion(); }

void NewLevels::Fetch() {
  ServedContent* content = ServedContent::Current();
  if (!content) return;
  content->Update().Start();
  content->UpdateLevels(level::LevelSegmentManager::Instance().GetLevelConfigGroup()).Start();
}

void NewLevels::Tick() {
  ServedContent* content = ServedContent::Current();
  if (!content) return;
  // The exchange stores the new answer and returns the old one, so the homepage is refreshed once
  // when levels begin to come and once when they stop.
  if (const bool areComing = content->AreLevelsComing(); std::exchange(s_wereComing, areComing) != areComing)
    core::EventDispatcher::Notify(home::event::OnRefreshHomepageUI);
  if (!s_isTaking && IsQuietAtHome() && content->HasNewLevels()) Take().Start();
}

bool NewLevels::GiveUp() {
  if (!ServedContent::Current() || !ServedContent::Current()->DropLevels()) return false;
  ReadLevelTables();
  return true;
}

bool NewLevels::AreComing() {
  return ServedContent::Current() && ServedContent::Current()->AreLevelsComing();
}

}  // namespace app
