#pragma once
// Asks what the networks may know of the player: all, nothing, or what he chooses. No answer is not an answer:
// the page stays until there is one.
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/lists/TabSliderSwitch.h"

namespace adverts {

struct AdConsentData {
  std::function<void(const std::string& purposes)> OnAnswer;  // a sign for each, "1" for yes
};

struct ConsentChoice : ui::PartGroup {
  PARTS(ui::TabSliderSwitch, Switch);
};

struct UIViewAdConsent : ui::UIViewBase {
  BUTTONS(AgreeBtn, RefuseBtn, ChooseBtn, SaveBtn);
  NODES(Panel);  // with the choices
  LIST_OF(ConsentChoice, Choices);
};

class UICtrlAdConsent : public ui::UICtrlBase<UICtrlAdConsent, UIViewAdConsent, ui::Shows<AdConsentData>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override {}
  bool AndroidBackPressed() override { return true; }

 private:
  void ShowChoices(bool isShown);
  void AnswerWith(const std::string& purposes);
  std::array<bool, 3> m_choices{};
};

}  // namespace adverts
