#include "minigames/pins/PullPinsCollectors.h"

#include "app/device/AudiosManager.h"
#include "engine/base/Format.h"
#include "engine/scene/Node.h"
#include "engine/text/TextRenderer.h"
#include "minigames/journey/ConquerGirl.h"

namespace minigames {

void PullPinsCollector::OnCreated() {
  for (const auto& part : {back, front}) {
    if (part) part->size += size;
  }
  if (percent) percent->SetLocalPosition({0, -0.55f - size.y / 2});
  if (lock) lock->SetLocalPosition({0, 0.62f - size.y / 2});
}

void PullPinsCollector::OnProgressChanged(float progress) {
  app::AudiosManager::Instance().PlayLimitSound(landAudio);
  if (m_finished) return;
  m_finished = progress >= 1;
  if (animator) animator->Play(m_finished ? fullClip : landClip);
  if (m_finished && burnParticle) burnParticle->SetActive(true);
}

void ProgressText::OnProgressChanged(float progress) {
  GetNode().Get<engine::TextRenderer>()->text = engine::Format("{}%", int(progress * 100));
}

void CharacterSpinePlayer::OnStarted() {
  GetNode().GetInParent<PullPinsGame>()->GameStateChanged.Add(
      engine::On<&CharacterSpinePlayer::OnGameStateChanged>(this));
}

void CharacterSpinePlayer::OnGameStateChanged(MiniGameState state) {
  constexpr int kSucceedAudio = 438, kFailAudio = 439;
  const bool isWon = state == MiniGameState::Succeed;
  app::AudiosManager::Instance().PlayLimitSound(isWon ? kSucceedAudio : kFailAudio);
  if (auto* girl = GetNode().Get<ConquerGirl>())
    girl->Play(isWon ? SpineAniState::enHappy_Blink : SpineAniState::enFail_Sad);
}

}  // namespace minigames
