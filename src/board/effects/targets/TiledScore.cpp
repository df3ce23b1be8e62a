/*
 * Adds up what a hit on one cell could reach, layer by layer, from the block table plus bonuses
 * for targets and nearly finished obstacles. GetTiledBestMatchScore turns away cells that are
 * empty, already chosen by this swarm or past their share, then lets AddLayers or, near the end of
 * a level, ScoreUseless fill in a TiledScore. It reads the level's shared chase data but does not
 * write it. GetSecondCheckScore works apart from this and looks just at the blocker that would be
 * hit and the floor.
 */
#include "board/effects/targets/TiledScore.h"

#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/cells/Contains.h"
#include "board/effects/targets/PointBonus.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kOnGlovePath = 11, kStillStanding = 15, kDecided = 180, kNearlyDone = 15;
constexpr int kTarget = 5, kPenguinUnderCover = 250, kBareFloor = 6, kWetsFloor = 90;
constexpr int kPurple = 40, kPurpleLast = 45;

bool Selectable(const Blocker* blocker) { return blocker && blocker->IsCanSquareSelect(); }

// Covers that are targets themselves; what lies under any other is no target yet.
bool IsCanTargetAdditionalScore(const Tiled& tiled, const std::vector<int>& targets) {
  if (const Blocker* cover = tiled.TopTopBlocker()) {
    const int id = cover->Id();
    return HasTrait(id, KindTrait::LetsEffectsThrough) && Contains(targets, CountedTargetId(id));
  }
  return std::any_of(targets.begin(), targets.end(),
                     [](int id) { return !HasTrait(id, KindTrait::TargetWithoutBonus); });
}

// An obstacle that is nearly done is worth finishing.
int CalculateMiddleBlockScore(Blocker& middle, const TiledAddChaseScoreStruct& s) {
  const int id = middle.Id(), score = BestMatchForPointScore(middle);
  if (HasTrait(id, KindTrait::Worthless)) return 0;
  const int left = middle.Entity().CurHP;
  if (middle.IsMultiTiledCom()) {
    // With 1 part left this gives 90, with 2 or 3 it gives 50, and from 4 on the table value.
    if (HasTrait(id, KindTrait::WorthLastThree)) return left == 1 ? 90 : left <= 3 ? 50 : score;
    return HasTrait(id, KindTrait::WorthFinishing) && left == 1 ? score + 25 : score;
  }
  // These fixed values replace the table value: a pot scores 40, or 45 on its last hit.
  if (s.isCollectPurpleColorBlock && (IsJellyPot(id) || id == BlockerID::jellymonster_e_id))
    return left == 1 ? kPurpleLast : kPurple;
  return HasTrait(id, KindTrait::WorthLastHit) && left == 1 ? score + 5 : score;
}

void AddLayers(const Tiled& tiled, int pieceScore, const TiledAddChaseScoreStruct& s, TiledScore& score) {
  Blocker* cover = tiled.TopTopBlocker();
  Blocker* top = tiled.TopBlocker();
  Blocker* middle = tiled.MiddleBlocker();
  Blocker* bottom = tiled.BottomBlocker();
  Blocker* piece = tiled.CanMoveBlocker;
  const bool wetsFloor = s.isExpandGrapeJuice && Selectable(bottom) && IsGrapeJuice(bottom->Id()) &&
                         !JuiceFlow::IsOn(tiled) && (!cover || cover->IsCanDestroyToptopBlocker());
  // Added before the cover check, so a cover that can be destroyed still leaves the 90 for wetting
  // in place.
  if (wetsFloor) score.point += kWetsFloor;
  if (cover) {
    if (Selectable(cover) && !HasTrait(cover->Id(), KindTrait::Worthless))
      score.point += BestMatchForPointScore(*cover);
    return;
  }
  // With a top layer, the piece, floor and middle below it go to underTop and leave point alone.
  int& open = top ? score.underTop : score.point;
  if (piece && !piece->IsMovableMultiTiledBlk() && (top || Selectable(piece))) open += pieceScore;
  // A floor that has just earned the 90 is not counted again from the table.
  if (Selectable(bottom) && !wetsFloor) {
    open += BestMatchForPointScore(*bottom);
    if (!top && !piece && !middle) {
      score.point += kBareFloor;
      return;
    }
  }
  if (Selectable(middle)) open += CalculateMiddleBlockScore(*middle, s);
  if (Selectable(top)) {
    score.point += BestMatchForPointScore(*top);
    if (piece && IsPenguin(piece->Id())) score.point += kPenguinUnderCover;
  }
}

