#pragma once
// Over a journey: what it is about, and what is wanted at each of its stops.
#include "ui/core/UICtrlBase.h"

namespace minigames {

struct JourneyGoals {
  int text = 0;
  std::vector<engine::Asset<engine::Sprite>> things;
};

struct JourneyGoalParts : ui::PartGroup {
  IMAGES(Thing);
  NODES(Given);
};
struct UIViewJourneyGoals : ui::UIViewBase {
  NODES(Story);  // until the first thing was given
  TEXTS(Says);
  LIST_OF(JourneyGoalParts, Goals);
};

class UICtrlJourneyGoals
    : public ui::UICtrlBase<UICtrlJourneyGoals, UIViewJourneyGoals, ui::Shows<JourneyGoals>> {
 public:
  void Give(int thing);

 private:
  void OnShow() override;
};

}  // namespace minigames
