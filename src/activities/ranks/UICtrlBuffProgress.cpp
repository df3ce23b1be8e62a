/*
 * Shows an event's rank out of three and leads to its page, asking the callbacks in m_data for all
 * that is particular to the event. OnShow fills the view and lets one tap through; OnWindowOpened
 * may start a guide at the picture button, which a tap on either button closes before the page
 * opens.
 */
#include "activities/ranks/UICtrlBuffProgress.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/windows/LevelWindowEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/BetweenLevels.h"

namespace activities {

using ui::CommonGuideHelper;

void UICtrlBuffProgress::RegisterEvent() {
  for (const auto* button : {&uiview->BuffImg_btn, &uiview->BuffInfo_btn})
    AddUIClickEvent(*button, [this] { OnBuffInfoShow(); });
}

void UICtrlBuffProgress::OnShow() {
  constexpr int kRanks = 3;
  const int rank = m_data.Rank();
  m_isCanClick = true;
  uiview->BuffActName_txt->SetString(m_data.TitleId);
  uiview->CurrentBox.SetActive(!m_data.Icon);
  uiview->Icon.SetActive(m_data.Icon);
  if (m_data.Icon) {
    uiview->Icon->sprite = assets::AssetManager::LoadSprite(m_data.Icon());
  } else {
    // Rank 0 has no box of its own: it shows box 1, which stays shut because 0 is below 1.
    uiview->CurrentBox->Init(std::max(rank, 1), rank);
  }
  uiview->Progress->SetValueRange({0, float(kRanks)});
  uiview->Progress->SetValue(float(rank), false);
  uiview->BuffProgress_txt->SetString(engine::Format("{}/{}", rank, kRanks));
  m_badge = level::EventPanelList::All().Attach(level::EventPanelKind::StreakBadge,
                                                level::PopPositionType::Main, *uiview->LevelStreakItem);
  // Without a badge its place is hidden, too.
  uiview->LevelStreakItem.SetActive(m_badge != nullptr);
}

bool UICtrlBuffProgress::IsGuiding() {
  return ui::UICtrlCommonGuide::IsShowing(ui::EnGuideType::enBuffProgress);
}

void UICtrlBuffProgress::OnWindowOpened() {
  constexpr float kBesideTitle = -260;
  // Leaving early doesn't call OnGuideSeen, so the guide can still come at a later opening.
  if (m_data.IsGuideSeen() || CommonGuideHelper::IsGuiding()) return;
  if (!ui::BetweenLevels::HasRoomFor(ui::BetweenLevels::New)) return;
  CommonGuideHelper::StartGuide(
      {.Type = ui::EnGuideType::enBuffProgress,
       .ResponseArea = &engine::RectTransform::Ensure(uiview->BuffImg_btn->GetNode()),
       .ContentTxt = config::GameTable::GetStr(m_data.GuideTextId),
       .ArrowState = ui::CommonGuideArrowState::BOTTOM,
       .HandData = {.HandClickOffset = {kBesideTitle, 0}},
       .IsShowSkip = true,
       .EndAct = m_data.OnGuideSeen});
}

// The card makes room for the page.
void UICtrlBuffProgress::OnBuffInfoShow() {
  // The first tap takes the flag and later ones end here, until OnShow sets it again.
  if (!std::exchange(m_isCanClick, false)) return;
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  // Copied before the notification, so the call below doesn't depend on m_data once listeners have
  // reacted.
  const auto open = m_data.OpenInfo;
  core::EventDispatcher::Notify(level::event::OnClickBuffProgressInfo);
  open();
}

}  // namespace activities
