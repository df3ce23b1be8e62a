#pragma once
// What is heard of a land: the sea where the player looks at water, birds over the green.
#include "engine/base/Fields.h"
#include "engine/sound/AudioSource.h"
#include "exploration/land/LandPlan.h"

namespace exploration {

class LandSounds : public engine::Component {
 public:
  engine::Ref<engine::AudioSource> sea, birds;
  FIELDS(sea, birds)

  void Show(int mapId) { m_plan = &LandPlan::Of(mapId); }
  void OnFrame() override;

 private:
  static void SetVolume(engine::AudioSource& source, float volume);
  const LandPlan* m_plan = nullptr;
  float m_sinceCheck = 0;
};

}  // namespace exploration
