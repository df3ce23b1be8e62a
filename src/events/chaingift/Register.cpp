/*
 * Enters the gift chain in the game's shared lists through Registration objects: its tables and
 * their checks, its windows, its activity, and how it is sold and priced. FindMistakes reads both
 * tables and returns one text for each broken rule; an empty list means that it found none.
 */
#include <algorithm>

#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "db/ActivityDB.h"
#include "events/chaingift/NewChainGiftWindows.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/WindowList.h"

namespace events {

using config::GameTable::NewChainGiftConfigTableAsset;
using config::GameTable::NewChainGiftTierTableAsset;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("NewChainGiftConfigTable", NewChainGiftConfigTableAsset);
  tables.Add("NewChainGiftTierTable", NewChainGiftTierTableAsset);
});

// pop_flags has a bit for each of the first gifts.
static std::vector<std::string> FindMistakes() {
  constexpr int kLastToPop = 16;
  std::vector<std::string> mistakes;
  for (const NewChainGiftConfigTableData& row : NewChainGiftConfigTableAsset.Rows()) {
    for (const int rank : db::ActivityDB::SplitIds(row.force_pop_ranks, '|')) {
      // Of "3|9|17" only 17 is reported; 16 still passes.
      if (rank > kLastToPop)
        mistakes.push_back("the page can't open by itself with gift " + std::to_string(rank));
    }
  }
  for (const NewChainGiftTierTableData& row : NewChainGiftTierTableAsset.Rows()) {
    // A gift has a shop id exactly when it is paid. Its id is made of tier and rank: tier 2, rank
    // 7 is 207. Rank 101 of tier 1 would be 201, the same as rank 1 of tier 2.
    if (row.is_paid != (row.shop_id > 0) || row.id != row.price_tier * 100 + row.rank)
      mistakes.push_back("gift " + std::to_string(row.id) + " isn't what its columns say");
    if (row.is_special && row.special_icon_id < 1)
      mistakes.push_back("gift " + std::to_string(row.id) + " needs a box");
  }
  return mistakes;
}

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"NewChainGiftTierTable", "NewChainGiftConfigTable"}, &FindMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconNewChainGift>();
  windows.Add<UICtrlNewChainGiftMain>();
  windows.AddItem<UIItemNewChainGift>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<NewChainGiftManager, UICtrlIconNewChainGift>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::NewChainGift, shop::OfferKind<NewChainGiftManager>());
});

// A tier costs what its first paid gift does.
const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  steps.Add(shop::GiftType::NewChainGift, [] {
    // Unpaid rows are left out first, because they have no shop id to take a price from;
    // FindMistakes holds the table to that.
    std::vector<NewChainGiftTierTableData> paid;
    std::ranges::copy_if(NewChainGiftTierTableAsset.Rows(), std::back_inserter(paid),
                         &NewChainGiftTierTableData::is_paid);
    return shop::PriceSteps::Of(paid, &NewChainGiftTierTableData::price_tier,
                                &NewChainGiftTierTableData::shop_id);
  });
});

}  // namespace events
