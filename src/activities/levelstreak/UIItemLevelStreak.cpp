/*
 * Fills the streak badge for the place it stands in, and wraps it as a panel for the card of a won
 * level. Attach creates the item and gives it to a BadgePanel, which sets it up, refreshes it and
 * recycles it at the end.
 */
#include "activities/levelstreak/UIItemLevelStreak.h"

#include "activities/levelstreak/LevelStreakManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace activities {

constexpr int TEXT_ID_STREAK_NUMBER_FORMAT = 23939, TEXT_ID_STREAK_TIPS = 23959;

namespace {

// Owns the badge's stay on the card. m_item is tested before each use: once it is empty, Root
// gives null and Refresh returns false.
class BadgePanel final : public level::EventPanel {
 public:
  explicit BadgePanel(UIItemLevelStreak* item) : m_item(item) { Refresh(); }
  ~BadgePanel() override {
    if (m_item) m_item->Recycle();
  }
  engine::Node* Root() override { return m_item ? &m_item->GetNode() : nullptr; }
  bool Refresh() override {
    if (m_item) m_item->Setup(UIItemLevelStreak::SourceType::Victory);
    return bool(m_item);
  }

 private:
  engine::Ref<UIItemLevelStreak> m_item;
};

}  // namespace

level::EventPanelPtr UIItemLevelStreak::Attach(engine::Node& place) {
  // Tested before the item is made, so a card without a streak gets no hidden badge.
  if (!LevelStreakManager::IsStreakFeatureEnabled() || LevelStreakManager::StreakNum() < 1) return nullptr;
  auto* item = ui::GUIManager::Instance().AddUIItem<UIItemLevelStreak>(&place);
  return item ? std::make_unique<BadgePanel>(item) : nullptr;
}

void UIItemLevelStreak::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(ClickBtn, [this] { OnClick(); });
}

void UIItemLevelStreak::Setup(SourceType source) { Setup(source, LevelStreakManager::StreakNum()); }

void UIItemLevelStreak::Setup(SourceType source, int streakNum) {
  // This is about the player's current streak, even when the caller passes another streakNum.
  const bool isNewRecord = LevelStreakManager::Instance().IsCurrentStreakNewRecord();
  // A streak of 0 hides the badge, but the rest is still filled in.
  SetActive(streakNum > 0 && LevelStreakManager::IsStreakFeatureEnabled());
  Badge->sprite = assets::AssetManager::LoadSprite(LevelStreakManager::GetStreakBadgeSpriteName(streakNum));
  StreakText->SetString(
      engine::FormatText(config::GameTable::GetStr(TEXT_ID_STREAK_NUMBER_FORMAT), streakNum));
  // The source decides which parts show. A new record on Victory gives the best mark and the stage
  // but no click; Homepage gives the click and the stage; Milestone gives neither click, best mark
  // nor stage.
  ClickBtn.SetActive(source == SourceType::Homepage);
  BestRoot.SetActive(source == SourceType::Victory && isNewRecord);
  StageRoot.SetActive(source != SourceType::Milestone);
}

void UIItemLevelStreak::OnClick() {
  ui::UICtrlCommonTips::ShowDescriptionTips(TEXT_ID_STREAK_TIPS, &engine::RectTransform::Ensure(GetNode()));
}

}  // namespace activities
