#include "level/windows/end/LossCosts.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/windows/LevelEvents.h"
#include "level/windows/LevelServices.h"
#include "player/User.h"

namespace level {

using config::GameTable::GetStr;

std::string WhatLosingCosts() {
  constexpr int kLife = 20219, kLifeAndStreak = 912701, kStreak = 912702;
  const bool costsLife = !LevelServices::Current().IsUnlimitLife();
  if (LevelEvents::Current().Streak() == WinStreak::Running)
    return GetStr(costsLife ? kLifeAndStreak : kStreak);
  return costsLife ? GetStr(kLife) : "";
}

std::string WhatWasLost() {
  constexpr int kLivesLeft = 912703, kStreakEnded = 912704;
  std::string lost;
  if (!LevelServices::Current().IsUnlimitLife()) {
    lost = engine::FormatText(GetStr(kLivesLeft), player::User::Instance().Lives.Get());
  }
  if (LevelEvents::Current().Streak() == WinStreak::Ended) {
    lost += (lost.empty() ? "" : "\n") + GetStr(kStreakEnded);
  }
  return lost;
}

}  // namespace level
