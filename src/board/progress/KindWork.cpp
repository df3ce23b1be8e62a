/*
 * Sums up what is left to do on a board: first for the targets, then for other obstacles in the
 * way. A BoardWork gets the board's blockers when it is made, and the rules ask it for hits,
 * numbers, drops to come and costs. A target is tried with WorkOfTarget, then with WorkByRule, and
 * at last counts simply what it still needs. WorkGroup maps related ids to one, so that the kinds
 * no target names are each visited once.
 */
#include "board/progress/KindWork.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/multi/CandiesBlocker.h"
#include "board/blockers/single/CreamMachineBlocker.h"
#include "board/blockers/single/GrapeJuiceBlocker.h"
#include "board/falling/ISpoutBlocker.h"
#include "board/map/TiledMap.h"
#include "board/progress/CompletionCosts.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

using namespace BlockerID;

using Work = BoardWork;

// ---------------------------------------------------------------- which kinds count together

constexpr struct {
  // A range of root ids, and the id they count under. The first row that fits wins. The group's
  // own id needs no row: WorkGroup returns an id without one as it is.
  int first, last, group;
} kGroups[] = {{jellypot_f_id, jellypot_f_id, basepurpleid},
               {jelly_01, jelly_01, jelly_02},
               {popcorn_bucket_a_id, popcorn_bucket_c_id, popcorn_id},
               {mint_sugar_bag, mint_sugar_bag, mint_sugar},
               {cream_machine_a_id, cream_machine_c_id, cream_id},
               {cream_machine_new_id, cream_machine_new_id, cream_id},
               {candy_jar_a_id, candy_jar_c_id, candy_jar_bear_id},
               {breakfast_close_id, breakfast_close_id, breakfast_open_id},
               {butter_cookies_b_id, butter_cookies_c_id, butter_cookies_a_id},
               {openlight_id, openlight_id, light_id},
               {bread_machine_id, wrapped_bread_id, bread_id},
               {claw_machine_close_id, claw_machine_open_2_id, claw_machine_open_1_id},
               {nut_cracker_b_id, nut_cracker_b_id, nut_cracker_a_id},
               {color_box_red_b_id, color_box_purple_c_id, color_box_red_a_id},
               {hermit_crab_id, hermit_crab_id, hermit_crab_sand_id},
               {gem_pillar_green_id, gem_pillar_purple_id, gem_pillar_red_id},
               {mammoth_open_id, mammoth_open_id, mammoth_close_id},
               {water_mirror_a_id, water_mirror_d_id, water_mirror_e_id},
               {sacred_stone_b_id, sacred_stone_f_id, sacred_stone_a_id},
               {flamethrower_open_id, flamethrower_open_id, flamethrower_close_id},
               {trident_valut_horizontal_id, trident_valut_horizontal_id, trident_vault_vertical_id},
               {cow_machine_id, cow_b_id, cow_a_id},
               {chicken_close_id, chicken_close_id, chicken_open_id}};

// Their rows name no target, and yet they stand in the way.
constexpr int kNeverTargets[] = {
    monster_jack,       toplockid,          double_lock,        picnic_basket_a_id, picnic_basket_b_id,
    picnic_basket_c_id, picnic_basket_d_id, picnic_basket_e_id, picnic_basket_f_id, suitcase_id,
    boxing_glove_id,    tnt_monster_a_id,   tnt_monster_b_id,   tnt_monster_c_id,   tnt_monster_d_id,
    tnt_monster_e_id,   tnt_monster_f_id,   tnt_monster_g_id,   jellypot_f_id};

// A kind counts if its table row names a target, but of the base pieces only purple does. Kinds
// without a target have to be in kNeverTargets, or Left passes them over.
bool IsWork(int group) {
  const BlockScriptableData* row = GetBlockData(group);
  if (row && row->data.TargetId != 0) return !IsBaseBlock(group) || group == basepurpleid;
  return std::find(std::begin(kNeverTargets), std::end(kNeverTargets), group) != std::end(kNeverTargets);
}

// ---------------------------------------------------------------- what they take

