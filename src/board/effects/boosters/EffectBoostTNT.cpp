/*
 * Collects in OnStart what a square of five by five cells holds, and breaks it all together in
 * Play. The two share m_matchItems, which has to be complete before Play hands it to DestroyHits.
 * The aimed cell is checked first, CheckOrigin then adds its blocker if the check left it out, and
 * the other 24 cells follow.
 */
#include "board/effects/boosters/EffectBoostTNT.h"

#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"

namespace board {
namespace {

constexpr float kAfterBlast = 0.666f;  // seconds
constexpr int kVibrateTNTStrike = 15;

}  // namespace

void EffectBoostTNT::OnStart() {
  TellLargeEffect(*m_orign, EffType());
  const HitRule rule{.isAddMagicHat = true};
  CheckValidBlockers(m_orign, m_matchItems, rule);
  CheckOrigin();
  for (int row = -2; row <= 2; ++row) {
    for (int col = -2; col <= 2; ++col) {
      if (row == 0 && col == 0) continue;
      CheckValidBlockers(Level().Map().GetTiled(m_orign->Row() + row, m_orign->Col() + col), m_matchItems,
                         rule);
    }
  }
}

// What the player has aimed at is hit even where only the floor under it would be.
void EffectBoostTNT::CheckOrigin() {
  Blocker* first = m_orign->MatchBlocker();
  // Without the search, a blocker that the normal check has listed would lose a hit point here and
  // stand in the list twice.
  if (!first || std::find(m_matchItems.begin(), m_matchItems.end(), first) != m_matchItems.end()) return;
  if (first->IsSticky() || !first->TakesBoosters() || !first->CanReceiveGameplayDamage()) return;
  first->DecrHP();
  first->SetTriggerEffect(true);
  m_matchItems.push_back(first);
}

void EffectBoostTNT::Play() {
  Level().Stage().Vibrate(kVibrateTNTStrike);
  BlockerManager::Instance().AddDestroyBorders();
  core::EventDispatcher::Notify(event::OneStepHasDone);
  // The hits break under the hammer's type, not under BoostTNT.
  DestroyHits(m_matchItems, EffectType::HammerMallet);
  WaitTime = kAfterBlast;
}

}  // namespace board
