/*
 * Sums up for each cell what a hit achieves elsewhere, and does so once, in the constructor;
 * afterwards Of and IsCollected only read. The order of the steps counts. Ways, lamps, colours and
 * hats only add, whereas ribbons, ivy and water mirrors may also set a cell to 0 and so wipe out
 * what earlier steps gave it. What comes before them must therefore be something that may be lost
 * when the cell goes anyway.
 */
#include "board/effects/targets/PointBonus.h"

#include <algorithm>

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/blockers/core/KindTraits.h"
#include "board/cells/Contains.h"
#include "board/effects/targets/TiledScore.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kTakesAllAlong = 500, kCollected = 5;

int TableScore(int id) {
  const BlockScriptableData* row = GetBlockData(id);
  return row ? row->data.BestMatchForPointScore : 0;
}

// Whether what is hit first there is of this kind.
Blocker* First(const Tiled& tiled, bool (*is)(int id)) {
  Blocker* first = tiled.MatchBlocker();
  return first && is(first->Id()) ? first : nullptr;
}

std::vector<const Tiled*> GroupOf(Blocker& sheet) {
  std::vector<const Tiled*> cells;
  // The cast holds only for joined sheets, so callers must have checked the kind before.
  for (const auto& ring : static_cast<JoinedBackgroundBlocker&>(sheet).GroupByRings()) {
    for (const JoinedBackgroundBlocker* one : ring) cells.push_back(one->SelfTiled);
  }
  return cells;
}

}  // namespace

PointBonus::PointBonus(const std::vector<Tiled*>& candidates, const std::vector<int>& targets) {
  if (HasRequiredPenguinTarget(targets)) CalculatePenguinAdditionalScore(false);
  if (Contains(targets, int(BlockerID::bat_id))) CalculatePenguinAdditionalScore(true);
  CalculateLampAdditionalScore(candidates);
  CalculateCollectBaseBlkAdditionalScore();
  if (Contains(targets, int(BlockerID::magichat_a_id))) CalculateMagicHatAdditionalScore();
  CalculateAllRibbonsScore();
  CalculateAllIvyScore();
  CalculateAllWaterMirrorScore();
}

int PointBonus::Of(const Tiled& tiled) const {
  auto at = m_score.find(&tiled);
  return at == m_score.end() ? 0 : at->second;
}

bool PointBonus::IsCollected(const Tiled& tiled) const { return Contains(m_collected, &tiled); }

void PointBonus::Add(const Tiled& tiled, int score) {
  int& sum = m_score[&tiled];
  // Cut off at every step, so the order matters: 5 and then -20 leave 0, but -20 and then 5 leave
  // 5.
  sum = std::max(0, sum + score);
}

void PointBonus::CalculateLampAdditionalScore(const std::vector<Tiled*>& candidates) {
  std::map<int, std::vector<const Tiled*>> strings;
  for (const Tiled* tiled : candidates) {
    const auto& lamp = tiled->TiledTableData().lampPathData;
    // Only lamps among the candidates are counted. Three of a string get the table's score each; a
    // single one gets 500 instead.
    if (lamp && First(*tiled, IsLamp)) strings[lamp->groupId].push_back(tiled);
  }
  for (const auto& [id, burning] : strings) {
    for (const Tiled* tiled : burning)
      Add(*tiled, burning.size() == 1 ? kTakesAllAlong : TableScore(BlockerID::lamp_id));
  }
}

void PointBonus::CalculateCollectBaseBlkAdditionalScore() {
  for (const auto& [color, needed] : Level().CollectColorCount) {
    if (color < 1 || needed < 1) continue;  // some collect more than one
    for (const Tiled* tiled : Level().Map().GetTiledsByBaseID(color, false)) {
      Add(*tiled, kCollected);
      m_collected.push_back(tiled);
    }
  }
}

void PointBonus::CalculateMagicHatAdditionalScore() {
  for (const auto& tiled : Level().Map().TiledArray()) {
    const Blocker* hat = tiled->MiddleBlocker();
    const Tiled* above = tiled->GetNeighborTop();
    // The hat must lie open, and a piece above that is already a target earns nothing more.
    if (!hat || !hat->IsCatcher() || tiled->TopTopBlocker() || !above || above->IsSquareTarget()) continue;
    const Blocker* falls = above->MatchBlocker();
    // What is already being crushed, is a hat itself or leaves by an exit gives the hat nothing.
    if (falls && !falls->CrushState && !falls->IsCatcher() &&
        !HasTrait(falls->Id(), KindTrait::LeavesByExit)) {
      Add(*above, TableScore(BlockerID::magichat_a_id));
    }
  }
}

