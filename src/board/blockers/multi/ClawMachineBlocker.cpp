/*
 * Runs a box of dolls that opens and shuts as moves are counted and gives up a doll for each hit
 * while open. m_totalUsefulComp is the number still inside and CurHP follows it; m_leaving counts
 * those on their way out. DestroyCom calls LetDollOut, which after short delays leads to
 * CollectDoll, and the last doll collected ends the machine.
 */
#include "board/blockers/multi/ClawMachineBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kDolls = 9;
constexpr int kSoundShutter = 570, kSoundClawGoes = 571, kSoundDoll = 911476;
constexpr float kJumps = 0.4f, kBetweenDolls = 0.06f;  // seconds

}  // namespace

void ClawMachineBlocker::Remember(BlockerMemory& memory) { memory("Dolls", m_totalUsefulComp); }

void ClawMachineBlocker::OnCreated(const config::LevelBlockData* saved) {
  FilledBoxBlocker::OnCreated(saved);
  // On a saved board the count stays as it is, since Remember covers it.
  if (!saved) m_totalUsefulComp = kDolls;
  CurHP = m_totalUsefulComp;
  m_leaving = 0;
  m_collected = -1;
  ShowAnew();
}

void ClawMachineBlocker::OnShown() {
  FilledBoxBlocker::OnShown();
  // Dolls leave from the highest number down, so those still jumping follow right after those
  // inside: with 7 inside and 2 leaving, 0 to 8 are seen.
  ShowThings(0, m_totalUsefulComp + m_leaving);
  Mono()->ShowPart("Door", IsClosed());
}

void ClawMachineBlocker::ChangeState(int id) {
  Become(id);
  // Set after Become, so that the doll count holds whatever the new id.
  CurHP = m_totalUsefulComp;
  for (MultiTiledComBlocker* part : SelfComList()) part->RefreshSelfTableData(id);
}

// Under a cover it stays as it is, and where nobody wants its dolls.
void ClawMachineBlocker::OnMoveCounted(bool isLastMove) {
  if (!Level().Map().CheekLevelHaveTarget(BlockerID::claw_machine_open_1_id)) return;
  if (m_totalUsefulComp < 1 || !SelfTiled || SelfTiled->TopBlocker() || SelfTiled->TopTopBlocker()) return;
  // On the last move an open machine stays open, but a closed one may still open.
  if (isLastMove && !IsClosed()) return;
  Level().Stage().PlayLimitSound(kSoundShutter);
  // Read before ChangeState, which alters the answer.
  const bool opens = IsClosed();
  ChangeState(opens ? OpenId() : int(BlockerID::claw_machine_close_id));
  if (Mono()) Mono()->Play(opens ? "spray_open" : "spray_close", opens ? "" : "Door");
  if (opens) return;
  for (MultiTiledComBlocker* part : SelfComList())
    part->CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
}

void ClawMachineBlocker::DecrHP() {
  if (!IsClosed()) FilledBoxBlocker::DecrHP();
}

Blocker* ClawMachineBlocker::DestroyCom(MultiTiledComBlocker& part) {
  if (m_totalUsefulComp < 1 || IsClosed()) return &part;
  PlayCommonAnimation("machine_jump");
  // Lowers the count first, as both the choice below and the CurHP set in ChangeState go by it.
  LetDollOut();
  if (m_totalUsefulComp > 0) {
    ChangeState(OpenId());
    SetMarkMatch(false);  // the same move may hit it again
  } else {
    IsTabDestroy = true;
    CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  }
  return &part;
}

// Empties the machine at one blow. One doll is left for DestroyCom, whose branch for the last doll
// marks the machine as destroyed.
Blocker* ClawMachineBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  if (IsClosed()) return &part;
  while (m_totalUsefulComp > 1) LetDollOut();
  return DestroyCom(part);
}

// Those of one move leave shortly after each other, and the machine with the last of them.
void ClawMachineBlocker::LetDollOut() {
  const int doll = --m_totalUsefulComp;
  if (m_leaving++ == 0) m_hold = FallingHold::Take();
  // Three dolls let out together start at 0, 0.06 and 0.12 seconds, and each is collected 0.4
  // seconds after its start.
  Later(float(m_leaving - 1) * kBetweenDolls, [this, doll] {
    if (Mono()) Mono()->Play("doll_jump", ThingName(doll));
    Level().Stage().PlayLimitSound(kSoundDoll);
    Later(kJumps, [this, doll] { CollectDoll(doll); });
  });
}

void ClawMachineBlocker::CollectDoll(int doll) {
  // Noted before CheckCollect, as the flight copies the doll by this number; the doll is hidden
  // after that.
  m_collected = doll;
  Level().Map().CheckCollect(*this, ThingPosition(doll));
  ShowThing(doll, false);
  if (--m_leaving > 0) return;
  m_hold.Release();
  if (m_totalUsefulComp > 0) return;
  Level().Stage().PlayLimitSound(kSoundClawGoes);
  End();
}

void ClawMachineBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  flight.CollectObj = Mono()->CopyPartToFly(ThingName(m_collected));
}

}  // namespace board
