/*
 * Answers the questions that other modules ask through interfaces, so that they needn't know the
 * managers behind them. Each struct here implements one such interface and mostly forwards to
 * singletons; the structs have no data members, so the state stays in those managers.
 * ConnectServices makes one object of each and installs it as the current one with SetCurrent,
 * which has to happen before code relies on these answers. TellAtHome stands apart: it is a
 * coroutine that holds a notice back until the main state is reached.
 */
#include "app/Services.h"

#include "activities/families/ActivityManagerController.h"
#include "activities/missions/MissionSystem.h"
#include "activities/missions/MissionType.h"
#include "activities/TimeActivityControllerManager.h"
#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/device/GameViewport.h"
#include "app/device/Platform.h"
#include "app/LevelRecord.h"
#include "app/LoadingManager.h"
#include "app/StoredLevelRecord.h"
#include "areas/AreaScene.h"
#include "areas/HomeShell.h"
#include "areas/MiniBuildManager.h"
#include "areas/UICtrlCurrencyTips.h"
#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "board/falling/DropColors.h"
#include "board/map/TiledMap.h"
#include "boosters/BoosterReports.h"
#include "boosters/BoostUseManager.h"
#include "boosters/buffs/BuffManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "boosters/cards/PlayersPreBoosters.h"
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "boosters/obstacles/UICtrlObstacleInfo.h"
#include "config/GameTable.h"
#include "config/GlobalConfig.h"
#include "config/level/LevelFileMgr.h"
#include "config/posters/ShippedTopics.h"
#include "config/RemoteConfig.h"
#include "core/GameServices.h"
#include "core/NamedEnum.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/draw/Camera.h"
#include "engine/loop/Task.h"
#include "events/activitybuff/ActivityBuffMgr.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "events/infinite/InfiniteLevelsManager.h"
#include "events/infinite/InfiniteLevelTables.h"
#include "events/streak/StreakActivityManager.h"
#include "events/supercards/ActivitySuperCardBuffMgr.h"
#include "events/supercolorbomb/SuperColorActivityManager.h"
#include "events/superpropeller/ActivitySuperPropellerMgr.h"
#include "events/ultimate/UltimateInLevel.h"
#include "events/ultimate/UltimateManager.h"
#include "home/AreaServices.h"
#include "home/buffs/HomeBuffs.h"
#include "home/HomepageManager.h"
#include "home/previews/UpcomingEvents.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/praise/InLevelEmotionHintManager.h"
#include "level/replay/ReplayWriter.h"
#include "level/statistics/CollectBlockHandler.h"
#include "level/statistics/LevelPassedData.h"
#include "level/windows/before/UICtrlExtraMove.h"
#include "level/windows/LevelEvents.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelServices.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"
#include "rewards/BackpackManager.h"
#include "rewards/lives/FreeLiveManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "rewards/RewardServices.h"
#include "social/TeamManager.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UIServices.h"
#include "ui/popups/AutoPopConditions.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace app {
namespace {

using activities::MissionType;
using events::ActivityBuffMgr;
using events::CoinBuffMgr;
using level::LevelManager;
using player::User;
using rewards::LifeManager;
using social::TeamManager;

struct ForCore : core::GameServices {
  int Level() override { return LevelManager::Instance().OpenLevel; }
  // The state goes out as the number of its enum value, so reordering LevelPlayState changes what
  // receivers of this text see.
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
  // PopObject and PushObject work on the same pool by name, so a node should go back under the
  // name with which it was taken.
  engine::Node* PopObject(std::string_view name) override {
    return assets::ResourcePool::Instance().Pop(name);
  }
  void PushObject(std::string_view name, engine::Node& node) override {
    assets::ResourcePool::Instance().Push(name, &node);
  }
};

// Once the player is at home, and not while an earlier one waits or is open.
engine::Task<> TellAtHome(int title, int content, std::string_view report) {
  // Shared by all calls, whatever their text. A notice that comes while another waits is dropped,
  // not queued, and its report isn't sent either.
  static bool isWaiting = false;
  if (isWaiting || ui::GUIManager::Instance().GetUI<ui::UICtrlCommonConfirmTip>()) co_return;
  isWaiting = true;
  auto atHome = [] { return AppStateManager::Instance().IsMainState(); };
  co_await engine::Until(atHome);
  // From here on the open window itself keeps further notices out, by way of GetUI above.
  isWaiting = false;
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = title, .Content = content, .YesStrId = 10065, .IsHideNoBtn = true});
  // Read after the wait, and a view doesn't own its text, so callers must pass something that
  // outlives the coroutine, such as a string literal. An empty view means that nothing is
  // reported.
  if (!report.empty()) player::PlayerServices::Current().Report(report);
}

