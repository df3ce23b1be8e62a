#pragma once
// Whether a merge brings a bubble. The first of a player's life is free, the first of each run comes for sure, and so does
// one for the next step after one was bought; all others come by chance, or when things would not suffice.
#include <functional>

#include "activities/merge/bubbles/MergeBubbleData.h"

namespace activities {

struct MergeBubbleContext {
  bool IsMainItem = false;
  int MergedItemLevel = 0;
  int EmptyTiledCount = 0, BubbleCount = 0;             // on the board
  int MaxMergedLevelThisCycle = 0;                      // the event's progress
  std::function<int()> GetConvertibleLevel1Count = {};  // what lower things together are worth, in the lowest
  int RandomPercent = 0;                                // 0 to 99
};

struct MergeBubbleDecision {
  enum Rule { None = 0, First = 1, Chain = 2, Probability = 4, Supply = 5 };
  Rule CycleNumber = None;  // by which it comes
  bool IsFree = false;
  bool ShouldPop() const { return CycleNumber != None; }
};

class MergeBubbleRuleHelper {
 public:
  static MergeBubbleDecision Decide(const MergeBubbleContext& context);  // and keeps what follows from it
  static int Level1Equivalent(int itemLevel) { return itemLevel < 1 ? 0 : 1 << (itemLevel - 1); }
  static void OnBubblePurchased(int itemLevel);
};

}  // namespace activities
