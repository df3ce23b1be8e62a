#pragma once
// The game doesn't use this yet.
// Leaves out the effects of a text while it grows or shrinks, as when its window pops in, and brings them
// back once it stands.
#include <algorithm>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/ui/Graphic.h"

namespace ui {

class UIEffectAutoDisableOnScale : public engine::Component {
 public:
  float threshold = 0.01f;      // a change of scale between two frames that counts
  float delayTime = 0.1f;       // seconds without one until the effects are back
  bool autoFindEffects = true;  // those on its node and below, when it is created
  FIELDS(threshold, delayTime, autoFindEffects)

  void ManualRefreshEffects();  // finds them anew
  void SetThreshold(float value) { threshold = std::max(value, 0.001f); }
  void SetDelayTime(float value) { delayTime = std::max(value, 0.01f); }

  void OnFilled() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnLate() override;
  void OnDisabled() override { SwitchOn(); }

 private:
  void SwitchOff();
  void SwitchOn();
  std::vector<engine::Ref<engine::MeshEffect>> m_effects, m_switchedOff;
  float m_lastScaleY = 1;
  double m_backAt = 0;  // Time::Scaled
};

}  // namespace ui
