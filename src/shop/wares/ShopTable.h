#pragma once
// All that is sold for money, a row for each ware: the shop's coin packs and packs, and what offers and events
// sell. Each feature keeps its own in content/tables/ShopTable/<feature>.json.
#include <string>

#include "config/CodeNames.h"
#include "config/Table.h"

namespace shop {

// What becomes of a ware once it is paid: see purchase/PurchaseKinds.h.
NAMED_ENUM(EnStoreWaresType, int, None = -1, Limited = 1, Normal = 2, Coin = 3, Subscribe = 4,
           SeasonActivity = 5, BreakIceGiftBag = 6, SavingPotGiftBag = 7, ActivityGiftBag = 8, GiftBag = 9,
           FantasticPack = 10, SweetPack = 11, AddFiveActivity = 12, EverlastingTreasure = 13, DailyFree = 14,
           DoubleGiftBags = 15, FestivalPack = 17, RemoveADsPack = 18, TeamPacks = 19, CoinBonanza = 20,
           OnePlusN = 21, TurntableGift = 22, WeekPackage = 23, MergePass = 24,
           FogExplorationEnergyGiftbag = 26, HardLevelGift = 27, BubbleGift = 28, NewChainGift = 29,
           FourDayGift = 30, SeasonActivitySvip = 31, GemDashPack = 32)

// How its tile is laid out.
NAMED_ENUM(EnStoreWaresDisplayStyle, int, None = -1, enCoin = 1, enOldIceBreak_Discard = 2,
           enActivityGiftBagLevel0 = 3, enNormal_One = 4, enNormal_Two = 5, enNormal_Three = 6,
           enFantasticPack_Two = 7, enActivityGiftBagLevel1 = 9, enActivityGiftBagLevel2 = 10,
           enBreakIceTwo = 11, enDailyFree = 12, enDoubleGiftBags = 13, enSeason = 14,
           enDoubleGIftBags_2 = 15, enTeamPack = 16)

struct ShopTableData {
  int ID = 0;
  EnStoreWaresType Type = EnStoreWaresType::None;
  std::string Name;             // for reports
  int UINameTxtID = 0;          // texts; 0: none
  int UICornerTxtID = 0;        // "Popular", "Best value"
  int IconIndex = 0;            // of the IconTable
  int NotPurchasePriority = 0;  // its place for players who have never bought: the highest comes first
  int PurchasePriority = 0;     // and for those who have
  int ContentIndex = 0;         // what is in it: a bundle of the RewardTable
  float Discount = 0;           // percent off the price that it would have otherwise
  int CountOfBuy = 0;           // how often it can be bought
  int SKUIndex = 0;             // its product: a row of the SalesSKUTable; 0: none
  float DollarPrice = 0;        // for reports, and until the phone's store has told its own
  EnStoreWaresDisplayStyle DisplayStyle = EnStoreWaresDisplayStyle::None;
  std::string FreeGoodsRefreshTime;  // of a daily gift: hours, minutes, seconds; nobody reads it
  int GoodsRank = 0;                 // the price step, by which wares are recommended
  int CouponEnable = 0;              // 1: a coupon doubles what is in it
  static constexpr bool CountedLists = true;
  FIELDS(ID, Type, Name, UINameTxtID, UICornerTxtID, IconIndex, NotPurchasePriority, PurchasePriority,
         ContentIndex, Discount, CountOfBuy, SKUIndex, DollarPrice, DisplayStyle, FreeGoodsRefreshTime,
         GoodsRank, CouponEnable)
  static constexpr config::CodeNames Codes[] = {{"Type", EnumItems(EnStoreWaresType())},
                                                {"DisplayStyle", EnumItems(EnStoreWaresDisplayStyle())}};
};
using ShopTable = config::Table<ShopTableData>;

// The products of the phone's store, to which wares point.
struct SalesSKUTableData {
  int ID = 0;
  std::string SKU;  // the store's name for it; one without isn't offered there
  int Type = 0;     // ProductType
  FIELDS(ID, SKU, Type)
};
using SalesSKUTable = config::Table<SalesSKUTableData>;

}  // namespace shop

namespace config::GameTable {
inline shop::ShopTable ShopTableAsset;
inline shop::SalesSKUTable SalesSKUTableAsset;
}  // namespace config::GameTable
