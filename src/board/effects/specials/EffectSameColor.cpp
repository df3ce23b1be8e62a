/*
 * Hits the whole board in one blast, or in two when the swapped lollipops are super ones. The base
 * walks over the cells and gathers the hits in m_matchItems, while EffectSameColor times the
 * blasts and lets a wave carry them out. Reset, BeginBlast and PauseFalling change state that the
 * whole level shares, and EndBlast puts it back. Play shows the two pieces merging, then pauses
 * falling and explodes, and m_isWaveOver tells the finish condition that the last wave is through.
 */
#include "board/effects/specials/EffectSameColor.h"

#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/KindTraits.h"
#include "board/effects/EffectTable.h"
#include "board/effects/views/ComposeViews.h"
#include "board/falling/FallingManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kRingsAtOnce = 3;
// Seconds.
constexpr float kBetweenRings = 0.08f, kSuperFirst = 0.06f, kSuperSecond = 0.035f, kBetweenWaves = 0.2f,
                kAfterSuper = 0.3f;
constexpr int kSoundBoom = 65, kSoundSuperBoom = 440, kVibrateLollipopPair = 30, kVibrateBreak = 31;

bool CanTakeHit(const Blocker* blocker) {
  return blocker && blocker->CanReceiveGameplayDamage() && blocker->CurHP > 0;
}

}  // namespace

// --- EffectSameColorAndSameColorBase ---

void EffectSameColorAndSameColorBase::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                            EffectArgs args) {
  EffectBase::Reset(orign, std::move(callback), data, std::move(args));
  Level().SetMovingCanMatch(false);
}

void EffectSameColorAndSameColorBase::OnRecovery() {
  EffectBase::OnRecovery();
  m_isBlasting = m_isFallingPaused = false;
}

void EffectSameColorAndSameColorBase::BeginBlast() {
  m_isBlasting = true;
  // This is a count, not a flag, so several blasts may overlap; m_isBlasting remembers whether
  // this one has a share in it.
  ++Level().SameColorTriggeringCount;
}

void EffectSameColorAndSameColorBase::PauseFalling() {
  m_isFallingPaused = true;
  FallingManager::Instance().PauseFalling();
}

void EffectSameColorAndSameColorBase::EndBlast() {
  Level().SetMovingCanMatch(true);
  // The exchange lets each share be returned once: a second call, or one without BeginBlast or
  // PauseFalling before it, leaves the count and the pause of other effects alone.
  if (std::exchange(m_isBlasting, false)) --Level().SameColorTriggeringCount;
  if (std::exchange(m_isFallingPaused, false)) FallingManager::Instance().ResumeFalling();
}

void EffectSameColorAndSameColorBase::CheckAllRowAndColMatch() {
  // The second blast of a super pair must not carry over the hits of the first.
  m_matchItems.clear();
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (tiled->IsValidTiled()) CheckValidMatch(*tiled);
  }
  BlockerManager::Instance().AddDestroyBorders();
  ResetBlockTriggerEffect(m_matchItems);
}

void EffectSameColorAndSameColorBase::CheckValidMatch(Tiled& tiled) {
  const Blocker* cover = tiled.TopTopBlocker();
  // A cover without this trait shields the cell completely: its borders and its bottom aren't hit
  // either.
  if (cover && !HasTrait(cover->Id(), KindTrait::LetsEffectsThrough)) return;
  BlockerManager::Instance().AddValidDestroyBlockers(&tiled);
  for (int id : {BlockerID::left_candy, BlockerID::top_candy}) {
    if (Blocker* border = tiled.GetEliminableBorder(id)) AddHit(*border, m_matchItems, false);
  }
  Blocker* bottom = tiled.BottomBlocker();
  auto hitBottom = [&] {
    if (CanTakeHit(bottom)) AddHit(*bottom, m_matchItems, false);
  };
  // In the cell that set off the effect, the piece itself is left out and the hit can reach
  // nothing but the borders and the bottom.
  if (&tiled == m_orign->BeTriggerTiled) return hitBottom();

  Blocker* first = tiled.MatchBlocker();
  if (!first || !first->CanReceiveGameplayDamage()) return;
  if (HasTrait(first->Id(), KindTrait::LeavesByExit) || first->IsCatcher()) return;
  // In the effect's own cell the bottom goes first if it can be hit; otherwise the piece there is
  // treated like any other.
  if (&tiled == m_orign && CanTakeHit(bottom)) return hitBottom();

  if (IsChameleon(first->Id()) && first->CurHP > 0) {
    first->SetMatchEffectType(m_effType);
    m_matchItems.push_back(first);
    return;
  }
  Blocker* target = first;
  // For example, a marked piece with 0 HP over a bottom with 2 passes the hit down, and the bottom
  // becomes the target. With a bottom at 0, or a static block on top, the cell takes no further
  // hit.
  if (first->CanMatch() && first->MarkMatch() && first->CurHP < 1) {
    // It is gone already; the hit goes to the floor.
    if (first->GetBlockType() == BlockType::StaticBlock || !bottom || bottom->CurHP < 1) return;
    target = bottom;
  }
  // What is already being crushed or is falling isn't hit again, but what lies under it still is.
  if (target->CrushState || target->Falling) {
    CheckBottomMatch(*target, m_matchItems);
  } else if (target->IsMultiTiledCom()) {
    // The guid of the trigger is checked first, because the walk over the board may come to the
    // same blocker in more than one cell.
    if (target->CanMatch() && target->CheckCanAddDestroy(m_triggerEffectGuid)) AddHit(*target, m_matchItems);
  } else if (target->CanMatch()) {
    AddHit(*target, m_matchItems, false);
    CheckBottomMatch(*target, m_matchItems);
  }
}

