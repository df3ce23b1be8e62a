#include "activities/TimeActivityControllerManager.h"

#include <algorithm>

#include "activities/Activities.h"
#include "activities/PosterEvents.h"
#include "app/AppEvents.h"
#include "core/utils/Screen.h"
#include "engine/base/Guard.h"
#include "player/User.h"

namespace activities {

using app::EventDispatcher;
using engine::Guarded;
using engine::On;
using player::User;

namespace {
constexpr float STATE_CHECK_INTERVAL = 1;  // seconds
}

TimeActivityControllerManager::TimeActivityControllerManager() {
  m_managers = ActivityList::All().Managers();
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

void TimeActivityControllerManager::Init() {
  for (BaseTimeActivityManager* manager : m_managers) {
    Guarded(manager->Def.ActivityName, [&] {
      UpdateActivityControlInfo(*manager);
      if (m_isExcuteDataMigration) manager->OnUpgrade();
      manager->AllDataReady();
    });
  }
  m_isDataReady = true;
  m_isExcuteDataMigration = false;
}

// ---------------------------------------------------------------- each second

void TimeActivityControllerManager::OnFixedUpdate() {
  m_stateCheckTimer -= core::Utils::GetFixedUnscaledDeltaTime();
  if (m_stateCheckTimer >= 0) return;
  m_stateCheckTimer = STATE_CHECK_INTERVAL;
  ControlActivitiesState();
}

void TimeActivityControllerManager::ControlActivitiesState() {
  for (BaseTimeActivityManager* manager : m_managers) {
    Guarded(manager->Def.ActivityName, [&] { Control(*manager); });
  }
}

void TimeActivityControllerManager::Control(BaseTimeActivityManager& manager) {
  manager.CheckDownload();
  manager.Tick();
  const User& user = User::Instance();
  const auto infos = manager.Schedule().Infos();  // closing replaces them
  for (const TimeActivityControlInfo& info : infos) {
    if (info.InGamePauseTime && m_isUpdatePause) continue;
    if (user.MaxLevel < info.OpenLevel || user.ActiveDay < info.ActiveDay) continue;
    GoTo(manager, GetActivityStateControl(info.OpenType)->CheckNextState(manager.State(), info, [&] {
      return manager.MayOpen();
    }));
  }
}

void TimeActivityControllerManager::GoTo(BaseTimeActivityManager& manager, OutActivityStateInfo next) {
  const ActivityRecord record = manager.Record();
  const ActivityState state = record.State();
  const bool isSettling = state == ActivityState::SETTLE && !record.IsSettleFinish();
  if (next.State == state) return;
  switch (next.State) {
    case ActivityState::None:
      return record.SetState(ActivityState::None);
    case ActivityState::ON:
      if (isSettling || !User::Instance().AppTimeIsValid) return;
      record.SetOpened(User::Instance().AppTime, next.LoopNum);
      return manager.OpenActivity();
    case ActivityState::OFF:
      if (isSettling) return;
      record.SetClosed(User::Instance().AppTime);
      manager.CloseActivity();
      return UpdateActivityControlInfo(manager);  // the next rows can take over now
    case ActivityState::WAIT_SETTLE:
      record.SetState(ActivityState::WAIT_SETTLE);
      return manager.OnWaitSettle();
    case ActivityState::SETTLE:
      record.SetState(ActivityState::SETTLE);
      return manager.SettleActivity();
  }
}

void TimeActivityControllerManager::SetStateForce(int activityId, ActivityState state) {
  const ActivityRecord record(activityId);
  if (state == ActivityState::SETTLE) return;
  if (state == ActivityState::OFF) return record.SetClosed(User::Instance().AppTime);
  record.SetState(state);
  record.SetSettleFinish(false);
}

void TimeActivityControllerManager::OnUpdateMaxLevel() {
  for (BaseTimeActivityManager* manager : m_managers) {
    Guarded(manager->Def.ActivityName, [&] { manager->OnUpdateMaxLevel(); });
  }
}

// The records are gone already.
void TimeActivityControllerManager::ClearAll() {
  for (BaseTimeActivityManager* manager : m_managers) {
    manager->m_schedule.Clear();
    manager->HideIcon();
  }
  if (m_isDataReady) Init();
}

// ---------------------------------------------------------------- who runs

BaseTimeActivityManager* TimeActivityControllerManager::GetActivityManager(int activityId) const {
  const auto found =
      std::ranges::find(m_managers, activityId, [](auto* manager) { return manager->Def.ActivityID; });
  return found == m_managers.end() ? nullptr : *found;
}

ActivityState TimeActivityControllerManager::GetActivityStateByID(int activityId) const {
  const BaseTimeActivityManager* manager = GetActivityManager(activityId);
  return manager ? manager->State() : ActivityState::None;
}

const TimeActivityControlInfo* TimeActivityControllerManager::GetTimeActivityControlInfo(
    int controlId) const {
  for (const BaseTimeActivityManager* manager : m_managers) {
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