template <int... Ids>
constexpr bool Only(int id) {
  // Turns fixed ids into a function that can be handed to Hits or Count just like IsPopcorn.
  return OneOf(id, Ids...);
}
template <int First, int Last>
constexpr bool Between(int id) {
  return In(id, First, Last);
}

// The cell itself isn't counted, and the first invalid cell ends the way. The limit of 99 makes
// the loop end even if the cells should lead round in a circle.
int StepsBelow(const Tiled& from) {  // for what falls there
  int steps = 0;
  for (const Tiled* next = from.GetNextTiled(); next && next->IsValidTiled() && steps < 99;
       next = next->GetNextTiled())
    ++steps;
  return steps;
}

// What collectors still want, those on the board once and those to come twice.
float WorkOfPurple(const Work& work) {
  int wanted = 0;
  for (const Blocker* blocker : work.All()) {
    const auto* collector = dynamic_cast<const CollectorBlocker*>(blocker);
    if (!collector || !collector->CollectsPieces()) continue;
    for (const auto& [color, count] : collector->MissingByColor())
      wanted += color == basepurpleid ? std::max(0, count) : 0;
  }
  // A piece on the board costs 1, one still to come 2: with 10 wanted and 4 there it is 20 - 4 =
  // 16. Pieces beyond those wanted take nothing off.
  return float(2 * wanted - std::min(wanted, work.Count(basepurpleid)));
}

// The pieces thrown are added once for each spout, not for each of its hits. A candy jar with 3
// hits that throws 4 costs, at 2 and 2, 6 + 8 = 14.
float WorkOfSpouts(const Work& work, Work::Kind kind, float eachHit, float eachThrown) {
  float cost = 0;
  for (const Blocker* blocker : work.All()) {
    if (!kind(blocker->Id())) continue;
    const auto* spout = dynamic_cast<const ISpoutBlocker*>(blocker);
    cost += float(std::max(0, blocker->CurHP)) * eachHit +
            (spout ? float(spout->NormalPopCount()) : 0) * eachThrown;
  }
  return cost;
}

float WorkOfPopcorn(const Work& work) {
  float cost = work.Hits(IsPopcorn) + work.Hits(IsPopcornBucket);
  for (const Blocker* blocker : work.All()) {
    const auto* bucket =
        IsPopcornBucket(blocker->Id()) ? dynamic_cast<const ISpoutBlocker*>(blocker) : nullptr;
    // Here each hit throws anew: a bucket with 2 hits and 3 to a throw costs its 2 hits and 6
    // more.
    if (bucket) cost += float(bucket->NormalPopCount() * std::max(0, blocker->CurHP));
  }
  return cost;
}

float WorkOfCandy(const Work& work) {
  // The jam jars have a fixed price, whatever their hits, and those still to be dropped cost as
  // much as those on the board.
  return work.Hits(Between<bag_have_candy_a_id, bag_have_candy_e_id>) + work.Hits(Only<candy_id>) +
         7 * float(work.Count(orange_jam_jar_a_id) + work.Drops(orange_jam_jar_a_id)) +
         8 * float(work.Count(orange_jam_jar_b_id) + work.Drops(orange_jam_jar_b_id));
}

float WorkOfFrozenBears(const Work& work) {
  float hits = 0;
  for (const auto& tiled : work.Map().TiledArray()) {
    const Blocker* bear = tiled->BelowBottomBlocker();
    const Blocker* ice = tiled->BottomBlocker();
    // Only ice with a bear beneath it counts, at half a point for each hit. A bear already free of
    // ice costs nothing, nor does ice over an empty place.
    if (bear && In(bear->Id(), gummy_bear_a_id, gummy_bear_f_id) && ice && IsBearIce(ice->Id()))
      hits += float(std::max(0, ice->CurHP));
  }
  return hits / 2;
}

