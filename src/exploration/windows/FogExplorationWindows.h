#pragma once
// What the player sees of the land under clouds at home, and the small windows on it.
#include "activities/EventWindow.h"
#include "activities/UICtrlActivityIcon.h"
#include "exploration/FogExplorationActivityManager.h"
#include "rewards/ui/RewardWindow.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace exploration {

struct UIViewFogExplorationStart : UIViewEventWindow {
  BUTTONS(JumpToMapBtn_btn);
};
class UICtrlFogExplorationStart
    : public EventWindowOf<UICtrlFogExplorationStart, FogExplorationActivityManager,
                           UIViewFogExplorationStart> {
  void RegisterEvent() override;
  void OnShow() override;
};

struct UIViewFogExplorationFinish : UIViewFogExplorationStart {
  NODES(CoinsLeft);  // only while some lie there
  TEXTS(CoinsLeftText);
};
// Its coins are his, its energy goes: while that still opens something, he is asked.
void LeaveForGood(std::function<void()> leave);

// The time is over. The player may go there once more; who closes it has the coins that still lie there.
class UICtrlFogExplorationFinish
    : public EventWindowOf<UICtrlFogExplorationFinish, FogExplorationActivityManager,
                           UIViewFogExplorationFinish> {
 public:
  void OnClickClose() override;

 private:
  void RegisterEvent() override;
  void OnShow() override;
};

struct UIViewFogExplorationExitRetention : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, StayBtn, BlackBack);
  BUTTONS(FindBtn, LeaveBtn);
  PARTS(ui::ProgressBar, TaskProgressBar);
  TEXTS(TaskProgressText, Says);
};
// Leaving ends the event, and some coins still lie there.
class UICtrlFogExplorationExitRetention
    : public ui::UICtrlBase<UICtrlFogExplorationExitRetention, UIViewFogExplorationExitRetention> {
  void RegisterEvent() override;
  void OnShow() override;
};

class UICtrlFogExplorationInstruction : public EventRulesOf<UICtrlFogExplorationInstruction> {
  void OnShow() override { FogExplorationActivityManager::Instance().LogRuleShowEvent(); }
};

// The box of a chapter.
class UICtrlFogExplorationGiftBoxReward : public rewards::RewardWindowOf<UICtrlFogExplorationGiftBoxReward> {
};

class UICtrlIconFogExploration
    : public UICtrlCollectingIcon<UICtrlIconFogExploration, FogExplorationActivityManager> {
  void OnInit() override;
  void Refresh() override;
  void OnClickBtn() override;
};

}  // namespace exploration
