#pragma once
// Plays a merging event as somebody would who overlooks nothing: takes what can be taken, merges what can be
// merged, and spends what won levels have brought.
//
//   tests::MergePlayer player(bakery);
//   while (player.Act()) {}                     // until only another won level helps
#include <map>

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

}  // namespace tests
