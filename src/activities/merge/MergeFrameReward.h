#pragma once
// The last prize of a merging event: what is in its box, then the frame on the player's own head, or his name
// in its new style. He wears a frame from then on; both fly to his head at home, where that can be seen. So does the
// badge that a full album brings.
#include "engine/ui/Image.h"
#include "home/profile/UIItemName.h"
#include "rewards/RewardCheckManager.h"
#include "ui/core/UICtrlBase.h"

namespace home {
class UIItemCommonHead;
}

namespace activities {

struct MergeFrameRewardData {
  int frameId = 0, nameStyleId = 0, badgeId = 0;  // one of them; the badge is worn already
  engine::Color bgColor;
};

struct UIViewMergeFrameReward : ui::UIViewBase {
  IMAGES(BgImg);
  NODES(Look);  // holds both, and flies
  NODES(HeadRoot);
  PARTS(home::UIItemName, ItemName);
  BUTTONS(EquipBtn);
};

class UICtrlMergeFrameReward
    : public ui::UICtrlBase<UICtrlMergeFrameReward, UIViewMergeFrameReward, ui::Shows<MergeFrameRewardData>> {
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override { return true; }  // only by its button
  void Wear();
  bool m_isFlying = false;
};

// All of it is the player's already.
void ShowFrameAndPrize(rewards::RewardList prize, int title, engine::Color color, std::function<void()> then);

}  // namespace activities
