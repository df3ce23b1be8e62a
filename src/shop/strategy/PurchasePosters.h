#pragma once
// What a server may change about prices and offers. Most of these experiments are over: their defaults hold.
#include "config/posters/PosterBase.h"
#include "core/names/CommonSourceAlias.h"

namespace shop {

// Other prices for a group of players: see PurchasePriceTestManager.h.
class Poster_PurchasePriceTest
    : public config::PosterOf<Poster_PurchasePriceTest, config::PosterBaseForRemoteListener> {
 public:
  Poster_PurchasePriceTest() : PosterOf("poster-8kah2thpr", "", true) {}
  int GetPurchaseGroup() const { return IsTopicArchived ? 0 : GetIntValue("shoptable_id", 0); }
  void RemoteValueGet() override;
};

// By which purchases of the player the price of an offer goes.
class Poster_PurchaseUpgradeStrategy : public config::PosterOf<Poster_PurchaseUpgradeStrategy> {
 public:
  Poster_PurchaseUpgradeStrategy() : PosterOf("poster-8u6fy7yc9", "", true) {}

  // --- the game doesn't call these yet ---
  bool FantasticPackStill() const { return false; }  // the pack for who never bought stays when somebody has
  const char* ShopFoldShow() const { return core::CommonSourceAlias::PurchaseUpgradeStrategy_Max_5_Price; }
  const char* WeekendPackShow() const { return core::CommonSourceAlias::PurchaseUpgradeStrategy_Max_5_Price; }
};

// Offers of their own for players who spend little.
class Poster_PurchaseGroupStrategy : public config::PosterOf<Poster_PurchaseGroupStrategy> {
 public:
  Poster_PurchaseGroupStrategy() : PosterOf("poster-8ni8ss713", "", true) {}
  bool IsOpen() const { return !IsTopicArchived && Switch(false); }
};

// Which offers follow what the player spends.
struct PurchaseSlientSwitchConfig {
  int piggybank = 1;  // of BreakIceGift, not of the piggy bank
  int add_5moves = 1, coinbonanza = 1, weeklypack = 1;
  FIELDS(piggybank, add_5moves, coinbonanza, weeklypack)
};
class Poster_PurchaseSlient : public config::PosterOf<Poster_PurchaseSlient> {
 public:
  Poster_PurchaseSlient() : PosterOf("poster-9p7kxfeac") {}
  int GetPurchaseSlientDays() const { return GetIntValue("purchase_slient_days", 3); }
  double GetPurchaseSlientMinPrice() const { return GetFloatValue("pruchase_slient_min_price", 1.99); }
  PurchaseSlientSwitchConfig GetPurchaseSlientSwitch() const {
    return GetJsonValue("static_switch", PurchaseSlientSwitchConfig());
  }
};

// Offers for players who begin.
class Poster_BeginnerPackSystem : public config::PosterOf<Poster_BeginnerPackSystem> {
 public:
  Poster_BeginnerPackSystem() : PosterOf("poster-8qyejvhqo", "", true) {}

  // --- the game doesn't call these yet ---
  bool FantasticPackExtraSwitch() const { return true; }
  bool NewFriendBenefitsExtraSwitch() const { return true; }
  bool StarterBargainExtraSwitch() const { return true; }
  bool Add5BeginnerExtraSwitch() const { return true; }
};

}  // namespace shop
