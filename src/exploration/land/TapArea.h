#pragma once
// A part of the land that hears taps: a rectangle around its node.
//
//   auto* area = node->Add<TapArea>();
//   area->rect = renderer->sprite->Bounds();
//   area->Tapped.Add(On<&FogExplorationItem::OnClickItem>(this));
//
// Where several lie over each other, the first rank counts, and the clouds lie between the ranks.
#include <array>

#include "engine/base/Fields.h"
#include "engine/base/Handler.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace exploration {

enum class LandRank {
  FogExplorationTaskPathEndPoint,
  FogExplorationItemSendReward,
  FogCloud,  // nobody's: the camera asks the clouds themselves
  FogExplorationItem,
};
constexpr auto EnumNames(LandRank) {
  return std::array{"FogExplorationTaskPathEndPoint", "FogExplorationItemSendReward", "FogCloud",
                    "FogExplorationItem"};
}

class TapArea : public engine::Component {
 public:
  LandRank rank = LandRank::FogExplorationItem;
  engine::Rect rect;  // in its node's space
  FIELDS(rank, rect)

  int pathIndex = 0;  // of several things under a finger the lowest hears it
  engine::HandlerList<> Tapped;

  bool Contains(engine::Vec2 point) const;
  void OnEnabled() override;
  void OnDisabled() override;

  // The one that a tap there is for; null: ground, or the clouds.
  static TapArea* Find(engine::Vec2 point, bool isUnderClouds);
};

}  // namespace exploration
