#pragma once
// What stirs on the land for ever, a gull or a pin: once nobody has touched the land for a while, its figure ends the round
// and rests, until a finger comes down again.
//
//   "Skeleton": { "animation": "land_gull" }, "RestsWithLand": {}
#include "engine/motion/Skeleton.h"

namespace exploration {

class RestsWithLand : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnTouched();
  void OnRound(engine::Track round);
  double m_restsFrom = 0;
};

}  // namespace exploration
