#pragma once
// Who is on the land, by their numbers in MapRoleConfigTable. The first is the explorer: a tap on the ground, and she walks
// there; to far places she fades.
#include <map>

#include "assets/AssetManager.h"
#include "engine/base/Fields.h"
#include "exploration/land/IRoleBase.h"

namespace exploration {

class RoleManager : public engine::Component {
 public:
  float teleportDistanceThreshold = 5;  // units; further away she doesn't walk
  FIELDS(teleportDistanceThreshold)

  static RoleManager* Instance();  // null while no land is shown
  void Init(engine::Node* parent, const std::vector<int>& initRoleIds);
  void Clear();
  void OnDestroyed() override { Clear(); }

  IRoleBase* CurrentRole() const;
  int CurrentRoleId() const { return m_currentRoleId; }
  IRoleBase* GetRole(int roleId) const;
  void RegisterRole(IRoleBase& role);
  void UnregisterRole(IRoleBase& role);

  void HandleClickInput(engine::Vec2 hitPoint);
  void PlayClickEffect(engine::Vec3 worldPos);

 private:
  void Listen(bool on);
  IRoleBase* InitRole(int roleId, engine::Node* parent);
  void OnTeleport(int roleId, engine::Vec3 target, engine::Vec3 faceTarget);
  void OnPlayAnimation(int roleId, std::string animation);
  void OnMove(int roleId, engine::Vec3 target, std::function<void()> done);

  std::map<int, IRoleBase*> m_roles;
  std::vector<assets::EntityObject> m_entities;
  int m_currentRoleId = -1;
};

}  // namespace exploration
