#include "areas/MiniBuildManager.h"

#include <algorithm>

#include "account/gamecenter/OrvixGameCenter.h"
#include "app/AppEvents.h"
#include "areas/AreaContent.h"
#include "areas/AreaEvents.h"
#include "areas/Posters.h"
#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"
#include "config/ConvertorTool.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "config/tables/LevelTables.h"
#include "core/Call.h"
#include "core/DebugView.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "home/UICtrlHomepage.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/RewardManager.h"

namespace areas {

using config::GlobalTableID;
using core::EventDispatcher;
using player::User;

namespace {

constexpr int kDefaultOrder = 3, kDefaultOrderTestVersion = 3;

int OrderTestVersion() {
  return config::GameTable::GlobalConfigAsset.Param(GlobalTableID::MiniBuild_OrderTestVersion,
                                                    kDefaultOrderTestVersion);
}
int ResultOrder() {
  return config::GameTable::GlobalConfigAsset.Param(GlobalTableID::MiniBuild_ResultOrder, kDefaultOrder);
}

}  // namespace

void Poster_MiniBuildAreasConsume::RemoteValueGet() { MiniBuildManager::Instance().RefreshAllData(); }

MiniBuildManager::MiniBuildManager() {
  EventDispatcher::AddListener(player::event::OnChannelUpdateData,
                               engine::On<&MiniBuildManager::OnRelaunch>(this));
  EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                               engine::On<&MiniBuildManager::OnConnectivityChanged>(this));
}

// ---------------------------------------------------------------- start

void MiniBuildManager::Init() {
  m_isInitSuccess = true;
  OnRelaunch();
  TryReplenishDiamond();
}

void MiniBuildManager::OnRelaunch() {
  AppUpgradeHandler();
  OpenActivity();
  User::Instance().MiniBuildCurFinishBuildTask = 0;  // it stands by now
  RefreshAllData();
  CheckAllAreas();
}

void MiniBuildManager::OpenActivity() {
  User& user = User::Instance();
  if (user.MiniBuildCurAreasId != 0) return;
  user.MiniBuildCurAreasId = kFirstArea;
  user.MiniBuildAreasOrder = OrderTestVersion() < 2 ? core::Utils::RandomRange(1, 4) : ResultOrder();
}

// An earlier release tried several orders of the areas; who took part is brought to the one that was kept.
void MiniBuildManager::AppUpgradeHandler() {
  User& user = User::Instance();
  const int version = OrderTestVersion(), result = ResultOrder();
  const bool isNew = user.MiniBuildCurAreasId == 0;
  const bool isDone = isNew || user.MiniBuildOrderTestVersion >= version;
  if (isNew) user.MiniBuildOrderTestVersion = version;
  if (isDone && (user.MiniBuildAreasOrder != 1 || version == 1)) return;

  user.MiniBuildOrderTestVersion = version;
  const int order = std::max<int>(user.MiniBuildAreasOrder, 1);
  if (version == 3 && user.MiniBuildCurAreasId == kFirstArea && order != result) {
    RestartFirstArea(result);
  } else if (version == 3) {
    user.MiniBuildAreasOrder = result;
  } else if (version == 2 && result == 1) {
    user.MiniBuildAreasOrder = order == 2 ? 1 : order == 3 ? 4 : order;
  } else if (version == 2) {
    user.MiniBuildAreasOrder = order == 1 ? 2 : order;
  } else {
    user.MiniBuildAreasOrder = order;
  }
}

// What was spent on it is given back.
void MiniBuildManager::RestartFirstArea(int order) {
  User& user = User::Instance();
  int spent = 0;
  for (const MiniBuildTaskConfigData& task : CurrentTasks()) spent += task.IsFinished() ? task.BuildPrice : 0;
  user.MiniBuildCurFinishBuildTask = 0;
  user.MiniBuildAreasOrder = order;
  user.MiniBuildFinishBuild.Reset();
  user.MiniBuildIsResetProcess = true;
  if (spent > 0)
    rewards::RewardManager::Instance().SendRewardByNum(rewards::BoostProductId::Diamond, spent, "");
}

void MiniBuildManager::RefreshAllData() {
  if (config::GameTable::MiniBuildAreasTableAsset.IsEmpty())
    core::DebugView::assertSampled("MiniBuildAreasTableAsset empty!");
  RepairFinishAreasData();
  EventDispatcher::Notify(home::event::OnRefreshHomepageUI);
}

