/*
 * Scores the cells of the board and picks one at a time, because each reservation changes what the
 * next pick may choose. GetBestTileds serves the cells that the level names and fills up through
 * Pick; the request for a jellyfish uses Pick alone and keeps its own list of excluded cells. Pick
 * lets Score filter and value the cells, scores again by the second check when nothing is worth
 * much, and leaves ties to GetMostScoreTiled. The level's data on a swarm is shared: the first
 * scoring sets how many may fly to a kind, and later picks use that up.
 */
#include "board/effects/targets/PointBestMatchFilter.h"

#include <algorithm>
#include <optional>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/water/DuckWaterChaseBoardContext.h"
#include "board/blockers/single/IvyBlocker.h"
#include "board/blockers/single/MintSugarBagBlocker.h"
#include "board/cells/Contains.h"
#include "board/effects/targets/PointBonus.h"
#include "board/effects/targets/TiledScore.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelRecords.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

constexpr int kWorthIt = 10;  // what scores more is a target of the level, or an obstacle
// Compared in opposite ways: below 3 hits an obstacle takes no share, while a kind that shares
// only when many needs at least 10 cells.
constexpr int MAX_LIMIT_CHASE_BLOCKER_HP = 3, MAX_LIMIT_CHASE_BLOCKER_COUNT = 9;
constexpr int kShortRoll = 3;  // of mints: it is soon gone, whatever flies there

// Of all that counts for a target here the highest; else what is hit first.
Blocker* FindTargetBlocker(const Tiled& tiled, Blocker* first) {
  Blocker* highest = nullptr;
  for (int target : Level().Map().GetAllContainTarget(tiled)) {
    const int id = tiled.TryGetTargetID(target);
    // If what is hit first is itself wanted, that settles it, even when an earlier target has
    // already found something higher.
    if (first && first->Id() == id) return first;
    std::vector<Blocker*> all = tiled.BlockerList;
    if (tiled.CanMoveBlocker) all.push_back(tiled.CanMoveBlocker);
    for (Blocker* blocker : all) {
      auto rank = [](const Blocker& b) {
        // The two lowest layers rank alike, and only a strictly higher rank replaces, so between
        // them the one listed first stays.
        return b.Layer() == BlockLayer::BelowBottom ? BlockLayer::Bottom : b.Layer();
      };
      if (blocker->Id() == id && (!highest || rank(*blocker) > rank(*highest))) highest = blocker;
    }
  }
  return highest ? highest : first;
}

// An obstacle over several cells for which as many planes are on their way as it can take hits.
bool HasEnoughSquares(Blocker& blocker) {
  // Planes and hits are counted on the whole obstacle, not on its part: with 2 hits left it stays
  // open to a second plane and is closed to a third.
  const Blocker& whole = blocker.Entity();
  const bool isLarge = blocker.IsMultiTiledCom() || blocker.IsMovableMultiTiledBlk();
  return isLarge && whole.SquareTargetStatus() >= whole.CurHP;
}

}  // namespace

// --- requests ---

std::vector<SquareTarget> PointBestMatchFilter::GetBestTileds(int num) {
  std::vector<SquareTarget> found;
  std::vector<Tiled*> first = CheckFirstSquareTarget();
  while (num > 0 && !first.empty()) {
    const auto at = first.begin() + std::ptrdiff_t(PickCandidateIndex(first.size()));
    // Needs no test for null, as CheckFirstSquareTarget lets in only cells where an obstacle
    // stands.
    Blocker* blocker = (*at)->MatchBlocker();
    const int guid = (*at)->Guid();
    // The obstacle itself says which cell to fly to, and that may be another than the named one.
    // The guid is therefore taken from the named cell, because the level's list holds that one.
    Tiled* tiled = blocker->GetSquareTargetTiled();
    // Taken out before the test, so that a cell without result isn't drawn again in this call. Its
    // name stays on the level's list, since only a reservation strikes it off, and `num` isn't
    // used up.
    first.erase(at);
    if (!tiled) continue;
    found.push_back(SquareTarget::Reserve(*tiled, FindTargetBlocker(*tiled, tiled->MatchBlocker())));
    std::erase(Level().Map().SquareTargetTiledLst, guid);
    --num;
  }
  for (; num > 0; --num) {
    const SquareTarget target = Pick();
    if (!target) break;
    found.push_back(target);
  }
  return found;
}

