/*
 * Moves and zooms the camera over a land, by fingers, by events or behind a followed node. The
 * pointer handlers and the move methods set m_state and a target; OnFrame then carries out what
 * the state asks for, settles the size and draws the node towards the target if smoothing is on.
 * Init must come first, since OnFrame does nothing until this is the current camera, and Clear
 * undoes it. Moves and size changes carry a callback, which is also run when another one replaces
 * them.
 */
#include "exploration/land/MapCameraController.h"

#include <algorithm>
#include <cmath>

#include "core/GameServices.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/MapCloudMask.h"
#include "exploration/land/Smooth.h"

namespace exploration {

using core::EventDispatcher;
using engine::Clamp01;
using engine::EventSystem;
using engine::On;
using engine::Time;
using engine::Vec2;
using engine::Vec3;

namespace {

engine::Ref<MapCameraController> s_camera;

// The tolerance grows with the values: around 10 it is 0.00001. The tiny floor is needed because
// the test is strict: without it two zeros would count as different.
bool IsAbout(float a, float b) {
  constexpr float kTiniest = 8 * 1.4e-45f;
  return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), kTiniest);
}

// The callback leaves its slot before it runs, so it can't run twice, and it may start a new move
// that fills the slot again.
void Call(MapCameraController::Done& done) {
  if (const auto call = std::exchange(done, {})) engine::Guarded("the camera has arrived", call);
}

}  // namespace

MapCameraController* MapCameraController::Instance() { return s_camera.Get(); }

void MapCameraController::Init() {
  s_camera = this;
  ShowBelowWindows(true);
  // The target starts where the node stands, or smoothing would pull the camera off to an older
  // one.
  m_targetCameraPosition = GetNode().Position();
  Listen(true);
  engine::GameInput::SetAllowMultiTouch(true);
  m_isClickable = m_isMapGroundClickable = true;
}

void MapCameraController::Clear() {
  // If another camera has taken over by Init, the shared settings are its own now and stay as they
  // are.
  if (s_camera.Get() != this) return;
  ShowBelowWindows(false);
  engine::GameInput::SetAllowMultiTouch(false);
  m_autoMoveTimeout.Cancel();
  Listen(false);
  s_camera = nullptr;
}

void MapCameraController::Listen(bool on) {
  using Me = MapCameraController;
  event::Listen(on, event::SetFogExplorationMapClickable, On<&Me::SetClickable>(this));
  event::Listen(on, event::SetFogExplorationMapGroundClickable, On<&Me::SetMapGroundClickable>(this));
  event::Listen(on, event::SetCameraMoveToTargetPos, On<&Me::MoveToTargetPos>(this));
  event::Listen(on, event::SetCameraOrthoSizeDirectToTargetSize, On<&Me::SetCameraOrthographicSize>(this));
  event::Listen(on, event::SetCameraOrthoSizeAnimateToTargetSize, On<&Me::AnimateOrthoSizeTo>(this));
  event::Listen(on, event::SetCameraDirectionToTargetPos, On<&Me::SetCameraPos>(this));
}

// Windows are seen by the camera of the board, which then leaves what is there, and neither sees the other's world.
void MapCameraController::ShowBelowWindows(bool on) {
  const uint32_t land = 1u << GetNode().Layer();
  Eye().cullingMask = land;
  engine::Camera* windows = core::GameServices::Current().Camera2D();
  if (!windows || windows == &Eye()) return;
  // A lower order lets the land be drawn first, with the windows over it.
  Eye().order = windows->order - 1;
  windows->clears = !on;
  const uint32_t ours = land | 1u << MapCloudMask::BrushLayer;
  // Both the land's layer and the mask's brush layer are taken from the windows' camera, and given
  // back when this is turned off.
  windows->cullingMask = on ? windows->cullingMask & ~ours : windows->cullingMask | ours;
  if (on && windows->GetNode().Parent()) m_sky = windows->GetNode().Parent()->Find("Background");
  if (m_sky) m_sky->SetActive(!on);
}

