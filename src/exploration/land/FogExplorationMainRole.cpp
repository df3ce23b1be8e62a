/*
 * Moves the explorer along corners found by LandWays, or fades her out and in again at a far
 * place. MoveTo stores the way and the callback, OnFrame uses the way up, and Arrive turns her,
 * tells her position and ends in StopPath, where the callback is called. SetState chooses the clip
 * on track 0 and leads back to idling after each clip that isn't a walk.
 */
#include "exploration/land/FogExplorationMainRole.h"

#include "app/device/AudiosManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Time.h"
#include "exploration/FogExplorationEvents.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/LandWays.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using engine::Time;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr char kWalk[] = "ui_anim_fogexploration_girl_walk";
constexpr const char* kIdle[] = {
    "ui_anim_fogexploration_girl_wipe_forehead",
    "ui_anim_fogexploration_girl_wipe_arm",
    "ui_anim_fogexploration_girl_listen",
    "ui_anim_fogexploration_girl_recite_poem",
    "ui_anim_fogexploration_girl_hat_scratch_head",
    "ui_anim_fogexploration_girl_arms_cross",
    "ui_anim_fogexploration_girl_hands_on_hips_idle",
    "ui_anim_fogexploration_girl_check_watch",
    "ui_anim_fogexploration_girl_chin_think",
    "ui_anim_fogexploration_girl_think_nod",
    "ui_anim_fogexploration_girl_look_far",
};

}  // namespace

void FogExplorationMainRole::OnEnabled() {
  RoleBase::OnEnabled();
  // OnDisabled takes off the same method on the same object, so the two calls have to be changed
  // together.
  EventDispatcher::AddListener(event::OnAddFogExplorationRoleIdleAniName,
                               On<&RoleBase::AddIdleClipByName>(static_cast<RoleBase*>(this)));
}
void FogExplorationMainRole::OnDisabled() {
  RoleBase::OnDisabled();
  EventDispatcher::RemoveListener(event::OnAddFogExplorationRoleIdleAniName,
                                  On<&RoleBase::AddIdleClipByName>(static_cast<RoleBase*>(this)));
}

void FogExplorationMainRole::OnStarted() {
  for (const char* clip : kIdle) AddIdleClipByName(clip);
  RoleBase::OnStarted();
}

void FogExplorationMainRole::PlayAnimation(const std::string& animationName) {
  // AniType is cast straight to a RoleState, so the order of that enum is tied to the table: 2 is
  // Story and 3 is Unlock. A name without a row does nothing.
  if (const auto* row = config::GameTable::FogExplorationRoleAnimTableAsset.Lookup(animationName))
    SetState(RoleState(row->AniType), animationName);
}

void FogExplorationMainRole::SetState(RoleState state, const std::string& animationName) {
  // Asking for Idle while she idles is ignored, so that the idle clip under way isn't begun again.
  if (!roleSkinAnim || (state == RoleState::Idle && m_state == RoleState::Idle)) return;
  m_state = state;
  if (state == RoleState::Idle) {
    roleSkinAnim->ClearTrack(0);
    StandAsBefore();
    return PlayIdle();
  }
  StandAsBefore();
  const engine::Track track = roleSkinAnim->SetAnimation(0, animationName, state == RoleState::Walk);
  if (state == RoleState::Walk) return;
  // The state is set directly, because SetState would also clear the track whose callback is
  // running here.
  track->onComplete = [this] {  // once, then she is idle again
    m_state = RoleState::Idle;
    StandAsBefore();
    PlayIdle();
  };
}

void FogExplorationMainRole::StandAsBefore() {
  roleSkinAnim->SetToSetupPose();
  if (tool) tool->SetActive(false);
}

// ---------------------------------------------------------------- ways

bool FogExplorationMainRole::IsReachable(Vec3 targetPos) const {
  const LandWays* ways = LandWays::Instance();
  return ways && ways->IsReachable(GetFeetPosition().XY(), targetPos.XY());
}

