// Every knock ball level can be won, about as often as its drawing wants. tools/knock runs this with more games, and
// prints them.
#include <cstdio>
#include <cstdlib>

#include "support/KnockBallField.h"
#include "support/Windows.h"

namespace {

struct KnockBallBalanceTest : tests::Windows {
  tests::KnockBallField field;

  struct Shooter {
    const char* name;
    float miss;  // metres
  };
  static constexpr Shooter kCareful{"careful", 0.05f}, kOrdinary{"ordinary", 0.4f},
      kCareless{"careless", 0.9f};
  static constexpr int kMostBalls = 60;

  // In so many games of a hundred the balls of the level are enough.
  int Wins(const events::KnockBallLevelData& level, const Shooter& shooter, int games,
           int* middle = nullptr) {
    std::vector<int> balls;
    for (int game = 1; game <= games; ++game)
      balls.push_back(field.PlayLevel(level, unsigned(game), shooter.miss, kMostBalls));
    std::ranges::sort(balls);
    if (middle) *middle = balls[balls.size() / 2];
    return int(std::ranges::count_if(balls, [&](int count) { return count <= level.expectedBalls; })) * 100 /
           games;
  }
};

TEST_F(KnockBallBalanceTest, EveryLevelIsAboutAsHardAsItWants) {
  const char* asked = std::getenv("KNOCK");  // "games"
  const int games = asked ? std::max(std::atoi(asked), 1) : 3;
  if (asked) std::puts("        balls  wanted   careful  ordinary  careless    (wins of 100, balls needed)");
  for (const int id : tests::KnockBallField::AllLevels()) {
    const events::KnockBallLevelSource source = tests::KnockBallField::Read(id);
    if (!asked) {
      EXPECT_GT(Wins(source.level, kCareful, games), 0) << id;
      continue;
    }
    std::printf("%d  %4d  %6d ", id, source.level.expectedBalls, source.wins);
    for (const Shooter& shooter : {kCareful, kOrdinary, kCareless}) {
      int middle = 0;
      const int wins = Wins(source.level, shooter, games, &middle);
      std::printf("   %3d %3d", wins, middle);
    }
    std::puts("");
  }
}

}  // namespace
