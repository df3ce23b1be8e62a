/*
 * Fills the field from level data and gives it back to the pool. Build first clears what an
 * earlier level left, then lays each table with its things, and the obstacles last. A table is
 * placed, sized and rebuilt before its things are set on it. Clear searches below the content root
 * and not in m_panels, so it needs the root of the earlier Build.
 */
#include "events/knockball/game/KnockBallLoader.h"

#include <cmath>

#include "engine/base/Format.h"
#include "events/knockball/game/KnockBallBlockPanel.h"
#include "events/knockball/game/KnockBallItem.h"
#include "events/knockball/game/KnockBallItemConfig.h"
#include "events/knockball/game/KnockBallObstacle.h"

namespace events {

using engine::Quat;
using engine::Vec3;

namespace {

constexpr const char* kPanel = "KnockBallBlockPanel";
constexpr const char* kObstacle = "KnockBallObstacle";

// The length is squared, which is enough to tell 0 and non-finite values apart. An all-zero
// quaternion has no direction, and Normalized would divide by 0.
bool IsTurn(const Quat& q) {
  const float length = q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w;
  return std::isfinite(length) && length > 0;
}

}  // namespace

bool KnockBallLoader::IsFinite(Vec3 vector) {
  return std::isfinite(vector.x) && std::isfinite(vector.y) && std::isfinite(vector.z);
}

void KnockBallLoader::Build(KnockBallLevelData level, engine::Node& contentRoot) {
  // This still needs the earlier root, so it comes before m_contentRoot is set anew.
  Clear();
  m_level = std::move(level);
  m_contentRoot = &contentRoot;
  for (const KnockBallPanelData& panel : m_level.panels) BuildPanel(panel);
  for (const KnockBallObstacleData& obstacle : m_level.obstacles) BuildObstacle(obstacle);
}

void KnockBallLoader::Clear() {
  m_panels.clear();
  if (!m_contentRoot) return;
  // Things hang below a table's surface, so they go back first; otherwise they would go along with
  // their table.
  for (auto* item : m_contentRoot->AllInChildren<KnockBallItem>(true))
    KnockBallItemConfig::DespawnItem(*item);
  for (auto* panel : m_contentRoot->AllInChildren<KnockBallBlockPanel>(true))
    KnockBallItemConfig::Despawn(kPanel, &panel->GetNode());
  for (auto* obstacle : m_contentRoot->AllInChildren<KnockBallObstacle>(true))
    KnockBallItemConfig::Despawn(kObstacle, &obstacle->GetNode());
}

void KnockBallLoader::BuildPanel(const KnockBallPanelData& data) {
  engine::Node* node = KnockBallItemConfig::Spawn(kPanel, m_contentRoot.Get());
  auto* panel = node ? node->Get<KnockBallBlockPanel>() : nullptr;
  if (!panel) return KnockBallItemConfig::Despawn(kPanel, node);
  // A table that couldn't be spawned leaves no gap here. The places match those in the level only
  // while both lists are equally long.
  m_panels.push_back(panel);
  panel->ResetViewScale();
  node->SetLocalPosition(data.position);
  node->SetLocalRotation(Quat::Euler({0, data.yaw, 0}));
  panel->length = data.length;
  panel->width = data.width;
  panel->height = data.height;
  panel->Rebuild();
  KnockBallPanelMotion::LoadFrom(*panel, data);

  for (const KnockBallPanelItemData& each : data.items) {
    // One bad pose costs one thing; the rest of the table is still laid.
    if (!IsFinite(each.position) || !IsFinite(each.scale) || !IsTurn(each.rotation)) {
      KnockBallItemConfig::Assert(
          engine::Format("non-finite item pose in level data (itemId={})", each.itemId));
      continue;
    }
    KnockBallItem* item = KnockBallItemConfig::SpawnItem(each.itemId, node);
    if (!item) continue;
    engine::Node& place = item->GetNode();
    // The pose is in the space of the table's node, as CaptureResumeSnapshot writes it, and is set
    // before the thing changes over to the surface. The body is rebuilt when scale and parent are
    // final.
    place.SetLocalPosition(each.position);
    place.SetLocalRotation(each.rotation.Normalized());
    place.SetLocalScale(each.scale);
    place.SetParent(&panel->Surface());
    item->GetBody().Rebuild();
    if (each.physicsActive) item->Activate();
  }
}

void KnockBallLoader::BuildObstacle(const KnockBallObstacleData& data) {
  engine::Node* node = KnockBallItemConfig::Spawn(kObstacle, m_contentRoot.Get());
  auto* obstacle = node ? node->Get<KnockBallObstacle>() : nullptr;
  if (!obstacle) return KnockBallItemConfig::Despawn(kObstacle, node);
  node->SetLocalPosition(data.position);
  node->SetLocalRotation({});
  obstacle->LoadFrom(data);
}

}  // namespace events