// Much of this passes on to other modules what happens to the player: coins, finished builds and
// time reach the missions, the replay and the backpack from here.
struct ForPlayer : player::PlayerServices {
  void ShowLowMemoryPopup() override { TellAtHome(23661, 23662, "Memory_Popup_Show").Start(); }
  int PopupConditionId(int popId) override { return ui::GetIdCheckRefactorBefore(popId); }
  int OpenLevel() override { return LevelManager::Instance().OpenLevel; }
  int RealLevel() override { return LevelManager::Instance().CurrentLevelScriptable().RealLevelId; }
  bool IsInfiniteLevel() override { return events::InfiniteLevelsManager::IsInfiniteLevel(); }
  // One above the stored number: a current_level of 0 gives 1.
  int InfiniteRankLevel() override {
    return events::InfiniteLevelsManager::Instance().Self().current_level + 1;
  }
  int LevelColorCount() override { return int(LevelManager::Instance().Colors.ColorLimitList().size()); }
  int AvatarNameStyle() override { return TeamManager::Instance().GetNameStyleId(); }
  void SetAvatarNameStyle(int styleId) override { TeamManager::Instance().SetAvatarNameStyle(styleId); }
  void SetAvatarBadge(int badgeId) override { TeamManager::Instance().SetAvatarBadge(badgeId); }
  // Only asks whether the table has an icon for the id; the icon itself isn't used.
  bool HasHeadIcon(int id) override { return home::GameTable::HeadIconTableAsset.GetIcon(id) != nullptr; }
  float RestoreLifeTimer() override { return rewards::LifeManager::Instance().RestoreLifeCountDown(); }
  // Tells whether an address is configured, not whether the server can be reached.
  bool HasGameServer() override { return !config::GlobalConfig::Instance().GAME_SERVER_URL.Get().empty(); }
  // The coins of the level with which a mission event has opened don't count for it.
  void OnCoinsGained(int count, std::string_view source, player::GainFrom) override {
    const auto* missions = activities::MissionSystem::GetActiveMissionSystem();
    const bool isOfLevel = source == core::CommonSourceAlias::LevelCoin;
    level::ReplayWriter::Instance().AddCoin(count);
    // Coins from elsewhere count even when no mission system is active. Coins of a level need an
    // active one that didn't open with this very level: 50 coins of a level in which it has just
    // opened add 50 to the replay and nothing to GetCoin.
    if (!isOfLevel || (missions && !missions->IsJustCurLevelOpen()))
      MissionType::AddValue(MissionType::GetCoin, count);
  }
  void OnCoinsSpent(int count, std::string_view) override {
    // The replay keeps one signed sum for gains and costs, while the mission counts what was spent
    // as a positive number: 30 coins spent give -30 here and 30 for CostCoin.
    level::ReplayWriter::Instance().AddCoin(-count);
    MissionType::AddValue(MissionType::CostCoin, count);
  }
  void OnBuildFinished() override { MissionType::AddValue(MissionType::FinishBuildArea, 1); }
  void OnAppTimeMoves(double seconds) override {
    rewards::BackpackManager::Instance().UpdateAllUnlimitedTimeBooster(seconds);
  }
  void ClearFeatures() override {
    rewards::BackpackManager::Instance().ClearAll();
    // Has to follow ClearAll, which would otherwise take the starting items away again.
    rewards::BackpackManager::Instance().Init();  // with the items of a new player
    activities::TimeActivityControllerManager::Instance().ClearAll();
  }
};

