/*
 * Chooses cells of a colour and sends beams to them until nothing is left to choose. FindTargets
 * fills m_tempTiledLst through the derived MatchCheck, CreateEffect empties it into timed beams,
 * and OnBeamArrived looks for more. A plain lollipop looks again after an arrival, a super one
 * when its whole wave is in. m_count holds the beams under way and keeps the effect from
 * finishing; the closing wait is set when it is 0. Derived classes call EndBeams when they finish,
 * which lets moving pieces match again.
 */
#include "board/effects/specials/EffectSameColorInterface.h"

#include <algorithm>

#include "board/blockers/core/SpecialBlockers.h"
#include "board/effects/EffectTable.h"
#include "board/effects/specials/SameColorEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

// Seconds.
constexpr float LINE_EMIT_INTERVAL = 0.12f, LineArriveTime = 1 / 19.0f;
constexpr float SECOND_EMIT_DELAY_TIME = 0.5f, kNothingFound = 0.7f;
constexpr int kVibrateChange = 23;

}  // namespace

void EffectSameColorInterface::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                     EffectArgs args) {
  EffectBase::Reset(orign, std::move(callback), data, std::move(args));
  m_timers.clear();
  m_srcBlocker = m_args.piece;
  m_otherTiled = m_srcBlocker ? m_srcBlocker->SelfTiled : nullptr;
  Blocker* piece = m_orign->CanMoveBlocker;
  // The lollipop may be the piece in the cell or the one swapped with it. If neither is one, the
  // cast gives null, and later uses check for that.
  m_samecolor =
      dynamic_cast<SameColorBlocker*>(piece && IsSameColor(piece->Id()) ? piece : m_srcBlocker.Get());
  m_isSuper = m_samecolor && IsSuperSameColor(m_samecolor->Id());
  m_isSecondBegin = false;
  m_mostId = m_secondId = m_count = 0;
  m_tiledlst.clear();
  m_tempTiledLst.clear();
  Level().SetMovingCanMatch(false);
}

// Of a level that was left no light stays behind.
void EffectSameColorInterface::OnRecovery() {
  EffectBase::OnRecovery();
  PutOutBeams();
}

void EffectSameColorInterface::PutOutBeams() {
  m_timers.clear();
  // The exchange sends the event once per run, even when a recovery follows a normal finish.
  if (std::exchange(m_isLit, false))
    core::EventDispatcher::Notify(event::OnSameColorEffectFinish, m_orign->Guid());
}

Blocker* EffectSameColorInterface::Partner() const {
  return m_srcBlocker && m_srcBlocker->SelfTiled ? m_srcBlocker.Get() : nullptr;
}

bool EffectSameColorInterface::IsSkipping() { return Level().GameState() == LevelPlayState::enSkipComplete; }

float EffectSameColorInterface::FinishWaitTime() const { return m_row ? m_row->FinishWaitTime : 0; }

void EffectSameColorInterface::OnStart() {
  Level().Stage().Vibrate(kVibrateChange);
  m_isLit = true;
  core::EventDispatcher::Notify(event::LollipopBegins, int(m_effType), m_orign);
  if (m_row) WaitTime = m_row->StartWaitTime + (m_isSuper ? 0 : m_row->PlayWaitTime);
  if (m_samecolor) m_samecolor->PlayCrushAnimation(SameColorBlocker::EffectIdx::ready);
}

bool EffectSameColorInterface::ExecuteFinishCondition() {
  // CountDown isn't asked while beams are under way, so the closing wait begins after the last
  // arrival.
  return IsSkipping() || (m_count == 0 && CountDown());
}

// --- beams ---

// While two super lollipops clear the board, one that they set off finds nothing to do.
void EffectSameColorInterface::FindTargets() {
  if (m_isSuper && Level().IsSuperColorSuper) return;
  if (m_mostId > 0) MatchCheck(m_mostId);
  // A plain lollipop stops here, and so does a super one that still found pieces of its first
  // colour.
  if (!m_isSuper || !m_tempTiledLst.empty()) return;
  m_mostId = 0;
  // The second colour is picked once, at the change. Later waves come here with m_mostId at 0 and
  // go on with the same m_secondId.
  if (!std::exchange(m_isSecondBegin, true)) m_secondId = Level().Map().GetMostBaseID({});
  if (m_secondId > 0) MatchCheck(m_secondId);
}

