#pragma once
// A list inside a pager: what is dragged across its own axis is handed on to the one around it.
//
//   menu->List->SetParentGUIScrollRect(pager);
#include "engine/ui/ScrollRect.h"

namespace ui {

class GUIScrollRect : public engine::ScrollRect {
 public:
  engine::Ref<GUIScrollRect> Parent;  // empty: it keeps all drags
  FIELDS_AND(engine::ScrollRect, Parent)

  void SetParentGUIScrollRect(engine::Ref<GUIScrollRect> father) { Parent = father; }
  void UntiedParent() { Parent = nullptr; }

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnScroll(engine::PointerEvent& event) override;

 private:
  bool IsForParent(engine::Vec2 way) const;
};

}  // namespace ui
