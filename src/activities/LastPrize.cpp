#include "activities/LastPrize.h"

#include "engine/base/Guard.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"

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
    if (given.empty()) return;
    using rewards::UICtrlCommonReward;
    ui::AutoPopConfig prizes = ui::AutoPopUIManager::CreateConfig<UICtrlCommonReward>(
        ui::UIPopDefinitionEnum::COMMON_HARVEST_NEW,
        {.RewardDataList = std::move(given), .TitleStrId = m_title});
    // Beside others that wait there.
    prizes.Id = ui::AutoPopUIManager::CreateConfig<UICtrlCommonReward>(ui::UIPopDefinitionEnum::UNDEFINED).Id;
    ui::AutoPopUIManager::Instance().OpenUI(std::move(prizes));
  });
}

}  // namespace activities
