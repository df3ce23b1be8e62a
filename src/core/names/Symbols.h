#pragma once
// Signs from which shown numbers and stored keys are put together, and other short texts.

namespace core {

namespace ConstSymbol {
inline constexpr char CapitalMultiple[] = "X";
inline constexpr char Multiple[] = "x";
inline constexpr char Add[] = "+";
inline constexpr char DollarMark[] = "$";
inline constexpr char PercentMark[] = "%";
inline constexpr char Divided[] = "/";
inline constexpr char Underline[] = "_";
inline constexpr char Centerline[] = "-";
inline constexpr char Comma[] = ",";
inline constexpr char Semicolon[] = ";";
inline constexpr char Spot[] = ".";
inline constexpr char Zero[] = "0";
inline constexpr char NumberSign[] = "#";
inline constexpr char VerticalLine[] = "|";
}  // namespace ConstSymbol

// Systems in requests to the game servers.
namespace SystemName {
inline constexpr char InfiniteLevels[] = "infinite_level";
inline constexpr char Rank[] = "rank";
inline constexpr char GVETreasure[] = "gve_treasure";
}  // namespace SystemName

// Trails of the five added moves.
namespace EffectPath {
inline constexpr char EFF_ADD5_TUO_WEI_2[] = "Eff_Add5_tuowei-2";
inline constexpr char EFF_ADD5_TUO_WEI_1[] = "Eff_Add5_tuowei-1";
}  // namespace EffectPath

// An install that an advert brought.
namespace AppFlyerEventValue {
inline constexpr char NON_ORGANIC[] = "non-organic";
}  // namespace AppFlyerEventValue

// Of a player who has chosen none.
namespace DefaultName {
inline constexpr char Player[] = "Player";
}  // namespace DefaultName

// The "blank" value of a remote configuration without its topic, and of a topic without one.
namespace MistrelBlankDefaultDef {
inline constexpr int NoTopicReturn = 1024;
inline constexpr int APIDefaultReturn = 2048;
}  // namespace MistrelBlankDefaultDef

}  // namespace core