void MapCameraController::SetCameraBounds(Vec2 minBounds, Vec2 maxBounds) {
  minCameraBounds = minBounds, maxCameraBounds = maxBounds;
}

engine::Camera& MapCameraController::Eye() const { return *GetNode().GetOrAdd<engine::Camera>(); }
Vec3 MapCameraController::ToWorld(Vec2 screen) const { return Eye().ScreenToWorldPoint(screen); }

// With smoothing the node lags behind, so gliding and springing reckon from the target; from the
// node they would lose the way still to go.
Vec3 MapCameraController::GetCurrentCameraTarget() const {
  return enableDragSmoothing ? m_targetCameraPosition : GetNode().Position();
}
Vec3 MapCameraController::GetClampedCameraPosition(Vec3 position) const { return ClampTo(position, 0); }
Vec3 MapCameraController::ClampToExtendedBounds(Vec3 position) const {
  return ClampTo(position, maxOverBoundary);
}

// From near it shows less, and goes further for it: what stands at the land's edge is in reach from everywhere.
Vec3 MapCameraController::ClampTo(Vec3 position, float beyond) const {
  // With a size 2 below BASE_ORTHO_SIZE and an aspect of 0.5, the middle may go 1 unit further in
  // x and 2 in y. At that size or above nothing is added. The lower bounds mustn't exceed the
  // upper ones, as std::clamp requires.
  const float nearer = std::max(BASE_ORTHO_SIZE - GetCurrentCameraOrthoSize(), 0.0f);
  const Vec2 over = Vec2{nearer * Eye().Aspect(), nearer} + Vec2{beyond, beyond};
  return {std::clamp(position.x, minCameraBounds.x - over.x, maxCameraBounds.x + over.x),
          std::clamp(position.y, minCameraBounds.y - over.y, maxCameraBounds.y + over.y), position.z};
}

// With smoothing only the target moves here and OnFrame brings the node after it. The node's own z
// is kept, so callers needn't care for depth.
void MapCameraController::Place(Vec3 target) {
  target.z = GetNode().Position().z;
  m_targetCameraPosition = target;
  if (!enableDragSmoothing) GetNode().SetPosition(target);
}

void MapCameraController::SetClickable(bool clickable) {
  m_isClickable = clickable;
  if (clickable) {
    m_isMapGroundClickable = true;
  } else {
    HandlePointerCancel();  // a finger may be down
  }
}

void MapCameraController::OnFrame() {
  if (s_camera.Get() != this) return;
  switch (m_state) {
    case CameraState::Idle:
      Glide();
      SpringIntoBounds();
      break;
    case CameraState::Follow:
      if (!m_followTarget) {
        ChangeState(CameraState::Idle);
      } else {
        const Vec3 at = m_followTarget->Position();
        // Target and node are set alike, so smoothing adds no lag while following. The bounds
        // aren't applied here.
        m_targetCameraPosition = {at.x, at.y, GetNode().Position().z};
        GetNode().SetPosition(m_targetCameraPosition);
      }
      break;
    case CameraState::AutoMoving:
      m_targetCameraPosition = m_autoMove.Advance();
      GetNode().SetPosition(m_targetCameraPosition);
      if (m_autoMove.IsOver()) FinishAutoMove(false);
      break;
    default:
      break;
  }
  if (m_isOrthoSizeTransitioning) {
    ChangeSize(m_sizeTransition.Advance());
    // The flag is settled before the callback runs, as the callback may start another transition
    // and set it again.
    m_isOrthoSizeTransitioning = !m_sizeTransition.IsOver();
    if (!m_isOrthoSizeTransitioning) Call(m_sizeTransition.done);
  } else {
    SpringIntoSizes();
  }
  const Vec3 at = GetNode().Position(), rest = m_targetCameraPosition - at;
  constexpr float kNotSeen = 0.002f;  // units: then it stands still, and nothing need be drawn
  // A frame covers Delta times dragSmoothSpeed of the rest, at most all of it: at 0.25, 8 units
  // become 6. Once the target is taken over exactly, the rest is zero and the node is left alone.
  if (enableDragSmoothing && rest != Vec3())
    GetNode().SetPosition(rest.Length() < kNotSeen ? m_targetCameraPosition
                                                   : at + rest * Clamp01(Time::Delta() * dragSmoothSpeed));
  CheckCurrentRoleVisibility();
}

