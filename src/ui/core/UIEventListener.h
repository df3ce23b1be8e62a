#pragma once
// Hears the pointer for code that stands elsewhere: one on each node that is listened to, made when first
// asked for. A listener that only waits for clicks leaves drags and the wheel to the list around it.
//
//   UIEventListener::Get(card).onDown.Add(On<&UICtrlCards::OnCardDown>(this));
#include "engine/base/Handler.h"
#include "engine/ui/PointerEvents.h"

namespace ui {

class UIEventListener : public engine::Component,
                        public engine::PointerClickHandler,
                        public engine::PointerDownHandler,
                        public engine::PointerUpHandler,
                        public engine::PointerEnterHandler,
                        public engine::PointerExitHandler,
                        public engine::DragHandler,
                        public engine::ScrollHandler {
 public:
  // A method that takes the touched node, or nothing.
  struct VoidDelegate : engine::Handler<engine::Node*> {
    VoidDelegate() = default;
    template <auto Method, class C, class... Params>
    requires((sizeof...(Params) < 2) && (std::is_same_v<Params, engine::Node*> && ...))
        VoidDelegate(engine::Bound<Method, void (C::*)(Params...)> bound) {
      target = bound.target;
      call = [](void* object, engine::Node* node) {
        if constexpr (sizeof...(Params) == 0) {
          (static_cast<C*>(object)->*Method)();
        } else {
          (static_cast<C*>(object)->*Method)(node);
        }
      };
    }
  };
  using VoidDelgateWithEventdata = engine::Handler<engine::PointerEvent>;
  using EventList = engine::HandlerList<engine::PointerEvent>;

  engine::HandlerList<engine::Node*> onClick, onUp;  // with the listener's node
  EventList onEnter, onExit, onDown;
  EventList onBegin, onDraging, onEnd;  // a drag
  EventList onScroll;                   // the wheel

  static UIEventListener& Get(engine::Node& node);
  EventList* ListOf(std::string_view eventName);  // "onDown"; null when there is none of that name

  // Through the node's GUIButton where it has one, so that it sounds like all buttons.
  void AddClick(VoidDelegate cb);
  void RemoveClick(VoidDelegate cb);

  void OnPointerClick(engine::PointerEvent& event) override;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnPointerEnter(engine::PointerEvent& event) override;
  void OnPointerExit(engine::PointerEvent& event) override;
  bool TakesDrag() const override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;
  void OnScroll(engine::PointerEvent& event) override;
};

}  // namespace ui
