#include "areas/UICtrlMiniBuildDialog.h"

#include "areas/MiniBuildManager.h"
#include "player/User.h"

namespace areas {

constexpr int kWelcomeText = 21434, kBeganAnewText = 21079;

void UICtrlMiniBuildDialog::OnShow() {
  player::User& user = player::User::Instance();
  if (user.MiniBuildGuideStep == 0) user.MiniBuildGuideStep = 1;
  uiview->DialogContent_Text->SetString(user.MiniBuildIsResetProcess ? kBeganAnewText : kWelcomeText);
}

void UICtrlMiniBuildDialog::OnClickClose() {
  Answer([] { MiniBuildManager::Instance().TryOpenGuide(); });
}

}  // namespace areas
