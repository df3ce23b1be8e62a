/*
 * Gives a role its place, its facing and its idle clips, and leaves it to the derived class to say
 * when it is idle. Idle play is a chain: each clip that ends starts the next through PlayIdle,
 * until m_restsFrom has passed. The chain then breaks off, and a touch of the land starts it anew.
 */
#include "exploration/land/RoleBase.h"

#include <algorithm>
#include <cmath>

#include "core/utils/Random.h"
#include "engine/draw/SortingGroup.h"
#include "engine/loop/Time.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandOrder.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/RoleManager.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using engine::Time;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr double kLively = 25;  // seconds after the last touch

int WeightOf(const std::string& clip) {
  const auto* row = config::GameTable::FogExplorationRoleAnimTableAsset.Lookup(clip);
  // A forbidden clip weighs 0 while a story is busy; one without a row weighs 1.
  if (row && row->TimeLineForbidType == 1 && FogStorySessionManager::IsOneBusy()) return 0;
  return row ? std::max(row->PlayWeight, 0) : 1;
}

}  // namespace

void RoleBase::SetRoleId(int id) {
  // Set before registering, so that the manager already finds the new id in RoleId.
  m_roleId = id;
  if (RoleManager* roles = RoleManager::Instance()) roles->RegisterRole(*this);
}
void RoleBase::OnDestroyed() {
  if (RoleManager* roles = RoleManager::Instance()) roles->UnregisterRole(*this);
}

void RoleBase::OnEnabled() {
  EventDispatcher::AddListener(event::OnFogExplorationMapUserInput, On<&RoleBase::OnTouched>(this));
}
void RoleBase::OnDisabled() {
  EventDispatcher::RemoveListener(event::OnFogExplorationMapUserInput, On<&RoleBase::OnTouched>(this));
}

void RoleBase::OnStarted() {
  Place(GetNode().Position());
  m_restsFrom = Time::Scaled() + kLively;
  PlayIdle();
}

engine::Rect RoleBase::Bounds() const {
  const Vec3 feet = GetFeetPosition();
  return {feet.x + bounds.x, feet.y + bounds.y, bounds.width, bounds.height};
}

void RoleBase::Place(Vec3 position) {
  GetNode().SetPosition(position);
  if (auto* group = GetNode().Get<engine::SortingGroup>()) group->sortingOrder = OrderOfFeet(position.y);
}

void RoleBase::TellPosition() {
  EventDispatcher::Notify(event::OnFogExplorationRolePosChanged, m_roleId, GetFeetPosition());
}

void RoleBase::SetFacingByDirection(Vec2 direction) {
  // Straight up or down it keeps its side.
  constexpr float kNowhere = 0.01f, kAway = 0.35f, kStraight = 0.08f;
  const float length = direction.Length();
  if (!roleSkinAnim || length <= kNowhere) return;
  // Direction (0.6, 0.8) shows the back, unmirrored, as 0.8 is above 0.35; (-1, 0) shows the
  // front, mirrored.
  roleSkinAnim->SetSkin(direction.y / length > kAway ? "back" : "front");
  if (std::abs(direction.x) / length > kStraight)
    roleSkinAnim->GetNode().SetLocalScale({direction.x < 0 ? -1.0f : 1.0f, 1, 1});
}

void RoleBase::SetLocalEulerAngles(float angle) {
  constexpr float kDegrees = 57.29578f;
  // Turns a clockwise angle from straight up into one counted from the right: 0 becomes 450
  // degrees, which points up, and 90 becomes 360, which points right.
  const float turned = (450 - angle) / kDegrees;
  SetFacingByDirection({std::cos(turned), std::sin(turned)});
}

// ---------------------------------------------------------------- while nothing happens

void RoleBase::AddIdleClipByName(std::string name) {
  if (roleSkinAnim && roleSkinAnim->HasAnimation(name) &&
      std::ranges::find(m_idleClips, name) == m_idleClips.end())
    m_idleClips.push_back(std::move(name));
}

void RoleBase::OnTouched() {
  const bool rests = Time::Scaled() >= m_restsFrom;
  m_restsFrom = Time::Scaled() + kLively;
  // Only a broken chain is started again, as otherwise a touch would cut off the clip now playing.
  // The new time must be set first, or PlayIdle would refuse.
  if (rests && IsIdle()) PlayIdle();
}

void RoleBase::PlayIdle() {
  const std::string clip = PickIdleClip();
  if (clip.empty() || Time::Scaled() >= m_restsFrom) return;
  // A clip gets into the list only if roleSkinAnim has it, so a name that isn't empty means there
  // was a skeleton.
  roleSkinAnim->SetSkin("front");
  roleSkinAnim->SetAnimation(0, clip, false)->onComplete = [this] {
    if (IsIdle()) PlayIdle();
  };
}

std::string RoleBase::PickIdleClip() const {
  if (m_idleClips.empty()) return {};
  int sum = 0;
  for (const std::string& clip : m_idleClips) sum += WeightOf(clip);
  // When all weigh 0, each has the same chance.
  if (sum < 1) return m_idleClips[size_t(core::Utils::RandomRange(0, int(m_idleClips.size())))];
  int left = core::Utils::RandomRange(0, sum);
  // Walks along the weights until the draw is used up: with 3, 0 and 1, a draw of 0 to 2 takes the
  // first clip and 3 the last, while the one of weight 0 is passed over.
  return *std::ranges::find_if(m_idleClips,
                               [&](const std::string& clip) { return (left -= WeightOf(clip)) < 0; });
}

}  // namespace exploration
