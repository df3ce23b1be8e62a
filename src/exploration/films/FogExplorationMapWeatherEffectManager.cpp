#include "exploration/films/FogExplorationMapWeatherEffectManager.h"

#include "config/GameTable.h"
#include "engine/loop/Time.h"
#include "engine/sound/AudioSource.h"
#include "exploration/FogExplorationActivityData.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/MapCameraController.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;

namespace {

engine::Ref<FogExplorationMapWeatherEffectManager> s_weather;

}  // namespace

void FogExplorationMapWeatherEffectAsset::Play(bool isOn) {
  for (engine::ParticleSystem* system : GetNode().AllInChildren<engine::ParticleSystem>()) {
    if (isOn != system->IsPlaying()) isOn ? system->Play(false) : system->Stop(false);
  }
  if (auto* sound = GetNode().Get<engine::AudioSource>()) isOn ? sound->Play() : sound->Stop();
}
void FogExplorationMapWeatherEffectAsset::Stop() {
  Play(false);
  Recycle(StopRecycleDelay);
}

FogExplorationMapWeatherEffectManager* FogExplorationMapWeatherEffectManager::Instance() {
  return s_weather.Get();
}

void FogExplorationMapWeatherEffectManager::OnEnabled() {
  s_weather = this;
  EventDispatcher::AddListener(event::OnFogExplorationMapUserInput,
                               On<&FogExplorationMapWeatherEffectManager::OnTouched>(this));
}
void FogExplorationMapWeatherEffectManager::OnDisabled() {
  EventDispatcher::RemoveListener(event::OnFogExplorationMapUserInput,
                                  On<&FogExplorationMapWeatherEffectManager::OnTouched>(this));
  if (s_weather.Get() == this) s_weather = nullptr;
}

void FogExplorationMapWeatherEffectManager::Show(int weather, bool isOn) {
  OnTouched();
  const auto shown = m_shown.find(weather);
  if ((shown != m_shown.end()) == isOn) return;
  if (!isOn) {
    if (shown->second) shown->second->Stop();
    m_shown.erase(shown);
    return;
  }
  const auto* row = config::GameTable::FogExplorationMapWeatherEffectTableAsset.Lookup(weather);
  MapCameraController* camera = MapCameraController::Instance();
  if (!row || !camera) return;
  engine::Node* parent = row->NeedFollowCameraMove == 1 ? &camera->GetNode() : &GetNode();
  auto* effect =
      assets::ResourcePool::Instance().Pop<FogExplorationMapWeatherEffectAsset>(row->PrefabName, parent);
  if (!effect) return;
  effect->GetNode().SetLocalPosition({0, 0, 1});
  effect->SetActive(true);
  effect->Play(true);
  m_shown[weather] = effect;
}

void FogExplorationMapWeatherEffectManager::ShowAsKept() {
  const auto& kept = FogExplorationActivityData::Instance().CurPlayWeatherEffect;
  for (const auto& row : config::GameTable::FogExplorationMapWeatherEffectTableAsset.Rows()) {
    Show(row.ID, kept.Contains(row.ID));
  }
}

void FogExplorationMapWeatherEffectManager::OnTouched() {
  if (std::exchange(m_awake, kAwake) > 0) return;
  for (const auto& [weather, effect] : m_shown) {
    if (effect) effect->Play(true);
  }
}

// It calms down once nobody has touched the land for a while.
void FogExplorationMapWeatherEffectManager::OnFrame() {
  if (m_awake <= 0 || (m_awake -= engine::Time::Delta()) > 0) return;
  for (const auto& [weather, effect] : m_shown) {
    if (effect) effect->Play(false);
  }
}

}  // namespace exploration
