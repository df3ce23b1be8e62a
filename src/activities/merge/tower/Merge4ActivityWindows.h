/*
 * Binds the shared merge windows to the tower. The main page hands its manager to the common board
 * code as a MergeGame, while the rules, the icon and the closing word get the manager as a
 * template argument.
 */
#pragma once
// The tower's pages: its board, the rules, and a word as it closes.
#include "activities/merge/MergeBasketWindow.h"
#include "activities/merge/MergeIcon.h"
#include "activities/merge/MergeRules.h"
#include "activities/merge/tower/Merge4ActivityManager.h"

namespace activities {

class UICtrlMerge4ActivityMain : public EventWindowOf<UICtrlMerge4ActivityMain, Merge4ActivityManager,
                                                      UIViewMergeBasketWindow, MergeBasketWindow> {
  // The shared window reaches the event through this, so its code needn't know which event it
  // shows.
  MergeGame& Game() const override { return Merge4ActivityManager::Instance(); }
  void ShowRules() override;
  void ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) override;
  int OwnGuideTexts() const override { return 916410; }
};

class UICtrlMerge4ActivityInstruction
    : public MergeRulesOf<UICtrlMerge4ActivityInstruction, Merge4ActivityManager> {};

class UICtrlIconMerge4Activity : public UICtrlMergeIcon<UICtrlIconMerge4Activity, Merge4ActivityManager> {
  // Pairs the kind of guide with the popup that shows it for the icon.
  MergeIconGuide Guide() const override {
    return {ui::EnGuideType::enMergeActivityIcon, ui::UIPopDefinitionEnum::MERGE4_ACTIVITY_GUIDE_ICON};
  }
};

class UICtrlMerge4ActivityEndPop : public MergeEndPopOf<UICtrlMerge4ActivityEndPop, Merge4ActivityManager> {};

}  // namespace activities
