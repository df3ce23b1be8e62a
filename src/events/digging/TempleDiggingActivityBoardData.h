#pragma once
// The ground that is dug up: a square of cells, and stone animals that lie hidden under it. Digging tells what
// came of it, so that a page can show it:
//
//   const DigResult dig = TempleDiggingActivityBoardData::Instance().TryDigBlock(2, 3);
//   if (dig.treasure) ...                                  // its last cell is free
#include <optional>
#include <vector>

#include "core/SingletonBase.h"
#include "events/digging/TempleDiggingActivityData.h"
#include "events/digging/TempleDiggingTables.h"
#include "rewards/RewardCheckManager.h"

namespace events {

enum class TempleDiggingTreasureDir { None, Left, Right, Up, Down };  // Up, Down: turned by a quarter

enum class TempleDiggingFinishAnimationType {
  None,
  Upgrade,   // a chamber is done, and the next one open
  Finished,  // the last one
};

struct TreasureFlyData {
  int treasureConfigID = 0, treasureX = 0, treasureY = 0;
};

struct StageEnd {
  TempleDiggingFinishAnimationType type = TempleDiggingFinishAnimationType::None;
  int stage = 0;              // that is done
  rewards::RewardList given;  // what was in its box
};

struct DigResult {
  bool isDug = false;
  int hp = 0;  // what is left of the cell
  std::optional<TreasureFlyData> treasure;
  StageEnd end;
};

struct TreasurePlace {
  int x = 0, y = 0, width = 1, height = 1;
  bool Overlaps(const TreasurePlace& other) const {
    return y < other.y + other.height && other.y < y + height && x < other.x + other.width &&
           other.x < x + width;
  }
};
TreasurePlace FootprintOf(const TempleDiggingTreasureTableData& treasure, TempleDiggingTreasureDir direction);

// Somewhere on a square board, each as it lies. Nothing when they don't fit, or no way was found in reasonable time.
std::optional<std::vector<TreasurePlace>> PlaceTreasures(const std::vector<TreasurePlace>& footprints,
                                                         int size);

class TempleDiggingActivityBoardData : public core::SingletonBase<TempleDiggingActivityBoardData> {
 public:
  bool GenerateMap();  // of the current stage. False, with a line in the log: its tables can't be played
  DigResult TryDigBlock(int x, int y);  // nothing where there is nothing to dig, and without a pickaxe

  const TempleDiggingBoardBlockData* GetBlockDataByPos(int x, int y) const;  // null outside the board
  bool GetBlockIsDug(int x, int y) const;
  bool IsCellInAnyActiveTreasure(int x, int y) const;
  bool IsTreasureFullyDug(const TempleDiggingTreasureData& treasure) const;
  bool AllTreasuresCollected() const;
  int GetLeftTreasures() const;  // also in the stages to come

 private:
  friend class core::SingletonBase<TempleDiggingActivityBoardData>;
  TempleDiggingActivityBoardData() = default;
  std::optional<TreasureFlyData> CollectTreasureAt(int x, int y);
};

}  // namespace events
