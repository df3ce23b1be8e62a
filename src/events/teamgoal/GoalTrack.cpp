/*
 * Draws the team's progress bar with its chests and sends off a claim when one is tapped. Show
 * sets the bar and the chests from TeamGoal(), MoveTo only slides the bar on, and Open plays what
 * a chest gives. Both Show and MoveTo keep m_score, so the same score twice leaves the bar alone.
 */
#include "events/teamgoal/GoalTrack.h"

#include "engine/base/Format.h"
#include "events/teamgoal/TeamGoalWindows.h"
#include "social/teams/TeamConnection.h"
#include "ui/popups/PlaceIn.h"

namespace events {

using rewards::PrizeBoxState;

bool GoalTrack::IsInSight() {
  return std::ranges::any_of(s_tracks, [](const GoalTrack* track) {
    return track->Root() && ui::IsSeen(engine::RectTransform::Of(*track->Root()));
  });
}

// The chests stand side by side, however far apart their marks are.
float GoalTrack::PlaceOf(int score) {
  // Counts the marks passed and adds the share of the stretch to the next one. With marks 100, 300
  // and 600, a score of 200 gives 1 + 100 / 200 = 1.5, and 600 or more gives 3.
  const std::vector<int>& marks = TeamGoal().Marks();
  int from = 0;
  for (size_t i = 0; i < marks.size(); ++i) {
    if (score < marks[i]) return float(i) + float(score - from) / float(std::max(1, marks[i] - from));
    from = marks[i];
  }
  return float(marks.size());
}

void GoalTrack::Show(int score) {
  const std::vector<int>& marks = TeamGoal().Marks();
  Bar->SetValueRange({0, float(std::max<size_t>(marks.size(), 1))});
  // Setting the bar again for an unchanged score would cut short a slide that MoveTo has begun.
  if (std::exchange(m_score, score) != score) Bar->SetValue(PlaceOf(score), false);
  const int last = marks.empty() ? 0 : marks.back();
  Score_txt->SetString(engine::Format("{}/{}", std::min(TeamGoal().Progress().clan_score, last), last));
  for (int goal = 1; goal <= int(Chests.size()); ++goal) {
    GoalChest& chest = *Chests[size_t(goal) - 1];
    const bool isThere = goal <= int(marks.size());
    chest.Root()->SetActive(isThere);
    if (!isThere || goal == m_opening) continue;
    chest.Mark_txt->SetString(std::to_string(marks[size_t(goal) - 1]));
    const GoalStatus status = TeamGoal().StatusOf(goal);
    // An unclaimed chest is ready only if the player has added something himself and no claim for
    // it is under way. Otherwise it is drawn shut.
    const bool isReady =
        status == GoalStatus::Unclaimed && TeamGoal().Total() > 0 && !TeamGoal().IsClaiming(goal);
    const bool isOpen = status == GoalStatus::Claimed || status == GoalStatus::Loss;
    chest.Box->Set(
        {.bundleId = TeamGoal().ChestOf(goal),
         .look = rewards::PrizeBox::LookOfStage(goal),
         .state = isReady  ? PrizeBoxState::Ready
                  : isOpen ? PrizeBoxState::Open
                           : PrizeBoxState::Shut,
         .onTaken = [this, goal] {
           if (!social::CheckTeamConnection()) return;
           TeamGoal().Claim(goal);
           Chests[size_t(goal) - 1]->Box->SetState(PrizeBoxState::Shut);  // until the server answers
           const bool isOnPage = UICtrlTeamGVEInfo::UICtrl() != nullptr;
           TeamGoal().Report("Chest_Cliam", {{"chest_number", std::to_string(goal)},
                                             {"page_from", isOnPage ? "activity_page" : "popup_team"}});
         }});
  }
}

void GoalTrack::MoveTo(int score) {
  if (std::exchange(m_score, score) != score) Bar->SetValueByTween(PlaceOf(score), false);
}

void GoalTrack::Open(int goal, const rewards::RewardList& given, engine::CancelToken owner) {
  if (goal < 1 || goal > int(Chests.size())) return;
  m_opening = goal;
  Chests[size_t(goal) - 1]->Box->OpenWith(given, owner).Start();
}

}  // namespace events
