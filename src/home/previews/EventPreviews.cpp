/*
 * Fills and runs the pop-ups for coming events. InitCtrl asks MakeCard for the node that holds the
 * parts, binds them and makes three buttons close the window; OnShow then picks the text and the
 * clock from the player's level and the event's schedule.
 */
#include "home/previews/EventPreviews.h"

#include "activities/ActivitySchedule.h"
#include "activities/merge/MergeLook.h"
#include "config/GameTable.h"
#include "home/previews/FeaturePreviewManager.h"
#include "home/previews/FeaturePreviewTable.h"
#include "player/User.h"

namespace home {

void EventPreview::InitCtrl() {
  const std::string theme = FeaturePreviewManager::ScheduleOf(m_activity).GetUpcomingThemeId();
  engine::Node& card = MakeCard(theme);
  // An empty theme becomes 0 here, as atoi finds no digits in it.
  activities::MergeLook::Show(card, std::atoi(theme.c_str()));
  m_card.FillParts(card);
  for (const auto* button : {&m_card.bgBtn, &m_card.closeBtn, &m_card.okBtn}) {
    AddUIClickEvent(*button, [this] { OnClickClose(); });
  }
}

engine::Node& EventPreview::MakeCard(const std::string& theme) {
  engine::Node& node = View()->GetNode();
  auto* look = node.GetInChildren<ui::HotfixController>(true);
  if (look && !theme.empty()) look->SetTheme(theme);
  return node;
}

void EventPreview::OnShow() {
  constexpr int kOpensSoonText = 23987;
  const auto* row = config::GameTable::FeaturePreviewTableAsset.GetByActivityType(m_activity);
  if (!row || !m_card.descText || !m_card.clockRoot) return;
  const bool isLocked = player::User::Instance().MaxLevel < row->unlock_level;
  // A locked player gets no clock, since the level and not the time keeps the event shut: at level
  // 35 with unlock_level 40 the text names 40 and wait stays 0.
  const double wait = isLocked ? 0 : FeaturePreviewManager::ScheduleOf(m_activity).GetUpcomingRemainSeconds();
  m_card.clockRoot.SetActive(wait > 0);
  if (isLocked) {
    m_card.descText->SetStringFormat(m_unlockText, row->unlock_level);
  } else {
    m_card.descText->SetString(kOpensSoonText);
  }
  if (wait > 0) {
    InitCommonClock(&m_card.clockRoot->GetNode(), wait, "Clock_New_Red", [this] { OnRemainTimeEnd(); });
  }
}

bool EventPreview::AndroidBackPressed() {
  if (TakesTaps()) OnClickClose();
  return true;
}

void EventPreview::OnRemainTimeEnd() {
  if (!IsOpening()) Destroy();
}

engine::Node& UICtrlMerge4Preview::MakeCard(const std::string& theme) {
  // Without a theme the first look is taken: "Merge4Preview1".
  const std::string name = "Merge4Preview" + (theme.empty() ? "1" : theme);
  m_frame = assets::AssetManager::Instantiate(name, &uiview->previewRootTrans->GetNode());
  // If nothing was instantiated, the window's own node stands in, so the caller still gets a valid
  // reference.
  return m_frame.entity ? *m_frame.entity : uiview->GetNode();
}

}  // namespace home
