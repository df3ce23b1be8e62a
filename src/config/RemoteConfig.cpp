/*
 * Keeps one decoded record of remote settings, read from its asset at first need and held until
 * Forget. OrNothing wraps Data for callers who can do with an empty record. Encode goes the other
 * way, from JSON to a serialized record.
 */
#include "config/RemoteConfig.h"

#include <google/protobuf/util/json_util.h>

#include "assets/AssetManager.h"
#include "core/ProtobufHelper.h"
#include "engine/base/Guard.h"
#include "engine/base/Json.h"
#include "records/RemoteConfig.pb.h"

namespace config {

using Game::Proto::ConfRemoteConfigData;

RemoteConfig::RemoteConfig() = default;
RemoteConfig::~RemoteConfig() = default;

RemoteConfig& RemoteConfig::Instance() {
  static RemoteConfig& instance = *new RemoteConfig;
  return instance;
}

const ConfRemoteConfigData& RemoteConfig::OrNothing() {
  const ConfRemoteConfigData* data = Data();
  return data ? *data : ConfRemoteConfigData::default_instance();
}

const ConfRemoteConfigData* RemoteConfig::Data() {
  if (m_confRemoteConfigData) return m_confRemoteConfigData.get();
  if (!assets::AssetManager::IsValidAsset("remoteconfig")) return nullptr;
  auto bytes = assets::AssetManager::LoadTable("remoteconfig");
  if (!bytes) return nullptr;
  // Parsed into a record of its own, so a failed read leaves the member null and the next call
  // tries again.
  auto data = std::make_unique<ConfRemoteConfigData>();
  if (engine::Guarded("remoteconfig", [&] { core::ProtobufHelper::ReadBytes(*data, *bytes); })) {
    m_confRemoteConfigData = std::move(data);
  }
  return m_confRemoteConfigData.get();
}

// Pointers and references got from Data before this dangle afterwards.
void RemoteConfig::Forget() { m_confRemoteConfigData.reset(); }

std::string RemoteConfig::Encode(const std::string& json) {
  ConfRemoteConfigData data;
  // With the parser's default options, a member that the record doesn't have is an error too.
  auto status = google::protobuf::util::JsonStringToMessage(json, &data);
  if (!status.ok()) throw engine::JsonError("", 0, std::string(status.message()));
  return data.SerializeAsString();
}

}  // namespace config
