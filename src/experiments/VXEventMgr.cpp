/*
 * Turns moments of the game and facts about the player into calls on VxSDK. An event goes through
 * AddEvent to the logger; a property goes through Set to a handle whose Apply saves it and asks
 * for a new config. Both do nothing while VxSDK hands out no part, so MistrelInitSuccess, called
 * after the start, tells the opening facts. Two flags in User record what has already got through.
 */
#include "experiments/VXEventMgr.h"

#include "app/AppStateManager.h"
#include "app/device/Platform.h"
#include "experiments/NewSdkInitializer.h"
#include "experiments/VxSDK.h"
#include "player/User.h"
#include "shop/wares/StoreWaresInfo.h"

namespace experiments {

using player::User;

void VXEventMgr::AddEvent(std::string_view eventName, std::optional<double> eventValue) {
  if (const auto logger = VxSDK::Instance().GetAppEventLogger()) logger->LogEvent(eventName, eventValue);
}

void VXEventMgr::Set(std::string_view propertyName, const std::string& value) {
  if (auto properties = VxSDK::Instance().GetCustomUserProperty())
    properties->Set(propertyName, value).Apply();
}
void VXEventMgr::Set(std::string_view propertyName, double value) {
  if (auto properties = VxSDK::Instance().GetCustomUserProperty())
    properties->Set(propertyName, value).Apply();
}

void VXEventMgr::Tell(std::string_view name, double value) {
  auto properties = VxSDK::Instance().GetCustomUserProperty();
  if (!properties) return;
  if (!properties->IsDeclared(name)) return AddEvent(name, value);
  // Offered both as a number and as a level, and the one that doesn't fit the declaration is
  // ignored; 3.7 would become level 3. A single Apply makes one request of the two.
  properties->Set(name, value).SetLevel(name, int(value)).Apply();  // whichever it is declared as
}

void VXEventMgr::MistrelInitSuccess() {
  const User& user = User::Instance();
  // Before he was let in, it wasn't known yet whether he has come further on another phone.
  if (app::AppStateManager::Instance().CurrentStateType() > app::ENState::enLogin)
    NewSdkInitializer::TellLevel();
  if (!user.ReportUserType) SetUserType();
  if (IsUpgrade) Set("pay_user", "paid");
  Set("device_info_ram", app::Platform::Instance().DeviceRAM);
  SetUserCampaign();
}

// Where experiments haven't started yet, they are told then.
void VXEventMgr::SetUserType() {
  User& user = User::Instance();
  // Remembers whether this call could get through. Before the start it stays false, which makes
  // MistrelInitSuccess call again.
  user.ReportUserType = VxSDK::Instance().IsInit();
  if (!user.ReportUserType) return;
  Set("user_type", user.GetCurrentUserTypeStr());
  if (user.IsPurchaseGood) Set("pay_user", "paid");
}

// What the game's server says of the campaign counts; the campaign itself is told once for each player.
void VXEventMgr::SetUserCampaign() {
  if (!VxSDK::Instance().IsInit()) return;
  User& user = User::Instance();
  // "IAP" counts wherever it stands, in capitals only: "US_IAP_1" gives "IAP", "US_1" gives "IAA".
  const auto setType = [this](const std::string& campaign) {
    Set("campaign_type", campaign.find("IAP") == std::string::npos ? "IAA" : "IAP");
  };
  const std::string ofServer = user.UserServerCampaign, own = user.UserCampaign;
  if (!ofServer.empty()) setType(ofServer);
  // With an empty campaign the flag stays unset, so one that becomes known later is still told.
  if (own.empty() || user.IsReportUserCampaign) return;
  Set("user_campaign", own);
  if (ofServer.empty()) setType(own);
  user.IsReportUserCampaign = true;
}

// One purchase may send several events, each with the full price: a treasure for 4.99 bought in
// the shop sends three. Adding up across event names would count the same money repeatedly.
void VXEventMgr::AddShopPurchaseSuccessEvent(const shop::StoreWaresInfo& ware, bool isOfShop) {
  using enum shop::EnStoreWaresType;
  AddEvent("purchase_success", ware.DollarPrice);
  if (isOfShop) AddEvent("purchase_shop_success", ware.DollarPrice);
  if (ware.Type == EverlastingTreasure) AddEvent("purchase_treasure_success", ware.DollarPrice);
  if (ware.Type == DoubleGiftBags) AddEvent("purchase_weekend_success", ware.DollarPrice);
}

}  // namespace experiments