float WorkOfCream(const Work& work) {
  float cost =
      12 * float(work.Drops(cream_machine_new_id)) + float(work.Count(IsCream)) + work.Hits(IsCreamMachine);
  for (const Blocker* blocker : work.All()) {
    // Comes on top of the hits, which IsCreamMachine has to include for this to be the full price
    // of a new machine.
    if (IsCreamMachineNew(blocker->Id())) cost += 9;
    const auto* machine = dynamic_cast<const CreamMachineBlocker*>(blocker);
    // A machine also pays one for each valid cell that carries its index in the level data,
    // whether there is cream on it yet or not. Below 0 it has no cells of its own.
    if (!machine || machine->CreamIdx() < 0) continue;
    for (const auto& tiled : work.Map().TiledArray())
      cost += tiled->IsValidTiled() && tiled->TiledTableData().CreamIdx == machine->CreamIdx();
  }
  return cost;
}

float WorkOfGrapeJuice(const Work& work) {
  int empty = 0, candies = 0;
  for (const auto& tiled : work.Map().TiledArray()) {
    const auto* juice = dynamic_cast<const GrapeJuiceBlocker*>(tiled->BottomBlocker());
    if (tiled->IsValidTiled() && juice && !juice->HasJuice()) ++empty;
    const Blocker* middle = tiled->MiddleBlocker();
    if (middle && IsCandiesBlocker(middle->Id())) ++candies;
  }
  // An empty floor costs a little less while a juice machine is there to help. Candies add the
  // cells they cover less their number, so one that is listed once and covers four cells adds 3.
  return float(empty) * (Obstacles().IsHaveGrapeJuiceMachine ? 0.3f : 0.4f) +
         float(candies - work.Count(IsCandiesBlocker)) +
         work.Costs(Between<grape_cascade_a_id, grape_cascade_b_id>);
}

// Grass grows under them, as wide as the tank is thick.
float WorkOfPlantTanks(const Work& work) {
  float cost = 0;
  for (const Blocker* blocker : work.All()) {
    // The price repeats with each third id: 234 gives 8 * 1, 235 gives 8 * 2, 236 gives 8 * 3, and
    // 237 starts again at 8. The tank's own hits come on top.
    if (IsPlantTank(blocker->Id())) cost += 8 * float((blocker->Id() - 234) % 3 + 1) + float(blocker->CurHP);
  }
  return cost;
}

float WorkOfDragons(const Work& work) {
  // An egg costs 2 beyond its hits, for what comes out of it. A dragon already out pays only for
  // its way down: five steps make 1.
  float cost = work.Hits(Between<dragon_egg_id_1, dragon_egg_id_3>) +
               2 * float(work.Count(Between<dragon_egg_id_1, dragon_egg_id_3>)) +
               5 * float(work.Drops(dragon_egg_id_3));
  for (const Blocker* blocker : work.All()) {
    if (IsDragon(blocker->Id()) && blocker->SelfTiled) cost += 0.2f * float(StepsBelow(*blocker->SelfTiled));
  }
  return cost;
}

