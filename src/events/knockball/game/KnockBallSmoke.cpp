#include "events/knockball/game/KnockBallSmoke.h"

#include <utility>

#include "engine/scene/Node.h"
#include "events/knockball/game/KnockBallViewportInput.h"

namespace events {

// Whoever switches it on puts it in its place only then.
void KnockBallSmoke::OnLate() {
  KnockBallViewportInput* view = KnockBallViewportInput::Shown();
  if (!view || std::exchange(m_isShown, true)) return;
  view->ShowParticles(particles, GetNode().Position());
  if (jolt > 0) view->Jolt(jolt);
}

}  // namespace events
