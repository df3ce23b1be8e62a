#pragma once
// A player's head in its frame, with the badge he wears: everywhere that a player is shown.
//
//   UIItemCommonHead::OpenUI(uiview->HeadRoot.Get())->SetIsSelf(true);   // follows the player's own looks
//   UIItemCommonHead::OpenUI(row)->SetupPlayerHead(opponent);
//
// A frame is a template, "HeadFrame" and its id. What moves in it is a Skeleton with the animation "idle",
// and "start" for when it comes into view.
#include <functional>
#include <vector>

#include "core/EventDispatcher.h"
#include "engine/loop/Cancel.h"
#include "engine/ui/Image.h"
#include "ui/core/UIItemBase.h"

namespace social {
struct SocialPlayer;
struct SocialProfileData;
}  // namespace social

namespace home {

class UIItemCommonHead : public ui::UIItemBase {
 public:
  static constexpr int DefaultFrameId = 10001, DefaultVipFrameId = 10006;
  static constexpr char DefaultHeadSprite[] = "ui_commonhead_default_head";
  static constexpr float RestrictedFrameScale = 0.92f;

  IMAGES(Head_img, Badage_img);
  BUTTONS(HeadBtn);
  NODES(AttachRoot);  // of the frame; its parent carries the frame's size

  std::function<void(const engine::Sprite&)> OnHeadChange;  // not for the default one

  static UIItemCommonHead* OpenUI(engine::Node* parent);  // null when its template is missing
  void Open() override;
  void Recycle(float delay = 0) override;

  bool SetIsSelf(bool isSelf);  // the player's own, and follows every change
  void SetUseSelf();            // the player's own, as it is now
  void SetupPlayerHead(const social::SocialPlayer& row);
  void SetHeadIcon(int iconId);
  void SetAvatar(const std::vector<social::SocialProfileData>& profiles);
  void SetHeadSprite(engine::Asset<engine::Sprite> sprite);  // null: the default one
  void SetFrameIcon(int iconId, bool isVip);
  void SetAvatarBadgeIcon(int badgeId);
  void SetAvatarBadgeActive(bool isActive) { Badage_img.SetActive(isActive); }
  void RefreshSelfHead();
  void SetClickInitData(bool isInteractable, std::function<void()> action);
  void SetBtnActiveState(bool isActive) { HeadBtn.SetActive(isActive); }

  static int VerifyFrameId(int iconId, bool isVip);  // the one to show for it
  static bool IsFrameAssetReady(int iconId);

  // --- the game doesn't call these yet ---
  void ShowFrameIdleAnim();  // without its start
  void SetClickSoundEnable(bool isEnabled);
  void ResetScale();

 private:
  virtual void RefreshScale(int iconId);
  void OnChangeHeadBadgeId();
  void OnAvatarDecorationResourceReady(const std::string& groupName);
  engine::Task<> ShowPicture(std::string url);
  void GiveFrameBack();

  bool m_isPlayerSelfIcon = false, m_isBtnInteractable = false;
  std::function<void()> m_headBtnClickAction;
  int m_missingHeadId = 0;  // that is still to be fetched
  int m_requestedFrameId = 0, m_requestedBadgeId = 0;
  bool m_requestedFrameIsVip = false;
  engine::Ref<engine::Node> m_frameObj;
  std::string m_frameName;         // under which it is pooled
  engine::CancelSource m_picture;  // the one that is awaited
};

namespace event {
// Looks that were still to be fetched are there: of the group "heads", "headframe", "badge" or "namestyle".
inline constexpr core::Event<std::string> OnAvatarDecorationResourceReady{"OnAvatarDecorationResourceReady"};
}  // namespace event

}  // namespace home
