#pragma once
// Gifts that the player got outside of the game, from the phone's games service: they come as orders of the store
// that cost nothing. They wait there until the player is signed in with the account that they are for.
#include "config/Table.h"
#include "core/SingletonBase.h"
#include "shop/purchase/PhoneStore.h"

namespace shop {

struct PlayGamesRewardTableData {
  static constexpr char separator = '|';
  int ID = 0;
  std::string ProductId;
  int ProductType = 0;
  int RewardId = 0;  // a bundle of the RewardTable
  bool Enabled = false;
  FIELDS(ID, ProductId, ProductType, RewardId, Enabled)
  bool IsValidEnabledConfig() const;
};
using PlayGamesRewardTable = config::Table<PlayGamesRewardTableData>;

class PlayGamesRewardManager : public core::SingletonBase<PlayGamesRewardManager> {
 public:
  static const PlayGamesRewardTableData* FindConfig(const std::string& sku);  // null: it is sold in the game
  static bool HasEnabledProducts();
  static void AppendProductDefinitions(std::vector<ProductDefinition>& products);
  // True once the player has it, now or from before: the store may hear so.
  bool TryProcessPendingOrder(const std::string& sku, const std::string& order);
};

}  // namespace shop

namespace config::GameTable {
inline shop::PlayGamesRewardTable PlayGamesRewardTableAsset;
}
