#pragma once
// Lifts parts of a window above what covers it: they are moved under its rectangle, and back afterwards.
//
//   auto* changer = GUIManager::Instance().OpenChildUI<UICtrlLayerChanger>(window);
//   changer->ChangeCanvas("UITop", 100);
//   card->SetParent(changer->Rect());
#include "ui/core/UICtrlBase.h"

namespace ui {

struct UIViewLayerChanger : UIViewBase {
  Part<engine::RectTransform> SelfRect{this, "SelfRect"};
  Part<engine::Canvas> Canvas{this, "Canvas"};
};

class UICtrlLayerChanger : public UICtrlBase<UIViewLayerChanger> {
 public:
  void InitCtrl() override {
    UICtrlBase::InitCtrl();
    UICtrlBase::Show();
  }
  engine::Node* Rect() const { return &uiview->SelfRect->GetNode(); }
  void ChangeCanvas(engine::SortingLayer layer, int order) {
    uiview->Canvas->overrideSorting = true;
    uiview->Canvas->sortingLayer = layer;
    uiview->Canvas->sortingOrder = order;
  }
};

}  // namespace ui
