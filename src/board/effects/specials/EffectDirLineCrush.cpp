/*
 * Clears a single line from the origin in the given direction, blocker by blocker. Play collects
 * them in order up to the edge of the board and starts a timer on DestroyNext, which destroys them
 * kBetween apart. The calls share m_next, the place in the list, and m_time, the time so far;
 * Reset sets both back.
 */
#include "board/effects/specials/EffectDirLineCrush.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "engine/loop/Time.h"

namespace board {
namespace {

constexpr float WAIT_PALY_TIME = 0.23f, kBetween = 0.01f;  // seconds

}  // namespace

void EffectDirLineCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                               EffectArgs args) {
  EffectLineBase::Reset(orign, std::move(callback), data, std::move(args));
  MarkPiece(m_orign->CanMoveBlocker);
  m_Blockers.clear();
  m_next = 0;
  m_time = 0;
  m_DestroyTimer.Stop();
}

void EffectDirLineCrush::OnRecovery() {
  EffectLineBase::OnRecovery();
  m_DestroyTimer.Stop();
}

void EffectDirLineCrush::OnStart() { WaitTime = WAIT_PALY_TIME; }

void EffectDirLineCrush::Play() {
  const LineCrushMoveEffect::Step step = LineCrushMoveEffect::StepOf(m_args.direction);
  // Relies on the order of the enum. For a direction outside this range nothing is collected and
  // the timer doesn't start.
  if (m_args.direction >= Direction::Down && m_args.direction <= Direction::Right) {
    for (int i = 0; Tiled* tiled = Level().Map().GetTiled(m_orign->Row() + step.rows * i,
                                                          m_orign->Col() + step.cols * i);
         ++i) {
      CheckValidBlockers(tiled, m_Blockers, {});
    }
  }
  BlockerManager::Instance().AddDestroyBorders();
  if (!m_Blockers.empty()) m_DestroyTimer.StartEach([this] { return DestroyNext(); });
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

bool EffectDirLineCrush::DestroyNext() {
  m_time += engine::Time::StepLength();
  // Catches up after a long step: at 0.035 seconds the first three are due. Each is tested just
  // before its turn, since an earlier hit may have removed it.
  for (; m_next < m_Blockers.size() && float(m_next + 1) * kBetween <= m_time; ++m_next)
    Level().Map().DestroyBlockers(StillThere({m_Blockers[m_next]}), EffectType::DirLine);
  return m_next < m_Blockers.size();
}

void EffectDirLineCrush::Finish() {
  // Takes the full list, including blockers that were gone when their turn came.
  ResetBlockTriggerEffect(m_Blockers);
  EffectLineBase::Finish();
}

}  // namespace board
