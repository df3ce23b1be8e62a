#pragma once
// Lives that the team has sent, a row for each with its sender: the player takes them one by one. With none, the way
// to the team, where he can ask for some. While his lives are unlimited, it tells for how long.
//
//   UICtrlFreeLives::OpenUI();
//   UICtrlFreeLives::OpenUI({.then = [] { Play(); }});    // once he leaves it with a life
#include "rewards/lives/UICtrlLife.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIList.h"

namespace social {

struct FreeLivesRow : ui::PartGroup {
  TEXTS(Name_txt);
  BUTTONS(Claim_btn);
};

struct UIViewFreeLives : ui::UIViewBase {
  CLOSE_BUTTONS(Close_Btn, BlackBack_btn);
  TEXTS(Lives_txt_simple);
  NODES(Time, Well);
  TEXTS(Desc_txt1, RemainTime_txt1_simple);
  PARTS(ui::UIList, List);
  NODES(LiveReceive_obj);  // there are none
  TEXTS(NoFreeLives_txt_simple);
  BUTTONS(RequestBtn, JoinBtn);
};

class UICtrlFreeLives
    : public ui::UICtrlBase<UICtrlFreeLives, UIViewFreeLives, ui::Shows<rewards::LifeWindowData>> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnClickClose() override;
  void Render();
  void Claim(const std::string& replyId, const engine::Vec3& from);
  void GoToTeam();
};

}  // namespace social
