#pragma once
// Three bags for somebody who is in a team. Whoever buys one gives all others of his team a gift, which they find in the
// chat (social/teams/TeamShares.h). Each bag is sold once in a run.
#include "activities/UICtrlActivityIcon.h"
#include "rewards/ui/GUIRewardsDisplay.h"
#include "shop/offers/OfferPage.h"
#include "social/teams/TeamShares.h"

namespace events {

class TeamPackManager : public shop::OfferOf<TeamPackManager> {
 public:
  static constexpr int kBags = 3, kFirstWare = 163;
  TeamPackManager();
  std::string GetEventTimeIds() const override;
  bool IsOpen() override;
  void OnLevelEnds(LevelEnd end) override;

  std::vector<int> ShopIds() const override;
  std::string Run() const override;
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"TeamPack_Page_Show", "TeamPack_Page_Close"}; }
  void OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from) const override;

  static bool GetTeamPackBuyState(int wareId);  // bought in this run
  static std::string GetTeamPackBuyStateString();
  static int GiftOf(int wareId);  // what it brings the others, a bundle

 private:
  void OnOpen() override;
  bool IsPageDue() override;
  void OnPageShown() override;
  static bool IsSoldOut();
};

// A bag, and below it what the others get. A tap on that tells where they find it.
struct UIViewWaresTeamPack : shop::UIViewWares {
  IMAGES(TeamIcon_img);
  TEXTS(TeamReward_txt_simple);
  BUTTONS(TipsBtn);
  NODES(ClockRoot);  // on the shop's page
};
class UICtrlWaresTeamPack
    : public ui::UICtrlBase<UICtrlWaresTeamPack, UIViewWaresTeamPack, shop::UICtrlWaresBase> {
  void RegisterEvent() override;
  void OnShow() override;
};

struct UIViewTeamPack : shop::UIViewOfferPage {
  LIST_OF(rewards::GUIRewardsDisplay, Gifts);
};
class UICtrlTeamPack : public shop::OfferPageOf<UICtrlTeamPack, TeamPackManager, UIViewTeamPack> {
  void OnShow() override;
  void OnSold() override;
  std::array<bool, TeamPackManager::kBags> m_wasBought{};  // before the page was opened
};

class UICtrlIconTeamPack : public UICtrlActivityIcon<UICtrlIconTeamPack, TeamPackManager> {
  void Refresh() override;
  std::string m_sign;  // of the team, that it shows
};

}  // namespace events