// ---------------------------------------------------------------- moves

template <class T>
T MapCameraController::Transition<T>::Advance() {
  elapsed += Time::Delta();
  // The floor under the duration keeps a zero from dividing; such a transition ends with its first
  // frame that takes any time.
  return engine::Lerp(start, end, Smooth(Clamp01(elapsed / std::max(duration, 0.0001f))));
}

// One that is asked for while another is under way takes its place; that one counts as done.
void MapCameraController::MoveToTargetPos(Vec3 targetPos, Done endCallback) {
  Call(m_autoMove.done);
  constexpr float kThere = 0.0316f;
  const Vec3 start = GetNode().Position();
  targetPos.z = start.z;
  // Clamped before the distance is measured, so a goal outside the bounds counts as reached at the
  // edge.
  targetPos = GetClampedCameraPosition(targetPos);
  const float distance = engine::Distance(start, targetPos);
  if (distance < kThere) return Call(endCallback);
  // The speed limit can stretch a move: 30 units at a limit of 10 take 3 seconds, even if
  // autoMoveDuration is 1.
  const float shortest = maxAutoMoveSpeed > 0 ? distance / maxAutoMoveSpeed : 0;
  ChangeState(CameraState::AutoMoving);
  m_autoMove = {start, targetPos, 0, std::max(autoMoveDuration, shortest), std::move(endCallback)};
  StopMoving();
  // The earlier guard's token is cancelled first: a guard that outlived its move would find
  // AutoMoving and cut the new one short.
  m_autoMoveTimeout.Cancel();
  GuardAutoMove(m_autoMoveTimeout.Token()).Start();
}

// Should the frames not have brought the move home by then, it is put at its end, so that whoever
// waits for the callback still gets it.
engine::Task<> MapCameraController::GuardAutoMove(engine::CancelToken) {
  co_await engine::RealSeconds(AUTO_MOVE_TIMEOUT);
  if (m_state == CameraState::AutoMoving) FinishAutoMove(true);
}

void MapCameraController::FinishAutoMove(bool isForced) {
  m_autoMoveTimeout.Cancel();
  if (isForced) {
    m_targetCameraPosition = m_autoMove.end;
    GetNode().SetPosition(m_autoMove.end);
  }
  // Set directly, since ChangeState would call back into this method. It comes before the
  // callback, which may begin a new move.
  m_state = CameraState::Idle;
  Call(m_autoMove.done);
}

// Leaving a move early, for whatever state, puts the camera at the move's end and runs its
// callback.
void MapCameraController::ChangeState(CameraState state) {
  if (m_state == CameraState::AutoMoving && state != CameraState::AutoMoving) FinishAutoMove(true);
  m_state = state;
}

void MapCameraController::SetFollowTarget(engine::Node* target) {
  m_followTarget = target;
  StopMoving();
  ChangeState(CameraState::Follow);
}

void MapCameraController::ClearFollowTarget() {
  m_followTarget = nullptr;
  if (m_state == CameraState::Follow) ChangeState(CameraState::Idle);
}

void MapCameraController::SetCameraPos(Vec3 targetPos) {
  targetPos.z = GetNode().Position().z;
  m_targetCameraPosition = GetClampedCameraPosition(targetPos);
  GetNode().SetPosition(m_targetCameraPosition);
  if (m_state != CameraState::AutoMoving) return;
  // A forced finish places the camera at the end of the move; with the old end it would leave the
  // position just set.
  m_autoMove.end = m_targetCameraPosition;  // that way is over
  FinishAutoMove(true);
}

// Takes effect at once and, unlike ChangeSize, sends no event.
void MapCameraController::SetCameraOrthographicSize(float size) {
  Eye().orthographicSize = std::clamp(size, minOrthoSize, maxOrthoSize);
}

