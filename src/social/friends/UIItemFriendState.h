#pragma once
// What somebody is to the player, beside his picture: a friend, asked to be one, or nobody yet, with a button that asks.
//
//   uiview->FriendState->ShowFor(player.user_id);
//
//   { "use": "FriendState", "name": "FriendState" }
#include "social/friends/FriendMgr.h"
#include "ui/core/UIItemBase.h"

namespace social {

class UIItemFriendState : public ui::UIItemBase {
 public:
  void ShowFor(std::string userId);  // nothing for the player himself
  void OnCreated() override;

 private:
  void Refresh();
  BUTTONS(AddFriend_btn);
  TEXTS(State_txt);
  std::string m_userId;
};

}  // namespace social
