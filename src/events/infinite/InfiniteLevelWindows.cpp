/*
 * Shows a round to the player: its first page, the cups that fly to the homepage button, a finer
 * cup and the contest. The numbers come from InfiniteLevelsManager and InfiniteLevelProgressData.
 * The contest opens with what was seen last, counts up to the present once its opening animation
 * ends, and then tells the manager that it was seen. Gifts are taken when it shows, but their
 * window waits until it ends.
 */
#include "events/infinite/InfiniteLevelWindows.h"

#include "activities/race/RaceHost.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "rewards/ui/RewardTips.h"
#include "rewards/ui/RewardWindows.h"
#include "social/TeamManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {
namespace {

InfiniteLevelsManager& Levels() { return InfiniteLevelsManager::Instance(); }

}  // namespace

void ShowInfiniteLevelRewards(rewards::RewardList rewards) {
  if (rewards.empty()) return;
  ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(
      ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_PROGRESS_REWARD, {.RewardDataList = std::move(rewards)});
}

void UICtrlInfiniteLevelBegin::OnEnd() {
  // Cleared before the event, so that its listeners find the beginning over.
  Levels().IsBeginAnim = false;
  app::EventDispatcher::Notify(event::OnInfiniteLevelBtnGuide);
}

// ---------------------------------------------------------------- cups

void UICtrlInfiniteLevelAnim::OnShow() {
  uiview->Count_txt->SetString("+" + std::to_string(m_data.cups));
  // The text tells the full number, but no more cups fly than there are items: 12 cups show "+12"
  // and ten of them.
  for (int i = 0; i < int(uiview->Items.size()); ++i) uiview->Items[size_t(i)]->SetActive(i < m_data.cups);
  FlyCups(Alive()).Start();
}

engine::Task<> UICtrlInfiniteLevelAnim::FlyCups(engine::CancelToken) {
  constexpr float kSeen = 0.6f, kBetween = 0.1f, kFlight = 0.5f;
  constexpr int kCupSound = 214;
  co_await engine::Seconds(kSeen);
  const home::UICtrlHomepage* page = home::UICtrlTab::HomePageCtrl();
  const int count = std::min(m_data.cups, int(uiview->Items.size()));
  // Without a homepage no cup flies, yet the closing event is still sent and the window still
  // goes.
  for (int i = 0; page && i < count; ++i) {
    engine::Node* cup = uiview->Items[size_t(i)].Get();
    const engine::Vec3 from = cup->Position(), to = page->InfiniteLevelButton()->Position();
    engine::TweenScale(cup, 0.5f, kFlight);
    // The middle point lies a fifth of the way across and half the way up, which bends the path:
    // from (0, 0) to (10, 20) it is (2, 10).
    engine::TweenPathWorld(cup, {from, {from.x + (to.x - from.x) * 0.2f, (from.y + to.y) / 2, 0}, to},
                           kFlight)
        .SetEase(engine::Ease::InQuad)
        .OnComplete([cup] {
          cup->SetActive(false);
          app::AudiosManager::Instance().PlayOneShot(kCupSound);
          // Sent once for each cup that lands, so a listener can count them one at a time.
          app::EventDispatcher::Notify(event::OnInfiniteBtnCollectOne);
        });
    co_await engine::Seconds(kBetween);
  }
  // The last cup set off one pause ago and needs the rest of its flight. With three cups, they
  // start at 0.6, 0.7 and 0.8 seconds; the last lands at 1.3 and this wait ends at 1.4.
  co_await engine::Seconds(kFlight);
  app::EventDispatcher::Notify(event::OnInfiniteLevelCollectAnimEnd);
  Destroy();
}

void UICtrlInfiniteLevelUpgrade::OnShow() {
  constexpr int kSound = 213;
  const int stage = InfiniteLevelProgressData::Instance().CurStage;
  uiview->IconImage->sprite = assets::AssetManager::LoadSprite(engine::Format("ui_infinite_cup_{}", stage));
  app::AudiosManager::Instance().PlayOneShot(kSound);
}

// ---------------------------------------------------------------- a place in the group

