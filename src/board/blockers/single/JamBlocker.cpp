/*
 * Runs the flow of jam into a neighbouring cell. SpreadTo marks both cells, hits the piece there
 * and starts two timers; UpdateToJam turns the cell into jam and takes back the marks and the hold
 * on falling. m_destTiled is set while a flow is under way.
 */
#include "board/blockers/single/JamBlocker.h"

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/moves/FSM.h"

namespace board {
namespace {

constexpr float kOpensEntry = 0.5f, JAM_BRON_TIME = 0.816f;  // seconds
constexpr int kSoundSpreads = 109;

}  // namespace

void JamBlocker::Reborn(int id, int parent) {
  Blocker::Reborn(id, parent);
  m_destTiled = nullptr;
}

bool JamBlocker::SpreadTo(Tiled& dest, Direction way) {
  constexpr std::string_view kClips[] = {"", "split_down", "split_up", "split_left", "split_right"};
  m_hold = FallingHold::Take();
  Level().Stage().PlayLimitSound(kSoundSpreads);
  PlayCommonAnimation(kClips[size_t(way)]);
  m_destTiled = &dest;
  SelfTiled->SetMarked(true);
  dest.SetMarked(true);
  dest.CanMoveBlocker->Marked = true;
  dest.CanMoveBlocker->DecrHP();
  m_waitSplitAniBeforeTimer.Start(kOpensEntry, [this] {
    m_destTiled->JamJumpEntry = true;
    m_destTiled->CheckTriggerFall(true);
  });
  m_waitSplitAniTimer.Start(JAM_BRON_TIME, [this] { UpdateToJam(); });
  return true;
}

void JamBlocker::UpdateToJam() {
  // Cleared first, so the flow is completed once, whether the timer, DestroyStage or OnDestroyObj
  // gets here first.
  Tiled* dest = std::exchange(m_destTiled, nullptr);
  if (!dest) return;
  // This timer's callback uses m_destTiled, which is null from now on, so it must not fire any
  // more.
  m_waitSplitAniBeforeTimer.Stop();
  m_waitSplitAniTimer.Stop();
  if (SelfTiled) SelfTiled->SetMarked(false);
  dest->SetMarked(false);
  dest->JamJumpEntry = false;
  // The piece that was hit may be gone by now.
  if (dest->CanMoveBlocker) dest->CanMoveBlocker->Marked = false;
  dest->UpdateToSpecial(Id(), {.playRebound = false, .needTarget = false, .isShowDes = false});
  m_hold.Release();
}

// What has begun to flow arrives, though its source is eaten.
Blocker* JamBlocker::DestroyStage(Tiled* tiled) {
  FSM::Instance().IsDestroyJam = true;
  UpdateToJam();
  return RealDestroy(tiled);
}

void JamBlocker::OnDestroyObj(bool isQuit) {
  // With isQuit set the flow is dropped and the neighbour isn't changed.
  if (!isQuit) UpdateToJam();
  Blocker::OnDestroyObj(isQuit);
}

}  // namespace board
