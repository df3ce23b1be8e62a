#pragma once
// The difficulty of levels that a test plays.
//
//   const Planned planned(PlanFor(45, ReadLevel(45), -5));      // to be won with five moves less than it has
//   BoardGame game(ReadLevel(45), seed);
#include "config/level/LevelScriptableData.h"
#include "level/difficulty/LevelPlan.h"
#include "level/MachinePlayer.h"

namespace tests {

// For all levels that begin while it is there.
struct Planned : level::LevelPlans {
  explicit Planned(std::optional<level::LevelPlan> plan) : plan(std::move(plan)) { SetCurrent(this); }
  ~Planned() override { SetCurrent(nullptr); }
  std::optional<level::LevelPlan> Make(const config::LevelScriptable&) override { return plan; }
  std::optional<level::LevelPlan> plan;
};

// With the usual strategy, or that of a file.
level::LevelPlan PlanFor(int number, const config::LevelScriptableData& data, int offset,
                         const std::string& strategy = {});
// What a player gets in the middle of the day, who has shown how well he plays: at the first try, or after so many
// losses. Nothing for levels that aren't steered.
std::optional<level::LevelPlan> PlanOfTry(int number, const config::LevelScriptableData& data,
                                          level::PlayerSkill skill = level::PlayerSkill::Ordinary,
                                          int losses = 0);

}  // namespace tests
