#include "events/ascent/SorvaneAscentLeague.h"

#include <algorithm>
#include <array>
#include <random>

namespace events::SorvaneAscentLeague {

namespace {

constexpr int kDay = 86400;
constexpr std::array<float, 6> kWinsADay{2, 3, 4.5f, 6, 8, 10};  // on average, by tier
constexpr float kFirstTries = 0.7f;

class Draws {
 public:
  explicit Draws(uint32_t seed) : m_draw(seed) {
    m_draw.discard(8);
  }                                                               // the first ones of near seeds are alike
  float operator()() { return float(m_draw() % 65536) / 65536; }  // from 0 to 1

 private:
  std::minstd_rand m_draw;
};

}  // namespace

// A few play three times as much as the average, and a few hardly at all. Each wins his levels between eight in the
// morning and midnight.
Standing Play(const Run& run, int player, int64_t now) {
  Draws draw(uint32_t(run.seed) * 64 + uint32_t(player) + 1);
  const float luck = draw(), zeal = 0.05f + 3 * luck * luck;
  const float days = float(run.end - run.start) / kDay;
  const float average = kWinsADay[size_t(std::clamp(run.tier, 1, int(kWinsADay.size()))) - 1];
  const int wins = int(average * zeal * days + draw());
  Standing standing;
  for (int i = 0; i < wins; ++i) {
    const int64_t day = int64_t(draw() * days) * kDay;
    const int64_t at = run.start + day + int64_t((8 + 16 * draw()) * 3600);
    const int points = draw() < kFirstTries ? 3 : 1;
    if (at > std::min(now, run.end)) continue;
    standing.score += points;
    standing.since = std::max(standing.since, at);
  }
  return standing;
}

}  // namespace events::SorvaneAscentLeague
