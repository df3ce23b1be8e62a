#include "activities/TimeActivityControllerManager.h"

#include <algorithm>
#include <set>

#include "activities/Activities.h"
#include "activities/PosterEvents.h"
#include "app/AppEvents.h"
#include "assets/AssetManager.h"
#include "assets/DiskUtils.h"
#include "core/TypeName.h"
#include "core/utils/Screen.h"
#include "engine/base/Guard.h"
#include "net/cloud/QNDataSyncManager.h"
#include "player/UserEvents.h"
#include "ui/popups/AutoPopGathering.h"
#include "ui/popups/AutoPopSilence.h"

namespace activities {

using core::EventDispatcher;
using engine::On;

namespace {

constexpr float STATE_CHECK_INTERVAL = 1;  // seconds

const std::vector<BaseTimeActivityManager*>& Managers() { return ActivityList::All().Managers(); }

bool MayOpenPages(const IActivity& activity) {
  const std::string& only = TimeActivityControllerManager::OnlyPagesOf;
  const auto* event = dynamic_cast<const ActivityManagerBase*>(&activity);
  return only.empty() || (event && event->Def.ActivityName == only);
}

template <class Activity, class Action>
void Tell(const std::vector<Activity*>& activities, Action action) {
  for (Activity* activity : activities) {
    const ui::AutoPopSilence silence(!MayOpenPages(*activity));
    engine::Guarded(core::TypeName(typeid(*activity)), [&] { action(*activity); });
  }
}

}  // namespace

TimeActivityControllerManager::TimeActivityControllerManager() {
  ActivityList::All();  // they hear of their settings before the player is there
  EventDispatcher::AddListener(
      event::MistrelPoster_RemoteValueGet,
      On<&TimeActivityControllerManager::PosterCheckUpdateActivityControlInfo>(this));
  EventDispatcher::AddListener(
      event::MistrelPoster_RemoteValueGetRefreshTimeId,
      On<&TimeActivityControllerManager::PosterGetRemoteValueUpdateActivityControlInfo>(this));
  EventDispatcher::AddListener(app::event::AppUpdateDataMigration,
                               On<&TimeActivityControllerManager::AppUpgrade>(this));
  EventDispatcher::AddListener(player::event::MaxLevelAddSuccess,
                               On<&TimeActivityControllerManager::OnUpdateMaxLevel>(this));
}

template <class Action>
void TimeActivityControllerManager::ForAll(Action action) const {
  Tell(ActivityList::All().Everything(), action);
}

void TimeActivityControllerManager::Init() {
  ForAll([this](ActivityManagerBase& manager) { manager.Init(m_isExcuteDataMigration); });
  const bool hasRoom = assets::DiskUtils::HasEnoughSpace(1);
  if (!hasRoom) MakeRoom();
  ForAll([hasRoom](ActivityManagerBase& manager) {
    if (hasRoom || manager.IsItsTime()) manager.BeginDownHotfixRes();
  });
  m_isDataReady = true;
  m_isExcuteDataMigration = false;
}

void TimeActivityControllerManager::MakeRoom() const {
  std::set<std::string> needed, others;
  ForAll([&](const ActivityManagerBase& manager) {
    const std::vector<std::string> groups = manager.HotfixGroups();
    (manager.IsItsTime() ? needed : others).insert(groups.begin(), groups.end());
  });
  for (const std::string& group : others) {
    if (!needed.contains(group)) assets::AssetManager::TryCleanGroupAssets(group);
  }
}

void TimeActivityControllerManager::OnFixedUpdate() {
  m_stateCheckTimer -= core::Utils::GetFixedUnscaledDeltaTime();
  if (m_stateCheckTimer >= 0 || net::QNDataSyncManager::Instance().IsPullingData()) return;
  m_stateCheckTimer = STATE_CHECK_INTERVAL;
  const ui::AutoPopGathering gathering;
  ForAll([this](ActivityManagerBase& manager) { manager.OnSecond(m_isLevelPlayed); });
}

void TimeActivityControllerManager::RestartTick() {
  m_isLevelPlayed = false;
  m_stateCheckTimer = 0;  // what has rested goes on at once
}

void TimeActivityControllerManager::TickAtOnce() {
  RestartTick();
  OnFixedUpdate();
}

void TimeActivityControllerManager::OnUpdateMaxLevel() {
  ForAll([](ActivityManagerBase& manager) { manager.OnUpdateMaxLevel(); });
}

void TimeActivityControllerManager::ClearAll() {
  ForAll([](ActivityManagerBase& manager) { manager.Clear(); });
  if (m_isDataReady) Init();
}

// ---------------------------------------------------------------- levels

void TimeActivityControllerManager::OnLevelBegins() {
  Tell(ActivityList::All().OfLevels(), [](IActivity& activity) { activity.OnLevelBegins(); });
}
void TimeActivityControllerManager::OnLevelEnds(LevelEnd end) {
  Tell(ActivityList::All().OfLevels(), [end](IActivity& activity) { activity.OnLevelEnds(end); });
}

// ---------------------------------------------------------------- rows

void TimeActivityControllerManager::PosterCheckUpdateActivityControlInfo(int activityId) {
  BaseTimeActivityManager* manager = GetActivityManager(activityId);
  if (m_isDataReady && manager) manager->UpdateActivityControlInfo();
}

void TimeActivityControllerManager::PosterGetRemoteValueUpdateActivityControlInfo(int activityId) {
  BaseTimeActivityManager* manager = GetActivityManager(activityId);
  if (m_isDataReady && manager) manager->UpdateActivityControlInfoOnRemoteValueGet();
}

void TimeActivityControllerManager::OnApplyPulledActivityData() {
  for (BaseTimeActivityManager* manager : Managers()) manager->OnApplyPulledData();
}

// ---------------------------------------------------------------- who runs

BaseTimeActivityManager* TimeActivityControllerManager::GetActivityManager(int activityId) const {
  const auto found =
      std::ranges::find(Managers(), activityId, [](const auto* manager) { return manager->Def.ActivityID; });
  return found == Managers().end() ? nullptr : *found;
}

ActivityState TimeActivityControllerManager::GetActivityStateByID(int activityId) const {
  const BaseTimeActivityManager* manager = GetActivityManager(activityId);
  return manager ? manager->State() : ActivityState::None;
}

const TimeActivityControlInfo* TimeActivityControllerManager::GetTimeActivityControlInfo(
    int controlId) const {
  for (const BaseTimeActivityManager* manager : Managers()) {
    for (const TimeActivityControlInfo& info : manager->Schedule().Infos()) {
      if (info.ControlID == controlId) return &info;
    }
  }
  return nullptr;
}

std::vector<int> TimeActivityControllerManager::GetMutuallyActivityList(int mutuallyId) {
  std::vector<int> ids;
  if (mutuallyId < 1) return ids;
  for (const auto& row : config::GameTable::TimeActivityControllerTableAsset.Rows()) {
    if (row.MutuallyID == mutuallyId && std::ranges::count(ids, row.ActivityID) == 0) {
      ids.push_back(row.ActivityID);
    }
  }
  return ids;
}

bool TimeActivityControllerManager::CheckMutuallyID(int mutuallyId) const {
  return std::ranges::any_of(GetMutuallyActivityList(mutuallyId), [this](int activityId) {
    const BaseTimeActivityManager* manager = GetActivityManager(activityId);
    return manager && manager->IsActivityOpenByTime();
  });
}

}  // namespace activities
