/*
 * Runs the blast of one area piece and of two swapped together. Both collect their hits in
 * OnStart, show them in Play and carry them out in Finish. The pair can have an extra wave before
 * that: a timer destroys it through a separate controller and then sets up the second wave, which
 * Finish destroys. SameColorTriggeringCount is raised shortly before that last blast and has to
 * come down again whether the effect finishes or is recovered.
 */
#include "board/effects/specials/EffectAreaCrush.h"

#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/effects/EffectTable.h"
#include "board/effects/views/ComposeViews.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"

namespace board {
namespace {

// Seconds.
constexpr float EFFECT_DELAY_TIME = 1.7f, kBetweenAreaWaves = 0.05f;
// Shares of the time between a wave's flash and its hit.
constexpr float SECOND_WAVE_PAUSE_ANIM_DELAY = 0.7f, SECOND_WAVE_FIND_MATCH_DELAY = 0.2f;

constexpr const char* kOneOfMany = "SameColorAreaBang";
constexpr int kSoundBigBombShake = 55, kSoundBigBombExplode = 68;
constexpr int kVibrateAreaPair = 28, kVibrateAreaPairBreak = 29;

}  // namespace

// --- EffectAreaCrush ---

void EffectAreaCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) {
  EffectAreaBase::Reset(orign, std::move(callback), data, std::move(args));
  const Blocker* piece = m_orign->CanMoveBlocker;
  MarkPiece(m_orign->CanMoveBlocker);
  // Kept for Finish, when the piece may have gone from the cell.
  m_isBornOfLollipop = piece && piece->IsBornOfLollipop();
}

void EffectAreaCrush::OnStart() {
  InitTableData(2);
  FindCenterMatch(m_isBornOfLollipop);
}

void EffectAreaCrush::Play() {
  BlockerManager::Instance().AddDestroyBorders();
  Level().Stage().Vibrate(kVibrateArea);
  Level().Stage().PlayLimitSound(kSoundArea);
  m_matchSuccess = true;
  Blocker* piece = m_orign->CanMoveBlocker;
  // Without a table row nothing is shown and WaitTime isn't set here, but the hits still land in
  // Finish.
  if (m_row) {
    WaitTime = m_row->PlayWaitTime;
    // The exchange clears the flag as it reads it, so the same piece doesn't show its bang twice.
    if (piece && std::exchange(piece->IsPlayAroundEffect, false)) {
      // Many of those go off at once.
      m_explEffect.Show(m_isBornOfLollipop ? kOneOfMany : m_row->PlayAniName.c_str(),
                        m_orign->LocalPosition());
      m_explEffect.StartExpl(m_orign->LocalPosition(), StillThere(m_matchItems),
                             {.force = m_row->AroundForce});
      piece->SetActive(false);
      m_shakeTimer.Start(SHAKE_WAIT_TIME, [] { Level().Map().PlayShake(false); });
    }
  }
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

void EffectAreaCrush::Finish() {
  m_data->isSucced = true;
  m_explEffect.Recycle(kBangTrail);
  AgainTryMatch();
  // The piece itself joins the hits here. The search for a lollipop's piece passes over its own
  // cell, as it takes just specials that were not made that way, so what lies beneath is added
  // separately.
  if (Blocker* piece = m_orign->CanMoveBlocker) {
    m_matchItems.push_back(piece);
    piece->CrushState = false;
    if (m_isBornOfLollipop) CheckBottomMatch(*piece, m_matchItems);
  }
  if (m_args.other && m_args.other->CanMoveBlocker) m_args.other->CanMoveBlocker->Marked = false;
  DestroyArea(EffectType::AreaCrush);
  CollectCombination();
  End();
}

// --- EffectAreaAndArea ---

void EffectAreaAndArea::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                              EffectArgs args) {
  EffectAreaBase::Reset(orign, std::move(callback), data, std::move(args));
  // The pair relies on m_args.other being set: here, in Play and in DestroyWave it is used without
  // a test.
  for (Tiled* tiled : {m_orign, m_args.other}) MarkPiece(tiled->CanMoveBlocker);
  m_isBombOver = true;
  m_gridLocked = m_isFirstWaveRunning = false;
  m_secondBombTimer.Stop();
}

void EffectAreaAndArea::OnRecovery() {
  EffectAreaBase::OnRecovery();
  m_secondBombTimer.Stop();
  m_composeView.Recycle();
  // For an effect taken back while the count is still raised; after a normal Finish it changes
  // nothing.
  UnlockGridIfNeeded();
}

float EffectAreaAndArea::PlayWaitTime() const { return m_row ? m_row->PlayWaitTime : 0; }

void EffectAreaAndArea::OnStart() {
  InitTableData(6);
  FindMatch();
  Level().Stage().Vibrate(kVibrateAreaPair);
  // With the card this is false and holds back the finish condition, even if the first countdown
  // has run out, until OnSecondWaveStart sets it.
  m_isBombOver = !Level().SuperCardBuff.SuperBomb;
}

