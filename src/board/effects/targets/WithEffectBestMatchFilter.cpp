/*
 * Finds where a line or a bomb does most for the targets, and keeps the lists of cells that pieces
 * in flight have claimed. Both filters gather cells, turn each row, column or block into a Shape
 * through Value, and let KeepBest drop all but the equals at the top. The compose searches end in
 * Reserve, which outside a simulation adds the piece's reach to the level's lists. Later compose
 * searches read those lists, so each reservation has to be undone by
 * RemoveSuperSquareForbidSelect. The launch searches only return a cell and reserve nothing.
 */
#include "board/effects/targets/WithEffectBestMatchFilter.h"

#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/single/MintSugarBagBlocker.h"
#include "board/cells/Contains.h"
#include "board/effects/specials/EffectAreaBase.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

// Who brings it: snow lies where a snow penguin has flown.
bool Brings(const Blocker* piece, int target) {
  if (!piece) return false;
  if (target == BlockerID::bat_id) return IsMovableBatNest(piece->Id());
  return IsPenguin(piece->Id()) && piece->GetCollectTargetId() == target;
}

// A penguin or a bat nest further up comes down when what is below it goes.
bool LeadsToOneOf(const Tiled& tiled, int target) {
  const int longest = Level().Map().TiledCount();
  const Tiled* above = &tiled;
  // The count of cells caps the climb, so it ends even if the cells lead round in a ring.
  for (int i = 0; above && i < longest; ++i, above = above->GetPrevTiled()) {
    if (Brings(above->CanMoveBlocker, target)) return i > 0;
    const Blocker* first = above->MatchBlocker();
    if (!first) continue;
    const Blocker::Selectable open = first->IsCanSelectTiled();
    // One blocker on the way that can't be selected and destroyed ends the climb, and whatever is
    // above it counts for nothing.
    if (!open.canSelect || !open.isDestroyable) return false;
  }
  return false;
}

// A penguin's house, a dragon's egg or a cover over one of them is worth more than the way that they go.
float ValueOfPenguin(const Tiled& tiled, int target) {
  const Blocker* piece = tiled.CanMoveBlocker;
  const bool isHome =
      HoldsTarget(tiled.MatchBlocker()->Id(), target) || (piece && HoldsTarget(piece->Id(), target));
  if (isHome || (tiled.TopBlocker() && Brings(piece, target))) return 1;
  return LeadsToOneOf(tiled, target) ? 0.5f : 0;
}

bool CountsByPart(const Blocker& part) {
  const int id = part.Id();
  return part.IsMultiTiledCom() ? HasTrait(id, KindTrait::HitByPart) : !IsIvy(id) && !IsMintSugarBag(id);
}

// What counts once, however many of its cells are hit.
int WholeOf(Blocker& first) {
  if (IsMintSugarBag(first.Id())) return static_cast<MintSugarBagBlocker&>(first).Head().Guid();
  const auto& ivy = first.SelfTiled->TiledTableData().ivyPathData;
  // Ivy groups become negative keys, group 0 to -1 and group 3 to -4, which keeps them apart from
  // non-negative guids.
  return IsIvy(first.Id()) && ivy ? -1 - ivy->groupId : first.Entity().Guid();
}

bool CanBeReached(const Tiled& tiled) {
  const Blocker* cover = tiled.TopTopBlocker();
  return tiled.IsValidTiled() && !(cover && !cover->IsCanDestroyToptopBlocker()) &&
         !Contains(Level().BoxGlovesPathTiledList, &tiled);
}

}  // namespace

// --- shapes ---

float WithEffectBestMatchFilter::ValueOfTarget(const Tiled& tiled, int target) const {
  const Blocker* first = tiled.MatchBlocker();
  if (IsPenguin(target) || (IsSnowGround(target) && !tiled.ContainTarget(target)))
    return ValueOfPenguin(tiled, target);
  if (target == BlockerID::bat_id && !IsBat(first->Id())) return LeadsToOneOf(tiled, target) ? 0.5f : 0;
  if (target == BlockerID::grape_juice_id && !HoldsTarget(first->Id(), target)) return 0;  // LooksAtJuice
  if (!tiled.ContainTarget(target) || first->IsCatcher() || IsDuck(first->Id())) return 0;
  if (IsLight(first->Id())) return first->CurHP == 1 ? 1.5f : 1;
  return IsLamp(first->Id()) && first->CurHP < 1 ? 0 : 1;
}

