/*
 * Turns the events of the same-colour effect into beams on the board. Each line event adds a beam
 * under the guid of the cell it starts from, and the finish event for that guid fades and gives
 * back the beams gathered there. The map in between is the only state, so beams stay until their
 * cell is reported as finished.
 */
#include "board/effects/views/LevelDisplayManager.h"

#include <cmath>

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

namespace board {
namespace {

using engine::Node;
using engine::Vec3;

constexpr int kSoundShot = 284, kVibrateSelected = 119;
constexpr float kShoot = 0.07f, kFade = 0.14f;  // seconds
constexpr float kThin = 0.4f;                   // of its width, once it has arrived

engine::Color ColorOf(int blockId) {
  switch (blockId) {
    case BlockerID::baseredid:
      return engine::Color::Hex(0xFF7A8E);
    case BlockerID::basegreenid:
      return engine::Color::Hex(0x8CF27A);
    case BlockerID::baseblueid:
      return engine::Color::Hex(0x7CC4FF);
    case BlockerID::baseyellowid:
      return engine::Color::Hex(0xFFE06A);
    case BlockerID::basepurpleid:
      return engine::Color::Hex(0xCB8CFF);
    default:
      return {};
  }
}

}  // namespace

LevelDisplayManager::LevelDisplayManager() {
  using core::EventDispatcher;
  EventDispatcher::AddListener(event::OnSameColorCreateLineEffect,
                               engine::On<&LevelDisplayManager::OnSameColorCreateLineEffect>(this));
  EventDispatcher::AddListener(event::OnSameColorEffectFinish,
                               engine::On<&LevelDisplayManager::OnSameColorEffectFinish>(this));
}

// The beam shoots to its piece, which then shakes in its light.
void LevelDisplayManager::OnSameColorCreateLineEffect(const SameColorLineDisplayInfo& info) {
  Level().Stage().PlayLimitSound(kSoundShot);
  Level().Stage().Vibrate(kVibrateSelected);
  Blocker* piece = info.curTiled->CanMoveBlocker;
  // The cell may be empty or hold another colour; only a piece of the beam's colour shakes.
  if (piece && piece->Color() == info.color) piece->PlaySameColorCrushShakeAnim(true);
  // An EffectView can be neither copied nor moved, so the views are built in place in a deque,
  // which doesn't move its elements as it grows at the end. A view without a node may stay in it;
  // the finish passes over its fade.
  EffectView& view = m_sameColorLightEffectDict[info.origionTiled->Guid()].emplace_back();
  Node* beam = view.Show(info.effectName, info.origionTiled->LocalPosition());
  if (!beam) return;
  const Vec3 way = info.curTiled->LocalPosition() - info.origionTiled->LocalPosition();
  // The picture lies along x, so its angle is that of the way: straight up, (0, 1), gives 90
  // degrees.
  beam->SetLocalAngle(std::atan2(way.y, way.x) * 180 / 3.14159265f);
  engine::KillTweens(beam);
  beam->SetLocalScale({0.05f, 1, 1});
  // The x scale becomes the distance: a way of (3, 4) stretches the beam to 5. It thins only after
  // it has arrived.
  engine::TweenScale(beam, {way.Length(), 1, 1}, kShoot).SetEase(engine::Ease::OutQuad).OnComplete([beam] {
    engine::TweenScale(beam, {beam->LocalScale().x, kThin, 1}, kFade);
  });
  if (Node* glow = beam->Find("Glow")) glow->Get<engine::SpriteRenderer>()->color = ColorOf(info.color);
}

void LevelDisplayManager::OnSameColorEffectFinish(int fromGuid) {
  auto beams = m_sameColorLightEffectDict.find(fromGuid);
  if (beams == m_sameColorLightEffectDict.end()) return;
  for (EffectView& view : beams->second) {
    if (Node* beam = view.Get()) {
      // A beam that is still shooting would otherwise go on stretching and then thin to kThin,
      // against the fade to 0.
      engine::KillTweens(beam);
      engine::TweenScale(beam, {beam->LocalScale().x, 0, 1}, kFade);
    }
    // The delay is as long as the fade, so the node goes back when it has been seen out. The view
    // is empty from here on, and the erase below doesn't push it again.
    view.Recycle(kFade);
  }
  m_sameColorLightEffectDict.erase(beams);
}

}  // namespace board
