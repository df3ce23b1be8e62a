/*
 * Makes a set of managers at one point of the start, instead of leaving each to its first use.
 */
#include "app/ReflectionHelper.h"

#include "account/QNLoginManager.h"
#include "activities/TimeActivityControllerManager.h"
#include "adverts/ADProxy.h"
#include "app/DesktopShortcutManager.h"
#include "app/notifications/OrvixNotificationManager.h"
#include "board/falling/FallingManager.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "core/Call.h"
#include "home/rating/RatingPopupManager.h"
#include "level/LevelManager.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/GameServerManager.h"
#include "net/offline/NetWorkImprovementManager.h"
#include "rewards/CompensationManager.h"
#include "social/TeamManager.h"

namespace app {

using core::Make;

// In any order: from now on they hear what is told.
void ReflectionHelper::InitializeSingletonManagers() {
  // A manager that adds its listeners as it is made, the way the constructor of RestoreWatchdog
  // does, would miss what is told before its first use. A new manager of that kind that nobody
  // calls early needs a line here.
  Make<level::LevelManager>();
  Make<board::FallingManager>();
  Make<activities::TimeActivityControllerManager>();
  Make<adverts::ADProxy>();
  Make<boosters::DoubleBoostManager>();
  Make<account::QNLoginManager>();
  Make<net::QNDataSyncManager>();
  Make<net::DbServerManager>();
  Make<net::GameServerManager>();
  Make<net::NetWorkImprovementManager>();
  Make<social::TeamManager>();
  Make<rewards::CompensationManager>();
  Make<home::RatingPopupManager>();
  Make<OrvixNotificationManager>();
  Make<DesktopShortcutManager>();
}

}  // namespace app
