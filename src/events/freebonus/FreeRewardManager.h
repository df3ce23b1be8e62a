#pragma once
// A present for players who came by a certain campaign: they see it early, with the price that it would have, and may
// take it from a level on. Until they do, its icon stays.
#include "activities/ForEvents.h"
#include "config/posters/PosterBase.h"
#include "home/icons/UICtrlIconBase.h"
#include "rewards/ui/GUIRewardsDisplay.h"

namespace events {

struct CompaignStrategyConfig {
  std::vector<int> bonus_content{1049};  // bundles; the first is given
  int page_unlock_level = 50;
  float bonus_price = 99.99f;  // dollars
  FIELDS(bonus_content, page_unlock_level, bonus_price)
};

class Poster_FreeReward : public config::PosterOf<Poster_FreeReward, config::PosterBaseForRemoteListener> {
 public:
  Poster_FreeReward() : PosterOf("poster-99t425pea", "mistrel_free_bonus") {}
  std::optional<CompaignStrategyConfig> ForPlayer() const;  // of his campaign
  bool PopSwitch() const { return GetBoolValue("pop_switch", true); }
  int PopLevel() const { return GetIntValue("pop_level", 5); }
  void RemoteValueGet() override;
};

class FreeRewardManager : public core::SingletonBase<FreeRewardManager>, public home::IIconManager {
 public:
  std::optional<CompaignStrategyConfig> Config() const;  // none: there is no present, or no longer
  bool IsUnlocked() const;
  void OfferWhenDue();  // its icon has come
  void OnPageLeft() { m_isLeft = IsUnlocked(); }
  rewards::RewardList Claim();

  home::enIconType IconType() const override { return home::enIconType::enFreeReward; }
  bool CheckIconActive() override { return Config().has_value(); }

 private:
  bool m_isLeft = false;  // since the game began: it doesn't open by itself again
};

struct UIViewFreeReward : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn);
  BUTTONS(PlayBtn_btn);
  NODES(UnlockBtn_btn);  // from which level on it may be taken
  TEXTS(UnlockBtn_txt_simple, FreeBtn_txt);
  PARTS(rewards::GUIRewardsDisplay, RewardPos);
};
class UICtrlFreeReward : public ui::UICtrlBase<UICtrlFreeReward, UIViewFreeReward> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override;
};

class UICtrlIconFreeReward : public home::UICtrlIconBase<UICtrlIconFreeReward> {
  void OnInit() override { FreeRewardManager::Instance().OfferWhenDue(); }
  void SpanTick() override;
  void OnClickBtn() override;
};

}  // namespace events
