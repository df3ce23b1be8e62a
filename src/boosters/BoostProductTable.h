#pragma once
// The catalogue of all that the game gives and takes: boosters, coins, lives, buffs, cards and the currencies
// of events. A reward anywhere is the ID of one of these rows and a count.
//
//   const BoostProductTableData* hammer = config::GameTable::BoostProductTableAsset.Lookup(5);
#include <array>
#include <vector>

#include "config/Table.h"
#include "core/NamedEnum.h"
#include "db/ItemDB.h"

namespace engine {
class Json;
class FieldLinks;
}  // namespace engine

namespace db {
constexpr auto EnumNames(LimitCondition) {
  return std::array{"enNormal", "enUnlimited", "enLimited", "enLvOnly"};
}
}  // namespace db

namespace boosters {

using db::LimitCondition;

// clang-format off
NAMED_ENUM(ItemType, int,
  none = -1,
  SameColor,         // before a level: a lollipop
  Area,              // before a level: a bomb
  DetectiveAndLine,  // before a level: a rocket and a kite
  HammerMallet = 4,  // in a level: one cell
  Winnower,          // in a level: shuffles
  CrossLine,         // in a level: a row and a column
  UnlimitedLives,
  TNT,  // in a level: 5 x 5 cells
  Coin,
  AddStep,
  SingleLineCrush,
  SingleBomb,
  SingleRocket,
  Diamond,
  Star,
  Buff,
  GoldenTicket,
  DoubleRepayBuff,
  BingoTicket,
  HeadFrame,
  UserBadge,
  CollectPack,
  NameStyle,
  DragonNestCoin,
  Merge2Item,
  Merge3Item,
  FogExplorationEnergy,
  JackpotFrenzyX2,
  JackpotFrenzyX4,
  JackpotFrenzyX8,
  Merge4Item,
  Merge5Item,
  GemDashGem,
  WildCard,
  DoubleBoostToken)
// clang-format on
void FromJson(const engine::Json& json, ItemType& out,
              engine::FieldLinks* = nullptr);  // templates name it, too

// Where an item is used.
enum class ActionSpace { enNormal, enGameBefore, enGameIn, enCoin, enLife };
constexpr auto EnumNames(ActionSpace) {
  return std::array{"enNormal", "enGameBefore", "enGameIn", "enCoin", "enLife"};
}

// The rows that code names.
namespace BoostProductId {
inline constexpr int SameColor = 1;
inline constexpr int FirecrackerAndBomb = 2;
inline constexpr int Rockets = 3;
inline constexpr int HammerMallet = 5;
inline constexpr int Winnower = 6;
inline constexpr int CrossFirecracker = 7;
inline constexpr int TNT = 10;
inline constexpr int Coin = 11;
inline constexpr int Star = 92;
inline constexpr int Diamond = 93;
inline constexpr int GemDashGem = 291;
}  // namespace BoostProductId

// A cell that a booster's guide points at.
struct BoostGuideData {
  int Row = 0, Col = 0;  // from the top and from the left
  FIELDS(Row, Col)
};

struct BoostProductTableData {
  int ID = 0;
  boosters::ItemType ItemType = boosters::ItemType::none;
  int IconId = 0;  // for a head frame also the frame, for a merge item also that item
  int SortId = 0;  // rewards with a higher one are shown first
  int DescriptionId = 0, UsedTipsId = 0, NameId = 0;  // texts
  int PreisCount = 0, PreisGemPrice = 0;              // how many are bought at once, and for how many coins
  int UnlockLevel = 0;                                // open to players above this level
  int RewardNumber = 0;                               // a gift to the player to whom it opens
  int MaxCount = 0;
  int TimeLimit = 0;  // nobody reads it
  std::vector<BoostGuideData> BoostGuideDatas;
  // The minutes that each unit lasts. For coins: from which amount on their picture is this row's. For cards:
  // which pack or which kind.
  int ExtParam = 0;
  boosters::ActionSpace ActionSpace = boosters::ActionSpace::enNormal;
  boosters::LimitCondition LimitCondition = db::enNormal;
  int TransitionBoostID = 0;  // given instead while this one is locked
  int BuffId = 0;             // what a buff grants
  FIELDS(ID, ItemType, IconId, SortId, DescriptionId, UsedTipsId, NameId, PreisCount, PreisGemPrice,
         UnlockLevel, RewardNumber, MaxCount, TimeLimit, BoostGuideDatas, ExtParam, ActionSpace,
         LimitCondition, TransitionBoostID, BuffId)
  static constexpr bool CountedLists = true;
};
using BoostProductTable = config::Table<BoostProductTableData>;

// A booster that is chosen before a level: without a count it is open to everybody.
constexpr bool IsPreLevelBooster(ItemType type) {
  return type >= ItemType::SameColor && type <= ItemType::DetectiveAndLine;
}

}  // namespace boosters

namespace config::GameTable {
inline boosters::BoostProductTable BoostProductTableAsset;
}