std::vector<Tiled*> PointBestMatchFilter::GetBestTiledForJellyFish(int num, std::vector<Tiled*> popped) {
  m_isForJellyfish = true;
  m_excluded = std::move(popped);
  std::vector<Tiled*> found;
  for (; num > 0; --num) {
    SquareTarget target = Pick();
    if (!target) break;
    Tiled* tiled = target.tiled;
    // Nothing stays reserved; from here on only m_excluded keeps the next pick away from this
    // cell.
    target.Release();
    found.push_back(tiled);
    const Blocker* part = tiled->MatchBlocker();
    m_excluded.push_back(tiled);
    if (!part || !part->IsMultiTiledCom() || HasTrait(part->Id(), KindTrait::WorthAnyNumber)) continue;
    // All parts of an obstacle share one Entity, so comparing its address finds the other cells
    // that it covers. Kinds with WorthAnyNumber have left the loop above and lose just the one
    // cell.
    for (const auto& other : Level().Map().TiledArray()) {
      Blocker* beside = other->MatchBlocker();
      if (beside && &beside->Entity() == &const_cast<Blocker*>(part)->Entity())
        m_excluded.push_back(other.get());
    }
  }
  return found;
}

// Cells that the level names, as long as an obstacle stands there.
std::vector<Tiled*> PointBestMatchFilter::CheckFirstSquareTarget() const {
  TiledMap& map = Level().Map();
  std::vector<Tiled*> first;
  // A copy, because names are struck off the level's own list inside the loop, which would
  // invalidate its iterators.
  const std::vector<int> named = map.SquareTargetTiledLst;
  for (auto guid = named.rbegin(); guid != named.rend(); ++guid) {
    Tiled* tiled = map.GetTiledByGUID(*guid);
    if (!tiled || Level().IsSelected(*tiled) || tiled->IsSquareTarget()) continue;
    const Blocker* cover = tiled->TopTopBlocker();
    const Blocker* blocker = tiled->MatchBlocker();
    if ((cover && !cover->IsCanDestroyToptopBlocker()) || !blocker || !blocker->IsCanSquareSelect() ||
        HasTrait(blocker->Id(), KindTrait::Closed)) {
      continue;
    }
    // A plain piece means that the obstacle is gone, so the name is dropped for good. A cell that
    // is merely reserved, covered or closed keeps its name for a later request.
    if (blocker->IsBaseBlocker()) {
      std::erase(map.SquareTargetTiledLst, *guid);
    } else {
      first.push_back(tiled);
    }
  }
  return first;
}

// --- one pick ---

SquareTarget PointBestMatchFilter::Pick() {
  // Reads through the result of max_element, so the candidates must not be empty; both callers
  // test that first.
  auto best = [](const std::vector<Candidate>& candidates) {
    return std::max_element(candidates.begin(), candidates.end(),
                            [](const Candidate& a, const Candidate& b) { return a.score < b.score; })
        ->score;
  };
  std::vector<Candidate> candidates = Score(false);
  if (candidates.empty()) return {};
  int most = best(candidates);
  // A best score of exactly 10 still leads to the second check, 11 does not.
  const bool isSecondCheck = most <= kWorthIt;
  if (isSecondCheck) {
    candidates = Score(true);
    if (candidates.empty()) return {};
    most = best(candidates);
  }
  std::erase_if(candidates, [&](const Candidate& c) { return c.score != most; });
  Tiled* tiled = GetMostScoreTiled(std::move(candidates));
  // Has to be read in the same way as CheckIsValidTiled did in this round, for that is the pointer
  // which was tested for null.
  Blocker* blocker = isSecondCheck ? tiled->SquareMatchBlocker() : tiled->MatchBlocker();
  auto& shares = Level().SamecolorSquareChaseData.SameColorSquareChaseBlockTypes;
  // One of the swarm flies here, so the kind's share shrinks by one, but not below 0. Kinds
  // without an entry aren't counted.
  if (auto share = shares.find(int(blocker->Entity().ClassType()));
      share != shares.end() && share->second > 0)
    --share->second;
  return SquareTarget::Reserve(*tiled, FindTargetBlocker(*tiled, blocker));
}

