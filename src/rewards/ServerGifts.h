#pragma once
// What a server gives once, a team mate's gift for example. There it counts as taken from then on, whichever phone the
// player goes on with. So each is listed here, and where one of his games gives way to another (net/cloud/OtherGame.h),
// what only that one had is given again.
//
//   ServerGifts::Instance().Keep({kWay, id, gift});   // in one go with giving it
#include "rewards/RewardData.h"
#include "storage/StorageModule.h"
#include "storage/StorageValue.h"

namespace rewards {

struct ServerGift {
  std::string way, id;  // what brings it, and which one it is to the server
  RewardList rewards;
  int64_t time = 0;  // seconds since 1970
  FIELDS(way, id, rewards, time)
};

struct ServerGifts : storage::StorageModule<ServerGifts> {
  static constexpr auto ModuleKey = "ServerGifts";
  static constexpr auto Cloud = storage::UserDataType::compensation;
  // The last ones of each way. An earlier version of the game kept their names alone, as 1.
  storage::StorageValue<std::vector<ServerGift>> gifts{this, "gifts", 2};

  void Keep(ServerGift gift);
  bool Has(const std::string& way, const std::string& id) const;
  bool HasAny(const std::string& way) const;
  void GiveWhatIsOnlyIn(const std::string& record);  // another game's, as the cloud has it

 private:
  bool IsForgotten(const ServerGift& gift) const;
};

}  // namespace rewards
