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

constexpr float kPurple = 1, kOther = 0.5f;  // pieces, and what lies under them

// They give something, once the last of their hits has come: as much as the level needs.
constexpr struct {
  int first, last, key, step;
} kSpouts[] = {{70, 75, 352, 3},   {352, 352, 352, 3}, {249, 249, 249, 3},
               {252, 252, 252, 3}, {297, 297, 297, 3}, {367, 367, 367, 4}};

// They give one with each hit.
constexpr struct {
  int first, last, key;
} kSources[] = {{176, 176, 176}, {225, 225, 225}, {269, 269, 269}, {331, 331, 331}, {397, 398, 398}};

// A hit on them brings nothing by itself.
constexpr int kWorthless[] = {6, 177, 199, 255, 301, 329, 349, 368, 399};

constexpr struct {
  int first, last;
  float each;  // hit
} kWeights[] = {{5, 5, 0.5f},     {15, 16, 0.5f},   {91, 96, 0.5f},   {185, 185, 0.5f}, {221, 222, 0.5f},
                {400, 401, 0.5f}, {403, 404, 0.5f}, {192, 192, 1.5f}, {275, 289, 1.5f}, {187, 187, 3},
                {308, 308, 3},    {324, 328, 1.5f}, {182, 184, 1},    {256, 264, 1},    {266, 266, 1},
                {267, 267, 2},    {339, 339, 1.5f}, {346, 346, 1.5f}};

float WeightOf(const Blocker& blocker) {
  for (const auto& weight : kWeights) {
    if (In(blocker.Id(), weight.first, weight.last)) return weight.each;
  }
  return blocker.ActiveMatch() ? 2 : 1;
}

}  // namespace

HitScore::HitScore(TiledMap& map) : m_map(map) { AddNeeds(); }

void HitScore::AddNeeds() {
  for (const Blocker* blocker : m_map.AllBlockers()) {
    const auto* collector = dynamic_cast<const CollectorBlocker*>(blocker);
    if (!collector) continue;
    if (collector->CollectsPieces()) {
      for (const auto& [color, count] : collector->MissingByColor()) m_needs[color] += std::max(0, count);
    } else if (IsMammothClose(blocker->Id())) {
      m_needs[BlockerID::mammoth_cube_id] += std::max(0, collector->NeedCollectCount());
    }
  }
  const ObstacleCounters& stocks = Obstacles();
  for (auto [key, count] : {std::pair{252, stocks.MysteriousPopGrassCount},
                            {249, stocks.EasterBasketPopCount},
                            {297, stocks.JellyPotPopCount},
                            {367, stocks.CatBagBlockerTotalCollectCount},
                            {352, stocks.IceMachineIceCreateCount}}) {
    if (count > 0) m_needs[key] += count;
  }
  for (const config::TargetData& target : *Level().TargetDataList) {
    const int type = target.lvldata->type;
    if (IsBaseBlock(type) || OneOf(type, 225, 269, 270, 176, 398))
      m_needs[type] += std::max(0, target.needCollect);
  }
}

float HitScore::OfNeed(int key, int step) {
  int& need = m_needs[key];
  if (need < 1) return 0;
  need -= step;
  return float(step);
}

float HitScore::OfPiece(const Blocker& piece, int hits) {
  float score = OfNeed(piece.Id(), 1) * (piece.Id() == BlockerID::basepurpleid ? kPurple : kOther);
  const Blocker* floor = piece.SelfTiled ? piece.SelfTiled->BottomBlocker() : nullptr;
  if (floor && !IsGrapeJuice(floor->Id()))
    score += float(std::min(hits, floor->CurHP)) * (IsHermitCrabSand(floor->Id()) ? 1 : kOther);
  return score;
}

// Hit on several of its cells it still has its hits only once.
float HitScore::OfEntity(const Blocker& entity, int hits) {
  int& left = m_left.emplace(entity.Guid(), std::max(0, entity.CurHP)).first->second;
  const int taken = std::min(hits, left);
  left -= taken;
  return float(taken) * WeightOf(entity);
}

float HitScore::OfBlocker(Blocker& blocker, int hits) {
  const int id = blocker.Id();
  if (IsBaseBlock(id) || blocker.GetBlockType() == BlockType::SpecialBlock) return OfPiece(blocker, hits);
  if (std::find(std::begin(kWorthless), std::end(kWorthless), id) != std::end(kWorthless)) return 0;
  for (const auto& spout : kSpouts) {
    if (In(id, spout.first, spout.last)) return hits >= blocker.CurHP ? OfNeed(spout.key, spout.step) : 0;
  }
  for (const auto& source : kSources) {
    if (In(id, source.first, source.last)) return m_needs.contains(source.key) ? OfNeed(source.key, 1) : 1;
  }
  if (const auto group = GetGroupCost(blocker)) {
    if (blocker.CurHP > hits) return float(hits);
    return m_groups.insert(group->first).second ? group->second : 0;
  }
  if (IsLight(id)) return id == BlockerID::openlight_id || hits > 1 ? 3 : 0;
  return OfEntity(blocker.Entity(), hits);
}

// What stands on the cell, or lies under it, comes closer to its end.
float HitScore::Around(const Blocker& blocker, bool spreadsJuice) const {
  if (!blocker.SelfTiled || blocker.Layer() == BlockLayer::Top || blocker.Layer() == BlockLayer::TopTop)
    return 0;
  float score = 0;
  const Tiled* above = blocker.SelfTiled->GetNeighborTop();
  const Blocker* falls = above ? above->CanMoveBlocker : nullptr;
  if (falls && IsPenguin(falls->Id()) && m_map.IsTargetNeeded(falls->GetCollectTargetId())) {
    score += 0.5f;
  } else if (falls && IsMovableBatNest(falls->Id()) && m_map.IsTargetNeeded(BlockerID::bat_id)) {
    score += 1;
  }
  const auto* juice = dynamic_cast<const GrapeJuiceBlocker*>(blocker.SelfTiled->BottomBlocker());
  if (spreadsJuice && juice && !juice->HasJuice() && m_map.IsTargetNeeded(BlockerID::grape_juice_id))
    score += 0.4f;
  return score;
}

float HitScore::Of(const Tiled& tiled, int hits, bool spreadsJuice, EffectType type) {
  Blocker* first = tiled.IsValidTiled() ? tiled.MatchBlocker() : nullptr;
  if (!first) return 0;
  const auto* juice = dynamic_cast<const GrapeJuiceBlocker*>(tiled.BottomBlocker());
  float score = OfBlocker(*first, hits) + Around(*first, spreadsJuice || (juice && juice->HasJuice()));
  Blocker* floor = tiled.BottomBlocker();
  const bool alsoHitsFloor = type == EffectType::BoxingGlove && floor && floor != first &&
                             !IsGrapeJuice(floor->Id()) && !first->IsCanCrushBottomBlocker() &&
                             first->IsCanSquareSelect();
  return alsoHitsFloor ? score + OfBlocker(*floor, hits) : score;
}

}  // namespace board
