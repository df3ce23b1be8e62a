// Every level of pins can be won as its drawing says, and can be lost. tools/pins pulls in all orders, and prints those that win.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>

#include "minigames/PinsLevel.h"
#include "support/Windows.h"

namespace {

using minigames::MiniGameState;
using tests::PinsLevel;

struct PullPinsLevelsTest : tests::Windows {
  void SetUp() override { engine::Loop::SetLevelRuns(true); }
  void TearDown() override { engine::Loop::SetLevelRuns(false); }

  static std::set<int> AllLevels() {
    std::set<int> ids;
    for (const auto& file : std::filesystem::directory_iterator(tests::SourceFolder() / "content/pins"))
      ids.insert(std::atoi(file.path().stem().c_str()));
    return ids;
  }
  static std::string PinsOf(const minigames::PullPinsLevel& level) {
    std::set<char> pins;
    for (const std::string& row : level.rows) {
      for (const char c : row) {
        if (std::isdigit(c) || (c >= 'A' && c <= 'C') || (c >= 'a' && c <= 'c')) pins.insert(c);
      }
    }
    return {pins.begin(), pins.end()};
  }
};

TEST_F(PullPinsLevelsTest, EachIsWonByItsOrdersAtAnyFrameRate) {
  if (std::getenv("PINS")) GTEST_SKIP();
  for (const int id : AllLevels()) {
    const minigames::PullPinsLevel source = PinsLevel::Read(id);
    ASSERT_FALSE(source.wins.empty()) << id;
    for (const int pictures : {30, 120}) {
      const PinsLevel level(source);
      level.Play(source.wins.front(), pictures);
      EXPECT_EQ(level.State(), MiniGameState::Succeed) << id << " at " << pictures << " pictures a second";
    }
  }
}

TEST_F(PullPinsLevelsTest, PrintsTheOrdersThatWin) {
  const char* asked = std::getenv("PINS");  // the first and the last level
  if (!asked) GTEST_SKIP();
  int first = 0, last = 9999;
  std::sscanf(asked, "%d-%d", &first, &last);
  for (const int id : AllLevels()) {
    if (id < first || id > last) continue;
    const minigames::PullPinsLevel source = PinsLevel::Read(id);
    std::string order = PinsOf(source);
    std::vector<std::string> wins, losses;
    int tried = 0, won = 0, undecided = 0;
    do {
      ++tried;
      const auto isDecided = [&](const std::string& begin) { return order.starts_with(begin); };
      won += std::ranges::any_of(wins, isDecided);
      if (std::ranges::any_of(wins, isDecided) || std::ranges::any_of(losses, isDecided)) continue;
      const PinsLevel level(source);
      std::string pulled;
      for (const char pin : order) {
        if (level.IsOver()) break;
        level.Pull(pin);
        pulled += pin;
        level.Run(1.5f);
      }
      level.Run(12);
      undecided += !level.IsOver();
      const bool isWon = level.State() == MiniGameState::Succeed;
      (isWon ? wins : losses).push_back(pulled);
      won += isWon;
    } while (std::ranges::next_permutation(order).found);
    const char* verdict = won == 0       ? "CAN'T BE WON"
                          : won == tried ? "CAN'T BE LOST"
                          : undecided    ? "DOESN'T END"
                                         : "";
    std::printf("%d  %d of %d win %s:", id, won, tried, verdict);
    for (const std::string& win : wins) std::printf(" %s", win.c_str());
    std::puts("");
    std::fflush(stdout);
  }
}

}  // namespace
