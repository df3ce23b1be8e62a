// What the page explains, one thing after the other. Each step waits until there is something to point at,
// and is over when there is nothing any more: no step ever holds the page.
#include "activities/merge/MergeWindow.h"
#include "config/GameTable.h"
#include "home/profile/UICtrlSpecialHeadFramePreview.h"
#include "ui/guides/CommonGuideHelper.h"

namespace activities {

using config::GameTable::GetStr;

namespace {

constexpr int kFrameTexts = 23897, kNameTexts = 23894;  // what the last prize is: title, and two lines
constexpr int kDoubleText = 23325;
enum Step { TapSourceStep = 2, MergeStepOfGuide, CloudStep, FinalStep, UpgradeStep, AfterUpgradeStep };

struct StepText {
  int step, text;
};
constexpr StepText kTexts[] = {{TapSourceStep, 23115}, {MergeStepOfGuide, 23116}, {CloudStep, 23117},
                               {FinalStep, 23118},     {UpgradeStep, 23121},      {AfterUpgradeStep, 23122}};

}  // namespace

void MergeWindow::TryStartGuide() {
  if (m_isEnding || IsOpening() || Parts().Board->IsBusy() || Parts().Board->IsHolding() ||
      ui::CommonGuideHelper::IsGuiding())
    return;
  MergeGame& game = Game();
  const engine::Ref page = this;
  const int frame = game.GetLookId(rewards::ItemType::HeadFrame),
            nameStyle = game.GetLookId(rewards::ItemType::NameStyle);
  if (!game.Stored().popRewardFlag && frame + nameStyle > 0) {
    game.Stored().popRewardFlag = true;
    const int text = frame > 0 ? kFrameTexts : kNameTexts;
    home::UICtrlSpecialHeadFramePreview::OpenUI(
        {.previewType = frame > 0 ? home::PreviewType::HeadFrame : home::PreviewType::NameStyle,
         .previewResId = frame > 0 ? frame : nameStyle,
         .previewTarget = &Parts().FinalRewardBtn->GetNode(),
         .previewTitleId = text,
         .previewSubTitleId = text + 1,
         .previewDescriptionId = text + 2,
         .previewEndScale = 0.65f},
        [page] {
          if (page) page->TryStartGuide();
        });
    return;
  }
  if (std::exchange(m_isDoubleNew, false)) {
    ui::CommonGuideHelper::StartGuide(
        {.Type = ui::EnGuideType::enMerge3ActivityPopItemDouble,
         .ResponseArea = engine::RectTransform::Of(Parts().PopDoubleBtn->GetNode()),
         .ContentTxt = GetStr(kDoubleText),
         .IsShowSkip = true,
         .FullScreenSkip = true});
    return;
  }
  for (const auto& [step, text] : kTexts) {
    if (step > game.Merging.OneTimeGuides || !game.NeedGuide(step)) continue;
    engine::RectTransform* target = nullptr;
    m_guided = {-1, -1};
    switch (step) {
      case TapSourceStep:
        if (game.CanPay()) target = engine::RectTransform::Of(Parts().Sources[0]->GetNode());
        break;
      case MergeStepOfGuide:
        if (const auto pair = game.FindPair())
          m_guided = *pair, target = Parts().Board->PlaceOf(pair->second);
        break;
      case CloudStep:
        if (engine::Node* badge = Parts().Board->Badge()) target = &engine::RectTransform::Ensure(*badge);
        break;
      case FinalStep:
        target = engine::RectTransform::Of(Parts().FinalRewardBtn->GetNode());
        break;
      case UpgradeStep:
        for (const MergeCell& cell : game.Cells())
          if (const MergeItem* item = game.ItemOf(cell.item);
              item && item->Kind() == MergeBlockType::UpgradeItem && game.IsTakeable(cell))
            m_guided = {cell.index, -1}, target = Parts().Board->PlaceOf(cell.index);
        break;
      default:
        if (game.GetResourceZoneLevel() > 1 && game.CanPay())
          target = engine::RectTransform::Of(Parts().Sources[0]->GetNode());
    }
    if (target) return Explain(step, target, GuideText(text), step == CloudStep || step == FinalStep);
    if (step <= FinalStep) game.OnFinishGuide(step);  // there is nothing to show of it; the next one may come
  }
}

void MergeWindow::Explain(int step, engine::RectTransform* target, int text, bool isTold) {
  m_step = step;
  Game().IsPassPopStateValid = false;
  ui::OneStepCommonGuideData guide{.ResponseArea = target,
                                   .ContentTxt = GetStr(text),
                                   .GuideStyle = isTold ? ui::EnGuideStyle::Disable : ui::EnGuideStyle::Hand,
                                   .UseGuideBtn = isTold,
                                   .FullScreenSkip = isTold,
                                   .ShowContinue = isTold,
                                   .EndAct = [this, page = engine::Ref(this), step] {
                                     if (!page) return;
                                     Game().OnFinishGuide(step);
                                     RegisterTimer(0.4f, [this] { TryStartGuide(); });
                                   }};
  if (step == MergeStepOfGuide) {
    guide.HandData = {.HandType = ui::CommonGuideHandType::Drag,
                      .DragStartArea = Parts().Board->PlaceOf(m_guided.first),
                      .DragEndArea = target};
    guide.AppendStencilArea = {Parts().Board->PlaceOf(m_guided.first)};
  }
  ui::CommonGuideHelper::StartGuide(std::move(guide));
}

// Done, or left by the player.
void MergeWindow::OnGuideClose(ui::EnGuideType) {
  if (std::exchange(m_step, 0) == 0) return;
  m_guided = {-1, -1};
  Game().IsPassPopStateValid = true;
}

// While a push is explained, only that one counts.
bool MergeWindow::IsAllowed(int from, int to) const {
  if (m_step == 0) return true;
  if (m_step == MergeStepOfGuide) {
    const bool isIt = (from == m_guided.first && to == m_guided.second) ||
                      (from == m_guided.second && to == m_guided.first);
    if (isIt) ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
    return isIt;
  }
  if (m_step == UpgradeStep && from == m_guided.first) ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  return true;
}

}  // namespace activities
