#pragma once
// Where this install came from, as far as the attribution service has told: reports of adverts carry it.
// The phone's layer hands in what the service says, on the main thread.
#include <cstdint>
#include <string>
#include <string_view>

#include "core/SingletonBase.h"
#include "engine/base/Json.h"

namespace analytics {

class AppsFlyerHelper : public core::SingletonBase<AppsFlyerHelper> {
 public:
  const std::string& AppsFlyerId();  // asked for until there is one
  void onConversionDataSuccess(std::string_view data) { UpdateCache(data); }
  void onAppOpenAttribution(std::string_view data) { UpdateCache(data); }

  std::string Channel, MediaSource, Campaign, CampaignId, AdSet, AdSetId, Account, Agency, AfSiteId, AdId;
  int64_t InstallTimeInMs = 0;  // Unix time

 private:
  friend class core::SingletonBase<AppsFlyerHelper>;
  AppsFlyerHelper() = default;
  void UpdateCache(std::string_view data);
  std::string Text(std::string_view key, std::string fallback = {}) const;

  std::string m_appsFlyerId;
  engine::Json m_cache;  // all that was ever said; what comes later counts
};

}  // namespace analytics
