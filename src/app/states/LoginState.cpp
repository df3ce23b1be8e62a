#include "app/states/LoginState.h"

#include "account/returning/UserProgressRestoreManager.h"
#include "account/SaveProgress.h"
#include "activities/families/ActivityOpenManager.h"
#include "activities/festivals/FestivalSkinManager.h"
#include "activities/TimeActivityControllerManager.h"
#include "adverts/ADProxy.h"
#include "analytics/Report.h"
#include "app/device/VibrateManager.h"
#include "app/LevelRecord.h"
#include "app/NewLevels.h"
#include "app/notifications/OrvixNotificationManager.h"
#include "app/RestoreWatchdog.h"
#include "areas/MiniBuildManager.h"
#include "assets/served/ServedContent.h"
#include "core/Call.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Screen.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "events/milestone/MilestoneManager.h"
#include "events/pinata/PinataManager.h"
#include "events/supercolorbomb/SuperColorActivityManager.h"
#include "experiments/NewSdkInitializer.h"
#include "home/help/HelpDesk.h"
#include "home/icons/HomePageIconManager.h"
#include "home/previews/FeaturePreviewManager.h"
#include "home/updates/UpdateInvitationManger.h"
#include "home/updates/UpdateRewardManger.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "level/EndOfLevel.h"
#include "level/statistics/WayMilestones.h"
#include "minigames/MiniGamesManager.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/GameServerManager.h"
#include "player/User.h"
#include "player/Visit.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ShowAtHome.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/strategy/PurchasePopManager.h"
#include "shop/strategy/PurchasePriceTestManager.h"
#include "shop/wares/ShopManager.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/friends/FriendMgr.h"

