#pragma once
// One cell of a level's board, as the level starts. Members stand in the order of the file; a guid names
// another cell of the same board, -1 none.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace config {

enum class TiledType {
  Invalid = -1,
  None = 0,    // a hole in the board
  Empty = 1,   // starts without a piece
  Normal = 2,  // starts with a piece, drawn by lot when none is listed
  Entry = 3,
  Conveyor = 4,
};

// A block or border on a cell. Only magicians have their colour in a level file; the rest is what obstacles
// keep of themselves between two starts of the game.
struct LevelBlockData {
  int id = -1;
  int color = -1;
  int CurHp = 0;
  std::map<std::string, int> more = {};  // whatever else a kind knows, by its names
  FIELDS(id, color, CurHp, more)
  static bool HasColorInFile(int id) { return id >= 131 && id <= 135; }  // magician_a_id to magician_e_id
  bool operator==(const LevelBlockData&) const = default;
};

struct LevelConveyerData {
  int id = 0;
  int nextTiledGUID = -1;
  int flowDirection = 0;
  bool isStartNote = false, isEndNote = false, isCornerNote = false;
  int16_t editerDirectionAngle = 0;
  int16_t angle = 0, doorAngle = 0;  // of the pictures of belt and door
  int8_t scale_X = 0, scale_Y = 0;
  int8_t blockerMoveDirection = 0;  // in which a block leaves the belt, on its last cell
  std::string animationName;
  bool operator==(const LevelConveyerData&) const = default;
};

struct LevelMoveDirectionData {
  int groupId = 0;
  uint8_t sortNumber = 0;  // of the cell in its group
  int preTiledGUID = -1, nextTiledGUID = -1;
  int moveOrder = -1;  // of the groups
  bool operator==(const LevelMoveDirectionData&) const = default;
};

struct LevelRibbonsData {
  int id = 0, color = 0;
  FIELDS(id, color)
  bool operator==(const LevelRibbonsData&) const = default;
};

// The paths: groupId names the path, the guids the cells before and after.
struct LevelIceCreamPathData {
  int groupId = 0, nextGuid = 0;
  FIELDS(groupId, nextGuid)
  bool operator==(const LevelIceCreamPathData&) const = default;
};
struct LevelMintData {
  int prevGuid = 0, nextGuid = 0;
  FIELDS(prevGuid, nextGuid)
  bool operator==(const LevelMintData&) const = default;
};
struct LevelLampPathData {
  int groupId = 0;
  FIELDS(groupId)
  bool operator==(const LevelLampPathData&) const = default;
};
struct LevelBlockerPathData {
  int groupId = 0, preGuid = -1, nextGuid = -1;
  FIELDS(groupId, preGuid, nextGuid)
  bool operator==(const LevelBlockerPathData&) const = default;
};
using LevelIvyPathData = LevelBlockerPathData;
using LevelCandiesPathData = LevelBlockerPathData;

struct LevelWaterMirrorData {
  int id = 0;
  FIELDS(id)
  bool operator==(const LevelWaterMirrorData&) const = default;
};

struct LevelTiledData {
  TiledType type = TiledType::Normal;
  int direction = 1;                           // Direction in which pieces fall, with moveDirectionData
  std::vector<LevelBlockData> blockDataList;   // none: a random piece
  std::vector<LevelBlockData> borderDataList;  // on its left and top edge
  std::vector<int> recylceList;                // blocks that leave the board here
  bool IsEnterPoint = false;                   // new pieces come in here
  bool IsTeleportIn = false;
  int teleportOut = -1;
  bool IsTeleportOut = false;
  int teleportIn = -1;
  std::optional<LevelConveyerData> conveyerData;
  std::optional<LevelMoveDirectionData> moveDirectionData;
  std::optional<LevelRibbonsData> ribbonsData;
  std::optional<LevelIceCreamPathData> iceCreamPathData;
  std::optional<LevelMintData> mintData;
  int CreamIdx = -1;  // its cream group
  std::optional<LevelLampPathData> lampPathData;
  std::vector<int> specialDropList;  // what an entry cell drops first
  std::optional<LevelIvyPathData> ivyPathData;
  std::optional<LevelCandiesPathData> candiesPathData;
  std::optional<LevelBlockerPathData> ufoPathData;
  std::optional<LevelWaterMirrorData> waterMirrorData;
  std::optional<LevelBlockerPathData> cowMachinePathData;

  bool IsValidTiled() const { return type != TiledType::None && type != TiledType::Invalid; }
  bool operator==(const LevelTiledData&) const = default;
};

}  // namespace config
