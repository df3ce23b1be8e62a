/*
 * Shows the contest of the infinite levels, with its group, the progress to the next gift, and the
 * rewards won. The contest window opens with the last seen score, moves to the current one when
 * its opening animation ends, and hands over the rewards as it closes. Between opening and closing
 * they wait in m_won. The data comes from InfiniteLevelsManager and InfiniteLevelProgressData.
 */
#include "activities/infinite/InfiniteLevelWindows.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "social/TeamManager.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace activities {
namespace {

InfiniteLevelsManager& Levels() { return InfiniteLevelsManager::Instance(); }

}  // namespace

// An empty list opens nothing, so callers needn't test for it.
void ShowInfiniteLevelRewards(rewards::RewardList rewards) {
  if (rewards.empty()) return;
  ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(
      ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_PROGRESS_REWARD,
      {.RewardDataList = std::move(rewards),
       .IgnoreReplaceReward = true,
       .DelayRenderFromWayStr = "InfiniteLevel"});
}

void UICtrlInfiniteLevelBegin::OnEnd() {
  // Cleared before the notice, so that listeners already see the animation as over.
  Levels().IsBeginAnim = false;
  app::EventDispatcher::Notify(home::event::OnInfiniteLevelBtnGuide);
}

// ---------------------------------------------------------------- a place in the group

void UICtrlInfiniteLevelContestItem::OnRefresh() {
  constexpr int kNoNameText = 913535;
  // Index must lie within the group, as nothing tests it here.
  const InfiniteLevelUserData& player = Levels().Group()[size_t(Index)];
  // Compares addresses, not contents: Self() has to refer to an element of Group(), and player
  // must stay a reference, since a copy would never be equal.
  const bool isSelf = &player == &Levels().Self();
  // The player's own name comes from the team data, not from the group's entry; an empty one of
  // either kind gets the placeholder text.
  const std::string name = isSelf ? social::TeamManager::Instance().GetName() : player.name;
  uiview->SelfBg_obj.SetActive(isSelf);
  uiview->Rank_txt->SetString(std::to_string(player.rank));
  uiview->Name_txt->SetString(name.empty() ? config::GameTable::GetStr(kNoNameText) : name);
  uiview->Cups_txt->SetString(std::to_string(player.current_badge));
}

// ---------------------------------------------------------------- the contest

void UICtrlInfiniteLevelContest::RegisterEvent() {
  AddUIClickEvent(uiview->GiftBtn, [this] {
    // The step is worked out at the click from the current cups, not from the number the window
    // opened with. A bundle without rewards shows no tip.
    const int bundle = InfiniteLevelsManager::StepOf(Levels().Self().current_badge).reward;
    std::vector<ui::SaveDialogReward> gift;
    for (const auto& reward : rewards::RewardManager::Instance().GetRewardBundle(bundle))
      gift.push_back({reward.rewardId, reward.rewardNum});
    if (!gift.empty())
      ui::UICtrlCommonTips::ShowRewardTips(std::move(gift),
                                           &engine::RectTransform::Ensure(uiview->GiftBtn->GetNode()));
  });
}

void UICtrlInfiniteLevelContest::InitCtrl() {
  uiview->Slider->InitWithIndex(
      int(Levels().Group().size()), Levels().Self().rank - 1,
      [](engine::Node* root) { return UICtrlInfiniteLevelContestItem::OpenChildUI(root); });
}

void UICtrlInfiniteLevelContest::OnShow() {
  const int stage = InfiniteLevelProgressData::Instance().OldStage;
  uiview->Cup->sprite = assets::AssetManager::LoadSprite(engine::Format("ui_infinite_cup_{}", stage));
  uiview->Alone.SetActive(Levels().Group().size() < 2);
  InitCommonClock(uiview->ClockRoot.Get(), Levels().GetInfiniteLevelRemainTime(), "CommonActivityClock");
  // The old score comes first, to give the bar a place to move from once the window is open.
  ShowStep(InfiniteLevelProgressData::Instance().LastScore);
  // Taken now but shown in OnEnd, so the reward window doesn't cover the contest.
  m_won = Levels().TakeProgressRewards();
}

// The cups since the last time are counted before the player's eyes.
void UICtrlInfiniteLevelContest::OnOpenAnimationEnd() {
  ShowStep(Levels().Self().current_badge);
  // Reported after the new count is on its way; a window closed before its opening animation ends
  // doesn't report it.
  Levels().OnContestSeen();
}

void UICtrlInfiniteLevelContest::ShowStep(int cups) {
  constexpr int kAllWonText = 20688;
  const InfiniteLevelsManager::Step step = InfiniteLevelsManager::StepOf(cups);
  // A step of length 0 means that nothing is left to win. It also keeps the division below from
  // dividing by zero.
  const bool isAllWon = step.of == 0;
  uiview->Cups_txt->SetString(std::to_string(cups));
  uiview->GiftBtn.SetActive(!isAllWon);
  uiview->Progress_txt->SetString(isAllWon ? config::GameTable::GetStr(kAllWonText)
                                           : engine::Format("{}/{}", step.score, step.of));
  // Both are cast, since whole numbers would give 0 for any unfinished step: 3 of 5 fills the bar
  // to 0.6.
  uiview->Progress->SetValueByTween(isAllWon ? 1 : float(step.score) / float(step.of), false);
}

// The exchange leaves m_won empty, so a second call would find no rewards to show again.
void UICtrlInfiniteLevelContest::OnEnd() { ShowInfiniteLevelRewards(std::exchange(m_won, {})); }

}  // namespace activities
