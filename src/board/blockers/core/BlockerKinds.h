/*
 * Sorts block ids into kinds by comparison alone: a test takes an id, holds it against fixed
 * numbers through In, OneOf or a plain ==, and answers yes or no. Nothing is looked up and no
 * state is kept, so the tests work before a blocker exists and in constant expressions, and an id
 * that no test covers is false everywhere. Kinds aren't exclusive: some tests lie inside a wider
 * one, so in a chain of ifs the narrower must come first. An answer goes stale when a blocker
 * steps down to another id.
 */
#pragma once
// Which kind a block id is of. Kinds have many ids (stages, colours, sizes); these are the one place that
// knows them. A blocker answers for its present id: IsJelly(blocker->Id()).
#include "board/blockers/core/BlockerID.h"

namespace board {

// Both ends count: In(5, 3, 7) is true and In(8, 3, 7) false. With the ends swapped nothing fits,
// so In(5, 7, 3) is false. The ranges below therefore lean on the numbering in the config: a new
// id with a value between two ends joins that kind without a change here, and renumbering an end
// moves the border.
constexpr bool In(int id, int first, int last) { return id >= first && id <= last; }
template <class... Ids>
constexpr bool OneOf(int id, Ids... ids) {
  // Unfolds to one comparison per listed id and stops at the first that fits: OneOf(5, 3, 5)
  // becomes (5 == 3) || (5 == 5). The order of the list doesn't change the answer, and an empty
  // list gives false. Unlike a range, it takes in a new id only when someone adds it.
  return ((id == ids) || ...);
}

// The five coloured pieces.
constexpr bool IsBaseBlock(int id) { return In(id, BlockerID::baseredid, BlockerID::basepurpleid); }
// 13: a sixth colour without a piece of its own.
constexpr bool IsBaseColor(int id) { return In(id, BlockerID::baseredid, 13); }
// Blocker::IsNoColor() answers a similar question from the sub type in the table row, not from
// this list. The two agree only as long as a new special piece is entered in both places.
constexpr bool IsSpecialPiece(int id) {
  return OneOf(id, BlockerID::squareid, BlockerID::super_samecolor_id) ||
         In(id, BlockerID::horizontal, BlockerID::multicolor);
}

// The catcookies ids aren't listed here; they have a test of their own, IsCatCookies.
constexpr bool IsCookie(int id) {
  return OneOf(id, BlockerID::cookies_a_id, BlockerID::cookies_b_id, BlockerID::cookies_c_id,
               BlockerID::cookies_d_id, BlockerID::cookies_e_id);
}
constexpr bool IsGrass(int id) {
  return OneOf(id, BlockerID::bottom_c_id, BlockerID::bottom_a_id, BlockerID::bottom_b_id);
}
// Wider than its name: dragon_id and ingredient2 count too. IsDragon lies inside this test, so
// code that treats the dragon differently must ask IsDragon first.
constexpr bool IsPenguin(int id) {
  return OneOf(id, BlockerID::penguin, BlockerID::ingredient2, BlockerID::dragon_id,
               BlockerID::penguin_snow_id);
}
constexpr bool IsLock(int id) { return OneOf(id, BlockerID::toplockid, BlockerID::double_lock); }
constexpr bool IsSquareBlocker(int id) { return id == BlockerID::squareid; }
// special_bubble_id counts as a jelly here, while IsBubble compares with bubble_id alone. Code
// meant for both bubbles has to name the special one itself.
constexpr bool IsJelly(int id) {
  return OneOf(id, BlockerID::jelly_02, BlockerID::jelly_01, BlockerID::special_bubble_id);
}
constexpr bool IsChameleon(int id) { return id == BlockerID::chameleon; }
// True for both directions; IsHLineBlocker and IsVLineBlocker split it, so a branch on either must
// come before this one.
constexpr bool IsLineBlocker(int id) { return OneOf(id, BlockerID::horizontal, BlockerID::vertical); }
constexpr bool IsHLineBlocker(int id) { return id == BlockerID::horizontal; }
constexpr bool IsVLineBlocker(int id) { return id == BlockerID::vertical; }
constexpr bool IsAreaBlocker(int id) { return id == BlockerID::package; }
// Takes in the super piece as well. Where super_samecolor_id needs its own handling, ask
// IsSuperSameColor before this.
constexpr bool IsSameColor(int id) { return OneOf(id, BlockerID::multicolor, BlockerID::super_samecolor_id); }
constexpr bool IsJackBlocker(int id) { return id == BlockerID::monster_jack; }
constexpr bool IsPopcornBucket(int id) {
  return In(id, BlockerID::popcorn_bucket_a_id, BlockerID::popcorn_bucket_c_id);
}
constexpr bool IsPopcorn(int id) { return id == BlockerID::popcorn_id; }
constexpr bool IsGreedyMonster(int id) { return id == BlockerID::greedyMonster_id; }
constexpr bool IsDogStatue(int id) {
  return OneOf(id, BlockerID::dogstatue_a_id, BlockerID::dogstatue_b_id, BlockerID::dogstatue_c_id,
               BlockerID::dogstatue_d_id);
}
constexpr bool IsBubble(int id) { return id == BlockerID::bubble_id; }
constexpr bool IsBubbleMachine(int id) { return id == BlockerID::bubble_machine_id; }
// One range from the first sodaWaterOne id to the last sodaWaterTwo id, so it doesn't tell the One
// kinds from the Two kinds.
constexpr bool IsSodaWaterBlocker(int id) {
  return In(id, BlockerID::sodaWaterOne_Up, BlockerID::sodaWaterTwo_Random);
}
constexpr bool IsRibbons(int id) { return In(id, BlockerID::ribbons_a_id, BlockerID::ribbons_e_id); }
constexpr bool IsJam(int id) { return id == BlockerID::jam; }
constexpr bool IsJellyMonster(int id) {
  return In(id, BlockerID::jellymonster_a_id, BlockerID::jellymonster_f_id);
}
constexpr bool IsMagicHat(int id) { return In(id, BlockerID::magichat_a_id, BlockerID::magichat_g_id); }
constexpr bool IsIceCreamBall(int id) { return id == BlockerID::ice_cream_ball; }
constexpr bool IsIceCreamPath(int id) { return id == BlockerID::ice_cream_path; }
constexpr bool IsIceCreamBucket(int id) { return id == BlockerID::ice_cream_bucket; }
// Three separate ranges: the pity ids behave as gummy bears wherever this is asked. They stay
// apart so that ids numbered between the ranges don't slip in; joining them into one range would
// let those through.
constexpr bool IsGummyBear(int id) {
  return In(id, BlockerID::gummy_bear_a_id, BlockerID::gummy_bear_f_id) ||
         In(id, BlockerID::pity_window_1x1_id, BlockerID::pity_carpet_4x4_id) ||
         In(id, BlockerID::pity_screwdriver_2x2_id, BlockerID::pity_sink_4x4_id);
}
constexpr bool IsMacaronBoxBlocker(int id) { return id == BlockerID::macaronBox; }
constexpr bool IsMagician(int id) { return In(id, BlockerID::magician_a_id, BlockerID::magician_e_id); }
constexpr bool IsMintSugar(int id) { return id == BlockerID::mint_sugar; }
constexpr bool IsMintSugarBag(int id) { return id == BlockerID::mint_sugar_bag; }
// cream_machine_new_id is compared apart from the range, so it counts wherever its number lies.
// IsCreamMachineNew picks it out and has to be asked first where the new one differs.
constexpr bool IsCreamMachine(int id) {
  return In(id, BlockerID::cream_machine_a_id, BlockerID::cream_machine_c_id) ||
         id == BlockerID::cream_machine_new_id;
}
constexpr bool IsCream(int id) { return id == BlockerID::cream_id; }
constexpr bool IsTntMonster(int id) {
  return In(id, BlockerID::tnt_monster_a_id, BlockerID::tnt_monster_g_id);
}
constexpr bool IsPicnicBasket(int id) {
  return In(id, BlockerID::picnic_basket_a_id, BlockerID::picnic_basket_f_id);
}
// The range runs from the name with 3 to the name with 1, so the ids must rise while the number in
// the name falls. Putting the ends in the order 1 to 3 would leave an empty range, and then just
// penguin_snow_house_id would pass.
constexpr bool IsPenguinSnowHouse(int id) {
  return In(id, BlockerID::penguin_snow_house_3_id, BlockerID::penguin_snow_house_1_id) ||
         id == BlockerID::penguin_snow_house_id;
}
constexpr bool IsJellyFish(int id) { return OneOf(id, BlockerID::jelly_fish, BlockerID::jelly_fish_2_id); }
constexpr bool IsCandyJar(int id) {
  return OneOf(id, BlockerID::candy_jar_a_id, BlockerID::candy_jar_b_id, BlockerID::candy_jar_c_id);
}
constexpr bool IsCandyJarBear(int id) { return id == BlockerID::candy_jar_bear_id; }
constexpr bool IsSugarBowl(int id) { return id == BlockerID::sugar_bowl_id; }
// Covers closed and open alike, so the answer stays true when the id changes from one to the
// other. IsBreakfastMachineClose tells the states apart.
constexpr bool IsBreakfastMachine(int id) {
  return OneOf(id, BlockerID::breakfast_close_id, BlockerID::breakfast_open_id);
}
constexpr bool IsBreakfastMachineClose(int id) { return id == BlockerID::breakfast_close_id; }
constexpr bool IsWalnut(int id) { return In(id, BlockerID::walnut_a_id, BlockerID::walnut_c_id); }
// sweet_cakes_id is grouped with the butter cookies here, although BlockerClassType has a separate
// SweetCakes entry. Being of one kind doesn't mean being of one class, so don't cast to a class on
// the strength of this test.
constexpr bool IsButterCookies(int id) {
  return In(id, BlockerID::butter_cookies_a_id, BlockerID::butter_cookies_c_id) ||
         id == BlockerID::sweet_cakes_id;
}
constexpr bool IsChocolate(int id) { return id == BlockerID::chocolate_id; }
constexpr bool IsChocolateJar(int id) { return id == BlockerID::chocolate_jar_id; }
// grape_juice_id isn't in this list; IsGrapeJuice asks for it.
constexpr bool IsJuice(int id) { return OneOf(id, BlockerID::juice_id, BlockerID::juice_big_id); }
constexpr bool IsCatCookies(int id) { return In(id, BlockerID::catcookies_a_id, BlockerID::catcookies_c_id); }
constexpr bool IsLight(int id) { return OneOf(id, BlockerID::light_id, BlockerID::openlight_id); }
constexpr bool IsLamp(int id) { return id == BlockerID::lamp_id; }
constexpr bool IsBreadMachine(int id) { return id == BlockerID::bread_machine_id; }
constexpr bool IsWrappedBread(int id) { return id == BlockerID::wrapped_bread_id; }
constexpr bool IsBread(int id) { return id == BlockerID::bread_id; }
constexpr bool IsBlinds(int id) { return id == BlockerID::blinds_id; }
constexpr bool IsGrapeJuice(int id) { return id == BlockerID::grape_juice_id; }
constexpr bool IsOrangeJamJar(int id) {
  return OneOf(id, BlockerID::orange_jam_jar_a_id, BlockerID::orange_jam_jar_b_id);
}
constexpr bool IsBoxingGlove(int id) { return id == BlockerID::boxing_glove_id; }
constexpr bool IsRawStone(int id) { return In(id, BlockerID::raw_stone_a, BlockerID::raw_stone_c); }
constexpr bool IsSafe(int id) { return In(id, BlockerID::safe_a_id, BlockerID::safe_e_id); }
constexpr bool IsIvy(int id) { return In(id, BlockerID::ivy_a_id, BlockerID::ivy_d_id); }
constexpr bool IsBearIce(int id) {
  return OneOf(id, BlockerID::bear_top_ice_a_id, BlockerID::bear_top_ice_b_id);
}
constexpr bool IsFurnace(int id) { return id == BlockerID::furnace_id; }
constexpr bool IsPitchingMachine(int id) {
  return In(id, BlockerID::pitching_machine_a_id, BlockerID::pitching_machine_g_id);
}
constexpr bool IsSuperSameColor(int id) { return id == BlockerID::super_samecolor_id; }
// From a_5 to c_1: letters rise and numbers fall along the range. The ends must keep that order,
// or nothing would pass.
constexpr bool IsPlantTank(int id) {
  return In(id, BlockerID::plant_tank_a_5_id, BlockerID::plant_tank_c_1_id);
}
constexpr bool IsEastBasket(int id) { return id == BlockerID::easter_basket_id; }
constexpr bool IsEasterEgg(int id) { return OneOf(id, BlockerID::easter_egg_id, BlockerID::easter_egg_id_2); }
constexpr bool IsMysteryCave(int id) { return id == BlockerID::mystery_cave_id; }
constexpr bool IsCandiesBlocker(int id) { return id == BlockerID::candies_id; }
constexpr bool IsClawMachineClose(int id) { return id == BlockerID::claw_machine_close_id; }
// Runs over the open ids, from 9 down to 1 by name. The closed machine has its own test,
// IsClawMachineClose, so code for the machine in either state asks both, unlike IsMammoth or
// IsBreakfastMachine, where one test covers the two.
constexpr bool IsClawMachine(int id) {
  return In(id, BlockerID::claw_machine_open_9_id, BlockerID::claw_machine_open_1_id);
}
constexpr bool IsTile(int id) { return id == BlockerID::tile_id; }
// Both nutcrackers; IsNutCrackerA narrows it to the first. B has no test, so it is what remains
// when this is true and IsNutCrackerA false.
constexpr bool IsNutCracker(int id) {
  return OneOf(id, BlockerID::nut_cracker_a_id, BlockerID::nut_cracker_b_id);
}
constexpr bool IsNutCrackerA(int id) { return id == BlockerID::nut_cracker_a_id; }
constexpr bool IsSugarStick(int id) { return id == BlockerID::sugar_stick_id; }
constexpr bool IsSquirrelNestBlock(int id) { return id == BlockerID::squirrel_nest_id; }
constexpr bool IsDogBox(int id) { return id == BlockerID::dog_box_id; }
// A single range over the boxes from red a to purple c. It tells neither the colour nor the
// letter.
constexpr bool IsColorBox(int id) {
  return In(id, BlockerID::color_box_red_a_id, BlockerID::color_box_purple_c_id);
}
constexpr bool IsEnergyBall(int id) {
  return In(id, BlockerID::energy_ball_a_id, BlockerID::energy_ball_e_id);
}
constexpr bool IsUFO(int id) { return OneOf(id, BlockerID::ufo_id, BlockerID::ufo_b_id); }
constexpr bool IsJellyPot(int id) { return id == BlockerID::jellypot_f_id; }
// The nest isn't named here: movable_bat_nest_id is left to IsMovableBatNest.
constexpr bool IsBat(int id) { return In(id, BlockerID::bat_id, BlockerID::bat_c_id); }
constexpr bool IsMovableBatNest(int id) { return id == BlockerID::movable_bat_nest_id; }
constexpr bool IsCreamMachineNew(int id) { return id == BlockerID::cream_machine_new_id; }
constexpr bool IsMap(int id) { return id == BlockerID::map_id; }
constexpr bool IsMapJar(int id) { return OneOf(id, BlockerID::map_jar_a_id, BlockerID::map_jar_b_id); }
constexpr bool IsHermitCrabSand(int id) { return id == BlockerID::hermit_crab_sand_id; }
constexpr bool IsGemPillar(int id) {
  return In(id, BlockerID::gem_pillar_red_id, BlockerID::gem_pillar_purple_id);
}
constexpr bool IsMammothClose(int id) { return id == BlockerID::mammoth_close_id; }
// The union of IsMammothClose and IsMammothOpen: when an id goes from closed to open, those two
// flip and this stays true. The cube is asked for separately.
constexpr bool IsMammoth(int id) {
  return OneOf(id, BlockerID::mammoth_close_id, BlockerID::mammoth_open_id);
}
constexpr bool IsMammothOpen(int id) { return id == BlockerID::mammoth_open_id; }
constexpr bool IsMammothCube(int id) { return id == BlockerID::mammoth_cube_id; }
constexpr bool IsWaterMirror(int id) {
  return In(id, BlockerID::water_mirror_a_id, BlockerID::water_mirror_e_id);
}
constexpr bool IsSacredStoneCoin(int id) {
  return OneOf(id, BlockerID::sacred_stone_coin_id, BlockerID::sacred_stone_coin_b_id);
}
constexpr bool IsSacredStone(int id) {
  return In(id, BlockerID::sacred_stone_a_id, BlockerID::sacred_stone_f_id);
}
// No test joins the closed and the open flamethrower; code that means the obstacle in either state
// needs this one and the next.
constexpr bool IsFlamthrowerClose(int id) { return id == BlockerID::flamethrower_close_id; }
constexpr bool IsFlamthrowerOpen(int id) { return id == BlockerID::flamethrower_open_id; }
constexpr bool IsFlamthrowerCube(int id) { return id == BlockerID::flamthrower_cube_id; }
constexpr bool IsDragon(int id) { return id == BlockerID::dragon_id; }
constexpr bool IsDuck(int id) { return id == BlockerID::duck_id; }
constexpr bool IsDuckWater(int id) { return id == BlockerID::duck_water_id; }
constexpr bool IsDuckSand(int id) {
  return OneOf(id, BlockerID::duck_sand_one_id, BlockerID::duck_sand_two_id);
}
// As with the flamethrower, closed and open are asked for one by one, and a chicken in either
// state takes both tests.
constexpr bool IsChickenClose(int id) { return id == BlockerID::chicken_close_id; }
constexpr bool IsChickenOpen(int id) { return id == BlockerID::chicken_open_id; }
constexpr bool IsSnowGround(int id) {
  return OneOf(id, BlockerID::snow_ground_a_id, BlockerID::snow_ground_b_id);
}
constexpr bool IsMagicRabbitGround(int id) {
  return OneOf(id, BlockerID::magic_rabbit_ground_a_id, BlockerID::magic_rabbit_ground_b_id);
}
// Includes the movable ice, which IsMovablePenguinIce singles out. Ask that one first where moving
// matters.
constexpr bool IsPenguinIce(int id) {
  return OneOf(id, BlockerID::penguin_ice_id, BlockerID::penguin_ice1_id, BlockerID::movabe_penguin_ice);
}
constexpr bool IsPinkBear(int id) { return OneOf(id, BlockerID::pink_bear_id, BlockerID::pink_bear1_id); }
constexpr bool IsBoxBear(int id) { return OneOf(id, BlockerID::box_bear_id, BlockerID::box_bear1_id); }
constexpr bool IsMovablePenguinIce(int id) { return id == BlockerID::movabe_penguin_ice; }
// Takes in the 1x1 dog with its open and close ids, so a change among these three leaves the
// answer true.
constexpr bool IsHitDog(int id) {
  return OneOf(id, BlockerID::hit_dog_1x1, BlockerID::hit_dog_1x1_open, BlockerID::hit_dog_1x1_close);
}

}  // namespace board
