// Every knock ball level can be won, about as often as its drawing wants. tools/knock runs this with more games, and
// prints them.
#include <cstdio>
#include <cstdlib>
#include <random>

#include "support/KnockBallField.h"
#include "support/Windows.h"

namespace {

// Lets shooters of different skill play the knock ball levels and compares the balls they need
// with those a level gives. Play returns a sorted list, from which Share and the printed table
// read their numbers. Without KNOCK each level gets a short check; with it, that many games are
// played and printed. The second test shoots at random and looks for things that rest on nothing.
struct KnockBallBalanceTest : tests::Windows {
  tests::KnockBallField field;

  struct Shooter {
    const char* name;
    float miss;  // metres
  };
  static constexpr Shooter kCareful{"careful", 0.05f}, kOrdinary{"ordinary", 0.4f},
      kCareless{"careless", 0.9f};
  // Ends a game that would otherwise never clear its level.
  static constexpr int kMostBalls = 60;

  // How many balls they need, the luckiest game first.
  std::vector<int> Play(const events::KnockBallLevelData& level, const Shooter& shooter, int games) {
    std::vector<int> balls;
    // The games have the same numbers for each level and shooter, so results can be compared.
    for (int game = 1; game <= games; ++game)
      balls.push_back(field.PlayLevel(level, unsigned(game), shooter.miss, kMostBalls));
    std::ranges::sort(balls);
    return balls;
  }
  // All, or those of one group: KNOCK_GROUP=5.
  static std::vector<int> Levels() {
    std::vector<int> ids = tests::KnockBallField::AllLevels();
    // A variable that is set but empty counts as not set.
    if (const char* group = std::getenv("KNOCK_GROUP"); group && *group)
      std::erase_if(ids,
                    [&](int id) { return events::KnockBallLevelCode::GetGroupId(id) != std::atoi(group); });
    return ids;
  }
  // Percent of the games that were done with that many balls, rounded down. The list must hold at
  // least one game, as its size divides.
  static int Share(const std::vector<int>& balls, int enough) {
    return int(std::ranges::count_if(balls, [&](int count) { return count <= enough; })) * 100 /
           int(balls.size());
  }
};

TEST_F(KnockBallBalanceTest, EveryLevelCanBeWonWithItsBalls) {
  const char* asked = std::getenv("KNOCK");  // how many games
  if (!asked) {
    for (const int id : Levels()) {
      const events::KnockBallLevelData level = tests::KnockBallField::Read(id).level;
      // Of eight games two must be won: 2 * 100 / 8 = 25 passes, while one gives 12.
      EXPECT_GT(Share(Play(level, kOrdinary, 8), level.expectedBalls), 20) << id;
    }
    return;
  }
  const int games = std::max(std::atoi(asked), 1);
  std::puts(
      "              wins of 100, and balls that half of the games need\n"
      "level   balls  careful   ordinary  careless  wanted  balls for it");
  for (const int id : Levels()) {
    const events::KnockBallLevelSource source = tests::KnockBallField::Read(id);
    std::printf("%d  %4d", id, source.level.expectedBalls);
    int wanted = 0;
    for (const Shooter& shooter : {kCareful, kOrdinary, kCareless}) {
      const std::vector<int> balls = Play(source.level, shooter, games);
      std::printf("   %3d %3d", Share(balls, source.level.expectedBalls), balls[balls.size() / 2]);
      // The list is sorted, so a place in it stands for a share of games: with 200 games and wins
      // of 60 it is entry 120, the balls with which about 60 of 100 would win.
      if (shooter.miss == kOrdinary.miss) wanted = balls[size_t(games * source.wins / 100)];
    }
    std::printf("   %4d   %4d\n", source.wins, wanted);
  }
}

// Somebody without a plan: nothing is left in the air, and nothing falls through a table.
TEST_F(KnockBallBalanceTest, WhateverIsShotAtNothingHangsInTheAir) {
  const char* asked = std::getenv("KNOCK_SHOTS");
  const int shots = asked ? std::atoi(asked) : 12;
  // A fixed seed gives the same shots in each run. The levels draw from it one after the other, so
  // leaving some out changes the shots of the rest.
  std::mt19937 chance(7);
  // The generator gives 0 to 2^32 - 1. Divided by 2^31 and less one, that is -1 to 1, so a reach
  // of 1.6 around 3 aims between 1.4 and 4.6.
  const auto random = [&](float reach) { return (float(chance()) / 2147483648.f - 1) * reach; };
  for (const int id : Levels()) {
    const events::KnockBallLevelData level = tests::KnockBallField::Read(id).level;
    field.Start(level);
    for (int shot = 0; shot < shots; ++shot) {
      if (field.Things().empty()) field.Start(level);
      field.Shoot({random(2.8f), 3 + random(1.6f), random(1)});
      field.Settle();
      for (const events::KnockBallItem* thing : field.Things()) {
        // What physics still moves may be in the air; only things at rest need a support.
        if (thing->IsPhysicsActive()) continue;
        const engine::Box own = thing->GetBody().Bounds();
        // The box is made 3 centimetres larger on each side to reach what the thing touches. The
        // search finds the thing itself too, so more than one hit is needed.
        const engine::Vec3 near(0.03f, 0.03f, 0.03f);
        const engine::Box around{own.low - near, own.high + near};
        EXPECT_GT(thing->GetBody().GetSpace()->Overlaps(around).size(), 1u)
            << thing->GetNode().Name() << " hangs at " << own.low.y << " in level " << id << " after shot "
            << shot;
      }
    }
  }
}

}  // namespace
