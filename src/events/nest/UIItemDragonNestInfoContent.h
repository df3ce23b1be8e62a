#pragma once
// A place of the nest, as the island shows it: its boss, who fights him with the player, and how far they are.
#include <optional>

#include "events/nest/DragonNestData.h"
#include "home/profile/UIItemName.h"
#include "ui/core/UIViewBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace home {
class UIItemCommonHead;
}

namespace events {

class DragonNestBoss;

struct UIItemDragonNestInfoContent : ui::PartGroup {
  NODES(BossRoot);
  NODES(InviteRoot, RedPointRoot);  // nobody is there yet
  BUTTONS(InviteBtn);
  PARTS(engine::Animation, InfoRoot);  // who fights him
  NODES(PlayerHeadRoot);
  PARTS(home::UIItemName, NameItem);
  LIST_OF(ui::ProgressBar, ProgressBars);  // one for each stage
  BUTTONS(OpenBtn, BackBtn);               // to the wheel: for a gift, and to fight on
  NODES(DoneObj);

  void RefreshContent(int slotIndex);  // 1 to 3

 private:
  std::optional<bool> m_hasPartner;
  engine::Ref<home::UIItemCommonHead> m_head;
};

DragonNestBoss* ShowBoss(int bossID, engine::Node& place);  // the figure that is there already, if it is his
void ShowBossOf(int slotIndex, engine::Node& place);        // as far as he is beaten

}  // namespace events
