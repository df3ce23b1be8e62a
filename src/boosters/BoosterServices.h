#pragma once
// What boosters ask of others: each part names its owner, who answers in app/Services.cpp.
#include "boosters/placement/PlacementPlans.h"
#include "core/ServiceBase.h"

namespace boosters {

class BoosterServices : public core::ServiceBase<BoosterServices> {
 public:
  // --- how hard the level shall be: LevelDifficultyTopicManager ---
  virtual PlanType GetCurLevelPlanType() { return PlanType::PlanC; }
};

}  // namespace boosters
