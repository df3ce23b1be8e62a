#pragma once
// What boosters ask of others (core/Answers.h). Each part names its owner.
#include "boosters/placement/PlacementPlans.h"
#include "core/ServiceBase.h"

namespace boosters {

class BoosterServices : public core::ServiceBase<BoosterServices> {
 public:
  // --- how hard the level shall be: LevelDifficultyTopicManager ---
  virtual PlanType GetCurLevelPlanType() { return PlanType::PlanC; }
};

}  // namespace boosters
