// The states of a move that wait for the board to rest.
#include "board/moves/FSStates.h"

#include <algorithm>

#include "board/blockers/core/SpoutTargets.h"
#include "board/blockers/core/water/DuckWaterSpreadManager.h"
#include "board/falling/FallingManager.h"
#include "board/falling/ISpoutBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "engine/loop/Time.h"

namespace board {
namespace {

constexpr float kBetweenSpecials = 0.25f;  // seconds

}  // namespace

void FSFalling::OnStart() { FallingManager::Instance().StartFalling(*this); }

// --- FSInitFalling ---

void FSInitFalling::Reset() {
  // IsOver reads a row below zero as finished, so a reset state counts as over until OnStart sets
  // a row.
  m_row = -1;
  m_rows.Stop();
}

void FSInitFalling::OnStart() {
  const auto& cells = Level().Map().TiledArray();
  if (std::none_of(cells.begin(), cells.end(), [](const auto& tiled) { return tiled->CanGoIn(); }))
    return OnFinish();
  // Set before StartFalling, so that IsOver already answers no while rows are still to come.
  m_row = Level().Map().MaxRow() - 1;
  m_rows.StartEach([this] { return TriggerRow(); });
  FallingManager::Instance().StartFalling(*this);
}

// One step of the row timer. With a MaxRow of 9 it goes through rows 8 to 0; after row 0, m_row is
// -1, which makes it return false and IsOver true.
bool FSInitFalling::TriggerRow() {
  for (int col = TiledMap::MAX_COL - 1; col >= 0; --col) {
    Tiled* tiled = Level().Map().GetTiled(m_row, col);
    if (tiled->CanGoIn()) FallingManager::Instance().TriggerFalling(tiled);
  }
  return --m_row >= 0;
}

// --- FSEndPreMatch ---

void FSEndPreMatch::Reset() {
  m_timer.Stop();
  m_hold.Release();
}

void FSEndPreMatch::OnStart() {
  // Taken before the falling state starts and released in Step or Reset, so it also covers the
  // pauses between two special pieces.
  m_hold = FallingHold::Take();
  StateFactory::Create<FSFalling>().Start(this);
  FireNext();
  m_untilNext = kBetweenSpecials;
  m_timer.StartEach([this] { return Step(); });
}

bool FSEndPreMatch::Step() {
  if (!FSM::Instance().NextSpecialToFire()) {
    m_hold.Release();
    return false;
  }
  m_untilNext -= engine::Time::StepLength();
  if (m_untilNext > 0) return true;
  // The wait starts anew without carrying the overshoot: with steps of 0.1 s, 0.25 runs down to
  // -0.05 on the third step, then is 0.25 again.
  m_untilNext = kBetweenSpecials;
  FireNext();
  return true;
}

void FSEndPreMatch::FireNext() {
  Tiled* tiled = FSM::Instance().NextSpecialToFire();
  // A piece that is falling or marked is passed over without being recorded as fired; the next
  // attempt comes a quarter of a second later.
  if (!tiled || tiled->CanMoveBlocker->Falling || tiled->CanMoveBlocker->IsMarked()) return;
  // Recorded before the effect starts, so that whatever runs inside it already finds the piece
  // listed.
  FSM::Instance().AddFired(tiled->CanMoveBlocker->Guid());
  StartTriggerEffect(*tiled);
}

// --- FSSecondStageBlockers ---

void FSSecondStageBlockers::OnStart() {
  m_needFalling = false;
  // A copy, because OnPopEnd erases from the FSM's own list, and a Pop that calls back at once
  // would otherwise upset the loops below.
  const std::vector<ISpoutBlocker*> blockers = FSM::Instance().SecondStageBlockers();
  // The full number stands before the first Pop, so an early callback can't be taken for the last
  // one.
  m_totalCount = int(blockers.size());
  if (blockers.empty()) return OnFinish();

  LevelContext& level = Level();
  std::vector<Tiled*> free = level.Map().GetAllBlockByType(BlockType::BaseBlock);
  std::vector<int> ids;
  for (ISpoutBlocker* blocker : blockers) {
    if (std::find(ids.begin(), ids.end(), blocker->SpoutId()) == ids.end()) ids.push_back(blocker->SpoutId());
  }
  for (int id : ids) {
    // While this is 0, the first blocker of the id that needs a count supplies its NormalPopCount,
    // and the others of that id reuse it.
    int count = PopCountOf(id, 0);
    for (auto at = blockers.rbegin(); at != blockers.rend(); ++at) {
      ISpoutBlocker& blocker = **at;
      if (blocker.SpoutId() != id) continue;
      blocker.PopTiledList.clear();
      if (blocker.ChoosePopTargets()) {
        for (Tiled* tiled : blocker.PopTiledList) std::erase(free, tiled);
      } else {
        if (count == 0) count = blocker.NormalPopCount();
        ChooseTargets(blocker, count, free);
      }
      blocker.Pop([this, &blocker](bool needFalling) { OnPopEnd(blocker, needFalling); });
    }
  }
}

// As many free cells as it throws things, or none when there are too few.
void FSSecondStageBlockers::ChooseTargets(ISpoutBlocker& blocker, int count, std::vector<Tiled*>& free) {
  LevelContext& level = Level();
  // The pool shrinks from blocker to blocker: with 5 free cells and a count of 3, one draw leaves
  // 2, so the next blocker draws none, yet it is still popped and counted.
  if (int(free.size()) < count) return;
  blocker.PopTiledList = SpoutTargets::Prescribed(count);
  if (!blocker.PopTiledList.empty()) return;
  for (int i = 0; i < count; ++i) {
    auto chosen = free.begin() + level.RandomRange(0, int(free.size()));
    level.Log().AddTargetTiled((*chosen)->Guid());
    blocker.PopTiledList.push_back(*chosen);
    free.erase(chosen);
  }
}

void FSSecondStageBlockers::OnPopEnd(ISpoutBlocker& blocker, bool needFalling) {
  m_needFalling |= needFalling;
  std::erase(FSM::Instance().SecondStageBlockers(), &blocker);
  // The last blocker to end moves the state on, so each Pop has to call back exactly once. A
  // single request for falling among them is enough.
  if (--m_totalCount > 0) return;
  if (m_needFalling) {
    FallingManager::Instance().StartFalling(*this);
  } else {
    OnFinish();
  }
}

void FSSecondStageBlockers::OnFinish() {
  if (FSM::Instance().OnFinishCheck(*this)) return;
  Level().SetMovingCanMatch(true);
  FSBase::OnFinish();
}

// --- FSDuckWaterSpread ---

void FSDuckWaterSpread::OnStart() {
  DuckWaterSpreadManager::Instance().WaitForIdle([this] { FallingManager::Instance().StartFalling(*this); });
}

// Pieces that match as they settle may have opened the way further.
void FSDuckWaterSpread::OnFinish() {
  // Waits again before OnFinishCheck is asked, so what follows is decided with the water idle.
  if (DuckWaterSpreadManager::Instance().IsBusy()) return OnStart();
  if (!FSM::Instance().OnFinishCheck(*this)) FSBase::OnFinish();
}

// --- FSShuffle ---

void FSShuffle::OnShuffleEnd(bool isNeedCheckMatch) {
  FallingManager& falling = FallingManager::Instance();
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (!tiled->IsValidTiled() || !tiled->CanMoveBlocker) continue;
    Tiled* below = tiled->GetNextTiled();
    if (below && below->CanArrive(tiled.get()) && below->CheckCanArriveFromLineTiled(tiled.get(), true)) {
      // The cell to be filled is triggered, not the one the piece leaves.
      falling.TriggerFalling(below);
    } else if (isNeedCheckMatch) {
      tiled->CanMoveBlocker->DelayCheck(0.1f);
    }
  }
  falling.StartFalling(*this);
}

void FSShuffle::OnFinish() {
  if (!FSM::Instance().OnFinishCheck(*this)) FSBase::OnFinish();
}

}  // namespace board
