/*
 * Runs a machine whose id is its state: one closed id, and a chain of open ids linked by ParentId,
 * each standing for a number of balls. A fresh machine stores its open id in m_randomSecondID and
 * closes. Hits then go through DestroyCom, which opens it, throws a ball and steps to the parent,
 * or ends it when no parent is left.
 */
#include "board/blockers/multi/PitchingMachineBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundPitcherOpens = 431, kSoundBall = 432, kSoundPitcherGoes = 433;
constexpr float DELAY_DESTROY_TIME = 0.3f;

}  // namespace

void PitchingMachineBlocker::OnCreated(const config::LevelBlockData* saved) {
  FilledBoxBlocker::OnCreated(saved);
  if (saved) return;
  // This must be read before GoTo, which overwrites the id. If the level placed it closed already,
  // the parent serves as the open id.
  m_randomSecondID = IsClosed() ? ParentId() : Id();
  GoTo(BlockerID::pitching_machine_g_id);
}

void PitchingMachineBlocker::Remember(BlockerMemory& memory) { memory("RandomSecondID", m_randomSecondID); }

int PitchingMachineBlocker::BallCount() const {
  // The open ids have to be consecutive: an id two above pitching_machine_a_id means three balls.
  return (IsClosed() ? m_randomSecondID : Id()) - BlockerID::pitching_machine_a_id + 1;
}

void PitchingMachineBlocker::OnShown() {
  FilledBoxBlocker::OnShown();
  ShowThings(0, BallCount());
  Mono()->ShowPart("Door", IsClosed());
}

void PitchingMachineBlocker::GoTo(int id) {
  Become(id);
  // A new id means a new table row, so the hits and the data of the parts are renewed with it.
  CurHP = TableData().data.HP;
  for (MultiTiledComBlocker* part : SelfComList()) part->RefreshSelfTableData(id);
}

void PitchingMachineBlocker::Open() {
  ShowEffect("TennisServerBlockDoorOpen");
  Level().Stage().PlayLimitSound(kSoundPitcherOpens);
  GoTo(m_randomSecondID);
}

void PitchingMachineBlocker::ThrowBall() {
  PlayCommonAnimation("tennis_throw");
  // BallCount follows the id, so the ball must be thrown before GoTo moves on to the parent.
  Level().Map().CheckCollect(*this, ThingPosition(BallCount() - 1));
  TakeOut(BallCount() - 1, "TennisServerBlockBall");
  Level().Stage().PlayLimitSound(kSoundBall);
}

// The last ball is counted as the machine goes.
Blocker* PitchingMachineBlocker::DestroyCom(MultiTiledComBlocker& part) {
  if (!IsClosed() && ParentId() < 1) {
    IsTabDestroy = true;
    m_hold = FallingHold::Take();
    TakeOut(0, "TennisServerBlockBall");
    Level().Stage().PlayLimitSound(kSoundBall);
    Later(DELAY_DESTROY_TIME, [this] {
      Level().Stage().PlayLimitSound(kSoundPitcherGoes);
      End();
    });
    return &part;
  }
  if (IsClosed()) {
    Open();
  } else {
    ThrowBall();
    GoTo(ParentId());
  }
  SetMarkMatch(false);  // the same move may hit it again
  return &part;
}

Blocker* PitchingMachineBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  if (IsClosed()) Open();
  // Throws all balls but the last. The machine is then open and without a parent, so DestroyCom
  // takes its ending branch.
  while (ParentId() > 0) {
    ThrowBall();
    GoTo(ParentId());
  }
  return DestroyCom(part);
}

}  // namespace board
