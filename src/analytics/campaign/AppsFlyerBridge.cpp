/*
 * Starts the attribution service once the player has consented, stores what it says about the
 * install, then asks the game server about the same install. Run drives this in order: consent,
 * Begin with the callbacks, a bounded wait for the advertising id, Start, AskServer. The callbacks
 * pass their work to the main thread and meet the coroutine in hasInit, which OnAnswered sets and
 * AskServer waits for. Deep links take a path of their own: they are stored in User, then followed
 * once the main state is reached.
 */
#include "analytics/campaign/AppsFlyerBridge.h"

#include "analytics/AppsFlyerHelper.h"
#include "analytics/FBController.h"
#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "app/device/IDs.h"
#include "app/device/SdkManager.h"
#include "config/GlobalConfig.h"
#include "core/ActionManager.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/loop/Time.h"
#include "experiments/NewSdkInitializer.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace analytics {

using app::SdkInitState;
using app::SdkManager;
using app::SdkType;
using core::ActionManager;
using engine::Json;
using player::User;
using player::UserPrefs;

void AppsFlyerBridge::Init() {
  // The earlier run's token is cancelled before a new one is taken, and both flags fall back, so
  // the new run waits for an answer of its own.
  m_run.Cancel();
  hasInit = appsFlyerSdkStarted = false;
  Run(m_run.Token()).Start();
}

engine::Task<> AppsFlyerBridge::Run(engine::CancelToken run) {
  if (!SdkManager::HasConsent()) co_await engine::Until(&SdkManager::HasConsent);
  SdkManager::Instance().UpdateSdkState(SdkType::Appsflyer, SdkInitState::Initializing);
  const auto& config = config::GlobalConfig::Instance();
  Attribution::Answers answers{
      .conversionData =
          [this](std::string json) {
            // The queued job owns the text, because the parameter is gone by the time the main
            // thread gets to it.
            ActionManager::QueueOnMainThread([this, json = std::move(json)] { OnConversionData(json); });
          },
      .noConversionData =
          [this](const std::string&) { ActionManager::QueueOnMainThread([this] { OnAnswered(false); }); },
      .deepLink =
          [this](Attribution::DeepLink link) {
            ActionManager::QueueOnMainThread([this, link = std::move(link)] { OnDeepLink(link); });
          }};
  Attribution::Current().Begin(config.APPSFLYER_ID, config.APPSFLYER_APP_ID, answers);

  constexpr float kLongestWait = 10;  // the phone may never answer
  // Shared with the callbacks, since the id may come after the wait was given up; they then still
  // write to living memory. The optional tells "no answer yet" from an answer that is empty.
  auto id = std::make_shared<std::optional<std::string>>();
  app::IDs::Instance().GetGAIDAsync([id](const app::FoundId& found) {
    ActionManager::QueueOnMainThread([id, text = found.id] { *id = text; });
  });
  const auto isFound = [id] { return id->has_value(); };
  const bool hasAnswer = co_await engine::Until(isFound, kLongestWait);
  // No answer within ten seconds and an empty answer both end as "", for which the CUID is used
  // below.
  const std::string advertisingId = hasAnswer ? **id : "";
  m_startedAt = engine::Time::Real();
  Attribution::Current().Start(advertisingId.empty() ? app::IDs::Instance().GetCUID().id : advertisingId);
  // Begin has already handed over the callbacks, so an answer may be in by now. Its InitSuccess or
  // InitFailed must not be overwritten with Start.
  if (!hasInit) SdkManager::Instance().UpdateSdkState(SdkType::Appsflyer, SdkInitState::Start);
  appsFlyerSdkStarted = true;
  // A token that was cached before the start was held back by the check on appsFlyerSdkStarted, so
  // it is passed on now.
  UpdateServerUninstallToken();
  co_await AskServer(run);
}

void AppsFlyerBridge::UpdateServerUninstallToken() {
  const std::string& token = FBController::Instance().CachedFcmToken();
  if (appsFlyerSdkStarted && !token.empty()) Attribution::Current().SetUninstallToken(token);
}

void AppsFlyerBridge::OnConversionData(const std::string& json) {
  engine::Guarded("conversion data", [&] { UserPrefs::Instance().GetAppFlyerEventAndSave(json); });
  // This comes before OnAnswered, because AskServer wakes on hasInit and then reads the id from
  // AppsFlyerHelper.
  AppsFlyerHelper::Instance().onConversionDataSuccess(json);
  User::Instance().AppsflyerId = AppsFlyerHelper::Instance().AppsFlyerId();
  experiments::NewSdkInitializer::OnADIDRequested(User::Instance().AppsflyerId);
  OnAnswered(true);
}

