/*
 * Puts the icon and name of the drawn booster on the page, and leaves the page as it is without
 * one.
 */
#include "boosters/cards/UICtrlFreeBooster.h"

#include "config/tables/IconTable.h"
#include "core/utils/Objects.h"

namespace boosters {

void UICtrlFreeBooster::OnShow() {
  if (!m_data.BoosterData) return;  // it is only looked at
  core::Utils::SetSprite(uiview->Icon, config::GameTable::IconTableAsset.GetIcon(m_data.BoosterData->IconId));
  uiview->Describe_txt->SetString(m_data.BoosterData->NameId);
}

}  // namespace boosters
