/*
 * Answers questions about an obstacle's kind from one table. KindOf finds the first row whose test
 * fits an id and remembers it; the functions for traits, targets and stocks read that row. The
 * stocks themselves are counters shared through Obstacles(): FillStocks sets them from the level's
 * targets, AddToStocks raises them for collectors, and a spent stock makes HoldsTarget answer no.
 * FillStocks overwrites, so it has to run before anything is added.
 */
#include "board/blockers/core/KindTraits.h"

#include <algorithm>
#include <vector>

#include "board/blockers/core/BlockerKinds.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

using namespace BlockerID;

// A set of traits, one bit for each KindTrait, so the enum's values have to stay below 64. The
// constructor that takes a trait is implicit on purpose of use in the table: a row may give a
// single trait, several joined by |, or {} for none.
struct Traits {
  uint64_t bits = 0;
  constexpr Traits() = default;
  // A trait of value 3 becomes 8. The 1 is widened before the shift, since a plain int has no room
  // for values from 32 on.
  constexpr Traits(KindTrait trait) : bits(uint64_t(1) << int(trait)) {}
};
constexpr Traits operator|(Traits a, KindTrait b) {
  a.bits |= Traits(b).bits;
  return a;
}
// Starts a chain: in A | B | C this one turns A | B into a Traits, and the operator above adds C.
constexpr Traits operator|(KindTrait a, KindTrait b) { return Traits(a) | b; }

// One row of the table. Members that a row leaves out at its end keep their defaults: holds
// nothing, counts as itself, has no stock.
struct Kind {
  // A plain function pointer, so the tests from BlockerKinds.h and those made by Only both fit,
  // and the table can be constexpr. A test can therefore depend on nothing but the id and what is
  // global.
  bool (*is)(int id);
  Traits traits;
  // The two are independent. The row of IsOrangeJamJar holds candy_id and counts under its own id;
  // that of IsClawMachineClose holds nothing but counts as claw_machine_open_1_id.
  int holds = 0, counts = 0;               // for HoldsTarget and CountedTargetId; 0: its own id alone
  // Names a counter, not its value, which is read anew with each question. A row may have a stock
  // and hold nothing, as that of cat_bag_id: it can be spent, but HoldsTarget is false for it in
  // any case.
  int ObstacleCounters::*stock = nullptr;  // what all of its kind have left to give
};

// Makes a test out of a list of ids: Only<cow_a_id, cow_b_id> is true for these two alone. It is
// for kinds that have no test of their own, or for single ids that differ from the rest of their
// kind.
template <int... Ids>
constexpr bool Only(int id) {
  return ((id == Ids) || ...);
}

// Things of the household under the ice: each is a target of its own.
constexpr bool IsPitySquare(int id) { return IsGummyBear(id) && id > gummy_bear_f_id; }

using enum KindTrait;
using Stock = ObstacleCounters;

