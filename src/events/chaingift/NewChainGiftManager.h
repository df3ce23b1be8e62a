#pragma once
// A path of gifts, from Friday to Sunday. Won levels bring mushrooms, which pay for most of them, one after the other;
// money pays for some, and the largest box waits at the end.
#include "activities/buffs/OwnMagnification.h"
#include "activities/CollectingEvent.h"
#include "shop/offers/OfferPage.h"
#include "storage/StorageModule.h"

namespace events {

struct NewChainGiftActivityData : storage::StorageModule<NewChainGiftActivityData> {
  static constexpr auto ModuleKey = "NewChainGiftActivityData";
  static constexpr auto Cloud = storage::UserDataType::new_chain_gift;
  storage::StorageField<int> current_rank{this, "current_rank", 1};  // the next gift, from 1 on
  storage::StorageField<int> mushroom_balance{this, "mushroom_balance", 2};
  storage::StorageField<int> event_loop{this, "event_loop", 3};  // runs so far
  storage::StorageField<int> price_tier{this, "price_tier", 4};
  storage::StorageField<bool> has_paid_this_cycle{this, "has_paid_this_cycle", 5};
  storage::StorageField<int> pop_flags{this, "pop_flags", 6};  // gifts with which the page has opened
  // Once, in whatever run.
  storage::StorageField<int> career_first_pop_shown{this, "career_first_pop_shown", 200};
  storage::StorageField<int> time_loop{this, "time_loop", 7};
};

struct NewChainGiftConfigTableData {
  int id = 0;
  int drop_normal = 0, drop_hard = 0, drop_super_hard = 0;  // mushrooms for a won level
  int icon_priority = 0;                                    // nobody reads it
  std::string force_pop_ranks;  // "1|5": gifts with which the page opens by itself
  FIELDS(id, drop_normal, drop_hard, drop_super_hard, icon_priority, force_pop_ranks)
};
using NewChainGiftConfigTable = config::Table<NewChainGiftConfigTableData, &NewChainGiftConfigTableData::id>;

struct NewChainGiftTierTableData {
  int id = 0;  // price_tier × 100 + rank
  int price_tier = 0, rank = 0;
  bool is_paid = false;
  int shop_id = 0, mushroom_cost = 0;  // the one or the other
  int reward_id = 0;
  bool is_special = false;  // in a box, of this look
  int special_icon_id = 0;
  FIELDS(id, price_tier, rank, is_paid, shop_id, mushroom_cost, reward_id, is_special, special_icon_id)
};
using NewChainGiftTierTable = config::Table<NewChainGiftTierTableData, &NewChainGiftTierTableData::id>;

namespace event {
inline constexpr core::Event<> RefreshNewChainGiftUI{"RefreshNewChainGiftUI"};
}

class NewChainGiftManager
    : public CollectingEvent<shop::OfferOf<NewChainGiftManager, NewChainGiftActivityData>>,
      public activities::IOwnHardLevels {
 public:
  NewChainGiftManager();
  std::string GetEventTimeIds() const override;

  int GetCurrentRank() const { return Data().current_rank; }
  int GetMushroomBalance() const { return Data().mushroom_balance; }
  static int GetMaxRank();
  const NewChainGiftTierTableData* GetTierConfigByRank(int rank) const;  // null: there is none
  int GetClaimableRewardCount() const;                                   // in a row, without money
  rewards::RewardList TryClaimRank(int rank);
  bool TryPurchaseRank(int rank, int standingSeconds = 0);
  int RedPointCount() override { return GetClaimableRewardCount(); }
  bool IsValidForHardLevel() const override { return false; }  // they bring more mushrooms as it is
  int HardLevelMagnification() const override;
  std::string BuffIcon() const override { return "ui_icon_collect_item_new_chain_gift"; }

  std::vector<int> ShopIds() const override { return {}; }  // its page has a button on each gift
  std::string Run() const override;
  std::string RunOf(const shop::StoreWaresInfo& ware) const override;  // none: it isn't the next gift
  rewards::RewardList ContentsOf(const shop::StoreWaresInfo& ware) const override;
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"NewChainGift_Page_Show", "NewChainGift_Page_Close"}; }
  void ReportShown(const std::string& from) const override;

 private:
  void OnOpen() override;
  bool IsAllWon() const override { return GetMaxRank() > 0 && Data().current_rank > GetMaxRank(); }
  int CollectedInLevel() override;
  void OnCollected(int mushrooms) override;
  bool IsPageDue() override;
  void OnPageShown() override;
  std::optional<EventPrize> DuePrize() override;
  void Advance(int rank);
  int GetNextCycleForcePopRank() const;  // 0: none
};

}  // namespace events

namespace config::GameTable {
inline events::NewChainGiftConfigTable NewChainGiftConfigTableAsset;
inline events::NewChainGiftTierTable NewChainGiftTierTableAsset;
}  // namespace config::GameTable
