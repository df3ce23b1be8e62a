/*
 * Shows the two pages that can follow a win: one for the first win of a day, with a row of days
 * and a gift, and one for a record or milestone. Every way out destroys the page and ends in
 * LevelStreakManager::OnCloseLevelStreakPage, directly or after the reward window, because the
 * flow after the level waits for that call.
 */
#include "events/levelstreak/LevelStreakPages.h"

#include "app/device/AudiosManager.h"
#include "events/levelstreak/LevelStreakConfigTable.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "home/HomePosters.h"
#include "rewards/ui/RewardTips.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using app::AudiosManager;

namespace {

LoginStreak& Days() { return LevelStreakManager::Instance().FirstWins; }
int GiftId() { return home::Poster_GameFeedback::GetLoginStreakRewardId(); }

void PlaySound(int id) {
  AudiosManager::Instance().StopMusic();
  AudiosManager::Instance().PlayOneShot(id);
}

}  // namespace

// ---------------------------------------------------------------- the first win of a day

constexpr int AUDIO_ID_FIRST_WIN = 20007;
constexpr int STRID_DESC_DISABLED = 23938, STRID_TAP_TO_CONTINUE = 21262, STRID_TAP_TO_CLAIM = 21260;
constexpr int kFirstDayText = 24388;  // and the next six

void UICtrlLevelFirstWin::RegisterEvent() {
  // Above the gift: below it the bubble would hide the days and the way on.
  AddUIClickEvent(uiview->ChestButton_btn, [this] {
    // The same button opens the gift once it is ready and until then only tells what is in it.
    if (Days().IsRewardReadyToShow()) return OpenChest();
    rewards::ShowBundleTips(GiftId(), uiview->ChestButton_btn->GetNode(), ui::EArrowDirection::Down);
  });
}

// Today's mark comes once the page stands.
void UICtrlLevelFirstWin::OnShow() {
  const int day = Days().DayToShow();
  // Day 3 takes text 24388 + 3 - 1 = 24390. Day 0 has no text of its own and gets the general one.
  uiview->DayDescText->SetString(day > 0 ? kFirstDayText + day - 1 : STRID_DESC_DISABLED);
  uiview->TapToContinueText->SetString(Days().IsRewardReadyToShow() ? STRID_TAP_TO_CLAIM
                                                                    : STRID_TAP_TO_CONTINUE);
  // Only earlier days are marked here: on day 3 the first two nodes, on day 0 none.
  for (int i = 0; i < int(uiview->DayNodes.size()); ++i)
    uiview->DayNodes[size_t(i)]->IconDone.SetActive(i < day - 1);
  PlaySound(AUDIO_ID_FIRST_WIN);
}

void UICtrlLevelFirstWin::OnOpenAnimationEnd() {
  const int day = Days().DayToShow();
  // Days count from 1 and nodes from 0; without the test, day 0 would reach outside the list.
  if (day > 0) uiview->DayNodes[size_t(day - 1)]->IconDone.SetActive(true);
  if (Days().IsRewardReadyToShow()) uiview->ChestAnim->Play("ui_gift_wait");
}

// Closing does not skip a gift that is ready: it opens first, and the page leaves afterwards.
void UICtrlLevelFirstWin::OnClickClose() { Days().IsRewardReadyToShow() ? OpenChest() : Leave(); }

// The player has what is in it already. The page makes room for it.
void UICtrlLevelFirstWin::OpenChest() {
  IsClosing = true;
  // The rest waits for as long as the opening animation lasts.
  RegisterTimer(uiview->ChestAnim->Play("ui_gift_open"), [this] {
    // A static function that holds nothing of this page, so it can still be called after Destroy.
    constexpr auto then = &LevelStreakManager::OnCloseLevelStreakPage;
    Days().MarkRewardShown();
    Destroy();
    const bool isOpen =
        rewards::UICtrlCommonReward::OpenUI({.RewardId = GiftId(), .IsPlayRewardMoveEffect = false}, then);
    // If the reward window does not open, nobody else would call this, and the flow after the
    // level would stop.
    if (!isOpen) then();
  });
}

void UICtrlLevelFirstWin::Leave() {
  Destroy();
  LevelStreakManager::OnCloseLevelStreakPage();
}

// ---------------------------------------------------------------- a record, or a milestone

constexpr int AUDIO_ID_OpenUI = 20006;
constexpr int TEXT_ID_HISTORY_MADE_TITLE = 23925, TEXT_ID_HISTORY_MADE_SUBTITLE = 23926;

void UICtrlLevelMaxStreak::OnShow() {
  const int streak = LevelStreakManager::StreakNum();
  const auto* row = config::GameTable::LevelStreakConfigTableAsset.GetMilestoneConfig(streak);
  // A milestone's own texts are used only if both are set; otherwise title and description both
  // fall back to those of a record.
  const bool hasTexts = m_data.isMilestone && row && row->TitleLanguageID > 0 && row->ContentLanguageID > 0;
  uiview->Title_txt->SetString(hasTexts ? row->TitleLanguageID : TEXT_ID_HISTORY_MADE_TITLE);
  uiview->Description_txt->SetString(hasTexts ? row->ContentLanguageID : TEXT_ID_HISTORY_MADE_SUBTITLE);
  uiview->Count->SetString(std::to_string(streak));
  uiview->StreakItem->Setup(UIItemLevelStreak::SourceType::Milestone);
  PlaySound(AUDIO_ID_OpenUI);
}

void UICtrlLevelMaxStreak::OnClickClose() {
  Destroy();
  LevelStreakManager::OnCloseLevelStreakPage();
}

}  // namespace events