// The order matters, as the first fitting row wins and rows aren't merged. Ids above
// gummy_bear_f_id pass both IsPitySquare and IsGummyBear. The narrower row stands first, so each
// of them counts under its own id; behind the wider one they would all count as gummy_bear_a_id
// and be NotReminded as well. A row for special ids therefore belongs above the general row of
// their kind, and has to repeat the traits it shares with it.
constexpr Kind kKinds[] = {
    // --- pieces and what stands in their place ---
    {IsJelly, {}, jelly_02},
    {Only<penguin, penguin_snow_id, dragon_id>,
     LeavesByExit | NeverSelected | NoBooster | TargetWithoutBonus},
    {Only<ingredient2>, LeavesByExit | NeverSelected | NoBooster},
    {IsSodaWaterBlocker, {}, sodaWaterOne_Up, sodaWaterOne_Up},
    {IsGreedyMonster, CrushesFloor},
    {IsMintSugar, CrushesFloor},
    {IsMintSugarBag, SharesOfSwarm | NoCream, mint_sugar},
    {IsLight, SeveralHitsInAStep, light_id, light_id},
    {IsOrangeJamJar, SeveralHitsInAStep, candy_id},
    {IsCatCookies, SeveralHitsInAStep, catcookies_a_id},
    {IsChocolateJar, SeveralHitsInAStep, chocolate_id},
    {IsCandyJarBear, SeveralHitsInAStep, candy_jar_bear_id},
    {IsJellyFish, SeveralHitsInAStep},
    {Only<raw_stone_c>, SeveralHitsInAStep | HitsNoNeighbors, raw_stone_a},
    {IsRawStone, SeveralHitsInAStep, raw_stone_a},
    {IsEasterEgg, SeveralHitsInAStep, easter_egg_id},
    {IsEnergyBall, SeveralHitsInAStep, energy_ball_a_id},
    {IsBat, SeveralHitsInAStep, bat_id},
    {IsMapJar, SeveralHitsInAStep, map_id},
    {Only<ice_a_id, ice_b_id>, SeveralHitsInAStep, ice_a_id},
    {Only<vacuum_box_a_id, vacuum_box_b_id>, SeveralHitsInAStep},
    {Only<owl_wood_a_id, owl_wood_b_id, owl_wood_c_id, owl_wood_d_id>, SeveralHitsInAStep, owl_wood_a_id},
    {IsWalnut, HitsNoNeighbors, walnut_a_id},
    {Only<dragon_egg_id_1, dragon_egg_id_2, dragon_egg_id_3>, {}, dragon_id},
    {IsBreakfastMachineClose, Closed | OnlyBoosters, breakfast_open_id, breakfast_open_id},
    {IsBreakfastMachine, {}, breakfast_open_id, breakfast_open_id},
    {IsPenguinIce, {}, penguin_ice_id, penguin_ice_id},

    // --- in the middle, over one cell ---
    {IsCookie, {}, cookies_a_id},
    {IsDogStatue, {}, dogstatue_a_id},
    {IsMagicHat, NeverSelected, magichat_a_id, magichat_a_id},
    {Only<hermit_crab_id>, {}, hermit_crab_sand_id},
    {IsPopcorn, {}, popcorn_id},
    {IsPopcornBucket, {}, popcorn_id},
    {IsBubbleMachine, NeverDestroyed, bubble_id},
    {IsIceCreamBall, {}, ice_cream_bucket},
    {IsIceCreamBucket, NoBooster},
    {Only<jellymonster_a_id>, NeverDestroyed | BlocksWays | WorthLastHit, baseredid},
    {Only<jellymonster_b_id>, NeverDestroyed | BlocksWays | WorthLastHit, basegreenid},
    {Only<jellymonster_c_id>, NeverDestroyed | BlocksWays | WorthLastHit, baseblueid},
    {Only<jellymonster_d_id>, NeverDestroyed | BlocksWays | WorthLastHit, baseyellowid},
    {Only<jellymonster_e_id>, NeverDestroyed | BlocksWays | WorthLastHit, basepurpleid},
    {Only<jellymonster_f_id>, NeverDestroyed | BlocksWays | WorthLastHit},
    {IsJellyPot, NeverDestroyed | NoSnow | WorthLastHit, basepurpleid, 0, &Stock::JellyPotPopCount},
    {IsEastBasket, NeverDestroyed | NoSnow | WorthLastHit, easter_egg_id, 0, &Stock::EasterBasketPopCount},
    {IsMysteryCave, NeverDestroyed | WorthLastHit, bottom_a_id, 0, &Stock::MysteriousPopGrassCount},
    {IsSquirrelNestBlock,
     GivesOneEachHit | NeverDestroyed | NoSnow | SharesOfSwarm | SharesWhenMany | RemindedLast},
    {IsFurnace, GivesOneEachHit | KeepsFloor | SharesOfSwarm | SharesWhenMany | NoCream | RemindedLast},
    {Only<bird_house_id>, NeverDestroyed | SharesOfSwarm | SharesWhenMany},
    {IsSugarBowl, GivesOneEachHit | KeepsFloor | SharesOfSwarm | SharesWhenMany | NoCream | RemindedLast},
    {IsChickenClose,
     NeverSelected | NoBooster | Closed | KeepsFloor | SharesOfSwarm | SharesWhenMany | NoCream | Worthless},
    {IsChickenOpen, GivesOneEachHit | KeepsFloor | SharesOfSwarm | SharesWhenMany | NoCream},
    {Only<ice_machine_id>, KeepsFloor | SharesOfSwarm | SharesWhenMany, ice_a_id, 0,
     &Stock::IceMachineIceCreateCount},
    {IsColorBox, FliesInItsColor, color_box_red_a_id, color_box_red_a_id},
    {IsCreamMachine, {}, cream_id},
    {IsMammothCube, RemindedLast, mammoth_close_id},
    {IsFlamthrowerCube, {}, flamethrower_close_id},
    {IsDuck, NoCream | NoFlames | NotHinted},
    {Only<slot_id, hermit_crab_sand_id, saw_ice_id>, NotHinted},
    {Only<magic_rabbit_id>, {}, magic_rabbit_ground_a_id},

    // --- in the middle, over several cells ---
    {IsPenguinSnowHouse, WorthFinishing, penguin},
    {IsMacaronBoxBlocker, {}, macaronBox},
    {IsCandyJar, {}, candy_jar_bear_id},
    {Only<sweet_cakes_id>, WorthFinishing | HitByPart},
    {IsButterCookies, WorthFinishing | HitByPart, butter_cookies_a_id, butter_cookies_a_id},
    {Only<juice_id>, WorthFinishing | NotReminded | NotHinted},
    {Only<juice_big_id>, WorthFinishing | NotReminded},
    {IsBreadMachine, WorthFinishing, bread_id},
    {IsWrappedBread, {}, bread_id},
    {IsBread, {}, bread_id},
    {IsSafe, NotReminded, safe_a_id},
    {Only<sawmill_id, roman_column_id>, OneRowOrColumn | SharesOfSwarm | NotReminded},
    {Only<bread_dog_id>, OneRowOrColumn | SharesOfSwarm | NotReminded | NotHinted},
    {Only<spring_guard_id>, OneRowOrColumn | SharesOfSwarm},
    {IsGemPillar, FliesInItsColor | OneRowOrColumn | SharesOfSwarm | NotReminded, gem_pillar_red_id,
     gem_pillar_red_id},
    {IsPitchingMachine, WorthFinishing | NotReminded, pitching_machine_a_id},
    {IsPlantTank, WorthFinishing, bottom_a_id},
    {IsNutCrackerA, NotReminded | HitByPart, nut_cracker_a_id, nut_cracker_a_id},
    {IsNutCracker, NotReminded, nut_cracker_a_id, nut_cracker_a_id},
    {IsCandiesBlocker, NoCream | NotHinted | HitByPart, grape_juice_id},
    {Only<grape_cascade_a_id, grape_cascade_b_id>, NotHinted, grape_juice_id},
    {IsClawMachineClose, NeverSelected | NoBooster | Closed | Worthless, 0, claw_machine_open_1_id},
    {IsClawMachine, WorthFinishing | NotReminded | HitByPart, claw_machine_open_1_id, claw_machine_open_1_id},
    {IsDogBox, NotReminded | WorthLastThree},
    {IsUFO, NoCream | NotReminded | WorthAnyNumber, ufo_id, ufo_id},
    {IsMovableBatNest, LeavesByExit | NeverSelected | NoBooster, bat_id},
    {IsMammothClose, NeverSelected | NoBooster | Closed | WorthNoBlast | NotReminded, 0, mammoth_close_id},
    {IsMammothOpen, {}, mammoth_close_id, mammoth_close_id},
    {IsFlamthrowerClose,
     NoFlames | NeverSelected | NoBooster | Closed | WorthNoBlast | WorthFinishing | NotReminded, 0,
     flamethrower_close_id},
    {IsFlamthrowerOpen, WorthFinishing, flamethrower_close_id, flamethrower_close_id},
    {Only<cat_bag_id>, NeverDestroyed | NoSnow, 0, 0, &Stock::CatBagBlockerTotalCollectCount},
    {Only<cat_bag_close_id>, NeverDestroyed | NoBooster | NoSnow},
    {Only<mortar_a_id, disco_ball_id>, NotReminded},
    {Only<movable_suitbox_id, trident_vault_vertical_id>, NotReminded | NotHinted},
    {Only<trident_valut_horizontal_id>, NotReminded, trident_vault_vertical_id, trident_vault_vertical_id},
    {Only<cow_machine_id>, KeepsFloor | SeveralHitsInAStep, cow_a_id},
    {Only<cow_a_id, cow_b_id>, NotReminded, cow_a_id},
    {IsPinkBear, {}, pink_bear_id, pink_bear_id},
    {IsBoxBear, {}, box_bear_id, box_bear_id},
    {Only<hit_dog_1x1_close>, Closed | NotHinted, 0, hit_dog_1x1},
    {IsHitDog, NotHinted, 0, hit_dog_1x1},

    // --- collectors: they take pieces, not hits ---
    {IsTntMonster, NeverSelected | NoBooster},
    {IsPicnicBasket, NeverSelected},
    {IsBoxingGlove, NeverSelected | NoBooster | Closed},
    {Only<suitcase_id>, NeverSelected},
    {Only<vacuum_id>, NeverSelected | NoBooster | NotReminded},

    // --- covers ---
    {Only<candy_id>, StaysWhenCleared},  // in its bag
    {IsLock, {}, toplockid},
    {IsBubble, {}, bubble_id},
    {IsCream, {}, cream_id},
    {Only<bag_have_candy_a_id, bag_have_candy_b_id, bag_have_candy_c_id, bag_have_candy_d_id,
          bag_have_candy_e_id>,
     {},
     candy_id},
    {IsRibbons, Worthless | SharesOfSwarm | BreaksAsChain | NoCream | NotReminded, ribbons_a_id,
     ribbons_a_id},
    {IsIvy, Worthless | SharesOfSwarm | BreaksAsChain | NoCream, ivy_a_id},
    {IsLamp, KeepsFloor | Worthless | NoCream},
    {IsBlinds, LetsEffectsThrough | WorthNoBlast | NotHinted},
    {IsSugarStick, LetsEffectsThrough | NotHinted},
    {IsWaterMirror, LetsEffectsThrough | BreaksAsChain | Worthless, water_mirror_e_id, water_mirror_e_id},
    {IsMap, NeverSelected | NoFlames},
    {IsSacredStoneCoin, StaysWhenCleared, sacred_stone_a_id},

    // --- floors, and what lies under them ---
    {IsGrass, TargetWithoutBonus, bottom_a_id},
    {IsIceCreamPath, NoBooster},
    {IsChocolate, TargetWithoutBonus},
    {IsGrapeJuice, FilledByJuice | NoFlames | TargetWithoutBonus | NotHinted},
    {IsBearIce, TargetWithoutBonus},
    {Only<spring_guard_ribbons_a_id>, TargetWithoutBonus},
    {Only<spring_guard_ribbons_b_id>, {}, spring_guard_ribbons_a_id},
    {IsSnowGround, TargetWithoutBonus, snow_ground_a_id},
    {IsDuckSand, TargetWithoutBonus, duck_id},  // it keeps the water from them
    {IsMagicRabbitGround, TargetWithoutBonus},
    {IsPitySquare, Buried | TargetWithoutBonus},
    {IsGummyBear, Buried | TargetWithoutBonus | NotReminded, gummy_bear_a_id, gummy_bear_a_id},
    {IsSacredStone, Buried | NeverSelected | NoBooster | Closed | NotReminded, 0, sacred_stone_a_id},
};

