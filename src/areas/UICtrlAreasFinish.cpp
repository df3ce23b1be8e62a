#include "areas/UICtrlAreasFinish.h"

#include "areas/MiniBuildManager.h"
#include "ui/core/UIServices.h"

namespace areas {

constexpr int kWinAudio = 3;

void UICtrlAreasFinish::OnShow() {
  if (const MiniBuildAreasData* area = MiniBuildManager::Instance().GetCurAreasCfg())
    uiview->AreaName->SetString(area->AreasNameId);
  uiview->Eff_AreaFinishRoot_trans.SetActive(true);
  ui::UIServices::Current().PlaySound(kWinAudio);
}

}  // namespace areas
