// Players of three kinds get through the first land's week as its drawing means it. tools/explore prints their weeks.
#include <cstdio>
#include <cstdlib>
#include <random>

#include "exploration/land/LandSource.h"
#include "support/Content.h"
#include "support/LandVisitor.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"

namespace {

using namespace exploration;

struct LandWeekTest : tests::TimedEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  FogExplorationActivityManager& event = FogExplorationActivityManager::Instance();
  FogExplorationActivityData& data = FogExplorationActivityData::Instance();

  LandWeekTest() {
    LandSource land = ParseLand(1, tests::ReadContent("lands/1.txt"), "lands/1.txt");
    using namespace config::GameTable;
    FogExplorationTaskConfigTableAsset = {}, FogExplorationChapterConfigTableAsset = {};
    for (const TaskRow& task : land.tasks) FogExplorationTaskConfigTableAsset.Add(task);
    for (const auto& chapter : land.chapters) FogExplorationChapterConfigTableAsset.Add(chapter);
    FogExplorationLand::Replace(1, FogExplorationLand(std::move(land.things)));
    user().MaxLevel = 20;
    user().FixAppTime(core::DateTime(2024, 1, 1, 1));
    Begin();
  }

  struct Player {
    const char* name;
    int visits, wins;  // a day
  };
  struct Day {
    int energy, things, chapter;  // spent and open so far; the one that they are in, 4: all is done
  };

  std::vector<Day> Play(const Player& player, unsigned seed) {
    constexpr int kDays = 7, kHours = 15;  // awake
    data.BeginLand(1);
    data.AnalysisData->AllConsumeEnergy = 0;
    std::mt19937 random(seed);
    tests::LandVisitor visitor([&](size_t choices) { return random() % choices; });
    std::vector<Day> days;
    for (int day = 0; day < kDays; ++day) {
      for (int visit = 0; visit < player.visits; ++visit) {
        const int wins = player.wins * (visit + 1) / player.visits - player.wins * visit / player.visits;
        for (int win = 0; win < wins; ++win) event.SyncRealData();
        visitor.Visit();
        const bool isLast = visit + 1 == player.visits;
        const double hours = isLast ? 24 - kHours : double(kHours) / (player.visits - 1);
        user().FixAppTime(user().AppTime.Get().AddSeconds(hours * 3600));
        Check();
      }
      days.push_back({data.AnalysisData->AllConsumeEnergy, data.CurMapUnlockItemId.Count(),
                      event.IsAllMapTasksCompleted() ? 4 : event.GetCurrentChapter()});
    }
    return days;
  }
};

TEST_F(LandWeekTest, EachFindsEnoughToDoAndMostFinish) {
  const Player kRare{"rare", 2, 6}, kUsual{"usual", 3, 8}, kEager{"eager", 4, 10};
  if (std::getenv("EXPLORE")) {
    std::puts("energy spent, things open and chapter at the end of each day");
    for (const Player& player : {kRare, kUsual, kEager}) {
      std::printf("%-6s %d visits, %2d wins a day ", player.name, player.visits, player.wins);
      for (const Day& day : Play(player, 1)) std::printf("%6d %3d %d", day.energy, day.things, day.chapter);
      std::puts("");
    }
    return;
  }
  EXPECT_EQ(Play(kUsual, 1)[0].chapter, 2) << "the first box comes on the first day";
  EXPECT_GE(Play(kRare, 1).back().chapter, 3);
  EXPECT_EQ(Play(kEager, 1).back().chapter, 4);
}

}  // namespace
