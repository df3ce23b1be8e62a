/*
 * Gives board code two separate vocabularies: BlockerID, an alias for the namespace of ids that
 * the level config declares, and BlockerClassType, the number by which a table row names its
 * class. Blocker::Id() speaks the first and Blocker::ClassType() the second. The alias copies
 * nothing, so board and config share the same constants. The enum is scoped and doesn't turn into
 * an int by itself, so a class type handed to a function that wants an id fails to compile.
 */
#pragma once
// What lies on a cell, by name: its id, and the class that implements it.
#include "config/level/BlockerID.h"

namespace board {

namespace BlockerID = config::BlockerID;

// The class that implements a row of the block table (its column BlockerType).
// clang-format off
enum class BlockerClassType : int {
  // These numbers are data: the table's column holds them, so changing one points its rows at
  // another class. The order of the entries is free because each value is written out. 13 names
  // nothing: GreedyMonster follows 12 with an explicit 14 and would slide to 13 without it.
  None = 0, Base = 1, Area = 2, Line = 3, Samecolor = 4, Square = 5, Chameleon = 6, Jelly = 7,
  Obstacle = 8, Jack = 9, EliminableBorder = 10, PopcornBucket = 11, MultiLayer = 12, GreedyMonster = 14,
  BubbleMachine = 15, Bubble = 16, Penguin = 17, LuckyBox = 18, SodaWater = 19, CandyBag = 20,
  Candy = 21, Ribbons = 22, Jam = 23, Lock = 24, JellyMonster = 25, IceCreamBall = 26, IceCreamPath = 27,
  MagicHat = 28, MacaronCom = 29, MacaronBox = 30, Coin = 31, GiftBox = 32, GummyBear = 33,
  BoxingGlove = 34, Magician = 35, MintSugar = 36, MintSugarBag = 37, CreamMachine = 38, Cream = 39,
  PicnicBasket = 40, PicnicBasketCom = 41, DefaultCom = 42, GummyBearCom = 43, TntMonster = 44,
  DefaultDestroyableCom = 45, DefaultNotDestroyableCom = 46, PenguinSnowHouse = 47,
  CommonDestroyableCom = 48, Jellyfish = 49, CandyJar = 50, CandyJarCom = 51, CandyJarBear = 52,
  SugarBowl = 53, BreakfastMachineBlocker = 54, ButterCookies = 55, ButterCookiesCom = 56,
  Chocolate = 57, ChocolateJar = 58, Juice = 59, CommonColorDestroyableCom = 60, Light = 61, Lamp = 62,
  BreadMachine = 63, WrappedBread = 64, Bread = 65, Blinds = 66, DynamicRemoveCom = 67,
  OrangeJamJar = 68, GrapeJuice = 69, Safe = 70, Sawmill = 71, RomanColumn = 72, Ivy = 73,
  BearTopIce = 74, Furnace = 75, PitchingMachine = 76, SuperColorBomb = 77, PlantTank = 78,
  EasterBasket = 79, MysteryCave = 80, BreadDog = 81, Candies = 82, CandiesCom = 83, ClawMachine = 84,
  Tile = 85, NutCracker = 86, NutCrackerACom = 87, NutCrackerBCom = 88, SugarStick = 89,
  SquirrelNest = 90, CommonDestroyableMultiCom = 91, DogBox = 92, DogBoxComp = 93, ColorBox = 94,
  EnergyBall = 95, UFO = 96, UFOCom = 97, Bat = 98, MovableBatNest = 99, Slot = 100, GiftBoxNew = 101,
  Map = 102, MapJar = 103, HermitCrab = 104, HermitCrabSand = 105, WaterMirror = 106, GemPillar = 107,
  Mammoth = 108, MammothCube = 109, SacredStoneCoin = 110, SacredStone = 111, WallTnt = 112,
  FlamthrowerCube = 113, Flamethrower = 114, IceMachine = 115, Ice = 116, GrapeCascade = 117,
  Mortar = 118, Vacuum = 119, VacuumBox = 120, CatBag = 121, Cat = 122, DiscoBall = 123, Suitcase = 124,
  OwlWood = 125, SpringGuard = 126, SpringGuardRibbons = 127, DragonEgg = 128, Dragon = 129,
  MovableSuitBox = 130, TridentVault = 131, CowMachine = 132, Cow = 133, CowCom = 134, Duck = 135,
  DuckWater = 136, DuckSand = 137, Chicken = 138, PenguinSnow = 139, SnowGround = 140, MagicRabbit = 141,
  // The values jump from 143 to 10001 here, and 10002 is left out. An array indexed by class type
  // would need 10022 slots, most of them empty.
  MagicRabbitGround = 142, Walnut = 143, SweetCakes = 10001, SawmillDog = 10003, BirdHouse = 10004,
  PenguinIce = 10005, PinkBear = 10006, BoxBear = 10007, BigIcePenguin = 10008,
  MovablePenguinIce = 10009, BigIcePenguin1 = 10010, BigSnowHousePenguin = 10011, SawIce = 10012,
  SpecialBubble = 10013, PathDog = 10014, PathDog2 = 10015, HitDog1x1 = 10016, HitDog2x2 = 10017,
  HitPenguin2x2 = 10018, DiggerSoil = 10019, CowGrass = 10020, YellowCowGrass = 10021,
};
// clang-format on

}  // namespace board
