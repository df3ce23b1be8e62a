#include "areas/UICtrlCurrencyTips.h"

#include "areas/UICtrlMiniBuildNew.h"
#include "home/HomepageManager.h"
#include "level/infinite/InfiniteLevelTables.h"

namespace areas {

void UICtrlCurrencyTips::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn, [this] {
    Answer([] {
      if (UICtrlMiniBuildNew* build = UICtrlMiniBuildNew::UICtrl()) build->Destroy();
      home::HomepageManager::Instance().ClickLevelBtn();
    });
  });
}

void UICtrlCurrencyTips::OnShow() {
  constexpr int kOfLevels = 910904, kAllWon = 910915;
  const int next = home::HomepageManager::NextLevel();
  const bool isAllWon = next == 0 || level::IsInfiniteLevelNumber(next);
  uiview->Text->SetString(isAllWon ? kAllWon : kOfLevels);
  uiview->PlayBtn.SetActive(!isAllWon);
  uiview->OkBtn.SetActive(isAllWon);
}

}  // namespace areas
