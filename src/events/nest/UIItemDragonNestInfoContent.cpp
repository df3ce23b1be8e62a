/*
 * Draws one place of the nest with its boss, the partner's head and name, and the progress of each
 * stage. RefreshContent does the whole of it and may be called again at any change: the boss's
 * figure is kept while it is the right one, and the last state is remembered so that a partner's
 * arrival can be animated.
 */
#include "events/nest/UIItemDragonNestInfoContent.h"

#include "engine/base/Format.h"
#include "events/nest/DragonNestBoss.h"
#include "events/nest/DragonNestMgr.h"
#include "home/profile/UIItemCommonHead.h"
#include "social/PlayerRow.h"

namespace events {

DragonNestBoss* ShowBoss(int bossID, engine::Node& place) {
  // The node's name tells which boss stands there, so a figure is reused only if Make gives its
  // node this same name.
  const std::string name = engine::Format("DragonNestBoss{}", bossID);
  DragonNestBoss* boss = place.GetInChildren<DragonNestBoss>(true);
  if (boss && boss->GetNode().Name() == name) return boss;
  if (boss) boss->GetNode().DestroyNow();
  return DragonNestBoss::Make(bossID, place);
}

void ShowBossOf(int slotIndex, engine::Node& place) {
  const std::vector<int> bosses = DragonNestMgr::Instance().GetShownBosses();
  // Places count from 1, the list from 0: place 1 shows bosses[0]. A place beyond the list stays
  // as it is.
  if (slotIndex > int(bosses.size())) return;
  const DragonSlotInfo* slot = DragonNestData::Instance().GetSlotInfo(slotIndex);
  if (DragonNestBoss* boss = ShowBoss(bosses[size_t(slotIndex) - 1], place))
    boss->Show(slot ? slot->GetStageRewards.Count() : 0);
}

void UIItemDragonNestInfoContent::RefreshContent(int slotIndex) {
  const DragonNestData& data = DragonNestData::Instance();
  const DragonSlotInfo* slot = data.GetSlotInfo(slotIndex);
  // On the first refresh m_hasPartner is empty, which doesn't equal false, so a partner who was
  // there already doesn't arrive again.
  const bool hasJoined = slot && m_hasPartner == false;
  m_hasPartner = slot != nullptr;
  ShowBossOf(slotIndex, *BossRoot);
  InviteRoot.SetActive(!slot);
  InviteBtn.SetActive(DragonNestMgr::Instance().IsRunning());
  InfoRoot.SetActive(slot);
  RedPointRoot.SetActive(!slot && slotIndex == 1 && !data.NewUserInfo->IsEnterMainPanel);
  if (!slot) return;

  const social::SocialPlayer partner = slot->GetPlayerData();
  social::ShowPlayerHead(m_head, PlayerHeadRoot.Get(), partner);
  social::ShowPlayerName(*NameItem, partner);
  // A gift goes before the end: a beaten boss counts as done once nothing is left to claim. So
  // just one of OpenBtn, BackBtn and DoneObj is on.
  const bool hasGift = !slot->GetCanClaimStages().empty(), isDone = slot->IsCompleteBoss() && !hasGift;
  OpenBtn.SetActive(hasGift);
  BackBtn.SetActive(!hasGift && !isDone);
  DoneObj.SetActive(isDone);
  for (int stage = 0; stage < int(ProgressBars.size()); ++stage)
    ProgressBars[size_t(stage)]->SetValue(slot->GetStageProgress(stage), false);
  const bool hasScored = slot->LastFriendScore < slot->GetInviteScore();  // since the player looked last
  RedPointRoot.SetActive(hasScored && !hasGift && !isDone);
  if (hasJoined) InfoRoot->Play("nest_partner_joins");
}

}  // namespace events
