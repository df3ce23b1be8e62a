#include "ui/core/UIEventListener.h"

#include "engine/ui/EventSystem.h"
#include "ui/widgets/GUIButton.h"

namespace ui {

using engine::PointerEvent;

UIEventListener& UIEventListener::Get(engine::Node& node) { return *node.GetOrAdd<UIEventListener>(); }

UIEventListener::EventList* UIEventListener::ListOf(std::string_view eventName) {
  const std::pair<std::string_view, EventList*> lists[] = {
      {"onEnter", &onEnter},     {"onExit", &onExit}, {"onDown", &onDown},     {"onBegin", &onBegin},
      {"onDraging", &onDraging}, {"onEnd", &onEnd},   {"onScroll", &onScroll},
  };
  for (const auto& [name, list] : lists) {
    if (name == eventName) return list;
  }
  return nullptr;
}

void UIEventListener::AddClick(VoidDelegate cb) {
  if (auto* button = GetNode().Get<GUIButton>()) {
    button->Add(*this, cb);
  } else {
    onClick.Add(cb);
  }
}

void UIEventListener::RemoveClick(VoidDelegate cb) {
  if (auto* button = GetNode().Get<GUIButton>()) {
    button->Remove(*this);
  } else {
    onClick.Remove(cb);
  }
}

void UIEventListener::OnPointerClick(PointerEvent&) { onClick.Notify("onClick", &GetNode()); }
void UIEventListener::OnPointerDown(PointerEvent& event) { onDown.Notify("onDown", event); }
void UIEventListener::OnPointerUp(PointerEvent&) { onUp.Notify("onUp", &GetNode()); }
void UIEventListener::OnPointerEnter(PointerEvent& event) { onEnter.Notify("onEnter", event); }
void UIEventListener::OnPointerExit(PointerEvent& event) { onExit.Notify("onExit", event); }

bool UIEventListener::TakesDrag() const {
  return !(onBegin.IsEmpty() && onDraging.IsEmpty() && onEnd.IsEmpty());
}
void UIEventListener::OnBeginDrag(PointerEvent& event) { onBegin.Notify("onBegin", event); }
void UIEventListener::OnDrag(PointerEvent& event) { onDraging.Notify("onDraging", event); }
void UIEventListener::OnEndDrag(PointerEvent& event) { onEnd.Notify("onEnd", event); }

void UIEventListener::OnScroll(PointerEvent& event) {
  if (!onScroll.IsEmpty()) return onScroll.Notify("onScroll", event);
  for (engine::Node* node = GetNode().Parent(); node; node = node->Parent()) {
    if (engine::EventSystem::SendTo<engine::ScrollHandler>(node, "OnScroll",
                                                           [&](auto& outer) { outer.OnScroll(event); })) {
      return;
    }
  }
}

}  // namespace ui