float WithEffectBestMatchFilter::GetTiledTargetValue(const Tiled& tiled, std::vector<int>& counted) const {
  Blocker* first = tiled.MatchBlocker();
  if (!first || HasTrait(first->Id(), KindTrait::WorthNoBlast)) return 0;
  float value = IsJackBlocker(first->Id()) ? 1 : 0;
  for (int target : m_TargetList) {
    // The first target that gives a value settles it; a cell that serves two targets isn't counted
    // double.
    if (value <= 0) value = ValueOfTarget(tiled, target);
  }
  const bool isForPot = IsJellyPot(first->Id()) || first->Id() == BlockerID::basepurpleid;
  if (value <= 0 && isForPot && Obstacles().JellyPotPopCount > 0) value = 1;
  if (value <= 0 || CountsByPart(*first)) return value;
  const int whole = WholeOf(*first);
  // Later cells of the same whole give 0, so an obstacle worth 1 that fills four cells adds 1, not
  // 4.
  if (Contains(counted, whole)) return 0;
  counted.push_back(whole);
  return value;
}

// Dry floors are worth something only where juice comes along, or lies on the way.
bool WithEffectBestMatchFilter::LooksAtJuice(const Tiled& tiled, Shape& shape) const {
  const Blocker* floor = tiled.BottomBlocker();
  if (!floor || !IsGrapeJuice(floor->Id()) || !tiled.IsCanCrushBottomBlocker() ||
      !Contains(m_TargetList, int(BlockerID::grape_juice_id))) {
    return false;
  }
  const bool isDry = !JuiceFlow::IsOn(tiled);
  shape.dryFloors += isDry;
  // Set by a dry floor when juice is carried and by a wet one when it isn't; without either, dry
  // floors bring no bonus.
  shape.holdsJuice |= isDry == m_isExpandGrapeJuice;
  return !isDry && !m_isExpandGrapeJuice;
}

WithEffectBestMatchFilter::Shape WithEffectBestMatchFilter::Value(Tiled& key,
                                                                  const std::vector<Tiled*>& tileds) const {
  Shape shape{&key};
  constexpr int kStartsFromJuice = 10000;  // before all else
  // Shared by all cells of this shape and new for the next, so a whole obstacle can count in
  // several shapes but once in each.
  std::vector<int> counted;
  for (Tiled* tiled : tileds) {
    if (!CanBeReached(*tiled)) continue;
    const Blocker* piece = tiled->CanMoveBlocker;
    shape.holdsLollipop |= piece && IsSameColor(piece->Id());
    const float value = GetTiledTargetValue(*tiled, counted);
    shape.value += value;
    // LooksAtJuice also updates the shape, so it has to run for worthless cells too.
    const int priority = LooksAtJuice(*tiled, shape) ? GetSortPriority(*tiled) + kStartsFromJuice
                         : value > 0                 ? GetSortPriority(*tiled)
                                                     : 0;
    // A higher priority empties the list before equals gather: 3, 5, 5 ends with the two cells of
    // 5. Selected cells raise the priority without being listed, so the list can end up empty.
    if (priority > shape.priority) shape.mostUrgent.clear();
    shape.priority = std::max(shape.priority, priority);
    if (priority == shape.priority && !Level().IsSelected(*tiled)) shape.mostUrgent.push_back(tiled);
  }
  return shape;
}

std::vector<WithEffectBestMatchFilter::Shape> WithEffectBestMatchFilter::KeepBest(std::vector<Shape> shapes) {
  // Value is compared first: 3 with priority 5 beats 2 with priority 900.
  auto rank = [](const Shape& s) { return std::pair(s.value, s.priority); };
  auto best = std::max_element(shapes.begin(), shapes.end(),
                               [&](const Shape& a, const Shape& b) { return rank(a) < rank(b); });
  if (best == shapes.end() || best->value <= 0) return {};
  // The best rank is copied first because erase_if moves the shapes that best points into.
  // Comparing the floats for equality works since they are sums of halves.
  std::erase_if(shapes, [&, most = rank(*best)](const Shape& s) { return rank(s) != most; });
  const bool hasOther =
      std::any_of(shapes.begin(), shapes.end(), [](const Shape& s) { return !s.holdsLollipop; });
  if (hasOther) std::erase_if(shapes, [](const Shape& s) { return s.holdsLollipop; });
  return shapes;
}

SquareTarget WithEffectBestMatchFilter::Reserve(Tiled& tiled, int composeBlk) const {
  SquareTarget target = SquareTarget::Reserve(tiled, tiled.MatchBlocker());
  // A simulated choice still marks the cell, but reachOf stays 0 and Release then leaves the
  // reserved lists alone.
  if (m_simulate) return target;
  AddSuperSquareForbidSelect(tiled, composeBlk);
  target.reachOf = composeBlk;
  target.reachFrom = &tiled;
  return target;
}

// --- lines ---

