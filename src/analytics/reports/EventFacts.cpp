/*
 * Gathers the facts that go with a batch of reports into one JSON object. A constant table pairs
 * each name with a function that reads its value, mostly from the player, the platform or the
 * managers of other folders. Now walks this table in order, prefers a function that another folder
 * has handed in, and asks UserPrefs where there is none. Most values are read afresh at each call,
 * but what the hardware and graphics helpers get is asked once and kept while the game runs.
 * EventOf in EventUpload.cpp later copies the object for each report and writes the report's own
 * values over it.
 */
#include "analytics/reports/EventFacts.h"

#include "adverts/ADProxy.h"
#include "app/device/Platform.h"
#include "app/device/QualitySettingManager.h"
#include "areas/MiniBuildManager.h"
#include "config/posters/PosterBase.h"
#include "config/tables/LevelTables.h"
#include "core/time/TimeUtils.h"
#include "db/OldTexts.h"
#include "experiments/VxSDK.h"
#include "level/difficulty/DynamicUserCapabilityUserGroupData.h"
#include "level/difficulty/predictor/CogvaneData.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "rewards/lives/LifeManager.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "ui/core/GUIManager.h"

namespace analytics {

using app::DeviceFacts;
using app::GraphicsFacts;
using app::Platform;
using app::QualitySettingManager;
using engine::Json;
using player::User;
using player::UserPrefs;

namespace {

User& Player() { return User::Instance(); }

// Value points to a member of User that has a Get(). As the member is a template argument and not
// a capture, each use is a plain function, which is what EventFacts::Tell can hold.
template <auto Value>
Json Kept() {  // of the player
  return Json((Player().*Value).Get());
}
// Reads the field anew at each call, so a value that Platform learns late is in the next batch.
template <auto Fact>
Json OfPhone() {
  return Json(Platform::Instance().*Fact);
}
template <auto Fact>
Json OfGraphics() {
  // The static belongs to one instantiation: each Fact has a copy of its own, taken when that fact
  // is first asked. What changes on the phone later doesn't show until the next start.
  static const GraphicsFacts facts = app::Phone::Current().Graphics();
  return Json(facts.*Fact);
}
// Sends 1 or 0 instead of true or false. Fact must name a bool, as its JSON value is read back
// with AsBool.
template <auto Fact>
Json YesOrNo() {
  return Json(int(OfGraphics<Fact>().AsBool()));
}
const app::DeviceHardware& Hardware() {
  // Asked once. If the phone gives no answer then, the default values stand for the rest of the
  // run; it isn't asked again.
  static const app::DeviceHardware hardware =
      app::Phone::Current().Hardware().value_or(app::DeviceHardware());
  return hardware;
}

// Each bound is one more than the full gigabytes, so 2048 is still "2G" and 2049 is "3G"; 8192 is
// "8G" and 8193 is ">8G". The first bound above the value wins, so the pairs must stay in rising
// order. An amount of 0 comes out as "2G".
Json MemoryClass() {
  const int megabytes = Platform::Instance().DeviceRAM;
  for (const auto& [below, name] :
       {std::pair(2049, "2G"), {3073, "3G"}, {4097, "4G"}, {6145, "6G"}, {8193, "8G"}}) {
    if (megabytes < below) return name;
  }
  return ">8G";
}

Json QualityName() {
  constexpr const char* kNames[] = {"", "SuperLow", "Low", "Middle", "High"};
  // The level is used as an index: 0 gives an empty text, 1 "SuperLow", 4 "High". A level added to
  // the enum needs its name here at the same place, or the index runs past the array.
  return kNames[int(QualitySettingManager::Instance().QualityLevel)];
}

// Body in EventUpload.cpp also takes this value as the country of the whole batch, so the
// replacement for an empty one appears there too.
Json Country() {
  const std::string& country = Platform::Instance().CurrentCountry;
  return country.empty() ? "IV" : country;
}

// For facts that must not go out blank. The rows with nullptr read UserPrefs in the same way, but
// send an empty text as it is.
Json OrUnknown(std::string_view key) {
  std::string value = UserPrefs::GetString(key);
  return value.empty() ? "unknown" : value;
}

Json LivesLeft() {
  // EventOf compares this fact with the same constant: while it is UnlimitedLives, the lives noted
  // in a report don't replace it.
  return rewards::LifeManager::Instance().IsUnlimitLife() ? EventFacts::UnlimitedLives : Player().Lives.Get();
}

// These two hold a name's place until a registered function or the report itself gives the value.
// The place matters even while it is empty: EventOf drops a parameter whose name is already among
// the facts.
Json Text() { return ""; }
Json Zero() { return 0; }

// Without a function: kept by UserPrefs. Text and Zero: nobody knows it yet, or each report has its own.
struct Row {
  std::string_view name;
  // May be null; then the name is also the key in UserPrefs.
  EventFacts::Tell tell;
};

// Only names in this table are looked up among the registered functions, so one handed in under a
// name that isn't here is never called. The spelling must be the same in both places, and for a
// row with nullptr also in UserPrefs. Some rows, such as event_id, action and weekday, are written
// over by EventOf for each report.
constexpr Row kFacts[] = {
    {"event_id", &Text},
    {"action", &Text},
    {"app_info_version_name", &OfPhone<&DeviceFacts::VersionName>},
    {"app_info_version_code", &OfPhone<&DeviceFacts::VersionCode>},
    {"device_info_mobile_brand", &OfPhone<&DeviceFacts::DeviceBrand>},
    {"device_info_category", [] { return Json(Platform::Instance().TableDevice()); }},
    {"device_info_mobile_model", &OfPhone<&DeviceFacts::DeviceModel>},
    {"device_info_operating_system", &OfPhone<&DeviceFacts::OperatingSystem>},
    {"device_info_operating_system_version", &OfPhone<&DeviceFacts::DeviceOsVersion>},
    {"device_info_device_id", &Text},
    {"device_info_language", &OfPhone<&DeviceFacts::DeviceDefaultLanguage>},
    {"device_info_time_zone_offset_seconds", [] { return Json(core::TimeUtils::GetTimeZone()); }},
    {"device_info_ram", &OfPhone<&DeviceFacts::DeviceRAM>},
    {"device_info_ram_size", [] { return Json(Hardware().SystemMemorySize); }},
    {"device_info_total_ram", &MemoryClass},
    {"device_info_arch", &OfPhone<&DeviceFacts::CPUArchitecture>},
    {"device_info_gpu_ram", [] { return Json(Hardware().GraphicsMemorySize); }},
    {"device_info_gpu_name", [] { return Json(Hardware().GraphicsDeviceName); }},
    {"device_info_gpu_max_tex_num", &OfGraphics<&GraphicsFacts::MaxTextureSize>},
    {"device_info_gpu_multi_td", &YesOrNo<&GraphicsFacts::GraphicsMultiThreaded>},
    {"device_info_processor_cnt", &OfPhone<&DeviceFacts::CPUCores>},
    {"device_info_name", &OfGraphics<&GraphicsFacts::DeviceName>},
    {"device_info_screen_width", &OfPhone<&DeviceFacts::ScreenRealWidth>},
    {"device_info_screen_height", &OfPhone<&DeviceFacts::ScreenRealHeight>},
    {"device_info_freq", [] { return Json(std::max(Platform::Instance().CPUMaxFreqKHz, 0) / 1000); }},
    {"device_shader_level", &OfGraphics<&GraphicsFacts::GraphicsShaderLevel>},
    {"device_graphics_vendor_id", [] { return Json(Hardware().GraphicsDeviceVendorID); }},
    {"device_graphics_id", &OfGraphics<&GraphicsFacts::GraphicsDeviceID>},
    {"device_info_processor_type", &OfGraphics<&GraphicsFacts::ProcessorType>},
    {"astc_support", [] { return Json(int(Hardware().AstcSupports)); }},
    {"device_quality_level", &QualityName},
    {"device_is_emulator", &YesOrNo<&GraphicsFacts::IsEmulatorDevice>},
    {"device_refresh_rate", &OfGraphics<&GraphicsFacts::DeviceRefreshRate>},
    {"device_graphics_type", &OfPhone<&DeviceFacts::DeviceModel>},
    {"device_graphics_version", &OfGraphics<&GraphicsFacts::GraphicsDeviceVersion>},
    {"device_supports_compute_shaders", &YesOrNo<&GraphicsFacts::SupportsComputeShaders>},
    {"device_supports_instancing", &YesOrNo<&GraphicsFacts::SupportsInstancing>},
    {"device_supports_multisampled_textures", &OfGraphics<&GraphicsFacts::SupportsMultisampledTextures>},
    {"app_jv_max_ram", &OfPhone<&DeviceFacts::APPJavaMaxRAM>},
    {"app_user_first_touch_timestamp", [] { return Json(UserPrefs::Instance().UserFirstTouchTimeStamp()); }},
    {"app_info_first_launch_version_name",
     [] { return Json(UserPrefs::Instance().UserFirstLaunchVersionName(Platform::Instance().VersionName)); }},
    {"app_info_first_launch_version_code",
     [] { return Json(UserPrefs::Instance().UserFirstLaunchVersionCode(Platform::Instance().VersionCode)); }},
    {"user_pseudo_id", [] { return Json(Player().PseudoID()); }},
    {"user_adid", [] { return Json(Platform::Instance().ADID()); }},
    {"user_uuid", [] { return Json(Player().UserUUID()); }},
    {"user_cuid", &Kept<&User::CUID>},
    {"user_cuid_type",
     [] {
       // The type is kept as text and sent as a number; -1 goes out if ParseInto writes nothing.
       int type = -1;
       db::ParseInto(Player().CUIDType.Get(), type);
       return Json(type);
     }},
    {"user_idfa", &Text},
    {"vx_device_id",
     [] {
       const std::string id =
           experiments::VxSDK::Instance().DeviceId();  // the server may give it another one
       // While the SDK has no id, the one kept with the player is sent.
       return Json(id.empty() ? Player().VX_Device_ID.Get() : id);
     }},
    {"appsflyer_id", &Kept<&User::AppsflyerId>},
    {"app_instance_id", &Kept<&User::AppInstanceId>},
    {"facebook_app_uid", &Text},
    {"reinstall", &Kept<&User::Tag>},
    {"spend_likely", &Kept<&User::PredictSpendTag>},
    {"churn_likely", &Kept<&User::PredictChurnTag>},
    {"geo_country", &Country},
    {"user_id_segment_id", &Kept<&User::UserSegment>},
    {"segment_name", [] { return Json(Player().SegmentName); }},
    {"super_server_id", &Kept<&User::QNServer_UserID>},
    {"event_date", &Text},
    {"app_event_timestamp", &Text},
    {"app_event_previous_timestamp", &Text},
    {"achieve_level", &Kept<&User::MaxLevel>},
    {"separate_level", &Zero},
    {"user_property_af_media_source", [] { return OrUnknown("user_property_af_media_source"); }},
    {"user_property_af_campaign_id", nullptr},
    {"user_property_af_campaign", nullptr},
    {"user_property_af_site_id", nullptr},
    {"user_property_af_ad_id", nullptr},
    {"user_property_af_ad", nullptr},
    {"user_property_af_gaid", nullptr},
    {"user_property_af_adgroup_id", nullptr},
    {"af_deeplink_media_source", &Kept<&User::AfDeepLinkMediaSource>},
    {"af_deeplink_campaign", &Kept<&User::AfDeepLinkCampaign>},
    {"af_deeplink_campaign_id", &Kept<&User::AfDeepLinkCampaignId>},
    {"af_deeplink_value", &Kept<&User::AfDeepLinkValue>},
    {"user_property_af_channel", nullptr},
    {"user_property_af_status", [] { return OrUnknown("user_property_af_status"); }},
    {"user_property_af_agency", nullptr},
    {"user_type", [] { return Json(Player().GetCurrentUserTypeStr()); }},
    {"first_cpm", &Kept<&User::FirstCpm>},
    {"hold_coins", &Kept<&User::Gems>},
    {"current_currency", &Kept<&User::MiniBuildCurrencyCount>},
    {"purchase_day_n", &Kept<&User::User_Purchase_Day_N>},
    {"reinstall_dayn", &Kept<&User::ReinstallDayn>},
    {"twohundred_add5stepsshow_group", &Kept<&User::Add5StepsShowGroup200>},
    {"life_left", &LivesLeft},
    {"day_n", &Kept<&User::Day_n>},
    {"levelconfig", &Kept<&User::LevelConfigVersion>},
    {"predict_level_blank", &Kept<&User::PredictLevelBlank>},
    {"ad_sever_label", [] { return Json(int(adverts::ADProxy::Instance().CurrentUserRequestAdState)); }},
    {"daily_active_time", &Kept<&User::AverageDayActiveTime>},
    {"interval_active_days", &Kept<&User::IntervalActiveDaysRate>},
    {"current_area", [] { return Json(areas::MiniBuildManager::Instance().GetCurAreasNameForES()); }},
    {"user_server_state",
     [] {
       // The enum starts at -1, hence the + 1 below: -1 is "None", 0 "Normal", 2 "Inferior". A
       // value outside -1 to 2 would index past the names.
       constexpr const char* kNames[] = {"None", "Normal", "Malice", "Inferior"};
       return Json(kNames[int(Player().ServerUserRequestAdState.Get()) + 1]);
     }},
    {"ltv", [] { return Json(Player().CalculationCurProfit()); }},
    {"weekday", &Zero},
    {"app_time", &Text},
    {"spend_mode", &Kept<&User::PurchaseMode>},
    {"spend_prediction",
     [] { return Json(Player().IsPurchaseMode() ? 1 : level::CogvaneData::Instance().SpendPrediction()); }},
    {"user_campaign", &Kept<&User::UserCampaign>},
    {"ios_network_choice", &Kept<&User::CTCellularDataRestrictedState>},
    {"pve_event_order", &Text},
    {"pve_event_now", &Text},
    {"max_package_level", &Kept<&User::OpenMaxLevel>},
    {"max_package_real_level",
     [] { return Json(config::GameTable::LevelConfigTableAsset.Lookup().MaxDesignLevel); }},
    {"purchase_type", [] { return Json(Player().UserPurchaseType); }},
    {"sum_pay", [] { return Json(shop::GoodsPurchaseInfoManager::Instance().GetTotalConsumeMoney()); }},
    {"purchase_group_timed",
     [] { return Json(shop::GoodsPurchaseInfoManager::Instance().GetDynamicGroupTag()); }},
    {"teams_id", [] { return Json("0"); }},
    {"player_picture_id", &Kept<&User::UserHeadIconId>},
    {"player_frame_id", &Kept<&User::UserHeadFrameId>},
    {"max_price", &Kept<&User::Purchase_Max_Price>},
    {"device_info_notch_height", [] { return Json(ui::GUIManager::Instance().UITopSafeDistance()); }},
    {"game_center_id", &Kept<&User::GameCenterLoginState>},
    {"like_play", &Text},
    {"avg_daily_levels", &Text},
    {"avg_active_daily_levels", &Text},
    {"avg_times_use_last_50_levels", &Zero},
    {"costwill", &Text},
    {"dynamic_user_capability_stratification",
     [] { return Json(level::DynamicUserCapabilityUserGroupData::Instance().current_ability_group.Get()); }},
    {"left_icon_activities", &Text},
    {"right_icon_activities", &Text},
    {"propeller_gap_ratio", &Zero},
    {"tennis_gap_ratio", &Zero},
    {"acceleration_rate", &Kept<&User::GameTimeScaleLevel>},
};

}  // namespace

Json EventFacts::Now() {
  // The registrations are collected at the first call and then kept. One that is made later isn't
  // seen, but the collected functions themselves are called again each time.
  static const EventFacts others = [] {
    EventFacts made;
    core::Registration<EventFacts>::FillAll(made);
    return made;
  }();
  Json::Object facts;
  // Only saves the object from growing step by step; more than 64 additional entries would still
  // fit.
  facts.reserve(std::size(kFacts) + 64);
  for (const auto& [name, tell] : kFacts) {
    const auto other = others.m_told.find(name);
    // A registered function wins over the table's, also where the table has a real one and not
    // just Text or Zero.
    const EventFacts::Tell known = other != others.m_told.end() ? other->second : tell;
    // The entry is there with an empty text before its function is called. A function that throws
    // has assigned nothing, so the name stays in the object with that empty text. The reference is
    // used only until the next emplace_back, which might move the entries.
    Json& fact = facts.emplace_back(name, "").second;
    // Each fact is guarded on its own, under its name, and not the loop as a whole. The name comes
    // from a structured binding, so the lambda takes a copy of it as key.
    engine::Guarded(name, [&, key = name] { fact = known ? known() : Json(UserPrefs::GetString(key)); });
  }
  Json all(std::move(facts));
  // Comes last, when the table's facts are all in place: it gets the whole object by reference,
  // and what it changes there is part of the result.
  config::PosterBaseManager::Instance().GetPosterBlank(all);
  return all;
}

}  // namespace analytics