void PointBonus::CalculateAllRibbonsScore() {
  const bool isNearEnd = Level().Map().GetGameCompletionrate() >= kNearEnd;
  std::vector<const Tiled*> done;
  for (const auto& start : Level().Map().TiledArray()) {
    Blocker* middle = start->MiddleBlocker();
    // A group is handled from the first of its cells that comes up; without the list its bonus
    // would be added again for each further cell.
    if (!start->IsValidTiled() || !middle || !IsRibbons(middle->Id()) || Contains(done, start.get()))
      continue;
    const std::vector<const Tiled*> group = GroupOf(*middle);
    done.insert(done.end(), group.begin(), group.end());
    for (const Tiled* tiled : group) {
      const Blocker* ribbons = First(*tiled, IsRibbons);
      // Something else is hit first here, which ends the group: cells before it in the order of
      // the rings keep their bonus, later ones get none.
      if (!ribbons) break;
      const bool isLast = ribbons->CurHP == 1;
      if (ribbons->CurHP < 1 || ribbons->IsGone() || (isLast && tiled->IsSquareTarget())) {
        // It goes anyway, and the others with it.
        for (const Tiled* each : group) m_score[each] = 0;
        break;
      }
      // On the last layer 500 comes on top of the ribbon's own score, but not once the level is
      // nearly complete.
      Add(*tiled, BestMatchForPointScore(*ribbons) + (isLast && !isNearEnd ? kTakesAllAlong : 0));
    }
  }
}

// The first thin place of a stem counts: what grows beyond it comes down with it.
void PointBonus::CalculateAllIvyScore() {
  for (const auto& head : Level().Map().TiledArray()) {
    const auto& pot = head->TiledTableData().ivyPathData;
    // Only the head has no predecessor, so each stem is walked once, from its root on.
    if (!pot || pot->preGuid >= 0 || !First(*head, IsIvy)) continue;
    const Tiled *thin = nullptr, *last = nullptr;
    bool isTaken = false;
    int beyond = 0;
    for (const Tiled* tiled : FollowPath(*head, [](const auto& cell) { return NextOf(cell.ivyPathData); })) {
      if (!tiled->IsValidTiled()) break;
      // Set before the test for ivy, so after the break it may be the cell just past the stem.
      last = tiled;
      const Blocker* ivy = First(*tiled, IsIvy);
      if (!ivy) break;
      if (thin) {
        // It comes down with the thin place, so a hit here would be wasted, whatever the cell
        // earned before.
        m_score[tiled] = 0;
        ++beyond;
        continue;
      }
      Add(*tiled, BestMatchForPointScore(*ivy));
      if (ivy->CurHP != 1) continue;
      thin = tiled;
      isTaken = tiled->IsSquareTarget() || ivy->IsGone();
    }
    // It takes at least two cells beyond: with 3, 1, 2, 2 hits left the second gets the 500, with
    // 3, 1, 2 it keeps just its own score.
    if (beyond < 2) continue;
    // With a plane already on its way to the thin place, or the ivy there gone, a further hit
    // would add nothing.
    if (!last->MatchBlocker() || isTaken) {
      m_score[thin] = 0;
      continue;
    }
    Add(*last, -BestMatchForPointScore(*last->MatchBlocker()));
    Add(*thin, kTakesAllAlong);
  }
}

void PointBonus::CalculateAllWaterMirrorScore() {
  std::map<int, std::vector<const Tiled*>> ponds;
  for (const auto& tiled : Level().Map().TiledArray()) {
    const auto& pond = tiled->TiledTableData().waterMirrorData;
    // Only cells where the mirror is hit first get in, which is why the loops below use
    // MatchBlocker without a test.
    if (pond && First(*tiled, IsWaterMirror)) ponds[pond->id].push_back(tiled.get());
  }
  auto breaks = [](const Tiled* tiled) {
    const Blocker* rim = tiled->MatchBlocker();
    // One hit left and a plane on its way: the rim is about to break, and then the whole pond is
    // set to 0.
    return rim->PassiveMatch() && rim->CurHP == 1 && rim->IsSquareTarget();
  };
  for (const auto& [id, pond] : ponds) {
    const bool isTaken = std::any_of(pond.begin(), pond.end(), breaks);
    for (const Tiled* tiled : pond) {
      const Blocker& rim = *tiled->MatchBlocker();
      if (isTaken || !rim.PassiveMatch()) {
        m_score[tiled] = 0;
      } else {
        Add(*tiled, BestMatchForPointScore(rim) + (rim.CurHP == 1 ? kTakesAllAlong : 0));
      }
    }
  }
}

}  // namespace board
