#pragma once
// A player's line in a list: place, head with its badge, name, what is said of him, and a number. The template
// "PlayerRow"; boards, teams and friends put it into their cells.
//
//   struct UIViewTeamMemberListCell : ui::UIViewBase { PARTS(PlayerRow, Row); };
//   uiview->Row->Show(member, Index + 1);
//   uiview->Row->Says("Leader");
#include "home/profile/UIItemName.h"
#include "social/SocialPlayer.h"
#include "ui/core/UIViewBase.h"

namespace home {
class UIItemCommonHead;
}

namespace social {

struct PlayerRow : ui::PartGroup {
  NODES(OtherGround, SelfGround);  // the player's own is green
  IMAGES(Rank_img);                // the first three have medals
  NODES(Gold);                     // and golden rows, unless it is his own
  TEXTS(Rank_txt);
  NODES(HeadRoot);
  PARTS(home::UIItemName, NameItem);
  TEXTS(Says_txt, Number_txt);

  void Show(const SocialPlayer& player, int place, int plainStyle = 0);  // place 0: none is said
  void Says(const std::string& text);  // below the name, which stands in the middle without it

 private:
  engine::Ref<home::UIItemCommonHead> m_head;
};

// The head of a player there; the same one for the next player.
void ShowPlayerHead(engine::Ref<home::UIItemCommonHead>& head, engine::Node* root,
                    const SocialPlayer& player);
// In the style that he has chosen; who has none, in that of the place where it is written. 0: the usual one.
void ShowPlayerName(home::UIItemName& name, const SocialPlayer& player, int plainStyle = 0);

}  // namespace social