std::vector<PointBestMatchFilter::Candidate> PointBestMatchFilter::Score(bool isSecondCheck) {
  // Set before the loop below, because CheckIsValidTiled reads it. In the second check a cell may
  // be chosen although it is already reserved.
  m_isEnableMultiSelect = isSecondCheck || CheckEnableMultiSelect();
  TiledMap& map = Level().Map();
  std::vector<Tiled*> valid;
  for (const auto& tiled : map.TiledArray()) {
    if (CheckIsValidTiled(*tiled, isSecondCheck)) valid.push_back(tiled.get());
  }
  std::vector<Candidate> candidates;
  if (isSecondCheck) {
    // Nothing was worth a share, so the shares from the first scoring are dropped before the cells
    // are valued anew.
    Level().SamecolorSquareChaseData.Reset();
    for (Tiled* tiled : valid) candidates.push_back({tiled, GetSecondCheckScore(*tiled, m_TargetList), 0});
    return candidates;
  }
  const PointBonus bonus(valid, m_TargetList);
  const std::map<int, int>& collected = Level().CollectColorCount;
  const auto purple = collected.find(BlockerID::basepurpleid);
  const TiledAddChaseScoreStruct now{m_isExpandGrapeJuice, map.GetGameCompletionrate(),
                                     purple != collected.end() && purple->second > 0};
  std::optional<DuckWaterChaseBoardContext> ducks;
  // A jellyfish gets nothing for the ways of ducks, so the context isn't even built for it.
  if (!m_isForJellyfish) ducks.emplace(map);
  for (Tiled* tiled : valid) {
    const TiledScore score = GetTiledBestMatchScore(*tiled, bonus, now);
    const int way = ducks ? ducks->GetPointAdditionalScore(*tiled) : 0;
    candidates.push_back({tiled, score.point + way, score.underTop});
  }
  CalculateSameColorSquareChaseLimit(candidates);
  return candidates;
}

bool PointBestMatchFilter::CheckIsValidTiled(const Tiled& tiled, bool isSecondCheck) const {
  if (!tiled.IsValidTiled() || Contains(Level().ForbidSquareTiledList, &tiled) ||
      Contains(m_excluded, &tiled))
    return false;
  Blocker* blocker = isSecondCheck ? tiled.SquareMatchBlocker() : tiled.MatchBlocker();
  if (!blocker || HasEnoughSquares(*blocker)) return false;
  // The obstacle whose guid the cell has recorded may be chosen again despite a reservation. Any
  // other there has to wait, unless several may share a target.
  const bool isStillStanding = blocker->Guid() == tiled.SquareEffectTiledBlkGUID;
  if (!m_isEnableMultiSelect && !isStillStanding && (Level().IsSelected(tiled) || tiled.IsSquareTarget()))
    return false;
  return blocker->IsCanSquareSelect() && blocker->CheckSquareTarget() &&
         !HasTrait(blocker->Id(), KindTrait::Closed);
}

// One last obstacle may be hit by several.
bool PointBestMatchFilter::CheckEnableMultiSelect() const {
  // Compares whole obstacles: one that covers four cells counts once, while two separate ones end
  // the search with false. If no target has an obstacle on the board, the answer is true as well.
  const Blocker* last = nullptr;
  for (int target : m_TargetList) {
    for (const auto& tiled : Level().Map().TiledArray()) {
      if (!tiled->ContainTarget(target) || !tiled->MatchBlocker()) continue;
      const Blocker* obstacle = &tiled->MatchBlocker()->Entity();
      if (last && obstacle != last) return false;
      last = obstacle;
    }
  }
  return true;
}

