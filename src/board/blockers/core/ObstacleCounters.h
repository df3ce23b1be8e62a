#pragma once
// Numbers that obstacles of one level share and that are kept when the game is closed in its midst. What only
// one kind shares stands in a struct in that kind's own header instead: Level().Shared<ThatStruct>().
#include "board/map/LevelContext.h"
#include "engine/base/Fields.h"

namespace board {

struct ObstacleCounters {
  // What is left to give, over all obstacles of a kind; at 0 none of them gives any more.
  int MysteriousPopGrassCount = 0, EasterBasketPopCount = 0, IceMachineIceCreateCount = 0;
  int CatBagBlockerTotalCollectCount = 0, JellyPotPopCount = 0;
  int CurrentGiftBoxIndex = 0;
  // Cells that these take first, each once.
  std::vector<int> GiftBoxFirstTargetList, JellyfishFirstTargetList;
  bool IsHaveGrapeJuiceMachine = false, IsHavePenguinSnowHouse = false;
  FIELDS(MysteriousPopGrassCount, EasterBasketPopCount, IceMachineIceCreateCount,
         CatBagBlockerTotalCollectCount, JellyPotPopCount, CurrentGiftBoxIndex, GiftBoxFirstTargetList,
         JellyfishFirstTargetList, IsHaveGrapeJuiceMachine, IsHavePenguinSnowHouse)

  // Counted anew on every board.
  int DragonFlyingCount = 0;  // out of their eggs, and not landed yet
};

inline ObstacleCounters& Obstacles() { return Level().Shared<ObstacleCounters>(); }

}  // namespace board
