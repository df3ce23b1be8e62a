#pragma once
// What a wheel of the nest lands on. Results are dealt like cards: a pool holds each as often as the table says, so that
// luck evens out. The player and each simulated partner have pools of their own, by the tokens of a spin:
//
//   const int result = DragonNestWheel::GetSpinResult(PoolsOf(Data()), multiplier, isFree);
//   score += DragonNestWheel::GetSpinScore(result, multiplier, false);
#include <array>

#include "events/nest/DragonNestTables.h"
#include "storage/StorageList.h"

namespace events {

enum class DragonNestWheelProbabilityPoolType { Low = 1, Mid, High };

struct DragonNestPools {
  storage::StorageList<int>&low, &mid, &high;
  int last = 0;  // the result before
};
template <class TOwner>  // DragonNestData or DragonNestPlayerData
DragonNestPools PoolsOf(TOwner& owner) {
  return {owner.LowResultPool, owner.MidResultPool, owner.HighResultPool, owner.LastSpinResult};
}

namespace DragonNestWheel {

inline constexpr std::array Multipliers{1, 5, 10, 20, 50};  // the tokens that a spin may take
inline constexpr int DefaultSpinResult = 50;                // where the table has none

int GetGroupID();                                                   // of its tables that this run goes by
DragonNestWheelProbabilityPoolType GetPoolType(int tokens);         // 1 and 5, 10 and 20, 50
void SetProbabilityPool(DragonNestPools pools, int tokens);         // deals once more
int GetSpinResult(DragonNestPools pools, int tokens, bool isFree);  // a DragonNestWheelSlotType
int GetStrikeResult();                                              // points for each token
int GetSpinScore(int result, int tokens, bool isStrike);

}  // namespace DragonNestWheel
}  // namespace events
