#include "areas/MiniBuildTaskConfigData.h"

#include <cmath>

#include "player/User.h"

namespace areas {

int MiniBuildAreasData::Order() const {
  if (OrderList.empty()) return AreasId;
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
  return int(std::lround(share - rest)) + (rest >= kUnit / 2 ? MiniBuildTaskConfigData::PRICEUNIT : 0);
}

// Rounding may miss the total: too much is taken from the first tasks, too little is put on the last.
TaskList CreateTaskConfigList(int areasId, int totalConsume) {
  constexpr int kUnit = MiniBuildTaskConfigData::PRICEUNIT;
  const auto builds = config::GameTable::MiniBuildTableAsset.GetBuildMapByAreasId(areasId);
  int weights = 0, missing = totalConsume;
  for (const MiniBuildData* build : builds) weights += build->PriceWeight;
  TaskList tasks;
  for (const MiniBuildData* build : builds) {
    tasks.push_back({build, GetCurBuildCurrencyConsume(build->PriceWeight, totalConsume, weights)});
    missing -= tasks.back().BuildPrice;
  }
  if (missing > 0) {
    for (size_t i = tasks.size(); i-- > 0 && missing > 0; missing -= kUnit) tasks[i].BuildPrice += kUnit;
    return tasks;
  }
  for (size_t i = 0; i < tasks.size() && missing < 0; ++i) {
    if (tasks[i].BuildPrice > kUnit) tasks[i].BuildPrice -= kUnit, missing += kUnit;
  }
  return tasks;
}

}  // namespace areas
