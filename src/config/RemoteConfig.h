#pragma once
// The settings that the server may change, as the content brings them.
#include <memory>
#include <string>

namespace Game::Proto {
class ConfRemoteConfigData;
}

namespace config {

class RemoteConfig {
 public:
  static RemoteConfig& Instance();
  const Game::Proto::ConfRemoteConfigData* Data();       // null until the content has them
  const Game::Proto::ConfRemoteConfigData& OrNothing();  // empty until then

  void Forget();  // it is read anew: from other content

  static std::string Encode(const std::string& json);  // for the content: the record's members, as JSON

 private:
  RemoteConfig();
  ~RemoteConfig();
  std::unique_ptr<Game::Proto::ConfRemoteConfigData> m_confRemoteConfigData;
};

}  // namespace config
