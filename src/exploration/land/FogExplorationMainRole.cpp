#include "exploration/land/FogExplorationMainRole.h"

#include <algorithm>
#include <cmath>

#include "app/device/AudiosManager.h"
#include "core/utils/Random.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Time.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandOrder.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/LandWays.h"
#include "exploration/land/RoleManager.h"

namespace exploration {

using app::EventDispatcher;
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
constexpr float kDegrees = 57.29578f;
constexpr double kLively = 25;  // seconds after the last touch

int WeightOf(const std::string& clip) {
  const auto* row = config::GameTable::FogExplorationRoleAnimTableAsset.Lookup(clip);
  return row ? std::max(row->PlayWeight, 0) : 1;
}

}  // namespace

void FogExplorationMainRole::SetRoleId(int id) {
  m_roleId = id;
  if (RoleManager* roles = RoleManager::Instance()) roles->RegisterRole(*this);
}

void FogExplorationMainRole::OnEnabled() {
  EventDispatcher::AddListener(event::OnFogExplorationMapUserInput,
                               On<&FogExplorationMainRole::OnTouched>(this));
  EventDispatcher::AddListener(event::OnAddFogExplorationRoleIdleAniName,
                               On<&FogExplorationMainRole::AddIdleClipByName>(this));
}
void FogExplorationMainRole::OnDisabled() {
  EventDispatcher::RemoveListener(event::OnFogExplorationMapUserInput,
                                  On<&FogExplorationMainRole::OnTouched>(this));
  EventDispatcher::RemoveListener(event::OnAddFogExplorationRoleIdleAniName,
                                  On<&FogExplorationMainRole::AddIdleClipByName>(this));
}
void FogExplorationMainRole::OnDestroyed() {
  if (RoleManager* roles = RoleManager::Instance()) roles->UnregisterRole(*this);
}

void FogExplorationMainRole::OnStarted() {
  for (const char* clip : kIdle) AddIdleClipByName(clip);
  Place(GetNode().Position());
  m_restsFrom = Time::Scaled() + kLively;
  PlayIdle();
}

void FogExplorationMainRole::OnTouched() {
  const bool rests = Time::Scaled() >= m_restsFrom;
  m_restsFrom = Time::Scaled() + kLively;
  if (rests && m_state == RoleState::Idle) PlayIdle();
}

engine::Rect FogExplorationMainRole::Bounds() const {
  const Vec3 feet = GetFeetPosition();
  return {feet.x + bounds.x, feet.y + bounds.y, bounds.width, bounds.height};
}

void FogExplorationMainRole::Place(Vec3 position) {
  GetNode().SetPosition(position);
  if (auto* group = GetNode().Get<engine::SortingGroup>()) group->sortingOrder = OrderOfFeet(position.y);
}

// ---------------------------------------------------------------- what she does

void FogExplorationMainRole::AddIdleClipByName(std::string name) {
  if (roleSkinAnim && roleSkinAnim->HasAnimation(name) &&
      std::ranges::find(m_idleClips, name) == m_idleClips.end())
    m_idleClips.push_back(std::move(name));
}

void FogExplorationMainRole::PlayAnimation(const std::string& animationName) {
  if (const auto* row = config::GameTable::FogExplorationRoleAnimTableAsset.Lookup(animationName))
    SetState(RoleState(row->AniType), animationName);
}

void FogExplorationMainRole::SetState(RoleState state, const std::string& animationName) {
  if (!roleSkinAnim || (state == RoleState::Idle && m_state == RoleState::Idle)) return;
  m_state = state;
  if (state == RoleState::Idle) return PlayIdle();
  const engine::Track track = roleSkinAnim->SetAnimation(0, animationName, state == RoleState::Walk);
  if (state == RoleState::Walk) return;
  track->onComplete = [this] {  // once, then she is idle again
    m_state = RoleState::Idle;
    PlayIdle();
  };
}

void FogExplorationMainRole::PlayIdle() {
  const std::string clip = PickIdleClip();
  if (clip.empty() || Time::Scaled() >= m_restsFrom) return;
  roleSkinAnim->SetSkin("front");
  roleSkinAnim->SetAnimation(0, clip, false)->onComplete = [this] {
    if (m_state == RoleState::Idle) PlayIdle();
  };
}

std::string FogExplorationMainRole::PickIdleClip() const {
  if (m_idleClips.empty()) return {};
  int sum = 0;
  for (const std::string& clip : m_idleClips) sum += WeightOf(clip);
  if (sum < 1) return m_idleClips[size_t(core::Utils::RandomRange(0, int(m_idleClips.size())))];
  int left = core::Utils::RandomRange(0, sum);
  return *std::ranges::find_if(m_idleClips,
                               [&](const std::string& clip) { return (left -= WeightOf(clip)) < 0; });
}

void FogExplorationMainRole::SetFacingByDirection(Vec2 direction) {
  constexpr float kNowhere = 0.01f;
  if (!roleSkinAnim || direction.Length() <= kNowhere) return;
  const float up = direction.y / direction.Length(), right = direction.x / direction.Length();
  roleSkinAnim->SetSkin(up > 0.35f ? "back" : "front");
  constexpr float kStraight = 0.08f;  // she keeps her side when she goes straight up or down
  if (std::abs(right) > kStraight) roleSkinAnim->GetNode().SetLocalScale({right < 0 ? -1.0f : 1.0f, 1, 1});
}

void FogExplorationMainRole::SetLocalEulerAngles(float angle) {
  const float turned = (450 - angle) / kDegrees;
  SetFacingByDirection({std::cos(turned), std::sin(turned)});
}

// ---------------------------------------------------------------- ways

bool FogExplorationMainRole::IsReachable(Vec3 targetPos) const {
  const LandWays* ways = LandWays::Instance();
  return ways && ways->IsReachable(GetFeetPosition().XY(), targetPos.XY());
}

void FogExplorationMainRole::MoveTo(Vec3 targetPos, Done onComplete, Vec2 facePos) {
  const LandWays* ways = LandWays::Instance();
  if (Done replaced = std::exchange(m_onComplete, {})) replaced();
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
  if (m_facePos != Vec2()) SetFacingByDirection(m_facePos - GetFeetPosition().XY());
  m_facePos = {};
  if (m_state == RoleState::Walk) SetState(RoleState::Idle);
  EventDispatcher::Notify(event::OnFogExplorationRolePosChanged, m_roleId, GetFeetPosition());
  StopPath();
}

void FogExplorationMainRole::StopPath() {
  m_way.clear();
  if (m_state == RoleState::Walk) SetState(RoleState::Idle);
  if (const Done done = std::exchange(m_onComplete, {})) done();
}

// ---------------------------------------------------------------- to far places

bool FogExplorationMainRole::TeleportToAndFace(Vec3 dest, Vec3 faceTarget) {
  dest.z = 0;
  StopPath();
  EventDispatcher::Notify(event::OnFogExplorationRolePosChanged, m_roleId, dest);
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
