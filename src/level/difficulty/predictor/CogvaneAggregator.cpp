/*
 * Decides at certain levels whether the player is likely to pay, and turns on the predicted ads
 * strategy for those who are not. Init has the worker check that the stored events are whole, and
 * only then enables forecasts. When a node level is passed, the model is loaded, the worker
 * computes a rate from the stored features, and the result returns to the main thread to be
 * reported and acted on. A fault on the way marks the player abnormal, and its reason is reported
 * at the next node level passed.
 */
#include "level/difficulty/predictor/CogvaneAggregator.h"

#include <algorithm>
#include <chrono>

#include "adverts/AdPosters.h"
#include "analytics/Report.h"
#include "app/device/Platform.h"
#include "app/device/QualitySettingManager.h"
#include "assets/AssetManager.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Task.h"
#include "level/difficulty/predictor/CogvaneData.h"
#include "level/difficulty/predictor/Poster_PurchasePrediction.h"
#include "player/User.h"

namespace level {
namespace {

using engine::Format;
using player::User;

// Changing it makes FindFault reject events stored under the former version.
constexpr const char* kAggregationVersion = "v1";  // how events become features
constexpr float kUsualThreshold = 0.5f;

CV_EventCollector& Collector() { return CV_EventCollector::Instance(); }

// The weakest phones are spared.
bool IsCollectionAllowedForDevice() {
  return app::QualitySettingManager::Instance().QualityLevel > app::EQualityLevel::SuperLow;
}

UserProfileRow BuildProfile() {
  const app::Platform& platform = app::Platform::Instance();
  const auto hardware = app::Phone::Current().Hardware();
  // The id keeps its default of 1, so a later profile replaces this one instead of joining it.
  return {.first_touch_time = core::TimeUtils::GetTotalSecondsSince1970UTC(),
          .campaign = engine::Preferences::GetString("user_property_af_campaign"),
          .media_source = engine::Preferences::GetString("user_property_af_media_source"),
          .af_ad = engine::Preferences::GetString("user_property_af_ad"),
          .os_version = platform.OperatingSystem,
          .language = platform.DeviceDefaultLanguage,
          .gpu_ram = hardware ? hardware->GraphicsMemorySize : 0,
          .screen_height = platform.ScreenRealHeight,
          .screen_width = platform.ScreenRealWidth,
          .device_category = platform.TableDevice(),
          .device_quality_level = int(app::QualitySettingManager::Instance().QualityLevel),
          .country = platform.CurrentCountry};
}

// Empty when the events are whole, from the first level to the newest.
std::string FindFault(CV_DatabaseService& database, int maxLevel) {
  const std::string version = database.GetAggregationVersion();
  // An empty version is no fault: none has been set since the profile was written, as writing it
  // forgets the version.
  if (!version.empty() && version != kAggregationVersion) return "version_mismatch";
  const int last = database.GetLastEventLevel();
  if (last == 0) return {};
  // The newest event may be one level behind. With maxLevel 20, a last level of 20 or 19 passes,
  // while 18 means that events are lacking in between.
  if (last != maxLevel && last != maxLevel - 1) return "level_not_continuous";
  return database.GetFirstEventLevel() > 1 ? "not_start_from_level1" : "";
}

std::string TextOf(const Feature& feature) {
  // Six significant digits at most, so 1234567 becomes 1.23457e+06. That is for the report only;
  // the model gets the features themselves.
  const double* number = std::get_if<double>(&feature.value);
  return number ? Format("{}={:g}", feature.name, *number)
                : Format("{}={}", feature.name,
                         std::get<std::optional<std::string>>(feature.value).value_or(std::string()));
}

void ReportResult(const char* result, int level, float rate, float seconds, const std::string& errorReason,
                  std::string rawData) {
  analytics::Parameters parameters = {{"result", result},
                                      {"spend_prediction_level", std::to_string(level)},
                                      {"spend_prediction_rate", Format("{:.4f}", rate)},
                                      {"standing_time", Format("{:.3f}", seconds)}};
  if (!errorReason.empty()) parameters.emplace_back("error_reason", errorReason);
  // Commas, both between features and inside their texts, become spaces: a=1,b=x is sent as "a=1
  // b=x", with the quotes.
  std::ranges::replace(rawData, ',', ' ');
  if (!rawData.empty()) parameters.emplace_back("raw_data", '"' + rawData + '"');
  analytics::Report("AdPrediction_Result", parameters);
}

}  // namespace

void CogvaneAggregator::InitCollector() {
  const int level = User::Instance().MaxLevel;
  if (!IsCollectionAllowedForDevice() || level > CV_EventCollector::MaxTrackedLevel) return;
  // A player at level 1 is taken as fresh, and what the file held is wiped. The profile is then
  // written only if there is none, so the first touch time survives later starts.
  Collector().Init(level == 1);
  Collector().HandleInstall(BuildProfile(), false);
}

void CogvaneAggregator::OnAttributionKnown() {
  Init();
  if (!IsCollectionAllowedForDevice()) return;
  Collector().Init(false);
  // Forced, so that the campaign now known replaces what was stored when the collector began.
  Collector().HandleInstall(BuildProfile(), true);
}

void CogvaneAggregator::Init() {
  m_isEnabled = false;
  // Counted before the early returns, so that an answer still under way from an earlier call is
  // dropped even when this one ends without a check.
  const int init = ++m_inits;
  const User& user = User::Instance();
  const PredictModelConfig* config = Poster_PurchasePrediction::Instance().ConfigFor(Version);
  if (!config || !user.CheckCampaignContainData("iap")) return;
  if (config->IsResultActivated) CheckAndApplyFallbackAds(*config);
  if (user.MaxLevel > CV_EventCollector::MaxTrackedLevel) return;
  // The level is copied here on the caller's side. Forecasts stay off until the answer is back,
  // and the aggregator must outlive the queued work, which holds this.
  Collector().Run([this, init, maxLevel = user.MaxLevel.Get()](CV_DatabaseService& database) {
    const std::string fault = FindFault(database, maxLevel);
    // Only after FindFault, which has to see the stored version; written earlier, a mismatch could
    // never be noticed.
    if (database.GetAggregationVersion() != kAggregationVersion)
      database.SetAggregationVersion(kAggregationVersion);
    engine::RunOnMain([this, init, fault] {
      if (init != m_inits) return;  // it was decided anew meanwhile
      m_isEnabled = fault.empty();
      if (!m_isEnabled) MarkAbnormal(fault);
    });
  });
}

void CogvaneAggregator::MarkAbnormal(const std::string& reason) {
  CogvaneData::Instance().PredictedNodeLevel = CogvaneData::ABNORMAL;
  CogvaneData::Instance().PredictVersion = reason;
  // Kept until OnLevelPassed reports it, as a report needs a node level to go with it.
  m_pendingAbnormalReason = reason;
  Collector().Stop();
}

void CogvaneAggregator::CheckAndApplyFallbackAds(const PredictModelConfig& config) {
  const User& user = User::Instance();
  const CogvaneData& data = CogvaneData::Instance();
  if (user.IsPurchaseGood || data.IsPredictedNonPayer) return;
  const bool isAbnormal = data.PredictedNodeLevel == CogvaneData::ABNORMAL;
  // Both limits must be exceeded, not just reached: with level 30 and day 3, ads begin at level 31
  // on day 4 or later. A player without any forecast yet falls under the PUser limits.
  if (user.MaxLevel > (isAbnormal ? config.AbnormalUserAdLevel : config.PUserAdLevels) &&
      user.Day_n > (isAbnormal ? config.AbnormalUserAdDays : config.PUserAdDays)) {
    adverts::Poster_AdsIAP::Instance().ActivatePredictAdsStrategy();
  }
}

void CogvaneAggregator::OnLevelPassed(int level) {
  // Once a player is predicted not to pay, that is final, and no further node is forecast.
  if (std::ranges::find(NodeLevels, level) == std::end(NodeLevels) ||
      CogvaneData::Instance().IsPredictedNonPayer) {
    return;
  }
  if (!m_pendingAbnormalReason.empty()) {
    // The exchange empties the reason, so each one is reported once. It goes before a forecast,
    // which this level then doesn't get.
    ReportResult("abnormal", level, 0, 0, std::exchange(m_pendingAbnormalReason, {}), {});
  } else if (m_isEnabled) {
    RunNodePredictCore(level);
  }
}

void CogvaneAggregator::RunNodePredictCore(int level) {
  const bool isPaying = User::Instance().IsPurchaseGood;
  // Reported for paying players too, though they need no forecast.
  analytics::Report("AdPrediction_Trigger", {{"result", isPaying ? "purchase" : "predicted_p"}});
  if (isPaying) return;
  const auto model = assets::AssetManager::LoadTable(Format("level{}_meta", level));
  // The model is copied into the work because the worker runs after this method has returned. A
  // missing table becomes an empty text, which Predict answers with a reason.
  Collector().Run([this, level, model = std::string(model.value_or(""))](CV_DatabaseService& database) {
    // This reason stands if Predict throws, for instance when the features can't be queried:
    // Guarded stops the exception and the assignment never happens.
    Forecast forecast{.failReason = "feature_not_found"};
    // A steady clock, so that a change of the phone's time can't spoil the measured duration.
    const auto begin = std::chrono::steady_clock::now();
    engine::Guarded("forecast", [&] { forecast = Predict(database, level, model); });
    forecast.seconds = std::chrono::duration<float>(std::chrono::steady_clock::now() - begin).count();
    engine::RunOnMain([this, level, forecast] { OnPredicted(level, forecast); });
  });
}

CogvaneAggregator::Forecast CogvaneAggregator::Predict(CV_DatabaseService& database, int level,
                                                       std::string_view model) {
  const Features features = database.QueryFeatures(level);
  Forecast forecast;
  // Gathered before the model is looked at, in the order QueryFeatures gives.
  for (const Feature& feature : features)
    forecast.rawData += (forecast.rawData.empty() ? "" : ",") + TextOf(feature);
  ModelMeta meta;
  // A model that is missing, can't be parsed or names no features gives the same reason, so the
  // report can't tell these apart.
  if (model.empty() || !engine::Guarded("model", [&] { FromJson(engine::Json::Parse(model), meta); }) ||
      meta.feature_names.empty()) {
    forecast.failReason = "ap_model_not_found";
    return forecast;
  }
  forecast.rate = LogisticPredictor::Predict(meta.EncodeFeatures(features), meta.lr_weights, meta.lr_bias);
  if (!forecast.rate) forecast.failReason = "lr_weights_missing";
  return forecast;
}

void CogvaneAggregator::OnPredicted(int level, const Forecast& forecast) {
  // Without a rate there is nothing to compare; the reason waits for the next node level.
  if (!forecast.rate) return MarkAbnormal(forecast.failReason);
  // Fetched again, since the configuration may have changed while the worker was busy.
  const PredictModelConfig* config = Poster_PurchasePrediction::Instance().ConfigFor(Version);
  PredictModelConfig::LevelConfig rules;
  // Without a configuration the iterator is only a placeholder and isn't compared, as config is
  // tested first. A level that isn't listed keeps the default rules.
  if (const auto found = config ? config->Levels.find(level) : decltype(config->Levels.end())();
      config && found != config->Levels.end()) {
    rules = found->second;
  }
  // A threshold of zero or less counts as not set and gives way to 0.5. Reaching it is enough: a
  // rate of 0.5 is then P, 0.49 is N.
  const bool willPay = *forecast.rate >= (rules.Threshold > 0 ? rules.Threshold : kUsualThreshold);
  ReportResult(willPay ? "P" : "N", level, *forecast.rate, forecast.seconds, {}, forecast.rawData);
  CogvaneData& data = CogvaneData::Instance();
  data.PredictedNodeLevel = level;
  data.PredictVersion = Version;
  // The forecast is reported and remembered in any case; it has consequences only for an N, with
  // results activated and this level switched on.
  if (willPay || !config || !config->IsResultActivated || !rules.Switch) return;
  data.IsPredictedNonPayer = true;
  adverts::Poster_AdsIAP::Instance().ActivatePredictAdsStrategy();
}

}  // namespace level
