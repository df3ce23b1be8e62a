#pragma once
// Shows what lies behind it, bent: the air over a flame, the ring of a blast. Its material is of the pass "Distortion";
// the shader finds the picture so far as _SceneColor.
//
//   "ParticleRenderer": { "material": "Haze", "sortingLayer": "Effect" }, "Distortion": {}
//
// Only below the windows. While none is in sight, nothing is copied.
#include "engine/scene/Component.h"

namespace engine {

class Camera;

class Distortion final : public Component {
 public:
  static constexpr std::string_view Pass = "Distortion";
  void OnEnabled() override;
  void OnDisabled() override;

  // The places among the sorting layers at which this camera sees one, from back to front.
  static std::vector<int> LayersSeenBy(const Camera& camera);
  static bool HoldsCopy();  // of the picture; let go 20 seconds after the last one was seen
};

}  // namespace engine
