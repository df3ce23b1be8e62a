#pragma once
// This install as the game server knows it. What it was at its first start stays.
//
//   DeviceUserInfo::Instance().init();                                   // once a run
//   GameServer::Ask(code, DeviceUserInfo::Instance().GetContent());
#include "engine/base/Json.h"
#include "storage/StorageModule.h"

namespace net {

struct DeviceUserInfo : storage::StorageModule<DeviceUserInfo> {
  static constexpr auto ModuleKey = "DeviceUserInfo";

  storage::StorageField<std::string> uid{this, "uid", 0};  // given by the game server
  storage::StorageField<int> app_id{this, "app_id", 0};
  storage::StorageField<std::string> device{this, "device", 0}, uuid{this, "uuid", 0};
  storage::StorageField<std::string> model{this, "model", 0};    // the brand
  storage::StorageField<std::string> source{this, "source", 0};  // whether a campaign brought the player
  storage::StorageField<std::string> os_v{this, "os_v", 0}, v{this, "v", 0}, region{this, "region", 0};
  storage::StorageField<bool> initData{this, "initData", 0};
  int64_t ts = 0;  // Unix time of this run's start

  void init();
  engine::Json GetContent(engine::Json content = {}) const;  // with these added
};

}  // namespace net
