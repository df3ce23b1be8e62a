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
  AddUIClickEvent(uiview->RandomNameBtn_btn, [this] { uiview->InputName_input->text = RandomName(); });
  uiview->InputName_input->Changed.Add(ui::On<&UICtrlTeamChooseName::OnNameTyped>(this));
}

void UICtrlTeamChooseName::OnShow() {
  analytics::Report("Name_Show", {{"page_from", m_data.from}});
  uiview->InputName_input->text = "";
}

void UICtrlTeamChooseName::OnNameTyped(std::string typed) {
  const std::string name = home::FilterPlayerName(typed);
  if (name != typed) uiview->InputName_input->text = name;
}

void UICtrlTeamChooseName::OnClickContinueBtn() {
  constexpr int kOtherNameText = 21050;
  std::string name = uiview->InputName_input->text;
  if (name.ends_with(' ')) name.pop_back();
  if (WordFilter::IsForbiddenName(name)) {
    uiview->InputName_input->text = "";
    return TellTeamPlayer(kOtherNameText);
  }
  if (TeamManager::IsNameUtf8ByteCountBelowMinimum(name)) {  // there is one in its place
    uiview->InputName_input->text = RandomName();
    return;
  }
  Answer([name, then = m_data.then, from = m_data.from] {
    TeamManager::Instance().SetName(name);
    analytics::Report("Name_Success", {{"page_from", from}});
    if (then) then();
  });
}

}  // namespace social
