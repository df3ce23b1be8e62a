// The ways of penguins and bat nests to where they leave the board.
#include <algorithm>

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/blockers/multi/CandiesBlocker.h"
#include "board/blockers/single/ChameleonBlocker.h"
#include "board/blockers/single/MintSugarBagBlocker.h"
#include "board/cells/Contains.h"
#include "board/effects/targets/PointBonus.h"
#include "board/effects/targets/TiledScore.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

constexpr int PENGUIN_PATH_ADDITIONAL_SCORE = 38, PENGUIN_PATH_LAST_TILED_ADDITIONAL_SCORE = 140;
constexpr int kLargeNearlyDone = 100;       // on a way of two or three cells
constexpr int kAboveWay = 49, kJuicy = 11;  // of special pieces

// Null as exit: any will do.
bool IsRequiredPenguin(const Blocker* blocker, const Tiled* exit) {
  if (!blocker || !IsPenguin(blocker->Id()) || !Level().Map().IsTargetNeeded(blocker->GetCollectTargetId()))
    return false;
  // Penguins leave only where the exit lists their id, so one that is wanted may still not count
  // for this exit.
  return !exit || Contains(exit->TiledTableData().recylceList, blocker->Id());
}

bool IsNest(const Blocker* blocker) { return blocker && IsMovableBatNest(blocker->Id()); }

// Who is to leave stands here, and nothing covers him.
bool LeavesFrom(const Tiled& tiled, const Tiled& exit, bool isBat) {
  Blocker* first = tiled.MatchBlocker();
  if (!first || tiled.TopTopBlocker() || tiled.TopBlocker()) return false;
  // A nest covers several cells but counts only at the one where it is anchored, so that it isn't
  // counted twice.
  if (isBat) return IsNest(first) && first->Entity().SelfTiled == &tiled;
  return IsRequiredPenguin(first, &exit) || IsRequiredPenguin(tiled.CanMoveBlocker, &exit);
}

bool NeedsOneMore(int targetId) {
  const config::TargetData* target = Level().Map().GetFistTargetDataById(targetId);
  return target && target->needCollect == 1;
}

bool IsThin(const Tiled* tiled) { return tiled->MatchBlocker() && tiled->MatchBlocker()->CurHP == 1; }

// The cells where one more hit clears this one, which is the last before the exit.
std::vector<const Tiled*> WhereOneHitOpens(const Tiled& tiled, Blocker& first) {
  // The answer may name other cells than this one, or none. Each kind has its own test, because
  // CurHP alone doesn't tell for all of them when the cell comes free.
  const int id = first.Id();
  auto here = [&](bool opens) {
    return opens ? std::vector<const Tiled*>{&tiled} : std::vector<const Tiled*>{};
  };
  if (IsChameleon(id)) return here(!static_cast<ChameleonBlocker&>(first).IsNeverChanged());
  if (IsMintSugarBag(id)) return here(static_cast<MintSugarBagBlocker&>(first).IsTop());
  // Here the level's target decides: the next hit opens the cell only if exactly one more is to be
  // collected.
  if (HasTrait(id, KindTrait::GivesOneEachHit) && !HasTrait(id, KindTrait::NeverDestroyed))
    return here(NeedsOneMore(id));
  if (HasTrait(id, KindTrait::OneRowOrColumn)) {
    const auto& whole = static_cast<MultiTiledBlocker&>(first.Entity());
    // Either one hit is left for the whole, or this part is the last in its list.
    return here(whole.CurHP == 1 || whole.SelfComList().back() == &first);
  }
  if (IsCandiesBlocker(id)) {
    const auto& machine = static_cast<CandiesBlocker&>(first.Entity());
    return here(machine.CurHP == 1 || machine.IsCandiesComBlkTail(static_cast<MultiTiledComBlocker&>(first)));
  }
  if (IsIvy(id)) {
    std::vector<Tiled*> stem =
        FollowPath(const_cast<Tiled&>(tiled), [](const auto& cell) { return PreviousOf(cell.ivyPathData); });
    // The list runs from this cell back to the root, so searching from its end finds the thin
    // place nearest to the root, which brings down the most. Without one nothing opens.
    auto thin = std::find_if(stem.rbegin(), stem.rend(), IsThin);
    return thin == stem.rend() ? std::vector<const Tiled*>{} : std::vector<const Tiled*>{*thin};
  }
  if (IsRibbons(id) || IsLamp(id)) {
    std::vector<const Tiled*> open;
    for (const auto& ring : static_cast<JoinedBackgroundBlocker&>(first).GroupByRings()) {
      for (const JoinedBackgroundBlocker* one : ring) {
        if (one->CurHP == 1) open.push_back(one->SelfTiled);
      }
    }
    // For ribbons each cell with one hit left will do. Lamps need exactly one such in the string,
    // and then it is this cell that gets the bonus.
    return IsRibbons(id) ? open : here(open.size() == 1);
  }
  return here(first.CurHP == 1);
}

}  // namespace

