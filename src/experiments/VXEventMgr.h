#pragma once
// What the game tells its experiments: what the player did, and who he is. Nothing before they have started.
//
//   VXEventMgr::Instance().AddEvent("purchase_click", 4.99);
//   VXEventMgr::Instance().Set("purchase_group_timed", "high");    // declared in content/experiments.json
#include <optional>
#include <string>
#include <string_view>

#include "core/SingletonBase.h"

namespace shop {
struct StoreWaresInfo;
}

namespace experiments {

class VXEventMgr : public core::SingletonBase<VXEventMgr> {
 public:
  void MistrelInitSuccess();  // once experiments have started: what they must know from the beginning
  bool IsUpgrade = false;     // a player who pays has just got another version of the game

  void AddEvent(std::string_view eventName, std::optional<double> eventValue = {});
  void Set(std::string_view propertyName, const std::string& value);
  void Set(std::string_view propertyName, double value);
  void Tell(std::string_view name, double value);  // an event, or a property where one has this name

  void SetUserType();  // whether he has paid
  void SetUserCampaign();
  void AddShopPurchaseSuccessEvent(const shop::StoreWaresInfo& ware, bool isOfShop);

 private:
  friend class core::SingletonBase<VXEventMgr>;
  VXEventMgr() = default;
};

}  // namespace experiments
