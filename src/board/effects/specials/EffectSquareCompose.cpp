/*
 * Lets planes bring a line or area piece to a target and set it off there, as a new effect in a
 * controller of its own. EffectSquareCompose launches through the base, counts the effects still
 * playing in m_carried, and ends when planes, blast and carried effects are over. The other two
 * classes are those carried effects: the line fires from the target cell, the bomb clears the area
 * round it, and both can give what stands there a hit of its own.
 */
#include "board/effects/specials/EffectSquareCompose.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/effects/EffectTable.h"
#include "board/effects/targets/WithEffectBestMatchFilter.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

// What stands at the target takes a hit of its own, besides those of the line or area.
void HitTarget(Tiled& tiled) {
  Blocker* first = tiled.MatchBlocker();
  if (!first || first->Falling || first->CurHP < 1 || !tiled.IsCanCrushBottomBlocker()) return;
  first->DecrHP();
  first->OnLineCrushTrigger();
}

}  // namespace

// --- EffectSquareCompose ---

void EffectSquareCompose::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                EffectArgs args) {
  EffectSquareBase::Reset(orign, std::move(callback), data, std::move(args));
  MarkPartner(*m_args.other);
  const Blocker* piece = m_orign->CanMoveBlocker;
  // The planes carry whichever of the two is not the square, so the swap may come from either
  // side. Both cells must hold a piece here.
  m_TargetSpType = (IsSquareBlocker(piece->Id()) ? m_args.other->CanMoveBlocker : piece)->Id();
  m_carried = 0;
  m_carriedData = {};
}

void EffectSquareCompose::OnStart() {
  InitTableData(m_effType == EffectType::SquareLineCompose ? 17 : 16);
  EffectSquareBase::OnStart();
  HideBoth();
}

void EffectSquareCompose::OnArrivedTargetTiled(SquareTarget& target) {
  // Raised before OnArrived lowers m_flying, so there is no gap between the two counts. After the
  // last landing m_flying is 0 but m_carried is 1, and the run waits for
  // OnSquareComposeEffectFinished.
  ++m_carried;
  EffectController& controller = EffectControllerFactory::PopController(
      [this, from = target.reachFrom, reachOf = std::exchange(target.reachOf, 0)] {
        // reachOf was taken out of the target before OnArrived releases it, so this call comes
        // when the carried effect is over, not at the landing.
        if (reachOf) RemoveSuperSquareForbidSelect(*from, reachOf);
        OnSquareComposeEffectFinished();
      });
  if (m_carriesJuice) Juice().Bring(*m_orign, *target.tiled);
  const bool isLine = m_effType == EffectType::SquareLineCompose;
  controller.CreateEffect(isLine ? EffectType::SquareLineCrush : EffectType::SquareAreaCrush, target.tiled,
                          m_carriedData, {.id = m_TargetSpType});
  controller.Execute();
}

void EffectSquareCompose::OnSquareComposeEffectFinished() {
  --m_carried;
  core::EventDispatcher::Notify(event::OneStepHasDone);
  CheckStepEnd();
}

// --- EffectSquareLineCrush ---

void EffectSquareLineCrush::Play() {
  Level().Stage().PlayLimitSound(kSoundLine);
  FireLine(*m_orign, IsVLineBlocker(m_args.id) ? Direction::Down : Direction::Left);
  core::EventDispatcher::Notify(event::OneStepHasDone);
  HitTarget(*m_orign);
}

// --- EffectSquareAreaCrush ---

void EffectSquareAreaCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                  EffectArgs args) {
  EffectAreaBase::Reset(orign, std::move(callback), data, std::move(args));
  Blocker* first = m_orign->MatchBlocker();
  const bool isSpecial = first && !first->Falling && first->IsNoColor();
  // Read before MarkPiece: a special that was already going off is left alone in Finish, with no
  // second hit.
  m_isBackCrushState = isSpecial && first->CrushState;
  if (isSpecial) MarkPiece(first);
}

void EffectSquareAreaCrush::OnStart() {
  InitTableData(2);
  FindCenterMatch(false);
}

void EffectSquareAreaCrush::Play() {
  BlockerManager::Instance().AddDestroyBorders();
  Level().Stage().PlayLimitSound(kSoundArea);
  Level().Stage().Vibrate(kVibrateArea);
  if (m_row) {
    m_explEffect.Show(m_row->PlayAniName, m_orign->LocalPosition());
    m_explEffect.StartExpl(m_orign->LocalPosition(), StillThere(m_matchItems), {.force = m_row->AroundForce});
    WaitTime = m_row->PlayWaitTime;
    m_shakeTimer.Start(SHAKE_WAIT_TIME, [] { Level().Map().PlayShake(false); });
  }
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

void EffectSquareAreaCrush::Finish() {
  m_data->isSucced = true;
  m_explEffect.Recycle(kBangTrail);
  AgainTryMatch();
  Blocker* first = m_orign->MatchBlocker();
  if (first && !m_isBackCrushState) {
    if (first->IsNoColor()) {
      first->CrushState = false;
      first->SetMarkMatch(false);
    }
    HitTarget(*m_orign);
  }
  DestroyArea(EffectType::SquareAreaCrush);
  End();
}

}  // namespace board
