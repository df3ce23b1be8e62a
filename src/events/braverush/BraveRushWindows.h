#pragma once
// What the player sees of the brave rush, but for the rings: UICtrlBraveRushMain.h.
#include "activities/EventWindow.h"
#include "activities/race/RacePages.h"
#include "activities/race/WinnerReward.h"
#include "events/braverush/BraveRushManager.h"

namespace events {

class UICtrlBraveRushInstruction : public EventRulesOf<UICtrlBraveRushInstruction> {};

struct UIViewBraveRushStart : UIViewRacePage {
  BUTTONS(BoxRewardButton, InfoButton);
};
class UICtrlBraveRushStart
    : public RaceWindowOf<UICtrlBraveRushStart, BraveRushManager, UIViewBraveRushStart, RacePage> {
 public:
  void RegisterEvent() override;
  void OnOpenAnimationEnd() override;
};

class UICtrlBraveRushReward : public WinnerRewardOf<UICtrlBraveRushReward> {};

// Its movements tell how it goes: it waits for the player, he is safe, or the glove is coming for him.
class UICtrlIconBraveRush : public RaceIconOf<UICtrlIconBraveRush, BraveRushManager> {
  std::vector<std::string> IdleAnimBox() const override { return {m_currentSteadyAnimation}; }
  void Refresh() override;

  int m_displayRank = 0;
  std::string m_currentSteadyAnimation;
};

}  // namespace events
