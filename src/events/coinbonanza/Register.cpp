/*
 * Enters the ladder of coins into the program's lists: table, checks, windows, activity,
 * purchases, price steps and cloud record. Each registration hands over a function that fills one
 * list. They share no state; those that need the manager or the poster ask for its instance when
 * they are called.
 */
#include <algorithm>

#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/coinbonanza/CoinBonanzaWindows.h"
#include "net/cloud/CloudRecords.h"
#include "records/CoinBonanza.pb.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/WindowList.h"

namespace events {

using config::GameTable::CoinBonanzaTableAsset;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("CoinBonanzaTable", CoinBonanzaTableAsset);
});

// Its ware holds nothing: the ladder is all.
static std::vector<std::string> FindMistakes() {
  // Gathers the mistakes of all rows instead of stopping at the first; one row can add up to
  // three.
  std::vector<std::string> mistakes;
  for (const CoinBonanzaTableData& row : CoinBonanzaTableAsset.Rows()) {
    const std::string step = "price level " + std::to_string(row.PriceLevel) + ": ";
    const size_t rungs = row.CoinNums.size();
    const auto* ware = config::GameTable::ShopTableAsset.Lookup(row.ShopID);
    // Each rung needs one entry in each of these lists. A row without rungs gets the same message,
    // though its lists are equally long.
    if (rungs == 0 || rungs != row.LevelPassNums.size() || rungs != row.CoinIds.size())
      mistakes.push_back(step + "its lists differ in length");
    // Equal neighbours pass: 5, 5, 10 is in order, while 5, 10, 8 is a mistake.
    if (!std::ranges::is_sorted(row.LevelPassNums))
      mistakes.push_back(step + "a rung is below the one before");
    // A ShopID without a ware must be caught first, as ContentIndex is read through the pointer.
    if (!ware || ware->ContentIndex != 0)
      mistakes.push_back(step + "needs a ware of its own, without contents");
  }
  return mistakes;
}

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  // Both tables are named because the check looks up each ladder's ware in the shop's.
  checks.Add({"CoinBonanzaTable", "ShopTable"}, &FindMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlCoinBonanza>();
  windows.Add<UICtrlIconCoinBonanza>();
  windows.AddItem<UICoinBonanzaItem>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<CoinBonanzaActivityManager, UICtrlIconCoinBonanza>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::CoinBonanza, shop::OfferKind<CoinBonanzaActivityManager>());
});

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  // The ladders are fetched at each call, so the steps follow the group that the poster names by
  // then.
  steps.Add(shop::GiftType::CoinBonanzaGift, [] {
    return shop::PriceSteps::Of(Poster_CoinBonanza::Instance().Ladders(), &CoinBonanzaTableData::PriceLevel,
                                &CoinBonanzaTableData::ShopID);
  });
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using Game::Proto::ConfCoinBonanzaActivityData;
  using storage::CsDataPriority;
  // Fill is static and can be passed as it is; Take belongs to the one manager and needs the
  // lambda to reach it.
  records.Add<ConfCoinBonanzaActivityData>(
      {storage::UserDataType::coinbonanzaactivitydata, CsDataPriority::Third, CsDataPriority::Third, 3},
      &CoinBonanzaActivityManager::Fill,
      [](const ConfCoinBonanzaActivityData& record) { CoinBonanzaActivityManager::Instance().Take(record); });
});

}  // namespace events
