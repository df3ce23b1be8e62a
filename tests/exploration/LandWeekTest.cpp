// Players of three kinds get through the first land's week as its drawing means
// it. tools/explore prints their weeks.
#include <cstdio>
#include <cstdlib>
#include <random>

#include "support/Content.h"
#include "support/LandVisitor.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"

namespace {

using namespace exploration;

struct Player {
  const char* name;
  int visits, wins;   // a day
  int last;           // the chapter that they are in after the week, at least; 4: all is
                      // done
  unsigned seed = 2;  // of what he picks up first
};

// Every parameter plays its own seven days; the two references reach singletons, so a week's
// progress lies in shared state and not in the fixture.
struct LandWeekTest : tests::TimedEvents, testing::WithParamInterface<Player> {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  FogExplorationActivityManager& event = FogExplorationActivityManager::Instance();
  FogExplorationActivityData& data = FogExplorationActivityData::Instance();
  std::mt19937 random{GetParam().seed};

  LandWeekTest() {
    tests::UseFirstLand();
    user().MaxLevel = 20;
    user().FixAppTime(core::DateTime(2024, 1, 1, 1));
    Begin();
  }

  // Picks up what lies there, and goes mostly for the tasks.
  void Visit() {
    tests::LandVisitor visitor({});
    // The choices are asked for anew after every unlocking, since opening one thing can change
    // what may be opened or paid for next. The visit ends when nothing is offered.
    for (auto choices = visitor.Choices(); !choices.empty(); choices = visitor.Choices()) {
      const auto wish = [&](const FogExplorationItemData* thing) {
        const auto tasks = event.CurMapRegionTaskDatas();
        const bool isForTask = std::ranges::find(tasks, thing->TaskId, &TaskRow::TaskId) != tasks.end();
        // A free thing weighs 100 and so beats any priced one, which reaches at most 9 + 8 = 17. A
        // task's thing is favoured but not certain: with a roll of 0 it weighs 8 and loses to
        // another's 9. Free things draw no number.
        return event.PriceOf(*thing) == 0 ? 100 : int(random() % 10) + (isForTask ? 8 : 0);
      };
      ASSERT_TRUE(event.TryUnlockItem((*std::ranges::max_element(choices, {}, wish))->ItemId));
    }
  }
  // The 4 makes a finished land comparable with Player::last.
  int Chapter() const { return event.IsAllMapTasksCompleted() ? 4 : event.GetCurrentChapter(); }
};

TEST_P(LandWeekTest, HasEnoughForEach) {
  constexpr int kDays = 7, kHours = 15;  // awake
  const Player& player = GetParam();
  const bool isAsked = std::getenv("EXPLORE");
  if (isAsked) std::printf("%-6s %d visits, %2d wins a day:", player.name, player.visits, player.wins);
  for (int day = 1; day <= kDays; ++day) {
    for (int visit = 0; visit < player.visits; ++visit) {
      // Integer division spreads the day's wins without losing one: 8 wins on 3 visits give 2, 3
      // and 3.
      const int wins = player.wins * (visit + 1) / player.visits - player.wins * visit / player.visits;
      for (int win = 0; win < wins; ++win) event.SyncRealData();
      Visit();
      const bool isLast = visit + 1 == player.visits;
      // The waking hours lie between the visits, the night after the last: with 3 visits 7.5, 7.5
      // and 9 hours. A single visit would be the last one, so nothing is divided by zero.
      const double hours = isLast ? 24 - kHours : double(kHours) / (player.visits - 1);
      // The clock stays where the last visit was, so that the results are read within the seven
      // days.
      if (day == kDays && isLast) break;
      user().FixAppTime(user().AppTime.Get().AddSeconds(hours * 3600));
      Check();
    }
    if (isAsked) {
      std::printf("  %4d %3d %d", data.AnalysisData->AllConsumeEnergy.Get(), data.CurMapUnlockItemId.Count(),
                  Chapter());
    }
    if (day == 1) {
      EXPECT_EQ(Chapter(), 2) << "the first box comes on the first day";
    }
  }
  if (isAsked) std::puts("");
  EXPECT_GE(Chapter(), player.last);
}
// The first three share one routine and differ in the seed alone: 2 by default, then 6 and 13.
INSTANTIATE_TEST_SUITE_P(Players, LandWeekTest,
                         testing::Values(Player{"rare", 2, 6, 3}, Player{"hasty", 2, 6, 3, 6},
                                         Player{"astray", 2, 6, 3, 13}, Player{"usual", 3, 8, 4},
                                         Player{"eager", 4, 10, 4}),
                         [](const auto& player) { return std::string(player.param.name); });

}  // namespace
