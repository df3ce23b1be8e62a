#pragma once
// The player's own line in a list: head, level, name, team, badge and cup.
#include "engine/ui/Image.h"
#include "ui/core/UIItemBase.h"
#include "ui/widgets/text/GUINamesAdapter.h"

namespace home {
class UIItemCommonHead;
}

namespace ui {

class UIItemSelfInfo : public UIItemBase {
 public:
  NODES(PlayerHeadRoot);
  TEXTS(PlayerLevelText_simple);
  NODES(PlayerCupRoot);
  IMAGES(BadgeIcon);
  PARTS(GUINamesAdapter, NamesAdapter);

  void InitShow();
  void SetBadge(int badgeId);
  void HideBadge();
  void SetNameStyleId(int styleId);
  void TryRecycleNickNameStyle();
  void SetFrame(int frameId);

 private:
  home::UIItemCommonHead* Head() const;
  INickName* NameItem() const { return NamesAdapter ? NamesAdapter->NameItem() : nullptr; }
  void ResizeNames(bool isBadgeShown);
};

}  // namespace ui
