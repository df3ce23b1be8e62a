/*
 * Ties the castle's pages to Merge5ActivityManager by template parameters, so most of their
 * behaviour comes from the shared merge bases. The main window overrides the base's hooks for
 * events, showing, fitting and ticking, and adds private steps for the animal and the book. Game()
 * hands the manager's single instance to code that knows just the MergeGame interface, so window
 * and manager share one state. The rules, icon and end pages are thin classes over their
 * templates.
 */
#pragma once
// The castle's pages: the building site with its animal, the rules, and a word as it closes.
#include "activities/merge/castle/Merge5ActivityManager.h"
#include "activities/merge/MergeIcon.h"
#include "activities/merge/MergeRules.h"
#include "activities/merge/MergeWindow.h"

namespace activities {

struct UIViewMerge5ActivityMain : UIViewMergeWindow {
  BUTTONS(AnimalBtn, bookBtn);
  IMAGES(AnimalImg);
  // Asleep and Stones are nodes, switched as a whole, while the number itself goes into
  // StonesText.
  NODES(Asleep, Stones, thinkObj);  // thinkObj: what it would like to eat
  TEXTS(StonesText);
  NODES(bookGreenObj);
  TEXTS(bookGreenNumText);
};

class UICtrlMerge5ActivityMain : public EventWindowOf<UICtrlMerge5ActivityMain, Merge5ActivityManager,
                                                      UIViewMerge5ActivityMain, MergeWindow> {
  void RegisterEvent() override;
  void OnShow() override;
  void FitScreen() override;
  void Tick() override;
  MergeGame& Game() const override { return Merge5ActivityManager::Instance(); }
  void ShowRules() override;
  void ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) override;
  int OwnGuideTexts() const override { return 916320; }

  void TapAnimal();
  void Hop();
  void ShowAnimal();
  void ShowBook();
  void TryExplainAnimal();
};

class UICtrlMerge5Catalog : public MergeCatalogOf<UICtrlMerge5Catalog, Merge5ActivityManager> {};

class UICtrlMerge5ActivityInstruction
    : public MergeRulesOf<UICtrlMerge5ActivityInstruction, Merge5ActivityManager> {};

class UICtrlIconMerge5Activity : public UICtrlMergeIcon<UICtrlIconMerge5Activity, Merge5ActivityManager> {
  // Guide type and pop-up id belong together and must be changed as a pair.
  MergeIconGuide Guide() const override {
    return {ui::EnGuideType::enMerge5ActivityIcon, ui::UIPopDefinitionEnum::GUIDE_MERGE5_ICON};
  }
};

class UICtrlMerge5ActivityEndPop : public MergeEndPopOf<UICtrlMerge5ActivityEndPop, Merge5ActivityManager> {};

}  // namespace activities
