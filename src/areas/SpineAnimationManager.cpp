#include "areas/SpineAnimationManager.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "areas/AreaScene.h"
#include "assets/AssetManager.h"
#include "engine/draw/SheetShape.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/sound/AudioSource.h"

namespace areas {

std::vector<engine::Rect> SeenParts(const engine::Node& node, const engine::Node* space) {
  std::vector<engine::Rect> parts;
  for (const auto* picture : node.AllInChildren<engine::SpriteRenderer>(true)) {
    if (!picture->sprite || picture->GetNode().Name().starts_with("Shad")) continue;
    engine::Affine place;
    for (const engine::Node* at = &picture->GetNode(); at && at != space; at = at->Parent())
      place = engine::Affine::From(at->LocalPosition(), at->LocalRotation(), at->LocalScale()) * place;
    for (const engine::Rect& part : engine::FilledParts(*picture->sprite))
      parts.push_back(engine::WorldBounds(place, part));
  }
  return parts;
}

void SpineAnimationManager::OnCreated() {
  if (!SpineAnim) return;
  SpineAnim->Events.Add(engine::On<&SpineAnimationManager::OnStateEvent>(this));
  m_parts = SeenParts(GetNode(), GetNode().Parent());
  for (const engine::Rect& part : m_parts) m_extent = engine::Around(m_extent, part);
}

void SpineAnimationManager::OnStateEvent(engine::SkeletonEvent event) {
  constexpr float kUsual = 3.2f, kSmallest = 0.6f, kLargest = 1.5f;  // units that an effect is made for
  AreaScene& scene = AreaScene::Instance();
  const engine::Vec2 middle = m_extent.Center();
  const float size = std::clamp(std::max(m_extent.width, m_extent.height) / kUsual, kSmallest, kLargest);
  const auto* place = GetNode().Get<engine::SortingGroup>();
  if (event.name == "ShowEffect") {
    scene.ShowEffect(event.argument, middle, size);
    return;
  }
  if (event.name == "ShowBehind") {
    scene.ShowEffect(event.argument, middle, size, place ? place->sortingOrder - 1 : 0);
    return;
  }
  if (event.name == "ShowDust") {
    scene.ShowDust(event.argument, m_parts, event.track ? event.track->timeScale : 1);
    return;
  }
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::MiniBuildBuild);
  if (auto sound = assets::AssetManager::LoadAssetSync<engine::Sound>(event.argument)) {
    GetNode().GetOrAdd<engine::AudioSource>()->PlayOneShot(sound);
  }
}

engine::Node* SpineAnimationManager_App1::OldLook(int buildId) const {
  const auto index = size_t(buildId - 1);
  return index < OldChangeObjs.size() ? OldChangeObjs[index].Get() : nullptr;
}

void SpineAnimationManager_App1::ShowLight(float seconds, const engine::Node* leaving) {
  std::vector<engine::Node*> left;
  for (const engine::Ref<engine::Node>& old : OldChangeObjs) {
    if (old && old->IsActive() && old.Get() != leaving) left.push_back(old.Get());
  }
  if (Shades.empty() || left.empty()) return;
  const size_t built = OldChangeObjs.size() - left.size();
  const size_t step = built * (Shades.size() + 1) / OldChangeObjs.size();
  const engine::Color light = step < Shades.size() ? Shades[step] : engine::Color{};
  for (engine::Node* old : left) {
    for (auto* picture : old->AllInChildren<engine::SpriteRenderer>(true)) {
      if (seconds > 0)
        engine::TweenColor(&picture->GetNode(), light, seconds);
      else
        picture->color = light;
    }
  }
}

void SpineAnimationManager_App1::OnEnabled() {
  if (BgSoundId > 0) app::AudiosManager::Instance().PlayLoopSoundLimit(BgSoundId);
}

void SpineAnimationManager_App1::OnDisabled() {
  if (BgSoundId > 0) app::AudiosManager::Instance().StopLoopSound(BgSoundId);
}

}  // namespace areas
