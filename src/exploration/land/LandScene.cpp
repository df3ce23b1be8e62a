/*
 * Builds a land in steps spread over frames and keeps its sea moving for a while after a touch.
 * Show frames the camera, fills the cloud mask that the ground and the clouds are then handed, and
 * has the ways loaded before the roles enter. A user input event or a change of the mask refills
 * m_awake; OnFrame runs it down and gives the ground a clock that slows and then stands.
 */
#include "exploration/land/LandScene.h"

#include <set>

#include "assets/AssetManager.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandTables.h"
#include "storage/TagWire.h"

namespace exploration {

using engine::NextFrame;
using engine::On;

engine::Task<> LandScene::Show(int mapId, const LandRecords& records) {
  const engine::CancelToken alive = Alive();
  camera->Init();
  const auto* row = config::GameTable::FogExplorationMapInitTableAsset.Lookup(mapId);
  if (row) {
    camera->SetCameraBounds({float(row->LeftBottomX), float(row->LeftBottomY)},
                            {float(row->RightTopX), float(row->RightTopY)});
    camera->SetCameraPos(row->CameraInitPosition);
    camera->SetCameraOrthographicSize(row->CameraInitSize);
  }
  ShowClouds(mapId, records);
  co_await NextFrame(alive);
  ground->Show(mapId, *mask, records);
  co_await NextFrame(alive);
  clouds->Show(mapId, *mask);
  ground->LeaveOutBelow(*clouds);
  glints->Show(mapId, records);
  sounds->Show(mapId);
  co_await ways->Load(mapId, records);
  // Load isn't handed this token, so it is asked here before roles and things are used.
  if (alive.IsCancelled()) co_return;
  if (row) roles->Init(things.Get(), row->RoleInitIds);
}

void LandScene::ShowClouds(int mapId, const LandRecords& records) {
  const std::string name = engine::Format("FogExplorationMap_{}_MapCloudPointDatas", mapId);
  PBMapCloudPointConfig config;
  try {
    if (const auto bytes = assets::AssetManager::LoadTable(name)) {
      config = storage::FromTagWire<PBMapCloudPointConfig>(*bytes);
    } else {
      core::DebugView::Assert("LoadMapCloudPointBytesIfExists textAsset is null");
    }
  } catch (const storage::WireError& error) {
    core::DebugView::Assert(engine::Format("{} can't be read: {}", name, error.what()));
  }
  // Several points can share one area; the set passes an open area on once, in rising order.
  std::set<int> open;
  for (const PBMapCloudPointData& point : config.MapCloudPointList) {
    if (records.IsCloudAreaUnlocked(point.AreaGroupID)) open.insert(point.AreaGroupID);
  }
  // The list is moved away here, so the open areas have to be gathered before.
  mask->SetMapCloudPoints(std::move(config.MapCloudPointList));
  mask->UnlockAreaByMapInit({open.begin(), open.end()});
}

void LandScene::OnEnabled() {
  core::EventDispatcher::AddListener(event::OnFogExplorationMapUserInput, On<&LandScene::OnTouched>(this));
  mask->Changed.Add(On<&LandScene::OnCloudsChanged>(this));
}
void LandScene::OnDisabled() {
  core::EventDispatcher::RemoveListener(event::OnFogExplorationMapUserInput, On<&LandScene::OnTouched>(this));
  if (mask) mask->Changed.Remove(On<&LandScene::OnCloudsChanged>(this));
}
void LandScene::OnDestroyed() {
  if (roles) roles->Clear();
  if (camera) camera->Clear();
}

void LandScene::OnCloudsChanged() {
  OnTouched();
  clouds->Refresh();
  ground->RefreshScenery();
  glints->Refresh();
}

void LandScene::OnFrame() {
  if (m_awake <= 0) return;
  m_awake -= engine::Time::Delta();
  // m_awake is already lowered: with 4 seconds or more left the clock runs at full speed, with 2
  // left at half, and below zero it gains nothing.
  m_clock += engine::Time::Delta() * engine::Clamp01(m_awake / kCalm);
  ground->SetClock(m_clock);
}

}  // namespace exploration
