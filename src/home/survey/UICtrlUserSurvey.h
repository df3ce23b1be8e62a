#pragma once
// A questionnaire on a page of the web, offered once in a player's life. Who looks at it for a while is given something.
#include "rewards/RewardCheckManager.h"
#include "ui/core/UICtrlBase.h"

namespace home {

struct UIViewUserSurvey : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BlackBackBtn);
  BUTTONS(OkBtn);
};
class UICtrlUserSurvey : public ui::UICtrlBase<UICtrlUserSurvey, UIViewUserSurvey> {
 public:
  static void
  OfferOnce();  // a level was won: to some of those who come to the one that the remote settings name

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OpenPage();
  void ShowGift();
  std::optional<float> m_looked;  // seconds since the page came
  rewards::RewardList m_given;
};

}  // namespace home
