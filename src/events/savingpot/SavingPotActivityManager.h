#pragma once
// The piggy bank. Won levels put coins into it, many times what they pay; once there are enough the player can buy it,
// and from some point on it takes no more. Each bank that is bought is followed by a larger one.
#include "activities/CollectingEvent.h"
#include "config/Table.h"
#include "shop/offers/OfferPage.h"

namespace events {

struct SavingPotRankData {
  int Rank = 0;
  int MinCoinCount = 0, MaxCoinCount = 0;  // from the one on it can be bought, with the other it is full
  int Multiple = 0;                        // of the coins that a won level pays
  int ShopId = 0;
  int ThemeId = 1;  // its colour
  FIELDS(Rank, MinCoinCount, MaxCoinCount, Multiple, ShopId, ThemeId)
};
using SavingPotRankTable = config::Table<SavingPotRankData, &SavingPotRankData::Rank>;

enum class SavingPotGatherCoinType { Min, Mid, Max };  // not enough, to be bought, full

// Its values are the player's: User::SavingPotCoinCount and others.
class SavingPotActivityManager : public CollectingEvent<shop::OfferOf<SavingPotActivityManager>> {
 public:
  SavingPotActivityManager();
  std::string GetEventTimeIds() const override;
  SavingPotRankData Row() const;  // of this bank
  std::string GetThemeIconString() const;
  shop::Ware SavingPotGiftBagInfo() const;
  SavingPotGatherCoinType GatherCoinType() const;
  bool IsSavingPotFull() const { return GatherCoinType() == SavingPotGatherCoinType::Max; }

  void Buy(shop::PurchaseFrom from = shop::PurchaseFrom::ShowClick, int standingSeconds = 0);
  std::vector<int> ShopIds() const override { return {Row().ShopId}; }
  std::string Run() const override;  // "2:7": the second bank, in the seventh run
  std::string RunOf(const shop::StoreWaresInfo& ware) const override;  // "1:0": the first, which is gone
  rewards::RewardList ContentsOf(const shop::StoreWaresInfo& ware) const override;
  void OnBought(const shop::Purchase& purchase) override;
  void OnNotBought(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from,
                   shop::PurchaseFailureReason reason) const override;
  Reports ReportNames() const override { return {"PiggyBankPage_Show", "PiggyBankPage_Close"}; }
  void ReportShown(const std::string& from) const override;

  // --- it comes by itself: to be explained, once it is full, and when the player is short of coins then ---
  bool CheckPopSavingPotWindow() const;
  void OpenSavingPotUI();
  const char* WhyItCame() const { return m_whyItCame; }
  static bool IsExplained();
  static void SetExplained(bool isExplained);

 private:
  void OnOpen() override;
  bool IsValidForBuff() const override { return false; }
  int CollectedInLevel() override;
  void OnCollected(int coins) override;
  void BeginAnew(int coins);
  int SelectRank() const;
  void Report(const char* name, std::pair<std::string, std::string> first = {}) const;
  const char* m_whyItCame = "guide";
};

}  // namespace events

namespace config::GameTable {
inline events::SavingPotRankTable SavingPotRankTableAsset;
}
