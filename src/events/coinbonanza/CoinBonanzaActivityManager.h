#pragma once
// A ladder of coins. Each won level is a step; whoever buys it may take the coins of every rung that is reached, now
// and as long as it stands. What a buyer hasn't taken is paid at its end.
#include "activities/CollectingEvent.h"
#include "config/posters/PosterBase.h"
#include "shop/offers/OfferPage.h"

namespace Game::Proto {
class ConfCoinBonanzaActivityData;
}

namespace events {

struct CoinBonanzaTableData {
  int GroupID = 0;
  int PriceLevel = 0;              // from 1 on
  std::vector<int> CoinNums;       // of each rung
  std::vector<int> CoinIds;        // their picture: 2 gold, 3 silver, others copper
  std::vector<int> LevelPassNums;  // levels to be won for each
  std::vector<int> PopCheckList;   // rungs, from 1 on, with which the page opens by itself
  int ShopID = 0;
  int DiscountRate = 0;
  int RecentPurchaseTimes = 0;  // purchases that tell the first price
  int UnPurchasePopIndex = 0;   // rung from which on the end is shown to whoever hasn't bought
  FIELDS(GroupID, PriceLevel, CoinNums, CoinIds, LevelPassNums, PopCheckList, ShopID, DiscountRate,
         RecentPurchaseTimes, UnPurchasePopIndex)
};
using CoinBonanzaTable = config::Table<CoinBonanzaTableData, nullptr>;

class Poster_CoinBonanza : public config::PosterOf<Poster_CoinBonanza> {
 public:
  Poster_CoinBonanza() : PosterOf("poster-9c16ldzai", "mistrel_CoinBonanza") {}
  int GetGroupID() const { return GetIntValue("group_id", 1); }
  std::vector<CoinBonanzaTableData> Ladders() const;  // of this group, the cheapest first
};

struct CoinBonanzaItemData {
  int index = 0, needLevel = 0, coinNum = 0, coinId = 0;
  std::string GetCoinName() const;
};

namespace event {
inline constexpr core::Event<> CoinBonanzaIconRefresh{"CoinBonanzaIconRefresh"};
}

// Its values are the player's: User::CoinBonanzaPassedLevel and others.
class CoinBonanzaActivityManager : public CollectingEvent<shop::OfferOf<CoinBonanzaActivityManager>> {
 public:
  CoinBonanzaActivityManager();
  std::string GetEventTimeIds() const override;
  std::vector<CoinBonanzaItemData> GetItemListData() const;
  bool IsReached(const CoinBonanzaItemData& item) const;
  bool IsAreadyGetReward(int index) const;
  bool IsCanSendReward(const CoinBonanzaItemData& item) const;
  rewards::RewardList Claim(const CoinBonanzaItemData& item);  // marked and parked in one step
  int GetTotalCoinNum() const;
  int GetDiscount() const;

  std::vector<int> ShopIds() const override;
  std::string Run() const override;
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"CoinBonanza_Show", "CoinBonanza_Close"}; }
  void ReportShown(const std::string& from) const override {
    Report("CoinBonanza_Show", {"page_from", from});
  }
  void OnPriceTapped(const shop::StoreWaresInfo&, shop::PurchaseFrom) const override {
    Report("CoinBonanza_PurchaseClick");
  }
  void OnNotBought(const shop::StoreWaresInfo&, shop::PurchaseFrom,
                   shop::PurchaseFailureReason reason) const override;
  int RedPointCount() override;
  std::string WhyItComes() const;  // by itself, as reports call it; empty: it doesn't

  // --- what the cloud keeps of it ---
  static void Fill(Game::Proto::ConfCoinBonanzaActivityData& record);
  void Take(const Game::Proto::ConfCoinBonanzaActivityData& record);

 private:
  const CoinBonanzaTableData* Row() const;
  void Report(const char* name, std::pair<std::string, std::string> first = {}) const;
  void Report(const char* name, int rung, std::pair<std::string, std::string> first = {}) const;
  void OnOpen() override;
  int FindPriceLevel() const;
  int FirstPriceLevel() const;
  int Rungs(int passedLevels) const;
  int CollectedInLevel() override { return 1; }
  void OnCollected(int levels) override;
  bool IsAllWon() const override;
  bool IsPageDue() override;
  void OnPageShown() override;
  std::optional<EventPrize> DuePrize() override;
  bool OnSettle() override;
};

}  // namespace events

namespace config::GameTable {
inline events::CoinBonanzaTable CoinBonanzaTableAsset;
}
