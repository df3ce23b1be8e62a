#include "ui/popups/PlaceIn.h"

#include "ui/core/IUICtrlBase.h"

namespace ui {

engine::Rect PlaceIn(const UIViewBase& window, const engine::RectTransform& what) {
  const auto corners = what.WorldCorners();
  const engine::Vec3 low = window.GetNode().ToLocal(corners[0]), high = window.GetNode().ToLocal(corners[2]);
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool IsSeen(const engine::Ref<engine::RectTransform>& what) {
  if (!what || !what->GetNode().IsActiveInHierarchy()) return false;
  const auto* window = what->GetNode().GetInParent<UIViewBase>();
  return !window || !window->Ctrl() || window->Ctrl()->IsActive();
}

}  // namespace ui