// The area that is being built isn't finished. What was paid there stays.
void MiniBuildManager::RepairFinishAreasData() {
  std::vector<int> areas = FinishedAreas();
  const int current = User::Instance().MiniBuildCurAreasId;
  if (std::erase(areas, current) == 0) return;
  SetFinishedAreas(areas);
  core::DebugView::assertSampled(engine::Format("[MiniBuildUnlock] Repaired FinishAreas={}, CurAreasId={}",
                                                User::Instance().MiniBuildFinishAreas.Get(), current));
}

void MiniBuildManager::SetFinishedAreas(const std::vector<int>& areas) {
  User::Instance().MiniBuildFinishAreas = config::ConvertorTool::ListToString(areas, ':');
}

std::vector<int> MiniBuildManager::FinishedAreas() const {
  std::vector<int> areas;
  for (const std::string& text :
       config::ConvertorTool::StringToList_String(User::Instance().MiniBuildFinishAreas.Get(), ':')) {
    const int id = std::atoi(text.c_str());  // 0, of which there is none, for what is no number
    const bool isKnown = std::find(areas.begin(), areas.end(), id) != areas.end();
    if (!isKnown && GetAreasConfigData(id)) areas.push_back(id);
  }
  return areas;
}

// ---------------------------------------------------------------- all areas

const MiniBuildAreasData* MiniBuildManager::GetAreasConfigData(int areasId) const {
  return config::GameTable::MiniBuildAreasTableAsset.Lookup(areasId);
}

const MiniBuildAreasData* MiniBuildManager::GetCurAreasCfg() const {
  return GetAreasConfigData(User::Instance().MiniBuildCurAreasId);
}

bool MiniBuildManager::GetAreasIsFinish(int areasId) const {
  const std::vector<int> areas = FinishedAreas();
  return std::find(areas.begin(), areas.end(), areasId) != areas.end();
}

MiniBuildManager::AreaList MiniBuildManager::Sequence() const {
  AreaList areas;
  for (int id : FinishedAreas()) areas.push_back(GetAreasConfigData(id));
  if (const MiniBuildAreasData* current = GetCurAreasCfg()) areas.push_back(current);
  const auto met = std::ptrdiff_t(areas.size());
  for (const MiniBuildAreasData& area : config::GameTable::MiniBuildAreasTableAsset.Rows()) {
    if (std::find(areas.begin(), areas.begin() + met, &area) == areas.begin() + met) areas.push_back(&area);
  }
  std::stable_sort(areas.begin() + met, areas.end(),
                   [](const auto* a, const auto* b) { return a->Order() < b->Order(); });
  return areas;
}

MiniBuildManager::AreaList MiniBuildManager::GetAreasDisplayList() const {
  AreaList areas = Sequence();
  std::reverse(areas.begin(), areas.end());
  const int current = User::Instance().MiniBuildCurAreasId;
  std::erase_if(areas, [&](const MiniBuildAreasData* area) {
    return area->AreasId != current && !GetAreasIsFinish(area->AreasId) && !IsAreaUnlockedByLevel(*area);
  });
  return areas;
}

int MiniBuildManager::GetCurAreasIndex() const {
  const AreaList areas = GetAreasDisplayList();
  return int(std::find(areas.begin(), areas.end(), GetCurAreasCfg()) - areas.begin());
}

const MiniBuildAreasData* MiniBuildManager::GetNextAreasCfg() const {
  const AreaList areas = GetAreasDisplayList();
  const auto current = std::find(areas.begin(), areas.end(), GetCurAreasCfg());
  return current == areas.begin() || current == areas.end() ? nullptr : *std::prev(current);
}

int MiniBuildManager::GetAreasOrderById(int areasId) const {
  const AreaList areas = Sequence();
  const auto at = std::find(areas.begin(), areas.end(), GetAreasConfigData(areasId));
  return at == areas.end() ? 1 : int(at - areas.begin()) + 1;
}

int MiniBuildManager::GetAreasConsumeById(int areasId) const {
  const auto* row = config::GameTable::MiniBuildAreasConsumeTableAsset.Lookup(GetAreasOrderById(areasId));
  return row && !row->TotalConsumeList.empty() ? row->TotalConsumeList.front() : 0;
}

