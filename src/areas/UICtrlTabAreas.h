#pragma once
// The first page of home: a card for each area, those ahead above the current one, the finished ones below
// it.
#include "home/HomePages.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace areas {

struct UIViewTabAreas : ui::UIViewBase {
  PARTS(ui::GUIInfiniteScrollView, slider);
  PARTS(engine::RectTransform, Way, Start);  // the road, and what stands at its lower end
};

class UICtrlTabAreas : public ui::UICtrlBase<UICtrlTabAreas, UIViewTabAreas, home::TabPage> {
 private:
  void RegisterEvent() override;
  void InitCtrl() override;
  void PureShow() override;
  void OnComesIntoView() override { RefreshAreaList(); }
  void ScreenAdapter(const home::PageRoom&) override;
  void PutWay();
  void RefreshAreaList();
  void LayOut();  // cards have another size; who comes back from a film finds the list where he left it
  bool TakesTaps() const override { return true; }
  float m_lower = 0;  // than the middle of the screen
};

}  // namespace areas
