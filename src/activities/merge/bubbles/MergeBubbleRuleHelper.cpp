/*
 * Decides by fixed steps whether a merge brings a bubble. Gates come first, then the gift or the
 * run's first, then the chain after a purchase, and last chance or shortage. Decide changes the
 * stored flags as it goes, so it should be called once for each merge.
 */
#include "activities/merge/bubbles/MergeBubbleRuleHelper.h"

#include <utility>

namespace activities {

constexpr int kLeastRoom = 3, kMostBubbles = 2, kCertain = 100;

static MergeBubbleData& Data() { return MergeBubbleData::Instance(); }

MergeBubbleDecision MergeBubbleRuleHelper::Decide(const MergeBubbleContext& context) {
  const int chain = Data().chainNextLevel;
  // Cleared before any other test, so a merge that fails a gate uses it up too.
  if (chain != 0) Data().chainNextLevel = 0;  // it holds for one merge
  if (!context.IsMainItem || !MergeBubbleConfig::IsBubbleSwitchOn()) return {};
  const auto level = MergeBubbleConfig::GetLevelConfig(context.MergedItemLevel);
  if (!level || context.EmptyTiledCount < kLeastRoom || context.BubbleCount >= kMostBubbles ||
      context.MaxMergedLevelThisCycle < level->unlock_level)
    return {};

  const bool isGift = !Data().lifetimeFreeUsed;
  if (isGift || !Data().cycleFirstTriggered) {
    // A gift counts as the run's first as well, so one bubble sets both flags.
    if (isGift) Data().lifetimeFreeUsed = true;
    if (!Data().cycleFirstTriggered) Data().cycleFirstTriggered = true;
    return {MergeBubbleDecision::First, isGift};
  }
  if (chain > 0 && chain == context.MergedItemLevel) return {MergeBubbleDecision::Chain};
  if (level->probability < kCertain) {
    // With a probability of 30, the numbers 0 to 29 bring a bubble and 30 to 99 don't.
    return {context.RandomPercent < level->probability ? MergeBubbleDecision::Probability
                                                       : MergeBubbleDecision::None};
  }
  // A thing of level 5 is worth 16 of level 1. With one of level 4 and one of level 3 there are 8
  // + 4 = 12, so a bubble comes.
  const bool isShort = context.GetConvertibleLevel1Count &&
                       context.GetConvertibleLevel1Count() < Level1Equivalent(context.MergedItemLevel);
  return {isShort ? MergeBubbleDecision::Supply : MergeBubbleDecision::None};
}

void MergeBubbleRuleHelper::OnBubblePurchased(int itemLevel) {
  // 0 ends the chain when the next level has no settings.
  Data().chainNextLevel = MergeBubbleConfig::GetLevelConfig(itemLevel + 1) ? itemLevel + 1 : 0;
}

}  // namespace activities
