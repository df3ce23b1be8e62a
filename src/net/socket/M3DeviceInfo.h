#pragma once
// Who the player is to the game server, which said so when they came.
#include "storage/StorageModule.h"

namespace net {

struct M3DeviceInfo : storage::StorageModule<M3DeviceInfo> {
  static constexpr auto ModuleKey = "M3DeviceInfo";

  storage::StorageField<std::string> uid{this, "uid", 1};
};

}  // namespace net