// Of which target each stock is.
constexpr struct {
  // A counter used in kKinds needs an entry here too, or FillStocks won't set it when a level
  // starts.
  int Stock::*stock;
  // Compared as an exact id by AddToStocks. It stands apart from the holds column: the stock of
  // cat bags follows cat_a_id, though their row holds nothing.
  int target;
} kStocks[] = {{&Stock::JellyPotPopCount, basepurpleid},
               {&Stock::EasterBasketPopCount, easter_egg_id},
               {&Stock::MysteriousPopGrassCount, bottom_a_id},
               {&Stock::IceMachineIceCreateCount, ice_a_id},
               {&Stock::CatBagBlockerTotalCollectCount, cat_a_id}};

// The first row that fits; looked up once for each id.
const Kind& KindOf(int id) {
  // The answer for negative ids and for those that no row fits: no traits, no stock, and it counts
  // as itself. Static like the table, so the reference that is returned stays valid.
  static constexpr Kind kOther{};
  // Indexed by id; null means not asked yet. It is shared and filled without a lock, so questions
  // about kinds belong on one thread.
  static std::vector<const Kind*> known;
  if (id < 0) return kOther;
  // Grows just far enough: a first question about id 500 makes 501 entries, 500 of which stay
  // null.
  if (size_t(id) >= known.size()) known.resize(size_t(id) + 1);
  // Taken after the resize, which may move the entries. It is a reference, so the assignment below
  // fills the cache itself.
  const Kind*& kind = known[size_t(id)];
  if (!kind) {
    auto row = std::find_if(std::begin(kKinds), std::end(kKinds), [id](const Kind& k) { return k.is(id); });
    // A miss is stored as well, so an id without a row doesn't search the whole table again.
    kind = row == std::end(kKinds) ? &kOther : row;
  }
  return *kind;
}

}  // namespace

