/*
 * Rates hits by how far they bring the level's targets. The constructor gathers what is still
 * wanted; each call of Of then sends the cell's blocker through OfBlocker and adds what Around
 * finds next to it. Needs, hits left and broken groups are used up on the way, so the order of
 * calls matters, and the same cell can be worth less the second time. A new effect needs a new
 * object.
 */
#include "board/progress/HitScore.h"

#include <algorithm>

#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/single/GrapeJuiceBlocker.h"
#include "board/map/TiledMap.h"
#include "board/progress/CompletionCosts.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

using namespace BlockerID;

constexpr float kPurple = 1, kOther = 0.5f;  // pieces, and what lies under them

// They give something, once the last of their hits has come: as much as the level needs.
constexpr struct {
  // The need it draws on, and how much one of them gives at its end. The jelly monsters have no
  // need of their own: they draw on the ice machine's.
  int first, last, key, step;
} kSpouts[] = {{jellymonster_a_id, jellymonster_f_id, ice_machine_id, 3},
               {ice_machine_id, ice_machine_id, ice_machine_id, 3},
               {easter_basket_id, easter_basket_id, easter_basket_id, 3},
               {mystery_cave_id, mystery_cave_id, mystery_cave_id, 3},
               {jellypot_f_id, jellypot_f_id, jellypot_f_id, 3},
               {cat_bag_id, cat_bag_id, cat_bag_id, 4}};

// They give one with each hit.
constexpr struct {
  // Both chicken ids draw on the need of the open one, which is the id that targets name.
  int first, last, key;
} kSources[] = {{sugar_bowl_id, sugar_bowl_id, sugar_bowl_id},
                {furnace_id, furnace_id, furnace_id},
                {squirrel_nest_id, squirrel_nest_id, squirrel_nest_id},
                {mammoth_cube_id, mammoth_cube_id, mammoth_cube_id},
                {chicken_close_id, chicken_open_id, chicken_open_id}};

// A hit on them brings nothing by itself.
constexpr int kWorthless[] = {
    penguin,          breakfast_close_id,    grape_juice_id,   claw_machine_close_id, movable_bat_nest_id,
    mammoth_close_id, flamethrower_close_id, cat_bag_close_id, penguin_snow_id};

// The first range that holds the id decides; for ids in none of them WeightOf falls back on
// ActiveMatch.
constexpr struct {
  int first, last;
  float each;  // hit
} kWeights[] = {{bottom_c_id, bottom_c_id, 0.5f},
                {bottom_a_id, bottom_b_id, 0.5f},
                {gummy_bear_a_id, gummy_bear_f_id, 0.5f},
                {chocolate_id, chocolate_id, 0.5f},
                {bear_top_ice_a_id, bear_top_ice_b_id, 0.5f},
                {snow_ground_a_id, snow_ground_b_id, 0.5f},
                {magic_rabbit_ground_a_id, magic_rabbit_ground_b_id, 0.5f},
                {lamp_id, lamp_id, 1.5f},
                {color_box_red_a_id, color_box_purple_c_id, 1.5f},
                {juice_id, juice_id, 3},
                {juice_big_id, juice_big_id, 3},
                {gem_pillar_red_id, gem_pillar_purple_id, 1.5f},
                {butter_cookies_a_id, butter_cookies_c_id, 1},
                {claw_machine_open_9_id, claw_machine_open_1_id, 1},
                {nut_cracker_a_id, nut_cracker_a_id, 1},
                {nut_cracker_b_id, nut_cracker_b_id, 2},
                {sacred_stone_coin_id, sacred_stone_coin_id, 1.5f},
                {sacred_stone_coin_b_id, sacred_stone_coin_b_id, 1.5f}};

float WeightOf(const Blocker& blocker) {
  for (const auto& weight : kWeights) {
    if (In(blocker.Id(), weight.first, weight.last)) return weight.each;
  }
  return blocker.ActiveMatch() ? 2 : 1;
}

}  // namespace

HitScore::HitScore(TiledMap& map) : m_map(map) { AddNeeds(); }

// Collectors, stocks and targets add up under the same keys: a colour that a collector lacks 5 of
// and a target 10 is needed 15 times.
void HitScore::AddNeeds() {
  for (const Blocker* blocker : m_map.AllBlockers()) {
    const auto* collector = dynamic_cast<const CollectorBlocker*>(blocker);
    if (!collector) continue;
    if (collector->CollectsPieces()) {
      for (const auto& [color, count] : collector->MissingByColor()) m_needs[color] += std::max(0, count);
    } else if (IsMammothClose(blocker->Id())) {
      // Kept under the cube's id, because it is a hit on a cube that brings the mammoth nearer to
      // its end.
      m_needs[mammoth_cube_id] += std::max(0, collector->NeedCollectCount());
    }
  }
  const ObstacleCounters& stocks = Obstacles();
  for (auto [key, count] : {std::pair{mystery_cave_id, stocks.MysteriousPopGrassCount},
                            {easter_basket_id, stocks.EasterBasketPopCount},
                            {jellypot_f_id, stocks.JellyPotPopCount},
                            {cat_bag_id, stocks.CatBagBlockerTotalCollectCount},
                            {ice_machine_id, stocks.IceMachineIceCreateCount}}) {
    if (count > 0) m_needs[key] += count;
  }
  for (const config::TargetData& target : *Level().TargetDataList) {
    const int type = target.lvldata->type;
    // A target already met still gets its entry, with 0. By it OfBlocker tells a source whose need
    // is filled, worth 0, from one that nothing asks for, worth 1.
    if (IsBaseBlock(type) ||
        OneOf(type, furnace_id, squirrel_nest_id, dog_box_id, sugar_bowl_id, chicken_open_id))
      m_needs[type] += std::max(0, target.needCollect);
  }
}

