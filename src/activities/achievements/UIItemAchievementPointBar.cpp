/*
 * Shows the points of a run on a track of gifts that ends with a large one. Refresh picks the
 * stages from the reward table and sets each gift open or shut; it has to come before AddGain,
 * which counts up over those stages. Both draw through Show, which moves the bar, scrolls the
 * track and opens gifts that the count reaches.
 */
#include "activities/achievements/UIItemAchievementPointBar.h"

#include <algorithm>
#include <cmath>

#include "activities/achievements/AchievementManager.h"
#include "engine/ui/Row.h"
#include "rewards/RewardManager.h"

namespace activities {

using config::GameTable::AchievementPointRewardTableAsset;
using rewards::PrizeBoxState;

static int BundleOf(const AchievementPointRewardTableData& row) {
  return row.IsFrameReward ? AchievementManager::Instance().GetFrameRewardBundleId() : row.RewardId;
}

void UIItemAchievementPointBar::Refresh(int points) {
  m_count.Kill();
  m_target = points;
  m_stages.clear();
  for (const AchievementPointRewardTableData& row : AchievementPointRewardTableAsset.Rows()) {
    const size_t at = m_stages.size();
    // The track ends at the first final candidate not yet reached, at the last row of the table,
    // or when the ordinary cells run out. The last check also keeps Stages[at] within range.
    const bool isLast = (row.IsFinalCandidate && points < row.NeedPoint) ||
                        &row == &AchievementPointRewardTableAsset.Rows().back() || at == Stages.size();
    m_stages.push_back({&row, isLast ? &*FinalCell : Stages[at].get(), float(at) + 0.5f});
    if (isLast) break;
  }
  // The last stage stands in FinalCell, so three stages use just two ordinary cells.
  for (size_t i = 0; i < Stages.size(); ++i) Stages[i]->Root()->SetActive(i + 1 < m_stages.size());
  constexpr float kGift = 0.58f, kFrame = 1;  // scales
  for (const auto& [row, cell, place] : m_stages) {
    cell->Gift->GetNode().SetLocalScale(row->IsFrameReward ? kFrame : kGift);
    // Gifts already reached start open, so Show passes over them and doesn't hand them out again.
    const bool isReached = points >= row->NeedPoint;
    cell->Gift->Set({.bundleId = BundleOf(*row),
                     .look = row->IsFrameReward      ? ""
                             : row->IsFinalCandidate ? "gift_purple"
                                                     : "gift_green",
                     .state = isReached ? PrizeBoxState::Open : PrizeBoxState::Shut});
    cell->NeedPoint_txt->SetString(std::to_string(row->NeedPoint));
  }
  Show(float(points));
}

// More that comes meanwhile is counted with it.
void UIItemAchievementPointBar::AddGain(int points) {
  constexpr float kSeconds = 1;
  // With 12 shown on the way to 20, a gain of 15 makes the target 35, and a new count runs from
  // 12.
  m_target += points;
  m_count.Kill();
  m_count = engine::TweenFloat(m_shown, float(m_target), kSeconds, [this](float shown) { Show(shown); })
                .SetTarget(this)
                .SetEase(engine::Ease::OutSine)
                .OnComplete([this] { Show(float(m_target)); });
}

void UIItemAchievementPointBar::Show(float points) {
  m_shown = points;
  Point_txt->SetString(std::to_string(std::lround(points)));
  float place = 0, before = 0;
  for (const auto& [row, cell, end] : m_stages) {
    const float need = float(row->NeedPoint);
    if (points < need) {
      // Between two gifts the bar moves in proportion. With needs 10 and 30 at places 0.5 and 1.5,
      // 15 points give 0.5 + 1 * 5 / 20 = 0.75.
      place += (end - place) * (points - before) / (need - before);
      break;
    }
    place = end, before = need;
    if (cell->Gift->State() == PrizeBoxState::Open) continue;
    cell->Gift->OpenWith(rewards::RewardManager::Instance().GetRewardBundle(BundleOf(*row)), m_gifts.Token())
        .Start();
  }
  if (m_stages.empty()) return;
  const float length = m_stages.back().place;
  PointProgressBar->SetValue(place / length, false);
  const float content = Track->content->Size().x, view = Track->ViewRect().Size().x;
  // Keeps the end of the bar in the middle of the view where it can. With content 1000, view 400
  // and the bar half full, the offset is 300 and the share 300 / 600 = 0.5. Near the ends it is
  // clamped, and content that fits the view gives 0 without dividing.
  const float offset = place / length * content - view / 2;
  const float share = content > view ? std::clamp(offset / (content - view), 0.0f, 1.0f) : 0;
  Track->SetNormalizedPosition({0.5f + engine::Row::Onwards(share - 0.5f), 0});
}

}  // namespace activities
