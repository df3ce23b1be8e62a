#include "ui/widgets/UIItemSelfInfo.h"

#include "core/DebugView.h"
#include "core/utils/Objects.h"
#include "player/User.h"

namespace ui {

IPlayerHead* UIItemSelfInfo::Head() const {
  return PlayerHeadRoot ? PlayerHeadRoot->GetInChildren<IPlayerHead>(true) : nullptr;
}

void UIItemSelfInfo::InitShow() {
  SelfInfoServices& services = SelfInfoServices::Current();
  if (PlayerHeadRoot && !Head()) services.OpenOwnHead(*PlayerHeadRoot);
  if (PlayerLevelText_simple)
    PlayerLevelText_simple->SetString(std::to_string(player::User::Instance().MaxLevel));

  const int cups = services.CupCount();
  PlayerCupRoot.SetActive(cups > 0);
  if (PlayerCupItem) services.ShowCup(*PlayerCupItem, cups);

  if (NamesAdapter) NamesAdapter->SetData(services.TeamName());
  if (INickName* name = NameItem()) name->SetSelf();
  if (const int badge = services.TeamBadgeId(); badge > 0) {
    SetBadge(badge);
  } else {
    HideBadge();
  }
}

void UIItemSelfInfo::SetBadge(int badgeId) {
  if (!BadgeIcon) return;
  BadgeIcon.SetActive(true);
  if (const auto picture = SelfInfoServices::Current().BadgePicture(badgeId)) {
    core::Utils::SetSprite(BadgeIcon, picture, true);
  } else {
    core::DebugView::Assert("UIItemSelfInfo, HeadIconBadge Load Failed, badge id = " +
                            std::to_string(badgeId));
  }
  if (IPlayerHead* head = Head()) head->SetAvatarBadgeActive(false);
  ResizeNames(true);
}

void UIItemSelfInfo::HideBadge() {
  BadgeIcon.SetActive(false);
  ResizeNames(false);
}

void UIItemSelfInfo::ResizeNames(bool isBadgeShown) {
  if (NamesAdapter) NamesAdapter->ResizeChildren(isBadgeShown, SelfInfoServices::Current().CupCount() > 0);
}

void UIItemSelfInfo::SetNameStyleId(int styleId) {
  if (INickName* name = NameItem()) name->SetSelf(styleId);
}

void UIItemSelfInfo::TryRecycleNickNameStyle() {
  if (NamesAdapter) NamesAdapter->TryRecycleNickNameStyle();
}

void UIItemSelfInfo::SetFrame(int frameId) {
  if (IPlayerHead* head = Head()) head->SetFrameIcon(frameId, false);
}

}  // namespace ui