// Pays the whole step as long as anything is needed: a need of 2 with a step of 3 gives 3 and
// falls to -1, and the next call gives 0. A key not seen before starts at 0 and gives nothing.
float HitScore::OfNeed(int key, int step) {
  int& need = m_needs[key];
  if (need < 1) return 0;
  need -= step;
  return float(step);
}

// The piece counts if its colour is needed, and the floor below it for as many hits as it can
// still take. A needed purple piece over a floor with 1 hit left, struck twice, gives 1 + 0.5 =
// 1.5. Grape juice is no floor to be cleared.
float HitScore::OfPiece(const Blocker& piece, int hits) {
  float score = OfNeed(piece.Id(), 1) * (piece.Id() == basepurpleid ? kPurple : kOther);
  const Blocker* floor = piece.SelfTiled ? piece.SelfTiled->BottomBlocker() : nullptr;
  if (floor && !IsGrapeJuice(floor->Id()))
    score += float(std::min(hits, floor->CurHP)) * (IsHermitCrabSand(floor->Id()) ? 1 : kOther);
  return score;
}

// Hit on several of its cells it still has its hits only once.
float HitScore::OfEntity(const Blocker& entity, int hits) {
  // Only the first call sets the hits left, the later ones find what remains. An obstacle with 3
  // hits, struck by 2 and again by 2, scores for 2 and then for 1.
  int& left = m_left.emplace(entity.Guid(), std::max(0, entity.CurHP)).first->second;
  const int taken = std::min(hits, left);
  left -= taken;
  return float(taken) * WeightOf(entity);
}

// The order decides, as an id may fit several tests: pieces first, then what is worth nothing,
// spouts, sources, groups and lights. What remains is scored by its hits.
float HitScore::OfBlocker(Blocker& blocker, int hits) {
  const int id = blocker.Id();
  if (IsBaseBlock(id) || blocker.GetBlockType() == BlockType::SpecialBlock) return OfPiece(blocker, hits);
  if (std::find(std::begin(kWorthless), std::end(kWorthless), id) != std::end(kWorthless)) return 0;
  for (const auto& spout : kSpouts) {
    // Before its last hit a spout gives nothing, so hits that don't finish it score 0.
    if (In(id, spout.first, spout.last)) return hits >= blocker.CurHP ? OfNeed(spout.key, spout.step) : 0;
  }
  for (const auto& source : kSources) {
    if (In(id, source.first, source.last)) return m_needs.contains(source.key) ? OfNeed(source.key, 1) : 1;
  }
  if (const auto group = GetGroupCost(blocker)) {
    // A member that survives scores its hits alone. One that breaks brings down its whole group,
    // whose cost is credited to the first such hit and to no later one.
    if (blocker.CurHP > hits) return float(hits);
    return m_groups.insert(group->first).second ? group->second : 0;
  }
  // A closed light needs two hits at once to score; an open one scores with the first.
  if (IsLight(id)) return id == openlight_id || hits > 1 ? 3 : 0;
  return OfEntity(blocker.Entity(), hits);
}

// What stands on the cell, or lies under it, comes closer to its end.
float HitScore::Around(const Blocker& blocker, bool spreadsJuice) const {
  // With a blocker of the two top layers, nothing around it is taken to move.
  if (!blocker.SelfTiled || blocker.Layer() == BlockLayer::Top || blocker.Layer() == BlockLayer::TopTop)
    return 0;
  float score = 0;
  const Tiled* above = blocker.SelfTiled->GetNeighborTop();
  const Blocker* falls = above ? above->CanMoveBlocker : nullptr;
  // Something that waits to fall gets one cell lower when this one is cleared, which counts only
  // while its target still needs it.
  if (falls && IsPenguin(falls->Id()) && m_map.IsTargetNeeded(falls->GetCollectTargetId())) {
    score += 0.5f;
  } else if (falls && IsMovableBatNest(falls->Id()) && m_map.IsTargetNeeded(bat_id)) {
    score += 1;
  }
  const auto* juice = dynamic_cast<const GrapeJuiceBlocker*>(blocker.SelfTiled->BottomBlocker());
  // Only a floor still without juice gains by it.
  if (spreadsJuice && juice && !juice->HasJuice() && m_map.IsTargetNeeded(grape_juice_id)) score += 0.4f;
  return score;
}

float HitScore::Of(const Tiled& tiled, int hits, bool spreadsJuice, EffectType type) {
  Blocker* first = tiled.IsValidTiled() ? tiled.MatchBlocker() : nullptr;
  if (!first) return 0;
  const auto* juice = dynamic_cast<const GrapeJuiceBlocker*>(tiled.BottomBlocker());
  float score = OfBlocker(*first, hits) + Around(*first, spreadsJuice || (juice && juice->HasJuice()));
  Blocker* floor = tiled.BottomBlocker();
  // The glove reaches the floor as well, unless the blocker on it passes the hit down itself. For
  // pieces OfPiece has already counted the floor.
  const bool alsoHitsFloor = type == EffectType::BoxingGlove && floor && floor != first &&
                             !IsGrapeJuice(floor->Id()) && !first->IsCanCrushBottomBlocker() &&
                             first->IsCanSquareSelect();
  return alsoHitsFloor ? score + OfBlocker(*floor, hits) : score;
}

}  // namespace board
