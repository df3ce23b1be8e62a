#pragma once
// The fingers on the land, for its camera. It sits on a graphic as large as the screen, behind all prices and windows:
// what these don't take comes here.
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace exploration {

class MapInputProvider : public engine::Component,
                         public engine::PointerDownHandler,
                         public engine::PointerUpHandler,
                         public engine::DragHandler,
                         public engine::ScrollHandler {
 public:
  static MapInputProvider* Instance();

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent& event) override;  // one that began on a price comes in here
  void OnEndDrag(engine::PointerEvent& event) override;
  void OnScroll(engine::PointerEvent& event) override;
  void OnFrame() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Begin(const engine::PointerEvent& event);
  void End(const engine::PointerEvent& event);
  int m_pointer = kNone;
  bool m_isPinching = false;
  static constexpr int kNone = -100;
};

}  // namespace exploration
