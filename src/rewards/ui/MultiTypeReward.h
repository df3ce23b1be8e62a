#pragma once
// Several gifts, page by page: each kind comes in a window of its own, and the next one once that has gone. A frame is shown
// around the player's own head, and stays there.
//
//   AutoPopUIManager::Instance().OpenUI<UICtrlCommonMultiTypeReward>(
//       ACHIEVEMENT_FRAME_COMPLETE_POP, {{{CommonRewardType::HeadFrameReward, {.RewardId = frame}},
//                                         {CommonRewardType::GiftBoxReward, {.RewardId = gifts}}}});
#include <vector>

#include "rewards/ui/UICommonRewardData.h"

namespace ui {
class IUICtrlBase;
}

namespace rewards {

enum class CommonRewardType { NormalReward = 1, GiftBoxReward, HeadFrameReward };

struct CommonRewardPage {
  CommonRewardType type = CommonRewardType::NormalReward;
  UICommonRewardData reward;  // given already
};

struct UICtrlCommonMultiTypeReward {
  struct Data {
    std::vector<CommonRewardPage> pages;
  };
  static ui::IUICtrlBase* OpenUI(Data data);  // the first of them
};

}  // namespace rewards
