#include "exploration/things/FogExplorationMapRoot.h"

#include "app/device/AudiosManager.h"
#include "core/GameServices.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandPin.h"
#include "exploration/land/LandTables.h"
#include "exploration/windows/UICtrlFogExploration.h"

namespace exploration {

using app::EventDispatcher;
using engine::On;
using engine::Vec3;

namespace {

constexpr float kUntilWay = 1;  // seconds, in which any touch says that the player knows where to go

FogExplorationActivityManager& Event() { return FogExplorationActivityManager::Instance(); }
FogExplorationRecordMapData& Kept() { return FogExplorationActivityData::Instance().RecordMapLastData; }

}  // namespace

engine::Task<bool> FogExplorationMapRoot::Init(int mapId) {
  if (Event().Land().IsEmpty() || !scene) co_return false;
  const engine::CancelToken alive = Alive();
  // What is pinned to the land lies below the windows: the same camera shows both.
  if (LandPin::Layer()) {
    LandPin::Layer()->GetInParent<engine::Canvas>()->camera = core::GameServices::Current().Camera2D();
  }
  co_await scene->Show(mapId, Event());
  if (alive.IsCancelled()) co_return false;
  auto* map = scene->things->Add<FogExplorationMap>();
  co_await map->InitItems();
  if (alive.IsCancelled()) co_return false;

  auto& data = FogExplorationActivityData::Instance();
  m_isFirstEntry = !data.IsAlreadyInMap;
  if (m_isFirstEntry) data.IsAlreadyInMap = true;
  PlaceAsLeft();
  Listen(true);
  const auto* row = config::GameTable::FogExplorationMapInitTableAsset.Lookup(mapId);
  if (row && row->MapLoopBGAudioID > 0) app::AudiosManager::Instance().PlayMusic(row->MapLoopBGAudioID);
  UICtrlFogExploration::OpenUI();
  co_return true;
}

void FogExplorationMapRoot::PlaceAsLeft() {
  if (m_isFirstEntry) return;
  if (Kept().LastCameraOrthoSize > 0) {
    EventDispatcher::Notify(event::SetCameraOrthoSizeDirectToTargetSize, Kept().LastCameraOrthoSize);
  }
  for (const auto& each : Kept().LastRolePos) {
    const Vec3 place(each.x, each.y);
    if (IRoleBase* role = scene->roles->GetRole(each.RoleId))
      role->TeleportToAndFace(place, place + Vec3(0, -1));
    if (&each == &Kept().LastRolePos[0]) EventDispatcher::Notify(event::SetCameraDirectionToTargetPos, place);
  }
}

void FogExplorationMapRoot::Clear() { Listen(false); }

void FogExplorationMapRoot::Listen(bool on) {
  if (std::exchange(m_isListening, on) == on) return;
  const auto listen = [on](auto event, auto handler) {
    on ? EventDispatcher::AddListener(event, handler) : EventDispatcher::RemoveListener(event, handler);
  };
  using Self = FogExplorationMapRoot;
  listen(event::OnCameraOrthoSizeChanged, On<&Self::OnCameraOrthoSizeChanged>(this));
  listen(event::OnFogExplorationRolePosChanged, On<&Self::OnFogExplorationRolePosChanged>(this));
}

void FogExplorationMapRoot::OnCameraOrthoSizeChanged(float size) { Kept().LastCameraOrthoSize = size; }

void FogExplorationMapRoot::OnFogExplorationRolePosChanged(int roleId, Vec3 position) {
  FogExplorationRecordVector2* kept = nullptr;
  for (auto& each : Kept().LastRolePos) {
    if (each.RoleId == roleId) kept = &each;
  }
  if (!kept) (kept = &Kept().LastRolePos.Add())->RoleId = roleId;
  kept->x = position.x;
  kept->y = position.y;
}

// A chapter whose end wasn't seen comes first; else the way to what can be done next.
void FogExplorationMapRoot::OnLoadingPresentationFinished() {
  Event().OnLandEntered();
  if (Event().ChapterToShow() > 0) return;
  for (const TaskRow* task : Event().CurMapRegionTaskDatas()) {
    if (Event().RemainingOf(*task) > 0) return ShowWayLater(task->TaskId, Alive()).Start();
  }
}

engine::Task<> FogExplorationMapRoot::ShowWayLater(int taskId, engine::CancelToken alive) {
  for (float waited = 0; waited < kUntilWay; waited += engine::Time::Delta()) {
    if (scene->camera->IsUserInteracting()) co_return;
    co_await engine::NextFrame(alive);
  }
  EventDispatcher::Notify(event::TriggerTimeLineTaskPathShow, taskId);
}

}  // namespace exploration
