// Every level of pins can be won as its drawing says, and can be lost. tools/pins pulls in all orders, and prints one
// that wins and one that loses.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <random>
#include <set>

#include "minigames/PinsLevel.h"
#include "support/Pictures.h"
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

TEST_F(PullPinsLevelsTest, EachEndsAsItsDrawingSaysAtAnyPaceAndFrameRate) {
  if (std::getenv("PINS")) GTEST_SKIP();
  for (const int id : AllLevels()) {
    const minigames::PullPinsLevel source = PinsLevel::Read(id);
    ASSERT_FALSE(source.wins.empty() || source.loses.empty()) << id;
    for (const auto& [looks, pictures] : {std::pair{0.8f, 30}, {3.0f, 120}}) {
      const PinsLevel won(source);
      won.Play(source.wins, pictures, looks);
      EXPECT_EQ(won.State(), MiniGameState::Succeed) << id << " with " << looks << " seconds between two";
    }
    const PinsLevel lost(source);
    lost.Play(source.loses);
    EXPECT_EQ(lost.State(), MiniGameState::Failed) << id;
  }
}

// Somebody without a plan, and in a hurry: a thousand taps. What a steel pin holds can still be let go.
TEST_F(PullPinsLevelsTest, WhateverIsPulledItEndsOrCanGoOn) {
  if (std::getenv("PINS")) GTEST_SKIP();
  std::mt19937 chance(7);
  for (const int id : AllLevels()) {
    const minigames::PullPinsLevel source = PinsLevel::Read(id);
    const PinsLevel level(source);
    std::string pins = PinsOf(source);
    const auto tap = [&](char pin) {
      level.Pull(pin);
      level.Run(float(chance() % 40) / 40);
    };
    for (int i = 0; i < 20; ++i) tap(pins[chance() % pins.size()]);
    for (const char pin : pins) {
      if (std::isdigit(pin)) tap(pin);
    }
    level.Run(20);
    const bool isSteelThere = std::isalpha(pins.back());
    EXPECT_TRUE(level.IsOver() || isSteelThere) << id;
  }
}

// By pulling these and no more, whether the player is quick or slow.
bool IsWonBy(const std::string& order, const minigames::PullPinsLevel& source) {
  return std::ranges::all_of(std::array{0.8f, 1.5f, 3.0f}, [&](float looks) {
    const PinsLevel level(source);
    level.Play(order, 60, looks);
    return level.State() == MiniGameState::Succeed;
  });
}

// The first of these pins that win if nobody pulls on: the next one may spoil what is under way. Empty without any.
std::string WinningBegin(const std::string& pulled, const minigames::PullPinsLevel& source,
                         std::map<std::string, bool>& tried) {
  for (size_t count = 1; count <= pulled.size(); ++count) {
    const std::string begin = pulled.substr(0, count);
    const auto [at, isNew] = tried.try_emplace(begin);
    if (isNew) at->second = IsWonBy(begin, source);
    if (at->second) return begin;
  }
  return {};
}

TEST_F(PullPinsLevelsTest, PrintsTheOrdersThatWin) {
  const char* asked = std::getenv("PINS");  // the first and the last level
  if (!asked) GTEST_SKIP();
  int first = 0, last = 9999;
  std::sscanf(asked, "%d-%d", &first, &last);
  for (const int id : AllLevels()) {
    if (id < first || id > last) continue;
    const minigames::PullPinsLevel source = PinsLevel::Read(id);
    std::string order = PinsOf(source), shortest, loses;
    int tried = 0, won = 0;
    std::map<std::string, bool> known, begins;  // how orders begin that need not be tried again; who stops there
    do {
      ++tried;
      const auto isBegin = [&](const auto& each) { return order.starts_with(each.first); };
      if (const auto at = std::ranges::find_if(known, isBegin); at != known.end()) {
        won += at->second;
        continue;
      }
      const PinsLevel level(source);
      std::string pulled;
      for (const char pin : order) {
        if (level.IsOver()) break;
        level.Pull(pin);
        pulled += pin;
        level.Run(1.5f);
      }
      level.Run(12);
      const std::string begin = WinningBegin(pulled, source, begins);
      const bool isWon = !begin.empty() || level.State() == MiniGameState::Succeed;
      known[begin.empty() ? pulled : begin] = isWon;
      won += isWon;
      if (level.State() == MiniGameState::Failed && loses.empty()) loses = pulled;
      if (!begin.empty() && (shortest.empty() || begin.size() < shortest.size())) shortest = begin;
    } while (std::ranges::next_permutation(order).found);
    std::printf("%d  %d of %d orders win%s\nwins %s\nloses %s\n", id, won, tried,
                shortest.empty() ? ": NONE AT ANY PACE"
                : loses.empty()  ? ": IT CAN'T BE LOST"
                                 : "",
                shortest.c_str(), loses.c_str());
    std::fflush(stdout);
  }
}

}  // namespace
