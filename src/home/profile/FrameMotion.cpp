/*
 * Starts the movement of head frames, with one figure or two. PlayFrame drives a single figure
 * itself; a frame of two is run by its controller, which plays the start on one figure and, when
 * that completes, hides it and loops the idle on the other. The effect watches the figure it was
 * given and repeats while the start is its current animation.
 */
#include "home/profile/FrameMotion.h"

#include "engine/loop/Time.h"

namespace home {

using engine::On;
using engine::Skeleton;

void PlayFrame(engine::Node& frame, bool idleOnly) {
  constexpr char kStart[] = "start", kIdle[] = "idle";
  auto* controller = frame.GetInChildren<HeadFrameDualSpineController>(true);
  Skeleton* figure = controller ? controller->ActiveSpine() : frame.GetInChildren<Skeleton>(true);
  if (controller && idleOnly) {
    controller->NotifyIdleOnly();
    // Asked again because NotifyIdleOnly has just switched to the default figure.
    figure = controller->ActiveSpine();
  } else if (!controller && figure) {
    figure->ClearTrack(0);
    if (!idleOnly && figure->HasAnimation(kStart)) figure->SetAnimation(0, kStart, false);
    // Queued behind the start, if there is one, and looped; without a start it plays alone.
    if (figure->HasAnimation(kIdle)) figure->AddAnimation(0, kIdle, true);
  }
  if (auto* effect = frame.GetInChildren<UIItemFrameAnimation>(true)) effect->SetSpine(figure);
}

// ---------------------------------------------------------------- two figures

void HeadFrameDualSpineController::FindFigures() {
  // Both callers can come here repeatedly; with both figures known the search is skipped.
  if (m_canvasGroupSpine && m_defaultSpine) return;
  for (Skeleton* figure : GetNode().AllInChildren<Skeleton>(true)) {
    const std::string& name = figure->GetNode().Name();
    if (name.find("CanvasGroup") != std::string::npos) {
      m_canvasGroupSpine = figure;
    } else if (name.find("Default") != std::string::npos) {
      m_defaultSpine = figure;
    }
  }
}

void HeadFrameDualSpineController::OnEnabled() {
  FindFigures();
  PlayStart();
}

void HeadFrameDualSpineController::PlayStart() {
  // Without a start to play, Completed would never lead on to the idle, so that is shown at once.
  if (!m_canvasGroupSpine || !m_canvasGroupSpine->HasAnimation(m_startAnimName)) return NotifyIdleOnly();
  ShowLayer(false);
  // ShowLayer has just removed this listener, so it is never attached twice.
  m_canvasGroupSpine->Completed.Add(On<&HeadFrameDualSpineController::OnCompleted>(this));
  m_canvasGroupSpine->SetAnimation(0, m_startAnimName, false);
}

void HeadFrameDualSpineController::OnCompleted(const engine::Track& track) {
  if (track->Name() == m_startAnimName) NotifyIdleOnly();
}

void HeadFrameDualSpineController::NotifyIdleOnly() {
  FindFigures();
  ShowLayer(true);
  if (m_defaultSpine) m_defaultSpine->SetAnimation(0, m_idleAnimName, true);
}

void HeadFrameDualSpineController::ShowLayer(bool isDefault) {
  m_useDefaultLayer = isDefault;
  if (m_canvasGroupSpine) {
    m_canvasGroupSpine->Completed.Remove(On<&HeadFrameDualSpineController::OnCompleted>(this));
    m_canvasGroupSpine->GetNode().SetActive(!isDefault);
  }
  if (m_defaultSpine) m_defaultSpine->GetNode().SetActive(isDefault);
}

// Resets the layer so that the start figure is the active one when the frame is enabled again and
// PlayStart runs.
void HeadFrameDualSpineController::OnDisabled() {
  if (m_canvasGroupSpine) {
    m_canvasGroupSpine->Completed.Remove(On<&HeadFrameDualSpineController::OnCompleted>(this));
  }
  m_useDefaultLayer = false;
}

// ---------------------------------------------------------------- the effect over the start

void UIItemFrameAnimation::SetRunning(bool isRunning) {
  m_isRunning = isRunning;
  // With no time left, the effect plays in the same frame in which the start is noticed, not one
  // interval later.
  m_timeLeft = 0;
  if (m_root) m_root->SetActive(isRunning);
}

void UIItemFrameAnimation::OnFrame() {
  const engine::Track track = m_spine ? m_spine->Current() : nullptr;
  const bool isStart = track && track->Name() == m_spineStartAnimName;
  if (isStart != m_isRunning) SetRunning(isStart);
  // The time runs only during the start. With m_intervalTime 1 the effect plays at once and then
  // about every second.
  if (!m_isRunning || (m_timeLeft -= engine::Time::Delta()) > 0) return;
  if (m_animator) m_animator->Play(m_animatorAnimName);
  m_timeLeft = m_intervalTime;
}

}  // namespace home
