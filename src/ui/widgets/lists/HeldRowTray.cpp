/*
 * Slides the tray up or down each frame, and moves it among its siblings and the mask's edge along
 * with it.
 */
#include "ui/widgets/lists/HeldRowTray.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Time.h"
#include "engine/ui/RectMask.h"

namespace ui {

bool HeldRowTray::IsHeld() const {
  return row && row->IsActive() && std::ranges::any_of(row->Children(), &engine::Node::IsActive);
}

void HeldRowTray::OnLate() {
  constexpr float kSeconds = 0.18f;
  const bool isHeld = IsHeld();
  // The first frame after enabling takes a full step, so the tray appears in its final pose.
  const float step = std::exchange(m_isNew, false) ? 1 : engine::Time::Delta() / kSeconds;
  m_risen = std::clamp(m_risen + (isHeld ? step : -step), 0.0f, 1.0f);
  engine::RectTransform& tray = *engine::RectTransform::Of(GetNode());
  // Slows towards the top: half risen gives 0.75 of the height.
  const float height = tray.Size().y, top = height * m_risen * (2 - m_risen);
  tray.SetAnchoredPosition({0, top - height});
  // Over the others and below the row; or behind them all.
  const int own = GetNode().SiblingIndex(), above = row->SiblingIndex();
  // Taking the tray out from below the row moves the row down by one, hence the 1 less.
  const int wanted = !isHeld ? 0 : own < above ? above - 1 : above;
  if (own != wanted) GetNode().SetSiblingIndex(wanted);
  if (auto* mask = GetNode().GetInParent<engine::RectMask>()) mask->coveredBelow = isHeld ? top : 0;
}

}  // namespace ui
