/*
 * Fills the player's own line from the level, team and user data. InitShow sets everything, then
 * the badge decides between SetBadge and HideBadge; both end in ResizeNames, which tells the names
 * what stands beside them. The setters for name style and frame change single parts later and do
 * nothing when the part is absent.
 */
#include "ui/widgets/UIItemSelfInfo.h"

#include "core/DebugView.h"
#include "core/utils/Objects.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "player/User.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnionInfo.h"

namespace ui {

using home::UIItemCommonHead;

static int CupCount() {
  // Counts as none while the infinite levels are closed, which hides the cup and takes it out of
  // the names' layout.
  const auto& levels = level::InfiniteLevelsManager::Instance();
  return levels.IsOpen() ? levels.Self().current_badge : 0;
}

UIItemCommonHead* UIItemSelfInfo::Head() const {
  return PlayerHeadRoot ? PlayerHeadRoot->GetInChildren<UIItemCommonHead>(true) : nullptr;
}

void UIItemSelfInfo::InitShow() {
  // A head is opened only when there is none yet, so InitShow can be called again.
  if (PlayerHeadRoot && !Head()) {
    if (UIItemCommonHead* head = UIItemCommonHead::OpenUI(PlayerHeadRoot.Get())) head->SetIsSelf(true);
  }
  if (PlayerLevelText_simple)
    PlayerLevelText_simple->SetString(std::to_string(player::User::Instance().MaxLevel));

  PlayerCupRoot.SetActive(CupCount() > 0);
  if (NamesAdapter) NamesAdapter->SetData(social::M3UnionInfo::Instance().team->clan_name);
  if (INickName* name = NameItem()) name->SetSelf();
  // Ids of 0 or less mean no badge.
  if (const int badge = social::TeamManager::Instance().GetAvatarBadge(); badge > 0) {
    SetBadge(badge);
  } else {
    HideBadge();
  }
}

void UIItemSelfInfo::SetBadge(int badgeId) {
  if (!BadgeIcon) return;
  BadgeIcon.SetActive(true);
  if (const auto picture = home::GameTable::HeadIconTableAsset.GetIcon(badgeId)) {
    core::Utils::SetSprite(BadgeIcon, picture, true);
  } else {
    // The id goes into the message, so that the missing entry can be found.
    core::DebugView::Assert("UIItemSelfInfo, HeadIconBadge Load Failed, badge id = " +
                            std::to_string(badgeId));
  }
  // The badge is shown by BadgeIcon, so the one on the head is turned off.
  if (UIItemCommonHead* head = Head()) head->SetAvatarBadgeActive(false);
  ResizeNames(true);
}

void UIItemSelfInfo::HideBadge() {
  BadgeIcon.SetActive(false);
  ResizeNames(false);
}

void UIItemSelfInfo::ResizeNames(bool isBadgeShown) {
  // The cup is counted afresh, so a changed count reaches the names with the next badge change.
  if (NamesAdapter) NamesAdapter->ResizeChildren(isBadgeShown, CupCount() > 0);
}

void UIItemSelfInfo::SetNameStyleId(int styleId) {
  if (INickName* name = NameItem()) name->SetSelf(styleId);
}

void UIItemSelfInfo::TryRecycleNickNameStyle() {
  if (NamesAdapter) NamesAdapter->TryRecycleNickNameStyle();
}

void UIItemSelfInfo::SetFrame(int frameId) {
  if (UIItemCommonHead* head = Head()) head->SetFrameIcon(frameId, false);
}

}  // namespace ui
