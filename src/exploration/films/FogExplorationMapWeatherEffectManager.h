#pragma once
// The weather on the land: rain, leaves and the like, that films bring and take away. What there is in the end of a film
// stays, also over visits.
#include <map>

#include "assets/ResourcePool.h"
#include "engine/particles/ParticleSystem.h"

namespace exploration {

// A kind of weather: particles that go with the camera. What falls already falls on when it stops.
class FogExplorationMapWeatherEffectAsset : public assets::AssetBehaviour {
 public:
  void Play(bool isOn);
  void Stop();  // and goes back to where it came from

 private:
  static constexpr float StopRecycleDelay = 1.5f;  // seconds
};

class FogExplorationMapWeatherEffectManager : public engine::Component {
 public:
  static FogExplorationMapWeatherEffectManager* Instance();  // null while no land is shown
  void Show(int weather, bool isOn);                         // by its number in the table
  void ShowAsKept();
  bool IsShown(int weather) const { return m_shown.contains(weather); }

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  void OnTouched();
  static constexpr float kAwake = 25;  // seconds after the last touch; then nothing need be drawn

  std::map<int, engine::Ref<FogExplorationMapWeatherEffectAsset>> m_shown;
  float m_awake = kAwake;
};

}  // namespace exploration
