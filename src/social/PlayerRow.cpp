/*
 * Fills a player's line in a list from a SocialPlayer. Show sets the ground, place, head and name;
 * Says then writes the line below and moves the name to make room.
 */
#include "social/PlayerRow.h"

#include "core/utils/Objects.h"
#include "home/profile/UIItemCommonHead.h"
#include "player/User.h"
#include "social/OwnUserId.h"
#include "social/TeamManager.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace social {

static bool IsSelf(const SocialPlayer& player) { return player.user_id == OwnUserId(); }

void ShowPlayerHead(engine::Ref<home::UIItemCommonHead>& head, engine::Node* root,
                    const SocialPlayer& player) {
  // Made on the first call only, then kept by the caller and filled again for the next player.
  if (!head) head = home::UIItemCommonHead::OpenUI(root);
  if (head) head->SetupPlayerHead(player);
}

void ShowPlayerName(home::UIItemName& name, const SocialPlayer& player, int plainStyle) {
  // The player's own name and style come from User, not from the row, which may be older.
  if (IsSelf(player)) return name.SetSelf(player::User::Instance().GetNameStyleId(plainStyle));
  name.SetStyleId(player.GetNameStyleId(plainStyle)).SetName(player.user_name);
}

void PlayerRow::Show(const SocialPlayer& player, int place, int plainStyle) {
  // Place 2 shows a medal and no number, place 4 a number, place 0 neither.
  const bool hasMedal = place > 0 && place <= 3;
  OtherGround.SetActive(!IsSelf(player));
  SelfGround.SetActive(IsSelf(player));
  Gold.SetActive(!IsSelf(player));
  Rank_img.SetActive(hasMedal);
  Rank_txt.SetActive(place > 3);
  if (hasMedal) {
    core::Utils::SetSprite(Rank_img, ui::GUIInfiniteScrollView::GetRankIcon(place));
  }
  Rank_txt->SetString(std::to_string(place));
  ShowPlayerHead(m_head, HeadRoot.Get(), player);
  ShowPlayerName(*NameItem, player, plainStyle);
}

void PlayerRow::Says(const std::string& text) {
  constexpr float kMiddle = 5, kAbove = 26;
  Says_txt->SetString(text);
  engine::RectTransform& name = *engine::RectTransform::Of(NameItem->GetNode());
  // Only the height changes; an empty text brings the name back to the middle.
  name.SetAnchoredPosition({name.GetAnchoredPosition().x, text.empty() ? kMiddle : kAbove});
}

}  // namespace social
