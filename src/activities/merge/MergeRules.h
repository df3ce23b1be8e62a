#pragma once
// The rules of a merging event whose last prize is a look: the player sees himself in it.
//
//   class UICtrlMerge4ActivityInstruction
//       : public MergeRulesOf<UICtrlMerge4ActivityInstruction, Merge4ActivityManager> {};
#include "activities/EventWindow.h"
#include "activities/merge/MergeLook.h"

namespace activities {

struct UIViewMergeRules : UIViewEventRules {
  NODES(Card);
};

void ShowPlayerInPrize(engine::Node& card, int bundleId);

template <class TCtrl, class TManager>
class MergeRulesOf : public ui::UICtrlBase<TCtrl, UIViewMergeRules> {
  void InitCtrl() override {
    MergeLook::Show(this->View()->GetNode(), TManager::Instance().GetThemeId());
    ShowPlayerInPrize(*this->uiview->Card, TManager::Instance().Stored().rewardId);
  }
};

}  // namespace activities
