#pragma once
// In the team's chat: a mate looks for somebody who fights a boss of the nest with him.
#include "social/teams/chat/ChatItem.h"

namespace events {

struct UIViewTeamDialogDragonInvite : social::ChatBubbleView {
  NODES(BossRoot);
  TEXTS(Says_txt);
  BUTTONS(JoinBtn, GrayJoinBtn);
};
class UICtrlTeamDialogDragonInvite
    : public social::ChatItem<UICtrlTeamDialogDragonInvite, UIViewTeamDialogDragonInvite> {
 public:
  static bool Shows(const social::M3ChatInfo& message);

 private:
  void RegisterEvent() override;
  void OnMessage(const social::M3ChatInfo& message) override;
};

}  // namespace events
