#pragma once
// In the team's chat: a mate has bought a bag, and each of the others takes his gift from it while it lasts. The buyer
// sees how many have.
#include "social/teams/chat/ChatItem.h"

namespace events {

struct UIViewTeamDialogShareTeamPack : social::ChatBubbleView {
  IMAGES(DialogBG_img, SelfBG_img);  // in the bag's colour
  IMAGES(TeamIcon_img, TeamPackIcon_img);
  TEXTS(RewardName_txt_simple, Coin_txt_simple);
  BUTTONS(ClaimBtn_btn);
  NODES(GrayBtn_obj);  // it was taken
  NODES(ClockRoot);    // while it can be
  TEXTS(Clock_txt);
  NODES(LikeCount_obj);  // of the buyer
  TEXTS(ClaimCount_txt);
};
class UICtrlTeamDialogShareTeamPack
    : public social::ChatItem<UICtrlTeamDialogShareTeamPack, UIViewTeamDialogShareTeamPack> {
 public:
  static bool Shows(const social::M3ChatInfo& message);
  static void OnSeen(const social::M3ChatInfo& message);

 private:
  void RegisterEvent() override;
  void OnMessage(const social::M3ChatInfo& message) override;
  void OnSecond() override;
  void RefreshSize(int) override {}  // all are as high as the template
};

}  // namespace events
