/*
 * Breaks all pieces of one colour together after the beams have reached them. The colour is that
 * of the partner or, without one, the most frequent on the board. MatchCheck takes HP from the
 * pieces and chooses their cells, the base sends the beams, and Finish destroys what has piled up
 * in m_matchItems, with the lollipop and the partner added.
 */
#include "board/effects/specials/EffectSameColorBase.h"

#include "board/blockers/core/SpecialBlockers.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kSoundCracked = 27, kSoundCrush = 69, kVibrateFinished = 157;

}  // namespace

void EffectSameColorBase::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                EffectArgs args) {
  EffectSameColorInterface::Reset(orign, std::move(callback), data, std::move(args));
  MarkPiece(m_orign->CanMoveBlocker);
  // With no partner the colour stays 0 from the base's Reset, and Play picks one.
  if (const Blocker* plain = Partner()) m_mostId = plain->Color();
}

void EffectSameColorBase::OnStart() {
  InitTableData(IsSuper() ? 18 : 5);
  if (Blocker* plain = Partner()) plain->DelayCheck(0);
  EffectSameColorInterface::OnStart();
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

void EffectSameColorBase::Play() {
  // No beams are needed here, because the finish condition is already true while the level is
  // being skipped.
  if (IsSkipping()) return;
  if (m_mostId < 1) m_mostId = Level().Map().GetMostBaseID({});
  if (m_samecolor) m_samecolor->SetColor(m_mostId);
  FindTargets();
  m_matchSuccess = true;
  CreateEffect();
  Level().Stage().PlayLimitSound(kSoundCracked);
}

void EffectSameColorBase::MatchCheck(int color) {
  for (Blocker* blocker : Level().Map().GetBlocksByBaseID(color, true)) {
    m_matchItems.push_back(blocker);
    if (blocker->CurHP < 1) continue;
    // The HP goes when the piece is chosen, not when it breaks. MatchCheck runs again after an
    // arrival, and a piece that went from 1 to 0 gets no second beam.
    blocker->DecrHP();
    blocker->SetMatchEffectType(m_effType);
    Choose(*blocker->SelfTiled);
  }
}

void EffectSameColorBase::Finish() {
  EndBeams();
  Blocker* lollipop = m_orign->CanMoveBlocker;
  if (lollipop) lollipop->CrushState = false;
  if (IsSkipping()) return End();
  for (Tiled* tiled : m_tiledlst) {
    if (tiled->CanMoveBlocker) CheckBottomMatch(*tiled->CanMoveBlocker, m_matchItems);
    // The cells are freed after their bottoms have been checked, since that check needs the piece
    // still in place.
    Release(*tiled);
  }
  Level().Stage().PlayOneShot(kSoundCrush);
  m_data->isSucced = true;
  AgainTryMatch();
  if (lollipop) {
    Blocker* plain = Partner();
    // A partner that a beam has chosen is in the list already and has lost HP; this catches one
    // that was never reached.
    if (plain && plain->CurHP > 0) {
      CheckBottomMatch(*plain, m_matchItems);
      m_matchItems.push_back(plain);
    }
    lollipop->SetMatchEffectType(m_effType);
    m_matchItems.push_back(lollipop);
    CheckBottomMatch(*lollipop, m_matchItems);
  }
  Level().Map().DestroyBlockers(StillThere(m_matchItems), m_effType);
  ResetBlockTriggerEffect(m_matchItems);
  Level().Stage().Vibrate(kVibrateFinished);
  End();
}

}  // namespace board