void EffectSameColorInterface::CreateEffect() {
  const int beams = int(m_tempTiledLst.size());
  m_count += beams;
  // Beams sent earlier may still be flying when nothing new was chosen; the wait is then left to
  // the last of them.
  if (m_count == 0) WaitTime = m_isSuper && m_tiledlst.empty() ? kNothingFound : FinishWaitTime();
  while (!m_tempTiledLst.empty()) {
    // The upper bound must be exclusive: with three cells the offset may be 0, 1 or 2.
    const auto at = m_tempTiledLst.begin() + Level().RandomRange(0, int(m_tempTiledLst.size()));
    Tiled* tiled = *at;
    m_tempTiledLst.erase(at);
    const int left = int(m_tempTiledLst.size());
    // With three beams, left runs 2, 1, 0. A plain lollipop fires them after 0.24, 0.12 and 0 s, a
    // super one after 0.12, 0.24 and 0.36 s.
    SendBeam(*tiled, float(m_isSuper ? beams - left : left) * LINE_EMIT_INTERVAL);
  }
}

void EffectSameColorInterface::SendBeam(Tiled& tiled, float delay) {
  m_timers.emplace_back().Start(delay, [this, &tiled] {
    const Blocker* piece = tiled.CanMoveBlocker;
    core::EventDispatcher::Notify(
        event::OnSameColorCreateLineEffect,
        {m_orign, &tiled, m_row ? m_row->PlayAniName : std::string(), piece ? piece->Color() : m_mostId});
    // This adds a timer while another one's callback is running. The deque leaves existing timers
    // where they are, so the running one isn't moved.
    m_timers.emplace_back().Start(m_isSuper ? 0 : LineArriveTime, [this, &tiled] { OnBeamArrived(tiled); });
  });
}

void EffectSameColorInterface::OnBeamArrived(Tiled& tiled) {
  // The count goes down before anything else, as CreateEffect and the test for the end of a wave
  // both rely on it.
  --m_count;
  if (IsSkipping()) return;
  LineArrivedAction(tiled);
  core::EventDispatcher::Notify(event::LollipopReaches, int(m_effType), 1, 1);
  if (!m_isSuper) {
    MatchCheck(m_mostId);
    // This is called even if nothing was chosen: after the last beam it is what sets the closing
    // wait.
    CreateEffect();
  } else if (m_count == 0) {
    NextWave();
  }
}

void EffectSameColorInterface::NextWave() {
  // FindTargets may switch to the second colour, so the old state has to be read first. The pause
  // below is for the wave in which the switch happens and finds pieces.
  const bool wasSecond = m_isSecondBegin;
  FindTargets();
  if (wasSecond || m_tempTiledLst.empty() || !m_isSecondBegin) return CreateEffect();
  // The count goes from 0 to 1 for the pause of 0.5 s and back to 0 before CreateEffect adds the
  // real beams.
  ++m_count;  // it isn't over
  if (m_samecolor) m_samecolor->PlayCrushAnimation(SameColorBlocker::EffectIdx::ready1);
  m_timers.emplace_back().Start(SECOND_EMIT_DELAY_TIME, [this] {
    --m_count;
    CreateEffect();
  });
}

void EffectSameColorInterface::EndBeams() {
  PutOutBeams();
  Level().SetMovingCanMatch(true);
  core::EventDispatcher::Notify(event::LollipopEnds);
  CollectCombination(m_otherTiled);
}

// --- cells ---

void EffectSameColorInterface::Choose(Tiled& tiled) {
  m_tiledlst.push_back(&tiled);
  m_tempTiledLst.push_back(&tiled);
  Level().Reserve(tiled);
}

void EffectSameColorInterface::Release(Tiled& tiled) {
  tiled.SetMarked(false);
  tiled.CheckTriggerFall(true);
  Level().DeselectTiled(tiled);
}

}  // namespace board
