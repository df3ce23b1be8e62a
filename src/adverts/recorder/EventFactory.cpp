/*
 * Builds the records that AdHelper sends. Each starts in Build, which sets the name, the type and
 * the facts about phone, player and campaign; the other methods then fill the meta part with what
 * belongs to their event. Two things outlive a record and are kept in memory for later ones: the
 * last chance told for a placement, which BuildAdChance leaves for BuildAdEvent, and the host's
 * game id.
 */
#include "adverts/recorder/EventFactory.h"

#include <cmath>

#include "adverts/NetworkNames.h"
#include "adverts/recorder/DeviceUtils.h"
#include "adverts/recorder/RiskManager.h"
#include "analytics/AppsFlyerHelper.h"
#include "app/device/Platform.h"
#include "config/RemoteConfig.h"
#include "core/time/TimeUtils.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"

namespace adverts::recorder {

using app::Platform;
using EventV1::GEventMeta;
using EventV1::GVendor;

namespace {

std::map<std::string, Chance>& Chances() {
  static std::map<std::string, Chance> chances;  // by placement, as they were told last
  return chances;
}
// AddWaterfall finds it in the credentials; BuildAdEvent doesn't look at those and relies on what
// was left here, which is empty until one was seen.
std::string s_hostGameId;  // of that network, as it was seen last

std::string AmazonSlot(const std::string& unit) {
  const auto slot = EventFactory::Config.AmazonSlotIds.find(unit);
  return slot == EventFactory::Config.AmazonSlotIds.end() ? "" : slot->second;
}

// Fills the extras of a vendor as well as those of the meta part. The name must have been through
// ConvertNetworkName. Without a remote configuration the ids taken from it are empty, and a
// network not listed adds nothing.
template <class Extras>
void AddOfNetwork(Extras& extras, const std::string& network, const std::string& unit) {
  const auto* remote = config::RemoteConfig::Instance().Data();
  if (network == "mintegral") extras["mintegral_app_id"] = remote ? remote->admintegralappid() : "";
  if (network == "pubnative") extras["verve_app_name"] = remote ? remote->adpubnativeappname() : "";
  if (network == "host") extras["host_game_id"] = s_hostGameId;
  if (network == "amazon") extras["amazon_slot_uuid"] = AmazonSlot(unit);
}

void AddOfPlayer(GEventMeta& meta) {
  auto& extras = *meta.mutable_extra();
  extras["IsManualMode"] = EventFactory::Config.IsManualMode ? "True" : "False";
  extras["UserLevel"] = std::to_string(RiskManager::Instance().GetUserLevelESValue());
  extras["ServerUserLevel"] = RiskManager::Instance().GetServerUserLevelRes();
}

// ParseMaxCallBackId may be unset; then, or when it finds nothing, the key is left out rather than
// sent empty.
void AddCallBackId(GEventMeta& meta, const MediationAdInfo& info) {
  const auto& parse = EventFactory::Config.ParseMaxCallBackId;
  const std::string id = parse ? parse(info) : "";
  if (!id.empty()) (*meta.mutable_extra())["MaxCallBackId"] = id;
}

std::string Find(const std::map<std::string, std::string>& all, const char* key) {
  const auto found = all.find(key);
  return found == all.end() ? "" : found->second;
}

// The networks in the order in which they were asked. Of an advert that came, the one who had it says its price.
void AddWaterfall(GEventMeta& meta, const std::vector<MediationNetworkResponse>& waterfall, AdFormat format,
                  const std::string& unit, const MediationAdInfo* loaded) {
  for (const MediationNetworkResponse& response : waterfall) {
    GVendor& vendor = *meta.add_request_list();
    const std::string network = ConvertNetworkName(response.Name);
    vendor.set_vendor(network);
    vendor.set_ad_format(core::NameOf(format));
    // For applovin the unit itself is the id. Amazon's slot comes from the configuration, but only
    // when an advert was loaded; after a failed request it is looked up in the credentials, as for
    // other networks.
    if (network == "applovin") {
      vendor.set_id(unit);
    } else {
      vendor.set_id(network == "amazon" && loaded ? AmazonSlot(unit)
                                                  : Find(response.Credentials, "placement_id"));
    }
    if (response.LoadState == 0) {
      vendor.set_load_result("unload");
    } else if (response.LoadState == 1) {
      vendor.set_load_result("match");
      // Revenue is for one showing and ecpm for a thousand: 0.004 becomes 4.
      if (loaded) vendor.set_ecpm(loaded->Revenue * 1000);
    } else {
      // Any state but 0 and 1 ends here; code 204 with the message "No fill" gives "204#No fill".
      vendor.set_load_result(response.ErrorCode + "#" + response.ErrorMessage);
      vendor.set_vendor_result_code(response.ErrorCode);
      vendor.set_vendor_result_msg(response.ErrorMessage);
    }
    vendor.set_adapter_version(response.AdapterVersion);
    vendor.set_duration(response.LatencyMillis);
    // Kept before AddOfNetwork reads it, so that this vendor gets its own id.
    if (network == "host" && response.Credentials.count("game_id"))
      s_hostGameId = response.Credentials.at("game_id");
    AddOfNetwork(*vendor.mutable_extra(), network, unit);
  }
}

// The times must be set in the advert beforehand: shown at 5,000 and clicked at 12,000
// milliseconds gives 7,000 for a click.
int64_t DurationOf(EventName name, const WrapAd& ad) {
  switch (name) {
    case EventName::ad_impression:
      return ad.clickedTime != 0 ? -1 : 0;
    case EventName::ad_click:
      return ad.clickedTime - ad.displayedTime;
    case EventName::ad_return:
      return ad.AdReturnDuration;
    case EventName::ad_reward:
      return ad.rewardedTime - ad.displayedTime;
    default:
      return 0;
  }
}

// A screen of seven inches, from corner to corner.
bool IsPad() {
  // Pixels over density times 160 are inches: 1200 by 1920 at density 1.5 has a diagonal of about
  // 2264 pixels, which over 240 is 9.4, a pad. 1080 by 2400 at 2.75 gives about 6, a phone.
  const Platform& phone = Platform::Instance();
  constexpr double kUsual = 160;  // pixels to the inch, at density 1
  return std::hypot(phone.ScreenRealWidth, phone.ScreenRealHeight) / (kUsual * phone.ScreenDensity) >= 7;
}

// Seconds east of UTC without summer time, so the value doesn't change with the season. Berlin has
// none in January and gives 3600; Sydney has, so July is taken instead and gives 36000.
int WinterOffset() {
  const std::time_t january = 1'767'225'600;  // of 2026; south of the equator July is in winter
  std::tm a{}, b{};
  const std::time_t july = january + 181 * core::TimeUtils::Day2Second;
  localtime_r(&january, &a), localtime_r(&july, &b);
  return int(a.tm_isdst > 0 ? b.tm_gmtoff : a.tm_gmtoff);
}

}  // namespace

// Runs again from UploadEvent when a record had no id, so it only sets fields: anything added to a
// list would be there twice. Ids not yet known are written empty, which is what
// CheckGEventHasValidUserId looks for.
void EventFactory::FillGEventCommonInfo(GEvent& event, int64_t time) {
  const Platform& phone = Platform::Instance();
  const DeviceUtils& ids = DeviceUtils::Instance();
  const auto& campaign = analytics::AppsFlyerHelper::Instance();
  event.set_event_time(uint64_t(time));
  event.set_sdk_version("1.5.0");
  event.set_gdpr_status("0");
  event.set_time_zone(WinterOffset());
  event.set_customer_user_id(ids.Cuid);
  event.set_customer_user_id_type(ids.CuidType);
  event.set_uuid(ids.Cuid);
  event.set_gaid(ids.GetGaid());
  event.set_appsflyer_id(analytics::AppsFlyerHelper::Instance().AppsFlyerId());
  event.set_app_instance_id(player::User::Instance().AppInstanceId);
  event.set_app_bundle(phone.PackageName());
  event.set_app_version_name(phone.VersionName);
  event.set_app_version_code(std::atoi(phone.VersionCode.c_str()));
  event.set_device_type(IsPad() ? "Pad" : "Phone");
  event.set_device_brand(phone.DeviceBrand);
  event.set_device_model(phone.DeviceModel);
  event.set_language(phone.DeviceDefaultLanguage.substr(0, 2));
  event.set_os_version(phone.DeviceOsVersion);
  // Only a code of two characters is taken from the SIM; otherwise the phone's current country is
  // used, and country_source says which.
  const bool hasSim = phone.SimCountryCode.size() == 2;
  event.set_country(hasSim ? phone.SimCountryCode : phone.CurrentCountry);
  event.set_country_source(hasSim ? "sim" : "setting");
  event.set_platform("Android");
  event.set_apiv(3);
  event.set_channel(campaign.Channel);
  event.set_media(campaign.MediaSource);
  event.set_campaign(campaign.CampaignId);
  event.set_adset(campaign.AdSet);
  event.set_creative(campaign.AdId);
  event.set_activating_time(campaign.InstallTimeInMs);
  event.set_account(campaign.Account);
  event.set_ad_sdk("MAX");
  event.set_app_install_id(ids.AppInstallId);
  event.set_device_install_id(ids.DeviceInstallId);
}

GEvent EventFactory::Build(EventName name, int64_t time) {
  GEvent event;
  event.set_event_name(core::NameOf(name));
  // The enum's number goes out, so changing it in EventName changes what the server gets.
  event.set_event_type(uint32_t(name));
  FillGEventCommonInfo(event, time);
  // Creates the part even when nothing is put in, so that device_event has one too.
  event.mutable_event_meta();
  return event;
}

GEvent EventFactory::BuildRequestEvent(const WrapAd& ad, int64_t time) {
  GEvent event = Build(EventName::request_summary, time);
  event.set_request_id(ad.requestId);
  GEventMeta& meta = *event.mutable_event_meta();
  meta.set_placement_name(ad.adInfo.Placement);
  meta.set_placement_tagid(ad.adInfo.AdUnitIdentifier);
  meta.set_ad_format(core::NameOf(ad.adFormat));
  meta.set_ecpm(ad.adInfo.Revenue * 1000);
  AddWaterfall(meta, ad.adInfo.Waterfall, ad.adFormat, ad.adInfo.AdUnitIdentifier, &ad.adInfo);
  AddOfPlayer(meta);
  AddCallBackId(meta, ad.adInfo);
  (*meta.mutable_extra())["buildFrom"] = ad.buildFrom;
  return event;
}

// No advert came, so there is no tracked one to take an id from and a new one is made. The event's
// name is the same as for success; an ecpm of -1 sets it apart, and the null pointer keeps prices
// out of the waterfall.
GEvent EventFactory::BuildRequestFailedEvent(const std::string& unit, AdFormat format,
                                             const MediationErrorInfo& error, int64_t time) {
  GEvent event = Build(EventName::request_summary, time);
  event.set_request_id(NewRequestId());
  GEventMeta& meta = *event.mutable_event_meta();
  meta.set_placement_tagid(unit);
  meta.set_ad_format(core::NameOf(format));
  meta.set_ecpm(-1);
  AddWaterfall(meta, error.Waterfall, format, unit, nullptr);
  AddOfPlayer(meta);
  return event;
}

GEvent EventFactory::BuildAdEvent(EventName name, const WrapAd& ad, int64_t time) {
  const MediationAdInfo& info = ad.adInfo;
  const std::string network = ConvertNetworkName(info.NetworkName);
  // For a placement without a chance this enters a default one, so no check is needed.
  const Chance& chance = Chances()[info.Placement];
  GEvent event = Build(name, time);
  // The id that the advert's request_summary carried, which ties its records together.
  event.set_request_id(ad.requestId);
  GEventMeta& meta = *event.mutable_event_meta();
  meta.set_placement_name(info.Placement);
  meta.set_placement_tagid(info.AdUnitIdentifier);
  meta.set_ad_chance_name(chance.name);
  meta.set_ad_format(core::NameOf(ad.adFormat));
  meta.set_ecpm(info.Revenue * 1000);
  meta.set_vendor(network);
  meta.set_id(network == "applovin" ? info.AdUnitIdentifier
              : network == "amazon" ? AmazonSlot(info.AdUnitIdentifier)
                                    : info.NetworkPlacement);
  meta.set_start_time(ad.loadedTime);
  meta.set_end_time(time);
  // Only a film can count as finished, and only once its reward was recorded.
  meta.set_ad_finish(ad.adFormat == AdFormat::rewardedvideo && ad.rewardedTime > 0);
  meta.set_duration(DurationOf(name, ad));
  auto& extras = *meta.mutable_extra();
  extras["customChanceName"] = chance.customName;
  extras["buildFrom"] = ad.buildFrom;
  AddOfNetwork(extras, network, info.AdUnitIdentifier);
  AddOfPlayer(meta);
  AddCallBackId(meta, info);
  return event;
}

GEvent EventFactory::BuildAdChance(const Chance& chance, const std::string& placement,
                                   const std::string& unit, AdFormat format, int64_t time) {
  // A later chance for the same placement replaces this one.
  Chances()[placement] = chance;
  GEvent event = Build(EventName::ad_chance, time);
  GEventMeta& meta = *event.mutable_event_meta();
  meta.set_ad_chance_name(chance.name);
  meta.set_placement_name(placement);
  meta.set_placement_tagid(unit);
  meta.set_ad_format(core::NameOf(format));
  (*meta.mutable_extra())["customChanceName"] = chance.customName;
  return event;
}

GEvent EventFactory::BuildSlotEvent(int slotId, float value, int64_t time) {
  GEvent event = Build(EventName::slot_event, time);
  event.mutable_event_meta()->set_slot_id(slotId);
  event.mutable_event_meta()->set_value(value);
  return event;
}

GEvent EventFactory::BuildSessionDurationEvent(double seconds, int64_t time) {
  // Seconds with their fraction, as OnSessionEnd has worked them out.
  GEvent event = Build(EventName::session_duration_event, time);
  event.mutable_event_meta()->set_value(seconds);
  return event;
}

}  // namespace adverts::recorder
