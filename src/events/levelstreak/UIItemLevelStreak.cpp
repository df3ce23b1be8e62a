/*
 * Fills the streak badge and decides where it shows and with which parts. Setup does the work,
 * guided by the source: Homepage takes the longest streak ever, the others the running one. Show
 * is the way in from a won level's card and counts as Victory.
 */
#include "events/levelstreak/UIItemLevelStreak.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace events {

constexpr int TEXT_ID_STREAK_NUMBER_FORMAT = 23939, TEXT_ID_STREAK_TIPS = 23959;

void UIItemLevelStreak::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(ClickBtn, [this] { OnClick(); });
}

bool UIItemLevelStreak::IsDue() {
  constexpr int kToldByBoxes = 3;  // the boxes of the win streak count the first ones
  // A streak of 3 is not enough; the badge starts at 4.
  return LevelStreakManager::IsStreakFeatureEnabled() && LevelStreakManager::StreakNum() > kToldByBoxes;
}

void UIItemLevelStreak::Show() {
  UIItemBase::Show();
  Setup(SourceType::Victory);
}

void UIItemLevelStreak::Setup(SourceType source) {
  const bool isOfAll = source == SourceType::Homepage;  // the longest one ever
  const int streakNum = isOfAll ? LevelStreakManager::HighestStreak() : LevelStreakManager::StreakNum();
  const bool isNewRecord = LevelStreakManager::Instance().IsCurrentStreakNewRecord();
  // On the home page a best of 1 is enough, while the other places wait for IsDue. The picture and
  // number below are set even if the badge is hidden.
  const bool isThere = isOfAll ? LevelStreakManager::IsStreakFeatureEnabled() && streakNum > 0 : IsDue();
  SetActive(isThere || source == SourceType::Milestone);  // a record of three is celebrated, too
  Badge->sprite = assets::AssetManager::LoadSprite(LevelStreakManager::GetStreakBadgeSpriteName(streakNum));
  StreakText->SetString(
      engine::FormatText(config::GameTable::GetStr(TEXT_ID_STREAK_NUMBER_FORMAT), streakNum));
  // The tip can be opened from the home page only.
  ClickBtn.SetActive(source == SourceType::Homepage);
  BestRoot.SetActive(source == SourceType::Victory && isNewRecord);
  StageRoot.SetActive(source != SourceType::Milestone);
}

void UIItemLevelStreak::OnClick() {
  ui::UICtrlCommonTips::ShowDescriptionTips(TEXT_ID_STREAK_TIPS, &engine::RectTransform::Ensure(GetNode()));
}

}  // namespace events
