#pragma once
// Addresses and identifiers of the services the game talks to. They come with the content; a missing one is
// empty.
//
//   std::string page = GlobalConfig::Instance().PRIVACY_URL;
#include <string>
#include <string_view>
#include <unordered_map>

namespace config {

class GlobalConfig {
 public:
  // One constant, read like a text. Those of our own servers come in two variants, one of which is in force.
  class Value {
   public:
    Value(const GlobalConfig& owner, std::string_view key, bool hasVariants = false)
        : m_owner(owner), m_key(key), m_hasVariants(hasVariants) {}
    const std::string& Get() const { return m_owner.Find(m_key, m_hasVariants); }
    operator const std::string&() const { return Get(); }

   private:
    const GlobalConfig& m_owner;
    std::string_view m_key;
    bool m_hasVariants;
  };

  static GlobalConfig& Instance();
  void Init();  // throws DataError; without the table nothing changes
  // All services are at this address (./serve), http://127.0.0.1:7070 for example, until it is empty.
  void UseServer(const std::string& address);

  bool IsDebugServer = false;
  int GAME_SERVER_APP_ID() const;  // 1 when there is none
  // What the phone's games service calls an achievement, "coin_collect_1" for example.
  const std::string& GamesServiceId(const std::string& achievement) const;

  const Value IVT_QUERY_URL{*this, "IVT_QUERY_URL"}, IVT_REPORT_URL{*this, "IVT_REPORT_URL"};
  const Value SERVICE_URL{*this, "SERVICE_URL"}, PRIVACY_URL{*this, "PRIVACY_URL"};
  const Value SURVEY_URL{*this, "SURVEY_URL"}, ZENDESK_URL{*this, "ZENDESK_URL"};
  const Value AppStoreURL{*this, "APPSTORE_URL"};
  const Value BUNDLE_NAME{*this, "BUNDLE_NAME"};
  // Where the social sign-in service has somebody's picture, of any size: "https://.../{0}?width={1}&height={2}".
  const Value HEAD_PICTURE_URL{*this, "HEAD_PICTURE_URL"};
  const Value SENTRY_DSN{*this, "SENTRY_DSN"};
  const Value APPSFLYER_ID{*this, "APPSFLYER_ID"}, APPSFLYER_APP_ID{*this, "APPSFLYER_APP_ID"};
  const Value FLURRY_API_KEY{*this, "FLURRY_API_KEY"}, MAX_SDK_KEY{*this, "MAX_SDK_KEY"};
  const Value Amazon_ID{*this, "Amazon_ID"}, AMAZONBANNER_SLOT_ID{*this, "AMAZONBANNER_SLOT_ID"};

  // The account back end, and the one of the other mobile platform.
  const Value QN_APP_ID{*this, "QN_APP_ID", true}, QN_KEY_ID{*this, "QN_KEY_ID", true};
  const Value QN_KEY_SECRET{*this, "QN_KEY_SECRET", true}, QN_DOMAIN{*this, "QN_DOMAIN", true};
  const Value QN_APP_ID_Other_Platform{*this, "QN_APP_ID_Other_Platform", true};
  const Value QN_KEY_ID_Other_Platform{*this, "QN_KEY_ID_Other_Platform", true};
  const Value QN_KEY_SECRET_Other_Platform{*this, "QN_KEY_SECRET_Other_Platform", true};
  const Value QN_DOMAIN_Other_Platform{*this, "QN_DOMAIN_Other_Platform", true};

  const Value WS_SERVER_URL{*this, "WS_SERVER_URL", true}, GAME_SERVER_URL{*this, "GAME_SERVER_URL", true};
  const Value REMOTECONFIG_URL{*this, "REMOTECONFIG_URL", true};
  const Value ES_COLLECTOR_URL{*this, "ES_COLLECTOR_URL", true};
  const Value WZ_APP_ID{*this, "WZ_APP_ID", true}, WZ_KEY_ID{*this, "WZ_KEY_ID", true};
  const Value WZ_KEY_SECRET{*this, "WZ_KEY_SECRET", true}, WZ_DOMAIN{*this, "WZ_DOMAIN", true};
  const Value WZ_DATALOG{*this, "WZ_DATALOG", true}, WZ_AES_KEY{*this, "WZ_AES_KEY", true};
  // Where events of experiments go; empty: VX_UploadEventUrl.
  const Value WZ_KAFKA_MSGS{*this, "WZ_KAFKA_MSGS", true};
  const Value VX_RemoteConfigUrl{*this, "VX_RemoteConfigUrl", true};
  const Value VX_UploadEventUrl{*this, "VX_UploadEventUrl", true}, VX_SIGN_KEY{*this, "VX_SIGN_KEY", true};
  const Value GOOGLE_SIGNIN_CLIENT_ID{*this, "GOOGLE_SIGNIN_CLIENT_ID", true};

 private:
  GlobalConfig() = default;
  GlobalConfig(const GlobalConfig&) = delete;
  const std::string& Find(std::string_view key, bool hasVariants) const;
  std::string AddressOf(std::string value) const;

  std::string m_server;
  std::unordered_map<std::string, std::string> m_dataMap;
};

}  // namespace config
