#pragma once
// The block table: one row for each block id. It says where on a cell a blocker lies, how many hits it takes,
// what it turns into and what it allows. A blocker keeps its row for as long as it has that id.
#include <cstdint>
#include <string>
#include <vector>

#include "board/blockers/core/BlockerID.h"
#include "board/blockers/core/BlockerKinds.h"
#include "config/CodeNames.h"
#include "config/Table.h"

namespace board {

// Bottom: the floor under the piece. Middle: in place of the piece. Top: a cover over it, TopTop one over
// that.
NAMED_ENUM(BlockLayer, int, None = 0, Bottom = 1, Middle = 2, Top = 3, LeftBorder = 4, TopBorder = 5,
           BelowBottom = 6, TopTop = 7)
NAMED_ENUM(BlockType, int, None = 0, StaticBlock = 1, DyncmicBlock = 2, BaseBlock = 3, SpecialBlock = 4)
NAMED_ENUM(BlockSubType, int, none = 0, Monster = 1, Special = 2, HideMiddle = 3)

// Bits of a row's Attributes column.
NAMED_ENUM(BlockerAttribute, int, noMoveWithTwoSameColor = 0, canSwitchWithSameColor = 1,
           cantPlayComposeEffect = 2, noHideWithSameColor = 3, needGetOtherBornEffectTiled = 4,
           canMoveObstacle = 5, noPlayTiledLight = 6, noCalculateComboAndMultiple = 7,
           canMulSelectWithSquare = 8, totalDestroyCanBottom = 9, flyTarget = 10)

// What a blocker allows; each has a column of its own name in the table.
enum class FirstActionType : int {
  Match = 0,
  Drop = 1,
  Recycle = 2,
  Move = 3,
  Block = 4,
  ForbidMove = 5,
  PassiveMatch = 6,
  NearMatch = 7,
  Occupy = 8,
  ForbidSwitch = 9,
  ForbidGravity = 10,
  Sticky = 11,
  BoostTipsCheckSelf = 12,
  BoostTipsCheckNear = 13,
  BossCombatBlock = 14,
};

struct BlockTableData {
  int ID = 0;
  std::string PerfabName;
  int BlockerType = 0, Layer = 0, Type = 0, SubType = 0, MultiTiled = 0, Color = 0;
  int IconId = 0, TargetId = 0, CollectIconId = 0, TargetShadowId = 0;
  float BornTime = 0;  // nobody reads it
  int HP = 0, ParentId = 0, ChildId = 0, EditorCousinsId = 0;
  int Match = 0, PassiveMatch = 0, NearMatch = 0, Drop = 0, Recycle = 0, Move = 0, Block = 0, Occupy = 0;
  int ForbidSwitch = 0, ForbidGravity = 0, Sticky = 0;
  int SoundId = 0;
  std::vector<int> PreLoadAudioList;  // nobody reads it
  std::string EffectPath;
  std::vector<int> PreLoadEffectList;  // nobody reads it
  float TimeInMill = 0;                // seconds, whatever the name says
  std::string CrushAnima;
  float CrushTime = 0;
  int BestMacthPriority = 0, BestMatchForPointScore = 0;
  int BoostTipsCheckSelf = 0, BoostTipsCheckNear = 0, BossCombatBlock = 0;
  std::string Attributes;
  std::string ScoreAttributes;  // nobody reads it
  int TargetScore = 0, ObstacleInfoID = 0, DestroyVibrateId = 0;
  static constexpr bool CountedLists = true;
  FIELDS(ID, PerfabName, BlockerType, Layer, Type, SubType, MultiTiled, Color, IconId, TargetId,
         CollectIconId, TargetShadowId, BornTime, HP, ParentId, ChildId, EditorCousinsId, Match, PassiveMatch,
         NearMatch, Drop, Recycle, Move, Block, Occupy, ForbidSwitch, ForbidGravity, Sticky, SoundId,
         PreLoadAudioList, EffectPath, PreLoadEffectList, TimeInMill, CrushAnima, CrushTime,
         BestMacthPriority, BestMatchForPointScore, BoostTipsCheckSelf, BoostTipsCheckNear, BossCombatBlock,
         Attributes, ScoreAttributes, TargetScore, ObstacleInfoID, DestroyVibrateId)
  static constexpr config::CodeNames Codes[] = {{"Layer", EnumItems(BlockLayer())},
                                                {"Type", EnumItems(BlockType())},
                                                {"SubType", EnumItems(BlockSubType())},
                                                {"Attributes", EnumItems(BlockerAttribute()), true}};
};

// A row made ready for play: its flags as bits.
class BlockScriptableData {
 public:
  explicit BlockScriptableData(BlockTableData row);  // throws std::invalid_argument on a faulty attribute
  const BlockTableData data;

  int id() const { return data.ID; }
  BlockerClassType blockerType() const { return BlockerClassType(data.BlockerType); }
  BlockLayer layer() const { return BlockLayer(data.Layer); }
  BlockType type() const { return BlockType(data.Type); }
  BlockSubType subType() const { return BlockSubType(data.SubType); }
  bool isMultiTiled() const { return data.MultiTiled == 1; }
  bool HasAction(FirstActionType action) const { return m_actions >> int(action) & 1; }
  uint32_t AttributeBits() const { return m_attributes; }

 private:
  uint32_t m_actions = 0, m_attributes = 0;
};

// The prepared row of an id; null when the table has none.
const BlockScriptableData* GetBlockData(int id);

bool IsBlockerType(BlockerClassType type, int id);
int RootBlockId(int id);  // up the parent ids to the last stage; targets count these

}  // namespace board

namespace config::GameTable {
inline Table<board::BlockTableData> BlockTableAsset;
}
