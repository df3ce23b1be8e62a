/*
 * Turns what is known of the player into a tier, and the tier into nineteen opponents with fixed
 * plans. MatchTier picks a row, BuildTierConfig adds its three curves, and ComputeTargets reads
 * each bot's goals off them. All draws there come from one generator in a fixed order, so the same
 * seed, tier and duration give the same bots, and an added or moved draw changes those after it.
 */
#include "events/oneshot/bots/BotInitializer.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "events/oneshot/bots/BotMath.h"

namespace events {

using namespace config::GameTable;

// The labels must equal the CostwillLabel texts in the table exactly, since MatchTier compares
// them. A bound belongs to the higher label: 0.1 is already "B-低".
const char* BotInitializer::CostwillToLabel(float costwill) {
  return costwill < 0.1f   ? "A-极低"
         : costwill < 0.2f ? "B-低"
         : costwill < 0.5f ? "C-中"
         : costwill < 0.8f ? "D-高"
                           : "E-极高";
}

int BotInitializer::AvgLevelsToPassTier(float avgLevelsPerDay) {
  constexpr float kBounds[] = {15, 25, 35, 50};
  // Counts the bounds that are not above the value: 14 gives 1, 25 gives 3, and 50 or more gives
  // 5.
  return 1 + int(std::ranges::upper_bound(kBounds, avgLevelsPerDay) - kBounds);
}

const OneShotTierConfigData* BotInitializer::MatchTier(float costwill, float avgLevelsPerDay) {
  const auto& tiers = OneShotTierConfigTableAsset.Rows();
  const auto* usual = OneShotTierConfigTableAsset.Lookup(DEFAULT_TIER);
  if (usual && (costwill < 0 || avgLevelsPerDay < 0)) return usual;

  const std::string_view label = CostwillToLabel(costwill);
  const int passTier = AvgLevelsToPassTier(avgLevelsPerDay);
  // If no row has this label, rows of all labels compete by pass tier alone.
  const bool isKnown = std::ranges::count(tiers, label, &OneShotTierConfigData::CostwillLabel) > 0;
  const OneShotTierConfigData* nearest = nullptr;
  for (const OneShotTierConfigData& tier : tiers) {
    if (isKnown && tier.CostwillLabel != label) continue;
    // On a tie the earlier row stays. An empty table leaves this null.
    if (!nearest || std::abs(tier.PassTier - passTier) < std::abs(nearest->PassTier - passTier))
      nearest = &tier;
  }
  return nearest;
}

TierConfig BotInitializer::BuildTierConfig(const OneShotTierConfigData& row) {
  const auto curve = [&](const OneShotTierPercentilesTable& table) {
    const auto* found = table.Lookup(row.TierId);
    // A tier without a curve gets zeros, which ComputeTargets raises to targets of 1.
    return found ? found->ToArray() : std::array<int, 11>{};
  };
  return {row, curve(OneShotTierScorePercentilesTableAsset), curve(OneShotTierLevelPercentilesTableAsset),
          curve(OneShotTierMaxStreakPercentilesTableAsset)};
}

// One in each band up to the ceiling, and the rest mostly in the lower ones.
std::vector<float> BotInitializer::SampleStratifiedLow(float ceiling, BotRandom& random) {
  constexpr int kBands = 10;
  // A ceiling of 80 makes ten bands 8 wide; a ceiling of 4 makes four bands 1 wide.
  const int bands = std::clamp(int(ceiling), 1, kBands);
  const float width = ceiling / float(bands);
  const auto sample = [&](int band) { return width * (float(band) + float(random.Next())); };
  std::vector<float> samples;
  int weights = 0;  // 10 for the lowest band, 9 for the next one
  for (int band = 0; band < bands; ++band) {
    samples.push_back(sample(band));
    weights += kBands - band;
  }
  while (samples.size() < NUM_BOTS) {
    // With ten bands the weights add up to 55. A draw of 12 passes the lowest band's 10, and the 2
    // left fall within the next one's 9.
    int draw = random.Next(weights), band = 0;
    while (draw >= kBands - band) draw -= kBands - band++;
    samples.push_back(sample(band));
  }
  // Ids are given in this order, so a higher id never has a lower target score.
  std::ranges::sort(samples);
  return samples;
}

std::vector<BotState> BotInitializer::ComputeTargets(const TierConfig& tier, int seed,
                                                     double activityDurationSec) {
  using BotMath::InterpolatePercentile, BotMath::Round;
  constexpr float kMinScoreRatio = 0.9f;
  constexpr double kTenHours = 36000, kFreezeLastSec = 3600;
  BotRandom random(seed);
  // The bots stay below the share of players meant to beat them: a win rate of 0.2 gives a ceiling
  // of 80.
  const float ceiling = 100 - tier.Row.TargetWinRate * 100;
  const std::vector<float> samples = SampleStratifiedLow(ceiling, random);
  std::vector<BotState> bots;
  for (float sample : samples) {
    BotState& bot = bots.emplace_back();
    bot.BotId = int(bots.size());
    // Levels and streaks use evenly spaced percentiles instead of the samples: under a ceiling of
    // 80, bot 10 gets 40 and bot 19 gets 76.
    const float percentile = ceiling / 20 * float(bot.BotId);
    const auto reached = [](const std::array<int, 11>& curve, float at) {
      return std::max(1, Round(InterpolatePercentile(curve, at)));
    };
    bot.TargetScore = reached(tier.ScorePercentiles, sample);
    bot.TargetLevels = reached(tier.LevelPercentiles, percentile);
    const int longest = reached(tier.MaxStreakPercentiles, percentile);
    const float part = 0.5f + 0.5f * float(random.Next());
    // From half to all of the curve's streak: 0.7 of 8 rounds to 6.
    bot.EffectiveMaxStreak = std::clamp(Round(part * float(longest)), 1, longest);
    if (percentile >= 50 && tier.Row.MaxStreakAboveP50 > 0) {
      bot.MaxStreakCap = tier.Row.MaxStreakAboveP50;
      bot.EffectiveMaxStreak = std::min(bot.EffectiveMaxStreak, bot.MaxStreakCap);
    }
    bot.Percentile = std::nearbyint(percentile * 100) / 100;
    const double ratio = kMinScoreRatio + random.Next() * (1 - kMinScoreRatio);
    bot.ScoreGoalRatio = float(std::nearbyint(ratio * 1000) / 1000);
  }
  // Both rules give 32400 seconds at exactly ten hours, so there is no jump between them.
  const double latest =
      activityDurationSec <= kTenHours ? activityDurationSec * 0.9 : activityDurationSec - kFreezeLastSec;
  for (BotState& bot : bots) {
    // Stronger bots stop later: at percentile 40 the share lies between 0.3 and 0.9 of the race,
    // at 76 between 0.48 and 0.9, before the limit above.
    const double least = double(bot.Percentile) / 100 * 0.5 + 0.1;
    const double share = std::clamp(least + (0.9 - least) * random.Next(), 0.05, 1.0);
    bot.BotStopSec = std::min(share * activityDurationSec, std::max(0.0, latest));
  }
  return bots;
}

}  // namespace events
