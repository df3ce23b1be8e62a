// Every effect with its class, sorted by name.
#include "board/effects/boosters/EffectBoostTNT.h"
#include "board/effects/boosters/EffectCrossLineCrush.h"
#include "board/effects/boosters/EffectHammerMallet.h"
#include "board/effects/EffectBaseCrush.h"
#include "board/effects/obstacles/EffectFlamethrower.h"
#include "board/effects/obstacles/EffectGreedyMonsterCrush.h"
#include "board/effects/obstacles/EffectJellyfishCrush.h"
#include "board/effects/obstacles/EffectMagicianCrush.h"
#include "board/effects/obstacles/EffectRollingCrush.h"
#include "board/effects/obstacles/EffectSmallBlasts.h"
#include "board/effects/obstacles/EffectSweeps.h"
#include "board/effects/obstacles/EffectWholeBoardBlasts.h"
#include "board/effects/specials/EffectAreaCrush.h"
#include "board/effects/specials/EffectAreaLine.h"
#include "board/effects/specials/EffectDirLineCrush.h"
#include "board/effects/specials/EffectLineCrush.h"
#include "board/effects/specials/EffectSameColor.h"
#include "board/effects/specials/EffectSameColorBase.h"
#include "board/effects/specials/EffectSameColorPairs.h"
#include "board/effects/specials/EffectSquareBase.h"
#include "board/effects/specials/EffectSquareCompose.h"

namespace board {

// Ties effect types to the classes that play them by handing the factory one maker for each type.
// A type missing from this list gets no maker here, so a new one needs its own line, and a new
// class its include above. The key is the type and not the class: several types may share a class,
// but each type stands here once.
void RegisterEffects() {
  using T = EffectType;
  // MakeEffect is passed as a function and not called, so this function builds no effect itself.
  auto add = [](T type, EffectControllerFactory::Make make) {
    EffectControllerFactory::Register(type, make);
  };
  add(T::AreaAndArea, MakeEffect<EffectAreaAndArea>);
  add(T::AreaCrush, MakeEffect<EffectAreaCrush>);
  add(T::AreaLine, MakeEffect<EffectAreaLine>);
  add(T::BaseCrush, MakeEffect<EffectBaseCrush>);
  add(T::BoostCrossLine, MakeEffect<EffectCrossLineCrush>);
  add(T::BoostTNT, MakeEffect<EffectBoostTNT>);
  add(T::DirLine, MakeEffect<EffectDirLineCrush>);
  add(T::EnergyBallDestroyBomb, MakeEffect<EffectEnergyBallCrush>);
  // EffectFlamethrower names this type itself when it announces its blast, so a second type for
  // the class would still be announced as this one.
  add(T::FlamethrowerExplore, MakeEffect<EffectFlamethrower>);
  // The class derives from the one for BoostCrossLine, and its sweep still destroys under that
  // type, not under GreedyMonster.
  add(T::GreedyMonster, MakeEffect<EffectGreedyMonsterCrush>);
  add(T::GummyBear, MakeEffect<EffectGummyBear>);
  add(T::HammerMallet, MakeEffect<EffectHammerMallet>);
  add(T::JackCrush, MakeEffect<EffectJackCrush>);
  add(T::JellyfishCrush, MakeEffect<EffectJellyfishCrush>);
  add(T::LineCrush, MakeEffect<EffectLineCrush>);
  add(T::LineLine, MakeEffect<EffectLineAndLine>);
  add(T::Magician, MakeEffect<EffectMagicianCrush>);
  add(T::MortarCrush, MakeEffect<EffectMortarCrush>);
  add(T::RollingCrush, MakeEffect<EffectRollingCrush>);
  add(T::SameColor, MakeEffect<EffectSameColor>);
  add(T::SameColorAreaOnceBomb, MakeEffect<EffectSameColorAreaOnceBomb>);
  add(T::SameColorBase, MakeEffect<EffectSameColorBase>);
  add(T::SameColorLine, MakeEffect<EffectSameColorLine>);
  add(T::SameColorSquare, MakeEffect<EffectSameColorSquare>);
  add(T::SpringGuardCrush, MakeEffect<EffectSpringGuardCrush>);
  add(T::SquareAndSquare, MakeEffect<EffectSquareAndSquare>);
  // SquareLineCompose shares this class, so a change to EffectSquareCompose reaches both types.
  add(T::SquareAreaCompose, MakeEffect<EffectSquareCompose>);
  add(T::SquareAreaCrush, MakeEffect<EffectSquareAreaCrush>);
  add(T::SquareCrush, MakeEffect<EffectSquareCrush>);
  add(T::SquareLineCompose, MakeEffect<EffectSquareCompose>);
  add(T::SquareLineCrush, MakeEffect<EffectSquareLineCrush>);
  // The five SuperSameColor types take the same classes as their plain namesakes:
  // SuperSameColorLine and SameColorLine both make an EffectSameColorLine.
  add(T::SuperSameColor, MakeEffect<EffectSameColor>);
  add(T::SuperSameColorAreaOnceBomb, MakeEffect<EffectSameColorAreaOnceBomb>);
  add(T::SuperSameColorBase, MakeEffect<EffectSameColorBase>);
  add(T::SuperSameColorLine, MakeEffect<EffectSameColorLine>);
  add(T::SuperSameColorSquare, MakeEffect<EffectSameColorSquare>);
  add(T::TntMonster, MakeEffect<EffectTntMonster>);
  add(T::VacuumCrush, MakeEffect<EffectVacuumCrush>);
}

}  // namespace board
