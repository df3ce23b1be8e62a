#pragma once
// What moves in the frames around heads.
#include "engine/motion/Animation.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Node.h"

namespace home {

// Its start and then, for as long as it is shown, its idle movement; or that alone. A frame that has neither
// stands still.
void PlayFrame(engine::Node& frame, bool idleOnly);

// A frame of two figures: one for the start, which makes way for the other. Without being named they are
// found by their names, which have "CanvasGroup" and "Default" in them.
class HeadFrameDualSpineController : public engine::Component {
 public:
  engine::Ref<engine::Skeleton> m_canvasGroupSpine, m_defaultSpine;
  std::string m_startAnimName = "start", m_idleAnimName = "idle";
  FIELDS(m_canvasGroupSpine, m_defaultSpine, m_startAnimName, m_idleAnimName)

  void NotifyIdleOnly();
  engine::Skeleton* ActiveSpine() const {
    return (m_useDefaultLayer ? m_defaultSpine : m_canvasGroupSpine).Get();
  }

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void FindFigures();
  void ShowLayer(bool isDefault);
  void PlayStart();
  void OnCompleted(const engine::Track& track);
  bool m_useDefaultLayer = false;
};

// An effect over a frame, which comes back every few seconds while the frame's start is played.
class UIItemFrameAnimation : public engine::Component {
 public:
  engine::Ref<engine::Animation> m_animator;
  engine::Ref<engine::Node> m_root;
  std::string m_spineStartAnimName = "start", m_animatorAnimName;
  float m_intervalTime = 1;  // seconds
  FIELDS(m_animator, m_root, m_spineStartAnimName, m_animatorAnimName, m_intervalTime)

  void SetSpine(engine::Skeleton* spine) { m_spine = spine; }  // whose start it follows; null: none
  void OnCreated() override { SetRunning(false); }
  void OnFrame() override;

 private:
  void SetRunning(bool isRunning);
  engine::Ref<engine::Skeleton> m_spine;
  bool m_isRunning = false;
  float m_timeLeft = 0;  // until the next
};

}  // namespace home
