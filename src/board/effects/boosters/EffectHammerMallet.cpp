#include "board/effects/boosters/EffectHammerMallet.h"

#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/cells/Tiled.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr float kAfterBlow = 0.666f;  // seconds
constexpr int kVibrateStrike = 13;

// Some can't be broken by force; a part that no hit reaches belongs to one of them.
bool IsSpared(const Blocker& blocker) {
  return blocker.IsSticky() || !blocker.TakesBoosters() || (blocker.IsMultiTiledCom() && !blocker.CanMatch());
}

}  // namespace

void EffectHammerMallet::OnStart() {
  CheckValidBlockers(m_orign, m_matchItems, {.isAddMagicHat = true});
  Blocker* first = m_orign->MatchBlocker();
  if (!first || IsSpared(*first)) return;
  if (std::find(m_matchItems.begin(), m_matchItems.end(), first) == m_matchItems.end())
    AddHit(*first, m_matchItems);
}

void EffectHammerMallet::Play() {
  BlockerManager::Instance().AddDestroyBorders();
  core::EventDispatcher::Notify(event::OneStepHasDone);
  Level().Stage().Vibrate(kVibrateStrike);
  DestroyHits(m_matchItems, m_effType);
  WaitTime = kAfterBlow;
}

}  // namespace board
