/*
 * Declares the cards for founding a team, editing it and picking its badge, each as a view with
 * its named parts and a controller that fills it. The founding and editing views both embed a
 * TeamForm. The badge card knows nothing of who opened it: it gets a function and calls that with
 * the chosen id.
 */
#pragma once
// A team of one's own: its badge, its name, and what it says of itself. Later, those who lead it may change the rest.
#include <functional>

#include "social/teams/page/TeamForm.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIList.h"

namespace social {

struct UIViewCreateTeam : ui::UIViewBase {
  IMAGES(BadgeIcon_img);
  BUTTONS(Choose_btn, Create_btn);
  PARTS(engine::InputField, TeamName_input);
  PARTS(TeamForm, Form);
  TEXTS(CreateCost_txt_simple);
};

class UICtrlCreateTeam : public ui::UICtrlBase<UICtrlCreateTeam, UIViewCreateTeam> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  void OnNameTyped(std::string typed);
  void ShowBadge(int id);
  void OnClickCreateBtn();
  engine::Task<> CreateTeam(engine::CancelToken);
  // The badge shown until another is chosen; it is sent as text when the team is founded.
  int m_IconId = 1;
};

struct UIViewTeamEdit : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn, BlackBack_btn);
  IMAGES(BadgeIcon_img);
  TEXTS(TeamName_txt);
  PARTS(TeamForm, Form);
  BUTTONS(Save_btn);
};

class UICtrlTeamEdit : public ui::UICtrlBase<UICtrlTeamEdit, UIViewTeamEdit> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickSaveBtn();
  // Static, with a Ref instead of this, because the card can be closed while the server is still
  // being asked.
  static engine::Task<> Save(engine::Ref<UICtrlTeamEdit> card);
};

struct TeamBadgeData {
  // May be empty; then a choice just closes the matter without telling anybody.
  std::function<void(int id)> choose;
};

struct UIViewTeamBadge : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn, BlackBack_btn);
  PARTS(ui::UIList, BadgeBtn_list);
};

class UICtrlTeamBadge : public ui::UICtrlBase<UICtrlTeamBadge, UIViewTeamBadge, ui::Shows<TeamBadgeData>> {
 private:
  void OnShow() override;
};

}  // namespace social
