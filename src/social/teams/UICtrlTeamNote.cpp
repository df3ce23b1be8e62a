#include "social/teams/UICtrlTeamNote.h"

#include "core/utils/Objects.h"

namespace social {

void UICtrlTeamNote::OnShow() {
  constexpr float kShownSeconds = 3;
  uiview->NoteText->SetString(m_data.text);
  uiview->Icon.SetActive(!m_data.icon.empty());
  core::Utils::SetSprite(uiview->Icon, m_data.icon, true);
  RegisterTimer(kShownSeconds, [this] { Destroy(); });
  PlaceAt(m_data);
}

}  // namespace social
