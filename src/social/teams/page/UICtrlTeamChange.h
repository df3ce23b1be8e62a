#pragma once
// The player's team and the one that he would leave it for, side by side, with what leaving would cost him.
//
//   UICtrlTeamChange::OpenUI({.team = team, .from = "team_search"});
#include "social/teams/TeamRecords.h"
#include "ui/core/UICtrlBase.h"

namespace social {

struct TeamChangeData {
  M3UnionItem team;
  std::string from;  // for analytics
};

struct UIViewTeamChange : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, CloseBtn_btn, No_btn);
  BUTTONS(Yes_btn);
  IMAGES(CurrentTeam_img, NewTeam_img);
  TEXTS(CurrentTeam_txt_simple, NewTeam_txt_simple, Description_text);
  NODES(GvgQuitTips_obj);
};

class UICtrlTeamChange
    : public ui::UICtrlBase<UICtrlTeamChange, UIViewTeamChange, ui::Shows<TeamChangeData>> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
};

}  // namespace social
