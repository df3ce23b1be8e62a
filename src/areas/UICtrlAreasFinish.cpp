#include "areas/UICtrlAreasFinish.h"

#include "app/device/AudiosManager.h"
#include "areas/MiniBuildManager.h"

namespace areas {

constexpr int kWinAudio = 3;

void UICtrlAreasFinish::OnShow() {
  if (const MiniBuildAreasData* area = MiniBuildManager::Instance().GetCurAreasCfg())
    uiview->AreaName->SetString(area->AreasNameId);
  uiview->Eff_AreaFinishRoot_trans.SetActive(true);
  app::AudiosManager::Instance().PlayOneShot(kWinAudio);
}

}  // namespace areas