bool HasRequiredPenguinTarget(const std::vector<int>& targets) {
  return std::any_of(targets.begin(), targets.end(),
                     [](int id) { return IsPenguin(id) || id == BlockerID::snow_ground_a_id; });
}

// Nests leave by the lowest cell of their column.
void PointBonus::CalculatePenguinAdditionalScore(bool isBat) {
  if (!isBat) {
    for (const auto& tiled : Level().Map().TiledArray()) {
      if (tiled->IsRecycle) ProcessPenguinPath(*tiled, false);
    }
    return;
  }
  // Nests need no marked exit, so every column is walked; one without a valid cell gives null and
  // is skipped.
  for (int col = 0; col < TiledMap::MAX_COL; ++col) {
    if (const Tiled* lowest = Level().Map().GetCurrentColLastValidTiled(col))
      ProcessPenguinPath(*lowest, true);
  }
}

// From the exit up to the first who wants to leave; then on between those above.
void PointBonus::ProcessPenguinPath(const Tiled& exit, bool isBat) {
  std::vector<const Tiled*> path, passed;
  size_t firstUseful = 0;  // below something that can't be broken nothing helps
  int leaving = 0;
  // `passed` stops the walk where the way leads back to a cell that it has already seen.
  for (const Tiled* tiled = &exit; tiled && tiled->IsValidTiled() && !Contains(passed, tiled);
       tiled = tiled->GetPrevTiled()) {
    passed.push_back(tiled);
    const Blocker* first = tiled->MatchBlocker();
    // Any penguin is kept out of the path, even one that is covered or not wanted, but only one
    // that can leave ends the path.
    const bool isOne = first && (isBat ? IsNest(first) : IsPenguin(first->Id()));
    if (leaving == 0 && !isOne) {
      // The index of the unbreakable cell itself, as it isn't pushed yet: cells between it and the
      // exit get no bonus.
      if (first && !first->IsCanSelectTiled().isDestroyable) firstUseful = path.size();
      path.push_back(tiled);
    }
    leaving += LeavesFrom(*tiled, exit, isBat);
  }
  // Empty as well when the one who leaves already stands at the exit: then there is nothing to
  // open.
  if (leaving == 0 || path.empty()) return;

  // The shorter the way and the more are waiting, the higher: three cells and two who leave give
  // 38 + 2 - 1 - 3 = 36.
  int score = PENGUIN_PATH_ADDITIONAL_SCORE + leaving - 1 - int(path.size());
  for (size_t i = firstUseful; i < path.size(); ++i)
    SetPenguinAdditionalScoreToTiled(path, *path[i], score, false);

  const Tiled* top = path.back()->GetNeighborTop();
  // A nest is two cells high, so it takes a second step to get past it; the loop below does the
  // same.
  if (isBat && top && IsNest(top->CanMoveBlocker)) top = top->GetNeighborTop();
  for (int upper = 1; upper < leaving && top; ++upper) {
    std::vector<const Tiled*> between;
    bool isNest = false;
    // Collects cells up to the next one who leaves. At the top of the column `top` becomes null,
    // which also ends the outer loop once this stretch is scored.
    while ((top = top->GetNeighborTop())) {
      isNest = isBat && IsNest(top->CanMoveBlocker);
      if (isNest) top = top->GetNeighborTop();
      if (isNest || (!isBat && IsRequiredPenguin(top->CanMoveBlocker, &exit))) break;
      between.push_back(top);
    }
    // Falls with each further stretch: from 36, two cells between penguins leave 36 - 2 - 2 = 32,
    // and a nest costs one more, 31.
    score -= int(between.size()) + 2 + isNest;
    for (const Tiled* tiled : between) SetPenguinAdditionalScoreToTiled(between, *tiled, score, true);
  }
}

