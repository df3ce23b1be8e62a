#include "rewards/ui/MultiTypeReward.h"

#include "home/profile/HeadTables.h"
#include "home/profile/UICtrlSpecialHeadFramePreview.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "social/TeamManager.h"

namespace rewards {
namespace {

int FrameOf(const UICommonRewardData& reward) {
  const RewardList list = reward.RewardDataList.empty()
                              ? RewardManager::Instance().GetRewardBundle(reward.RewardId, reward.RewardGroup)
                              : reward.RewardDataList;
  for (const RewardData& each : list) {
    if (each.GetItemType() == ItemType::HeadFrame) return each.GetBoostData()->IconId;
  }
  return 0;
}

// One that was a prize itself stays on.
void PutOn(int frame) {
  social::TeamManager& looks = social::TeamManager::Instance();
  const auto* worn = home::GameTable::HeadIconChooseTableAsset.LookupByIcon(looks.GetFrameId());
  if (!worn || worn->Type != home::HeadIconType::restrictedFrame) looks.SetHead(looks.GetHeadId(), frame);
}

}  // namespace

ui::IUICtrlBase* UICtrlCommonMultiTypeReward::OpenUI(Data data) {
  if (data.pages.empty()) return nullptr;
  CommonRewardPage page = std::move(data.pages.front());
  data.pages.erase(data.pages.begin());
  const auto next = [rest = std::move(data)] { OpenUI(rest); };
  if (page.type == CommonRewardType::NormalReward) return UICtrlCommonReward::OpenUI(page.reward, next);
  if (page.type == CommonRewardType::GiftBoxReward)
    return UICtrlCommonGiftBoxReward::OpenUI(page.reward, next);
  const int frame = FrameOf(page.reward);
  return home::UICtrlSpecialHeadFramePreview::OpenUI(
      {.previewResId = frame, .previewTitleId = page.reward.TitleStrId, .needFlyOnClose = false}, [=] {
        if (frame > 0) PutOn(frame);
        next();
      });
}

}  // namespace rewards
