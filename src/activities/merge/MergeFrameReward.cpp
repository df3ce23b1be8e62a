#include "activities/merge/MergeFrameReward.h"

#include "rewards/ui/RewardWindows.h"

namespace activities {

void ShowFrameAndPrize(rewards::RewardList prize, int title, engine::Color color,
                       std::function<void()> then) {
  int frame = 0, nameStyle = 0;
  rewards::RewardList others;
  for (const rewards::RewardData& reward : prize) {
    if (reward.GetItemType() == rewards::ItemType::HeadFrame) {
      frame = reward.GetBoostData()->IconId;
    } else if (reward.GetItemType() == rewards::ItemType::NameStyle) {
      nameStyle = reward.GetBoostData()->IconId;
    } else {
      others.push_back(reward);
    }
  }
  const auto showLook = [frame, nameStyle, color, then = std::move(then)] {
    const home::LookRewardData look{
        .frameId = nameStyle > 0 ? 0 : frame, .nameStyleId = nameStyle, .bgColor = color};
    if (frame + nameStyle < 1 || !UICtrlMergeFrameReward::OpenUI(look, then)) then();
  };
  if (others.empty()) return showLook();
  const auto* box = rewards::UICtrlCommonBoxReward::OpenUI(
      {.RewardDataList = std::move(others), .TitleStrId = title, .BoxTaps = 0, .BgColor = color}, showLook);
  if (!box) showLook();
}

}  // namespace activities
