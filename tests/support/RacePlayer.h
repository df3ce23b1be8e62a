#pragma once
// Players of different skill, to see how often each wins a race. They play one level after another, and lose one
// in four:
//
//   for (const auto& player : tests::kRacePlayers)
//     player.PlayUntilDecided(chase, [&](int factor) { chase.Win(factor * player.skill); });
#include "activities/race/RaceHost.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Random.h"
#include "player/User.h"

namespace tests {

struct RacePlayer {
  const char* name;
  int from, to;  // seconds of a won level
  float skill;   // what one brings, compared to an ordinary player

  float SecondsOfWin() const { return float(from + to) / 2 * 4 / 3; }  // with the lost ones before it

  template <class Event, class Won>
  void PlayUntilDecided(Event& race, Won onWon) const {
    using core::Utils::RandomRange;
    int number = RandomRange(0, 10);
    while (race.Progress().step == activities::RaceStep::Running) {
      race.OnLevelBegins();
      const int seconds = RandomRange(from, to);
      for (int second = 0; second < seconds; second += 5) {
        player::User::Instance().FixAppTime(player::User::Instance().AppTime.Get().AddSeconds(5));
        race.CatchUp(core::TimeUtils::GetTotalSecondsFromAppTime());
      }
      if (RandomRange(0, 4) == 0) {
        race.OnLevelEnds(activities::LevelEnd::Failed);
        continue;
      }
      onWon(++number % 10 == 5 ? 3 : number % 10 == 9 ? 5 : 1);
      race.SyncRealData();
    }
  }
};

inline constexpr RacePlayer kRacePlayers[] = {
    {"slow", 120, 240, 0.8f}, {"ordinary", 60, 180, 1}, {"fast", 50, 110, 1.35f}};

}  // namespace tests