// In the last part of a level: whatever no target needs.
void ScoreUseless(const Tiled& tiled, int pieceScore, TiledScore& score) {
  const Blocker* piece = tiled.CanMoveBlocker;
  if (piece && !tiled.TopBlocker() && piece->GetBlockType() >= BlockType::BaseBlock) {
    score.point += pieceScore;
    return;
  }
  const bool isDryFloor = tiled.BottomBlocker() && !JuiceFlow::IsOn(tiled);
  // Assigns where the branch above adds, so the bonus is dropped: 15 if anything is left to clear,
  // otherwise 0.
  score.point = tiled.TopTopBlocker() || tiled.TopBlocker() || piece || isDryFloor ? kNearlyDone : 0;
}

}  // namespace

int BestMatchForPointScore(const Blocker& blocker) { return blocker.TableData().data.BestMatchForPointScore; }

bool CanMulSelectWithSquare(const Tiled& tiled, const std::vector<int>& targets) {
  return std::any_of(targets.begin(), targets.end(), [&](int target) {
    const int id = tiled.TryGetTargetID(target);
    for (const Blocker* blocker :
         {static_cast<Blocker*>(tiled.CanMoveBlocker), tiled.TopBlocker(), tiled.MiddleBlocker(),
          tiled.BottomBlocker(), tiled.BelowBottomBlocker()}) {
      // The first layer with the wanted id answers for that target; the layers below it are not
      // asked.
      if (blocker && blocker->Id() == id) return blocker->CheckMulSelectWithSquare();
    }
    return false;
  });
}

TiledScore GetTiledBestMatchScore(const Tiled& tiled, const PointBonus& bonus,
                                  const TiledAddChaseScoreStruct& s) {
  const LevelContext& level = Level();
  const SameColorSquareChaseData& chase = level.SamecolorSquareChaseData;
  Blocker* first = tiled.MatchBlocker();
  if (!first || Contains(chase.SamecolorSquareTileds, &tiled)) return {};
  const bool isOnGlovePath = Contains(level.BoxGlovesPathTiledList, &tiled);
  // Comes before the share check, so a path cell without a bonus scores a flat 11 even when its
  // kind is used up.
  if (isOnGlovePath && !bonus.IsCollected(tiled)) return {kOnGlovePath};
  auto share = chase.SameColorSquareChaseBlockTypes.find(int(first->Entity().ClassType()));
  // A class without an entry has no limit; one counted down to 0 is refused.
  if (share != chase.SameColorSquareChaseBlockTypes.end() && share->second == 0) return {};

  const std::vector<int> targets = level.Map().GetAllContainTarget(tiled);
  const bool isStillStanding = tiled.SquareEffectTiledBlkGUID == first->Guid();
  TiledScore score{bonus.Of(tiled)};
  // A taken cell keeps just its bonus, unless the marked blocker still stands there or a target
  // accepts more.
  if (tiled.IsSquareTarget() && !isStillStanding && !CanMulSelectWithSquare(tiled, targets)) return score;

  const Blocker* piece = tiled.CanMoveBlocker;
  // The glove path costs one point: the bool is subtracted as 1, so a table value of 20 counts as
  // 19.
  const int pieceScore = piece ? BestMatchForPointScore(*piece) - isOnGlovePath : 0;
  if (targets.empty() && s.curCompletion >= kNearEnd) {
    ScoreUseless(tiled, pieceScore, score);
  } else {
    if (IsCanTargetAdditionalScore(tiled, targets)) score.point += kTarget;
    AddLayers(tiled, pieceScore, s, score);
  }
  // Anything below 180 becomes 15 here, whether it was 3 or 120.
  if (isStillStanding && score.point < kDecided) score.point = kStillStanding;
  score.point = std::max(score.point, 0);
  return score;
}

int GetSecondCheckScore(const Tiled& tiled, const std::vector<int>& targets) {
  const Blocker* hit = tiled.SquareMatchBlocker();
  if (!hit) return 0;
  if (hit->GetBlockType() == BlockType::SpecialBlock) {
    if (const int score = SecondCheckSpecialScore(tiled, *hit, targets)) return score;
  }
  const Blocker* bottom = tiled.BottomBlocker();
  // The floor is left out when it is the hit itself, which would count it twice.
  const bool addsFloor = bottom && bottom != hit && !HasTrait(hit->Id(), KindTrait::FilledByJuice);
  return BestMatchForPointScore(*hit) + (addsFloor ? BestMatchForPointScore(*bottom) : 0);
}

}  // namespace board