// By the group's id.
using Rule = float (*)(const Work& work);
// Looked up before kByHits and kByCost, so an entry here overrides both. A rule has to cover all
// the ids that WorkGroup leads to its key: whatever its tests leave out is priced nowhere else.
const std::map<int, Rule> kRules = {
    {basepurpleid, WorkOfPurple},
    {toplockid, [](const Work& w) { return 2 * w.Hits(IsLock); }},
    {jelly_02,
     [](const Work& w) { return w.Hits(IsJelly) + float(w.Drops(jelly_01) + 2 * w.Drops(jelly_02)); }},
    {chameleon, [](const Work& w) { return float(w.Count(IsChameleon)); }},
    {monster_jack, [](const Work& w) { return w.Costs(IsJackBlocker); }},
    {popcorn_id, WorkOfPopcorn},
    {dogstatue_a_id, [](const Work& w) { return 2 * w.Hits(IsDogStatue); }},
    {candy_id, WorkOfCandy},
    {ribbons_a_id, [](const Work& w) { return w.Costs(IsRibbons); }},
    {magichat_a_id, [](const Work& w) { return 2 * float(w.Count(IsMagicHat)); }},
    {ice_cream_ball,
     [](const Work& w) { return float(std::max(0, w.Count(IsIceCreamPath) - w.Count(IsIceCreamBall))); }},
    {gummy_bear_a_id, WorkOfFrozenBears},
    {cream_id, WorkOfCream},
    {candy_jar_bear_id,
     [](const Work& w) { return w.Hits(IsCandyJarBear) + WorkOfSpouts(w, IsCandyJar, 2, 2); }},
    {walnut_a_id,
     [](const Work& w) {
       // Walnuts to be dropped count by the hits they will have, 1, 2 or 3, and then double like
       // those on the board: a walnut_c_id still to come costs 6.
       return 2 * (w.Hits(IsWalnut) +
                   float(w.Drops(walnut_a_id) + 2 * w.Drops(walnut_b_id) + 3 * w.Drops(walnut_c_id)));
     }},
    {catcookies_a_id,
     [](const Work& w) {
       return w.Hits(IsCatCookies) +
              float(w.Drops(catcookies_a_id) + 2 * w.Drops(catcookies_b_id) + 3 * w.Drops(catcookies_c_id));
     }},
    {juice_id, [](const Work& w) { return 3 * w.Hits(IsJuice); }},
    {light_id, [](const Work& w) { return 3 * float(w.Count(IsLight) + w.Drops(light_id)); }},
    {lamp_id, [](const Work& w) { return w.Costs(IsLamp); }},
    {bread_id,
     [](const Work& w) {
       // The hits of all stages are in the range; the 8 and the 2 stand for the stages that a
       // machine or a wrapped bread has yet to go through.
       return w.Hits(Between<bread_machine_id, bread_id>) +
              float(8 * w.Count(IsBreadMachine) + 2 * w.Count(IsWrappedBread));
     }},
    {grape_juice_id, WorkOfGrapeJuice},
    {raw_stone_a,
     [](const Work& w) {
       // Priced by kind and not by hits: one raw_stone_b and one raw_stone_c cost 2 + 4 = 6. Only
       // the last kind is expected among the drops.
       return float(w.Count(raw_stone_a) + 2 * w.Count(raw_stone_b) +
                    4 * (w.Count(raw_stone_c) + w.Drops(raw_stone_c)));
     }},
    {safe_a_id, [](const Work& w) { return 2 * w.Hits(IsSafe); }},
    {ivy_a_id, [](const Work& w) { return w.Costs(IsIvy); }},
    {pitching_machine_a_id, [](const Work& w) { return w.Costs(IsPitchingMachine); }},
    {tile_id, [](const Work& w) { return 2 * float(w.Count(IsTile)); }},
    {nut_cracker_a_id,
     [](const Work& w) {
       // The fixed 8 is for the second stage, which each first one still has ahead. GetEntityCost
       // takes that from the block table instead, so a change to the table's hit points doesn't
       // reach this rule.
       return w.Hits(Only<nut_cracker_a_id>) + 8 * float(w.Count(nut_cracker_a_id)) +
              2 * w.Hits(Only<nut_cracker_b_id>);
     }},
    {sugar_stick_id, [](const Work& w) { return float(w.Count(IsSugarStick)); }},
    {color_box_red_a_id, [](const Work& w) { return 1.5f * w.Hits(IsColorBox); }},
    {energy_ball_a_id,
     [](const Work& w) { return w.Hits(IsEnergyBall) + 5 * float(w.Drops(energy_ball_e_id)); }},
    {map_id, [](const Work& w) { return w.Hits(IsMapJar) + 2 * float(w.Drops(map_jar_b_id)); }},
    {hermit_crab_sand_id,
     [](const Work& w) { return float(2 * w.Count(IsHermitCrabSand) + w.Count(hermit_crab_id)); }},
    {water_mirror_e_id, [](const Work& w) { return w.Costs(IsWaterMirror); }},
    {flamethrower_close_id,
     [](const Work& w) { return w.Hits(Between<flamethrower_close_id, flamthrower_cube_id>); }},
    {vacuum_id,
     [](const Work& w) {
       return w.Hits(Between<vacuum_box_a_id, vacuum_box_b_id>) + 2 * float(w.Drops(vacuum_box_b_id));
     }},
    {owl_wood_a_id,
     [](const Work& w) {
       return w.Hits(Between<owl_wood_a_id, owl_wood_d_id>) + 4 * float(w.Drops(owl_wood_d_id));
     }},
    {dragon_id, WorkOfDragons},
    {cow_a_id,
     [](const Work& w) { return 3 * w.Hits(Only<cow_machine_id>) + w.Hits(Between<cow_a_id, cow_b_id>); }},
    {magic_rabbit_ground_a_id, [](const Work& w) { return 0.5f * w.Hits(IsMagicRabbitGround); }},
};