void EffectAreaAndArea::Play() {
  BlockerManager::Instance().AddDestroyBorders();
  m_matchSuccess = true;
  PlayWaveExpl(PlayWaitTime());
  WaitTime = PlayWaitTime();
  for (Tiled* tiled : {m_orign, m_args.other}) {
    if (tiled->CanMoveBlocker) tiled->CanMoveBlocker->SetActive(false);
  }
  // Neighbours are pushed for the last wave alone; with two waves that follows the second search.
  if (m_isBombOver) {
    PushAround();
  } else {
    m_secondBombTimer.Start(PlayWaitTime(), [this] { OnFirstWaveExplEnd(); });
  }
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

void EffectAreaAndArea::PlayWaveExpl(float seconds) {
  Level().Stage().Vibrate(kVibrateAreaPairBreak);
  Level().Stage().PlayOneShot(kSoundBigBombShake);
  if (m_row) ShowComposed(m_composeView, m_row->StartAniName, *m_orign, *m_args.other, seconds);
  m_shakeTimer.Start(seconds, [] {
    Level().Stage().Vibrate(kVibrateAreaPairBreak);
    Level().Map().PlayShake(true);
  });
}

void EffectAreaAndArea::PushAround() {
  if (!m_row) return;
  // Times the push to end with the wait: with a WaitTime of 1 second and an AroundDuration of 0.3
  // it begins 0.7 seconds from now. A push longer than the wait begins at once.
  const float later = std::max(0.0f, WaitTime - m_row->AroundDuration);
  m_explEffect.StartExpl(m_orign->LocalPosition(), StillThere(m_matchItems),
                         {m_row->AroundForce, 5, m_row->AroundDuration, later});
}

// What the first wave sets off runs in a controller of its own, and the second wave doesn't wait for it.
void EffectAreaAndArea::OnFirstWaveExplEnd() {
  // Set before the controller gets its callback, so that the callback's false comes last.
  m_isFirstWaveRunning = true;
  EffectController& firstWave =
      EffectControllerFactory::PopController([this] { m_isFirstWaveRunning = false; });
  // Swapped so that what DestroyWave sets off goes to the first wave's controller, and put back
  // before that one executes.
  EffectController* own = std::exchange(m_ctrl, &firstWave);
  DestroyWave(false);
  m_ctrl = own;
  firstWave.Execute();
  OnSecondWaveStart();
}

// The board fills up again meanwhile, until shortly before the second blast.
void EffectAreaAndArea::OnSecondWaveStart() {
  TellLargeEffect(*m_orign, EffType());
  // The second wave searches afresh, since other pieces have fallen in; the first wave's hits must
  // not carry over.
  m_matchItems.clear();
  m_markBlocks.clear();
  const float seconds = m_row ? m_row->FinishWaitTime : 0;
  PlayWaveExpl(seconds);
  m_isBombOver = true;
  WaitTime = seconds + kBetweenAreaWaves;
  // With 1 second to go, the count is raised at 0.7, the cells are searched 0.2 later at 0.9, the
  // board shakes at 1.0, and the wait is over at 1.05.
  m_secondBombTimer.Start(seconds * SECOND_WAVE_PAUSE_ANIM_DELAY, [this, seconds] {
    ++Level().SameColorTriggeringCount;
    m_gridLocked = true;
    m_secondBombTimer.Start(seconds * SECOND_WAVE_FIND_MATCH_DELAY, [this] {
      FindMatch();
      PushAround();
    });
  });
}

void EffectAreaAndArea::DestroyWave(bool isLastWave) {
  Level().Stage().PlayOneShot(kSoundBigBombExplode);
  m_composeView.Recycle();
  if (m_row) m_explEffect.Show(m_row->PlayAniName, m_orign->LocalPosition());
  m_explEffect.Recycle(EFFECT_DELAY_TIME);
  AgainTryMatch();
  for (Tiled* tiled : {m_orign, m_args.other}) {
    // The two pieces stay out of a first wave and are destroyed with the last one, which is also
    // the case when there is just one.
    Blocker* piece = isLastWave ? tiled->CanMoveBlocker : nullptr;
    if (!piece) continue;
    piece->CrushState = false;
    m_matchItems.push_back(piece);
  }
  DestroyArea(EffectType::AreaAndArea);
}

void EffectAreaAndArea::Finish() {
  m_data->isSucced = true;
  CollectCombination(m_args.other);
  DestroyWave(true);
  UnlockGridIfNeeded();
  // The first wave's callback writes to this effect, so End waits until that controller is
  // through.
  if (!m_isFirstWaveRunning) return End();
  m_secondBombTimer.StartWhen([this] { return !m_isFirstWaveRunning; }, [this] { End(); });
}

void EffectAreaAndArea::UnlockGridIfNeeded() {
  // The flag lets Finish and OnRecovery both call this while the count drops once per raise.
  if (std::exchange(m_gridLocked, false)) --Level().SameColorTriggeringCount;
}

}  // namespace board
