/*
 * Runs the cycle of a spawner that can be set off again and again. DestroyStage shows each hit,
 * and the last one sets IsTabDestroy and calls SetOff, which throws unless a kind overrides it.
 * After the landing or a failure, Recharge gives it new hits, or closes it if the stock has run
 * out meanwhile.
 */
#include "board/blockers/core/RechargingSpoutBlocker.h"

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/StageIcon.h"
#include "board/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kClosedStage = 9;

}  // namespace

bool RechargingSpoutBlocker::IsClosed() const { return IsSpent(Id()); }

void RechargingSpoutBlocker::OnShown() {
  const BlockTableData& row = TableData().data;
  // While it throws it keeps its throwing picture, even if the stock is already empty.
  const bool isClosed = IsClosed() && !IsTabDestroy;
  // With an HP of 3, 3 hits left give stage 0, 1 left gives stage 2, and 0 left gives stage 3,
  // shown during the throw.
  Mono()->ShowIcon(StageIcon(row.IconId, isClosed ? kClosedStage : row.HP - CurHP));
  Mono()->ChangeSortLayer("Block");
  Mono()->ChangeSortLayerOrder(int(Layer()));
  if (isClosed) {
    m_idle.Stop();
  } else {
    m_idle.Start({"spout_stirs", "spout_looks_round"});
  }
}

Blocker* RechargingSpoutBlocker::DestroyStage(Tiled* /*tiled*/) {
  SetMarkMatch(false);  // the same move may hit it again
  if (IsClosed()) return this;
  Level().Stage().PlaySound(HitSound(CurHP), true);
  PlayCrushParticle(false);
  if (CurHP < 1) IsTabDestroy = true;
  if (Mono()) OnShown();
  if (IsTabDestroy) SetOff();
  return this;
}

// Once the level is won it stays as it is.
void RechargingSpoutBlocker::Throw() {
  if (!Level().IsTriggerImmediateEffect()) return;
  std::vector<Tiled*> targets = ChooseTargets();
  // Counted before the list is moved away; with no target the throw fails and the stock stays
  // untouched.
  const int count = int(targets.size());
  PopOnto(std::move(targets));
  if (count > 0) TakeFromStock(count);
}

void RechargingSpoutBlocker::OnPlayPopSuccessEffect() { PlayCommonAnimation("spout_throws"); }

void RechargingSpoutBlocker::OnPopLanded() {
  SpoutBaseBlocker::OnPopLanded();
  Recharge(TableData().data.HP);
}

void RechargingSpoutBlocker::OnPopFailCallBack() {
  SpoutBaseBlocker::OnPopFailCallBack();
  Recharge(HitsAfterFailure());
}

void RechargingSpoutBlocker::Recharge(int hits) {
  CurHP = hits;
  SetMarkMatch(false);
  if (IsClosed()) return Close();
  if (Mono()) OnShown();
}

void RechargingSpoutBlocker::Close() {
  Level().Stage().PlaySound(CloseSound(), true);
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
  if (Mono()) OnShown();
  PlayCommonAnimation("spout_closes");
}

// The one that throws closes once all has landed.
void RechargingSpoutBlocker::OnSpent() {
  if (!IsTabDestroy) Close();
}

}  // namespace board
