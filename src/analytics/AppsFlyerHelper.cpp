/*
 * Merges whatever the attribution service says into one JSON cache, then fills the public fields
 * from it again. A later message replaces only the keys it names, so the fields reflect everything
 * told so far.
 */
#include "analytics/AppsFlyerHelper.h"

#include "analytics/OutsideServices.h"
#include "core/time/DateTime.h"
#include "engine/base/Guard.h"

namespace analytics {

const std::string& AppsFlyerHelper::AppsFlyerId() {
  if (m_appsFlyerId.empty()) {
    engine::Guarded("the attribution id", [&] { m_appsFlyerId = Attribution::Current().Id(); });
  }
  return m_appsFlyerId;
}

std::string AppsFlyerHelper::Text(std::string_view key, std::string fallback) const {
  const engine::Json& value = m_cache[key];
  if (value.IsString()) return value.AsString();
  return value.IsNumber() || value.IsBool() ? value.Dump() : fallback;
}

void AppsFlyerHelper::UpdateCache(std::string_view data) {
  engine::Json told;
  if (!engine::Guarded("attribution data", [&] { told = engine::Json::Parse(data, "attribution"); })) return;
  if (!told.IsObject()) return;
  for (const auto& [key, value] : told.Members()) {
    // A null doesn't wipe out what an earlier message said.
    if (!value.IsNull()) m_cache.Set(key, value);
  }

  constexpr std::string_view kPattern = "yyyy-MM-dd HH:mm:ss.fff";
  const std::string installed = Text("install_time");
  core::DateTime time;
  // Written back and compared, so a date in another form or precision leaves InstallTimeInMs as it
  // was. A tick is 100 ns, so 10,000 make a millisecond.
  if (core::DateTime::TryParse(installed, time) && time.ToString(kPattern) == installed) {
    InstallTimeInMs = (time - core::DateTime::UnixEpoch()).ticks / 10'000;
  }
  Account = Text("network_account_id");
  Channel = Text("af_channel");
  Agency = Text("agency");
  AdSetId = Text("adset_id");
  MediaSource = Text("media_source", "organic");
  AdId = Text("af_ad_id");
  AdSet = Text("af_adset");
  // af_c_id serves when campaign_id is missing.
  CampaignId = Text("campaign_id", Text("af_c_id"));
  Campaign = Text("campaign");
  AfSiteId = Text("af_siteid");
}

}  // namespace analytics
