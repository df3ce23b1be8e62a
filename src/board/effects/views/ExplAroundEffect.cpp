/*
 * Tweens the nodes of pieces away from a centre and back to where they stood, without touching the
 * pieces themselves. Distance from the centre decides the ring, and the ring decides both how far
 * a piece moves and when it starts.
 */
#include "board/effects/views/ExplAroundEffect.h"

#include <cmath>

#include "board/blockers/core/Blocker.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

constexpr float IDX_DELAY = 0.025f;  // seconds from ring to ring

bool CanBePushed(const Blocker& blocker) {
  return blocker.Mono() && !blocker.IsDestroy() && !blocker.Falling && blocker.CanMove() &&
         !blocker.IsNoColor() && !blocker.IsHasAttribute(BlockerAttribute::noMoveWithTwoSameColor);
}

}  // namespace

void ExplAroundEffect::StartExpl(engine::Vec3 centre, const std::vector<Blocker*>& blockers,
                                 const Push& push) {
  constexpr size_t kFew = 5;
  // On a weak phone with six pieces or more, every other one is left still to save tweens.
  const bool isHalf = blockers.size() > kFew && Level().Features().IsPhoneWeak();
  for (size_t i = 0; i < blockers.size(); i += isHalf ? 2 : 1) {
    const Blocker* blocker = blockers[i];
    if (!CanBePushed(*blocker)) continue;
    const engine::Vec3 home = blocker->LocalPosition(), way = home - centre;
    // A piece 1.4 away is in ring 2: with a force of 0.4 it moves by 0.0256 and starts 0.025 s
    // after ring 1, which moves by 0.16. Ring 0 is the centre itself, which has no direction to
    // go.
    const int ring = int(std::ceil(way.Length()));
    if (ring < 1 || ring > push.rings) continue;
    const float later = push.delay + float(ring - 1) * IDX_DELAY;
    engine::Node* node = &blocker->Mono()->GetNode();
    engine::KillTweens(node);
    engine::TweenMove(node, home + way.Normalized() * std::pow(push.force, 2.0f * float(ring)), push.duration)
        .SetDelay(later)
        .OnComplete([node, home, duration = push.duration] { engine::TweenMove(node, home, duration); });
  }
}

}  // namespace board
