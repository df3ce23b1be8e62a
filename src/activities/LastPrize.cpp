#include "activities/LastPrize.h"

#include "rewards/ui/RewardWindows.h"

namespace activities {

void ShowLastPrize(rewards::RewardList given, int title, engine::Color night,
                   std::function<void()> onClosed) {
  if (given.empty()) return;
  rewards::UICtrlCommonBoxReward::OpenUI(
      {.RewardDataList = std::move(given), .TitleStrId = title, .BoxTaps = 0, .BgColor = night},
      std::move(onClosed));
}

}  // namespace activities
