/*
 * Asks the player for a name and, once one passes, saves it and goes on with whatever was waiting
 * for it. A name comes from the field or, where that is empty, from the last random proposal,
 * which is shown as the field's placeholder. Typing is filtered at once; the checks for forbidden
 * and short names wait for the tap on continue.
 */
#include "social/teams/page/UICtrlTeamChooseName.h"

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "home/profile/UICtrlHeadSetting.h"
#include "social/TeamManager.h"
#include "social/teams/TeamConnection.h"
#include "social/WordFilter.h"

namespace social {

// Of those that opponents have; it must be one that could be typed.
static std::string RandomName() { return home::FilterPlayerName(config::GameTable::GetRobotName()); }

void UICtrlTeamChooseName::RegisterEvent() {
  AddUIClickEvent(uiview->ContinueBtn_btn, [this] { OnClickContinueBtn(); });
  AddUIClickEvent(uiview->RandomNameBtn_btn, [this] {
    analytics::Report("Random_Name_Show", {{"page_from", m_data.from}});
    ShowRandomName();
  });
  uiview->InputName_input->Changed.Add(ui::On<&UICtrlTeamChooseName::OnNameTyped>(this));
}

void UICtrlTeamChooseName::OnShow() {
  analytics::Report("Name_Show", {{"page_from", m_data.from}});
  uiview->InputName_input->text = "";
}

void UICtrlTeamChooseName::OnClickClose() {
  analytics::Report("Name_Button_Close", {{"page_from", m_data.from}});
  Destroy();
}

void UICtrlTeamChooseName::OnNameTyped(std::string typed) {
  const std::string name = home::FilterPlayerName(typed);
  if (name != typed) uiview->InputName_input->text = name;
}

// It looks as if it was written, and goes as he begins to.
void UICtrlTeamChooseName::ShowRandomName() {
  m_random = RandomName();
  engine::InputField& field = *uiview->InputName_input;
  auto& proposal = *field.placeholder->Get<ui::SimpleTextMeshPro>();
  // The proposal lives in the placeholder, with the color and size of written text, so the first
  // letter typed replaces it whole.
  proposal.SetString(m_random);
  proposal.color = field.label->color;
  proposal.fontSize = field.label->fontSize;
  // The field has to be empty, both for the placeholder to be seen and for OnClickContinueBtn to
  // take m_random.
  field.text = "";
}

void UICtrlTeamChooseName::ReportTry(const char* result) const {
  analytics::Report("Name_Button_Click", {{"name_status", result}, {"page_from", m_data.from}});
}

void UICtrlTeamChooseName::OnClickContinueBtn() {
  constexpr int kOtherNameText = 21050;
  const std::string& typed = uiview->InputName_input->text;
  // With "Anna" proposed and nothing typed, the name is "Anna"; with "Bob" typed, the proposal is
  // ignored.
  std::string name = typed.empty() ? m_random : typed;
  if (name.ends_with(' ')) name.pop_back();
  if (WordFilter::IsForbiddenName(name)) {
    ReportTry("invalid_name");
    uiview->InputName_input->text = "";
    return TellTeamPlayer(kOtherNameText);
  }
  // Also reached with neither text nor proposal: the first tap on an empty field brings up a
  // random name, and a second tap can take it.
  if (TeamManager::IsNameUtf8ByteCountBelowMinimum(name)) {  // there is one in its place
    ReportTry(name.empty() ? "random" : "Smaller_than_3");
    return ShowRandomName();
  }
  ReportTry("name_success");
  const bool isRandom = name == m_random;
  if (isRandom) analytics::Report("Random_Name_Save", {{"page_from", m_data.from}});
  // Name and callback are copied, so that the answer doesn't depend on the window. The name is set
  // before the callback runs, because what follows, such as founding a team, needs it.
  Answer([name, isRandom, then = m_data.then, from = m_data.from] {
    TeamManager::Instance().SetName(name);
    analytics::Report("Name_Success", {{"page_from", from}, {"name_status", isRandom ? "random" : "normal"}});
    if (then) then();
  });
}

}  // namespace social
