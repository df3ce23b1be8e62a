#pragma once
// Where one can walk on the land that is shown. It follows what opens: a way is there a moment after the rock has gone.
//
//   LandWays* ways = LandWays::Instance();
//   for (engine::Vec2 corner : ways->Find(feet, goal)) ...      // empty: no way leads there
#include <memory>

#include "engine/loop/Task.h"
#include "engine/scene/Node.h"
#include "exploration/land/LandPlan.h"

namespace exploration {

class LandWays : public engine::Component {
 public:
  static LandWays* Instance();
  // Ready once the task is done. `records` say what is open, for as long as this is there.
  engine::Task<> Load(int mapId, const LandRecords& records);

  std::vector<engine::Vec2> Find(engine::Vec2 from, engine::Vec2 to) const;
  bool IsReachable(engine::Vec2 from, engine::Vec2 to) const;
  // As if all were open: for the dots that lead to a goal.
  std::vector<engine::Vec2> FindTrail(engine::Vec2 from, engine::Vec2 to) const;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;

 private:
  void OnOpened(int) { m_isOld = true; }
  engine::Task<> Build(engine::CancelToken owner);

  const LandRecords* m_records = nullptr;
  std::shared_ptr<const WalkableLand> m_land;
  std::shared_ptr<const engine::Ways> m_ways, m_trails;
  bool m_isOld = false, m_isBuilding = false;
};

}  // namespace exploration
