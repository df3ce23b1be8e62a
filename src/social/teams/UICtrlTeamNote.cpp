/*
 * Shows one line of team news, with a picture if there is one, in a bubble that closes after three
 * seconds, or sooner when a full window covers home.
 */
#include "social/teams/UICtrlTeamNote.h"

#include "core/utils/Objects.h"
#include "ui/core/UIEvents.h"

namespace social {

void UICtrlTeamNote::RegisterEvent() {
  AddEvent(ui::event::FullPopWindowShowHide, On<&UICtrlTeamNote::OnHomeCovered>(this));
}

void UICtrlTeamNote::OnHomeCovered(bool isCovered) {
  if (isCovered) Destroy();
}

void UICtrlTeamNote::OnShow() {
  constexpr float kShownSeconds = 3;
  uiview->NoteText->SetString(m_data.text);
  uiview->Icon.SetActive(!m_data.icon.empty());
  core::Utils::SetSprite(uiview->Icon, m_data.icon, true);
  RegisterTimer(kShownSeconds, [this] { Destroy(); });
  PlaceAt(m_data);
}

}  // namespace social
