/*
 * Picks a colour for a hat that has none yet, turns it towards the cell that feeds it, and swaps
 * it for a randomly drawn special piece once it is hit. The colour is the table row's ChildId,
 * which Catches compares with the falling piece. DestroyStage runs the swap on timers: the new
 * piece is put into the cell first, and the hat ends itself afterwards.
 */
#include "board/blockers/single/MagicHatBlocker.h"

#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundMagic = 112, kVibrateMagic = 12;
constexpr float kConjures = 0.2f, DESTROY_TIME = 0.66f;  // seconds

}  // namespace

void MagicHatBlocker::OnShown() {
  Mono()->ShowIcon(TableData().data.IconId);
  PlayCommonAnimation("ele_anim_magichat_standby");
}

void MagicHatBlocker::OnBoardBuilt() {
  if (!SelfTiled) return;
  if (Id() == BlockerID::magichat_a_id) ChooseColor();
  constexpr float kAngles[] = {0, 0, 180, -90, 90};
  const Tiled* before = SelfTiled->GetPrevTiled();
  // A hat without a cell before it falls back on its own falling direction; the check against
  // Right keeps later directions out of the angle table.
  const Direction way = (before ? before : SelfTiled)->FallingDir();
  if (Mono() && way <= Direction::Right) Mono()->GetNode().SetLocalAngle(kAngles[int(way)]);
}

// One of the level's, but not that of the piece before it.
void MagicHatBlocker::ChooseColor() {
  const Tiled* before = SelfTiled->GetPrevTiled();
  const int taken = before && before->CanMoveBlocker ? before->CanMoveBlocker->Color() : 0;
  std::vector<int> ids;
  for (int id = BlockerID::magichat_b_id; id <= BlockerID::magichat_g_id; ++id) {
    const BlockScriptableData* row = GetBlockData(id);
    if (row && row->data.ChildId != taken && Level().Colors.IsContainCurrentColor(row->data.ChildId))
      ids.push_back(id);
  }
  // The upper bound of the draw is exclusive, as the index needs; with no colour left it becomes
  // the first kind.
  Become(ids.empty() ? int(BlockerID::magichat_b_id) : ids[size_t(Level().RandomRange(0, int(ids.size())))]);
}

// Planes aim at the piece before it.
bool MagicHatBlocker::CheckSquareTarget() const {
  const Tiled* before = SelfTiled ? SelfTiled->GetPrevTiled() : nullptr;
  const Blocker* first = before && !before->IsSquareTarget() ? before->MatchBlocker() : nullptr;
  return first && !first->CrushState && !first->IsCatcher() &&
         !HasTrait(first->Id(), KindTrait::LeavesByExit);
}
Tiled* MagicHatBlocker::GetSquareTargetTiled() {
  Tiled* before = SelfTiled ? SelfTiled->GetPrevTiled() : nullptr;
  return before ? before : SelfTiled;
}

bool MagicHatBlocker::Catches(const Blocker* piece) const {
  return piece && CurHP > 0 && Level().IsTriggerImmediateEffect() &&
         piece->Color() == TableData().data.ChildId && !piece->IsSticky() && !IsMagician(piece->Id());
}

Blocker* MagicHatBlocker::DestroyStage(Tiled* /*tiled*/) {
  // Outside the phase for immediate effects the hit is only unmarked, so the hat stays to be hit
  // again.
  if (!Level().IsTriggerImmediateEffect()) {
    ResetMarkMatch();
    return this;
  }
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  Level().Stage().PlayLimitSound(kSoundMagic);
  Level().Stage().Vibrate(kVibrateMagic);
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect("MagicHatMatch", LocalPosition());
  PlayCommonAnimation("ele_anim_magichat_match");
  Later(kConjures, [this] {
    // -1, for a level without weights, creates nothing, but the hat still ends.
    const int id = GetCreateRandomBoostId();
    if (id < 1 || !SelfTiled) return;
    Blocker* born = SelfTiled->UpdateToSpecial(id, {.playRebound = false, .needTarget = false});
    if (born) born->PlayCommonAnimation("magichat_destroy_transform");
  });
  Later(DESTROY_TIME, [this] { End(); });
  return this;
}

int MagicHatBlocker::GetCreateRandomBoostId() {
  const std::vector<config::MagicHatWeightData>& weights = Level().CurrentLevelScriptableData->MagicBatWeight;
  int highest = 0;
  for (const auto& weight : weights) highest = std::max(highest, int(weight.WeightRightValue));
  if (weights.empty()) return -1;
  const int drawn = Level().RandomRange(1, highest + 1);
  // The values act as running totals in rising order, and the first one that reaches the draw
  // wins. With 30, 50 and 100 the draw is 1 to 100: 42 takes the second, 51 the third. Entries of
  // zero are skipped.
  for (const auto& weight : weights) {
    if (weight.WeightRightValue > 0 && weight.WeightRightValue >= drawn) return weight.BlockId;
  }
  return weights.back().BlockId;
}

}  // namespace board
