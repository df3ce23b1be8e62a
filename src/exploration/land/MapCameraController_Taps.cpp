// What a tap on the land is for, and whether the explorer is in the picture.
#include "engine/loop/Time.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/land/MapCloudMask.h"
#include "exploration/land/RoleManager.h"
#include "exploration/land/TapArea.h"

namespace exploration {

using core::EventDispatcher;

// A tap has one receiver: a TapArea at the point comes first, then the clouds, then the bare
// ground if that is clickable.
void MapCameraController::ProcessClick(Vec2 screen) {
  constexpr float kMostlyGone = 0.5f;
  Vec3 point = ToWorld(screen);
  point.z = 0;
  const MapCloudMask* clouds = MapCloudMask::Instance();
  // Without a mask nothing counts as clouded. With one, a dissolve of 0.3 is still cloud, and 0.5
  // is already open land.
  const bool isUnderClouds = clouds && clouds->SampleDissolveAtWorldPos(point) < kMostlyGone;
  if (TapArea* area = TapArea::Find(point.XY(), isUnderClouds)) {
    area->Tapped.Notify("Tapped");
  } else if (isUnderClouds) {
    EventDispatcher::Notify(event::OnClickFogCloud, point);
  } else if (m_isMapGroundClickable) {
    EventDispatcher::Notify(event::OnClickMapGround, point.XY());
  }
}

void MapCameraController::CheckCurrentRoleVisibility() {
  if (++m_roleCheckFrameCounter < ROLE_CHECK_FRAME_INTERVAL) return;
  m_roleCheckFrameCounter = 0;
  const RoleManager* roles = RoleManager::Instance();
  const IRoleBase* role = roles ? roles->CurrentRole() : nullptr;
  const bool isInView = role && !Common(role->Bounds(), Eye().View()).IsEmpty();
  if (isInView != m_isCurrentRoleInView) {
    m_isCurrentRoleInView = isInView;
    if (isInView) m_roleOutOfViewTimer = 0;
    EventDispatcher::Notify(event::OnCurrentRoleInViewChanged, isInView);
  }
  if (isInView || !role) return;
  // Only one frame in three gets here, so its time counts threefold: at 0.02 seconds a frame each
  // check adds 0.06, and the timeout of 3 comes after about 50 checks. Without a role the sum
  // stands still, and coming into view sets it back to 0.
  m_roleOutOfViewTimer += engine::Time::Delta() * ROLE_CHECK_FRAME_INTERVAL;
  if (m_roleOutOfViewTimer < ROLE_OUT_OF_VIEW_TIMEOUT) return;  // then again and again: the land moves on
  EventDispatcher::Notify(event::OnCurrentRoleOutOfViewTimeout, role->GetFeetPosition(),
                          GetNode().Position());
}

}  // namespace exploration