void FogExplorationMainRole::MoveTo(Vec3 targetPos, Done onComplete, Vec2 facePos) {
  const LandWays* ways = LandWays::Instance();
  // The callback is taken out of its member before it is called, so the replaced walk is reported
  // once and not again by StopPath.
  if (Done replaced = std::exchange(m_onComplete, {})) replaced();
  // She can't walk now, yet the caller is still told, as every MoveTo promises.
  if (m_isTeleporting || !ways) {
    if (onComplete) onComplete();
    return;
  }
  m_way = ways->Find(GetFeetPosition().XY(), targetPos.XY());
  m_onComplete = std::move(onComplete);
  m_facePos = facePos;
  if (m_way.empty()) return Arrive();
  SetState(RoleState::Walk, kWalk);
  app::AudiosManager::Instance().PlayAudioByName("Audio_UI_Fogexploration_WalkTp", 1);
}

void FogExplorationMainRole::OnFrame() {
  float steps = m_way.empty() ? 0 : moveSpeed * Time::Delta();
  Vec2 at = GetFeetPosition().XY();
  if (steps <= 0) return;
  // One frame can pass several corners. At a speed of 3.2 and a frame of 0.05 seconds she has 0.16
  // units: a corner 0.1 ahead uses that much, and the other 0.06 go towards the next. Otherwise
  // she would halt briefly at each corner.
  while (!m_way.empty() && steps > 0) {
    const Vec2 ahead = m_way.front() - at;
    if (ahead.Length() > steps) {
      at += ahead * (steps / ahead.Length());
      SetFacingByDirection(ahead);
      break;
    }
    steps -= ahead.Length();
    at = m_way.front();
    m_way.erase(m_way.begin());
  }
  Place(at);
  if (m_way.empty()) Arrive();
}

void FogExplorationMainRole::Arrive() {
  // A place of (0, 0) means that she keeps the direction in which she walked.
  if (m_facePos != Vec2()) SetFacingByDirection(m_facePos - GetFeetPosition().XY());
  m_facePos = {};
  if (m_state == RoleState::Walk) SetState(RoleState::Idle);
  TellPosition();
  // Comes last, so that the callback finds her turned, idle and with her position told.
  StopPath();
}

void FogExplorationMainRole::StopPath() {
  // The way is emptied before the callback runs. If that calls MoveTo, the new way stays
  // untouched.
  m_way.clear();
  if (m_state == RoleState::Walk) SetState(RoleState::Idle);
  if (const Done done = std::exchange(m_onComplete, {})) done();
}

// ---------------------------------------------------------------- to far places

bool FogExplorationMainRole::TeleportToAndFace(Vec3 dest, Vec3 faceTarget) {
  dest.z = 0;
  StopPath();
  // Listeners hear of the new place before the fade; GetFeetPosition gives the old one until she
  // has faded out.
  EventDispatcher::Notify(event::OnFogExplorationRolePosChanged, RoleId(), dest);
  // Ends the fades of an earlier jump, which would otherwise place her at their own goal and
  // change her alpha against the new ones.
  m_teleport.Cancel();
  m_isTeleporting = true;
  TeleportWithFade(dest, faceTarget, m_teleport.Token()).Start();
  return true;
}

engine::Task<> FogExplorationMainRole::TeleportWithFade(Vec3 dest, Vec3 faceTarget,
                                                        engine::CancelToken teleport) {
  co_await Fade(1, 0, teleport);
  Place(dest);
  SetFacingByDirection((faceTarget - dest).XY());
  co_await Fade(0, 1, teleport);
  m_isTeleporting = false;
}

engine::Task<> FogExplorationMainRole::Fade(float from, float to, engine::CancelToken teleport) {
  // Time is added before the alpha is shown. With 0.18 seconds and frames of 0.1, fading out shows
  // 0.44 and then 0. A duration of 0 skips the loop, and the line after it sets the end value at
  // once.
  for (float elapsed = 0; elapsed < teleportFadeDuration;) {
    elapsed += Time::Delta();
    ShowAlpha(engine::Lerp(from, to, engine::Clamp01(elapsed / teleportFadeDuration)));
    co_await engine::NextFrame(teleport);
  }
  ShowAlpha(to);
}

void FogExplorationMainRole::ShowAlpha(float alpha) {
  for (auto* part : GetNode().AllInChildren<engine::SpriteRenderer>(true)) part->color.a = alpha;
}

}  // namespace exploration
