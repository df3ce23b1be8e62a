// Levels that pay more when they are won at the first try: which they are, and how often one comes.
#include "config/level/LevelSource.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/onehit/OneHitWinData.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/windows/LevelKind.h"
#include "support/Player.h"

namespace tests {
namespace {

using level::LevelManager;
using level::OneHitWinManager;

// Asks the manager about a run of level numbers and checks which ones it names as paying more when
// won at once. Begin builds a tiny level under a number, makes it the current one and asks; Win
// tells the manager of wins, which it counts for the current level. Two wins have to come first,
// or no such level turns up in the search.
struct OneHitWinTest : Player {
  struct Topics : config::RemoteTopics {
    engine::Json topic = engine::Json::Parse(R"({"switch": true, "openlevel_daily": 2})");
    const engine::Json* GetTopic(std::string_view name) override {
      return name == "poster-9zuo2p4nj" ? &topic : nullptr;
    }
  } topics;
  OneHitWinTest() {
    config::RemoteTopics::SetCurrent(&topics);
    LoadTables({"OneHitWinLevelTable"});
    user().MaxLevel = 360;
  }
  ~OneHitWinTest() override { config::RemoteTopics::SetCurrent(nullptr); }

  // The extra lines go in ahead of the board, so they must end with a newline of their own.
  static bool Begin(int number, const std::string& more = "") {
    const std::string source = "moves 9\ntarget red 9\ncolors red green blue\n" + more + "board\n. . .\n";
    LevelManager::Instance().SetLevel(level::MakeLevel(config::ParseLevel(source), number));
    return OneHitWinManager::Instance().IsOneHitWinLevel();
  }
  static void Win(int count) {
    for (int i = 0; i < count; ++i) OneHitWinManager::Instance().OnGameComplete();
  }
};

TEST_F(OneHitWinTest, OneLevelOfAWindowIsTheOne) {
  EXPECT_FALSE(Begin(1001));
  Win(2);  // so many are won first on each day
  int found = 0, since = 0;
  std::vector<int> gaps;
  for (int number = 7001; number < 7200; ++number) {
    // Numbers ending in 0, 5, 6 or 9 are not chosen and don't add to the gap either.
    if (number % 10 == 0 || number % 10 == 5 || number % 10 == 6 || number % 10 == 9) {
      EXPECT_FALSE(Begin(number)) << number;
      continue;
    }
    ++since;
    const bool isTheOne = Begin(number);
    EXPECT_EQ(Begin(number), isTheOne) << "it says the same when it is asked again";
    if (!isTheOne) continue;
    // The gap includes the level found: the first eligible number gives 1, and counting starts
    // again from 0.
    gaps.push_back(std::exchange(since, 0));
    ++found;
  }
  EXPECT_GT(found, 10);
  EXPECT_LE(gaps.front(), 3);
  for (size_t i = 1; i < gaps.size(); ++i) EXPECT_TRUE(gaps[i] > 5 && gaps[i] <= 8) << gaps[i];
}

TEST_F(OneHitWinTest, ALostOneIsALevelLikeAnyOther) {
  Win(2);
  int number = 7001;
  while (!Begin(number)) ++number;
  EXPECT_EQ(LevelManager::Instance().Coins().BaseOf(config::LevelDifficulty(0)), 100);
  EXPECT_EQ(level::KindOf(number), level::LevelKind::OneHitWin) << "home says so, too";
  user().Day_n = user().Day_n + 1;
  EXPECT_FALSE(OneHitWinManager::IsOneHitWinLevel(number)) << "until midnight";
  // Back to the first day, so that the difficulty alone explains the next refusal.
  user().Day_n = user().Day_n - 1;
  EXPECT_FALSE(Begin(number, "difficulty hard\n"));
  user().MaxLevel = number;
  LevelManager::Instance().OpenLevel = number;
  OneHitWinManager::Instance().OnGameFailed();
  EXPECT_FALSE(Begin(number));
  EXPECT_FALSE(OneHitWinManager::IsOneHitWinLevel(number));
  EXPECT_EQ(LevelManager::Instance().Coins().BaseOf(config::LevelDifficulty(0)), 10);
}

TEST_F(OneHitWinTest, EndlessLevelsCountForNothing) {
  Begin(level::INFINITE_LEVEL_OFFSET + 1);
  Win(5);
  // The first find came within three eligible levels above; these four would include it if endless
  // wins counted.
  for (int number = 7001; number < 7005; ++number) EXPECT_FALSE(Begin(number)) << number;
}

}  // namespace
}  // namespace tests