// Finds the number of the level file for the level that the player has open. The cases are tried
// in order: infinite levels, then a packet assigned to the level, then the remote test of the
// first levels, and otherwise the level's own number.
struct ForLevels : level::LevelVariants {
  int FileNumber(int openLevel) override {
    // Infinite levels are numbered from an offset: INFINITE_LEVEL_OFFSET + 7 gives file 7. They
    // return before the packets and the remote test are looked at.
    if (events::IsInfiniteLevelNumber(openLevel)) return openLevel - events::INFINITE_LEVEL_OFFSET;
    const User& user = User::Instance();
    const int packet = user.GetPacketIdByLevelId(openLevel);
    // Only a packet id above 0 counts as assigned. The remote test is then not asked at all.
    if (packet > 0) return config::LevelFileMgr::Instance().GetCMSSpecialLevelId(openLevel, packet);
    const auto* remote = config::RemoteConfig::Instance().Data();
    // The remote data may not be there, so the pointer is tested first. The last level of the test
    // still belongs to it: with a maximum of 100, level 100 goes on to TopNLevelNumber and level
    // 101 keeps its number.
    if (!remote || !remote->topnleveltestswitch() || remote->topnleveltestmaxlevel() < openLevel)
      return openLevel;
    return level::TopNLevelNumber(openLevel, remote->topnleveltestmaxlevel(),
                                  remote->topnleveltestgroupcount(), user.UserSegment);
  }
};

struct ForLevelWindows : level::LevelServices {
  bool IsUnlimitLife() override { return LifeManager::Instance().IsUnlimitLife(); }
  bool HasLife() override { return !LifeManager::Instance().CheckIsNoLife(); }
  // With unlimited life the right side isn't evaluated, so nothing is taken and the answer is
  // true. Otherwise the result of SpendLives says whether the level may be paid for.
  bool SpendLife() override { return IsUnlimitLife() || LifeManager::Instance().SpendLives(1); }
  bool IsFreeLifeDue() override { return rewards::FreeLiveManager::Instance().IsShowFreeLife(); }
  // The way in which the life is got isn't used; only the continuation is handed on.
  void ShowFreeLife(level::FreeLiveGetWay, std::function<void()> then) override {
    rewards::FreeLiveManager::Instance().ShowFreeLive(std::move(then));
  }
  void ShowBuyLives() override { rewards::OfferLives(); }
  void RecordCostWillData(int completionRate, int addMovesTimes, bool addSuccess) override {
    level::LevelPassedData::Instance().OnMovesOffered(completionRate, addMovesTimes, addSuccess);
  }
  // Two questions can raise the coins: whether the buff counts for this level, and, if it doesn't,
  // whether it is active right now. Just one branch runs, so the coins are never multiplied twice.
  int ApplyCoinBuff(int coins) override {
    const bool isOfLevel = boosters::BuffSystemManager::Instance().CoinBuffActiveForThisLevel();
    return isOfLevel ? CoinBuffMgr::Instance().GetCoinFeverCount(coins) : CoinsWithBuff(coins);
  }
  // Goes by the present moment alone and gives the coins back unchanged when the buff isn't
  // active.
  int CoinsWithBuff(int coins) override {
    const CoinBuffMgr& buff = CoinBuffMgr::Instance();
    return buff.IsBuffActive() ? buff.GetCoinFeverCount(coins) : coins;
  }
  // Only records the extra coins with the buff manager; the amounts come from the two methods
  // above.
  void AddCoinBuffRecord(int coins) override { CoinBuffMgr::Instance().AccumulateExtraCoins(coins); }
  bool IsOneHitWinLevel() override { return level::OneHitWinManager::Instance().IsOneHitWinLevel(); }
  void PlaceBooster(int itemType) override {
    boosters::BoostUseManager::AddBoostInGame(boosters::ItemType(itemType));
  }
  void ForgetPlacedBoosters() override { boosters::BoostUseManager::ResetAddFiveBoostLaunchList(); }
};