// Their price is one for each hit. A group that is in neither list and has no rule gets no result
// from WorkByRule, and each caller then has its own way out.
constexpr int kByHits[] = {
    cookies_a_id,       moved_ob_brickid,          macaronBox,   butter_cookies_a_id, ufo_id,
    movable_suitbox_id, trident_vault_vertical_id, red_box_1_id, sweet_cakes_id};
constexpr struct {
  // A range of group ids, not of the blockers' own: WorkByRule compares after the grouping, and
  // then asks GetEntityCost for each member.
  int first, last;
} kByCost[] = {{tnt_monster_a_id, tnt_monster_g_id},
               {picnic_basket_a_id, picnic_basket_f_id},
               {blinds_id, blinds_id},
               {boxing_glove_id, boxing_glove_id},
               {sawmill_id, roman_column_id},
               {bread_dog_id, bread_dog_id},
               {gem_pillar_red_id, gem_pillar_red_id},
               {mammoth_close_id, mammoth_close_id},
               {sacred_stone_a_id, sacred_stone_a_id},
               {mortar_a_id, mortar_a_id},
               {disco_ball_id, suitcase_id}};

// ---------------------------------------------------------------- targets that come out of something

struct Pieces {
  int count = 0;
  float hits = 0;
  Pieces(const Work& work, Work::Kind kind) : count(work.Count(kind)), hits(work.Hits(kind)) {}
  // More on the board than are needed count as none to come. With 5 needed, 2 there with 3 hits
  // between them and a price of 3, With gives 3 + 3 * 3 = 12.
  int StillToCome(int needed) const { return std::max(0, needed - count); }
  // What each one that isn't there yet takes more.
  float With(int needed, float eachToCome) const { return hits + eachToCome * float(StillToCome(needed)); }
};

float WorkOfPenguins(const Work& work, int target, int needed) {
  int there = 0, steps = 0;
  for (const Blocker* blocker : work.All()) {
    if (!IsPenguin(blocker->Id()) || blocker->GetCollectTargetId() != target || !blocker->SelfTiled) continue;
    ++there;
    steps += StepsBelow(*blocker->SelfTiled);
  }
  const float toCome = float(std::max(0, needed - there));
  const float houses = target == penguin ? work.Hits(IsPenguinSnowHouse) : 0;
  const bool fromHouses = target == penguin && Obstacles().IsHavePenguinSnowHouse;
  // Penguins out of snow houses are cheaper, both on their way and yet to come, but the hits on
  // the houses are added. Without houses, 4 needed and one there with 6 steps to go make 0.5 * 6 +
  // 5 * 3 = 18.
  return houses + (fromHouses ? 0.2f * float(steps) + 2 * toCome : 0.5f * float(steps) + 5 * toCome);
}

float WorkOfBats(const Work& work, int needed) {
  int below = 0;
  for (const Blocker* blocker : work.All()) {
    if (!IsMovableBatNest(blocker->Id()) || !blocker->SelfTiled) continue;
    // Goes straight down by neighbours, not along the falling path that StepsBelow takes. Each
    // cell below a nest costs a half.
    for (const Tiled* next = blocker->SelfTiled->GetNeighborBottom(); next && next->IsValidTiled();
         next = next->GetNeighborBottom())
      ++below;
  }
  return 0.5f * float(below) + Pieces(work, IsBat).With(needed, 3);
}

