// The first visit: two digs that free the first animal, then what the pickaxes and the gate are.
#include "config/GameTable.h"
#include "events/digging/UICtrlTempleDigging.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {

using config::GameTable::GetStr;

namespace {

constexpr int kDigText = 22854, kPickaxesText = 22855, kGateText = 22856;
constexpr struct { int x, y; } kCells[] = {{0, 2}, {0, 3}};  // that the first animal lies under

}  // namespace

// Until both are done he digs there alone, whether the hand is to be seen or not.
bool UICtrlTempleDigging::CanClickBlockDuringGuide(int x, int y) {
  const int done = Kept().guideStep;
  if (done < int(std::size(kCells))) return x == kCells[done].x && y == kCells[done].y;
  return done >= TempleDiggingManager::HighlightTop || !ui::CommonGuideHelper::IsGuiding();
}

void UICtrlTempleDigging::CountGuidedDig(int step) {
  if (step <= int(std::size(kCells))) FinishGuide(step);
}

void UICtrlTempleDigging::FinishGuide(int step) { Kept().guideStep = std::max(Kept().guideStep.Get(), step); }

void UICtrlTempleDigging::TryStartGuide() {
  using enum TempleDiggingManager::TempleDiggingGuideStep;
  const int step = Kept().guideStep + 1;
  if (step > HighlightTop || m_isChanging || m_flying > 0 || ui::CommonGuideHelper::IsGuiding()) return;
  if (step == HighLightPickaxeAfterFly) return Explain(*uiview->PickaxeTopPart_rect, kPickaxesText, step);
  if (step == HighlightTop)
    return Explain(engine::RectTransform::Ensure(Chamber().TopPart->GetNode()), kGateText, step);

  const auto [x, y] = kCells[step - 1];
  auto* block = Chamber().ChessBoard->GetBlockViewByPos(x, y);
  if (!block || block->IsHole() || Kept().pickaxeNum < 1) return FinishGuide(HighlightTop);
  ui::CommonGuideHelper::StartGuide({.ResponseArea = &engine::RectTransform::Ensure(block->GetNode()),
                                     .ContentTxt = GetStr(kDigText),
                                     .EndAct = [step] { FinishGuide(step); }});
}

// Any tap goes on.
void UICtrlTempleDigging::Explain(engine::RectTransform& part, int text, int step) {
  const auto goOn = [page = engine::Ref(this), step] {
    FinishGuide(step);
    if (page) page->RegisterTimer(0, [page] { page->TryStartGuide(); });
  };
  ui::CommonGuideHelper::StartGuide({.ResponseArea = &part,
                                     .ContentTxt = GetStr(text),
                                     .GuideStyle = ui::EnGuideStyle::Disable,
                                     .UseGuideBtn = true,
                                     .FullScreenSkip = true,
                                     .ShowContinue = true,
                                     .EndAct = goOn});
}

}  // namespace events
