/*
 * Slides two pieces between two cells over time and then runs a callback. ExchangeBlockers()
 * stores the cells and registers for updates, and each OnFixedUpdateCustom() moves the pieces a
 * share of the way. Stop() unregisters and drops the callback, so a swap stopped early doesn't
 * call it.
 */
#include "board/cells/BaseOperate.h"

#include <algorithm>

#include "board/cells/Tiled.h"
#include "board/view/BoardViews.h"
#include "config/GameSettings.h"

namespace board {

using engine::Vec3;

void BaseOperate::ExchangeBlockers(Tiled& src, Tiled& dest, bool isBackMove, std::function<void()> done) {
  m_src = &src;
  m_dest = &dest;
  m_done = std::move(done);
  m_time = 0;
  m_speed = config::GameSettings::Get().switchAnimSpeed;
  const Blocker* a = src.CanMoveBlocker;
  const Blocker* b = dest.CanMoveBlocker;
  m_srcMoves = !(a && b && a->IsNoColor() && b->IsNoColor());
  if (dest.CanMoveBlocker) dest.CanMoveBlocker->ChangeSortLayer("Effect");
  ShowSwap(src, dest, isBackMove);
  Level().AddUpdateMono(this);
}

void BaseOperate::Stop() {
  m_done = nullptr;
  Level().RemoveUpdateMono(this);
}

void BaseOperate::OnFixedUpdateCustom(float seconds) {
  if (!m_done) return;
  Blocker* back = m_srcMoves ? m_src->CanMoveBlocker : nullptr;
  Blocker* there = m_dest->CanMoveBlocker;
  // Tested before the time moves on, so the step that reaches the end shows the pieces in place
  // and the next one finishes.
  if (m_time * m_speed >= 1) {
    for (Blocker* piece : {back, there}) {
      if (piece) piece->ChangeSortLayer("Block");
    }
    // Taken out first because Stop() clears m_done; as it runs last, it may start another swap
    // here.
    auto done = std::move(m_done);
    Stop();
    return done();
  }
  m_time += seconds;
  float t = std::min(1.0f, m_time * m_speed);
  Vec3 from = m_src->LocalPosition(), to = m_dest->LocalPosition();
  if (back) back->SetLocalPosition(engine::Lerp(to, from, t));
  if (there) there->SetLocalPosition(engine::Lerp(from, to, t));
}

}  // namespace board
