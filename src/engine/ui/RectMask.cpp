#include "engine/ui/RectMask.h"

#include <algorithm>

#include "engine/draw/Renderer.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"

namespace engine {

void RectMask::OnAttached() { RectTransform::Ensure(GetNode()); }
void RectMask::OnEnabled() {
  RectTransform::Of(GetNode())->Parts().mask = this;
  m_list = GetNode().GetInParent<ScrollRect>();
}
void RectMask::OnDisabled() { RectTransform::Of(GetNode())->Parts().mask = nullptr; }

// No wider than what lies beyond the edge: a list that has come to its end is seen whole there.
RectMask::List RectMask::ListIn(Rect world) const {
  if (!m_list || !m_list->vertical || !m_list->content || &m_list->ViewRect().GetNode() != &GetNode())
    return {};
  const Node& content = m_list->content->GetNode();
  const Rect all = WorldBounds(content.World(), m_list->content->LocalRect());
  const float unit = std::max(0.0f, GetNode().World().up.y);  // none fades while it is upside down
  const float covered = std::min(coveredBelow * unit, world.height);
  world.y += covered;
  world.height -= covered;
  return {&content, world, std::clamp(all.Top() - world.Top(), 0.0f, fadesAbove * unit),
          std::clamp(world.y - all.y, 0.0f, fadesBelow * unit)};
}

}  // namespace engine
