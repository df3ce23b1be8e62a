/*
 * Gathers the places of the page's seen and uncovered buttons and texts once, in the constructor,
 * and then weighs any rectangle by how much it overlaps them or leaves the page. What moves or
 * opens later isn't noticed, so a room is made anew for each arrangement, and the guide's own
 * parts must be added by Take before a place is asked for.
 */
#include "ui/guides/GuideRoom.h"

#include <algorithm>
#include <limits>

#include "ui/core/GUIManager.h"
#include "ui/popups/PlaceIn.h"
#include "ui/widgets/GUIButton.h"

namespace ui {
namespace {

using engine::Rect;
using engine::Vec2;

float AreaOf(Vec2 size) { return size.x * size.y; }

float Shared(const Rect& a, const Rect& b) {
  // Each side is held at 0 or more; otherwise two rectangles apart in both directions would
  // multiply two negative sides into a shared area.
  return AreaOf({std::max(0.0f, std::min(a.Right(), b.Right()) - std::max(a.x, b.x)),
                 std::max(0.0f, std::min(a.Top(), b.Top()) - std::max(a.y, b.y))});
}

}  // namespace

// What covers much of the page is a ground, or catches all taps. Of the pages below nothing is seen.
GuideRoom::GuideRoom(const UIViewBase& guide)
    : m_page(engine::RectTransform::Of(guide.GetNode())->LocalRect()) {
  constexpr float kGround = 0.25f;
  m_page.height -= GUIManager::Instance().UITopSafeDistance();
  const auto add = [&](const engine::Node& node) {
    engine::RectTransform* rectangle = engine::RectTransform::Of(node);
    if (node.IsChildOf(guide.GetNode()) || !IsSeen(rectangle) || IsCovered(node)) return;
    const Rect place = PlaceIn(guide, *rectangle);
    if (AreaOf(place.Size()) < kGround * AreaOf(m_page.Size())) Take(place);
  };
  for (const GUIButton* button : engine::Scene::All<GUIButton>()) add(button->GetNode());
  for (const SimpleTextMeshPro* text : engine::Scene::All<SimpleTextMeshPro>()) add(text->GetNode());
}

float GuideRoom::Covered(const Rect& place) const {
  constexpr float kCutOff = 8;  // what lies beyond the page's edge isn't seen at all
  // A 100 by 100 place with a strip of 10 beyond the edge counts 8 * 1000 = 8000 for it. Taken
  // places that overlap each other count twice.
  float covered = kCutOff * (AreaOf(place.Size()) - Shared(place, m_page));
  for (const Rect& taken : m_taken) covered += Shared(place, taken);
  return covered;
}

Vec2 GuideRoom::PlaceAtRight(Vec2 size) const {
  constexpr float kStep = 20, kFromEdge = 40;
  Vec2 best = m_page.Max() - size / 2 - Vec2{kFromEdge, kFromEdge};
  float least = std::numeric_limits<float>::max();
  // Goes down from the upper right corner. Only a smaller value replaces the best, so the highest
  // of equals wins, and a wholly free place ends the search. A size too tall for the page leaves
  // the corner itself.
  for (Vec2 at = best; at.y - size.y / 2 >= m_page.y + kFromEdge && least > 0; at.y -= kStep) {
    const Vec2 corner = at - size / 2;
    if (const float covered = Covered({corner.x, corner.y, size.x, size.y}); covered < least)
      best = at, least = covered;
  }
  return best;
}

}  // namespace ui
