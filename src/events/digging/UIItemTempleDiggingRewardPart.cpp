/*
 * Lays out one prize box for each stage along a progress bar and marks the stage being dug.
 * ShowRewardList sets everything at once and keeps the number of stages, on which the later MoveTo
 * relies.
 */
#include "events/digging/UIItemTempleDiggingRewardPart.h"

#include "engine/motion/Tween.h"

namespace events {

using rewards::PrizeBoxState;

namespace {

constexpr float kLastScale = 1.3f, kMoveTime = 1;

}  // namespace

// The middle of the stage's stretch of the bar: of four stages, the first sits at 0.5 and the last
// at 3.5.
float UIItemTempleDiggingRewardPart::PlaceOf(int stage) const {
  return ProgressBar->PlaceOf(float(stage) - 0.5f);
}

void UIItemTempleDiggingRewardPart::ShowRewardList(
    const std::vector<const TempleDiggingMapTableData*>& stages, int current) {
  // At least 1, so that the bar has a range even without stages.
  m_stages = std::max(1, int(stages.size()));
  ProgressBar->SetValueRange({0, float(m_stages)});
  RewardList->CreateCells(int(stages.size()), [&](int index, engine::Node& cell) {
    const TempleDiggingMapTableData& stage = *stages[size_t(index)];
    cell.SetLocalPosition({PlaceOf(index + 1), 0, 0});
    cell.SetLocalScale(index + 1 == m_stages ? kLastScale : 1);
    cell.Get<rewards::PrizeBox>()->Set(
        {.bundleId = stage.RewardID,
         .look = stage.TreasureSkin,
         .state = stage.Stage < current ? PrizeBoxState::Open : PrizeBoxState::Shut});
  });
  ProgressBar->SetValue(float(current) - 0.5f, false);
  // With all four of four stages done, current is 5 and there is nothing left to mark.
  SelectorRoot.SetActive(current <= m_stages);
  SelectorRoot->SetLocalPosition({PlaceOf(current), SelectorRoot->LocalPosition().y, 0});
}

void UIItemTempleDiggingRewardPart::MoveTo(int current) {
  ProgressBar->SetValueByTween(float(current) - 0.5f, false);
  SelectorRoot.SetActive(current <= m_stages);
  engine::TweenMove(SelectorRoot.Get(), {PlaceOf(current), SelectorRoot->LocalPosition().y, 0}, kMoveTime)
      .SetEase(engine::Ease::OutSine);
}

engine::Task<> UIItemTempleDiggingRewardPart::OpenBox(int stage, rewards::RewardList given,
                                                      engine::CancelToken shown) {
  // Stages count from 1, the cells of the list from 0.
  auto* box = RewardList->GetComponent<rewards::PrizeBox>(stage - 1);
  if (box) co_await box->OpenWith(std::move(given), shown);
}

}  // namespace events