void PointBonus::SetPenguinAdditionalScoreToTiled(const std::vector<const Tiled*>& path, const Tiled& tiled,
                                                  int score, bool isUpperPenguin) {
  Blocker* first = tiled.MatchBlocker();
  // A cell that can't be chosen, or where a hit has no use, gets nothing, though it still counts
  // in the length of the way.
  if (Contains(Level().ForbidSquareTiledList, &tiled) || !first || first->CurHP < 1 || first->IsNoColor() ||
      !first->IsCanSquareSelect()) {
    return;
  }
  Add(tiled, score);
  if (isUpperPenguin) return;
  // The last cell before the exit, with nothing on top: one hit may be all that is missing. With
  // one penguin waiting this makes 37 + 140 = 177.
  if (path.size() == 1 && !tiled.TopBlocker() && !tiled.TopTopBlocker() && !IsSacredStone(first->Id())) {
    CheckAddFinalPenguinPathScore(tiled, *first);
  } else if ((path.size() == 2 || path.size() == 3) && first->IsMultiTiledCom() &&
             first->Entity().CurHP == 1) {
    // One hit clears several cells of the way at once: a way of two cells gives 36 + 100 = 136.
    Add(tiled, kLargeNearlyDone);
  }
}

void PointBonus::CheckAddFinalPenguinPathScore(const Tiled& tiled, Blocker& first) {
  for (const Tiled* cell : WhereOneHitOpens(tiled, first))
    Add(*cell, PENGUIN_PATH_LAST_TILED_ADDITIONAL_SCORE);
}

int SecondCheckSpecialScore(const Tiled& tiled, const Blocker& special, const std::vector<int>& targets) {
  // Juice comes before all else; the way of a penguin isn't looked at then.
  if (JuiceFlow::IsOn(tiled)) return kJuicy;
  const bool wantsBats = Contains(targets, int(BlockerID::bat_id));
  if (!wantsBats && !HasRequiredPenguinTarget(targets)) return 0;
  int score = kAboveWay;
  std::vector<const Tiled*> passed{&tiled};
  // One step in either direction: costs a point and remembers the cell. Null at the edge or at a
  // cell already passed, which ends the walk.
  auto next = [&](const Tiled* to) {
    if (!to || !to->IsValidTiled() || Contains(passed, to)) return static_cast<const Tiled*>(nullptr);
    passed.push_back(to);
    --score;
    return to;
  };
  for (const Tiled* above = &tiled; (above = next(above->GetPrevTiled()));) {
    const Blocker* first = above->MatchBlocker();
    // The first who wants to leave settles the score; those further up aren't considered.
    if (!IsRequiredPenguin(first, nullptr) && !(wantsBats && IsNest(first))) continue;
    auto leaves = [&](const Tiled* below) {
      // A nest leaves by any exit, a penguin only by one that lists its id.
      return IsNest(first) ? below->IsRecycle : Contains(below->TiledTableData().recylceList, first->Id());
    };
    // Goes on down from the special piece, and the exit itself costs nothing. A penguin two cells
    // above and an exit two cells below give 49 - 2 - 1 = 46, then the piece's own score and 1.
    for (const Tiled* below = tiled.GetNextTiled(); below && !leaves(below) && next(below);)
      below = below->GetNextTiled();
    return score + BestMatchForPointScore(special) + 1;
  }
  return 0;
}

}  // namespace board
