#pragma once
// What those who lead may do with a member: a bubble beside his row. Nothing for whom there is nothing to do.
#include "social/teams/TeamMembers.h"
#include "ui/core/UICtrlBase.h"
#include "ui/popups/UITipsBase.h"

namespace social {

struct TeamMemberMenuData : ui::UITipsBaseData {
  M3UnionMember member;
};

struct UIViewTeamPopGrayDialog : ui::UIViewTips {
  BUTTONS(PromoteBtn, DePromoteBtn, KickOutBtn);
};

class UICtrlTeamPopGrayDialog : public ui::UICtrlBase<UICtrlTeamPopGrayDialog, UIViewTeamPopGrayDialog,
                                                      ui::Shows<TeamMemberMenuData, ui::UITipsBase>> {
 public:
  static void OpenFor(const M3UnionMember& member, const engine::Node& row);

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void AskToChangeJob(TeamJob job);
  void AskToKickOut();
};

}  // namespace social
