/*
 * Shows whether an advert is ready by a sprite and an endless motion. It asks again at every fixed
 * step while enabled, and stops the motion when disabled.
 */
#include "level/windows/AdvertTag.h"

#include "adverts/Adverts.h"
#include "assets/AssetManager.h"

namespace level {

using adverts::Adverts;

void AdvertTag::OnEnabled() { Show(Adverts::IsReady()); }

void AdvertTag::OnFixed() {
  const bool isReady = Adverts::IsReady();
  // Only a change restarts the motion; calling Show at each step would hold it at its beginning.
  if (isReady != m_isReady) Show(isReady);
}

void AdvertTag::OnDisabled() { m_motion.Kill(); }

void AdvertTag::Show(bool isReady) {
  m_isReady = isReady;
  // The old motion has to end before scale and angle are reset, or it would go on writing to them.
  // It may have stopped halfway through a pulse or turn.
  m_motion.Kill();
  GetNode().SetLocalScale(1);
  GetNode().SetLocalAngle(0);
  if (auto* image = GetNode().Get<engine::Image>()) {
    image->sprite = assets::AssetManager::LoadSprite(isReady ? readySprite : waitingSprite);
  }
  m_motion = isReady ? engine::TweenScale(&GetNode(), 1.15f, 0.45f).SetLoops(-1, engine::LoopType::Yoyo)
                     : engine::TweenTurn(&GetNode(), -360, 1.2f, engine::TurnMode::Beyond360)
                           .SetEase(engine::Ease::Linear)
                           .SetLoops(-1);
}

}  // namespace level
