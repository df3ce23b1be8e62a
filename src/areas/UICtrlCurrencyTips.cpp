#include "areas/UICtrlCurrencyTips.h"

#include "areas/UICtrlMiniBuildNew.h"
#include "home/HomepageManager.h"

namespace areas {

void UICtrlCurrencyTips::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn, [this] {
    Answer([] {
      if (UICtrlMiniBuildNew* build = UICtrlMiniBuildNew::UICtrl()) build->Destroy();
      home::HomepageManager::Instance().ClickLevelBtn();
    });
  });
}

}  // namespace areas
