#pragma once
// What is said of a cup: how it is won, what the next one takes, what another player has done for his.
#include <string>

#include "activities/achievements/AchievementTables.h"

namespace activities::AchievementTips {

std::string ForFirst(AchievementType type);  // or why it can't be won yet, and when it can
std::string ForNext(AchievementType type);   // of the player's own
std::string OfPlayer(AchievementType type, int wins, const std::string& name);

}  // namespace activities::AchievementTips
