#pragma once
// Others are about to see the player: what shall they call him? The way goes on once he has a name.
//
//   UICtrlTeamChooseName::OpenUI({.then = [] { ... }, .from = "createTeam"});
#include <functional>

#include "engine/ui/InputField.h"
#include "ui/core/UICtrlBase.h"

namespace social {

struct ChooseNameData {
  std::function<void()> then;
  std::string from;  // for analytics
};

struct UIViewTeamChooseName : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn, BlackBack_btn);
  PARTS(engine::InputField, InputName_input);
  BUTTONS(ContinueBtn_btn, RandomNameBtn_btn);
};

class UICtrlTeamChooseName
    : public ui::UICtrlBase<UICtrlTeamChooseName, UIViewTeamChooseName, ui::Shows<ChooseNameData>> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override;
  void OnNameTyped(std::string typed);
  void OnClickContinueBtn();
  void ShowRandomName();
  void ReportTry(const char* result) const;

  std::string m_random;  // the last name that was proposed
};

}  // namespace social
