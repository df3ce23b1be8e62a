/*
 * Queues trees of layouts in which something changed, and arranges them in Settle. Changed climbs
 * from a rectangle through the parents that arrange it, drops their cached results and queues the
 * topmost. Settle takes the queue in rounds and lets Arrange go down, width before height; drivers
 * get their numbers from Sizes, which caches them until the next Changed. A size set on the way
 * calls Changed again, so everything has settled once a round queues nothing.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace engine {
namespace {

constexpr int kMostRounds = 20;  // in one frame; layouts that need more contradict each other

// Each is the top of a tree of layouts: from there, sizes and places follow all the way down.
std::vector<Ref<RectTransform>> s_waiting;

// Only the last driver is asked: groups add themselves at the end and FitContent at the front, so
// a group is last wherever there is one.
RectTransform* ArrangerOf(const RectTransform& rectangle) {
  RectTransform* parent = RectTransform::ParentOf(rectangle.GetNode());
  if (!parent || parent->Parts().drivers.empty()) return nullptr;
  return parent->Parts().drivers.back()->ArrangesChildren() ? parent : nullptr;
}

}  // namespace

void Layout::Changed(RectTransform& rectangle) {
  RectTransform* top = &rectangle;
  for (RectTransform* at = top; at; at = ArrangerOf(*at)) {
    // Forgets measured sizes and arranged axes but keeps waits, without which a top could be
    // queued twice.
    at->m_layout = {.waits = at->m_layout.waits};
    top = at;
  }
  if (top->m_layout.waits || top->Parts().drivers.empty()) return;
  top->m_layout.waits = true;
  s_waiting.push_back(top);
}

// Goes down only where something changed, or where a size that was just set changes what lies below.
void Layout::Arrange(RectTransform& rectangle, int axis) {
  if (std::exchange(rectangle.m_layout.isArranged[axis], true)) return;
  const auto& drivers = rectangle.Parts().drivers;
  if (drivers.empty()) return;
  for (size_t i = 0; i < drivers.size(); ++i) drivers[i]->Arrange(axis);
  if (drivers.empty() || !drivers.back()->ArrangesChildren()) return;
  const auto& children = rectangle.GetNode().Children();
  for (size_t i = 0; i < children.size(); ++i) {
    RectTransform* child = RectTransform::Of(*children[i]);
    if (child && children[i]->IsActive()) Arrange(*child, axis);
  }
}

void Layout::Settle() {
  Canvas::FitAll();
  for (int round = 0; !s_waiting.empty(); ++round) {
    if (round == kMostRounds) {
      LogWarning("the layout of " + (s_waiting[0] ? s_waiting[0]->GetNode().Name() : "") +
                 " never comes to rest");
    }
    // After 20 rounds nothing is arranged any more; waits is still cleared, and the emptied queue
    // ends the loop.
    for (const auto& top : std::exchange(s_waiting, {})) {
      if (!top) continue;
      // Cleared before arranging, so that a size changed on the way can queue the same top for the
      // next round.
      top->m_layout.waits = false;
      if (round >= kMostRounds || !top->GetNode().IsActiveInHierarchy()) continue;
      Guarded("layout", [&] {
        for (int axis : {0, 1}) Arrange(*top, axis);
      });
    }
  }
}

LayoutSizes Layout::Sizes(RectTransform& rectangle, int axis) {
  if (rectangle.m_layout.isMeasured[axis]) return rectangle.m_layout.sizes[axis];
  LayoutSizes result;
  // Each of the three values comes from the highest priority that gives one; among equals the
  // larger counts. A text with preferred 80 at priority 0 and a LayoutElement with 120 at priority
  // 1 give 120, while a min that only the text has is kept.
  int priorities[3] = {-1, -1, -1};
  for (LayoutSource* source : rectangle.Parts().sources) {
    const LayoutSizes sizes = source->SizesAlong(axis);
    const int priority = source->LayoutPriority();
    const float given[3] = {sizes.min, sizes.preferred, sizes.flexible};
    float* const kept[3] = {&result.min, &result.preferred, &result.flexible};
    for (int i = 0; i < 3; ++i) {
      if (given[i] < 0 || priority < priorities[i]) continue;
      *kept[i] = priority > priorities[i] ? given[i] : std::max(*kept[i], given[i]);
      priorities[i] = priority;
    }
  }
  result.min = std::max(result.min, 0.0f);
  result.preferred = std::max(result.preferred, result.min);
  result.flexible = std::max(result.flexible, 0.0f);
  rectangle.m_layout.isMeasured[axis] = true;
  return rectangle.m_layout.sizes[axis] = result;
}

void Layout::Reset() { s_waiting.clear(); }

}  // namespace engine
