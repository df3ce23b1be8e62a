#include "events/nest/DragonNestWheel.h"

#include <algorithm>

#include "config/GameTable.h"
#include "core/utils/Random.h"
#include "events/nest/DragonNestData.h"
#include "social/bots/RobotUtils.h"

namespace events::DragonNestWheel {

using config::GameTable::DragonNestWheelSlotWeightTableAsset;
using config::GameTable::DragonNestWheelStrikeSlotWeightTableAsset;
using PoolType = DragonNestWheelProbabilityPoolType;
using Row = DragonNestWheelSlotWeightTableData;

namespace {

constexpr int kFree = int(DragonNestWheelSlotType::Free), kStrike = int(DragonNestWheelSlotType::Strike);

bool IsLow(int result) { return result == 5 || result == 10; }
bool IsSpecial(int result) { return result == kFree || result == kStrike; }

int CountIn(const Row& row, PoolType type) {
  return type == PoolType::Low ? row.LowLvCount : type == PoolType::Mid ? row.MidLvCount : row.HighLvCount;
}

storage::StorageList<int>& PoolOf(DragonNestPools& pools, PoolType type) {
  return type == PoolType::Low ? pools.low : type == PoolType::Mid ? pools.mid : pools.high;
}

// The third of a kind in a row waits, unless there is nothing else left.
bool WouldBeThird(const std::vector<int>& dealt, int next) {
  const size_t count = dealt.size();
  if (count < 2) return false;
  const auto isAlike = [next](int other) {
    return (IsLow(next) && IsLow(other)) || (IsSpecial(next) && IsSpecial(other));
  };
  return isAlike(dealt[count - 1]) && isAlike(dealt[count - 2]);
}

int GetHighProbabilityResult() {
  const std::vector<Row> rows = DragonNestWheelSlotWeightTableAsset.GetGroupList(GetGroupID());
  std::vector<int> weights;
  for (const Row& row : rows) weights.push_back(row.HighLvCount);
  const int index = social::RobotUtils::WeightedRandomIndex(weights);
  return index < 0 ? DefaultSpinResult : rows[size_t(index)].Type;
}

}  // namespace

int GetGroupID() {
  const int group = DragonNestData::Instance().WheelConfig;
  return DragonNestWheelSlotWeightTableAsset.IsValidGroupID(group) ? group : 1;
}

PoolType GetPoolType(int tokens) {
  return tokens < 6 ? PoolType::Low : tokens > 20 ? PoolType::High : PoolType::Mid;
}

void SetProbabilityPool(DragonNestPools pools, int tokens) {
  const PoolType type = GetPoolType(tokens);
  std::vector<int> cards, dealt;
  for (const Row& row : DragonNestWheelSlotWeightTableAsset.GetGroupList(GetGroupID()))
    cards.insert(cards.end(), size_t(std::max(0, CountIn(row, type))), row.Type);
  core::Utils::ShuffleList(cards);
  while (!cards.empty()) {
    auto next = std::ranges::find_if_not(cards, [&dealt](int card) { return WouldBeThird(dealt, card); });
    if (next == cards.end()) next = cards.begin();
    dealt.push_back(*next);
    cards.erase(next);
  }
  for (const int result : dealt) PoolOf(pools, type).Add(result);
}

// A free spin brings no more of them, and in place of a second low one in a row comes another, which may be low,
// too.
int GetSpinResult(DragonNestPools pools, int tokens, bool isFree) {
  storage::StorageList<int>& pool = PoolOf(pools, GetPoolType(tokens));
  if (pool.IsEmpty()) SetProbabilityPool(pools, tokens);
  int index = 0;
  while (isFree && index < pool.Count() && pool[index] == kFree) ++index;
  if (index >= pool.Count()) {
    if (!pool.IsEmpty()) pool.RemoveAt(0);
    return DefaultSpinResult;
  }
  const int result = pool[index];
  if (IsLow(result) && IsLow(pools.last)) {
    const int better = GetHighProbabilityResult();
    return isFree && better == kFree ? DefaultSpinResult : better;
  }
  pool.RemoveAt(index);
  return result;
}

int GetStrikeResult() {
  const auto& rows = DragonNestWheelStrikeSlotWeightTableAsset.Rows();
  std::vector<int> weights;
  for (const auto& row : rows) weights.push_back(row.Weight);
  const int index = social::RobotUtils::WeightedRandomIndex(weights);
  return index < 0 ? 0 : rows[size_t(index)].Score;
}

int GetSpinScore(int result, int tokens, bool isStrike) {
  if (isStrike) return result * tokens;
  const std::vector<Row> rows = DragonNestWheelSlotWeightTableAsset.GetGroupList(GetGroupID());
  const auto row = std::ranges::find(rows, result, &Row::Type);
  return row == rows.end() ? 0 : row->Score * tokens;
}

}  // namespace events::DragonNestWheel
