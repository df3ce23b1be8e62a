/*
 * Shows a mate's request as a chat bubble while the event runs and the request's round is valid,
 * draws the boss, and offers either to join or to hear that it is too late.
 */
#include "events/nest/UICtrlTeamDialogDragonInvite.h"

#include "events/nest/DragonNestMgr.h"
#include "events/nest/M3DragonMgr.h"
#include "events/nest/UIItemDragonNestInfoContent.h"

namespace events {

bool UICtrlTeamDialogDragonInvite::Shows(const social::M3ChatInfo& message) {
  return message.Asks(social::HelpRequest::Activity) &&
         message.activity_info.activity_name == M3DragonMgr::GetServerActivityName() &&
         M3DragonMgr::Instance().IsValidRound(message.activity_info.round) &&
         DragonNestMgr::Instance().IsRunning();
}

void UICtrlTeamDialogDragonInvite::RegisterEvent() {
  // The message is looked up at the click, not kept from the time the bubble was filled. Join gets
  // a copy of it.
  AddUIClickEvent(uiview->JoinBtn, [this] {
    if (const auto* message = Message()) M3DragonMgr::Instance().Join(social::M3ChatInfo(*message));
  });
  AddUIClickEvent(uiview->GrayJoinBtn, [this] {
    if (const auto* message = Message()) M3DragonMgr::TellTooLate(message->user_name);
  });
}

void UICtrlTeamDialogDragonInvite::OnMessage(const social::M3ChatInfo& message) {
  constexpr int kHelpMeText = 919720, kAskedText = 919721;
  const bool canJoin = M3DragonMgr::Instance().CanJoin(message);
  // Despite its name, boss_id is used as the number of a place, from which the boss is looked up.
  ShowBoss(DragonNestMgr::Instance().GetBossIDBySlotID(message.activity_info.boss_id), *uiview->BossRoot);
  uiview->Says_txt->SetString(message.IsOwn() ? kAskedText : kHelpMeText);
  uiview->JoinBtn.SetActive(canJoin);
  // The player's own request never gets the grey button.
  uiview->GrayJoinBtn.SetActive(!canJoin && !message.IsOwn());
}

}  // namespace events
