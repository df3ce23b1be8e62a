/*
 * Works out the floor and ceiling to ask of a network from the player's recent earnings, which
 * grow through OnEarned and OnFailed and are read again by Next. All state lives behind
 * m_settings, so corridors with different settings share this code.
 */
#include "adverts/BidCorridor.h"

#include <algorithm>
#include <numeric>

#include "adverts/AdPosters.h"
#include "adverts/NetworkNames.h"

namespace adverts {

double BidCorridor::AverageEcpm() const {
  const std::vector<double>& earnings = m_settings.Earnings();
  return earnings.empty()
             ? 0
             : std::accumulate(earnings.begin(), earnings.end(), 0.0) * 1000 / double(earnings.size());
}

static double Between(const std::array<double, 2>& ends, double average, double most) {
  return most > 0 ? ends[0] + average / most * (ends[1] - ends[0]) : ends[0];
}
double BidCorridor::FloorCoefficient(double average) const {
  const CorridorBounds bounds = m_settings.Bounds();
  return Between(bounds.floor, average, bounds.maxWaterfall);
}
double BidCorridor::CeilingCoefficient(double average) const {
  const CorridorBounds bounds = m_settings.Bounds();
  return Between(bounds.ceiling, average, bounds.maxWaterfall);
}

BidCorridor::Bids BidCorridor::Next() {
  const CorridorBounds bounds = m_settings.Bounds();
  Bids bids{0, bounds.maxWaterfall};
  if (m_settings.First() == -1) {
    // The first request has no floor and the country's maximum as its ceiling; this mark sends
    // later ones to the average.
    m_settings.First() = 0;
  } else {
    const double average = AverageEcpm();
    bids = {std::max(0.0, average * FloorCoefficient(average)), average * CeilingCoefficient(average)};
  }
  bids.ceiling = std::min(std::max(bids.ceiling, bounds.minWaterfall), bounds.maxWaterfall);
  return bids;
}

// That network's earnings are known only later.
void BidCorridor::OnEarned(double revenue, const std::string& network) {
  if (ConvertNetworkName(network) != "facebook") Append(revenue);
}

void BidCorridor::OnFailed() {
  if (++m_settings.FailTimes() < Poster_AdsBidCorridor::Instance().GetAdFailTimes()) return;
  m_settings.FailTimes() = 0;
  Append(0);
}

void BidCorridor::Append(double revenue) {
  const int most = Poster_AdsBidCorridor::Instance().GetAdCountTimes();
  // At least 1, because a negative number would turn into a huge size_t.
  m_settings.Earnings().Add(revenue, size_t(std::max(1, most)));
}

}  // namespace adverts
