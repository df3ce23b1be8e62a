#pragma once
// A row of rewards, with "+" between them: what a rank wins, what a pack holds.
//
//   uiview->Rewards->Config({.ItemAdjustScale = 0.8f, .DoShowEffect = true}).Show(5801);   // a bundle
//
//   { "use": "GUIRewardsDisplay", "name": "Rewards" }
#include <vector>

#include "rewards/RewardCheckManager.h"
#include "rewards/ui/GUIItemNum.h"

namespace rewards {

struct GUIRewardsDisplayConfig {
  float ItemSpacing = 5, ItemAdjustScale = 1;
  float Places = 100;  // there is room for so many at full size; more are smaller
  bool ShowPlusTag = true;
  bool ShowCardPackTipBtn = true;  // the "?" on packs of cards
  bool ShowRewardNum = true;
  std::string RewardEffectName;  // behind each item
  float RewardEffectScale = 1;
  bool DoShowEffect = false;  // they pop in one after the other
  float ShowEffectDelay = 0, ShowEffectInterval = 0;
};

class GUIRewardsDisplay : public ui::UIItemBase {
 public:
  using UIItemBase::Show;
  GUIRewardsDisplay& Config(GUIRewardsDisplayConfig config) { return m_config = std::move(config), *this; }
  void Show(int bundleId);  // nothing, with a line in the log, when there is none
  void Show(const RewardList& rewards);
  std::vector<engine::Vec3> GetRewardPosList(bool includePack) const;  // in the world
  void Clear();
  void Recycle(float delay = 0) override;

 private:
  GUIRewardsDisplayConfig m_config;
  std::vector<engine::Ref<GUIItemNum>> m_items;
  std::vector<engine::Ref<engine::Node>> m_plusTags;
};

}  // namespace rewards