// Penguins that walk over the snow clear it, on their way down.
float WorkOfSnow(const Work& work) {
  float steps = 0;
  const int toCome = work.Drops(penguin_snow_id);
  int there = 0, entries = 0, entrySteps = 0;
  for (const Blocker* blocker : work.All()) {
    if (blocker->Id() != penguin_snow_id || blocker->IsDestroy() || !blocker->SelfTiled) continue;
    ++there;
    steps += float(StepsBelow(*blocker->SelfTiled));
  }
  for (const config::LevelDropData& drop : Level().CurrentLevelScriptableData->dropDataList) {
    // Drops of another kind are given an empty list, so the loop skips them.
    for (int guid : drop.id == penguin_snow_id ? drop.enterlst : std::vector<int>()) {
      const Tiled* entry = work.Map().GetTiledByGUID(guid);
      if (!entry || !entry->IsValidTiled()) continue;
      ++entries;
      // The entry cell is a step too, as the penguin has yet to come onto it.
      entrySteps += StepsBelow(*entry) + 1;
    }
  }
  // Nobody knows which entry a penguin will take, so each is given the average. Three to come,
  // with entries of 6 and 8 steps, add 3 * 14 / 2 = 21. Without a valid entry nothing is added,
  // which also avoids dividing by 0.
  if (entries > 0) steps += float(toCome) * float(entrySteps) / float(entries);
  return 0.5f * (work.Hits(IsSnowGround) + steps) + 11 * float(toCome + there);
}

// Targets whose cost depends on how many are still needed, or that come out of something else. A
// result of -1 means the target has no case here; 0 is a true cost, and LeftOf keeps the two
// apart.
float WorkOfTarget(const Work& work, int target, int needed) {
  switch (target) {
    case penguin:
    case penguin_snow_id:
      return WorkOfPenguins(work, target, needed);
    case basepurpleid: {  // those out of a pot take a hit on it, too
      const int there = std::min(needed, work.Count(basepurpleid));
      // With 10 needed and 4 on the board this is 4 + 6 * 2 = 16 while a jelly pot stands, and 10
      // without one.
      return float(there + (needed - there) * (work.Count(IsJellyPot) > 0 ? 2 : 1));
    }
    case bottom_a_id:
      // If grass also pops out of something, the number needed decides, at 3 for each one missing.
      // Otherwise the grass on the board and what the tanks will grow is all there is.
      if (Obstacles().MysteriousPopGrassCount != 0) return Pieces(work, IsGrass).With(needed, 3);
      return 0.5f * work.Hits(IsGrass) + WorkOfPlantTanks(work);
    case chocolate_id:
      // Goes by the number needed, not by the chocolate that lies there, since it can still grow
      // out of the jars.
      return 0.5f * float(needed) + work.Hits(IsChocolateJar) + 2 * float(work.Drops(chocolate_jar_id));
    case furnace_id:
      return 2 * float(needed);
    case easter_egg_id:
      return Pieces(work, IsEasterEgg).With(needed, 3);
    case bat_id:
      return WorkOfBats(work, needed);
    case ice_a_id:
      return Pieces(work, Between<ice_a_id, ice_b_id>).With(needed, 3);
    case cat_a_id:
      return Pieces(work, Between<cat_a_id, cat_c_id>).With(needed, 4);
    case spring_guard_ribbons_a_id: {
      const Pieces ribbons(work, Between<spring_guard_ribbons_a_id, spring_guard_ribbons_b_id>);
      // Ribbons already there cost a half for each hit, those to come one each, and the guards
      // their own hits.
      return work.Hits(Only<spring_guard_id>) + 0.5f * ribbons.hits + float(ribbons.StillToCome(needed));
    }
    case snow_ground_a_id:
      return WorkOfSnow(work);
    default:
      return -1;
  }
}

// Nothing where no rule says what they take.
std::optional<float> WorkByRule(const Work& work, int group) {
  // A rule may well return 0, for a kind that is cleared. That differs from no result, which sends
  // the caller to its own estimate.
  if (const auto rule = kRules.find(group); rule != kRules.end()) return rule->second(work);
  const bool isByCost = std::any_of(std::begin(kByCost), std::end(kByCost),
                                    [&](const auto& kinds) { return In(group, kinds.first, kinds.last); });
  if (!isByCost && std::find(std::begin(kByHits), std::end(kByHits), group) == std::end(kByHits)) return {};
  float cost = 0;
  for (const Blocker* blocker : work.All()) {
    if (WorkGroup(blocker->Id()) == group)
      cost += isByCost ? GetEntityCost(*blocker) : float(std::max(0, blocker->CurHP));
  }
  return cost;
}

