/*
 * Picks the price step of the add-moves pack for the player and keeps the purchase state that goes
 * with it. ShopId() refreshes the step and then turns it into a shop id through the table; the
 * step itself is kept in the user's AddFiveActivityRank, which the reports read too. Only table
 * rows marked UsingNewConfig count here. A purchase is reported first and then noted in the user's
 * record.
 */
#include "events/addfive/AddFiveGiftBagNewManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "shop/strategy/GiftOrderChooseManger.h"

namespace events {

using config::GameTable::AddFiveGiftBagTableAsset;
using player::User;

static const AddFiveGiftBagData* RowOf(int rank) {
  for (const AddFiveGiftBagData& row : AddFiveGiftBagTableAsset.Rows()) {
    if (row.UsingNewConfig && row.Rank == rank) return &row;
  }
  return nullptr;
}

AddFiveGiftBagNewManager::AddFiveGiftBagNewManager()
    : BaseTimeActivityManager({.ActivityID = 33, .ActivityName = "Add5MovesPack"}) {}

// A step above what was bought lately; else the step from which on the next one would be dearer than anything so far.
void AddFiveGiftBagNewManager::CheckAddFiveActivityRank() {
  User& user = User::Instance();
  if (user.AddFiveGiftBagRankLastChangeTime.Get().empty())
    user.AddFiveGiftBagRankLastChangeTime = user.AppTime.Get().ToString();
  int rank = shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::AddFiveMovesGift);
  // A value below 1 is no usable order, so the step is found from the highest price instead. With
  // steps at 2, 5 and 10 and a highest price of 7, step 2 passes (7 > 5), step 3 doesn't, and the
  // rank is 2.
  if (rank < 1) {
    rank = 1;
    const auto isPaid = [&](const AddFiveGiftBagData* next) {
      // A missing row ends the climb, and so does an equal price.
      return next && user.Purchase_Max_Price > shop::PriceSteps::PriceOf(next->ShopTableId);
    };
    while (rank < 3 && isPaid(RowOf(rank + 1))) ++rank;
  }
  while (rank > 1 && !RowOf(rank)) --rank;
  // A rank without a row has been walked down by now, at the lowest to 1. If 1 has no row either,
  // ShopId() returns 0.
  user.AddFiveActivityRank = rank;
}

int AddFiveGiftBagNewManager::ShopId() {
  CheckAddFiveActivityRank();
  const AddFiveGiftBagData* row = RowOf(User::Instance().AddFiveActivityRank);
  return row ? row->ShopTableId : 0;
}

static void Report(const char* event, const shop::StoreWaresInfo& ware) {
  const User& user = User::Instance();
  analytics::Report(event, {{"event_level", std::to_string(user.AddFiveActivityRank)},
                            {"add_moves_times", std::to_string(user.CurLevelGetExtraStepCount)},
                            {"Goods_Name", ware.Name},
                            {"goods_price", engine::Format("{}", ware.DollarPrice)}});
}

void AddFiveGiftBagNewManager::OnBought(const shop::Purchase& purchase) {
  User& user = User::Instance();
  Report("Add5Moves_Pack_Purchase_Success", *purchase.ware);
  user.AddFiveGiftBagRankLastChangeTime = user.AppTime.Get().ToString();
  user.AddFiveGiftBagSameRankShowTimes = 0;
  user.AddFiveGiftBagIsBuy = true;
}

void AddFiveGiftBagNewManager::OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom) {
  Report("Add5Moves_Pack_Click", ware);
}

}  // namespace events
