/*
 * Gives a present to players of certain campaigns and shows the page and icon for it. ForPlayer
 * picks the settings of the player's campaign, and Config turns them into the one answer that the
 * rest relies on: no config means no icon, no page by itself and nothing to claim. The icon calls
 * OfferWhenDue when it comes, the page calls Claim, and the claim sets FreeRewardState, after
 * which Config stays empty.
 */
#include "events/freebonus/FreeRewardManager.h"

#include <cmath>

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/base/LooseFields.h"
#include "home/icons/HomePageIconManager.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using player::User;
using ui::AutoPopUIManager;

constexpr char kFromWay[] = "freebonus";

std::optional<CompaignStrategyConfig> Poster_FreeReward::ForPlayer() const {
  // Parsed once, at the first call; it holds a single campaign without values of its own.
  static const engine::Json kUsual = engine::Json::Parse(R"({"_bonus_": {}})");
  const engine::Json strategy = GetJsonValue("campaign_strategy", kUsual);
  const User& user = User::Instance();
  for (const auto& [campaign, value] : strategy.Members()) {
    // Either source may name the campaign. The first match in the order of the members wins, so a
    // player who fits two gets the earlier one.
    if (!user.CheckAfAdContainData(campaign) && !user.CheckCampaignContainData(campaign)) continue;
    return engine::ReadLoosely<CompaignStrategyConfig>(value);
  }
  return {};
}

void Poster_FreeReward::RemoteValueGet() {
  // New settings can bring the present or take it away, so the icon is checked again at once.
  FreeRewardManager& present = FreeRewardManager::Instance();
  home::HomePageIconManager::Instance().OnDynamicConservativeCheck(present.CheckIconActive(),
                                                                   present.IconType());
}

// ---------------------------------------------------------------- the present

std::optional<CompaignStrategyConfig> FreeRewardManager::Config() const {
  if (User::Instance().FreeRewardState) return {};
  auto config = Poster_FreeReward::Instance().ForPlayer();
  // This version may not know what is in it: then it waits for one that does.
  const bool isEmpty =
      !config || config->bonus_content.empty() ||
      rewards::RewardManager::Instance().GetRewardBundle(config->bonus_content.front()).empty();
  return isEmpty ? std::nullopt : std::move(config);
}

bool FreeRewardManager::IsUnlocked() const {
  const auto config = Config();
  // The level itself counts: with 50 set, a MaxLevel of 50 is enough.
  return config && User::Instance().MaxLevel >= config->page_unlock_level;
}

// Once to be looked forward to, then until it is taken.
void FreeRewardManager::OfferWhenDue() {
  User& user = User::Instance();
  // Once the page was closed while the present could be taken, it doesn't open by itself again in
  // this session.
  if (!Config() || m_isLeft) return;
  if (!IsUnlocked()) {
    const Poster_FreeReward& settings = Poster_FreeReward::Instance();
    // With a PopLevel of 5 the preview is due at a MaxLevel of exactly 6; at 7 it no longer is.
    const bool isPreviewDue = settings.PopSwitch() && user.MaxLevel == settings.PopLevel() + 1;
    if (!isPreviewDue || user.FreeRewardPreviewShown) return;
    user.FreeRewardPreviewShown = true;
  }
  AutoPopUIManager::Instance().OpenUI<UICtrlFreeReward>(ui::UIPopDefinitionEnum::FREE_REWARD);
}

rewards::RewardList FreeRewardManager::Claim() {
  const auto config = Config();
  // IsUnlocked is false without a config, so past this line the config can be read.
  if (!IsUnlocked()) return {};
  return rewards::RewardManager::Instance().SendReward(
      config->bonus_content.front(), kFromWay,
      {.delay = true, .mark = [this] {
         // From here on Config is empty, which also makes a second Claim return nothing.
         User::Instance().FreeRewardState = true;
         home::HomePageIconManager::Instance().OnDynamicConservativeCheck(false, IconType());
       }});
}

// ---------------------------------------------------------------- its page

// As the shop writes it, where a ware costs the same.
static std::string PriceText(float dollars) {
  for (const shop::Ware& ware : shop::ShopManager::Instance().GetWaresLst()) {
    constexpr float kSame = 0.01f;
    // Floats are compared with a tolerance of a cent, and the first ware within it gives the text.
    // If none fits, the plain dollar amount is written.
    if (std::abs(ware->DollarPrice - dollars) < kSame) return shop::ShopManager::GetGoodsCurPriceStr(*ware);
  }
  return engine::Format("${0}", dollars);
}

void UICtrlFreeReward::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn_btn, [this] {
    analytics::Report("Free_Reward_Page_Claim");
    Answer([] {
      // Claim may come back empty, and then no reward window opens.
      const rewards::RewardList given = FreeRewardManager::Instance().Claim();
      if (!given.empty()) rewards::UICtrlCommonReward::OpenUI({.RewardDataList = given});
    });
  });
}

void UICtrlFreeReward::OnShow() {
  constexpr int kFromLevel = 21725;
  // If the config has gone meanwhile, the defaults still fill the page, while the button stays
  // hidden because IsUnlocked is false.
  const auto config = FreeRewardManager::Instance().Config().value_or(CompaignStrategyConfig());
  const bool isUnlocked = FreeRewardManager::Instance().IsUnlocked();
  uiview->PlayBtn_btn.SetActive(isUnlocked);
  uiview->UnlockBtn_btn.SetActive(!isUnlocked);
  uiview->UnlockBtn_txt_simple->SetString(
      engine::FormatText(config::GameTable::GetStr(kFromLevel), config.page_unlock_level));
  uiview->FreeBtn_txt->SetString(PriceText(config.bonus_price));
  if (!config.bonus_content.empty()) uiview->RewardPos->Show(config.bonus_content.front());
  analytics::Report(isUnlocked ? "Free_Reward_Page_Should_Show" : "Free_Reward_Page_Show");
}

void UICtrlFreeReward::OnClickClose() {
  analytics::Report("Free_Reward_Page_Close");
  // This stores whether the present was unlocked at closing, so leaving the preview doesn't hold
  // back the later offer.
  FreeRewardManager::Instance().OnPageLeft();
  Destroy();
}

void UICtrlIconFreeReward::SpanTick() {
  // The icon removes itself once the present is gone, and its red point is no longer touched.
  if (!FreeRewardManager::Instance().CheckIconActive()) return DynamicDestroy();
  ShowRedPoint(FreeRewardManager::Instance().IsUnlocked() ? 1 : 0);
}

void UICtrlIconFreeReward::OnClickBtn() {
  AutoPopUIManager::Instance().OpenUI<UICtrlFreeReward>(ui::UIPopDefinitionEnum::UNDEFINED);
}

}  // namespace events
