/*
 * Gives each effect its own number between 1 and 24, as compile-time ints that can also serve as
 * case labels.
 */
#pragma once
// Numbers of the effects of special pieces and of their combinations.

namespace core {

namespace GCEffectName {
inline constexpr int Line = 1;
inline constexpr int Area = 2;
inline constexpr int Square = 3;
inline constexpr int SquareSquare = 4;
inline constexpr int SameColorBase = 5;
inline constexpr int AreaArea = 6;
inline constexpr int AreaLine = 7;
inline constexpr int LineLine = 8;
inline constexpr int SameColorLine = 9;
inline constexpr int SameColorArea = 10;
inline constexpr int SameColor = 11;
inline constexpr int SameColorSquare = 12;
inline constexpr int HammerCrossLine = 13;
// The count goes from 13 to 16; 14 and 15 have no name here.
inline constexpr int SquareArea = 16;
inline constexpr int SquareLine = 17;
// No fixed distance leads from a SameColor number to its Super one: Line goes from 9 to 19, but
// Square from 12 to 21.
inline constexpr int SuperSameColorBase = 18;
inline constexpr int SuperSameColorLine = 19;
inline constexpr int SuperSameColorArea = 20;
inline constexpr int SuperSameColorSquare = 21;
inline constexpr int SuperSameColor = 22;
inline constexpr int EnergyBallEffect = 23;
inline constexpr int FlamethrowerExplore = 24;
}  // namespace GCEffectName

}  // namespace core
