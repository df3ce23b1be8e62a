/*
 * Shows the ladder of gifts one page at a time, with a bar on which each gift is one unit. Show
 * chooses the page and keeps its start in m_first; Fill and GiftAt work on that page, so they need
 * a Show with the same steps before them.
 */
#include "events/teamduel/JackpotTrack.h"

#include <algorithm>

#include "core/utils/Texts.h"

namespace events {

using rewards::PrizeBoxState;

rewards::PrizeBoxData BoxOf(const JackpotManager::Step& step, int progress) {
  const int level = step.row->boxLevel;
  return {.bundleId = step.row->rewardId,
          .look = level > 0 ? rewards::PrizeBox::LookOfStage(level) : "",
          .state = progress >= step.mark ? PrizeBoxState::Open : PrizeBoxState::Shut};
}

// The gifts stand side by side, however far apart they are.
float JackpotTrack::PlaceOf(const Steps& steps, int progress) const {
  // A later page starts from the last mark of the one before. With marks 10, 30 and 100, a
  // progress of 20 is halfway from the first to the second and gives 1.5.
  int from = m_first > 0 ? steps[m_first - 1].mark : 0;
  for (size_t i = 0; i < Gifts.size(); ++i) {
    // On a page that isn't full the bar ends at its last gift.
    if (m_first + i >= steps.size()) return float(i);
    const int to = steps[m_first + i].mark;
    if (progress < to) return float(i) + float(std::max(0, progress - from)) / float(std::max(1, to - from));
    from = to;
  }
  return float(Gifts.size());
}

void JackpotTrack::Show(const Steps& steps, int progress) {
  const auto next = std::ranges::find_if(steps, [&](const auto& step) { return progress < step.mark; });
  // Once all marks are passed the search ends behind the last step, so it is pulled back to keep
  // the last page. Without steps this is 0.
  const size_t running = std::min(size_t(next - steps.begin()), std::max<size_t>(steps.size(), 1) - 1);
  // Whole division rounds down to the start of a page: with five gifts, step 7 gives 5.
  m_first = running / Gifts.size() * Gifts.size();
  Bar->SetValueRange({0, float(Gifts.size())});
  Bar->SetValue(PlaceOf(steps, progress), false);
  Coins_txt->SetString(core::Utils::GetNumberString(progress));
  for (size_t i = 0; i < Gifts.size(); ++i) {
    JackpotGift& gift = *Gifts[i];
    gift.Root()->SetActive(m_first + i < steps.size());
    if (m_first + i >= steps.size()) continue;
    const JackpotManager::Step& step = steps[m_first + i];
    gift.Mark_txt->SetString(core::Utils::GetNumberString(step.mark));
    gift.Box->Set(BoxOf(step, progress));
  }
}

engine::Task<> JackpotTrack::Fill(const Steps& steps, int progress) {
  // The number jumps to its end while the bar is still moving. The page stays, so progress beyond
  // it just fills the bar.
  Coins_txt->SetString(core::Utils::GetNumberString(progress));
  co_await Bar->SetValueByTweenAsync(PlaceOf(steps, progress), false);
}

const JackpotGift* JackpotTrack::GiftAt(const Steps& steps, int mark) const {
  for (size_t i = 0; i < Gifts.size() && m_first + i < steps.size(); ++i) {
    if (steps[m_first + i].mark == mark) return Gifts[i].get();
  }
  return nullptr;
}

}  // namespace events
