#pragma once
// Now and then a merge throws off a bubble with a copy of what was made. For 90 seconds it can be had for coins; then it
// bursts. It outlives its event's page, but no new start of the game.
//
//   MergeBubbles& bubbles = MergeBubbles::Instance();
//   Play(bubbles.BurstExpired(game, chosenCell));        // now and then; one that is being looked at stays
//   if (auto steps = bubbles.TryBuy(game, cell); !steps.empty()) Play(steps);
#include <map>

#include "activities/merge/bubbles/MergeBubbleRuleHelper.h"
#include "activities/merge/MergeGame.h"
#include "core/SingletonBase.h"

namespace activities {

class MergeBubbles : public core::SingletonBase<MergeBubbles> {
 public:
  static constexpr double BUBBLE_LIFETIME_SECONDS = 90;

  double GetBubbleRemainSeconds(int cell) const;       // 0: it is about to burst
  int PriceOf(const MergeGame& game, int cell) const;  // coins; 0: a gift
  MergeSteps TryBuy(MergeGame& game, int cell);        // none: the shop opens for the coins that are missing
  bool TakeFirstLook(int cell);  // true once, for the first one of a run: it shows itself
  MergeSteps BurstExpired(MergeGame& game, int chosen = -1) const;

  // --- what the events tell ---
  void OnMergeActivityCycleReset();
  void OnMergeCompleted(MergeGame& game, const MergeItem& made, int cell);
  void OnBubbleMoved(int from, int to);
  void OnBubbleGone(int cell) { m_bubbles.erase(cell); }

 private:
  struct Bubble {
    double end = 0;  // Time::Real
    MergeBubbleDecision why;
    bool wasSeen = false;
  };
  static void Report(const char* name, MergeGame& game, const Bubble& bubble, int itemLevel, int price);
  std::map<int, Bubble> m_bubbles;  // by cell
};

}  // namespace activities
