#pragma once
// Coins that lie under clouds shine through them, as far as the player gets soon.
#include <map>

#include "engine/loop/Task.h"
#include "engine/scene/Node.h"
#include "exploration/FogExplorationItemData.h"

namespace exploration {

class LandGlints : public engine::Component {
 public:
  void Show(int mapId, const LandRecords& records);
  void Refresh();  // an area opens

 private:
  engine::Task<> PutOut(engine::Ref<engine::Node> glint, engine::CancelToken owner);
  int m_mapId = 0;
  const LandRecords* m_records = nullptr;
  std::map<int, engine::Ref<engine::Node>> m_glints;  // by the things they belong to
};

}  // namespace exploration
