/*
 * Puts together the localized texts on what a lost level takes, one for before the loss and one
 * for after it. Both ask the life manager and the win streak's state at each call and keep nothing
 * in between, so the answer changes with them.
 */
#include "level/windows/end/LossCosts.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "events/ultimate/UltimateManager.h"
#include "level/windows/EventPanels.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"

namespace level {

using config::GameTable::GetStr;

std::string WhatLosingCosts() {
  constexpr int kLife = 20219, kLifeAndStreak = 912701, kStreak = 912702, kPlane = 913704;
  const bool costsLife = rewards::LifeManager::Instance().HasTryCostLife();
  std::string costs = costsLife ? GetStr(kLife) : "";
  // Takes the place of the life's text instead of joining it, as one sentence names both losses.
  if (EventPanelList::All().Streak() == WinStreak::Running)
    costs = GetStr(costsLife ? kLifeAndStreak : kStreak);
  if (events::UltimateManager::Instance().IsRunning() && player::User::Instance().CurrentUltimateLevel > 1)
    costs += (costs.empty() ? "" : "\n") + GetStr(kPlane);
  return costs;
}

std::string WhatWasLost() {
  constexpr int kLivesLeft = 912703, kStreakEnded = 912704;
  std::string lost;
  if (rewards::LifeManager::Instance().HasTryCostLife()) {
    lost = engine::FormatText(GetStr(kLivesLeft), player::User::Instance().Lives.Get());
  }
  if (EventPanelList::All().Streak() == WinStreak::Ended) {
    lost += (lost.empty() ? "" : " · ") + GetStr(kStreakEnded);
  }
  return lost;
}

}  // namespace level