void UICtrlInfiniteLevelContestItem::OnRefresh() {
  const auto& group = Levels().Group();
  // The group can have changed its size since the list was counted, so a row outside it is left as
  // it is.
  if (Index < 0 || Index >= int(group.size())) return;
  const InfiniteLevelUserData& player = group[size_t(Index)];
  // Addresses can be compared because Self() returns the element in the group, not a copy.
  const bool isSelf = &player == &Levels().Self();
  if (isSelf) {
    // The manager creates the player's own row with an id alone, so the looks are taken from the
    // player instead.
    uiview->Row->Show(activities::LooksOfPlayer(), player.rank);
  } else {
    uiview->Row->Show(player, player.rank);
  }
  uiview->Row->Number_txt->SetString(std::to_string(player.current_badge));
}

// ---------------------------------------------------------------- the contest

void UICtrlInfiniteLevelContest::RegisterEvent() {
  AddUIClickEvent(uiview->GiftBtn, [this] {
    // Looked up at the click, so the tips belong to the step that the player is on by then.
    const int bundle = InfiniteLevelsManager::StepOf(Levels().Self().current_badge).reward;
    rewards::ShowBundleTips(bundle, uiview->GiftBtn->GetNode());
  });
  AddEvent(event::OnInfiniteLevelRankChange, engine::On<&UICtrlInfiniteLevelContest::ShowGroup>(this));
}

void UICtrlInfiniteLevelContest::InitCtrl() {
  uiview->Slider->InitWithIndex(
      int(Levels().Group().size()), Levels().Self().rank - 1,
      [](engine::Node* root) { return UICtrlInfiniteLevelContestItem::OpenChildUI(root); });
}

void UICtrlInfiniteLevelContest::OnShow() {
  const int stage = InfiniteLevelProgressData::Instance().OldStage;
  uiview->Cup->sprite = assets::AssetManager::LoadSprite(engine::Format("ui_infinite_cup_{}", stage));
  ShowGroup();
  InitCommonClock(uiview->ClockRoot.Get(), Levels().GetInfiniteLevelRemainTime(), "CommonActivityClock");
  ShowStep(InfiniteLevelProgressData::Instance().LastScore);
  // Taken now and kept until OnEnd, which shows them after the contest.
  m_won = Levels().TakeProgressRewards();
}

// The others may have won something meanwhile.
void UICtrlInfiniteLevelContest::ShowGroup() {
  uiview->Alone.SetActive(Levels().Group().size() < 2);
  uiview->Slider->RecycleAll();
  uiview->Slider->RefreshCount(int(Levels().Group().size()));
  uiview->Slider->RefreshContentSize();
  // Ranks begin at 1 and the list at 0. The jump follows the new count and size, as the player may
  // have moved.
  uiview->Slider->JumpToIndex(Levels().Self().rank - 1);
}

// The cups since the last time are counted before the player's eyes.
void UICtrlInfiniteLevelContest::OnOpenAnimationEnd() {
  // Must come before OnContestSeen, which makes both stages equal.
  m_isUpgraded =
      InfiniteLevelProgressData::Instance().CurStage != InfiniteLevelProgressData::Instance().OldStage;
  ShowStep(Levels().Self().current_badge);
  Levels().OnContestSeen();
}

void UICtrlInfiniteLevelContest::ShowStep(int cups) {
  constexpr int kAllWonText = 20688;
  const InfiniteLevelsManager::Step step = InfiniteLevelsManager::StepOf(cups);
  // A step of 0 means that no further one is left. It also keeps the division below from being by
  // zero.
  const bool isAllWon = step.of == 0;
  uiview->Cups_txt->SetString(std::to_string(cups));
  uiview->GiftBtn.SetActive(!isAllWon);
  uiview->Progress_txt->SetString(isAllWon ? config::GameTable::GetStr(kAllWonText)
                                           : engine::Format("{}/{}", step.score, step.of));
  uiview->Progress->SetValueByTween(isAllWon ? 1 : float(step.score) / float(step.of), false);
}

void UICtrlInfiniteLevelContest::OnEnd() {
  if (m_isUpgraded)
    ui::AutoPopUIManager::Instance().OpenUI<UICtrlInfiniteLevelUpgrade>(
        ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_ANIM);
  // The exchange leaves m_won empty, so the same gifts aren't shown twice.
  ShowInfiniteLevelRewards(std::exchange(m_won, {}));
}

}  // namespace events
