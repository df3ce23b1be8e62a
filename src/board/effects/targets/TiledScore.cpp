#include "board/effects/targets/TiledScore.h"

#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kOnGlovePath = 11, kStillStanding = 15, kDecided = 180, kNearlyDone = 15;
constexpr int kTarget = 5, kPenguinUnderCover = 250, kBareFloor = 6;
constexpr float kNearEnd = 0.9f;  // of the level

bool Selectable(const Blocker* blocker) { return blocker && blocker->IsCanSquareSelect(); }

bool IsCanTargetAdditionalScore(const std::vector<int>& targets) {
  return std::any_of(targets.begin(), targets.end(),
                     [](int id) { return !HasTrait(id, KindTrait::TargetWithoutBonus); });
}

// An obstacle that is nearly done is worth finishing.
int CalculateMiddleBlockScore(Blocker& middle) {
  const int id = middle.Id(), score = BestMatchForPointScore(middle);
  if (HasTrait(id, KindTrait::Worthless)) return 0;
  if (!middle.IsMultiTiledCom())
    return HasTrait(id, KindTrait::WorthLastHit) && middle.CurHP == 1 ? score + 5 : score;
  const int left = middle.Entity().CurHP;
  if (IsDogBox(id)) return left == 1 ? 90 : left <= 3 ? 50 : score;
  return HasTrait(id, KindTrait::WorthFinishing) && left == 1 ? score + 25 : score;
}

void AddLayers(const Tiled& tiled, TiledScore& score) {
  Blocker* cover = tiled.TopTopBlocker();
  Blocker* top = tiled.TopBlocker();
  Blocker* middle = tiled.MiddleBlocker();
  Blocker* bottom = tiled.BottomBlocker();
  Blocker* piece = tiled.CanMoveBlocker;
  int& open = top ? score.underTop : score.point;
  if (!cover) {
    if (piece && !piece->IsMovableMultiTiledBlk() && (top || Selectable(piece)))
      open += BestMatchForPointScore(*piece);
    if (Selectable(bottom)) {
      open += BestMatchForPointScore(*bottom);
      if (!top && !piece && !middle) {
        score.point += kBareFloor;
        return;
      }
    }
    if (Selectable(middle)) open += CalculateMiddleBlockScore(*middle);
    if (Selectable(top)) {
      score.point += BestMatchForPointScore(*top);
      if (piece && IsPenguin(piece->Id())) score.point += kPenguinUnderCover;
    }
  } else if (Selectable(cover) && !IsWaterMirror(cover->Id())) {
    score.point += BestMatchForPointScore(*cover);
  }
}

}  // namespace

int BestMatchForPointScore(const Blocker& blocker) { return blocker.TableData().data.BestMatchForPointScore; }

bool CanMulSelectWithSquare(const Tiled& tiled, const std::vector<int>& targets) {
  return std::any_of(targets.begin(), targets.end(), [&](int target) {
    const int id = tiled.TryGetTargetID(target);
    for (const Blocker* blocker :
         {static_cast<Blocker*>(tiled.CanMoveBlocker), tiled.TopBlocker(), tiled.MiddleBlocker(),
          tiled.BottomBlocker(), tiled.BelowBottomBlocker()}) {
      if (blocker && blocker->Id() == id) return blocker->CheckMulSelectWithSquare();
    }
    return false;
  });
}

TiledScore GetTiledBestMatchScore(const Tiled& tiled, int bonus) {
  const LevelContext& level = Level();
  const SameColorSquareChaseData& chase = level.SamecolorSquareChaseData;
  Blocker* first = tiled.MatchBlocker();
  auto has = [&](const auto& list) { return std::find(list.begin(), list.end(), &tiled) != list.end(); };
  if (!first || has(chase.SamecolorSquareTileds)) return {};
  if (has(level.BoxGlovesPathTiledList)) return {kOnGlovePath};
  auto share = chase.SameColorSquareChaseBlockTypes.find(int(first->Entity().ClassType()));
  if (share != chase.SameColorSquareChaseBlockTypes.end() && share->second == 0) return {};

  const std::vector<int> targets = level.Map().GetAllContainTarget(tiled);
  const bool isStillStanding = tiled.SquareEffectTiledBlkGUID == first->Guid();
  TiledScore score{bonus};
  if (tiled.IsSquareTarget() && !isStillStanding && !CanMulSelectWithSquare(tiled, targets)) return score;

  if (targets.empty() && level.Map().GetGameCompletionrate() >= kNearEnd) {
    // Whatever still stands is in the way of the last ones.
    const Blocker* piece = tiled.CanMoveBlocker;
    const bool isPlain = piece && !tiled.TopBlocker() && piece->GetBlockType() >= BlockType::BaseBlock;
    score.point = isPlain ? score.point + BestMatchForPointScore(*piece) : kNearlyDone;
  } else {
    if (IsCanTargetAdditionalScore(targets) && !tiled.TopTopBlocker()) score.point += kTarget;
    AddLayers(tiled, score);
  }
  if (isStillStanding && score.point < kDecided) score.point = kStillStanding;
  score.point = std::max(score.point, 0);
  return score;
}

int GetSecondCheckScore(const Tiled& tiled) {
  const Blocker* hit = tiled.SquareMatchBlocker();
  if (!hit) return 0;
  const Blocker* bottom = tiled.BottomBlocker();
  const bool addsFloor = bottom && bottom != hit && !IsGrapeJuice(hit->Id());
  return BestMatchForPointScore(*hit) + (addsFloor ? BestMatchForPointScore(*bottom) : 0);
}

}  // namespace board