std::vector<WithEffectBestMatchFilter::Shape> LineBestMatchFilter::ValueLines(bool avoidsReserved) const {
  TiledMap& map = Level().Map();
  std::vector<Shape> lines;
  const bool isRow = IsHLineBlocker(m_composeBlk);
  for (int i = 0; i < (isRow ? map.MaxRow() : TiledMap::MAX_COL); ++i) {
    Tiled* key = isRow ? map.GetTiled(i, 0) : map.GetTiled(0, i);
    std::vector<Tiled*> tileds = TiledsReachedBy(*key, m_composeBlk);
    std::erase_if(tileds, [&](const Tiled* tiled) {
      const Blocker* first = tiled->MatchBlocker();
      return !first || !first->IsCanSquareSelect() || Contains(Level().ForbidSquareTiledList, tiled) ||
             (avoidsReserved && Contains(Level().SuperSquareForbidLineSelectTiledList, tiled));
    });
    lines.push_back(Value(*key, tileds));
    // Waits for Value, since the number of dry floors is known only after the whole line: value 2
    // with 3 dry floors becomes 5.
    if (lines.back().holdsJuice) lines.back().value += float(lines.back().dryFloors);
  }
  return KeepBest(std::move(lines));
}

SquareTarget LineBestMatchFilter::GetBestTiledByCompose() {
  std::erase(m_TargetList, int(BlockerID::duck_id));  // single cells open the way to them, not whole lines
  std::vector<Shape> best = ValueLines(true);
  // With so many planes some must share a line.
  if (best.empty() && Level().SuperCardBuff.SuperPropeller) best = ValueLines(false);
  if (best.empty()) return {};
  const Shape& line = best[PickCandidateIndex(best.size())];
  // Can happen when the most urgent cells are all selected already.
  if (line.mostUrgent.empty()) return {};
  Tiled* tiled = line.mostUrgent[PickCandidateIndex(line.mostUrgent.size())];
  return Reserve(*tiled, m_composeBlk);
}

Tiled* LineBestMatchFilter::GetBestLaunchPosForBoost(const std::vector<Tiled*>& tileds) const {
  std::vector<Shape> lines;
  // The launch cell itself is the key, and the line skips the filters of ValueLines; the first of
  // equals wins.
  for (Tiled* tiled : tileds) lines.push_back(Value(*tiled, TiledsReachedBy(*tiled, m_composeBlk)));
  const std::vector<Shape> best = KeepBest(std::move(lines));
  return best.empty() ? nullptr : best.front().key;
}

// --- areas ---

std::vector<Tiled*> AreaBestMatchFilter::CollectCentres(bool avoidsGloves, bool avoidsReserved) const {
  const LevelContext& level = Level();
  std::vector<Tiled*> centres;
  for (const auto& tiled : level.Map().TiledArray()) {
    const Blocker* cover = tiled->TopTopBlocker();
    const Blocker* first = tiled->MatchBlocker();
    if (!tiled->IsValidTiled() || level.IsSelected(*tiled) || (cover && !cover->IsCanDestroyToptopBlocker()))
      continue;
    if (Contains(level.ForbidSquareTiledList, tiled.get()) &&
        !(first && HasTrait(first->Id(), KindTrait::WorthAnyNumber)))
      continue;
    if (avoidsGloves && Contains(level.BoxGlovesPathTiledList, tiled.get())) continue;
    if (avoidsReserved && Contains(level.SuperSquareForbidAreaSelectTiledList, tiled.get())) continue;
    // A jack may start on a cell with nothing to match; the other types need a selectable blocker
    // there.
    if (m_type != AreaBestMatchCheckType::Jack && (!first || !first->IsCanSquareSelect())) continue;
    if (first && (first->IsCatcher() || (IsLamp(first->Id()) && first->CurHP < 1) || first->IsTabDestroy))
      continue;
    centres.push_back(tiled.get());
  }
  return centres;
}

Tiled* AreaBestMatchFilter::ChooseAmong(const std::vector<Tiled*>& centres, bool avoidsReserved) const {
  TiledMap& map = Level().Map();
  std::vector<Shape> blocks;
  for (Tiled* centre : centres) {
    std::vector<Tiled*> tileds;
    if (m_type == AreaBestMatchCheckType::Normal) {
      tileds = TiledsAround(*centre, 2);
    } else {
      // The jack grows from its key towards higher rows and columns: from row 4 it takes 4 and 5,
      // where the mortar takes 3 to 5.
      const int first = m_type == AreaBestMatchCheckType::Jack ? 0 : -1;
      for (int row = first; row <= 1; ++row) {
        for (int col = first; col <= 1; ++col) {
          Tiled* tiled = map.GetTiled(centre->Row() + row, centre->Col() + col);
          // Just cells that are candidates themselves count here, unlike in the Normal branch.
          if (tiled && Contains(centres, tiled)) tileds.push_back(tiled);
        }
      }
    }
    if (avoidsReserved) {
      std::erase_if(tileds, [](const Tiled* tiled) {
        return Contains(Level().SuperSquareForbidAreaSelectTiledList, tiled);
      });
    }
    Shape& block = blocks.emplace_back(Value(*centre, tileds));
    // Dry floors count when the piece carries juice or its own centre is wet and can be crushed;
    // juice elsewhere in the area isn't enough.
    const bool pours =
        m_isExpandGrapeJuice || (JuiceFlow::IsOn(*centre) && centre->IsCanCrushBottomBlocker());
    if (block.holdsJuice && pours) block.value += float(block.dryFloors);
  }
  std::vector<Shape> best = KeepBest(std::move(blocks));
  if (best.empty()) return nullptr;
  auto holdsObstacle = [](const Shape& s) {
    return s.key->MatchBlocker() && !s.key->MatchBlocker()->IsBaseBlocker();
  };
  if (std::any_of(best.begin(), best.end(), holdsObstacle)) std::erase_if(best, std::not_fn(holdsObstacle));
  return best[PickCandidateIndex(best.size())].key;
}

