#include "level/windows/end/LossCosts.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/windows/LevelEvents.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"

namespace level {

using config::GameTable::GetStr;

std::string WhatLosingCosts() {
  constexpr int kLife = 20219, kLifeAndStreak = 912701, kStreak = 912702;
  const bool costsLife = !rewards::LifeManager::Instance().IsUnlimitLife();
  if (EventPanelList::All().Streak() == WinStreak::Running)
    return GetStr(costsLife ? kLifeAndStreak : kStreak);
  return costsLife ? GetStr(kLife) : "";
}

std::string WhatWasLost() {
  constexpr int kLivesLeft = 912703, kStreakEnded = 912704;
  std::string lost;
  if (!rewards::LifeManager::Instance().IsUnlimitLife()) {
    lost = engine::FormatText(GetStr(kLivesLeft), player::User::Instance().Lives.Get());
  }
  if (EventPanelList::All().Streak() == WinStreak::Ended) {
    lost += (lost.empty() ? "" : "\n") + GetStr(kStreakEnded);
  }
  return lost;
}

}  // namespace level