bool HasTrait(int id, KindTrait trait) { return KindOf(id).traits.bits & Traits(trait).bits; }

// Lets several ids work on one target: trident_valut_horizontal_id gives
// trident_vault_vertical_id, while an id whose row has no counts comes back unchanged.
int CountedTargetId(int id) {
  const int counts = KindOf(id).counts;
  return counts > 0 ? counts : id;
}

bool HoldsTarget(int id, int targetId) {
  const int holds = KindOf(id).holds;
  // Once its stock is used up, a spawner no longer passes for a holder: at a JellyPotPopCount of 0
  // a jelly pot doesn't hold basepurpleid any more.
  if (holds < 1 || IsSpent(id)) return false;
  // Whatever holds cream_id answers for green_cream_id too. Other targets have to match exactly;
  // no variants are looked up here.
  return holds == targetId || (holds == cream_id && targetId == green_cream_id);
}

// Kinds without a stock can't be spent. Those that share one are spent together, since the counter
// belongs to the kind and not to a single obstacle.
bool IsSpent(int id) {
  const auto stock = KindOf(id).stock;
  return stock && Obstacles().*stock < 1;
}

// Points into the shared counters, so a change made through it is seen by all obstacles with the
// same stock. Null for kinds without one, which a caller has to check.
int* StockOf(int id) {
  const auto stock = KindOf(id).stock;
  return stock ? &(Obstacles().*stock) : nullptr;
}

void FillStocks() {
  for (const auto& [stock, targetId] : kStocks) {
    const config::TargetData* target = Level().Map().GetFistTargetDataById(targetId);
    // Without such a target in the level the stock is 0 and its spawners count as spent, until a
    // collector adds its want. A target of 20 purple pieces and a new purple collector that needs
    // 10 make 30.
    Obstacles().*stock = target ? target->needCollect : 0;
  }
  // Not stocks, but they belong to the level as well, so they are replaced at the same moment.
  Obstacles().GiftBoxFirstTargetList = Level().CurrentLevelScriptableData->GiftBoxFirstTargetList;
  Obstacles().JellyfishFirstTargetList = Level().CurrentLevelScriptableData->JellyfishFirstTargetList;
}

// Colours and targets without a stock pass through without effect, so a collector needn't know
// whether spawners for its colour exist.
void AddToStocks(int targetId, int count) {
  for (const auto& [stock, target] : kStocks) {
    // The loop goes on after a match, so two stocks of the same target would both be raised.
    if (target == targetId) Obstacles().*stock += count;
  }
}

}  // namespace board
