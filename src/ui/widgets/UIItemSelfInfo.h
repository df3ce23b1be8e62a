#pragma once
// The player's own line in a list: head, level, name, team, badge and cup.
#include <string>

#include "core/ServiceBase.h"
#include "engine/ui/Image.h"
#include "ui/core/UIItemBase.h"
#include "ui/widgets/text/GUINamesAdapter.h"

namespace ui {

// What shows a head in its frame.
class IPlayerHead {
 public:
  virtual void SetAvatarBadgeActive(bool isActive) = 0;
  virtual void SetFrameIcon(int iconId, bool isVip) = 0;

 protected:
  ~IPlayerHead() = default;
};

// What the line asks of the wardrobe, teams and infinite levels.
class SelfInfoServices : public core::ServiceBase<SelfInfoServices> {
 public:
  // Makes an IPlayerHead below that node. It follows the player's own head and can't be tapped.
  virtual void OpenOwnHead(engine::Node& /*parent*/) {}
  virtual engine::Asset<engine::Sprite> BadgePicture(int /*badgeId*/) { return nullptr; }
  virtual int TeamBadgeId() { return 0; }  // below 1: none
  virtual std::string TeamName() { return {}; }
  virtual int CupCount() { return 0; }                               // while infinite levels are open
  virtual void ShowCup(engine::Node& /*cupItem*/, int /*count*/) {}  // and the stage that goes with it
};

class UIItemSelfInfo : public UIItemBase {
 public:
  NODES(PlayerHeadRoot);
  TEXTS(PlayerLevelText_simple);
  NODES(PlayerCupRoot, PlayerCupItem);
  IMAGES(BadgeIcon);
  PARTS(GUINamesAdapter, NamesAdapter);

  void InitShow();
  void SetBadge(int badgeId);
  void HideBadge();
  void SetNameStyleId(int styleId);
  void TryRecycleNickNameStyle();
  void SetFrame(int frameId);

 private:
  IPlayerHead* Head() const;
  INickName* NameItem() const { return NamesAdapter ? NamesAdapter->NameItem() : nullptr; }
  void ResizeNames(bool isBadgeShown);
};

}  // namespace ui
