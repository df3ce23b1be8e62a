/*
 * Draws a head as three layers that are set apart from each other: a picture, a pooled frame and a
 * badge. SetupPlayerHead and RefreshSelfHead choose the looks, from a row or from TeamManager, and
 * pass them to the setter of each layer. The setters remember what was asked for, so that
 * OnAvatarDecorationResourceReady can ask again once a download is there. Open and Recycle belong
 * together: the listeners added in one are removed in the other, and Recycle also drops the
 * awaited picture and returns the frame to its pool.
 */
#include "home/profile/UIItemCommonHead.h"

#include <algorithm>

#include "account/LinkedAccountsData.h"
#include "assets/ResourcePool.h"
#include "core/DebugView.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "engine/motion/Skeleton.h"
#include "home/profile/FrameMotion.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemHeadSettingCell.h"
#include "player/HeadPictures.h"
#include "player/User.h"
#include "social/OwnUserId.h"
#include "social/SocialPlayer.h"
#include "social/TeamManager.h"
#include "ui/core/GUIManager.h"

namespace home {
namespace {

using assets::AssetManager;
using engine::On;
using player::User;
using social::TeamManager;

// Serves both as the asset's name and as the key in the pool: 10001 gives "HeadFrame10001".
std::string FrameName(int iconId) { return engine::FormatText("HeadFrame{0}", iconId); }

}  // namespace

UIItemCommonHead* UIItemCommonHead::OpenUI(engine::Node* parent) {
  auto* head = ui::GUIManager::Instance().AddUIItem<UIItemCommonHead>(parent);
  if (head) head->Open();
  return head;
}

void UIItemCommonHead::Open() {
  AddEvent(player::event::OnChangeHeadIconId, On<&UIItemCommonHead::RefreshSelfHead>(this));
  AddEvent(social::event::OnChangeHeadBadgeId, On<&UIItemCommonHead::OnChangeHeadBadgeId>(this));
  AddEvent(event::OnAvatarDecorationResourceReady,
           On<&UIItemCommonHead::OnAvatarDecorationResourceReady>(this));
  // The flag and the action are read at the time of the tap, so SetClickInitData may come after
  // Open or replace an earlier action.
  AddUIClickEvent(HeadBtn, [this] {
    if (m_isBtnInteractable && m_headBtnClickAction) m_headBtnClickAction();
  });
  SetBtnActiveState(false);
  Badage_img.SetActive(false);
}

// Clearing the two functions also lets go of whatever they captured. The base comes last, because
// GiveFrameBack still walks the children of this node.
void UIItemCommonHead::Recycle(float delay) {
  RemoveEvent(player::event::OnChangeHeadIconId, On<&UIItemCommonHead::RefreshSelfHead>(this));
  RemoveEvent(social::event::OnChangeHeadBadgeId, On<&UIItemCommonHead::OnChangeHeadBadgeId>(this));
  RemoveEvent(event::OnAvatarDecorationResourceReady,
              On<&UIItemCommonHead::OnAvatarDecorationResourceReady>(this));
  m_isPlayerSelfIcon = m_isBtnInteractable = false;
  m_headBtnClickAction = {};
  OnHeadChange = {};
  m_picture.Cancel();
  GiveFrameBack();
  UIItemBase::Recycle(delay);
}

// ---------------------------------------------------------------- whose head it is

bool UIItemCommonHead::SetIsSelf(bool isSelf) {
  // The flag must be set first, since RefreshSelfHead returns at once without it. With false
  // nothing is redrawn, and the caller has to fill in the looks.
  m_isPlayerSelfIcon = isSelf;
  RefreshSelfHead();
  return isSelf;
}

void UIItemCommonHead::SetUseSelf() {
  // Draws once while the flag is on, then takes it off, so that later change events pass this head
  // by.
  SetIsSelf(true);
  m_isPlayerSelfIcon = false;
}

void UIItemCommonHead::SetupPlayerHead(const social::SocialPlayer& row) {
  // The player's own row ends here: his looks come from TeamManager, not from the row, and the
  // button stays as it was.
  if (SetIsSelf(row.user_id == social::OwnUserId())) return;
  if (row.avatar == SocialPicture) {
    SetAvatar(row.social_profile);
  } else {
    SetHeadIcon(row.avatar);
  }
  SetFrameIcon(row.avatar_frame_id, row.is_season_vip);
  SetAvatarBadgeIcon(row.avatar_badge_id);
  SetBtnActiveState(true);
}

void UIItemCommonHead::RefreshSelfHead() {
  if (!m_isPlayerSelfIcon) return;
  const TeamManager& looks = TeamManager::Instance();
  SetHeadIcon(looks.GetHeadId());
  // Without the VIP flag a frame id of 0 becomes 10001 here, not 10006.
  SetFrameIcon(looks.GetFrameId(), false);
  SetAvatarBadgeIcon(looks.GetAvatarBadge());
}

// ---------------------------------------------------------------- the picture

// The social picture is the player's own here: SetAvatar has those of others.
void UIItemCommonHead::SetHeadIcon(int iconId) {
  if (iconId == SocialPicture) return ShowPicture(OwnSocialPicture()).Start();
  // A social picture still on its way would otherwise land on top of this icon later.
  m_picture.Cancel();
  const auto picture = iconId < 0 ? nullptr : GameTable::HeadIconTableAsset.GetIcon(iconId);
  SetHeadSprite(picture);
  // Has to follow SetHeadSprite, which resets the field to 0. The default head is on show until
  // the group "heads" arrives and the id is tried again; negative ids are noted too, but not
  // retried.
  if (!picture) m_missingHeadId = iconId;
}

void UIItemCommonHead::SetHeadSprite(engine::Asset<engine::Sprite> sprite) {
  // Whatever is shown now ends the wait for an earlier icon, so a late "heads" event can't bring
  // that one back.
  m_missingHeadId = 0;
  core::Utils::SetSprite(Head_img, sprite ? sprite : AssetManager::LoadSprite(DefaultHeadSprite));
  if (sprite && OnHeadChange) OnHeadChange(*sprite);
}

void UIItemCommonHead::SetAvatar(const std::vector<social::SocialProfileData>& profiles) {
  // Entries of other platforms are passed over, and the first match wins.
  const auto profile = std::ranges::find(profiles, "facebook", &social::SocialProfileData::platform);
  ShowPicture(profile == profiles.end() ? "" : profile->avatar).Start();
}

// One that comes after another head was asked for is dropped.
engine::Task<> UIItemCommonHead::ShowPicture(std::string url) {
  // The token is taken after Cancel, so it belongs to this request and not to the one just
  // dropped. The address is held by value, as the caller's string may be gone before the load
  // ends.
  m_picture.Cancel();
  const engine::CancelToken wanted = m_picture.Token();
  SetHeadSprite(nullptr);
  const auto picture = co_await player::HeadPictures::Load(url, wanted);
  // Checked again after the wait, since Recycle or another request may have come meanwhile. When
  // nothing was loaded, the default head set above stays.
  if (!wanted.IsCancelled() && picture) SetHeadSprite(picture);
}

// ---------------------------------------------------------------- the frame

int UIItemCommonHead::VerifyFrameId(int iconId, bool isVip) {
  // 0 stands for "none chosen": it becomes 10006 for a VIP and 10001 otherwise. An id that the
  // table lacks ends as 10001, for a VIP too.
  if (iconId == 0) iconId = isVip ? DefaultVipFrameId : DefaultFrameId;
  return GameTable::HeadIconChooseTableAsset.LookupByIcon(iconId) ? iconId : DefaultFrameId;
}

bool UIItemCommonHead::IsFrameAssetReady(int iconId) {
  const std::string name = FrameName(iconId);
  return AssetManager::IsValidAsset(name) && !AssetManager::IsNeedDownload(name);
}

void UIItemCommonHead::SetFrameIcon(int iconId, bool isVip) {
  // The id is kept as it was asked for, before any fallback, so that the "headframe" event can try
  // the real one again.
  m_requestedFrameId = iconId;
  m_requestedFrameIsVip = isVip;
  // Must come before m_frameName changes, because the old frame is pushed back under its old name.
  GiveFrameBack();
  int shownId = VerifyFrameId(iconId, isVip);
  // A frame that is in the table but not yet downloaded is replaced by the default one, and the
  // scale below follows the frame that is really shown.
  if (!IsFrameAssetReady(shownId)) shownId = DefaultFrameId;
  RefreshScale(shownId);
  m_frameName = FrameName(shownId);
  m_frameObj = assets::ResourceUIPool::Instance().Pop(m_frameName, AttachRoot.Get());
  if (!m_frameObj) return;
  // A pooled node may still have the place and size of its last use.
  m_frameObj->SetLocalPosition({});
  m_frameObj->SetLocalScale(1);
  m_frameObj->SetActive(true);
  PlayFrame(*m_frameObj, false);
}

// Whoever showed it in gray may have gone before it.
void UIItemCommonHead::GiveFrameBack() {
  // Runs over the whole head, and before the push, while the frame still hangs under this node and
  // is reached too.
  for (auto* image : GetNode().AllInChildren<engine::Image>(true)) image->material = nullptr;
  if (m_frameObj) assets::ResourceUIPool::Instance().Push(m_frameName, m_frameObj.Get());
  m_frameObj = {};
}

void UIItemCommonHead::ShowFrameIdleAnim() {
  if (m_frameObj) PlayFrame(*m_frameObj, true);
}

void UIItemCommonHead::RefreshScale(int iconId) {
  // The scale goes on the parent of AttachRoot, so it stays apart from the frame's own scale,
  // which SetFrameIcon sets to 1. A restricted frame gets 0.92; others set it back to 1, as the
  // last frame may have been a restricted one.
  const auto* row = GameTable::HeadIconChooseTableAsset.LookupByIcon(iconId);
  const bool isRestricted = row && row->Type == HeadIconType::restrictedFrame;
  if (AttachRoot) AttachRoot->Parent()->SetLocalScale(isRestricted ? RestrictedFrameScale : 1);
}
void UIItemCommonHead::ResetScale() {
  if (AttachRoot) AttachRoot->Parent()->SetLocalScale(1);
}

// ---------------------------------------------------------------- the badge

void UIItemCommonHead::OnChangeHeadBadgeId() {
  if (m_isPlayerSelfIcon) SetAvatarBadgeIcon(TeamManager::Instance().GetAvatarBadge());
}

void UIItemCommonHead::SetAvatarBadgeIcon(int badgeId) {
  // Noted even when the badge is hidden, so that the "badge" event can put the same question
  // again.
  m_requestedBadgeId = badgeId;
  const bool isShown = User::Instance().IsShowBadge(badgeId);
  SetAvatarBadgeActive(isShown);
  if (!isShown || !Badage_img) return;
  const auto picture = GameTable::HeadIconTableAsset.GetIcon(badgeId);
  if (!picture) {
    core::DebugView::Assert(
        engine::FormatText("UIItemCommonHead, HeadIconBadge Load Failed, badge id = {0}", badgeId));
  }
  core::Utils::SetSprite(Badage_img, picture);
}

void UIItemCommonHead::OnAvatarDecorationResourceReady(const std::string& groupName) {
  // Heads are retried just when one is missing, while frames and badges are set again even if they
  // were right already.
  if (groupName == "heads" && m_missingHeadId > 0) SetHeadIcon(m_missingHeadId);
  if (groupName == "headframe") SetFrameIcon(m_requestedFrameId, m_requestedFrameIsVip);
  if (groupName == "badge") SetAvatarBadgeIcon(m_requestedBadgeId);
}

// ---------------------------------------------------------------- taps

void UIItemCommonHead::SetClickInitData(bool isInteractable, std::function<void()> action) {
  m_isBtnInteractable = isInteractable;
  m_headBtnClickAction = std::move(action);
  // A head that can't be tapped has its button hidden, not merely ignored.
  SetBtnActiveState(isInteractable);
}

void UIItemCommonHead::SetClickSoundEnable(bool isEnabled) {
  if (HeadBtn) HeadBtn->PlaySound = isEnabled;
}

}  // namespace home
