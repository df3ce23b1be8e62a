#pragma once
// Everything that crushes on the board: a plain match, each special piece and pair, boosters, and obstacles
// that fire. A blocker remembers what hit it last.

namespace board {

// clang-format off
enum class EffectType : int {
  None = -1, BaseCrush = 0, LineCrush = 1, AreaCrush = 2, AreaAndArea = 3, SameColorBase = 4,
  SameColorLine = 5, SameColorArea = 6, SameColorSquare = 7, SameColor = 8, AreaLine = 9,
  LineLine = 10, BoostPoint = 11, BoostCrossLine = 12, SquareCrush = 13, SquareLineCompose = 14,
  SquareLineCrush = 15, SquareAreaCompose = 16, SquareAreaCrush = 17, SquareAndSquare = 18,
  SquareSameColor = 19, JackCrush = 20, GreedyMonster = 21, DirLine = 22, RollingCrush = 23,
  MagicWand = 24, RocketLauncher = 25, GummyBear = 26, Magician = 27, TntMonster = 28,
  JellyfishCrush = 29, HammerMallet = 30, BoostTNT = 31, BoxingGlove = 32, SuperSameColorBase = 33,
  SuperSameColorLine = 34, SuperSameColorArea = 35, SuperSameColorSquare = 36, SuperSameColor = 37,
  SameColorAreaOnceBomb = 38, SuperSameColorAreaOnceBomb = 39, EnergyBallDestroyBomb = 40,
  FlamethrowerExplore = 41, MortarCrush = 42, VacuumCrush = 43, DiscoBall = 44,
  SpringGuardCrush = 45,
};
// clang-format on

constexpr bool IsSameColorBaseDestroy(EffectType type) {
  return type == EffectType::SameColorBase || type == EffectType::MagicWand ||
         type == EffectType::SuperSameColorBase;
}

// They reach the whole board, one ring after the other.
constexpr bool IsSequentialFullScreenEffect(EffectType type) {
  return type == EffectType::SameColor || type == EffectType::SuperSameColor ||
         type == EffectType::GummyBear || type == EffectType::TntMonster;
}

// What a special piece does when it goes off; None for any other block.
EffectType EffectOfPiece(int blockId);

}  // namespace board
