/*
 * Turns a row round, once, when it is created and the current language runs leftwards. A
 * horizontal layout or a grid is told to fill from the other side; without either, each child's
 * rectangle is mirrored in place.
 */
#include "engine/ui/Row.h"

#include <utility>

#include "engine/text/Language.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TextGraphic.h"

namespace engine {

bool Row::IsLeftwards(const Node& node) { return CurrentLanguage.isLeftwards && node.GetInParent<Row>(); }

float Row::Onwards(float distance) { return CurrentLanguage.isLeftwards ? -distance : distance; }

void Row::OnCreated() {
  if (!CurrentLanguage.isLeftwards) return;
  if (auto* layout = GetNode().Get<HorizontalLayout>()) {
    // Toggled, not set: a row that was already reversed then runs rightwards.
    layout->reversed = !layout->reversed;
    Margin padding = *layout->padding;
    std::swap(padding.left, padding.right);
    layout->padding = padding;
    return;
  }
  if (auto* grid = GetNode().Get<GridLayout>()) {
    const int corner = int(*grid->corner), fromLeft = corner % 3;
    // Mirrors the column and keeps the row of three: 0 becomes 2, 5 becomes 3, and 4 in the middle
    // stays.
    grid->corner = Align(corner - fromLeft + (2 - fromLeft));
    return;
  }
  for (Node* child : GetNode().Children()) {
    RectTransform* place = RectTransform::Of(*child);
    if (!place) continue;
    const Vec2 min = place->AnchorMin(), max = place->AnchorMax(), pivot = place->Pivot();
    const Vec2 position = place->GetAnchoredPosition();
    // The edges trade places so that min stays below max: 0 to 0.3 becomes 0.7 to 1.
    place->SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
    place->SetPivot({1 - pivot.x, pivot.y});
    place->SetAnchoredPosition({-position.x, position.y});
    if (child->Name() == "Arrow") child->SetLocalAngle(180);
    auto* text = child->Get<TextGraphic>();
    if (!text || text->wrap || text->align == TextAlign::Center)
      continue;  // texts of several lines do it themselves
    text->align = text->align == TextAlign::Left ? TextAlign::Right : TextAlign::Left;
  }
}

}  // namespace engine
