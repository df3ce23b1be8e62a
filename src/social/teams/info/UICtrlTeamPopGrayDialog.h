#pragma once
// What the player may do with a mate: a bubble beside his row. Everybody may look at him; those who lead, more.
#include "social/teams/TeamMembers.h"
#include "ui/core/UICtrlBase.h"
#include "ui/popups/UITipsBase.h"

namespace social {

struct TeamMemberMenuData : ui::UITipsBaseData {
  M3UnionMember member;
};

struct UIViewTeamPopGrayDialog : ui::UIViewTips {
  BUTTONS(PromoteBtn, DePromoteBtn, KickOutBtn, FriendBtn);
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
