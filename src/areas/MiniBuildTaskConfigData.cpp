/*
 * Turns an area's total price into a price for each task, and reads from the player's data which
 * place an area has and which tasks are built. CreateTaskConfigList() collects the weights, and
 * SharePrice() rounds each share to steps of five and then evens out the sum.
 */
#include "areas/MiniBuildTaskConfigData.h"

#include <cmath>
#include <numeric>

#include "player/User.h"

namespace areas {

int MiniBuildAreasData::Order() const {
  if (OrderList.empty()) return AreasId;
  // An order of 0 wraps round to a huge number here, fails the check below and falls back to the
  // first entry.
  const auto variant = size_t(player::User::Instance().MiniBuildAreasOrder - 1);
  return variant < OrderList.size() ? OrderList[variant] : OrderList.front();
}

bool MiniBuildTaskConfigData::IsFinished() const {
  return player::User::Instance().MiniBuildFinishBuild.get(Cfg->BuildId - 1);
}

int GetCurBuildCurrencyConsume(int weight, int totalConsume, int totalWeight) {
  if (totalWeight <= 0) return 0;
  constexpr float kUnit = MiniBuildTaskConfigData::PRICEUNIT;
  const float share = float(weight) / float(totalWeight) * float(totalConsume);
  const float rest = std::fmod(share, kUnit);
  // Weight 3 of 7 in 100 is about 42.86: the rest of 2.86 is over half a step, so 45.
  return int(std::lround(share - rest)) + (rest >= kUnit / 2 ? MiniBuildTaskConfigData::PRICEUNIT : 0);
}

// Rounding may miss the total: too much is taken from the first ones, too little is put on the last.
std::vector<int> SharePrice(int total, const std::vector<int>& weights) {
  constexpr int kUnit = MiniBuildTaskConfigData::PRICEUNIT;
  const int sum = std::accumulate(weights.begin(), weights.end(), 0);
  std::vector<int> prices;
  for (int weight : weights) prices.push_back(GetCurBuildCurrencyConsume(weight, total, sum));
  int missing = total - std::accumulate(prices.begin(), prices.end(), 0);
  if (missing > 0) {
    for (auto price = prices.rbegin(); price != prices.rend() && missing > 0; ++price, missing -= kUnit)
      *price += kUnit;
    return prices;
  }
  for (auto price = prices.begin(); price != prices.end() && missing < 0; ++price) {
    // Weights 1, 1, 1 in 100 give 35 each, 105 in all, and the first drops to 30. A price of 5 is
    // never lowered to nothing.
    if (*price > kUnit) *price -= kUnit, missing += kUnit;
  }
  return prices;
}

TaskList CreateTaskConfigList(int areasId, int totalConsume) {
  const auto builds = config::GameTable::MiniBuildTableAsset.GetBuildMapByAreasId(areasId);
  std::vector<int> weights;
  for (const MiniBuildData* build : builds) weights.push_back(build->PriceWeight);
  const std::vector<int> prices = SharePrice(totalConsume, weights);
  TaskList tasks;
  for (size_t i = 0; i < builds.size(); ++i) tasks.push_back({builds[i], prices[i]});
  return tasks;
}

}  // namespace areas
