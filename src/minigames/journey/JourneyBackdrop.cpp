/*
 * Shifts a node sideways by the camera's position and by the width beyond a phone's.
 */
#include "minigames/journey/JourneyBackdrop.h"

#include "core/GameServices.h"
#include "engine/draw/Camera.h"

namespace minigames {

void JourneyBackdrop::OnLate() {
  const engine::Camera* camera = core::GameServices::Current().Camera2D();
  if (!camera) return;
  constexpr float kPhone = 5.5f;  // half of what one shows from side to side
  const float wider = camera->orthographicSize * camera->Aspect() - kPhone;
  const float move = camera->GetNode().Position().x * distance + wider * float(side);
  const engine::Vec3 place = GetNode().LocalPosition();
  // Only the change since the last call is added, so the place it was given, or moved to since, is
  // kept.
  if (move != m_moved) GetNode().SetLocalPosition({place.x + move - m_moved, place.y, place.z});
  m_moved = move;
}

}  // namespace minigames
