/*
 * Puts the roles on the land and turns taps and land events into orders for them. Init makes this
 * manager the one that Instance() hands out, starts listening and instantiates the prefabs; Clear
 * undoes that. m_entities holds what was instantiated, while m_roles merely points to roles that
 * came in through RegisterRole, so an order for an id that isn't registered moves nobody. A tap
 * runs from HandleClickInput through InSight to a walk or a teleport.
 */
#include "exploration/land/RoleManager.h"

#include "app/device/AudiosManager.h"
#include "assets/ResourcePool.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/MapCloudMask.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using engine::Vec2;
using engine::Vec3;

namespace {

engine::Ref<RoleManager> s_roles;

// Where the clouds would hide a head, one stops a little before them.
Vec2 InSight(const IRoleBase& role, Vec2 target) {
  constexpr float kStep = 0.25f, kMostlyGone = 0.9f;
  const MapCloudMask* clouds = MapCloudMask::Instance();
  const float height = role.Bounds().Max().y - role.GetFeetPosition().y;
  // Tries the target, then points a quarter unit lower each time, down to the role's own height:
  // at height 1 that is 0, 0.25, 0.5, 0.75 and 1. The clouds are sampled at the head, the reach is
  // checked at the feet.
  for (float back = 0; clouds && back <= height; back += kStep) {
    const Vec2 feet = target - Vec2(0, back);
    if (clouds->SampleDissolveAtWorldPos(feet + Vec2(0, height)) >= kMostlyGone && role.IsReachable(feet))
      return feet;
  }
  // No clouds, or no better place: the target stays as it is.
  return target;
}

}  // namespace

RoleManager* RoleManager::Instance() { return s_roles.Get(); }

void RoleManager::Init(engine::Node* parent, const std::vector<int>& initRoleIds) {
  s_roles = this;
  Listen(true);
  for (const int roleId : initRoleIds) {
    // The first id that could be made becomes the current one: of {7, 3}, with no row for 7, it is
    // 3.
    if (InitRole(roleId, parent) && m_currentRoleId < 0) m_currentRoleId = roleId;
  }
}

void RoleManager::Clear() {
  // OnDestroyed calls this too; after an earlier Clear s_roles is null, and the second call ends
  // here.
  if (s_roles.Get() != this) return;
  Listen(false);
  for (assets::EntityObject& entity : m_entities) entity.Release();
  m_entities.clear();
  m_roles.clear();
  m_currentRoleId = -1;
  s_roles = nullptr;
}

void RoleManager::Listen(bool on) {
  event::Listen(on, event::StraightMovePlayerToTargetPos, On<&RoleManager::OnTeleport>(this));
  event::Listen(on, event::OnClickMapGround, On<&RoleManager::HandleClickInput>(this));
  event::Listen(on, event::SetRolePlayAnim, On<&RoleManager::OnPlayAnimation>(this));
  event::Listen(on, event::SetRoleMoveToWithAction, On<&RoleManager::OnMove>(this));
}

IRoleBase* RoleManager::InitRole(int roleId, engine::Node* parent) {
  const MapRoleConfigTableData* row = config::GameTable::MapRoleConfigTableAsset.Lookup(roleId);
  if (!row) return nullptr;
  // Kept before the check for a role, so Clear also releases a prefab that has none.
  assets::EntityObject& entity =
      m_entities.emplace_back(assets::AssetManager::Instantiate(row->PrefabName, parent));
  auto* role = entity.entity ? entity.entity->Get<IRoleBase>() : nullptr;
  if (!role) return nullptr;
  entity.entity->SetLocalPosition(row->InitPosition);
  role->SetLocalEulerAngles(row->InitRotation);
  role->SetRoleId(roleId);
  return role;
}

IRoleBase* RoleManager::GetRole(int roleId) const {
  const auto role = m_roles.find(roleId);
  return role == m_roles.end() ? nullptr : role->second;
}
IRoleBase* RoleManager::CurrentRole() const { return GetRole(m_currentRoleId); }

void RoleManager::RegisterRole(IRoleBase& role) {
  if (!m_roles.insert_or_assign(role.RoleId(), &role).second)
    core::DebugView::warning(
        engine::Format("[RoleManager] Role with id {} is already registered, replacing.", role.RoleId()));
}
void RoleManager::UnregisterRole(IRoleBase& role) {
  // A role that was replaced under its id must not take its successor out.
  if (GetRole(role.RoleId()) == &role) m_roles.erase(role.RoleId());
}

void RoleManager::HandleClickInput(Vec2 hitPoint) {
  IRoleBase* role = CurrentRole();
  if (!role || role->IsTeleporting() || !role->IsReachable(hitPoint)) return;
  EventDispatcher::Notify(event::OnSetItemPopWindowClose);
  const Vec3 feet = role->GetFeetPosition(), target = InSight(*role, hitPoint);
  // Measured to the tapped point, not to where InSight moved it; at exactly the threshold she
  // still walks. The face target lies one unit beyond the goal, so she looks on in the direction
  // she came from.
  if ((feet.XY() - hitPoint).Length() > teleportDistanceThreshold)
    role->TeleportToAndFace(target, target + (target - feet).Normalized());
  else
    role->MoveTo(target);
  PlayClickEffect(target);
}

void RoleManager::PlayClickEffect(Vec3 worldPos) {
  constexpr char kEffect[] = "FogExplorationClickMapEffect";
  constexpr float kSeconds = 1.5f;
  app::AudiosManager::Instance().PlayAudioByName("Audio_UI_Fogexploration_RoadTap", 1);
  engine::Node* effect = assets::ResourcePool::Instance().Pop(kEffect, &GetNode());
  if (!effect) return;
  effect->SetPosition(worldPos);
  effect->SetActive(true);
  assets::ResourcePool::Instance().Push(kEffect, effect, kSeconds);
}

void RoleManager::OnTeleport(int roleId, Vec3 target, Vec3 faceTarget) {
  if (IRoleBase* role = GetRole(roleId)) role->TeleportToAndFace(target, faceTarget);
}
void RoleManager::OnPlayAnimation(int roleId, std::string animation) {
  if (IRoleBase* role = GetRole(roleId)) role->PlayAnimation(animation);
}
void RoleManager::OnMove(int roleId, Vec3 target, std::function<void()> done) {
  // done goes along with the order, and the return keeps it from being called here as well.
  if (IRoleBase* role = GetRole(roleId)) return role->MoveTo(target, std::move(done));
  if (done) done();  // who waits for her goes on
}

}  // namespace exploration
