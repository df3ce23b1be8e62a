#include "events/knockball/game/KnockBallLevelData.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "storage/TagWire.h"

namespace events {
namespace {

template <class T>
void AddOnce(std::vector<T>& list, T value) {
  if (std::ranges::find(list, value) == list.end()) list.push_back(value);
}

}  // namespace

std::string KnockBallLevelCode::GetLevelName(int id) { return engine::Format("KnockBallLevel{:07}", id); }

std::string KnockBallLevelData::ToBytes() const { return storage::ToTagWire(*this); }

KnockBallLevelData KnockBallLevelData::FromBytes(std::string_view bytes) {
  return storage::FromTagWire<KnockBallLevelData>(bytes);
}

int KnockBallLevelData::CountItems() const {
  int count = 0;
  for (const KnockBallPanelData& panel : panels) count += int(panel.items.size());
  return count;
}

std::vector<int> KnockBallLevelData::CollectItemIds() const {
  std::vector<int> ids;
  for (const KnockBallPanelData& panel : panels) {
    for (const KnockBallPanelItemData& item : panel.items) AddOnce(ids, item.itemId);
  }
  return ids;
}

std::vector<KnockBallLevelFeatureType> KnockBallLevelData::CollectFeatureTypes() const {
  using enum KnockBallLevelFeatureType;
  std::vector<KnockBallLevelFeatureType> types;
  const auto add = [&](KnockBallLevelFeatureType type, auto has) {
    if (std::ranges::any_of(panels, has)) types.push_back(type);
  };
  add(PanelMove, [](const auto& panel) { return panel.moveXOffset > 0 && panel.moveXSpeed > 0; });
  add(PanelRotate, [](const auto& panel) { return panel.rotateSpeed != 0; });
  add(PanelLift, [](const auto& panel) { return panel.moveYOffset > 0 && panel.moveYSpeed > 0; });
  if (!obstacles.empty()) types.push_back(Obstacle);
  return types;
}

}  // namespace events
