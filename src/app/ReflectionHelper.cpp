#include "app/ReflectionHelper.h"

#include "activities/TimeActivityControllerManager.h"
#include "board/falling/FallingManager.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "core/Call.h"
#include "level/LevelManager.h"

namespace app {

using core::Make;

void ReflectionHelper::InitializeSingletonManagers() {
  Make<level::LevelManager>();
  Make<board::FallingManager>();
  Make<activities::TimeActivityControllerManager>();
  Make<boosters::DoubleBoostManager>();
}

}  // namespace app
