#pragma once
// What the land's camera and those who walk there announce, and what they are asked to do.
#include <functional>
#include <string>

#include "core/EventDispatcher.h"
#include "engine/base/Math.h"

namespace exploration::event {

using core::Event;
using engine::Vec2;
using engine::Vec3;
using Done = std::function<void()>;  // called once, in any case; may be empty

// --- the camera ---
inline constexpr Event<float> OnCameraOrthoSizeChanged{"OnCameraOrthoSizeChanged"};
inline constexpr Event<> OnFogExplorationMapUserInput{
    "OnFogExplorationMapUserInput"};  // a finger has come down
inline constexpr Event<Vec2> OnClickMapGround{"OnClickMapGround"};
inline constexpr Event<Vec3> OnClickFogCloud{"OnClickFogCloud"};
inline constexpr Event<bool> OnCurrentRoleInViewChanged{"OnCurrentRoleInViewChanged"};
inline constexpr Event<Vec3, Vec3> OnCurrentRoleOutOfViewTimeout{
    "OnCurrentRoleOutOfViewTimeout"};  // she, the middle
// asked of it
inline constexpr Event<bool> SetFogExplorationMapClickable{"SetFogExplorationMapClickable"};
inline constexpr Event<bool> SetFogExplorationMapGroundClickable{"SetFogExplorationMapGroundClickable"};
inline constexpr Event<Vec3, Done> SetCameraMoveToTargetPos{"SetCameraMoveToTargetPos"};
inline constexpr Event<Vec3> SetCameraDirectionToTargetPos{"SetCameraDirectionToTargetPos"};  // at once
inline constexpr Event<float> SetCameraOrthoSizeDirectToTargetSize{"SetCameraOrthoSizeDirectToTargetSize"};
inline constexpr Event<float, float, Done> SetCameraOrthoSizeAnimateToTargetSize{
    "SetCameraOrthoSizeAnimateToTargetSize"};  // the size, seconds

// --- films ---
inline constexpr Event<> OnFogStorySkipActionTriggered{
    "OnFogStorySkipActionTriggered"};  // what waits for the player closes

// --- who walks there ---
inline constexpr Event<int, Vec3> OnFogExplorationRolePosChanged{"OnFogExplorationRolePosChanged"};
// asked of them; the first is who
inline constexpr Event<int, Vec3, Vec3> StraightMovePlayerToTargetPos{
    "StraightMovePlayerToTargetPos"};  // there; facing
inline constexpr Event<int, std::string> SetRolePlayAnim{"SetRolePlayAnim"};
inline constexpr Event<int, Vec3, Done> SetRoleMoveToWithAction{"SetRoleMoveToWithAction"};
inline constexpr Event<> OnSetItemPopWindowClose{
    "OnSetItemPopWindowClose"};  // she walks off: no price is asked any more

// From now on, or no longer.
template <class Event, class Listener>
void Listen(bool on, const Event& event, const Listener& listener) {
  on ? core::EventDispatcher::AddListener(event, listener)
     : core::EventDispatcher::RemoveListener(event, listener);
}

}  // namespace exploration::event
