#include "activities/LastPrize.h"

#include "engine/base/Guard.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/ShowAtHome.h"

namespace activities {

void ShowLastPrize(rewards::RewardList given, int title, engine::Color night, const std::string& look,
                   std::function<void()> onClosed) {
  if (given.empty()) return;
  rewards::UICtrlCommonBoxReward::OpenUI({.RewardDataList = std::move(given),
                                          .TitleStrId = title,
                                          .BoxLook = look.empty() ? "" : rewards::PrizeBox::PicturesOf(look),
                                          .BoxTaps = 0,
                                          .BgColor = night},
                                         std::move(onClosed));
}

ShownAtHome::~ShownAtHome() {
  engine::Guarded("prizes for home", [this] {
    rewards::RewardList given = m_unseen();
    if (!given.empty()) rewards::ShowAtHome({.RewardDataList = std::move(given), .TitleStrId = m_title});
  });
}

}  // namespace activities
