/*
 * Runs two kinds of cream machine through one spout. Hits wear it down in DestroyStage; once used
 * up, the new machine picks the cells around it in CheckPop at once, while the others queue with
 * the FSM and find theirs in ChoosePopTargets by the index that OnBoardBuilt looked up. Both then
 * share the landing code, but leave the board at different moments.
 */
#include "board/blockers/single/CreamMachineBlocker.h"

#include <algorithm>

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundUsedUp = 246, kVibratePop = 32, kVibrateCreamDown = 33;
constexpr int kCellsCreamed = 9;

// Whether cream may cover what a hit there reaches first.
bool CheckCreamMachineCanExpandToBlocker(const Blocker& first) {
  const int id = first.Id();
  // Of the top layer only cream passes, as another cover would be in its way; the topmost layer
  // never does.
  if (first.Layer() == BlockLayer::TopTop || (first.Layer() == BlockLayer::Top && !IsCream(id))) return false;
  return !first.IsMultiTiledCom() && !HasTrait(id, KindTrait::NeverDestroyed) &&
         !HasTrait(id, KindTrait::NoCream);
}

}  // namespace

const Spout::Style& CreamMachineBlocker::GetStyle() const {
  static constexpr Style staged{.Pop_Time = 0.016f,
                                .PopEnd_Time = 0.016f,
                                .PopY_Offset = 1.42f,
                                .Min_Fly_Time = 0.5f,
                                .Use_Min_Fly_Time = true,
                                .Fly_TrailPath = "CreamTrail"};
  // A copy of the staged style in which only the shortest flight differs, 0.4 s for 0.5 s.
  static constexpr Style atOnce = [] {
    Style style = staged;
    style.Min_Fly_Time = 0.4f;
    return style;
  }();
  return IsCreamMachineNew(Id()) ? atOnce : staged;
}

void CreamMachineBlocker::Reborn(int id, int parent) {
  SpoutBaseBlocker::Reborn(id, parent);
  m_creamIdx = -1;
}

// A belt may have carried it on since the level began.
void CreamMachineBlocker::Remember(BlockerMemory& memory) { memory("CreamIdx", m_creamIdx); }

void CreamMachineBlocker::OnBoardBuilt() {
  // An index that is already known is kept: the machine may no longer stand on the cell that the
  // level lists for it.
  if (m_creamIdx >= 0) return;
  const std::vector<int>& machines = Level().CurrentLevelScriptableData->CreamMachineTileds;
  auto at = std::find(machines.begin(), machines.end(), SelfTiled->Guid());
  // The place in the list is the index: a machine on the second listed cell gets 1 and later
  // creams the cells whose CreamIdx is 1.
  m_creamIdx = at == machines.end() ? -1 : int(at - machines.begin());
}

void CreamMachineBlocker::OnShown() {
  const auto& row = TableData().data;
  // The icon follows the hits taken: with HP 3 in the table and CurHP 1 it is stage 2.
  Mono()->ShowIcon(StageIcon(row.IconId, row.HP - CurHP));
}

Blocker* CreamMachineBlocker::DestroyStage(Tiled* /*tiled*/) {
  if (CurHP > 0) {
    PlayCrushParticle(true);
    // If there is no further stage to step to, the same one is drawn again with its new hit
    // points.
    if (!StepDown()) ShowAnew();
    SetMarkMatch(false);
    return this;
  }
  IsTabDestroy = true;
  Level().Stage().PlayLimitSound(kSoundUsedUp);
  if (IsCreamMachineNew(Id())) {
    CheckPop();
  } else {
    FSM::Instance().AddSecondStageBlockers(this);
  }
  return this;
}

// --- the new machine ---

void CreamMachineBlocker::CheckPop() {
  if (!Level().IsTriggerImmediateEffect()) return;
  std::vector<Tiled*> targets;
  for (int i = 0; i < kCellsCreamed; ++i) {
    Tiled* tiled = Level().Map().GetTiled(SelfTiled->Row() + i / 3 - 1, SelfTiled->Col() + i % 3 - 1);
    if (IsValidCreamMachineTarget(tiled)) targets.push_back(tiled);
  }
  PopOnto(std::move(targets));
}

bool CreamMachineBlocker::IsValidCreamMachineTarget(const Tiled* tiled) const {
  if (!tiled || !tiled->IsValidTiled()) return false;
  // Its own cell passes without the tests below, so cream also lands where the machine stood.
  if (tiled == SelfTiled) return true;
  const Blocker* first = tiled->MatchBlocker();
  return first && !Level().IsSelected(*tiled) && CheckCreamMachineCanExpandToBlocker(*first);
}

// --- the others ---

bool CreamMachineBlocker::ChoosePopTargets() {
  // Without an index no cell is its own, and the list stays as it is.
  if (m_creamIdx < 0) return true;
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (tiled->TiledTableData().CreamIdx != m_creamIdx) continue;
    const Blocker* first = tiled->MatchBlocker();
    // A cell with nothing to hit is taken as well. Jam is passed over, and so is whatever has a
    // top-layer blocker first, cream included.
    if (!first || (!IsJam(first->Id()) && first->Layer() != BlockLayer::Top))
      PopTiledList.push_back(tiled.get());
  }
  return true;
}

// --- it pours ---

void CreamMachineBlocker::OnPlayPopSuccessEffect() { Level().Stage().Vibrate(kVibratePop); }

// Two machines may reach the same cell.
void CreamMachineBlocker::OnPopSucCallBack(Tiled& tiled, int childId) {
  Level().Stage().Vibrate(kVibrateCreamDown);
  const Blocker* cover = tiled.TopBlocker();
  // The second to land finds the cream there, lays none, and only takes its own mark off the cell.
  if (!cover || !IsCream(cover->Id())) tiled.UpdateToSpecial(childId, {});
  RemoveTargetTiledMarked(tiled);
}

void CreamMachineBlocker::OnPopSuccessEnd() {
  // The new machine is merely hidden here, as its cream is still to land; OnPopLanded destroys it.
  // The others end right away.
  if (IsCreamMachineNew(Id())) {
    PlayCrushParticle(true);
    SetActive(false);
  } else {
    End();
  }
}

void CreamMachineBlocker::OnPopLanded() {
  EndPop(true);
  if (IsCreamMachineNew(Id())) RealDestroy(SelfTiled);
}

// The next hit tries again.
void CreamMachineBlocker::OnPopFailEnd() {
  // One point is enough for the next hit to bring it back to zero.
  CurHP = 1;
  SetMarkMatch(false);
  OnPopFailCallBack();
}

}  // namespace board