SquareTarget AreaBestMatchFilter::GetBestTiledByCompose() {
  std::erase(m_TargetList, int(BlockerID::duck_id));
  // The fallbacks each drop one rule and keep the other: first reserved cells may be shared, then
  // the centre may lie on the glove path. CanBeReached still gives path cells no value, so such a
  // centre wins by its neighbours.
  Tiled* tiled = ChooseAmong(CollectCentres(true, true), true);
  if (!tiled && Level().SuperCardBuff.SuperPropeller) tiled = ChooseAmong(CollectCentres(true, false), false);
  if (!tiled && !Level().BoxGlovesPathTiledList.empty())
    tiled = ChooseAmong(CollectCentres(false, true), true);
  if (!tiled) return {};
  return Reserve(*tiled, BlockerID::package);
}

Tiled* AreaBestMatchFilter::GetBestLaunchPosForBoost(const std::vector<Tiled*>& tileds) const {
  return ChooseAmong(tileds, false);
}

Tiled* AreaBestMatchFilter::GetFilteredBestMatch(const Tiled& origin, int rows, int cols) const {
  std::vector<Tiled*> centres = CollectCentres(true, false);
  // Own cells run from origin over rows and cols: at (3, 4) with 2 by 2, rows 3 to 4 and columns 4
  // to 5.
  auto isOwn = [&](const Tiled* tiled) {
    const int row = tiled->Row() - origin.Row(), col = tiled->Col() - origin.Col();
    return row >= 0 && row < rows && col >= 0 && col < cols;
  };
  const bool hasOnlyOwn = std::all_of(centres.begin(), centres.end(), isOwn);
  // Other types may be left with no centre at all, and then get null.
  if (m_type != AreaBestMatchCheckType::Jack || !hasOnlyOwn) std::erase_if(centres, isOwn);
  return ChooseAmong(centres, false);
}

// --- what squares on their way have taken ---

std::vector<Tiled*> TiledsReachedBy(const Tiled& from, int composeBlk) {
  if (IsAreaBlocker(composeBlk)) return TiledsAround(from, 2);
  TiledMap& map = Level().Map();
  std::vector<Tiled*> tileds;
  const bool isRow = IsHLineBlocker(composeBlk);
  for (int i = 0; i < (isRow ? TiledMap::MAX_COL : map.MaxRow()); ++i) {
    tileds.push_back(isRow ? map.GetTiled(from.Row(), i) : map.GetTiled(i, from.Col()));
  }
  return tileds;
}

namespace {
std::vector<Tiled*>& ReservedFor(int composeBlk) {
  // Lines and areas keep separate lists, so a bomb's reservation doesn't stop a line from crossing
  // it.
  return IsAreaBlocker(composeBlk) ? Level().SuperSquareForbidAreaSelectTiledList
                                   : Level().SuperSquareForbidLineSelectTiledList;
}
}  // namespace

void AddSuperSquareForbidSelect(const Tiled& from, int composeBlk) {
  // Overlaps are stored twice: with row 2 and column 5 reserved, their shared cell has two
  // entries.
  for (Tiled* tiled : TiledsReachedBy(from, composeBlk)) ReservedFor(composeBlk).push_back(tiled);
}

void RemoveSuperSquareForbidSelect(const Tiled& from, int composeBlk) {
  std::vector<Tiled*>& reserved = ReservedFor(composeBlk);
  for (const Tiled* tiled : TiledsReachedBy(from, composeBlk)) {
    // Takes out one entry per cell, so a cell that two pieces reserved stays reserved until the
    // second release. This needs the same cell and id that were added.
    if (auto at = std::find(reserved.begin(), reserved.end(), tiled); at != reserved.end())
      reserved.erase(at);
  }
}

}  // namespace board
