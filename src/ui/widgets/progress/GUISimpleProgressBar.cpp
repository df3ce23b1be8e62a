/*
 * Sizes a bar to a share of its parent's width: Move stores a target and waits, while OnFrame
 * raises the value until it gets there.
 */
#include "ui/widgets/progress/GUISimpleProgressBar.h"

#include "engine/loop/Time.h"

namespace ui {

void GUISimpleProgressBar::Set(float p, float trialOffset) {
  m_value = p;
  auto* parent = Bar ? engine::RectTransform::ParentOf(Bar->GetNode()) : nullptr;
  if (parent) Bar->SetWidth((parent->Size().x - trialOffset) * p);
}

engine::Task<> GUISimpleProgressBar::Move(float p, std::function<void()> cb) {
  m_isStopped = false;
  m_target = p;
  co_await engine::Until([this] { return m_value >= m_target; }, Alive());
  if (cb && !m_isStopped) cb();
}

void GUISimpleProgressBar::StopMove() {
  // At -1 the target lies below any share, which ends Move's wait; the flag then keeps its
  // callback silent.
  m_target = kNoMove;
  m_isStopped = true;
}

void GUISimpleProgressBar::OnFrame() {
  if (m_target == kNoMove) return;
  if (m_target > m_value) {
    Set(std::min(m_target, m_value + speed * engine::Time::Delta()));
  } else {
    m_target = kNoMove;
  }
}

}  // namespace ui
