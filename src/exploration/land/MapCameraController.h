#pragma once
// Looks at the land, and moves with the player's fingers: a drag takes the land along, it glides on, and past its edges it
// springs back; two fingers zoom. A tap goes to what lies under it. Others ask for its moves by LandEvents.h.
//
//   MapCameraController* camera = MapCameraController::Instance();   // null while no land is shown
//   camera->WorldToScreenPoint(feet);
#include <functional>

#include "engine/base/Fields.h"
#include "engine/base/Handler.h"
#include "engine/draw/Camera.h"
#include "engine/loop/Task.h"
#include "engine/scene/Node.h"

namespace exploration {

class MapCameraController : public engine::Component {
 public:
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using Done = std::function<void()>;

  static constexpr float BASE_ORTHO_SIZE = 10;  // at which what stands in the land has its nominal size
  static constexpr float InertiaVelocityMinSqr = 0.001f;
  static constexpr float AUTO_MOVE_TIMEOUT = 5;  // seconds, as the next one
  static constexpr float ROLE_OUT_OF_VIEW_TIMEOUT = 3;
  static constexpr int ROLE_CHECK_FRAME_INTERVAL = 3;

  enum class CameraState { Idle, TouchDown, Zooming, AutoMoving, Follow };  // the last never comes yet
  enum class TouchDownSubState { Pressing, Moving };

  float multiTapInterval = 0.3f,
        multiTapDistance = 50;  // seconds; pixels on a page 1080 wide, as the threshold
  bool enableCameraDrag = true;
  float dragSensitivity = 1, dragThreshold = 15;
  bool enableDragSmoothing = false;  // the land eases after the finger, in place of staying under it
  float dragSmoothSpeed = 10;
  float inertiaDeceleration = 5, inertiaVelocitySmoothing = 0.25f, maxInertiaSpeed = 50;
  Vec2 minCameraBounds{-50, -50}, maxCameraBounds{50, 50};  // in which its middle rests
  float elasticStiffness = 80, elasticDamping = 8, maxOverBoundary = 10;
  bool enablePinchZoom = true;
  float pinchZoomSpeed = 0.01f;
  float minOrthoSize = 6, maxOrthoSize = 14, orthoSizeTransitionDuration = 0.4f;
  float zoomMaxOverBoundary = 1.5f, zoomElasticSpeed = 12;
  float autoMoveDuration = 1, maxAutoMoveSpeed = 20;
  FIELDS(multiTapInterval, multiTapDistance, enableCameraDrag, dragSensitivity, dragThreshold,
         enableDragSmoothing, dragSmoothSpeed, inertiaDeceleration, inertiaVelocitySmoothing, maxInertiaSpeed,
         minCameraBounds, maxCameraBounds, elasticStiffness, elasticDamping, maxOverBoundary, enablePinchZoom,
         pinchZoomSpeed, minOrthoSize, maxOrthoSize, orthoSizeTransitionDuration, zoomMaxOverBoundary,
         zoomElasticSpeed, autoMoveDuration, maxAutoMoveSpeed)

  static MapCameraController* Instance();
  void Init();   // from now on it is the one
  void Clear();  // no longer
  void SetCameraBounds(Vec2 minBounds, Vec2 maxBounds);
  void OnDestroyed() override { Clear(); }

  CameraState State() const { return m_state; }
  bool IsUserInteracting() const {
    return m_state == CameraState::TouchDown || m_state == CameraState::Zooming;
  }
  bool CheckIsClickable() const { return m_isClickable && m_state != CameraState::AutoMoving; }
  float GetCurrentCameraOrthoSize() const { return Eye().orthographicSize; }
  float SizeAhead() const {  // to which it is on its way
    return m_isOrthoSizeTransitioning ? m_sizeTransition.end : GetCurrentCameraOrthoSize();
  }
  Vec3 WorldToViewportPoint(Vec3 point) const { return Eye().WorldToViewportPoint(point); }
  Vec3 ViewportToWorldPoint(Vec3 point) const { return Eye().ViewportToWorldPoint(point); }
  Vec3 WorldToScreenPoint(Vec3 point) const { return Eye().WorldToScreenPoint(point); }
  Vec3 GetCurrentCameraTarget() const;
  Vec3 GetClampedCameraPosition(Vec3 position) const;
  Vec3 ClampToExtendedBounds(Vec3 position) const;

  // --- moves ---
  void MoveToTargetPos(Vec3 targetPos, Done endCallback = {});
  void SetCameraPos(Vec3 targetPos);
  void SetCameraOrthographicSize(float size);
  void AnimateOrthoSizeTo(float targetSize, float duration, Done endCallback = {});

  // --- fingers: MapInputProvider ---
  void HandlePointerDown(Vec2 screen);
  void HandlePointerMove(Vec2 screen);
  void HandlePointerUp(Vec2 screen);
  void HandlePointerCancel();
  void HandleSecondTouchBegan();
  void HandlePinchZoom(float pixels);
  void HandleScrollZoom(float notches);

  void OnFrame() override;

  // --- the game doesn't call these yet ---
  bool IsCurrentRoleInView() const { return m_isCurrentRoleInView; }
  void SetFollowTarget(engine::Node* target);  // goes where it goes
  void ClearFollowTarget();

 private:
  // Something that goes from one value to another, and tells when it is there.
  template <class T>
  struct Transition {
    T start{}, end{};
    float elapsed = 0, duration = 0;
    Done done;
    T Advance();
    bool IsOver() const { return elapsed >= duration; }
  };

  engine::Camera& Eye() const;
  Vec3 ToWorld(Vec2 screen) const;
  void Listen(bool on);
  void ShowBelowWindows(bool on);
  Vec3 ClampTo(Vec3 position, float beyond) const;
  void Place(Vec3 target);  // it eases there, or jumps
  void ChangeState(CameraState state);
  void FinishAutoMove(bool isForced);
  engine::Task<> GuardAutoMove(engine::CancelToken move);
  void SetClickable(bool clickable);
  void SetMapGroundClickable(bool clickable) { m_isMapGroundClickable = clickable; }

  void UpdateGlideVelocity(Vec3 offset);
  void Glide();
  void SpringIntoBounds();
  void Zoom(float delta);
  void SpringIntoSizes();
  void ChangeSize(float size);
  void StopMoving() { m_inertiaVelocity = m_elasticVelocity = {}; }

  void ProcessClick(Vec2 screen);
  void CheckCurrentRoleVisibility();

  CameraState m_state = CameraState::Idle;
  TouchDownSubState m_touchSubState = TouchDownSubState::Pressing;
  bool m_isClickable = true, m_isMapGroundClickable = true;
  Vec2 m_dragStartScreenPos, m_lastClickScreenPos;
  Vec3 m_lastDragWorldPos, m_targetCameraPosition;
  Vec3 m_inertiaVelocity, m_elasticVelocity;
  engine::Ref<engine::Node> m_followTarget;
  Transition<Vec3> m_autoMove;
  engine::CancelSource m_autoMoveTimeout;
  Transition<float> m_sizeTransition;
  bool m_isOrthoSizeTransitioning = false;
  double m_lastClickTime = -1;
  int m_consecutiveClickCount = 0;
  int m_roleCheckFrameCounter = 0;
  bool m_isCurrentRoleInView = false;
  float m_roleOutOfViewTimer = 0;
  engine::Ref<engine::Node> m_sky;  // behind home and levels; put away meanwhile
};

}  // namespace exploration