void MapCameraController::AnimateOrthoSizeTo(float targetSize, float duration, Done endCallback) {
  Call(m_sizeTransition.done);
  const float start = Eye().orthographicSize, end = std::clamp(targetSize, minOrthoSize, maxOrthoSize);
  // With the size already there nothing is animated and the callback runs at once. Otherwise a
  // duration of 0 or less stands for the default one.
  m_isOrthoSizeTransitioning = !IsAbout(start, end);
  if (!m_isOrthoSizeTransitioning) return Call(endCallback);
  m_sizeTransition = {start, end, 0, duration > 0 ? duration : orthoSizeTransitionDuration,
                      std::move(endCallback)};
}

// ---------------------------------------------------------------- fingers

void MapCameraController::HandlePointerDown(Vec2 screen) {
  if (!CheckIsClickable() || m_state == CameraState::Follow) return;
  // LandScene listens to this as well, and wakes the sea.
  EventDispatcher::Notify(event::OnFogExplorationMapUserInput);
  m_dragStartScreenPos = screen;
  m_lastDragWorldPos = ToWorld(screen);
  StopMoving();
  ChangeState(CameraState::TouchDown);
  m_touchSubState = TouchDownSubState::Pressing;
}

void MapCameraController::HandlePointerMove(Vec2 screen) {
  if (m_state != CameraState::TouchDown || !enableCameraDrag) return;
  if (m_touchSubState == TouchDownSubState::Pressing) {
    // Up to the threshold it may still become a tap. Once past it the touch stays a drag, even if
    // the finger returns to its start.
    if ((screen - m_dragStartScreenPos).Length() <= EventSystem::PixelsHere(dragThreshold)) return;
    m_touchSubState = TouchDownSubState::Moving;
  }
  // Old point minus new, so the land goes along with the finger: if it held x 5 and is now over x
  // 7, the camera goes 2 to the left. The first offset includes the way up to the threshold.
  Vec3 offset = m_lastDragWorldPos - ToWorld(screen);
  offset.z = 0;
  UpdateGlideVelocity(offset);
  Place(ClampToExtendedBounds(GetNode().Position() + offset * dragSensitivity));
  m_lastDragWorldPos = ToWorld(screen);
}

void MapCameraController::HandlePointerUp(Vec2 screen) {
  // Worked out before the state changes below, which would wipe out what it is read from.
  const bool isTap = m_state == CameraState::TouchDown && m_touchSubState == TouchDownSubState::Pressing &&
                     (screen - m_dragStartScreenPos).Length() <= EventSystem::PixelsHere(dragThreshold);
  if (m_state == CameraState::TouchDown || m_state == CameraState::Zooming) ChangeState(CameraState::Idle);
  if (!isTap) return;
  const double now = Time::Real();
  const bool isNext = now - m_lastClickTime <= multiTapInterval &&
                      (screen - m_lastClickScreenPos).Length() <= EventSystem::PixelsHere(multiTapDistance);
  // A tap too late or too far away starts a new count. At 2 the count goes back to 0, so a third
  // quick tap begins another pair. Both taps of a pair are also processed as clicks.
  m_consecutiveClickCount = isNext ? m_consecutiveClickCount + 1 : 1;
  m_lastClickTime = now;
  m_lastClickScreenPos = screen;
  if (m_consecutiveClickCount == 2) {
    constexpr float kSeconds = 0.8f;
    m_consecutiveClickCount = 0;
    AnimateOrthoSizeTo(BASE_ORTHO_SIZE, kSeconds);
  }
  ProcessClick(screen);
}

void MapCameraController::HandlePointerCancel() {
  StopMoving();
  if (IsUserInteracting()) ChangeState(CameraState::Idle);
}

void MapCameraController::UpdateGlideVelocity(Vec3 offset) {
  constexpr float kNoTime = 0.0001f;
  const float seconds = Time::Delta();
  if (seconds < kNoTime) return;
  const Vec3 now = offset * (dragSensitivity / seconds);
  // Blends the new speed into the old: with a smoothing of 0.5, a rest followed by 8 gives 4. One
  // jerky frame thus doesn't decide the whole glide.
  m_inertiaVelocity += (now - m_inertiaVelocity) * Clamp01(inertiaVelocitySmoothing);
  m_inertiaVelocity.z = 0;
  const float speed = m_inertiaVelocity.Length();
  // Scaled as a whole, so the direction is kept.
  if (speed > maxInertiaSpeed) m_inertiaVelocity *= maxInertiaSpeed / speed;
}