int MiniBuildManager::GetMaxValidLevel() const {
  return std::min<int>(User::Instance().OpenMaxLevel,
                       config::GameTable::LevelConfigTableAsset.Lookup().MaxDesignLevel);
}

bool MiniBuildManager::IsAreaUnlockedByLevel(const MiniBuildAreasData& area) const {
  const auto* row = config::GameTable::MiniBuildAreasConsumeTableAsset.Lookup(area.Order());
  return row && GetMaxValidLevel() >= row->UnlockLevel &&
         config::GameTable::MiniBuildTableAsset.HasBuilds(area.AreasId);
}

void MiniBuildManager::OnUpdateMaxOpenLevel() {
  if (!m_isInitSuccess) return;
  RefreshAllData();
  CheckAllAreas();
  EventDispatcher::Notify(event::RefreshAreaListOnMaxLevelUpdated);
}

// ---------------------------------------------------------------- the next area

bool MiniBuildManager::IsExistTargetAreaData(int areasId) const {
  if (areasId == kFirstArea) return true;
  const std::string group = AreaContent::GroupOf(areasId);
  const bool isHis = areasId == User::Instance().MiniBuildCurAreasId;
  return (isHis && assets::AssetManager::Supply().IsGroupHere(group)) ||
         assets::AssetManager::IsGroupReady(group, true);
}

bool MiniBuildManager::CheckIsCanUnlockAreas() const {
  const MiniBuildAreasData* next = GetNextAreasCfg();
  return next && IsAllBuildTaskFinish() && IsExistTargetAreaData(next->AreasId);
}

bool MiniBuildManager::IsShowNetWorkTag() const {
  return IsAllBuildTaskFinish() && GetNextAreasCfg() && !CheckIsCanUnlockAreas();
}

// The current area, the next one, and the last one, whose film may be asked for. Of the others the cards.
void MiniBuildManager::CheckAllAreas() {
  const AreaList areas = GetAreasDisplayList();
  const int index = GetCurAreasIndex();
  for (int i = std::max(0, index - 1); i < std::min(int(areas.size()), index + 2); ++i) {
    const int id = areas[size_t(i)]->AreasId;
    assets::AssetManager::StartDownloadGroup(AreaContent::GroupOf(id), [id] {
      AreaContent::OnAreaCame(id);
      EventDispatcher::Notify(home::event::OnRefreshHomepageUI);
    });
  }
  for (const MiniBuildAreasData& area : config::GameTable::MiniBuildAreasTableAsset.Rows()) {
    assets::AssetManager::StartDownloadGroup(AreaContent::CardsOf(area.AreasId));
  }
}

// What failed to come without a connection is asked for again.
void MiniBuildManager::OnConnectivityChanged(bool isConnected) {
  if (isConnected && m_isInitSuccess) CheckAllAreas();
}

// Areas finished before the last one can be fetched again, should their film be asked for.
void MiniBuildManager::ClearUnusedAreasRes() {
  const AreaList areas = GetAreasDisplayList();
  for (size_t i = size_t(GetCurAreasIndex()) + 2; i < areas.size(); ++i) {
    if (areas[i]->AreasId != kFirstArea)
      assets::AssetManager::TryCleanGroupAssets(AreaContent::GroupOf(areas[i]->AreasId));
  }
}

std::string MiniBuildManager::CurrentAreaContent() const {
  return AreaContent::GroupOf(User::Instance().MiniBuildCurAreasId);
}

void MiniBuildManager::UnlockNextAreas() {
  const MiniBuildAreasData* next = GetNextAreasCfg();
  if (!next || !CheckIsCanUnlockAreas()) return;
  User& user = User::Instance();
  std::vector<int> finished = FinishedAreas();
  finished.push_back(user.MiniBuildCurAreasId);
  SetFinishedAreas(finished);
  core::Call<&account::OrvixGameCenter::UpdateMiniBuildAchievementChange>();
  user.MiniBuildCurAreasId = next->AreasId;
  user.MiniBuildFinishBuild.Reset();
  user.MiniBuildCurFinishBuildTask = 0;
  user.MiniBuildCurAreaIsPlayOpenDialog = 0;
  RefreshAllData();
  CheckAllAreas();
  user.CheckPopPraiseWindow();
  ClearUnusedAreasRes();
}

}  // namespace areas
