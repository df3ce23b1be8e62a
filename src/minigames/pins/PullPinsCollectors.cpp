/*
 * Turns the progress of a level of pins into pictures, sound and words. Collectors and the
 * percentage react to each change of progress. The girl instead follows the falling things frame
 * by frame while the game is ongoing, and takes her final pose when its state changes. She needs a
 * PullPinsGame above her.
 */
#include "minigames/pins/PullPinsCollectors.h"

#include "app/device/AudiosManager.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "engine/text/TextRenderer.h"
#include "minigames/journey/ConquerGirl.h"
#include "minigames/pins/PullPinsEntities.h"

namespace minigames {

void PullPinsCollector::OnCreated() {
  for (const auto& part : {back, front}) {
    if (part) part->size += size;
  }
  Rise(0);
  if (percent) percent->SetLocalPosition({0, -0.55f - size.y / 2});
  if (lock) lock->SetLocalPosition({0, 0.62f - size.y / 2});
}

void PullPinsCollector::Rise(float progress) {
  constexpr float kEmbers = 0.34f;  // of the whole height, while it is empty
  if (!rises) return;
  // The lower edge stays put while the top rises. With height 3 and nothing in it, the picture is
  // 1.02 high and its middle lies at -0.99, so it starts at -1.5.
  rises->size = {size.x, size.y * (kEmbers + (1 - kEmbers) * progress)};
  rises->GetNode().SetLocalPosition({0, (rises->size.y - size.y) / 2});
}

void PullPinsCollector::OnProgressChanged(float progress) {
  Rise(progress);
  app::AudiosManager::Instance().PlayLimitSound(landAudio);
  // Later arrivals still sound, but they must not replace the full clip.
  if (m_finished) return;
  m_finished = progress >= 1;
  if (animator) animator->Play(m_finished ? fullClip : landClip);
  if (m_finished && burnParticle) burnParticle->SetActive(true);
}

void ProgressText::OnProgressChanged(float progress) {
  // Cut off and not rounded, so 0.996 still reads 99%.
  GetNode().Get<engine::TextRenderer>()->text = engine::Format("{}%", int(progress * 100));
}

void CharacterSpinePlayer::OnStarted() {
  GetNode().GetInParent<PullPinsGame>()->GameStateChanged.Add(
      engine::On<&CharacterSpinePlayer::OnGameStateChanged>(this));
  if (eyes) m_eyes = eyes->LocalPosition();
}

engine::Vec2 CharacterSpinePlayer::WhatMoves() const {
  constexpr float kFalls = 2;  // units a second
  const auto* game = GetNode().GetInParent<PullPinsGame>();
  engine::Vec2 sum;
  float count = 0;
  for (const BaseEntity* thing : game->Things()) {
    if (thing->Speed() < kFalls) continue;
    sum += thing->GetNode().Position().XY();
    ++count;
  }
  // Without the fallback a still level would divide by zero.
  return count > 0 ? sum / count : game->GetNode().Position().XY();
}

void CharacterSpinePlayer::OnFrame() {
  constexpr float kStraightDown = -8, kAside = 34, kEyes = 0.05f, kQuick = 6;  // degrees, units, a second
  const auto* game = GetNode().GetInParent<PullPinsGame>();
  if (!head || !eyes || game->GameState() != MiniGameState::Ongoing) return;
  // Within one unit the look weakens instead of jumping to full length; further away only the
  // direction counts, so (3, 4) gives (0.6, 0.8).
  const engine::Vec2 away = WhatMoves() - head->Position().XY(), way = away / std::max(away.Length(), 1.0f);
  if ((way - m_looks).Length() < 0.01f) return;
  // At 60 frames a second this covers a tenth of the way each time. The limit of 1 keeps a long
  // frame from overshooting.
  m_looks += (way - m_looks) * std::min(1.0f, kQuick * engine::Time::Delta());
  head->SetLocalAngle(kStraightDown + kAside * m_looks.x);
  eyes->SetLocalPosition(m_eyes + engine::Vec3(m_looks.x * kEyes, -kEyes));
}

void CharacterSpinePlayer::OnGameStateChanged(MiniGameState state) {
  constexpr int kSucceedAudio = 438, kFailAudio = 439, kCheersAudio = 483;
  const bool isWon = state == MiniGameState::Succeed;
  app::AudiosManager::Instance().PlayLimitSound(isWon ? kSucceedAudio : kFailAudio);
  if (isWon) app::AudiosManager::Instance().PlayLimitSound(kCheersAudio);
  // OnFrame moves the eyes only while the game is ongoing, so they stay straight from here on.
  if (eyes) eyes->SetLocalPosition(m_eyes);
  if (const auto* girl = GetNode().Get<ConquerGirl>())
    girl->GirlSpineAnim->SetAnimation(0, isWon ? "CheersAtWell" : "SadAtWell", true);
}

}  // namespace minigames