Tiled* PointBestMatchFilter::GetMostScoreTiled(std::vector<Candidate> best) const {
  if (best.size() == 1) return best.front().tiled;
  // This draw decides which rule breaks the tie, so kinds weigh by their cells: with three stems
  // of ivy and one lamp the ivy's rule applies three times out of four. The rules then draw again
  // among what they keep.
  const Candidate drawn = best[PickCandidateIndex(best.size())];
  const Blocker& blocker = *drawn.tiled->MatchBlocker();
  // Keeps those of the lowest rank and draws among them. The lowest itself always stays, so the
  // list can't run empty.
  auto keepLeast = [&](auto rank) {
    const int least = rank(*std::min_element(
        best.begin(), best.end(), [&](const Candidate& a, const Candidate& b) { return rank(a) < rank(b); }));
    std::erase_if(best, [&](const Candidate& c) { return rank(c) != least; });
    return best[PickCandidateIndex(best.size())].tiled;
  };
  // Negated, so that the highest wins: 7 and 3 become -7 and -3, and the 7 is kept.
  if (blocker.Layer() == BlockLayer::Top) return keepLeast([](const Candidate& c) { return -c.underTop; });
  if (IsIvy(blocker.Id())) {
    constexpr int kFullyGrown = 4;  // hits
    // Filtered in a copy: if every stem is fully grown, `best` is left as it was and the first
    // draw stands.
    std::vector<Candidate> stems = best;
    std::erase_if(stems, [](const Candidate& c) {
      const Blocker* first = c.tiled->MatchBlocker();
      return !IsIvy(first->Id()) || first->CurHP == kFullyGrown;
    });
    if (stems.empty()) return drawn.tiled;
    best = std::move(stems);
    return keepLeast([](const Candidate& c) {
      return static_cast<const IvyBlocker*>(c.tiled->MatchBlocker())->DistanceCount();
    });
  }
  if (HasTrait(blocker.Id(), KindTrait::BreaksAsChain)) {
    const BlockerClassType kind = blocker.ClassType();
    // The drawn cell is of this kind, so at least one candidate remains.
    std::erase_if(best, [&](const Candidate& c) { return c.tiled->MatchBlocker()->ClassType() != kind; });
    return keepLeast([](const Candidate& c) { return c.tiled->MatchBlocker()->CurHP; });
  }
  return drawn.tiled;
}

// --- a swarm ---

void PointBestMatchFilter::CalculateSameColorSquareChaseLimit(
    const std::vector<Candidate>& candidates) const {
  SameColorSquareChaseData& chase = Level().SamecolorSquareChaseData;
  // Runs once for a swarm. Without one the left side is already true, and the flag stays untouched
  // for the next.
  if (chase.SamecolorSquareCount < 1 || std::exchange(chase.IsCheckBlockChaseMaxLimit, true)) return;
  // Counted in a loop of its own, because the shares below need the final count of a kind at its
  // first cell.
  std::map<BlockerClassType, int> counts;
  for (const Candidate& c : candidates) {
    if (c.score > kWorthIt) ++counts[c.tiled->MatchBlocker()->Entity().ClassType()];
  }
  int total = 0;
  std::map<int, int>& shares = chase.SameColorSquareChaseBlockTypes;
  for (const Candidate& c : candidates) {
    if (c.score <= kWorthIt) continue;
    Blocker& blocker = *c.tiled->MatchBlocker();
    const BlockerClassType kind = blocker.Entity().ClassType();
    const int id = blocker.Id();
    const int share = HasTrait(id, KindTrait::BreaksAsChain) ? c.score / 2 : c.score;
    // Added before the exceptions below, so what takes no share still lowers the shares of the
    // others.
    total += share;
    if (HasTrait(id, KindTrait::OneRowOrColumn) && blocker.Entity().CurHP < MAX_LIMIT_CHASE_BLOCKER_HP)
      continue;
    if (IsMintSugarBag(id) && static_cast<const MintSugarBagBlocker&>(blocker).GetMintCount() <= kShortRoll)
      continue;
    if (!HasTrait(id, KindTrait::SharesOfSwarm)) continue;
    if (!HasTrait(id, KindTrait::SharesWhenMany) || counts[kind] > MAX_LIMIT_CHASE_BLOCKER_COUNT)
      shares[int(kind)] += share;
  }
  for (auto& [kind, share] : shares)
    share = std::max(1, total > 0 ? share * chase.SamecolorSquareCount / total : 0);
}

}  // namespace board