// --- EffectSameColor ---

void EffectSameColor::Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) {
  EffectSameColorAndSameColorBase::Reset(orign, std::move(callback), data, std::move(args));
  for (Tiled* tiled : {m_orign, m_args.other}) MarkPiece(tiled->CanMoveBlocker);
  m_isWaveOver = false;
  BeginBlast();
}

void EffectSameColor::OnRecovery() {
  EffectSameColorAndSameColorBase::OnRecovery();
  // The timer and the wave both call back into this effect, so they must not outlive the run.
  m_timer.Stop();
  m_wave.Stop();
  m_composeView.Recycle();
}

void EffectSameColor::OnStart() {
  InitTableData(m_isSuper ? 22 : 11);
  for (Tiled* tiled : {m_orign, m_args.other}) {
    if (tiled->CanMoveBlocker) tiled->CanMoveBlocker->SetActive(false);
  }
  core::EventDispatcher::Notify(event::OneStepHasDone);
  core::EventDispatcher::Notify(event::LollipopBegins, int(m_effType), m_orign);
  CollectCombination(m_args.other);
  Level().Stage().Vibrate(kVibrateLollipopPair);
}

void EffectSameColor::Play() {
  Level().Stage().PlayOneShot(m_isSuper ? kSoundSuperBoom : kSoundBoom);
  m_matchSuccess = true;
  Level().IsSuperColorSuper = m_isSuper;
  if (m_row) {
    WaitTime = m_row->FinishWaitTime;
    ShowComposed(m_composeView, m_row->StartAniName, *m_orign, *m_args.other, m_row->PlayWaitTime);
  }
  // Without a table row there is nothing to show, and the blast follows with no delay.
  m_timer.Start(m_row ? m_row->PlayWaitTime : 0, [this] {
    m_composeView.Recycle();
    PauseFalling();
    // The super pair takes the longer way: a wave at 0.06 s, a pause of 0.2 s, a second wave at
    // 0.035 s, and then a wait of 0.3 s.
    if (!m_isSuper) return Explode(kBetweenRings, [this] { m_isWaveOver = true; });
    Explode(kSuperFirst, [this] {
      m_timer.Start(kBetweenWaves, [this] {
        // The first blast has entered its cells as hit; without clearing them the second would not
        // start afresh.
        BlockerManager::Instance().ClearValidDestroyTileds();
        Explode(kSuperSecond, [this] {
          // The finish condition asks CountDown all along, even while the waves run, so the wait
          // is set anew for the time after the second.
          WaitTime = kAfterSuper;
          m_isWaveOver = true;
        });
      });
    });
  });
}

void EffectSameColor::Explode(float interval, std::function<void()> then) {
  CheckAllRowAndColMatch();
  const auto& board = Level().Map().TiledArray();
  const auto cells =
      std::count_if(board.begin(), board.end(), [](const auto& tiled) { return tiled->IsValidTiled(); });
  // The event reports the hits as gathered; the wave below gets those still there, which may be
  // fewer.
  core::EventDispatcher::Notify(event::LollipopReaches, int(m_effType), int(cells), int(m_matchItems.size()));
  Level().Stage().Vibrate(kVibrateBreak);
  Level().Map().PlayShake(true);
  m_wave.StartExpl(m_row ? m_row->PlayAniName : std::string(), m_orign->LocalPosition(),
                   StillThere(m_matchItems), kRingsAtOnce, interval, std::move(then));
}

void EffectSameColor::Finish() {
  EndBlast();
  core::EventDispatcher::Notify(event::LollipopEnds);
  m_data->isSucced = true;
  for (Tiled* tiled : {m_orign, m_args.other}) {
    Blocker* piece = tiled->CanMoveBlocker;
    if (!piece) continue;
    piece->CrushState = false;
    Level().Map().DestroyBlocker(piece, true);
  }
  // The flag has to last until both pieces have been destroyed: while it is set, FindTargets of a
  // super lollipop's own effect returns without choosing anything.
  Level().IsSuperColorSuper = false;
  End();
}

}  // namespace board
