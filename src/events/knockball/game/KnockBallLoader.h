#pragma once
// Puts a level's tables, things and obstacles into the field, out of the pool, and takes them back.
#include "engine/scene/Node.h"
#include "events/knockball/game/KnockBallLevelData.h"

namespace events {

class KnockBallBlockPanel;

class KnockBallLoader {
 public:
  void Build(KnockBallLevelData level, engine::Node& contentRoot);
  void Clear();

  const KnockBallLevelData& Level() const { return m_level; }
  engine::Node* ContentRoot() const { return m_contentRoot.Get(); }
  const std::vector<engine::Ref<KnockBallBlockPanel>>& Panels() const { return m_panels; }  // as in the level
  static bool IsFinite(engine::Vec3 vector);

 private:
  void BuildPanel(const KnockBallPanelData& data);
  void BuildObstacle(const KnockBallObstacleData& data);

  KnockBallLevelData m_level;
  engine::Ref<engine::Node> m_contentRoot;
  std::vector<engine::Ref<KnockBallBlockPanel>> m_panels;
};

}  // namespace events
