/*
 * Declares the garden's windows, each bound to MergeRushActivityManager through a shared merge
 * template. The main window extends the basket window with a book button, a badge and a stage
 * text, and overrides the base's hooks for the parts that differ. The others take their behaviour
 * from their templates, and the icon adds just its guide.
 */
#pragma once
// The garden's pages: its beds, the book, the rules, and a word as it closes.
#include "activities/merge/flowergarden/MergeRushActivityManager.h"
#include "activities/merge/MergeBasketWindow.h"
#include "activities/merge/MergeIcon.h"
#include "activities/merge/MergeRules.h"

namespace activities {

// Inherits the basket window's view, so the base class finds its own parts here beside the
// garden's.
struct UIViewMergeRushActivityMain : UIViewMergeBasketWindow {
  BUTTONS(bookBtn);
  NODES(greenObj);
  TEXTS(greenCountText, stageText);  // which garden of how many
};

class UICtrlMergeRushActivityMain
    : public EventWindowOf<UICtrlMergeRushActivityMain, MergeRushActivityManager, UIViewMergeRushActivityMain,
                           MergeBasketWindow> {
  void RegisterEvent() override;
  MergeGame& Game() const override { return MergeRushActivityManager::Instance(); }
  void ShowRules() override;
  void ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) override;
  int OwnGuideTexts() const override { return 916440; }
  // An override, so a refresh started by the base also updates the badge and the stage text.
  void Refresh() override;
};

class UICtrlMergeRushActivityBook
    : public MergeCatalogOf<UICtrlMergeRushActivityBook, MergeRushActivityManager> {};

class UICtrlMergeRushActivityInstruction
    : public MergeRulesOf<UICtrlMergeRushActivityInstruction, MergeRushActivityManager> {};

class UICtrlIconMergeRushActivity
    : public UICtrlMergeIcon<UICtrlIconMergeRushActivity, MergeRushActivityManager> {
  MergeIconGuide Guide() const override {
    return {ui::EnGuideType::enMergeActivityIcon, ui::UIPopDefinitionEnum::GUIDE_MERGE2_ICON};
  }
};

class UICtrlMergeRushActivityEndPop
    : public MergeEndPopOf<UICtrlMergeRushActivityEndPop, MergeRushActivityManager> {};

}  // namespace activities