void MapCameraController::Glide() {
  if (Dot(m_inertiaVelocity, m_inertiaVelocity) < InertiaVelocityMinSqr) {
    m_inertiaVelocity = {};
    return;
  }
  const Vec3 next = GetCurrentCameraTarget() + m_inertiaVelocity * Time::Delta();
  const Vec3 stopped = ClampToExtendedBounds(next);
  // An axis that meets the edge loses its speed, while the other slides on along it.
  if (stopped.x != next.x) m_inertiaVelocity.x = 0;
  if (stopped.y != next.y) m_inertiaVelocity.y = 0;
  Place(stopped);
  // A deceleration of 5 over 0.1 seconds halves the speed. The clamp keeps a long frame from
  // turning it round.
  m_inertiaVelocity *= Clamp01(1 - Time::Delta() * inertiaDeceleration);
}

// A damped spring: the way back into the bounds adds speed, and damping takes some off. Called in
// Idle only, so land dragged past the edge stays there until the finger lifts.
void MapCameraController::SpringIntoBounds() {
  const Vec3 target = GetCurrentCameraTarget(), way = GetClampedCameraPosition(target) - target;
  constexpr float kThere = 0.001f;
  if (way.Length() < kThere) {
    m_elasticVelocity = {};
    if (way != Vec3()) Place(target + way);
    return;
  }
  const float seconds = Time::Delta();
  m_elasticVelocity =
      (m_elasticVelocity + way * (seconds * elasticStiffness)) * Clamp01(1 - seconds * elasticDamping);
  Place(target + m_elasticVelocity * seconds);
}

// ---------------------------------------------------------------- zoom

void MapCameraController::HandleSecondTouchBegan() {
  // Leaving TouchDown also means that lifting the fingers after a pinch isn't taken for a tap.
  if (m_isClickable && m_state != CameraState::AutoMoving) ChangeState(CameraState::Zooming);
}
// Negated because a smaller size shows the land from nearer.
void MapCameraController::HandlePinchZoom(float pixels) { Zoom(-pixels * pinchZoomSpeed); }
void MapCameraController::HandleScrollZoom(float notches) { Zoom(-notches); }

// The further past the limits, the harder it goes.
void MapCameraController::Zoom(float delta) {
  if (!CheckIsClickable() || !enablePinchZoom) return;
  const float size = Eye().orthographicSize;
  const float over = std::max({minOrthoSize - size, size - maxOrthoSize, 0.0f});
  // With zoomMaxOverBoundary at 2, being 0.5 past a limit leaves three quarters of the step. At
  // the full 2 nothing is left, and SpringIntoSizes has to lead back.
  if (over > 0) delta *= Clamp01(1 - over / zoomMaxOverBoundary);
  ChangeSize(
      std::clamp(size + delta, minOrthoSize - zoomMaxOverBoundary, maxOrthoSize + zoomMaxOverBoundary));
}

void MapCameraController::SpringIntoSizes() {
  constexpr float kThere = 0.001f;
  const float size = Eye().orthographicSize, rest = std::clamp(size, minOrthoSize, maxOrthoSize) - size;
  // The exponential makes the pace independent of the frame rate: two frames of half the length
  // leave the same rest as one.
  ChangeSize(std::abs(rest) < kThere
                 ? size + rest
                 : size + rest * Clamp01(1 - std::exp(-Time::Delta() * zoomElasticSpeed)));
}

void MapCameraController::ChangeSize(float size) {
  // SpringIntoSizes comes here in frames without a transition, mostly with the size unchanged;
  // without this test listeners would be told each time.
  if (IsAbout(size, Eye().orthographicSize)) return;
  Eye().orthographicSize = size;
  EventDispatcher::Notify(event::OnCameraOrthoSizeChanged, size);
}

}  // namespace exploration
