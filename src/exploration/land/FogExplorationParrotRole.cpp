/*
 * Flies straight to its goal, with no regard to ways, and plays idle clips in between. Each MoveTo
 * starts a Fly task that ends in Land, and StopPath cancels the task but lands all the same. So
 * the callback is called whether the flight was finished, stopped or replaced.
 */
#include "exploration/land/FogExplorationParrotRole.h"

#include "engine/loop/Time.h"
#include "exploration/land/Smooth.h"

namespace exploration {

using engine::Vec2;
using engine::Vec3;

void FogExplorationParrotRole::OnStarted() {
  for (const char* clip : {"ui_anim_fogexploration_parrot_idle", "ui_anim_fogexploration_parrot_sing"})
    AddIdleClipByName(clip);
  RoleBase::OnStarted();
}

void FogExplorationParrotRole::PlayAnimation(const std::string& animationName) {
  if (!roleSkinAnim) return;
  roleSkinAnim->SetAnimation(0, animationName, false)->onComplete = [this] {
    // A flight may have begun since, and its looping clip must not be replaced by an idle one.
    if (IsIdle()) PlayIdle();
  };
}

// One that was under way counts as done.
void FogExplorationParrotRole::MoveTo(Vec3 targetPos, Done onComplete, Vec2 facePos) {
  const Done replaced = std::exchange(m_onComplete, std::move(onComplete));
  m_flight.Cancel();
  m_isFlying = true;
  Fly(targetPos, facePos, m_flight.Token()).Start();
  // Called last, when the new flight is set up, so a MoveTo from inside it replaces that flight in
  // the usual way.
  if (replaced) replaced();
}

engine::Task<> FogExplorationParrotRole::Fly(Vec3 targetPos, Vec2 facePos, engine::CancelToken) {
  const Vec3 start = GetFeetPosition(), way = targetPos - start;
  SetFacingByDirection(way.XY());
  if (roleSkinAnim) roleSkinAnim->SetAnimation(0, "ui_anim_fogexploration_parrot_fly", true);
  // 10 units at a speed of 5 take 2 seconds. For a way of no length the loop is skipped, so
  // nothing is divided by 0.
  const float duration = way.Length() / moveSpeed;
  for (float elapsed = 0; elapsed < duration; elapsed += engine::Time::Delta()) {
    Place(start + way * Smooth(elapsed / duration));
    co_await engine::NextFrame();
  }
  // The loop ends before it has drawn the full way, so the goal is set exactly here.
  Place(targetPos);
  if (facePos != Vec2()) SetFacingByDirection(facePos - targetPos.XY());
  TellPosition();
  Land();
}

void FogExplorationParrotRole::Land() {
  m_isFlying = false;
  if (roleSkinAnim) {
    roleSkinAnim->ClearTrack(0);
    roleSkinAnim->SetToSetupPose();
    PlayIdle();
  }
  if (const Done done = std::exchange(m_onComplete, {})) done();
}

void FogExplorationParrotRole::StopPath() {
  m_flight.Cancel();
  Land();
}

bool FogExplorationParrotRole::TeleportToAndFace(Vec3 dest, Vec3 faceTarget) {
  // First of all, since a flight still under way would place it back on its path.
  StopPath();
  Place(dest);
  SetFacingByDirection((faceTarget - dest).XY());
  TellPosition();
  return true;
}

}  // namespace exploration
