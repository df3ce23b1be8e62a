/*
 * Shows a team pack gift as a message in the team's chat. Shows picks the messages that belong
 * here, OnMessage fills the item with the pictures and texts of the bag, and OnSecond keeps the
 * countdown going. A tap on the button claims the gift through TeamShares.
 */
#include "events/teampack/UICtrlTeamDialogShareTeamPack.h"

#include <algorithm>

#include "analytics/Report.h"
#include "core/time/Countdown.h"
#include "core/utils/Objects.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamIcons.h"
#include "social/teams/TeamShares.h"

namespace events {

using social::TeamShares;

// Counts from 1, unlike the manager's bags from 0, because the names of the pictures do so too.
static int SharedBag(const social::M3ChatInfo& message) {  // from 1 on
  return message.share_type - int(social::TeamShareRewardType::enTeamPack1) + 1;
}

bool UICtrlTeamDialogShareTeamPack::Shows(const social::M3ChatInfo& message) {
  constexpr int kBags = 3;
  // Keeps out gifts of other share types. OnMessage relies on this and doesn't check the bag
  // again.
  return message.IsGift() && SharedBag(message) >= 1 && SharedBag(message) <= kBags;
}

void UICtrlTeamDialogShareTeamPack::OnSeen(const social::M3ChatInfo& message) {
  analytics::Report("Team_PackBanner_Show", {{"page_from", message.IsOwn() ? "buyer" : "member"}});
}

void UICtrlTeamDialogShareTeamPack::RegisterEvent() {
  AddUIClickEvent(uiview->ClaimBtn_btn, [this] {
    const social::M3ChatInfo* message = Message();
    // Without a message or a connection to the team the tap ends here, before anything is reported
    // or claimed.
    if (!message || !social::CheckTeamConnection()) return;
    analytics::Report("Team_Banner_Like_Click", {{"message_type", "team_pack"}});
    TeamShares::Instance().ClaimUNShare(social::M3ChatInfo(*message));
  });
}

void UICtrlTeamDialogShareTeamPack::OnMessage(const social::M3ChatInfo& message) {
  constexpr int kNameText = 21312, kGiftText = 21335;
  const int bag = SharedBag(message);
  const bool isOwn = message.IsOwn(), canClaim = TeamShares::Instance().CanClaim(message);
  for (engine::Image* ground : {uiview->DialogBG_img.Get(), uiview->SelfBG_img.Get()})
    core::Utils::SetSprite(ground, "ui_teampack_dialog_bg_" + std::to_string(bag));
  core::Utils::SetSprite(uiview->TeamPackIcon_img, "ui_teampack_lv" + std::to_string(bag) + "_icon");
  social::ShowTeamBadge(uiview->TeamIcon_img, social::M3UnionInfo::Instance().team->icon);
  uiview->RewardName_txt_simple->SetString(kNameText + bag);
  // Bag 1 gives 21336, the same text that the shop's tile shows for the first bag.
  uiview->Coin_txt_simple->SetString(kGiftText + bag);
  uiview->ClaimBtn_btn.SetActive(canClaim);
  uiview->ClockRoot.SetActive(canClaim);
  // The grey button is for other members who can't claim; the buyer sees the count of likes in its
  // place.
  uiview->GrayBtn_obj.SetActive(!canClaim && !isOwn);
  uiview->LikeCount_obj.SetActive(isOwn);
  uiview->ClaimCount_txt->SetString(std::to_string(message.num));
  // Sets the clock at once, so the item doesn't show an old time until the next second.
  OnSecond();
}

void UICtrlTeamDialogShareTeamPack::OnSecond() {
  ChatItem::OnSecond();
  const social::M3ChatInfo* message = Message();
  if (!message) return;
  // Held at 0 once the deadline has passed: a deadline of 1000 at 1010 would otherwise give -10.
  const int64_t left = std::max<int64_t>(0, message->share_deadline - social::TeamNow());
  uiview->Clock_txt->SetString(core::TimeUtils::GetFormatCountDownStr(double(left)));
}

}  // namespace events