struct ForObstacleInfos : level::ObstacleInfos {
  bool IsThere() override { return !boosters::ObstacleInfosOfLevel().empty(); }
  void OpenUI(std::string_view pageFrom) override { boosters::OpenObstacleInfo(pageFrom); }
  bool NeedShowTargetTips() override { return boosters::ObstacleInfoGuideManager::NeedShowTargetTips(); }
  void CompleteCurrentGuide() override { boosters::ObstacleInfoGuideManager::CompleteCurrentGuide(); }
};

struct ForRewards : rewards::RewardServices {
  // The type is ignored, so boosters of different types add to the same UseBooster mission.
  void OnBoosterSpent(rewards::ItemType, int count) override {
    MissionType::AddValue(MissionType::UseBooster, count);
  }
  // The change is passed with its sign, and the type as its plain number.
  void OnBoosterCountChanged(rewards::ItemType type, int change) override {
    level::ReplayWriter::Instance().AddBoost(int(type), change);
  }
  bool HasBoosterTakenEffect(int id) override { return boosters::BoostUseManager::CheckReturnChoseBoost(id); }
  void AddBuff(int buffId, int count) override { boosters::BuffManager::Instance().AddBuff(buffId, count); }
  void AddRepayDoubleBuff(const rewards::RewardParam& item) override {
    const auto* product = rewards::BackpackManager::GetBoostProduct(item.RewardID);
    // An item without a boost product adds nothing. Otherwise the time is 60 times ExtParam times
    // the count: 15 and 2 give 1800. The 60.0 makes the whole product a floating-point one.
    if (product) boosters::BuffSystemManager::Instance().AddRepayBuff(60.0 * product->ExtParam * item.Count);
  }
  void AddDoubleBoosts(int count, const std::string& fromWay) override {
    boosters::DoubleBoostManager::Instance().AddCount(count, fromWay);
  }
};

// Events that missions count in say here how much is left of them.
struct ForMissions : activities::MissionServices {
  // A 0 has two meanings: no area is left to build, or the type is one for which nothing is
  // counted here.
  int CountLeft(int type) override {
    return type == MissionType::FinishBuildArea ? areas::MiniBuildManager::Instance().GetTotalLeftAreaCount()
                                                : 0;
  }
};

// Of the events that count levels won in a row.
std::string ActivityShow() {
  // Each name keeps its underscore, so both events together give "skill_streakevent_". The word
  // "empty" stands in when neither is open, so the report never gets an empty value.
  std::string open;
  if (events::UltimateManager::Instance().IsRunning()) open += "skill_";
  if (events::StreakActivityManager::Instance().IsOpen()) open += "streakevent_";
  return open.empty() ? "empty" : open;
}
std::string ActivityRank() {
  const auto& streak = events::StreakActivityManager::Instance();
  // The streak goes first: while both events are on, only its rank is told, though ActivityShow
  // names both. With neither the rank is "0".
  if (events::StreakActivityManager::Instance().IsOpen()) return std::to_string(streak.StreakRank());
  const bool isRace = events::UltimateManager::Instance().IsRunning();
  return std::to_string(isRace ? User::Instance().CurrentUltimateLevel.Get() : 0);
}

