#pragma once
// The land while the player is there: its picture, the things on it, and the window over it. FogExplorationState makes it
// behind the clouds that close over the screen, and drops it when the player leaves.
//
//   if (co_await root->Init(1)) ...      // false: there is no such land
#include "exploration/land/LandScene.h"
#include "exploration/things/FogExplorationMap.h"

namespace exploration {

class FogExplorationMapRoot : public engine::Component {
 public:
  engine::Ref<LandScene> scene;
  FIELDS(scene)

  engine::Task<bool> Init(int mapId);
  void BeginFirstVisit();                // with a story, which lies there before the curtain opens
  void OnLoadingPresentationFinished();  // the player sees it
  void Clear();                          // keeps how it looks

 private:
  void PlaceAsLeft();
  void OnCameraOrthoSizeChanged(float size);
  void OnFogExplorationRolePosChanged(int roleId, engine::Vec3 position);
  void Listen(bool on);
  engine::Task<> ShowWayLater(int taskId, float wait, engine::CancelToken alive);
  engine::Task<> WelcomeBack(engine::CancelToken alive);  // after half an hour
  engine::Task<> BeginStory(engine::CancelToken alive);
  void OnChapterBegins(int chapter);
  void OnClickFogCloud(engine::Vec3 point);

  bool m_isFirstEntry = false, m_isListening = false;
};

}  // namespace exploration
