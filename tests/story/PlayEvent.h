#pragma once
// What a player does in an event besides winning levels, on the shortest way to its prizes.
#include <functional>
#include <optional>

namespace activities {
class ActivityManagerBase;
}

namespace tests {

void TakePart(activities::ActivityManagerBase& event);
void BeFarAhead(activities::ActivityManagerBase& event);  // in the level that has begun: luck decides no race
// Spends what levels have brought. `sleep`: he puts the phone away for so many seconds.
void PlayEvent(activities::ActivityManagerBase& event, const std::function<void(double seconds)>& sleep);
// The first thing that is for sale there, by its id in the shop; 0: nothing is.
int BuyFrom(activities::ActivityManagerBase& event);
// What he has won and not spent, where the event keeps such.
std::optional<int> PointsOf(activities::ActivityManagerBase& event);
// Gifts and results on pages that don't open by themselves. False: there are none.
bool TakeWhatWaits(activities::ActivityManagerBase& event);

}  // namespace tests
