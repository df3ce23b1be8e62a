/*
 * Fills the piñata page and its icon from what PinataManager works out, and keeps no state of its
 * own.
 */
#include "events/pinata/PinataWindows.h"

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"

namespace events {

void UICtrlPinataMain::OnShow() {
  EventPage::OnShow();
  const int prizes = PinataManager::Instance().NextPrizes();
  // 0 means that all prizes are claimed, so the box is hidden and not filled.
  uiview->Prizes->GetNode().SetActive(prizes > 0);
  if (prizes > 0) uiview->Prizes->Set({.bundleId = prizes, .look = "gold"});
}

std::string UICtrlPinataMain::Text(const EventProgress& progress) const {
  constexpr int kInARow = 911706;  // none are "more" yet
  // Before the first win the text names only the goal, for example 5.
  return progress.cur > 0 ? EventPage::Text(progress)
                          : engine::FormatText(config::GameTable::GetStr(kInARow), progress.total);
}

void UICtrlIconPinata::OnInit() {
  AddEvent(event::OnPinataStageChanged, ui::On<&UICtrlIconPinata::SpanTick>(this));
  analytics::Report("Pinata_Icon_Show");
}

void UICtrlIconPinata::Refresh() {
  const EventProgress progress = PinataManager::Instance().Progress();
  uiview->IconSliceProgressBar->ShowPercentDirectly(progress.cur, progress.total);
}

}  // namespace events
