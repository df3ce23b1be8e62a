#pragma once
// Some questions on a page of the web, once in a player's life, and a gift for who looks at them. Remote settings say after
// which level, and with which chance.
#include "engine/loop/Task.h"
#include "rewards/RewardCheckManager.h"
#include "ui/core/UICtrlBase.h"

namespace home {

struct UIViewUserSurvey : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBackBtn, CloseBtn);
  BUTTONS(OkBtn);
};

class UICtrlUserSurvey : public ui::UICtrlBase<UICtrlUserSurvey, UIViewUserSurvey> {
 public:
  static void TryShowSurvey();  // the player is home after a won level
  static void ShowDueSurvey();  // and after a start: it was put off, and the game closed

 private:
  void RegisterEvent() override;
  void OnClickOkBtn();
  engine::Task<> GiveGift(engine::CancelToken read);
  void OnPageClosed();
  static std::string Address();  // empty: there are no questions

  engine::CancelSource m_read;
  rewards::RewardList m_gift;
};

}  // namespace home
