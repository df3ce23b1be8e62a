/*
 * Wraps a piece whose id is kept in m_curParent and reached through Held(). DestroyStage turns
 * jelly_02 into jelly_01, and jelly_01 into the held piece itself. DestroyAll takes the layers and
 * the piece together, except for a penguin. At an exit for the held piece, StopFalling starts a
 * timer that hits the jelly until it is gone or replaced.
 */
#include "board/blockers/single/JellyBlocker.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/BlockerMemory.h"
#include "board/cells/Contains.h"
#include "board/cells/Tiled.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

constexpr float kMatchesAfterHit = 0.5f, kBreaksAtExit = 0.1f;  // seconds after a hit, after it has landed
constexpr int kSoundCrack = 48;

}  // namespace

void JellyBlocker::OnCreated(const config::LevelBlockData*) {
  // An id below 1 means the level names no piece, so a colour is picked for this cell.
  if (Held() < 1) Held() = Level().Colors.NoMatchColor(*SelfTiled);
  ShowAnew();
}

void JellyBlocker::Remember(BlockerMemory& memory) { memory("color", Held()); }

// Held pieces that aren't a base colour, such as a penguin, report 0.
int JellyBlocker::Color() const { return IsBaseColor(m_curParent) ? m_curParent : 0; }

void JellyBlocker::RefreshColor(int color) {
  Held() = color;
  ShowAnew();
}

void JellyBlocker::OnShown() {
  if (const BlockScriptableData* held = GetBlockData(Held())) Mono()->ShowIcon(held->data.IconId);
  Mono()->ShowPart("jelly2", Id() == BlockerID::jelly_02);
  Mono()->ShowPart("jelly1", Id() == BlockerID::jelly_01);
}

Blocker* JellyBlocker::DestroyStage(Tiled* tiled) {
  if (!tiled) return nullptr;
  PlayCrushParticle(true);
  Level().Stage().PlayLimitSound(kSoundCrack);
  if (Id() != BlockerID::jelly_02) return ReleasePiece(*tiled);
  Become(BlockerID::jelly_01);
  PlayCommonAnimation("jelly_born_shake");
  DelayCheck(kMatchesAfterHit);
  return this;
}

Blocker* JellyBlocker::ReleasePiece(Tiled& tiled) {
  // The order matters: the piece is built while Held() can still be read, and enters the slot only
  // after the jelly is destroyed, so that removal can't take it out again.
  Blocker* piece = BlockerManager::Instance().Build(Held(), &tiled);
  ImediateDestroyWithoutTriggerFalling(true, false, true);
  tiled.CanMoveBlocker = piece;
  // A piece freed on its exit is collected at once instead of waiting for another fall.
  if (piece->CanRecycle()) tiled.RecyleIngredients();
  piece->DelayCheck(kMatchesAfterHit);
  return piece;
}

Blocker* JellyBlocker::DestroyAll(Tiled* tiled) {
  if (Id() == BlockerID::jelly_02) PlayCrushParticle(true);
  Become(BlockerID::jelly_01);
  return DestroyWithPiece(tiled);
}

Blocker* JellyBlocker::DestroyWithPiece(Tiled* tiled) {
  // Without a cell there is nowhere to put the penguin, so the jelly is simply destroyed.
  return tiled && IsPenguin(Held()) ? ReleasePiece(*tiled) : RealDestroy(tiled);
}

bool JellyBlocker::IsAtExit() const {
  return SelfTiled && Contains(SelfTiled->TiledTableData().recylceList, m_curParent);
}

// Where what is in it leaves the board, it breaks by itself, one layer after the other.
void JellyBlocker::StopFalling(Direction toDir) {
  Blocker::StopFalling(toDir);
  if (IsAtExit()) BreakAfter(kBreaksAtExit);
}

void JellyBlocker::BreakAfter(float seconds) {
  if (m_destroyTimer) return;
  m_destroyTimer.StartHolding(seconds, [this, seconds] {
    // Goes on only while the same jelly survives the hit. Jelly_02 stays as jelly_01 and gets
    // another round; the next hit returns the freed piece, which ends the chain.
    if (SelfTiled && Destroy(SelfTiled) == this && !IsGone()) BreakAfter(seconds);
  });
}

void JellyBlocker::OnPlayDropEndAnimation(Direction dir) {
  Blocker::OnPlayDropEndAnimation(dir);
  Mono()->PlayQueued("jelly_idle");
}

}  // namespace board
