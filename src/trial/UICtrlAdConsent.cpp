#include "trial/UICtrlAdConsent.h"

namespace adverts {
namespace {

constexpr size_t kPurposes = 11;
// By purpose, which of the three choices it belongs to: to know this phone again, to choose adverts by what the
// player likes, to count what comes of them.
constexpr size_t kChoiceOf[kPurposes] = {0, 1, 1, 1, 1, 1, 2, 2, 2, 2, 1};

}  // namespace

void UICtrlAdConsent::RegisterEvent() {
  AddUIClickEvent(uiview->AgreeBtn, [this] { AnswerWith(std::string(kPurposes, '1')); });
  AddUIClickEvent(uiview->RefuseBtn, [this] { AnswerWith(std::string(kPurposes, '0')); });
  AddUIClickEvent(uiview->ChooseBtn, [this] { ShowChoices(true); });
  AddUIClickEvent(uiview->SaveBtn, [this] {
    std::string purposes;
    for (size_t choice : kChoiceOf) purposes += m_choices[choice] ? '1' : '0';
    AnswerWith(purposes);
  });
}

void UICtrlAdConsent::OnShow() {
  constexpr int kAboveLoading = 26000;  // the game waits under its loading page
  uiview->canvas->sortingOrder = kAboveLoading;
  m_choices = {};
  for (size_t i = 0; i < uiview->Choices.size(); ++i) {
    uiview->Choices[i]->Switch->Init(false, {}, [this, i](bool on, ui::EnSliderType) { m_choices[i] = on; });
  }
  ShowChoices(false);
}

void UICtrlAdConsent::ShowChoices(bool isShown) {
  uiview->Panel.SetActive(isShown);
  uiview->SaveBtn.SetActive(isShown);
  uiview->ChooseBtn.SetActive(!isShown);
}

void UICtrlAdConsent::AnswerWith(const std::string& purposes) {
  Answer([this, purposes] {
    if (m_data.OnAnswer) m_data.OnAnswer(purposes);
  });
}

}  // namespace adverts
