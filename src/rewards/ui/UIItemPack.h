#pragma once
// What a pack of cards among prizes says of itself: how many cards it holds, and whether they are more than usual in this
// hour. A button tells what packs are. It lies over the pack's picture (GUIItemNum).
#include "rewards/RewardData.h"
#include "ui/core/UIItemBase.h"

namespace rewards {

class UIItemPack : public ui::UIItemBase {
 public:
  TEXTS(NumberText_simple);
  NODES(NumberRoot, NewRoot);  // one of them: the finest packs are new instead
  NODES(XLTag);
  BUTTONS(InfoBtn);

  void SetCollectPack(const RewardData& packs);

 private:
  void OnCreated() override;
  bool m_isOfSeason = false;
};

}  // namespace rewards
