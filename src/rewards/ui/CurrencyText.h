#pragma once
// The label of a counter: how many coins or diamonds the player has. It climbs as they land.
//
//   "CurrencyText": { "Currency": "Coin" }
#include "engine/scene/Component.h"
#include "rewards/RewardData.h"

namespace rewards {

class CurrencyText : public engine::Component {
 public:
  ItemType Currency = ItemType::Coin;
  FIELDS(Currency)
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowStock();
  void ShowCount(int count);
};

}  // namespace rewards