void AppsFlyerBridge::OnAnswered(bool isSuccess) {
  SdkManager::Instance().UpdateSdkState(SdkType::Appsflyer,
                                        isSuccess ? SdkInitState::InitSuccess : SdkInitState::InitFailed);
  ReportAfResultEs(isSuccess);
  // Means "answered", not "succeeded": after a failure AskServer goes on as well, provided there
  // is an id.
  hasInit = true;
}

void AppsFlyerBridge::ReportAfResultEs(bool isSuccess) const {
  constexpr char kIsTold[] = "AppsFlyer_Result_Reported";
  // Whichever result comes first is the one told; the mark in UserPrefs holds back later ones, of
  // either kind.
  if (UserPrefs::GetInt(kIsTold) == 1) return;
  // An answer that comes before Start finds m_startedAt at 0 and gives a standing time of 0.
  // Started at 12.5 and answered at 14, it is 1500 milliseconds.
  const double now = engine::Time::Real(), started = m_startedAt > 0 ? m_startedAt : now;
  Report("AppsFlyer_Result", {{"session_duration", engine::Format("{}", float(now * 1000))},
                              {"standing_time", engine::Format("{}", float((now - started) * 1000))},
                              {"result", isSuccess ? "success" : "failed"}});
  UserPrefs::SetInt(kIsTold, 1);
}

// Once for each player, and once more when that fails.
engine::Task<> AppsFlyerBridge::AskServer(engine::CancelToken run) {
  const auto isReady = [this] { return hasInit && net::GameServer::IsConnected(); };
  User& user = User::Instance();
  const std::array waits{TWO_MINUTES, FIVE_MINUTES};
  // The first question goes out 120 seconds after both conditions hold. If it fails, the
  // conditions are awaited again and the second follows 300 seconds later.
  for (const float wait : waits) {
    co_await engine::Until(isReady);
    if (user.IsReportUserServerCampaign || AppsFlyerHelper::Instance().AppsFlyerId().empty()) co_return;
    co_await engine::RealSeconds(wait);
    const Json body = Json::Object{{"af_id", AppsFlyerHelper::Instance().AppsFlyerId()}};
    const net::GameServer::Answer answer =
        co_await net::GameServer::Ask(net::M3NetCode::Appsflyer_Install_Adid, body, run);
    // After the second failure the loop ends with IsReportUserServerCampaign still unset, so a
    // later run may ask again.
    if (!answer.IsOk()) continue;
    user.UserServerCampaign = answer.data["campaign"].AsString();
    user.UserServerContributor1MediaSource = answer.data["media_source"].AsString();
    user.UserServerAttributedTouchTime = answer.data["attributed_touch_time"].AsString();
    user.UserServerAfAd = answer.data["af_ad"].AsString();
    user.IsReportUserServerCampaign = true;
    Report("game_server_install",
           {{"server_campaign", user.UserServerCampaign},
            {"server_contributor_1_media_source", user.UserServerContributor1MediaSource},
            {"server_attributed_touch_time", user.UserServerAttributedTouchTime},
            {"server_af_ad", user.UserServerAfAd}});
    user.UpdateCampaignRelatedSystems();
    co_return;
  }
}

// ---------------------------------------------------------------- links

void AppsFlyerBridge::OnDeepLink(const Attribution::DeepLink& link) {
  using Status = Attribution::DeepLink::Status;
  if (link.status == Status::NOT_FOUND) return;
  if (link.status == Status::ERROR) {
    Report("AppsFlyer_DeepLink", {{"deep_link_data", "Deep link error: " + link.error + " Status: ERROR"}});
    return;
  }
  User& user = User::Instance();
  // Fields that the link leaves empty keep what an earlier link has stored.
  if (!link.mediaSource.empty()) user.AfDeepLinkMediaSource = link.mediaSource;
  if (!link.campaign.empty()) user.AfDeepLinkCampaign = link.campaign;
  if (!link.campaignId.empty()) user.AfDeepLinkCampaignId = link.campaignId;
  Report("AppsFlyer_DeepLink", {{"deep_link_data", link.data}});
  const std::string value = Json::Parse(link.data, "deep link")["deep_link_value"].AsString();
  if (value.empty()) return;
  user.AfDeepLinkValue = value;
  // Follow takes its text by value, as it may still be waiting when this function has returned.
  Follow(value).Start();
}

// A level isn't left for it.
engine::Task<> AppsFlyerBridge::Follow(std::string link) {
  const auto isAtHome = [] { return app::AppStateManager::Instance().IsMainState(); };
  if (!isAtHome()) co_await engine::Until(isAtHome);
  core::EventDispatcher::Notify(event::ResponseAbsoluteURL, link);
}

}  // namespace analytics
