#include "areas/LeavesOfPlace.h"

#include "areas/AreaScene.h"
#include "assets/AssetManager.h"
#include "engine/ui/Image.h"

namespace areas {

void LeavesOfPlace::OnLate() {
  const AreaScene& scene = AreaScene::Instance();
  if (m_areasId == scene.DisplayAreasId() || !scene.HasScene()) return;
  m_areasId = scene.DisplayAreasId();
  if (auto* picture = GetNode().Get<engine::Image>())
    picture->sprite = assets::AssetManager::LoadSprite(scene.Leaves());
}

}  // namespace areas