// What the reports of a level tell of others: a row for each parameter.
struct ForReports : level::ReportValues {
  // Looks in three places, and the first that knows the parameter wins: the table, then
  // CollectBlockHandler, then the boosters.
  std::string Value(std::string_view parameter) override {
    // Built once, at the first call. It holds functions, not values, so each report reads the
    // state of its own moment. The keys are views, so a new one must be a literal or live as long
    // as the table.
    static const std::map<std::string_view, std::string (*)()> values = {
        {"activity_show", &ActivityShow},
        {"activity_rank", &ActivityRank},
        {"skill_takeeffect", [] { return std::to_string(events::UltimateInLevel::Instance().FiredCount()); }},
        {"restore_num", [] { return std::to_string(LevelRecord::RecordLevelRestoreTimes); }},
        {"double_state", [] { return boosters::BuffSystemManager::Instance().GetBuffStateES(); }},
        {"super_colorbomb_state", [] { return events::SuperColorActivityManager::Instance().ES_Level(); }},
        {"super_propeller_state",
         [] { return events::ActivitySuperPropellerMgr::Instance().GetSuperPropellerState(); }},
        {"super_card_state", [] { return events::ActivitySuperCardBuffMgr::Instance().GetSuperCardState(); }},
        {"result", [] { return level::InLevelEmotionHintManager::Instance().GetResultESParam(); }},
        {"game_start_extramoves_show",
         [] { return std::to_string(level::UICtrlExtraMove::ExtraMoveIsShowForEs); }},
        {"game_start_extramoves_btn_click",
         [] { return std::to_string(level::UICtrlExtraMove::ExtraMoveIsClickForEs); }},
        {"propeller_score",
         [] { return std::to_string(level::LevelPassedData::Instance().curLevelSquareScore.Get()); }},
        {"tennis_number",
         [] { return std::to_string(level::LevelPassedData::Instance().curLevelSameColorScore.Get()); }},
        {"one_hit_win_state",
         [] { return std::string(level::OneHitWinManager::Instance().IsOneHitWinLevel() ? "1" : "0"); }},
    };
    const auto value = values.find(parameter);
    // What a row returns is final, even if it is empty, so a name in the table hides the same name
    // further down.
    if (value != values.end()) return value->second();
    const std::string counted = level::CollectBlockHandler::Instance().Value(parameter);
    // An empty text from CollectBlockHandler means that it doesn't count this parameter. A count
    // of zero therefore has to arrive as text to be kept.
    return counted.empty() ? boosters::ReportValue(parameter) : counted;
  }
};

struct ForWindows : ui::UIServices {
  std::string StateName() override {
    // As with the level state, the number of the enum value serves as the name.
    return std::to_string(int(AppStateManager::Instance().CurrentStateType()));
  }
  std::string LoadingScreenName() override { return LoadingManager::Instance().GetCurrentMonoName(); }
};

struct ForSelfInfo : ui::SelfInfoServices {
  void OpenOwnHead(engine::Node& parent) override {
    // OpenUI can come back without a head, and then there is nothing to mark as the player's own.
    if (auto* head = home::UIItemCommonHead::OpenUI(&parent)) head->SetIsSelf(true);
  }
  engine::Asset<engine::Sprite> BadgePicture(int badgeId) override {
    // Badges are looked up in the same table as head icons, so their ids share one range of
    // numbers.
    return home::GameTable::HeadIconTableAsset.GetIcon(badgeId);
  }
  int TeamBadgeId() override { return TeamManager::Instance().GetAvatarBadge(); }
};

