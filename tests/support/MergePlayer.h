#pragma once
// Plays a merging event as somebody would who overlooks nothing: takes what can be taken, merges what can be
// merged, and spends what won levels have brought.
//
//   tests::MergePlayer player(bakery);
//   while (player.Act()) {}                     // until only another won level helps
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <random>

#include "activities/merge/MergeGame.h"

namespace tests {

struct MergePlayer {
  activities::MergeGame& game;
  std::function<void(const activities::MergeSteps&)> onAct = {};
  int deleted = 0;  // with a full board and nothing to merge

  bool Act() {
    using activities::MergeCell;
    for (const MergeCell& cell : game.Cells())
      if (game.IsTakeable(cell)) return Done(game.Tap(cell.index));
    if (const auto pair = game.FindPair()) return Done(game.Drag(pair->first, pair->second));
    if (game.GetFreeNum() > 0 && game.HasRoom()) return Done(game.PlaceFreeItem());
    if (game.CanPay() && game.HasRoom()) return Done(game.TapSource());
    if (game.HasRoom()) return false;
    for (const MergeCell& cell : game.Cells())
      if (game.IsDraggable(cell)) return ++deleted, Done(game.Delete(cell.index));
    return false;
  }

 private:
  bool Done(const activities::MergeSteps& steps) const {
    if (onAct) onAct(steps);
    return !steps.empty();
  }
};

// Runs to their last step take so many won levels; a hard one counts for three, a super hard one for five. MERGE_RUNS
// plays more of them, and prints how long they took.
inline void ExpectWinsToTheLastStep(activities::MergeGame& game, const std::function<void()>& begin,
                                    int fewest, int most) {
  std::mt19937 luck(7);
  std::map<int, int> runsByWins;
  const char* more = std::getenv("MERGE_RUNS");
  const int runs = more ? std::atoi(more) : 40;
  for (int run = 0; run < runs; ++run) {
    begin();
    MergePlayer machine{game};
    int wins = 0;
    for (; !game.IsAllFinished() && wins < 200; ++wins) {
      while (machine.Act()) {}
      const unsigned level = luck() % 10;
      game.AddResourceItemNum(level == 0 ? 5 : level == 1 ? 3 : 1);
    }
    ASSERT_EQ(machine.deleted, 0) << "run " << run << ": a board without a move";
    ++runsByWins[wins / 5 * 5];
  }
  std::string table;
  for (const auto& [wins, count] : runsByWins)
    table += std::to_string(wins) + " wins: " + std::to_string(count) + " runs\n";
  EXPECT_GE(runsByWins.begin()->first, fewest) << table;
  EXPECT_LE(runsByWins.rbegin()->first, most) << table;
  if (more) std::printf("%s", table.c_str());
}

}  // namespace tests