namespace app {

using account::UserProgressRestoreManager;
using core::Call;
using player::User;

// After an update the phone has older pictures.
static void BringHisPlaceFirst() {
  assets::ServedContent::BringFirst(areas::MiniBuildManager::Instance().CurrentAreaContent());
}
// The game ended while he was still breaking them open: home tells what was in them.
static void ShowUnopenedPrizes() {
  const auto& parked = rewards::DelayRewardManager::Instance();
  for (const rewards::DelayRewardData& first : parked.Box()) {
    const std::string& way = first.FromWay;
    if (way != events::PinataManager::Instance().Def.ActivityName && way != core::CommonSourceAlias::Milestone)
      continue;
    const auto whole = rewards::RewardManager::Instance().GetRewardBundle(first.SubRewardID);
    return rewards::ShowAtHome({.RewardDataList = parked.WaitingOf(first.SubRewardID, way, whole)});
  }
}
static void RegisterIcons() { home::HomePageIconManager::Instance().RegisterAll(); }

void LoginState::OnInit(IState* lastState) {
  Call<&shop::ShopManager::Init>();
  Call<&shop::IAPManager::TryInitializePurchasing>();
  Call<&shop::GoodsPurchaseInfoManager::Init>();
  Call<&NewLevels::OnLogin>();
  Call<&RestoreWatchdog::CheckAndReportRestoreNoAction>();
  Call<&events::MilestoneManager::Init>();
  Call<&events::LevelStreakManager::Init>();
  Call<&activities::FestivalSkinManager::Init>();

  Call<&rewards::BackpackManager::Init>();  // empties boosters that the next line may give back
  Call<&LevelRecord::ReadRecordData>();
  Call<&rewards::DelayRewardManager::Load>();      // events may park more as they begin
  Call<&activities::ActivityOpenManager::Init>();  // names the rows by which they find their times
  Call<&activities::TimeActivityControllerManager::Init>();
  Call<&User::UserLoginInit>();  // opens levels that came with an update: the next line and areas count them
  Call<&level::WayMilestones::OnLogin>();
  Call<&ShowUnopenedPrizes>();
  Call<&rewards::DelayRewardManager::CheckSettle>();  // areas make up for diamonds that are missing
  Call<&areas::MiniBuildManager::Init>();
  Call<&BringHisPlaceFirst>();

  Call<&rewards::LifeManager::Init>();
  Call<&shop::PurchasePopManager::RegisterAll>();
  Call<&account::SaveProgress::RegisterPops>();
  Call<&home::UpdateInvitationManger::RegisterPops>();
  Call<&home::UpdateRewardManger::RegisterPops>();
  Call<&level::LevelDifficultyTopicManager::Init>();
  Call<&shop::PurchasePriceTestManager::Init>();
  Call<&VibrateManager::Init>();
  Call<&events::SuperColorActivityManager::Init>();
  engine::Guarded("first report",
                  [&] { m_homePageFirstOpenEventParams = GetHomePageFirstOpenEventParams(); });
  Call<&minigames::MiniGamesManager::Init>();
  Call<&home::FeaturePreviewManager::Init>();
  Call<&social::LeaderBoardManager::OnLogin>();
  Call<&social::FriendMgr::OnLogin>();
  Call<&core::Utils::CalculateScreenData>();
  Call<&net::GameServerManager::CheckConnectGameServer>();
  Call<&home::HelpDesk::StartTicketListAutoRefresh>();
  Call<&OrvixNotificationManager::ClearAllNotification>();  // from now on new ones can be planned
  Call<&RegisterIcons>();  // a level may come before home, and brings something to them
  Call<&net::QNDataSyncManager::OnLogin>();
  Call<&player::Visit::OnLogin>();  // a new day may begin, with a word to those above
  OnEnter(lastState);
}

void LoginState::OnEnter(IState*) { SwitchNextState().Start(); }

ENState LoginState::ChooseNextState() {
  // Which of two games goes on is asked there.
  if (LeadsHome || UserProgressRestoreManager::Instance().HasPendingRestore()) return ENState::enMain;
  if (User::Instance().IsEnterStartState()) return ENState::enStartGame;
  return LevelRecord::Current().Interrupted() ? ENState::enRecordData : ENState::enMain;
}

// Somebody who begins here may have played elsewhere, or says so. And a level that was cut off may lie behind him by
// now, on another phone: if the cloud says so later, it is settled at home.
static float LongestWaitForCloud() {
  const User& user = User::Instance();
  if (user.NeedsAccountSwitchSync) return 15;
  const auto* levels = net::CloudSyncData::Instance().Find(storage::UserDataType::level_config);
  const bool isNewHere = user.MaxLevel == 1 && !levels;
  if (isNewHere || UserProgressRestoreManager::Instance().HasPendingRestore()) return 5;
  const bool isPlayedElsewhere = levels && levels->otherPhone != 0;
  return isPlayedElsewhere && LevelRecord::Current().Interrupted() ? 2 : 0;
}

engine::Task<> LoginState::SwitchNextState() {
  co_await adverts::ADProxy::Instance().StartUp();
  const auto& cloud = net::QNDataSyncManager::Instance();
  const auto isReady = [&cloud] { return cloud.IsAccountReady(); };
  const float wait = LongestWaitForCloud();
  if (wait > 0 && !isReady()) co_await engine::Until(isReady, wait);
  constexpr float kLongestForGame = 10;  // seconds more: nobody plays again what he has won elsewhere
  if (wait > 0 && cloud.IsGameComing() && !isReady()) co_await engine::Until(isReady, kLongestForGame);
  // On a new phone only now. Who has come further is told as that arrives.
  if (User::Instance().MaxLevel <= 1) Call<&experiments::NewSdkInitializer::TellLevel>();
  ENState next = ENState::enMain;  // whatever fails, the player comes home
  engine::Guarded("the first screen", [&] { next = ChooseNextState(); });
  if (next == ENState::enStartGame) analytics::Report("First_Login_In");
  if (next == ENState::enRecordData) co_await engine::Seconds(0.3f);
  if (next == ENState::enMain) {
    // Before he has said which game goes on, no level does: he has back what it took. Others are losses that home counts.
    const bool isVoid =
        UserProgressRestoreManager::Instance().HasPendingRestore() && LevelRecord::Current().Interrupted();
    isVoid ? Call<&level::SettleVoidLevel>() : Call<&LevelRecord::DeleteRecordData>();
    const std::string area = areas::MiniBuildManager::Instance().CurrentAreaContent();
    co_await assets::ServedContent::BeforeScreen(area);
  }
  if (!engine::Guarded("the first screen", [&] { SwitchState(next); })) SwitchState(ENState::enMain);

  const bool isNew = next == ENState::enStartGame;
  BuryingPointMgrLoadingComplete(isNew ? "firstlevel" : "lastlevel",
                                 isNew || next == ENState::enRecordData ? User::Instance().MaxLevel : 0);
}

}  // namespace app