struct ForHomeBuffs : home::HomeBuffs {
  using Progress = home::HomeBuffState::Progress;
  // Gives no progress unless the buff is on the way, so the homepage can tell "no bar" from a bar
  // at zero.
  static std::optional<Progress> ProgressOf(activities::TimedBuffManager& buff) {
    if (!buff.IsOnTheWay()) return {};
    const int needed = buff.GetActivationLevelNum();
    // Capped at what is needed: 7 levels won of 5 needed are told as 5 of 5, and the bar can't run
    // over.
    return Progress{std::min(buff.GetProgress(), needed), needed};
  }
  // Gathers the state in one go from three managers, so the homepage gets a snapshot and has to
  // ask again for later changes.
  home::HomeBuffState State() override {
    const auto& buffs = boosters::BuffSystemManager::Instance();
    auto& coins = CoinBuffMgr::Instance();
    auto& collecting = ActivityBuffMgr::Instance();
    // Kept in a variable because it is used twice below: as the progress itself and as one of the
    // two reasons to show the coin icon.
    const auto coinProgress = ProgressOf(coins);
    const bool isDoubleByTime = buffs.GetDoubleStateNow() == boosters::DoubleStateKind::TimeBased;
    // The double state is cast by number, so DoubleStateKind and HomeBuffState::Double must keep
    // equal values for equal states. The named fields have to stay in the order in which
    // HomeBuffState declares them, or this doesn't compile.
    return {.CollectDouble = home::HomeBuffState::Double(int(buffs.GetDoubleStateNow())),
            .DoubleRemainTime = buffs.GetRepayBuffRemainSeconds(),
            .IsActivityBuffActive = collecting.IsBuffActive(),
            .ActivityRemainTime = collecting.GetBuffRemainTime(),
            .ActivityMultiSprite = isDoubleByTime ? "ui_activitybuff_x4" : "ui_activitybuff_x2",
            .ActivityProgress = ProgressOf(collecting),
            .HasCoinIcon = coins.IsBuffActive() || coinProgress,
            .CoinRemainTime = coins.GetBuffRemainTime(),
            .CoinProgress = coinProgress};
  }
  void PopCoinBuffMain(bool reopensLevelCard) override { CoinBuffMgr::Instance().PopMain(reopensLevelCard); }
  void PopActivityBuffMain(bool reopensLevelCard) override {
    ActivityBuffMgr::Instance().PopMain(reopensLevelCard);
  }
};

// The place that the player builds up lies behind home.
struct ForHome : home::AreaServices {
  static areas::MiniBuildManager& Build() { return areas::MiniBuildManager::Instance(); }
  bool HasScene() override { return areas::AreaScene::Instance().HasScene(); }
  void SetSpineRootActive(bool active) override { areas::AreaScene::Instance().SetSpineRootActive(active); }
  // The scene moves against the pages: half a page forward, 0.5, becomes -0.5.
  void MoveScene(float pages) override { areas::AreaScene::Instance().MoveScene(-pages); }
  // Whether there is a scene decides this too; no schedule is asked.
  bool IsOpenMiniBuildActivity() override { return HasScene(); }
  int CanBuildCount() override { return Build().CanBuildCount(); }
  bool CheckIsCanUnlockAreas() override { return Build().CheckIsCanUnlockAreas(); }
  bool IsFinishAllBuild() override { return Build().IsFinishAllBuild(); }
  void OnHomepageClickBuild() override { Build().OnHomepageClickBuild(); }
  void OpenMiniBuildForBuild() override { Build().OpenMiniBuildForBuild(); }
  void OpenCurrencyTips() override { areas::UICtrlCurrencyTips::OpenUI(); }
};

// Of an event that isn't there yet nobody knows when it comes.
struct ForPreviews : home::UpcomingEvents {
  // Finds the schedule of an event by its number and falls back to an empty one, so the methods
  // below need no test for a missing manager.
  static const activities::ActivitySchedule& ScheduleOf(int activity) {
    // Static because a reference to it is returned, which must stay valid after the call.
    static const activities::ActivitySchedule none(0);
    auto* manager = activities::TimeActivityControllerManager::Instance().GetActivityManager(activity);
    return manager ? manager->Schedule() : none;
  }
  bool IsUpcoming(int activity) override {
    // Either source is enough. An event known only to ActivityManagerController counts as
    // upcoming, yet its seconds and theme then come from the empty schedule, so callers have to
    // cope with both.
    return ScheduleOf(activity).IsActivityUpcoming() ||
           activities::ActivityManagerController::IsActivityUpcoming(activity);
  }
  double SecondsToOpening(int activity) override { return ScheduleOf(activity).GetUpcomingRemainSeconds(); }
  std::string ThemeId(int activity) override { return ScheduleOf(activity).GetUpcomingThemeId(); }
  std::vector<int> Excluding(int activity) override {
    return ScheduleOf(activity).GetUpComingMutuallyExclusiveActivityIds();
  }
};

struct ForLevelEvents : level::LevelEvents {
  bool IsChampionsClashOpen() override {
    return events::ChampionsClashActivityManager::Instance().IsActivityOpen();
  }
};

