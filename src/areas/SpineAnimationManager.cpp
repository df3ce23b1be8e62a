#include "areas/SpineAnimationManager.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "areas/AreaScene.h"
#include "assets/AssetManager.h"
#include "engine/sound/AudioSource.h"

namespace areas {

void SpineAnimationManager::OnCreated() {
  if (SpineAnim) SpineAnim->Events.Add(engine::On<&SpineAnimationManager::OnStateEvent>(this));
}

void SpineAnimationManager::OnStateEvent(engine::SkeletonEvent event) {
  if (event.name == "ShowEffect")
    return AreaScene::Instance().ShowEffect(event.argument, GetNode().Position());
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::MiniBuildBuild);
  if (auto sound = assets::AssetManager::LoadAssetSync<engine::Sound>(event.argument)) {
    GetNode().GetOrAdd<engine::AudioSource>()->PlayOneShot(sound);
  }
}

engine::Node* SpineAnimationManager_App1::OldLook(int buildId) const {
  const auto index = size_t(buildId - 1);
  return index < OldChangeObjs.size() ? OldChangeObjs[index].Get() : nullptr;
}

void SpineAnimationManager_App1::OnEnabled() {
  if (BgSoundId > 0) app::AudiosManager::Instance().PlayLoopSoundLimit(BgSoundId);
}

void SpineAnimationManager_App1::OnDisabled() {
  if (BgSoundId > 0) app::AudiosManager::Instance().StopLoopSound(BgSoundId);
}

}  // namespace areas