// The last resort for obstacles in the way that have no rule: one for each hit of the whole group.
float HitsOfGroup(const Work& work, int group) {
  float hits = 0;
  for (const Blocker* blocker : work.All())
    hits += WorkGroup(blocker->Id()) == group ? float(std::max(0, blocker->CurHP)) : 0;
  return hits;
}

}  // namespace

int WorkGroup(int id) {
  // Variants are brought to their root first, so the ranges in kGroups need to list root ids only.
  const int root = RootBlockId(id);
  for (const auto& kinds : kGroups) {
    if (In(root, kinds.first, kinds.last)) return kinds.group;
  }
  return root;
}

BoardWork::BoardWork(TiledMap& map) : m_map(map), m_all(map.AllBlockers()) {}

float BoardWork::Hits(Kind kind) const {
  float hits = 0;
  // Hits below 0 count as none, or an obstacle struck too often would take from the work of the
  // others.
  for (const Blocker* blocker : m_all) hits += kind(blocker->Id()) ? float(std::max(0, blocker->CurHP)) : 0;
  return hits;
}
int BoardWork::Count(Kind kind) const {
  return int(std::count_if(m_all.begin(), m_all.end(), [&](const Blocker* b) { return kind(b->Id()); }));
}
int BoardWork::Count(int id) const {
  return int(std::count_if(m_all.begin(), m_all.end(), [&](const Blocker* b) { return b->Id() == id; }));
}
int BoardWork::Drops(int id) const { return std::max(0, m_map.Spawner().GetNeedDropCount(id)); }

float BoardWork::Costs(Kind kind) const {
  float cost = 0;
  DuckWaterChaseSharedCosts groups;
  for (Blocker* blocker : m_all) {
    if (!kind(blocker->Id())) continue;
    if (const auto group = GetGroupCost(*blocker)) {
      // The insertion fails for a key already there, so only the first member met pays: two lamps
      // of a group that costs 2 add 2, not 4.
      if (groups.insert(*group).second) cost += group->second;
    } else {
      cost += GetEntityCost(*blocker);
    }
  }
  return cost;
}

float BoardWork::LeftOf(const config::TargetData& target) const {
  const int type = target.lvldata->type, needed = target.needCollect;
  // A target that is met costs nothing, whatever of its kind is left. Left puts its type among the
  // wanted all the same, so those leftovers aren't counted as obstacles either.
  if (needed < 1) return 0;
  const float own = WorkOfTarget(*this, type, needed);
  const float cost = own >= 0 ? own : WorkByRule(*this, type).value_or(float(needed));
  // For these three, what was found above covers the board alone, so those still to be dropped add
  // one each.
  return OneOf(type, cookies_a_id, moved_ob_brickid, chameleon) ? cost + float(Drops(type)) : cost;
}

float BoardWork::Left(const std::vector<config::TargetData>& targets) const {
  float left = 0;
  std::set<int> wanted, others;
  for (const config::TargetData& target : targets) {
    wanted.insert(target.lvldata->type);
    left += LeftOf(target);
  }
  // A set, so that a group with many members on the board is priced once, by a rule that looks at
  // them all.
  for (const Blocker* blocker : m_all) others.insert(WorkGroup(blocker->Id()));
  for (int group : others) {
    // Groups that are targets have been paid for above. Penguins are worth something only as a
    // target: without one they aren't in the way.
    if (wanted.contains(group) || OneOf(group, penguin, penguin_snow_id) || !IsWork(group)) continue;
    const std::optional<float> cost = WorkByRule(*this, group);
    left += cost ? *cost : HitsOfGroup(*this, group);
  }
  return left;
}

}  // namespace board
