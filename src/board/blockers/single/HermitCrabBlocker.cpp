/*
 * Moves a crab through two timed scenes, ComeOut and GoIn, with idle clips in between. In both,
 * m_stepTimer drives the steps within the scene and m_endTimer its last act: Idle after coming
 * out, RealDestroy after going in. A hit leads to GoIn only while m_isChangingState is false.
 */
#include "board/blockers/single/HermitCrabBlocker.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

// Seconds: until it breaks through the sand, until it can be hit, and until it sits; until it is under the
// sand, and until that lies still again.
constexpr float kBreaksThrough = 0.18f, kCanBeHit = 0.38f, kSits = 0.83f, kIsIn = 0.3f, kIsGone = 0.5f;
constexpr int kSoundIn = 665, kSoundOut = 666;

}  // namespace

void HermitCrabBlocker::Reborn(int id, int parent) {
  Blocker::Reborn(id, parent);
  m_isChangingState = false;
}

void HermitCrabBlocker::ShowSand(std::string_view effect) {
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect(effect, LocalPosition());
}

// The flag drops after 0.18 + 0.2 = 0.38 seconds, while Idle waits until 0.83, so a hit can count
// before the idle clips start.
void HermitCrabBlocker::ComeOut() {
  m_isChangingState = true;
  PlayCommonAnimation("hermit_crab_out");
  m_stepTimer.Start(kBreaksThrough, [this] {
    Level().Stage().PlayLimitSound(kSoundOut);
    ShowSand("HermitCrabSandDestroy_out");
    m_stepTimer.Start(kCanBeHit - kBreaksThrough, [this] { m_isChangingState = false; });
  });
  m_endTimer.StartHolding(kSits, [this] { Idle(); });
}

Blocker* HermitCrabBlocker::DestroyStage(Tiled* /*tiled*/) {
  if (m_isChangingState) {
    // Gives back the hit that came too early, so that a later one can still send the crab in.
    CurHP = 1;
    SetMarkMatch(false);
  } else {
    GoIn();
  }
  return this;
}

void HermitCrabBlocker::GoIn() {
  IsTabDestroy = true;
  m_idle.Stop();
  PlayCommonAnimation("hermit_crab_in");
  Level().Stage().PlayLimitSound(kSoundIn);
  ShowSand("HermitCrabSandDestroy_in");
  // It leaves the cell at 0.3 seconds, 0.2 before RealDestroy.
  m_stepTimer.Start(kIsIn, [this] { SelfTiled->RemoveBlocker(this, true); });
  m_endTimer.StartHolding(kIsGone, [this] { RealDestroy(SelfTiled); });
}

void HermitCrabBlocker::Idle() {
  m_idle.Start({"hermit_crab_idle", "hermit_crab_waves", "hermit_crab_waves", "hermit_crab_hides",
                "hermit_crab_hides"});
}

}  // namespace board
