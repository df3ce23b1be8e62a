/*
 * Fills the goals when the window opens and pops one up as it is given.
 */
#include "minigames/journey/UICtrlJourneyGoals.h"

#include "engine/motion/Tween.h"

namespace minigames {

void UICtrlJourneyGoals::OnShow() {
  uiview->Says->SetString(m_data.text);
  for (size_t i = 0; i < uiview->Goals.size(); ++i) {
    const JourneyGoalParts& goal = *uiview->Goals[i];
    // Goals beyond the list keep the picture they had.
    if (i < m_data.things.size()) goal.Thing->sprite = m_data.things[i];
    goal.Given.SetActive(false);
  }
}

void UICtrlJourneyGoals::Give(int thing) {
  constexpr float kPops = 0.35f;
  uiview->Story.SetActive(false);
  const JourneyGoalParts& goal = *uiview->Goals[size_t(thing)];
  goal.Given.SetActive(true);
  // Starts from nothing, so that OutBack can swell past full size and settle.
  goal.Given->SetLocalScale(0);
  engine::TweenScale(goal.Given.Get(), 1, kPops).SetEase(engine::Ease::OutBack);
}

}  // namespace minigames
