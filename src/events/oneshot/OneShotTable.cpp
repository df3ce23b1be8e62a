/*
 * Checks the tables of the cup and returns a text for each mistake found; an empty list means
 * there was none.
 */
#include "events/oneshot/OneShotTable.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "events/oneshot/bots/BotInitializer.h"

namespace events {

using namespace config::GameTable;

std::vector<std::string> FindOneShotMistakes() {
  std::vector<std::string> mistakes;
  for (const OneShotRewardTableData& gift : OneShotRewardTableAsset.Rows()) {
    // TrackOf stops at a need of 0 or less, so this gift and those behind it could not be reached.
    if (gift.Score1 <= 0) mistakes.push_back(engine::Format("cup, gift {}: it needs points", gift.ID));
  }
  if (!OneShotTierConfigTableAsset.Lookup(BotInitializer::DEFAULT_TIER))
    mistakes.push_back("cup: players of whom nothing is known play in tier 13");
  for (const OneShotTierConfigData& row : OneShotTierConfigTableAsset.Rows()) {
    const TierConfig tier = BotInitializer::BuildTierConfig(row);
    for (const auto* curve : {&tier.ScorePercentiles, &tier.LevelPercentiles, &tier.MaxStreakPercentiles}) {
      // Equal neighbours pass. A tier can be listed up to three times, once per curve.
      if (curve->front() <= 0 || !std::ranges::is_sorted(*curve))
        mistakes.push_back(engine::Format("cup, tier {}: its curves rise from above 0", row.TierId));
    }
  }
  return mistakes;
}

}  // namespace events
