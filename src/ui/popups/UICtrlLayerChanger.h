#pragma once
// Lifts parts of a window above what covers it: they are moved under its rectangle, and back afterwards.
//
//   auto* changer = UICtrlLayerChanger::OpenChildUI(window);
//   changer->ChangeCanvas("UITop", 100);
//   card->SetParent(changer->Rect());
#include "ui/core/UICtrlBase.h"

namespace ui {

struct UIViewLayerChanger : UIViewBase {
  PARTS(engine::RectTransform, SelfRect);
  PARTS(engine::Canvas, Canvas);
};

class UICtrlLayerChanger : public UICtrlBase<UICtrlLayerChanger, UIViewLayerChanger> {
 public:
  engine::Node* Rect() const { return &uiview->SelfRect->GetNode(); }
  void ChangeCanvas(engine::SortingLayer layer, int order) {
    uiview->Canvas->overrideSorting = true;
    uiview->Canvas->sortingLayer = layer;
    uiview->Canvas->sortingOrder = order;
  }
};

}  // namespace ui
