/*
 * Declares the event's windows, with most of their behaviour coming from the shared merge
 * templates. Each class passes itself and Merge3ActivityManager as template arguments, which ties
 * the shared code to this event without a lookup at run time.
 */
#pragma once
// The bakery's pages: the counter, its rules, and a word as it closes.
#include "activities/merge/bakery/Merge3ActivityManager.h"
#include "activities/merge/MergeIcon.h"
#include "activities/merge/MergeRules.h"
#include "activities/merge/MergeWindow.h"

namespace activities {

class UICtrlMerge3ActivityMain
    : public EventWindowOf<UICtrlMerge3ActivityMain, Merge3ActivityManager, UIViewMergeWindow, MergeWindow> {
  MergeGame& Game() const override { return Merge3ActivityManager::Instance(); }
  void ShowRules() override;
  void ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) override;
};

class UICtrlMerge3ActivityInstruction
    : public MergeRulesOf<UICtrlMerge3ActivityInstruction, Merge3ActivityManager> {};

class UICtrlIconMerge3Activity : public UICtrlMergeIcon<UICtrlIconMerge3Activity, Merge3ActivityManager> {
  // The guide is named twice, by its type and by its place among the popups; both have to mean
  // this event's icon.
  MergeIconGuide Guide() const override {
    return {ui::EnGuideType::enMerge3ActivityIcon, ui::UIPopDefinitionEnum::GUIDE_MERGE3_ICON};
  }
};

class UICtrlMerge3ActivityEndPop : public MergeEndPopOf<UICtrlMerge3ActivityEndPop, Merge3ActivityManager> {};

}  // namespace activities
