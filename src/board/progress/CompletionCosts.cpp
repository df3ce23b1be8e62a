/*
 * Turns the obstacles still standing into an amount of work. Single ones go through a table of
 * weights, those over several cells through formulas of their own, and GetGroupCost prices what
 * breaks together. A group's cost comes with a key, so that a caller who meets several of its
 * members can count it once. AddCompletionCosts splits one cell's work along the same line, into a
 * local sum and shared entries.
 */
#include "board/progress/CompletionCosts.h"

#include <algorithm>

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/ChainBlocker.h"
#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/blockers/core/water/IWaterSpreadInteractable.h"
#include "board/blockers/multi/BlindsBlocker.h"
#include "board/blockers/multi/PitchingMachineBlocker.h"
#include "board/cells/Tiled.h"

namespace board {
namespace {

using Key = DuckWaterChaseSharedCostKey;
using Type = DuckWaterChaseSharedCostType;

// The first row that fits decides. A raw stone with 2 hits left costs 1 * 2 + 1 = 3, a sugar stick
// 1 however many it has. Kinds without a row cost one for each hit.
constexpr struct {
  bool (*is)(int id);
  float eachHit, once;
} kSharedCosts[] = {
    {IsDuckSand, 0.5f, 0},
    {IsDogStatue, 2, 0},
    {IsTile, 2, 0},
    {IsRawStone, 1, 1},
    {IsLock, 2, 0},
    {IsSugarStick, 0, 1},
    {IsHermitCrabSand, 0, 1},
    {IsColorBox, 1.5f, 0},
    {IsJuice, 3, 0},
    {IsGrass, 0.5f, 0},
    {[](int id) { return In(id, 91, 96); }, 0.5f, 0},  // gummy bears
    {IsChocolate, 0.5f, 0},
    {IsBearIce, 0.5f, 0},
    {IsSnowGround, 0.5f, 0},
    {IsMagicRabbitGround, 0.5f, 0},
};

constexpr float kPurplePiece = 1, kOtherPiece = 0.5f;  // to be collected

// The hit points a kind starts with by its table row, not what is left of one on the board. An id
// without a row gives 0.
int TableHp(int id) {
  const BlockScriptableData* row = GetBlockData(id);
  return row ? std::max(0, row->data.HP) : 0;
}

// --- groups ---

// The hit points of all that belong together, the fewest first.
std::vector<int> HitPointsOf(JoinedBackgroundBlocker& one) {
  // Members without hits left stay in the list as 0 and come first, which RibbonsCost relies on.
  std::vector<int> points;
  for (const auto& ring : one.GroupByRings()) {
    for (const JoinedBackgroundBlocker* each : ring) points.push_back(std::max(0, each->CurHP));
  }
  std::sort(points.begin(), points.end());
  return points;
}

// Two or more cost one for each member, and what the two weakest need beyond their first hit:
// points of 1, 2 and 3 give 3 + 1 + 2 - 2 = 4. One alone costs its own hits.
float RibbonsCost(JoinedBackgroundBlocker& ribbon) {
  const std::vector<int> points = HitPointsOf(ribbon);
  if (points[0] < 1) return 0;  // it goes off
  return float(points.size() == 1 ? points[0] : int(points.size()) + points[0] + points[1] - 2);
}

// A lamp counts one as long as it has hits left, however many: 2, 0 and 1 cost 2.
float LampCost(JoinedBackgroundBlocker& lamp) {
  const std::vector<int> points = HitPointsOf(lamp);
  return float(std::count_if(points.begin(), points.end(), [](int hp) { return hp > 0; }));
}

// Sums what CheckSquareTarget returns for the members still alive and adds the two lowest hit
// points, less 2. A sum of 4 with points 1 and 2 gives 4 + 1 + 2 - 2 = 5. The result is held at 0,
// as one member with 1 hit and no edges would come to -1.
float WaterMirrorCost(JoinedBackgroundBlocker& mirror) {
  std::vector<int> points;
  int edges = 0;
  for (const auto& ring : mirror.GroupByRings()) {
    for (const JoinedBackgroundBlocker* each : ring) {
      if (each->CurHP < 1) continue;
      points.push_back(each->CurHP);
      edges += each->CheckSquareTarget();
    }
  }
  if (points.empty()) return 0;
  std::sort(points.begin(), points.end());
  return float(std::max(0, edges + points[0] + (points.size() > 1 ? points[1] : 0) - 2));
}

float IvyCost(Tiled& tiled) {
  const auto ivyOn = [](const Tiled& cell) {
    const Blocker* middle = cell.MiddleBlocker();
    return middle && IsIvy(middle->Id()) ? middle : nullptr;
  };
  // Going back to the start of the path first makes the cost the same from whichever cell it is
  // asked.
  Tiled& first = *FollowPath(tiled, [](const auto& cell) { return PreviousOf(cell.ivyPathData); }).back();
  if (!ivyOn(first) || ivyOn(first)->CurHP < 1) return 0;
  int length = 0;
  for (const Tiled* cell : FollowPath(first, [](const auto& c) { return NextOf(c.ivyPathData); })) {
    // The first cell without ivy ends the count, even if the path goes on behind it.
    if (!ivyOn(*cell)) break;
    ++length;
  }
  // Two for each cell after the first, and the first one's own hits: three cells with 1 hit at the
  // start cost 2 * 2 + 1 = 5.
  return float(2 * (length - 1) + ivyOn(first)->CurHP);
}

}  // namespace

// The blocker must stand on a cell, since the group's id is read from that cell's level data. The
// type in the key keeps equal ids of different kinds apart. No result means it has to be priced by
// itself, while a cost of 0 means a group with nothing left to do.
std::optional<std::pair<Key, float>> GetGroupCost(Blocker& blocker) {
  const config::LevelTiledData& cell = blocker.SelfTiled->TiledTableData();
  auto* joined = dynamic_cast<JoinedBackgroundBlocker*>(&blocker);
  const int id = blocker.Id();
  if (joined && IsRibbons(id) && cell.ribbonsData)
    return {{{Type::Ribbons, cell.ribbonsData->id}, RibbonsCost(*joined)}};
  if (IsIvy(id) && cell.ivyPathData)
    return {{{Type::Ivy, cell.ivyPathData->groupId}, IvyCost(*blocker.SelfTiled)}};
  if (joined && IsLamp(id) && cell.lampPathData)
    return {{{Type::Lamp, cell.lampPathData->groupId}, LampCost(*joined)}};
  if (joined && IsWaterMirror(id) && cell.waterMirrorData)
    return {{{Type::WaterMirror, cell.waterMirrorData->id}, WaterMirrorCost(*joined)}};
  return {};
}

// --- over several cells ---

namespace {

// Four purple pieces and six others cost 4 + 3 = 7. A colour collected beyond its count takes
// nothing off the rest.
float CostOfPieces(const CollectorBlocker& collector) {
  float cost = 0;
  for (const auto& [color, count] : collector.MissingByColor())
    cost += float(std::max(0, count)) * (color == BlockerID::basepurpleid ? kPurplePiece : kOtherPiece);
  return cost;
}

// The stone's own hits play no part: only coins found on top of the cells it covers count. A coin
// with 2 hits left costs 4 on the largest stones, 3 on the others.
float CostOfCoins(const MultiTiledBlocker& stone) {
  const float each = In(stone.Id(), 344, 345) ? 2 : 1.5f;  // the largest ones
  float cost = 0;
  for (const MultiTiledComBlocker* part : stone.SelfComList()) {
    const Blocker* coin = part->SelfTiled ? part->SelfTiled->TopBlocker() : nullptr;
    if (coin && IsSacredStoneCoin(coin->Id())) cost += each * float(std::max(0, coin->CurHP));
  }
  return cost;
}

float CostOfEachCell(const ChainBlocker& chain) {
  return chain.ClassType() == BlockerClassType::RomanColumn ? 2 : IsGemPillar(chain.Id()) ? 1.5f : 1;
}

// It gets shorter from its far end: up to this cell, and no further.
float CostUpTo(const Tiled& tiled, const ChainBlocker& chain) {
  const auto& parts = chain.SelfComList();
  // The parts from this cell to the end of the list have to go, but no more than are still in use.
  // The third of five parts has 3 to the end; with 2 in use it pays for 2. A cell the chain
  // doesn't cover pays nothing.
  const auto at =
      std::find_if(parts.begin(), parts.end(), [&](const auto* part) { return part->SelfTiled == &tiled; });
  return CostOfEachCell(chain) *
         float(std::min(std::max(0, chain.TotalUsefulCompTime()), int(parts.end() - at)));
}

// Hits above the table's hit points of the loaded kind count double. If those are 4, then 3 left
// cost 3, and 6 left cost 12 - 4 = 8; at exactly 4 both branches give 4.
float MortarCost(int hp, int loadedId) {
  const int loaded = TableHp(loadedId);
  return float(hp < loaded ? hp : 2 * hp - loaded);
}

// Tests by class come before those by id. A collector that takes no pieces and is no mammoth goes
// on to the tests below it, and what none of them knows ends at the plain weight.
float WholeCost(const MultiTiledBlocker& whole, bool isLevelStart) {
  const int id = whole.Id(), hp = std::max(0, whole.CurHP);
  if (whole.IsGone()) return 0;
  if (const auto* chain = dynamic_cast<const ChainBlocker*>(&whole))
    return CostOfEachCell(*chain) * float(std::max(0, chain->TotalUsefulCompTime()));
  if (const auto* machine = dynamic_cast<const PitchingMachineBlocker*>(&whole))
    return float(machine->BallCount() + (machine->IsClosed() ? 2 : 0));
  if (const auto* collector = dynamic_cast<const CollectorBlocker*>(&whole)) {
    if (collector->CollectsPieces()) return CostOfPieces(*collector);
    if (IsMammoth(id)) return float(hp + std::max(0, collector->NeedCollectCount()));
  }
  if (IsSacredStone(id)) return CostOfCoins(whole);
  if (IsSafe(id)) return float(2 * hp);
  // The second stage is still to come, so its full hit points are added at the double weight that
  // the next line gives it.
  if (id == BlockerID::nut_cracker_a_id) return float(hp + 2 * TableHp(BlockerID::nut_cracker_b_id));
  if (id == BlockerID::nut_cracker_b_id) return float(2 * hp);
  if (whole.ClassType() == BlockerClassType::Mortar) return MortarCost(hp, BlockerID::mortar_d_id);
  if (whole.ClassType() == BlockerClassType::GrapeCascade)
    return MortarCost(hp, BlockerID::grape_cascade_b_id);
  if (whole.ClassType() == BlockerClassType::CowMachine) return float(3 * hp);
  return GetCompletionWeight(id, hp, isLevelStart);
}

// As far as it keeps the water from this cell.
float CostFor(const Tiled& tiled, const MultiTiledBlocker& whole, bool isLevelStart) {
  // Only chains and blinds cost a different amount from cell to cell; the others are to be cleared
  // whole, whichever cell asks.
  if (whole.IsGone()) return 0;
  if (const auto* chain = dynamic_cast<const ChainBlocker*>(&whole)) return CostUpTo(tiled, *chain);
  if (const auto* blinds = dynamic_cast<const BlindsBlocker*>(&whole))
    return float(blinds->HitsUntilFree(tiled));
  return WholeCost(whole, isLevelStart);
}

}  // namespace

float GetCompletionWeight(int blockId, int remainingHp, bool isLevelStart) {
  // Comes before the table, so that the fixed part of a row isn't charged for something already
  // cleared.
  if (remainingHp < 1) return 0;
  // Later in the level the same sand costs 1, by its row in the table.
  if (isLevelStart && IsHermitCrabSand(blockId)) return 2;  // there is a crab in it
  for (const auto& weight : kSharedCosts) {
    if (weight.is(blockId)) return weight.eachHit * float(remainingHp) + weight.once;
  }
  return float(remainingHp);
}

// Priced as in a running level: what only the start of a level adds is left out.
float GetEntityCost(const Blocker& whole) {
  const auto* large = dynamic_cast<const MultiTiledBlocker*>(&whole);
  return large ? WholeCost(*large, false) : GetCompletionWeight(whole.Id(), whole.CurHP, false);
}

// In the middle layer it depends on the class: what implements IWaterSpreadInteractable lets the
// water pass. Layers not named here don't stop it.
bool IsWaterBlockingBlocker(const Blocker& blocker) {
  if (blocker.IsDestroy() || IsDuckWater(blocker.Id())) return false;
  switch (blocker.Layer()) {
    case BlockLayer::Bottom:
    case BlockLayer::Top:
    case BlockLayer::TopTop:
      return true;
    case BlockLayer::Middle:
      return !dynamic_cast<const IWaterSpreadInteractable*>(&blocker);
    default:
      return false;
  }
}

// Adds to what the cell already holds, so the caller has to start with an empty one.
void AddCompletionCosts(const Tiled& tiled, bool isLevelStart, DuckWaterChaseCell& cell) {
  const Blocker* middle = tiled.MiddleBlocker();
  for (Blocker* blocker : tiled.BlockerList) {
    const int id = blocker->Id();
    if (!IsWaterBlockingBlocker(*blocker) || IsMammothCube(id)) continue;
    if (const auto group = GetGroupCost(*blocker)) {
      // A finished group is left out, yet it mustn't go on to the branches below, where its member
      // would be priced alone.
      if (group->second > 0) cell.SharedCompletionCosts.insert(*group);
    } else if (IsSacredStoneCoin(id) && middle && IsSacredStone(middle->Id())) {
      continue;  // the stone counts its coins
    } else if (const auto* whole = dynamic_cast<const MultiTiledBlocker*>(&blocker->Entity())) {
      const float cost = CostFor(tiled, *whole, isLevelStart);
      // The guid is the same from each cell the obstacle covers, so the entries of several cells
      // can be recognised as one.
      if (cost > 0) cell.SharedCompletionCosts.insert({{Type::MultiTiledEntity, whole->Guid()}, cost});
    } else {
      cell.LocalCompletionCost += GetCompletionWeight(id, blocker->CurHP, isLevelStart);
    }
  }
  const Blocker* piece = tiled.CanMoveBlocker;
  const Blocker* sand = tiled.BottomBlocker();
  // A movable piece on duck sand has to be cleared besides the sand, so its weight comes on top.
  // Base pieces and mammoth cubes add nothing here.
  if (piece && !IsMammothCube(piece->Id()) && !IsBaseBlock(piece->Id()) && sand && IsDuckSand(sand->Id()) &&
      !sand->IsDestroy()) {
    cell.LocalCompletionCost += GetCompletionWeight(piece->Id(), piece->CurHP, isLevelStart);
  }
}

}  // namespace board
