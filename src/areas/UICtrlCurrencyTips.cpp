#include "areas/UICtrlCurrencyTips.h"

#include "areas/UICtrlMiniBuildNew.h"
#include "level/windows/LevelPopups.h"
#include "player/User.h"

namespace areas {

void UICtrlCurrencyTips::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn, [this] {
    Answer([] {
      if (UICtrlMiniBuildNew* build = UICtrlMiniBuildNew::UICtrl()) build->Destroy();
      level::OpenLevelStart(player::User::Instance().MaxLevel);
    });
  });
}

}  // namespace areas
