// Whole runs of the nest with simulated partners. Who wins ten levels a day has the big prize on the last day but one,
// who wins more has it earlier, and who wins three never. NEST=100 plays as many of each kind, and prints the days.
#include <cstdio>
#include <cstdlib>

#include "core/utils/Random.h"
#include "support/NestPlayer.h"

namespace {

constexpr int kDays = 6;

struct PlayedRun : tests::NestPlayer {
  void TestBody() override {}
  // One boss after the other, with as many tokens at once as the wheel proposes.
  void SpendTokens() {
    for (int place = 1; place <= 3; ++place) {
      while (!data.IsCompleteCurrentBoss(place)) {
        const int third = data.CoinNum / 3;
        const int tokens = third >= 50 ? 50 : third >= 20 ? 20 : third >= 10 ? 10 : third >= 5 ? 5 : 1;
        if (!nest.CanSpin(place, tokens)) return;
        Spin(place, tokens);
      }
    }
  }
  // In the morning and in the evening. The day of the big prize; one more than there are: he never has it.
  int Play(int levels) {
    const core::DateTime morning = user().AppTime;
    JoinRobots();
    for (int visit = 0; visit < 2 * kDays; ++visit) {
      user().FixAppTime(morning.AddSeconds(visit * 12 * 3600));
      Check();
      for (int level = 0; level < (levels + visit % 2) / 2; ++level) {
        for (int minute = 0; minute < 3; ++minute) Pass(60);
        Win(1);
      }
      SpendTokens();
      TakeGifts();  // a partner may have beaten the last boss
      if (data.CurStageNum == nest.MAX_STAGE_COUNT) return visit / 2 + 1;
    }
    return kDays + 1;
  }
};

TEST(DragonNestBalanceTest, TheBigPrizeComesOnTheLastDayButOne) {
  const char* asked = std::getenv("NEST");
  const int runs = asked ? std::atoi(asked) : 5;
  const struct { int levels, day; } players[] = {{3, kDays + 1}, {10, kDays - 1}, {25, kDays / 2}};
  for (const auto& player : players) {
    std::vector<int> days;
    for (int run = 0; run < runs; ++run) {
      core::Utils::SeedRandom(uint32_t(run));
      days.push_back(PlayedRun().Play(player.levels));
    }
    std::ranges::sort(days);
    EXPECT_EQ(days[days.size() / 2], player.day) << player.levels << " levels a day";
    if (player.levels == 3) {
      EXPECT_EQ(days.front(), player.day) << "not even with luck";
    }
    if (!asked) continue;
    std::printf("%2d levels a day:", player.levels);
    for (int day = 1; day <= kDays + 1; ++day) std::printf(" %3d", int(std::ranges::count(days, day)));
    std::printf("\n");
  }
}

}  // namespace
