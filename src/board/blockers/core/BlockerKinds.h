#pragma once
// Which kind a block id is of. Kinds have many ids (stages, colours, sizes); these are the one place that
// knows them. A blocker answers for its present id: IsJelly(blocker->Id()).
#include "board/blockers/core/BlockerID.h"

namespace board {

constexpr bool In(int id, int first, int last) { return id >= first && id <= last; }
template <class... Ids>
constexpr bool OneOf(int id, Ids... ids) {
  return ((id == ids) || ...);
}

constexpr bool IsBaseBlock(int id) { return In(id, 8, 12); }  // the five coloured pieces
constexpr bool IsBaseColor(int id) { return In(id, 8, 13); }  // 13: a sixth colour without a piece of its own
constexpr bool IsSpecialPiece(int id) { return OneOf(id, 19, 233) || In(id, 23, 26); }

constexpr bool IsCookie(int id) { return OneOf(id, 2, 17, 18, 30, 31); }
constexpr bool IsGrass(int id) { return OneOf(id, 5, 15, 16); }
constexpr bool IsPenguin(int id) { return OneOf(id, 6, 7, 385, 399); }
constexpr bool IsLock(int id) { return OneOf(id, 14, 166); }
constexpr bool IsSquareBlocker(int id) { return id == 19; }
constexpr bool IsJelly(int id) { return OneOf(id, 20, 21, 10031); }
constexpr bool IsChameleon(int id) { return id == 22; }
constexpr bool IsLineBlocker(int id) { return OneOf(id, 23, 24); }
constexpr bool IsHLineBlocker(int id) { return id == 23; }
constexpr bool IsVLineBlocker(int id) { return id == 24; }
constexpr bool IsAreaBlocker(int id) { return id == 25; }
constexpr bool IsSameColor(int id) { return OneOf(id, 26, 233); }
constexpr bool IsJackBlocker(int id) { return id == 29; }
constexpr bool IsPopcornBucket(int id) { return In(id, 32, 34); }
constexpr bool IsPopcorn(int id) { return id == 35; }
constexpr bool IsGreedyMonster(int id) { return id == 37; }
constexpr bool IsDogStatue(int id) { return OneOf(id, 38, 39, 223, 224); }
constexpr bool IsBubble(int id) { return id == 40; }
constexpr bool IsBubbleMachine(int id) { return id == 41; }
constexpr bool IsSodaWaterBlocker(int id) { return In(id, 42, 51); }
constexpr bool IsRibbons(int id) { return In(id, 64, 68); }
constexpr bool IsJam(int id) { return id == 69; }
constexpr bool IsJellyMonster(int id) { return In(id, 70, 75); }
constexpr bool IsMagicHat(int id) { return In(id, 76, 82); }
constexpr bool IsIceCreamBall(int id) { return id == 83; }
constexpr bool IsIceCreamPath(int id) { return id == 84; }
constexpr bool IsIceCreamBucket(int id) { return id == 85; }
constexpr bool IsGummyBear(int id) { return In(id, 91, 96) || In(id, 1015, 1026) || In(id, 1034, 1054); }
constexpr bool IsMacaronBoxBlocker(int id) { return id == 123; }
constexpr bool IsMagician(int id) { return In(id, 131, 135); }
constexpr bool IsMintSugar(int id) { return id == 137; }
constexpr bool IsMintSugarBag(int id) { return id == 138; }
constexpr bool IsCreamMachine(int id) { return In(id, 139, 141) || id == 306; }
constexpr bool IsCream(int id) { return id == 142; }
constexpr bool IsTntMonster(int id) { return In(id, 152, 158); }
constexpr bool IsPicnicBasket(int id) { return In(id, 159, 164); }
constexpr bool IsPenguinSnowHouse(int id) { return In(id, 10002, 10004) || id == 167; }
constexpr bool IsJellyFish(int id) { return OneOf(id, 170, 347); }
constexpr bool IsCandyJar(int id) { return OneOf(id, 172, 174, 175); }
constexpr bool IsCandyJarBear(int id) { return id == 173; }
constexpr bool IsSugarBowl(int id) { return id == 176; }
constexpr bool IsBreakfastMachine(int id) { return OneOf(id, 177, 178); }
constexpr bool IsBreakfastMachineClose(int id) { return id == 177; }
constexpr bool IsWalnut(int id) { return In(id, 179, 181); }
constexpr bool IsButterCookies(int id) { return In(id, 182, 184) || id == 10015; }
constexpr bool IsChocolate(int id) { return id == 185; }
constexpr bool IsChocolateJar(int id) { return id == 186; }
constexpr bool IsJuice(int id) { return OneOf(id, 187, 308); }
constexpr bool IsCatCookies(int id) { return In(id, 188, 190); }
constexpr bool IsLight(int id) { return OneOf(id, 191, 197); }
constexpr bool IsLamp(int id) { return id == 192; }
constexpr bool IsBreadMachine(int id) { return id == 193; }
constexpr bool IsWrappedBread(int id) { return id == 194; }
constexpr bool IsBread(int id) { return id == 195; }
constexpr bool IsBlinds(int id) { return id == 198; }
constexpr bool IsGrapeJuice(int id) { return id == 199; }
constexpr bool IsOrangeJamJar(int id) { return OneOf(id, 200, 205); }
constexpr bool IsBoxingGlove(int id) { return id == 206; }
constexpr bool IsRawStone(int id) { return In(id, 207, 209); }
constexpr bool IsSafe(int id) { return In(id, 210, 214); }
constexpr bool IsIvy(int id) { return In(id, 217, 220); }
constexpr bool IsBearIce(int id) { return OneOf(id, 221, 222); }
constexpr bool IsFurnace(int id) { return id == 225; }
constexpr bool IsPitchingMachine(int id) { return In(id, 226, 232); }
constexpr bool IsSuperSameColor(int id) { return id == 233; }
constexpr bool IsPlantTank(int id) { return In(id, 234, 248); }
constexpr bool IsEastBasket(int id) { return id == 249; }
constexpr bool IsEasterEgg(int id) { return OneOf(id, 250, 251); }
constexpr bool IsMysteryCave(int id) { return id == 252; }
constexpr bool IsCandiesBlocker(int id) { return id == 254; }
constexpr bool IsClawMachineClose(int id) { return id == 255; }
constexpr bool IsClawMachine(int id) { return In(id, 256, 264); }
constexpr bool IsTile(int id) { return id == 265; }
constexpr bool IsNutCracker(int id) { return OneOf(id, 266, 267); }
constexpr bool IsNutCrackerA(int id) { return id == 266; }
constexpr bool IsSugarStick(int id) { return id == 268; }
constexpr bool IsSquirrelNestBlock(int id) { return id == 269; }
constexpr bool IsDogBox(int id) { return id == 270; }
constexpr bool IsColorBox(int id) { return In(id, 275, 289); }
constexpr bool IsEnergyBall(int id) { return In(id, 290, 294); }
constexpr bool IsUFO(int id) { return OneOf(id, 295, 296); }
constexpr bool IsJellyPot(int id) { return id == 297; }
constexpr bool IsBat(int id) { return In(id, 298, 300); }
constexpr bool IsMovableBatNest(int id) { return id == 301; }
constexpr bool IsCreamMachineNew(int id) { return id == 306; }
constexpr bool IsMap(int id) { return id == 313; }
constexpr bool IsMapJar(int id) { return OneOf(id, 314, 315); }
constexpr bool IsHermitCrabSand(int id) { return id == 317; }
constexpr bool IsGemPillar(int id) { return In(id, 324, 328); }
constexpr bool IsMammothClose(int id) { return id == 329; }
constexpr bool IsMammoth(int id) { return OneOf(id, 329, 330); }
constexpr bool IsMammothOpen(int id) { return id == 330; }
constexpr bool IsMammothCube(int id) { return id == 331; }
constexpr bool IsWaterMirror(int id) { return In(id, 332, 336); }
constexpr bool IsSacredStoneCoin(int id) { return OneOf(id, 339, 346); }
constexpr bool IsSacredStone(int id) { return In(id, 340, 345); }
constexpr bool IsFlamthrowerClose(int id) { return id == 349; }
constexpr bool IsFlamthrowerOpen(int id) { return id == 350; }
constexpr bool IsFlamthrowerCube(int id) { return id == 351; }
constexpr bool IsDragon(int id) { return id == 385; }
constexpr bool IsDuck(int id) { return id == 393; }
constexpr bool IsDuckWater(int id) { return id == 394; }
constexpr bool IsDuckSand(int id) { return OneOf(id, 395, 396); }
constexpr bool IsChickenClose(int id) { return id == 397; }
constexpr bool IsChickenOpen(int id) { return id == 398; }
constexpr bool IsSnowGround(int id) { return OneOf(id, 400, 401); }
constexpr bool IsMagicRabbitGround(int id) { return OneOf(id, 403, 404); }
constexpr bool IsPenguinIce(int id) { return OneOf(id, 10019, 10021, 10027); }
constexpr bool IsPinkBear(int id) { return OneOf(id, 10022, 10023); }
constexpr bool IsBoxBear(int id) { return OneOf(id, 10024, 10025); }
constexpr bool IsMovablePenguinIce(int id) { return id == 10027; }
constexpr bool IsHitDog(int id) { return OneOf(id, 10038, 10040, 10041); }

}  // namespace board
