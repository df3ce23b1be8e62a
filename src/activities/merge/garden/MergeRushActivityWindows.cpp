/*
 * Extends the basket window with a book button, a badge, a stage text, a figure that changes with
 * progress, and guide texts of its own. Catalogue events and the base's own refreshes both end in
 * Refresh, which reads the manager anew.
 */
#include "activities/merge/garden/MergeRushActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"
#include "config/GameTable.h"

namespace activities {

constexpr engine::Color kLeaf = engine::Color::Hex(0x3E9B4F);
constexpr int kTulipText = 916434, kStageText = 22736, kHappyFrom = 8;

static MergeRushActivityManager& Garden() { return MergeRushActivityManager::Instance(); }

void UICtrlMergeRushActivityMain::RegisterEvent() {
  MergeBasketWindow::RegisterEvent();
  AddUIClickEvent(uiview->bookBtn, [] { UICtrlMergeRushActivityBook::OpenUI(); });
  AddEvent(event::OnMergeCatalogChanged, engine::On<&UICtrlMergeRushActivityMain::Refresh>(this));
}

void UICtrlMergeRushActivityMain::Refresh() {
  MergeBasketWindow::Refresh();
  const int waiting = Garden().GetCatalogRedDotCount();
  uiview->greenObj.SetActive(waiting > 0);
  uiview->greenCountText->SetString(std::to_string(waiting));
  uiview->stageText->SetString(engine::FormatText(config::GameTable::GetStr(kStageText),
                                                  Garden().GetCurMapIndex(), Garden().GetTotalMapCount()));
}

std::string UICtrlMergeRushActivityMain::FigureIcon(int progress) const {
  // The tests run from low to high. With a last step of 13, progress 7 is busy, 8 to 12 are happy,
  // and 13 is final.
  const char* mood = progress < kHappyFrom ? "busy" : progress < Game().GetMaxProgress() ? "happy" : "final";
  return engine::Format("ui_mergerushactivity_{}_gardener_{}", Game().GetThemeId(), mood);
}

int UICtrlMergeRushActivityMain::GuideText(int text) const {
  constexpr int kFirst = 23115, kOwn = 916440;
  // Moves a text id from the shared block to the same place in the garden's block: 23117 is 2
  // after the first, so it becomes 916442.
  return text - kFirst + kOwn;
}

void UICtrlMergeRushActivityMain::ShowRules() { UICtrlMergeRushActivityInstruction::OpenUI(); }

void UICtrlMergeRushActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  ShowFrameAndPrize(std::move(prize), kTulipText, kLeaf, std::move(then));
}

}  // namespace activities