// Lets the areas steer the home screen around them. The tab window may be missing, and each method
// that uses it has an answer for that case.
struct ForAreas : areas::HomeShell {
  using Then = std::function<void()>;
  void HideIcons(Then then) override {
    home::UICtrlTab* shell = home::UICtrlTab::UICtrl();
    // Without the tab window there is no animation to wait for, so the continuation runs at once
    // and the caller still gets on. It must not be empty, as calling an empty std::function
    // throws.
    shell ? shell->PlayTabIconHideAnimation(std::move(then)) : then();
  }
  void ShowIcons(Then then) override {
    home::UICtrlTab* shell = home::UICtrlTab::UICtrl();
    // The same rule as in HideIcons: the continuation runs at once when there is no window, and
    // must not be empty.
    shell ? shell->PlayTabIconShowAnimation(std::move(then)) : then();
  }
  bool IsHomePage() override { return home::HomepageManager::Instance().IsHomePage(); }
  void GoToHomePage() override {
    // The page is changed by an event, not by a direct call, so this has an effect only if someone
    // listens.
    EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome);
  }
  void GoToAreasPage() override {
    EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enAreas);
  }
  engine::RectTransform* MiniBuildButton() override {
    const home::UICtrlHomepage* page = home::UICtrlTab::HomePageCtrl();
    // Null while the homepage isn't there, so the caller has to test the result before pointing at
    // the button.
    return page ? engine::RectTransform::Of(*page->MiniBuildButton()) : nullptr;
  }
};

}  // namespace

// Start doesn't wait for the window, so the caller goes on at once. The empty report keeps this
// notice out of the analytics.
void ShowProgressLost() { TellAtHome(910100, 910101, {}).Start(); }

// Installs the answers for the interfaces. The objects are static because SetCurrent is given
// their addresses, which must stay valid long after this function has returned. A new interface
// needs both a static object and its SetCurrent line.
void ConnectServices() {
  static ForHome forHome;
  static ForAreas forAreas;
  static ForPreviews forPreviews;
  static ForMissions forMissions;
  static ForHomeBuffs forHomeBuffs;
  static ForCore forCore;
  static ForPlayer forPlayer;
  static ForLevels forLevels;
  static ForLevelWindows forLevelWindows;
  static ForLevelEvents forLevelEvents;
  static ForReports forReports;
  static ForRewards forRewards;
  static ForObstacleInfos forObstacleInfos;
  static boosters::PlayersPreBoosters preBoosters;
  static ForWindows forWindows;
  static ForSelfInfo forSelfInfo;
  home::AreaServices::SetCurrent(&forHome);
  home::HomeBuffs::SetCurrent(&forHomeBuffs);
  areas::HomeShell::SetCurrent(&forAreas);
  home::UpcomingEvents::SetCurrent(&forPreviews);
  activities::MissionServices::SetCurrent(&forMissions);
  // These two come from other files but follow the same pattern: static here, then installed by
  // address.
  static StoredLevelRecord levelRecord;
  static config::ShippedTopics topics;
  config::RemoteTopics::SetCurrent(&topics);
  core::GameServices::SetCurrent(&forCore);
  player::PlayerServices::SetCurrent(&forPlayer);
  level::LevelVariants::SetCurrent(&forLevels);
  // The manager implements this interface itself, so the singleton is installed directly, without
  // a struct in between.
  home::InfiniteLevels::SetCurrent(&events::InfiniteLevelsManager::Instance());
  level::LevelServices::SetCurrent(&forLevelWindows);
  level::LevelEvents::SetCurrent(&forLevelEvents);
  level::ReportValues::SetCurrent(&forReports);
  level::ObstacleInfos::SetCurrent(&forObstacleInfos);
  level::PreBoosters::SetCurrent(&preBoosters);
  rewards::RewardServices::SetCurrent(&forRewards);
  ui::UIServices::SetCurrent(&forWindows);
  ui::SelfInfoServices::SetCurrent(&forSelfInfo);
  LevelRecord::SetCurrent(&levelRecord);
}

}  // namespace app
