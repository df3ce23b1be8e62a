#include "engine/ui/CanvasGroup.h"

#include "engine/scene/Node.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"

namespace engine {

void CanvasGroup::OnAttached() { RectTransform::Ensure(GetNode()); }

void CanvasGroup::OnEnabled() {
  RectTransform::Of(GetNode())->Parts().group = this;
  if (!interactable) OnPropertyChanged(Effect::Mesh);
}

void CanvasGroup::OnDisabled() {
  RectTransform::Of(GetNode())->Parts().group = nullptr;
  if (!interactable) OnPropertyChanged(Effect::Mesh);
}

void CanvasGroup::OnPropertyChanged(Effect) {
  for (Selectable* selectable : GetNode().AllInChildren<Selectable>()) selectable->ShowState();
}

void CanvasGroup::State::Add(const CanvasGroup& group) {
  alpha *= Clamp01(group.alpha);
  interactable = interactable && group.interactable;
  blocksRaycasts = blocksRaycasts && group.blocksRaycasts;
}

CanvasGroup::State CanvasGroup::State::Below(const CanvasGroup& group) const {
  State inner = group.ignoreParentGroups ? State() : *this;
  inner.Add(group);
  return inner;
}

CanvasGroup::State CanvasGroup::At(const Node& node) {
  State state;
  for (const Node* at = &node; at; at = at->Parent()) {
    const RectTransform* rectangle = RectTransform::Of(*at);
    const CanvasGroup* group = rectangle ? rectangle->Parts().group : nullptr;
    if (!group) continue;
    state.Add(*group);
    if (group->ignoreParentGroups) break;
  }
  return state;
}

}  // namespace engine
