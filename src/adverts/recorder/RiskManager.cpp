/*
 * Keeps one risk level for the player, fed from two sides: the server's answer, asked for by Init,
 * and a count of quick clicks on adverts made here. Both go through Raise, so the level never
 * falls while the game runs. Reaching the click limit also reports the player to the server.
 */
#include "adverts/recorder/RiskManager.h"

#include "adverts/NetworkNames.h"
#include "adverts/recorder/DeviceUtils.h"
#include "adverts/recorder/EventFactory.h"
#include "analytics/reports/Outbox.h"
#include "app/device/Platform.h"
#include "config/GlobalConfig.h"
#include "core/http/HttpClient.h"
#include "db/OldTexts.h"
#include "engine/base/Json.h"

namespace adverts::recorder {

using config::GlobalConfig;

namespace {

std::string WithPlayer(const std::string& address) {
  const app::Platform& phone = app::Platform::Instance();
  const std::string id = DeviceUtils::GetGaid();
  return address + "bundle=" + core::UrlEncode(phone.PackageName()) +
         "&uuid=" + core::UrlEncode(id.empty() ? DeviceUtils::Instance().Cuid : id) +
         "&app_version=" + core::UrlEncode(phone.VersionName) + "&flag=1";
}

}  // namespace

void RiskManager::Init() {
  if (EventFactory::Config.IvtEnable) UpdateUserLevelFromServer().Start();
}

UserLevel RiskManager::GetUserLevel() const {
  // A number outside 1 to 3, such as 7 from the server, counts as normal here, while
  // GetUserLevelESValue still gives it unchanged.
  return m_userLevel >= 1 && m_userLevel <= 3 ? UserLevel(m_userLevel) : UserLevel::Normal_User;
}

void RiskManager::Raise(int level) {
  if (level <= m_userLevel) return;
  m_userLevel = level;
  // Goes through a copy, so that a listener may add or remove listeners while it is called.
  for (const auto& listener : std::vector(OnUserLevelChanged)) listener(GetUserLevel());
}

// Ten within five minutes.
void RiskManager::RecordClick(const MediationAdInfo& info, int64_t time) {
  constexpr size_t kClicks = 10;
  constexpr int64_t kWithin = 300'000;
  if (!EventFactory::Config.IvtEnable || GetUserLevel() == UserLevel::Black_User_By_Client) return;
  if (ConvertNetworkName(info.NetworkName) == "applovin") return;
  m_clicks.push_back(time);
  if (m_clicks.size() < kClicks) return;
  // With ten clicks the newest is compared with the earliest: 300,000 ms apart still counts, while
  // 300,001 drops the earliest and leaves nine, so the window slides on by one click.
  if (time - m_clicks.front() <= kWithin) {
    Raise(int(UserLevel::Black_User_By_Client));
    ReportBlackUser().Start();
  } else {
    m_clicks.erase(m_clicks.begin());
  }
}

engine::Task<> RiskManager::UpdateUserLevelFromServer() {
  const auto isReady = [] {
    return DeviceUtils::Instance().HasPreparedFields() && analytics::Outbox::MaySend();
  };
  co_await engine::Until(isReady);
  const std::string& address = GlobalConfig::Instance().IVT_QUERY_URL;
  if (address.empty()) co_return;
  core::HttpRequest request{.url = WithPlayer(address), .timeout = 30};
  const core::HttpResponse answer = co_await core::HttpClient::Send(std::move(request));
  if (answer.status != 200) co_return;
  m_serverUserLevelRes = engine::Json::Parse(answer.body, "user level")["status"].AsString();
  int level = 0;
  // Text that isn't a number is still kept for GetServerUserLevelRes but leaves the level alone.
  if (db::ParseInto(m_serverUserLevelRes, level)) Raise(level);
}

engine::Task<> RiskManager::ReportBlackUser() {
  const std::string& address = GlobalConfig::Instance().IVT_REPORT_URL;
  if (address.empty() || !analytics::Outbox::MaySend()) co_return;
  core::HttpRequest request{.url = WithPlayer(address), .timeout = 30};
  co_await core::HttpClient::Send(std::move(request));
}

}  // namespace adverts::recorder
