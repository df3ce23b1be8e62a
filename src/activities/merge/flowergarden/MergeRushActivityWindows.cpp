/*
 * Adds the book button, its badge and the stage text to the shared basket window. The manager
 * sends OnMergeCatalogChanged after a find or a claim, and that event leads to Refresh, which
 * reads the numbers anew from the manager.
 */
#include "activities/merge/flowergarden/MergeRushActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"
#include "config/GameTable.h"

namespace activities {

constexpr engine::Color kLeaf = engine::Color::Hex(0x3E9B4F), kReef = engine::Color::Hex(0x2288C4);
constexpr int kTulipText = 916434, kStageText = 22736;

static MergeRushActivityManager& Garden() { return MergeRushActivityManager::Instance(); }

void UICtrlMergeRushActivityMain::RegisterEvent() {
  MergeBasketWindow::RegisterEvent();
  AddUIClickEvent(uiview->bookBtn, [] { UICtrlMergeRushActivityBook::OpenUI(); });
  AddEvent(event::OnMergeCatalogChanged, engine::On<&UICtrlMergeRushActivityMain::Refresh>(this));
}

void UICtrlMergeRushActivityMain::Refresh() {
  // The base redraws its own parts first, then the garden's are set.
  MergeBasketWindow::Refresh();
  const int waiting = Garden().GetCatalogRedDotCount();
  // At 0 the badge is hidden, though its text is still written.
  uiview->greenObj.SetActive(waiting > 0);
  uiview->greenCountText->SetString(std::to_string(waiting));
  // On the second of four maps the text is filled with 2 and 4.
  uiview->stageText->SetString(engine::FormatText(config::GameTable::GetStr(kStageText),
                                                  Garden().GetCurMapIndex(), Garden().GetTotalMapCount()));
}

void UICtrlMergeRushActivityMain::ShowRules() { UICtrlMergeRushActivityInstruction::OpenUI(); }

void UICtrlMergeRushActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  ShowFrameAndPrize(Game(), std::move(prize), kTulipText, {kLeaf, kLeaf, kReef}, std::move(then));
}

}  // namespace activities
