/*
 * Answers questions about windows by walking up the node tree and by asking the event system what
 * a touch would hit. PageOf finds the outermost view around a node and PageAt the one under a
 * point; IsCovered and IsInFront compare the two at the middle of a node.
 */
#include "ui/popups/PlaceIn.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "ui/core/IUICtrlBase.h"

namespace ui {

engine::Rect PlaceIn(const UIViewBase& window, const engine::RectTransform& what) {
  const auto corners = what.WorldCorners();
  // Two opposite corners are enough for a rectangle. Both go through the window's own space, so
  // its scale and position are accounted for.
  const engine::Vec3 low = window.GetNode().ToLocal(corners[0]), high = window.GetNode().ToLocal(corners[2]);
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool IsSeen(const engine::Ref<engine::RectTransform>& what) {
  if (!what || !what->GetNode().IsActiveInHierarchy()) return false;
  for (const engine::Node* at = &what->GetNode(); at; at = at->Parent()) {
    const auto* window = at->Get<UIViewBase>();
    // A window's nodes can be active while its controller isn't, so each controller on the way up
    // is asked too.
    if (window && window->Ctrl() && !window->Ctrl()->IsActive()) return false;
  }
  return true;
}

bool IsAt(const engine::Ref<engine::RectTransform>& what, engine::Vec2 screen) {
  const engine::Canvas* canvas = IsSeen(what) ? what->GetNode().GetInParent<engine::Canvas>() : nullptr;
  const auto local = canvas ? what->ToLocal(canvas->ScreenToWorld(screen)) : std::nullopt;
  return local && what->LocalRect().Contains(*local);
}

const UIViewBase* PageOf(const engine::Node& node) {
  const UIViewBase* page = nullptr;
  for (const engine::Node* at = &node; at; at = at->Parent()) {
    // No break here: each view further up replaces the one before, and the outermost remains.
    if (const auto* view = at->Get<UIViewBase>()) page = view;
  }
  return page;
}

const UIViewBase* PageAt(engine::Vec2 screen) {
  constexpr std::string_view kGuides[] = {"UICtrlCommonGuide", "UICtrlNewGuide"};
  for (const engine::PointerHit& hit : engine::EventSystem::HitsAt(screen)) {
    const UIViewBase* page = PageOf(*hit.node);
    // Hits outside any page, or on a guide, are passed over, and the search goes on with the next
    // one.
    if (page && page->Ctrl() && std::ranges::count(kGuides, page->Ctrl()->ClassName()) == 0) return page;
  }
  return nullptr;
}

bool IsCovered(const engine::Node& node) {
  const UIViewBase* page = PageOf(node);
  const UIViewBase* over = PageAt(engine::Canvas::MiddleOnScreen(node));
  if (!page || !over || over == page) return false;
  const std::vector<engine::Canvas*> canvases = engine::Canvas::All();
  // An earlier place in the list counts as lower. Another page under the finger covers the node
  // only if its canvas comes later than that of the node's page.
  return std::ranges::find(canvases, page->canvas.Get()) < std::ranges::find(canvases, over->canvas.Get());
}

bool IsInFront(const UIViewBase& page) {
  return PageAt(engine::Canvas::MiddleOnScreen(page.GetNode())) == &page;
}

}  // namespace ui
