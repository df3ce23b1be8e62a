/*
 * Counts hits down, then strikes a set of cells together. At zero, DestroyStage takes a hold on
 * falling and after a short wait CheckFly picks the cells, reserves them and starts the
 * JellyfishCrush effect. OnEffectCtrlCallback releases the cells and removes the jellyfish.
 * m_popTiledLst carries the choice from one to the other, so it must stay unchanged while the
 * strike runs.
 */
#include "board/blockers/single/JellyfishBlocker.h"

#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/effects/targets/BestMatchFacade.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kArms = 8, kArmsOfSmall = 5;
constexpr float kLooksRound = 0.16f, kGivesUp = 0.5f;  // seconds
constexpr int kHitSounds[] = {253, 252, 168}, kSoundStrikes = 254, kVibrateStrikes = 140;

bool CanStrike(const Tiled& tiled) {
  // A cell that is already selected is refused, which keeps two strikes from choosing it from the
  // wish list.
  const Blocker* first = tiled.IsValidTiled() && !Level().IsSelected(tiled) ? tiled.MatchBlocker() : nullptr;
  return first && !HasTrait(first->Id(), KindTrait::NeverSelected) &&
         !HasTrait(first->Id(), KindTrait::Closed);
}

}  // namespace

// Hits count only while IsTriggerImmediateEffect() holds; DestroyStage asks the same again.
void JellyfishBlocker::DecrHP() {
  if (!IsGone() && Level().IsTriggerImmediateEffect()) Blocker::DecrHP();
}

Blocker* JellyfishBlocker::DestroyStage(Tiled* /*tiled*/) {
  if (!Level().IsTriggerImmediateEffect()) return this;
  // CurHP has already been lowered here: 2 or more plays 168, 1 plays 252 and 0 plays 253.
  Level().Stage().PlayLimitSound(kHitSounds[std::clamp(CurHP, 0, 2)]);
  PlayCrushParticle(false);
  ShowAnew();
  if (CurHP < 1) {
    Marked = IsTabDestroy = true;
    CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
    m_hold = FallingHold::Take();
    Later(kLooksRound, [this] { CheckFly(); });
  }
  SetMarkMatch(false);  // the same move may hit it again
  return this;
}

// --- it strikes ---

// What the level wants first, by lot, and then the best cells that there are.
std::vector<Tiled*> JellyfishBlocker::FindPopTileds() const {
  const size_t arms = Id() == BlockerID::jelly_fish_2_id ? kArmsOfSmall : kArms;
  // Prescribed targets replace the whole choice, even if there are fewer of them than arms.
  std::vector<Tiled*> chosen = SpoutTargets::Prescribed(int(arms));
  if (!chosen.empty()) return chosen;
  // A reference to the shared list: cells chosen below are struck off it for later jellyfish too,
  // while those that can't be struck now stay on it.
  std::vector<int>& first = Obstacles().JellyfishFirstTargetList;
  std::vector<int> open;
  for (int guid : first) {
    const Tiled* tiled = Level().Map().GetTiledByGUID(guid);
    if (tiled && tiled != SelfTiled && CanStrike(*tiled)) open.push_back(guid);
  }
  // With 8 arms and 3 open cells, all 3 are taken in random order and 5 are left for the
  // best-match search.
  while (chosen.size() < arms && !open.empty()) {
    const int guid = open[size_t(Level().RandomRange(0, int(open.size())))];
    std::erase(open, guid);
    std::erase(first, guid);
    chosen.push_back(Level().Map().GetTiledByGUID(guid));
  }
  if (chosen.size() < arms) {
    const auto best = BestMatchFacade::GetBestTiledForJellyFish(int(arms - chosen.size()), chosen,
                                                                JuiceFlow::IsOn(*SelfTiled));
    chosen.insert(chosen.end(), best.begin(), best.end());
  }
  for (const Tiled* tiled : chosen) Level().Log().AddTargetTiled(tiled->Guid());
  return chosen;
}

void JellyfishBlocker::CheckFly() {
  m_popTiledLst = FindPopTileds();
  for (Tiled* tiled : m_popTiledLst) {
    Level().SelectTiled(*tiled);
    tiled->SetSquareTarget(true);  // the strike takes this back
  }
  PlayCommonAnimation("jellyfish_strikes");
  // With nothing to strike, no effect would call back, so the timer leads to the same ending.
  if (m_popTiledLst.empty()) return Later(kGivesUp, [this] { OnEffectCtrlCallback(); });
  Level().Stage().PlayLimitSound(kSoundStrikes);
  Level().Stage().Vibrate(kVibrateStrikes);
  // The reference is tested because the jellyfish may be gone when the effect ends.
  EffectController& strike = EffectControllerFactory::PopController([self = BlockerRefTo(this)] {
    if (self) self->OnEffectCtrlCallback();
  });
  strike.CreateEffect(EffectType::JellyfishCrush, SelfTiled, m_effData, {.tileds = m_popTiledLst});
  strike.Execute();
}

void JellyfishBlocker::OnEffectCtrlCallback() {
  // Takes back the selection made in CheckFly, and has to do so before the list is cleared.
  for (const Tiled* tiled : m_popTiledLst) Level().DeselectTiled(*tiled);
  m_popTiledLst.clear();
  RealDestroy(SelfTiled);
}

}  // namespace board
