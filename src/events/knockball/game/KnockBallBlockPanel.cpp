#include "events/knockball/game/KnockBallBlockPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace events {

using engine::Node;
using engine::Quat;
using engine::Vec3;

namespace {

constexpr float MinPartLength = 0.1f, SizeStep = 0.5f;
constexpr float kOverlap = 0.16f;  // metres that the ends reach into the middle: their edges are round
constexpr const char* ScaleInAnimName = "ui_anim_KnockBallRoot_scale_in";
constexpr const char* ScaleOutAnimName = "ui_anim_KnockBallRoot_scale_out";

float ToWholeSteps(float size) { return std::nearbyint(size / SizeStep) * SizeStep; }

}  // namespace

float KnockBallBlockPanel::MinLength() const {
  return std::ceil((Plate().EndsLength() + MinPartLength) / SizeStep) * SizeStep;
}
float KnockBallBlockPanel::MinHeight() const {
  const float foot = pillarBottom && pillarBottom->model ? pillarBottom->model->Bounds().Size().y : 0;
  return foot + MinPartLength;
}
float KnockBallBlockPanel::MaxDownLift() const { return std::max(0.f, height - MinHeight()); }

void KnockBallBlockPanel::Rebuild() {
  length = std::max(MinLength(), ToWholeSteps(length));
  width = std::max(SizeStep, ToWholeSteps(width));
  height = std::max(MinHeight(), height);
  Plate().Lay(0, length + 2 * kOverlap, width, kOverlap);
  ApplyLiftOffset(0);
  surface->size = {length, PanelThickness(), width};
  surface->center = {0, -PanelThickness() / 2, 0};
  surface->Rebuild();
  if (!pillar) return;
  pillar->size.y = height;
  pillar->center = {0, height / 2, 0};
  pillar->Rebuild();
}

void KnockBallBlockPanel::ApplyLiftOffset(float delta) {
  const float below = height + delta;
  panelRoot->SetLocalPosition({0, below, 0});
  Surface().SetLocalPosition({0, below + PanelThickness(), 0});
  if (pillarScaler) StretchUpwards(*pillarScaler, 0, std::max(below, MinPartLength));
  KeepPillarUpright();
}

void KnockBallBlockPanel::KeepPillarUpright() {
  const Quat upright = GetNode().Parent() ? GetNode().Parent()->Rotation() : Quat();
  for (const auto& part : {pillarScaler, pillarBottom}) {
    if (part) part->GetNode().SetRotation(upright);
  }
}

void KnockBallBlockPanel::SetWheelVisible(bool isVisible) {
  if (wheelRoot) wheelRoot->SetActive(isVisible);
}

float KnockBallBlockPanel::Play(const char* clip) {
  if (!RootAnim) return 0;
  const float seconds = RootAnim->Play(clip);
  RootAnim->Sample();
  return seconds;
}
float KnockBallBlockPanel::PlayScaleIn() { return Play(ScaleInAnimName); }
float KnockBallBlockPanel::PlayScaleOut() { return Play(ScaleOutAnimName); }
void KnockBallBlockPanel::ResetViewScale() {
  if (RootAnim) RootAnim->Stop();
  GetNode().SetLocalScale(1);
}

// ---------------------------------------------------------------- motion

void KnockBallPanelMotion::LoadFrom(KnockBallBlockPanel& panel, const KnockBallPanelData& data) {
  const bool stands = data.rotateSpeed == 0 && data.moveXOffset <= 0 && data.moveYOffset <= 0;
  auto* motion = panel.GetNode().Get<KnockBallPanelMotion>();
  if (!motion && !stands) motion = panel.GetNode().Add<KnockBallPanelMotion>();
  if (motion) {
    motion->SetEnabled(!stands);
    motion->m_panel = &panel;
    motion->ResetMotionState(data);
  }
  panel.SetWheelVisible(data.moveXOffset > 0 && data.moveXSpeed > 0);
}

void KnockBallPanelMotion::SaveTo(const KnockBallBlockPanel& panel, KnockBallPanelData& data) {
  const auto* motion = panel.GetNode().Get<KnockBallPanelMotion>();
  if (!motion || !motion->IsEnabled()) return;
  data.moveXDirection = motion->m_x.direction;
  data.moveYDirection = motion->m_y.direction;
  data.moveXPhase = motion->m_x.at;
  data.moveYPhase = motion->m_y.at;
}

void KnockBallPanelMotion::OnEnabled() {
  m_space = GetNode().GetInParent<engine::Space>();
  if (m_space) m_space->BeforeStep.Add(engine::On<&KnockBallPanelMotion::Advance>(this));
}
void KnockBallPanelMotion::OnDisabled() {
  if (m_space) m_space->BeforeStep.Remove(engine::On<&KnockBallPanelMotion::Advance>(this));
  m_space = nullptr;
}

float KnockBallPanelMotion::Lowest() const { return -std::min(m_y.offset, Panel().MaxDownLift()); }

void KnockBallPanelMotion::ResetMotionState(const KnockBallPanelData& data) {
  m_rotateSpeed = data.rotateSpeed;
  m_x = {.offset = data.moveXOffset, .speed = data.moveXSpeed};
  m_y = {.offset = data.moveYOffset, .speed = data.moveYSpeed};
  m_basePos = GetNode().Position();
  m_x.Start(data.moveXPhase, -m_x.offset, data.moveXDirection);
  m_y.Start(data.moveYPhase, Lowest(), data.moveYDirection);
  if (m_x.at != 0) GetNode().SetPosition(m_basePos + Vec3(m_x.at, 0, 0));
  if (m_y.at != 0) Panel().ApplyLiftOffset(m_y.at);
}

void KnockBallPanelMotion::Advance() {
  const float seconds = engine::Time::StepLength();
  if (m_rotateSpeed != 0) {
    GetNode().SetRotation((Quat::Euler({0, seconds * m_rotateSpeed, 0}) * GetNode().Rotation()).Normalized());
    Panel().KeepPillarUpright();
  }
  if (m_x.Moves()) {
    m_x.Advance(seconds, -m_x.offset);
    GetNode().SetPosition(m_basePos + Vec3(m_x.at, 0, 0));
  }
  if (m_y.Moves()) {
    m_y.Advance(seconds, Lowest());
    Panel().ApplyLiftOffset(m_y.at);
  }
}

}  // namespace events
