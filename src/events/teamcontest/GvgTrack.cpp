/*
 * Draws a player's points as a bar with four boxes in each of the first two phases, and as a bar
 * without boxes for the step that repeats. Show picks the phase, keeps it in m_phase and sets up
 * bar, texts and boxes for it; Fill and BoxAt then count within that phase. So Show has to come
 * first, and again when the points pass into another phase.
 */
#include "events/teamcontest/GvgTrack.h"

#include <algorithm>

#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "events/teamcontest/NewTeamGVGManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace events {

using rewards::PrizeBoxState;

constexpr int kLastPhase = GvgSteps::kCount / GvgSteps::kInPhase;

// The texts for the two badges have neighbouring ids, so phase 0 takes 918307 and phase 1 takes
// 918308.
static std::string WayToBadge(int phase, int missing) {
  constexpr int kNextText = 918305, kFirstBadgeText = 918307;
  using config::GameTable::GetStr;
  return engine::FormatText(GetStr(kNextText), missing, GetStr(kFirstBadgeText + phase));
}

// The boxes stand side by side, however far apart they are.
float GvgTrack::PlaceOf(const GvgSteps& steps, int points) const {
  const auto& items = steps.Items();
  if (m_phase == kLastPhase) {
    const int start = items[size_t(First()) - 1].TotalScore, step = steps.Last().Score1;
    // A full step gives 1 and not 0, so that Fill can run to the end: with start 400 and step 100,
    // 500 gives 1 and 550 gives 0.5.
    return points > start && (points - start) % step == 0 ? 1 : float((points - start) % step) / float(step);
  }
  int from = m_phase == 0 ? 0 : items[size_t(First()) - 1].TotalScore;
  for (int i = 0; i < GvgSteps::kInPhase; ++i) {
    const int to = items[size_t(First() + i)].TotalScore;
    // Boxes passed, plus the share of the way to the next: between a first box at 10 and a second
    // at 30, 15 points give 1 + 5 / 20 = 1.25.
    if (points < to) return float(i) + float(std::max(0, points - from)) / float(to - from);
    from = to;
  }
  return GvgSteps::kInPhase;
}

void GvgTrack::ShowPoints(const GvgSteps& steps, int points) {
  constexpr int kAgainText = 918306;
  Points_txt->SetString(std::to_string(points));
  if (m_phase == kLastPhase) {
    Next_txt->SetString(
        engine::FormatText(config::GameTable::GetStr(kAgainText), steps.Last().Score1, steps.Last().Score2));
  } else {
    const int badge = steps.Items()[size_t(First() + GvgSteps::kInPhase) - 1].TotalScore;
    Next_txt->SetString(WayToBadge(m_phase, badge - points));
  }
}

// A tap on what isn't reached yet tells how far it is.
void GvgTrack::Show(const GvgSteps& steps, int points) {
  constexpr int kToGoText = 22191;
  m_phase = steps.PhaseOf(points);
  const bool isLast = m_phase == kLastPhase;
  Bar->SetValueRange({0, isLast ? 1.0f : float(GvgSteps::kInPhase)});
  const float place = PlaceOf(steps, points);
  // At the end of a repeated step the bar is shown empty, ready for the next time, where Fill
  // would leave it full.
  Bar->SetValue(isLast && place == 1 ? 0 : place, false);
  ShowPoints(steps, points);
  for (int i = 0; i < int(Boxes.size()); ++i) {
    GvgBox& box = *Boxes[size_t(i)];
    box.Root()->SetActive(!isLast);
    if (isLast) continue;
    const TeamGvgNewConfigItem& item = steps.Items()[size_t(First() + i)];
    const int missing = item.TotalScore - points;
    const bool isReached = missing <= 0;
    box.Footballs_txt->SetString("+" + std::to_string(item.Score2));
    box.Medal_img.SetActive(item.IsBadge());
    box.Reached_obj.SetActive(item.IsBadge() && isReached);
    box.MedalBtn.SetActive(item.IsBadge() && !isReached);
    box.Box->GetNode().SetActive(!item.IsBadge());
    if (item.IsBadge()) {
      // Asked with the step's own total, so the picture is that of the badge to be won here,
      // reached or not.
      const auto badge = steps.BadgeOf(item.TotalScore);
      core::Utils::SetSprite(box.Medal_img, NewTeamGVGManager::GetTeamGVGBadgeIcon(badge));
      box.MedalBtn->Add([says = WayToBadge(m_phase, missing)](engine::Node* medal) {
        ui::UICtrlCommonTips::ShowDescriptionTips(says, &engine::RectTransform::Ensure(*medal),
                                                  ui::EArrowDirection::Down);
      });
    } else {
      box.Box->Set(
          {.bundleId = item.Reward,
           .look = m_phase == 0 ? "silver" : "gold",
           .state = isReached ? PrizeBoxState::Open : PrizeBoxState::Shut,
           .says = [missing] { return engine::FormatText(config::GameTable::GetStr(kToGoText), missing); }});
    }
  }
}

engine::Task<> GvgTrack::Fill(const GvgSteps& steps, int points) {
  ShowPoints(steps, points);
  // m_phase stays as it is, so points at the end of a phase of boxes give 4, a full bar, and not
  // the empty start of the next phase.
  co_await Bar->SetValueByTweenAsync(PlaceOf(steps, points), false);
}

const GvgBox* GvgTrack::BoxAt(const GvgSteps& steps, int points) const {
  for (int i = 0; m_phase < kLastPhase && i < int(Boxes.size()); ++i) {
    if (steps.Items()[size_t(First() + i)].TotalScore == points) return Boxes[size_t(i)].get();
  }
  return nullptr;
}

}  // namespace events
