#pragma once
// The picture of a land: its ground, the clouds, the camera, the ways, and who walks there. What can be touched is put
// below `things` by whoever knows the rules.
//
//   engine::Node* node = engine::Instantiate("FogExplorationLandScene");
//   co_await node->Get<LandScene>()->Show(1, records);     // a piece in each frame
//
// The sea moves while the player does something, and comes to rest soon after: then nothing need be drawn.
#include "engine/base/Fields.h"
#include "exploration/land/LandClouds.h"
#include "exploration/land/LandGlints.h"
#include "exploration/land/LandGround.h"
#include "exploration/land/LandSounds.h"
#include "exploration/land/LandWays.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/land/RoleManager.h"

namespace exploration {

class LandScene : public engine::Component {
 public:
  engine::Ref<MapCameraController> camera;
  engine::Ref<RoleManager> roles;
  engine::Ref<LandWays> ways;
  engine::Ref<LandGround> ground;
  engine::Ref<MapCloudMask> mask;
  engine::Ref<LandClouds> clouds;
  engine::Ref<LandGlints> glints;
  engine::Ref<LandSounds> sounds;
  engine::Ref<engine::Node> things;
  FIELDS(camera, roles, ways, ground, mask, clouds, glints, sounds, things)

  // `records` say what is open, for as long as this is there.
  engine::Task<> Show(int mapId, const LandRecords& records);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void OnTouched() { m_awake = kAwake; }
  void OnCloudsChanged();
  void ShowClouds(int mapId, const LandRecords& records);

  // Seconds after the last touch; and of these, while the sea calms down.
  static constexpr float kAwake = 20, kCalm = 4;
  float m_awake = kAwake, m_clock = 0;
};

}  // namespace exploration
