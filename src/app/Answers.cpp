// What the application itself answers: the screen, the phone, its states, and what concerns all features at once.
#include "core/Answers.h"
#include "account/ThirdPartyLoginManager.h"
#include "activities/TimeActivityControllerManager.h"
#include "adverts/AdPosters.h"
#include "adverts/PurchaseTestManager.h"
#include "analytics/play/UserTimeManager.h"
#include "app/AppFacade.h"
#include "app/device/GameViewport.h"
#include "app/device/IDs.h"
#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "app/Notices.h"
#include "app/StoredLevelRecord.h"
#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "config/GameTable.h"
#include "config/GlobalConfig.h"
#include "core/GameServices.h"
#include "engine/draw/Camera.h"
#include "events/season/SeasonActivityManager.h"
#include "experiments/VXEventMgr.h"
#include "home/rating/RatingPopupManager.h"
#include "home/whatsnew/UpgradeVersionRewardManager.h"
#include "level/difficulty/predictor/CogvaneAggregator.h"
#include "level/LevelManager.h"
#include "level/windows/ReportRows.h"
#include "net/ServerTime.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "rewards/lives/LifeManager.h"
#include "ui/popups/AutoPopConditions.h"

namespace app {

using level::LevelManager;
using player::User;

namespace {

struct ForCore : core::GameServices {
  int Level() override { return LevelManager::Instance().OpenLevel; }
  std::string LevelState() override { return std::to_string(int(LevelManager::Instance().GameState())); }
  int MaxLevel() override { return User::Instance().MaxLevel; }
  core::DateTime AppTime() override { return User::Instance().AppTime.Get(); }
  std::string Text(int id) override { return config::GameTable::GetStr(id); }
  bool IsNetworkState() override { return Platform::Instance().NetworkState(); }
  std::string AdID() override { return Platform::Instance().ADID(); }
  engine::Rect GameViewport() override { return app::GameViewport::PixelRect(); }
  engine::Camera* Camera2D() override { return AppFacade::Instance().Camera2D(); }
  std::shared_ptr<const engine::Sprite> LoadSprite(std::string_view name) override {
    return assets::AssetManager::LoadSprite(name, true);
  }
  engine::Node* PopObject(std::string_view name) override {
    return assets::ResourcePool::Instance().Pop(name);
  }
  void PushObject(std::string_view name, engine::Node& node) override {
    assets::ResourcePool::Instance().Push(name, &node);
  }
};

struct ForPlayer : player::PlayerServices {
  void ShowLowMemoryPopup() override { ShowLowMemory(); }
  int PopupConditionId(int popId) override { return ui::GetIdCheckRefactorBefore(popId); }
  bool IsSeasonRunning() override { return events::SeasonActivityManager::Instance().IsOpen(); }
  int SeasonThemeCount() override { return int(config::GameTable::SeasonThemeTableAsset.Rows().size()); }
  Praise PraiseToShow() override { return home::RatingPopupManager::Instance().GetRatingPopupType(); }
  void ShowPraise(Praise praise) override { home::RatingPopupManager::Instance().Open(praise); }
  void ShowVersionUpgradeReward(int rewardId, int textId) override {
    home::UpgradeVersionRewardManager::Instance().ShowVersionUpgradeReward(rewardId, textId);
  }
  float RestoreLifeTimer() override { return rewards::LifeManager::Instance().RestoreLifeCountDown(); }
  bool HasGameServer() override { return !config::GlobalConfig::Instance().GAME_SERVER_URL.Get().empty(); }
  void RequestServerTime() override { net::ServerTime::Request(); }
  void StorePlayTime() override { analytics::UserTimeManager::Instance().SetLocalizationTime(); }
  std::string SdkState() override { return SdkManager::Instance().GetAllSdkStates(); }
  void OnCampaignKnown() override {
    adverts::Poster_AdsIAP::Instance().InitSuccessUseLocalValue();
    experiments::VXEventMgr::Instance().SetUserCampaign();
  }
  void OnLoginOnAnotherDay(int days) override {
    adverts::PurchaseTestManager::Instance().OnLoginOnAnotherDay(days);
  }
  void OnAppTimeMoves(double seconds) override {
    rewards::BackpackManager::Instance().UpdateAllUnlimitedTimeBooster(seconds);
  }
  void OnAttributionKnown() override { level::CogvaneAggregator::Instance().OnAttributionKnown(); }
  DeviceId CustomerDeviceId() override {
    SdkManager::Instance().OnInitIdsSDK();
    const CustomerId found = IDs::Instance().GetCUID();
    return {found.id, int(found.type)};
  }
  void LeaveAccount() override { account::ThirdPartyLoginManager::Instance().OnLogOutAllChannels(); }
  void ClearFeatures() override {
    rewards::BackpackManager::Instance().ClearAll();
    rewards::BackpackManager::Instance().Init();  // with the items of a new player
    activities::TimeActivityControllerManager::Instance().ClearAll();
  }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) {
  answers.Add<ForCore>();
  answers.Add<ForPlayer>();
  answers.Add<StoredLevelRecord>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("restore_num", [] { return std::to_string(LevelRecord::RecordLevelRestoreTimes); });
});

}  // namespace app
