#pragma once
// The marker over a task that can be built now: its picture and its price. A tap on it pays.
#include "areas/MiniBuildTaskConfigData.h"
#include "ui/core/UICtrlBase.h"

namespace areas {

struct BuildHandData {
  MiniBuildTaskConfigData task;
  std::function<void()> OnBuildClicked;
};

struct UIViewMiniBuildNewHand : ui::UIViewBase {
  BUTTONS(BuildBtn);
  TEXTS(BuildCost);
  IMAGES(BuildIcon, Pin);
  NODES(CurrencyIcon);  // where the diamonds fly to
};

class UICtrlMiniBuildNewHand
    : public ui::UICtrlBase<UICtrlMiniBuildNewHand, UIViewMiniBuildNewHand, ui::Shows<BuildHandData>> {
 public:
  const MiniBuildTaskConfigData& Task() const { return m_data.task; }
  void PlaceInScene();
  void Collect();                                                   // a diamond has reached it
  void HandClickedAnimationAction(std::function<void()> finished);  // it leaves, and ends
  engine::Vec3 CurrencyPosition() const { return uiview->CurrencyIcon->Position(); }
  engine::RectTransform* Area() const { return engine::RectTransform::Of(uiview->BuildBtn->GetNode()); }

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void ShowIfPayable();
  bool TakesTaps() const override { return true; }
};

}  // namespace areas
