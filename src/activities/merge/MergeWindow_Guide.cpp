// What the page explains, one thing after the other. Each step waits until there is something to point at,
// and is over when there is nothing any more: no step ever holds the page.
#include "activities/merge/MergeWindow.h"
#include "config/GameTable.h"
#include "home/profile/UICtrlSpecialHeadFramePreview.h"
#include "ui/guides/CommonGuideHelper.h"

namespace activities {

using config::GameTable::GetStr;

namespace {

constexpr int kLastPrizeText = 910736;
constexpr int kFrameTexts = 23898, kNameTexts = 23895;  // what it is, in two lines
constexpr int kDoubleText = 23325;
constexpr float kOverClouds = 160;  // what the source gives comes to lie below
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
  if (PreviewLook()) return;
  if (std::exchange(m_isDoubleNew, false)) {
    ui::CommonGuideHelper::StartGuideWhenFree(
        {.Type = ui::EnGuideType::enMerge3ActivityPopItemDouble,
         .ResponseArea = engine::RectTransform::Of(Parts().PopDoubleBtn->GetNode()),
         .ContentTxt = GetStr(kDoubleText),
         .IsShowSkip = true,
         .FullScreenSkip = true});
    return;
  }
  MergeGame& game = Game();
  for (const auto& [step, text] : kTexts) {
    if (step > game.Merging.OneTimeGuides || !game.NeedGuide(step)) continue;
    if (engine::RectTransform* target = FindGuided(step))
      return Explain(step, target, GuideText(text), step == CloudStep || step == FinalStep);
    if (step <= FinalStep) game.OnFinishGuide(step);  // there is nothing to show of it; the next one may come
  }
}

// The frame or name style that is the last prize, once, while it can be won. False: there is none, or it was seen.
bool MergeWindow::PreviewLook() {
  MergeGame& game = Game();
  const int frame = game.GetLookId(rewards::ItemType::HeadFrame),
            nameStyle = game.GetLookId(rewards::ItemType::NameStyle);
  if (game.Stored().popRewardFlag || frame + nameStyle <= 0 || game.IsWaitingSettleOrFinished()) return false;
  game.Stored().popRewardFlag = true;
  const int text = frame > 0 ? kFrameTexts : kNameTexts;
  home::UICtrlSpecialHeadFramePreview::OpenUI(
      {.previewType = frame > 0 ? home::PreviewType::HeadFrame : home::PreviewType::NameStyle,
       .previewResId = frame > 0 ? frame : nameStyle,
       .previewTarget = &Parts().FinalRewardBtn->GetNode(),
       .previewTitleId = kLastPrizeText,
       .previewSubTitleId = text,
       .previewDescriptionId = text + 1,
       .previewEndScale = 0.65f},
      [page = engine::Ref(this)] {
        if (page) page->TryStartGuide();
      });
  return true;
}

// Null: there is nothing to point at.
engine::RectTransform* MergeWindow::FindGuided(int step) {
  MergeGame& game = Game();
  UIItemMergeBoard& board = *Parts().Board;
  m_guided = {-1, -1};
  switch (step) {
    case TapSourceStep:
      return game.CanPay() ? engine::RectTransform::Of(Parts().Sources[0]->GetNode()) : nullptr;
    case MergeStepOfGuide: {
      const auto pair = game.FindPair();
      if (!pair) return nullptr;
      m_guided = *pair;
      return board.PlaceOf(pair->second);
    }
    case CloudStep:
      return board.Badge() ? &engine::RectTransform::Ensure(*board.Badge()) : nullptr;
    case FinalStep:
      return engine::RectTransform::Of(Parts().FinalRewardBtn->GetNode());
    case UpgradeStep:
      for (const MergeCell& cell : game.Cells()) {
        const MergeItem* item = game.ItemOf(cell.item);
        if (item && item->Kind() == MergeBlockType::UpgradeItem && game.IsTakeable(cell))
          m_guided = {cell.index, -1};
      }
      return m_guided.first < 0 ? nullptr : board.PlaceOf(m_guided.first);
    default:
      return game.GetResourceZoneLevel() > 1 && game.CanPay()
                 ? engine::RectTransform::Of(Parts().Sources[0]->GetNode())
                 : nullptr;
  }
}

void MergeWindow::Explain(int step, engine::RectTransform* target, int text, bool isTold) {
  const std::pair<int, int> guided = m_guided;
  ui::OneStepCommonGuideData guide{
      .ResponseArea = target,
      .ContentTxt = GetStr(text),
      .GuideStyle = isTold ? ui::EnGuideStyle::Disable : ui::EnGuideStyle::Hand,
      .UseGuideBtn = isTold,
      .FullScreenSkip = isTold,
      .ShowContinue = isTold,
      .IsDue = [this, page = engine::Ref(this), step,
                guided] { return page && Game().NeedGuide(step) && FindGuided(step) && m_guided == guided; },
      .StartAct =
          [this, step] {
            m_step = step;
            Game().IsPassPopStateValid = false;
          },
      .EndAct =
          [this, page = engine::Ref(this), step] {
            if (!page) return;
            Game().OnFinishGuide(step);
            RegisterTimer(0.4f, [this] { TryStartGuide(); });
          }};
  if (step == TapSourceStep || step == AfterUpgradeStep) guide.DialogYPos = kOverClouds;
  if (step == MergeStepOfGuide) {
    guide.HandData = {.HandType = ui::CommonGuideHandType::Drag,
                      .DragStartArea = Parts().Board->PlaceOf(m_guided.first),
                      .DragEndArea = target};
    guide.AppendStencilArea = {Parts().Board->PlaceOf(m_guided.first)};
  }
  ui::CommonGuideHelper::StartGuideWhenFree(std::move(guide));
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
