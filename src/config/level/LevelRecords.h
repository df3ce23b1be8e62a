#pragma once
// The small records of a level file: targets, drops, and what single obstacles need to know. Members stand in
// the order of the file. A guid names a cell: row * maxCols + column, row 0 at the top.
#include <vector>

#include "engine/base/Fields.h"

namespace config {

struct LevelTargetData {
  int type = 0;   // the block id to collect
  int count = 0;  // how many
  FIELDS(type, count)
  bool operator==(const LevelTargetData&) const = default;
};

// Blocks that come in from above. Each limit is off at 0.
struct LevelDropData {
  int id = 0;    // the block that drops
  int type = 1;  // DropDataType, 1 common
  int genMax = 0;
  int allowMax = 0, allowMin = 0;  // on the board at once
  int spawn = 0;                   // moves from one drop to the next
  int onceCount = 0;               // pieces of one drop
  std::vector<int> enterlst;       // guids of the entry cells
  int limit = 0;                   // for each entry cell
  int start = 0;                   // first move
  int end = 0;                     // ends when so many moves are left
  bool operator==(const LevelDropData&) const = default;
};

// Entry cells that drop only some colours. Counts when both lists hold something.
struct LevelDropColorData {
  int id = 0;
  std::vector<int> colorlst, enterlst;
  FIELDS(id, colorlst, enterlst)
  bool operator==(const LevelDropColorData&) const = default;
};

struct SplitBlockData {
  int BlockId = 0;
  int SplitNum = 0;  // how many pieces it pops; 0 leaves the block's own number
  FIELDS(BlockId, SplitNum)
  bool operator==(const SplitBlockData&) const = default;
};

struct MagicHatWeightData {
  int BlockId = 0;
  int WeightRightValue = 0;  // upper end of its range; rises along the list
  FIELDS(BlockId, WeightRightValue)
  bool operator==(const MagicHatWeightData&) const = default;
};

struct GiftBoxData {
  int Index = 0, BlockId = 0;
  int Count = 0;  // targets that it pops onto
  FIELDS(Index, BlockId, Count)
  bool operator==(const GiftBoxData&) const = default;
};
struct GiftBoxPageData {
  std::vector<GiftBoxData> GiftBoxDataList;  // one of them is drawn
  FIELDS(GiftBoxDataList)
  bool operator==(const GiftBoxPageData&) const = default;
};

// Obstacles that cover several cells; each finds its record by the guid of its anchor cell. Row and Col are
// its size, Direction the way it faces.
struct PicnicBasketTiledBlockData {
  int BlockId = 0, Num = 3, Row = 2, Col = 2, TiledGuid = 0, Index = 0;
  FIELDS(BlockId, Num, Row, Col, TiledGuid, Index)
  bool operator==(const PicnicBasketTiledBlockData&) const = default;
};
struct BlindBlockData {
  int BlockId = 0, Row = 2, Col = 2, TiledGuid = 0, Direction = 0, Index = 0;
  FIELDS(BlockId, Row, Col, TiledGuid, Direction, Index)
  bool operator==(const BlindBlockData&) const = default;
};
struct BoxingGloveBlockData {
  int Num = 3, Direction = 0, ColorId = -1, TiledGuid = 0, Index = 0;
  FIELDS(Num, Direction, ColorId, TiledGuid, Index)
  bool operator==(const BoxingGloveBlockData&) const = default;
};
struct GenericObstacleData {
  int Index = 0, TiledGuid = 0;
  int StartRandomIndex = -1;  // the state it starts in; -1 leaves that to the obstacle
  FIELDS(Index, TiledGuid, StartRandomIndex)
  bool operator==(const GenericObstacleData&) const = default;
};
struct MapBlockData {
  int BlockId = 0, Row = 2, Col = 2, TiledGuid = 0, Index = 0;
  FIELDS(BlockId, Row, Col, TiledGuid, Index)
  bool operator==(const MapBlockData&) const = default;
};

// Sawmills, roman columns and bread dogs.
struct SawmillAndRomanBlockData {
  int TotalCount = 0, Direction = 0;
  int Index = 0;  // guid of the anchor cell
  FIELDS(TotalCount, Direction, Index)
  bool operator==(const SawmillAndRomanBlockData&) const = default;
};

struct SuitcaseTiledBlockCollectData {
  int ColorId = 8, Num = 3;
  FIELDS(ColorId, Num)
  bool operator==(const SuitcaseTiledBlockCollectData&) const = default;
};
struct SuitcaseTiledBlockData {
  static constexpr size_t MaxLayers = 5;
  int Index = 0, TiledGuid = 0;
  int LayerCount = 2;  // collected one after another
  int Row = 3, Col = 3;
  std::vector<SuitcaseTiledBlockCollectData> CollectDataList =
      std::vector<SuitcaseTiledBlockCollectData>(MaxLayers);  // one for each layer there may be
  FIELDS(Index, TiledGuid, LayerCount, Row, Col, CollectDataList)
  bool operator==(const SuitcaseTiledBlockData&) const = default;
};

}  // namespace config
