#include "activities/merge/MergeFrameReward.h"

#include "rewards/ui/RewardWindows.h"

namespace activities {

void ShowFrameAndPrize(const MergeGame& game, rewards::RewardList prize, int title,
                       const std::array<engine::Color, MergeLook::kLooks>& colors,
                       std::function<void()> then) {
  const int theme = game.GetThemeId();
  const engine::Color color = colors[std::min(theme, MergeLook::kLooks) - 1];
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
  const auto* box = rewards::UICtrlCommonBoxReward::OpenUI({.RewardDataList = std::move(others),
                                                            .TitleStrId = MergeLook::TextOf(title, theme),
                                                            .BoxTaps = 0,
                                                            .BgColor = color},
                                                           showLook);
  if (!box) showLook();
}

}  // namespace activities
