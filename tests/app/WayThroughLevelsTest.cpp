// The whole way as a player takes it, unseen: from home into a level, through it, and on to the next.
#include "activities/families/TimeSyntaxActivityManagerBase.h"
#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "app/LevelRecord.h"
#include "areas/MiniBuildManager.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "boosters/use/UICtrlUseBoostInGame.h"
#include "config/level/TargetData.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/loop/Loop.h"
#include "engine/window/Window.h"
#include "events/welcomeback/RewardBackManager.h"
#include "home/icons/HomePageIconManager.h"
#include "level/AfterLevel.h"
#include "level/LevelManager.h"
#include "level/RecordLevelData.h"
#include "level/windows/screen/BoardPlaces.h"
#include "player/DailyGift.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "support/Server.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

using app::AppStateManager;
using engine::Loop;
using level::LevelManager;
using player::User;
using tests::Windows;

struct WayThroughLevelsTest : tests::WholeGame {
  using WholeGame::WholeGame;
  static bool EnterLevelOne() { return EnterLevel(1); }
  // One more of the first target is enough; until the card of the won level stands there.
  static void Win() {
    const int next = User::Instance().MaxLevel + 1;
    auto& targets = *LevelManager::Instance().TargetDataList;
    for (auto& target : targets) target.needCollect = &target == &targets.front();
    for (int i = 0; i < 12 && User::Instance().MaxLevel < next; ++i) Move();
    ASSERT_TRUE(Comes([next] { return User::Instance().MaxLevel == next; }));
    LeaveFirstWinPage();
    ASSERT_TRUE(Comes([] { return Windows::IsShown("GetCoinMono"); }));
    Windows::Wait(2);
  }
  // It comes before the card, once a day.
  static void LeaveFirstWinPage() {
    ASSERT_TRUE(
        Comes([] { return Windows::IsShown("ContinueButton_btn") || Windows::IsShown("GetCoinMono"); }));
    Windows::Wait(1);
    if (Windows::IsShown("ContinueButton_btn")) Windows::Click("ContinueButton_btn");
  }
  static void GoHome() {
    Windows::Click("NormalBtn");
    ASSERT_TRUE(Comes([] { return AppStateManager::Instance().IsMainState(); }));
  }
  // After the first level a new player hears what the diamonds are for, and is led to the hammer.
  static void BuildTheFirst() {
    const auto& build = areas::MiniBuildManager::Instance();
    Windows::Click("OK_Button");
    Windows::Wait(2);
    Windows::Click("BuildIconNormal");
    Windows::Wait(2);
    Windows::Click("BuildBtn");
    EXPECT_EQ(build.CurAreasFinishTaskCount(), 1);
    EXPECT_EQ(build.GetCurrencyCount(), 0);
    Windows::Wait(8);
    Windows::Click("BackBtn");
    Windows::Wait(2);
  }
  // The last one, which doesn't win; then more are on offer.
  static void RunOutOfMoves() {
    LevelManager::Instance().SetCurrentLevelLimit(1);
    for (auto& target : *LevelManager::Instance().TargetDataList) target.needCollect = 999;
    Move();
    ASSERT_TRUE(Comes([] { return Windows::IsShown("NormalBtn"); }));
    Windows::Wait(2);
  }
};

TEST_F(WayThroughLevelsTest, AWonLevelLeadsToTheNext) {
  ASSERT_TRUE(EnterLevelOne());
  const int coins = User::Instance().Gems;
  Win();
  const int reward = LevelManager::Instance().GetCurrentLevelCoinCount();
  EXPECT_GT(reward, 0);
  GoHome();
  EXPECT_EQ(User::Instance().MaxLevel, 2);
  EXPECT_EQ(User::Instance().Gems, coins);
  Windows::Wait(5);  // what was won flies to its counters
  EXPECT_EQ(User::Instance().Gems, coins + reward);
  EXPECT_EQ(User::Instance().Lives, 5) << "a win gives back what the try cost";
  BuildTheFirst();
  EXPECT_TRUE(EnterLevel(2));
}

// Won, then lost until no life is left, bought new ones, and won: twice over.
TEST_F(WayThroughLevelsTest, TheWayGoesRoundAndRound) {
  User& user = User::Instance();
  user.Gems = 10'000;
  user.FixAppTime(user.AppTime.Get().Date().AddSeconds(12 * 3600));  // hours are played: not beyond midnight
  user.ClaimFreeLiveTime = player::Today();                          // today's gift was taken
  for (int level : {1, 3}) {
    SCOPED_TRACE(level);
    ASSERT_TRUE(EnterLevel(level));
    Win();
    GoHome();
    Windows::Wait(5);
    if (level == 1) BuildTheFirst();
    ASSERT_TRUE(EnterLevel(level + 1));
    for (int lives = 4; lives >= 0; --lives) {
      EXPECT_EQ(user.Lives, lives);
      RunOutOfMoves();
      Windows::Click("CloseBtn");  // no more moves, thank you
      Windows::Wait(2);
      Windows::Click("NormalBtn");  // once more
      ASSERT_TRUE(lives == 0 || LevelBegins(level + 1));
    }
    Windows::Wait(1);
    Windows::Click("PayBtn_btn");
    Windows::Wait(3);
    Windows::Click("NormalBtn");
    ASSERT_TRUE(LevelBegins(level + 1));
    Win();
    GoHome();
    Windows::Wait(5);
    EXPECT_EQ(user.Lives, 5);
    EXPECT_EQ(user.MaxLevel, level + 2);
  }
}

TEST_F(WayThroughLevelsTest, FiveMoreMovesCarryOnALostLevel) {
  ASSERT_TRUE(EnterLevelOne());
  LevelManager& level = LevelManager::Instance();
  const int coins = User::Instance().Gems;
  RunOutOfMoves();
  Windows::Click("NormalBtn");
  Windows::Wait(3);
  EXPECT_EQ(level.CurrentLevelLimit(), 5);
  EXPECT_TRUE(level.IsReady());
  EXPECT_LT(User::Instance().Gems, coins);
}

TEST_F(WayThroughLevelsTest, ALostLevelCanBeTriedAgain) {
  ASSERT_TRUE(EnterLevelOne());
  LevelManager& level = LevelManager::Instance();
  const int moves = level.CurrentLevelLimit();
  RunOutOfMoves();
  Windows::Click("CloseBtn");  // no more moves, thank you
  Windows::Wait(2);
  EXPECT_EQ(User::Instance().TotalFailCount, 1);
  Windows::Click("NormalBtn");
  ASSERT_TRUE(LevelBegins(1));
  EXPECT_EQ(User::Instance().Lives, 3) << "two tries";
  EXPECT_EQ(level.CurrentLevelLimit(), moves);
  EXPECT_EQ(User::Instance().MaxLevel, 1);
}

// A gift once a day, then a refill; either leads on to what the player wanted.
TEST_F(WayThroughLevelsTest, WithoutLivesThereAreWaysToGoOn) {
  User& user = User::Instance();
  user.Lives = 0;
  const auto play = [] {
    Windows::Click("gameLevel_Button");
    Windows::Wait(1);
    Windows::Click("NormalBtn");  // of the card before the level
    Windows::Wait(2);
  };
  play();
  Windows::Click("NormalBtn");  // of the gift
  ASSERT_TRUE(LevelBegins(1));
  app::LeaveToHome();
  ASSERT_TRUE(Comes([] { return AppStateManager::Instance().IsMainState(); }));
  user.UnlimitedLifeTime = 0;
  Windows::Wait(2);
  play();
  Windows::Click("PayBtn_btn");
  Windows::Wait(3);
  EXPECT_EQ(user.Lives, 5);
  Windows::Click("NormalBtn");  // of the card, which has come back
  EXPECT_TRUE(LevelBegins(1));
  EXPECT_EQ(user.Lives, 4);
}

TEST_F(WayThroughLevelsTest, ALostLevelCanBeTriedAgainWithBoughtLives) {
  ASSERT_TRUE(EnterLevelOne());
  RunOutOfMoves();
  Windows::Click("CloseBtn");  // no more moves, thank you
  Windows::Wait(2);
  User::Instance().Lives = 0;
  User::Instance().ClaimFreeLiveTime = player::Today();
  Windows::Click("NormalBtn");
  Windows::Wait(1);
  Windows::Click("PayBtn_btn");
  Windows::Wait(3);
  Windows::Click("NormalBtn");
  EXPECT_TRUE(LevelBegins(1));
  EXPECT_EQ(User::Instance().Lives, 4);
}

TEST_F(WayThroughLevelsTest, OnTheWayHomeItIsTooLateToTryAgain) {
  ASSERT_TRUE(EnterLevelOne());
  app::LeaveToHome();
  app::RetryLevel();  // two buttons at once
  EXPECT_TRUE(Comes([] { return !AppStateManager::Instance().IsGamePlayState(); }));
  EXPECT_TRUE(AppStateManager::Instance().IsMainState());
}

TEST_F(WayThroughLevelsTest, HomesWindowsStayAtHome) {
  ui::GUIManager::Instance().OpenUI("UICtrlCommonConfirmTip");
  Windows::Wait(1);
  app::PlayLevel(1);
  ASSERT_TRUE(LevelBegins(1));
  EXPECT_EQ(ui::GUIManager::Instance().GetUI("UICtrlCommonConfirmTip"), nullptr);
}

TEST_F(WayThroughLevelsTest, TheWholeBoardIsSeenWhateverTheWindowBecomes) {
  ASSERT_TRUE(EnterLevelOne());
  const engine::Vec2 before = engine::Window::Size();
  const engine::Camera& camera = *app::AppFacade::Instance().Camera2D();
  const board::TiledMap& map = LevelManager::Instance().Map();
  const auto* hammer =
      config::GameTable::BoostProductTableAsset.Lookup(boosters::BoostProductId::HammerMallet);
  ASSERT_TRUE(boosters::UICtrlUseBoostInGame::OpenUI({hammer, &map.Mono()->GetNode()}));
  const auto& aim = *boosters::UICtrlUseBoostInGame::UICtrl()->View();
  for (engine::Vec2 size : {engine::Vec2{2048, 1536}, {1536, 2048}, {1080, 2400}, {600, 600}}) {
    engine::Window::SetSize(size);
    Windows::Step(20);
    for (const auto& tiled : map.TiledArray()) {
      if (!tiled->IsValidTiled()) continue;
      EXPECT_FALSE(aim.bg_Image->IsHit(level::PlaceOf(*tiled, aim).Center())) << size.x << ", a cell is dark";
    }
    const engine::Rect seen = camera.View();
    EXPECT_GT(seen.width, map.BoardWorldWidth()) << size.x;
    EXPECT_GT(seen.height, map.BoardWorldHeight() * 1.3f) << size.x << ", and the panels above and below";
    EXPECT_LE(camera.PixelRect().width, size.y * 0.8f) << size.x;
  }
  engine::Window::SetSize(before);
  Windows::Step(5);
}

// --- the guide to building ---

// What waits behind a guide waits for the tap that the guide wants, so it must not be in its way.
TEST_F(WayThroughLevelsTest, TheGuideToBuildingEndsWhateverPopUpWaits) {
  ASSERT_TRUE(EnterLevelOne());
  Win();
  GoHome();
  Windows::Wait(5);
  Windows::PressBack();  // answers the first word about it, too
  Windows::Wait(2);
  ASSERT_TRUE(ui::CommonGuideHelper::IsType(ui::EnGuideType::enMiniBuildBtnClick));
  constexpr auto kOther = ui::UIPopDefinitionEnum::REWARD_THOUSAND;
  ui::AutoPopUIManager::Instance().OpenUI<ui::UICtrlCommonConfirmTip>(kOther);
  Windows::Wait(1);
  Windows::Click("BuildIconNormal");
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  ui::AutoPopUIManager::Instance().CancelUI(kOther);
}

TEST_F(WayThroughLevelsTest, WhoClosesTheGameAtTheGuideToBuildingIsLedThereAgain) {
  const auto isLedThere = [] { return ui::CommonGuideHelper::IsType(ui::EnGuideType::enMiniBuildBtnClick); };
  ASSERT_TRUE(EnterLevelOne());
  Win();
  GoHome();
  Windows::Wait(5);
  Windows::PressBack();
  Windows::Wait(2);
  ASSERT_TRUE(isLedThere());
  End();
  Start(true);
  Windows::Wait(8);
  EXPECT_TRUE(isLedThere());
}

// --- the first screen ---

struct FirstScreenTest : WayThroughLevelsTest {
  FirstScreenTest() : WayThroughLevelsTest(false) {}
};

TEST_F(FirstScreenTest, ANewPlayerPlaysAtOnceAndThenComesHome) {
  EXPECT_TRUE(AppStateManager::Instance().IsGamePlayState());
  ASSERT_TRUE(LevelBegins(1));
  app::LeaveToHome();
  EXPECT_TRUE(Comes([] { return AppStateManager::Instance().IsMainState(); }));
}

struct CutOffLevel : app::LevelRecord {
  explicit CutOffLevel(int level) : found{.LevelId = level} { SetCurrent(this); }
  ~CutOffLevel() override { SetCurrent(nullptr); }
  const level::RecordLevelData* Interrupted() override { return isKept ? &found : nullptr; }
  void Delete() override { isKept = false; }
  level::RecordLevelData found;
  bool isKept = true;
};

// Otherwise the next start of the program would try it again.
TEST_F(WayThroughLevelsTest, ALevelThatCantBeBuiltIsForgottenAndLeadsHome) {
  CutOffLevel record(9999);
  engine::LogCapture log;
  LevelManager::Instance().SetLevel({});
  AppStateManager::Instance().SwitchState(app::ENState::enRecordData);
  EXPECT_TRUE(log.Has("RecordLevelId = 9999"));
  EXPECT_FALSE(record.isKept);
  EXPECT_FALSE(AppStateManager::Instance().IsMainState());
  // After a second on the wall, in which the player sees that something is wrong.
  EXPECT_TRUE(Loop::RunUntil([] { return AppStateManager::Instance().IsMainState(); }, 20'000'000));
  EXPECT_TRUE(User::Instance().LastLevelIsFinish);
}

// An event whose window can't be shown, between a level and what follows it.
bool s_isBroken = false;
const core::Registration<level::AfterLevelList> s_brokenEvent([](level::AfterLevelList& shown) {
  shown.push_back([](bool, const std::function<void()>&) {
    if (std::exchange(s_isBroken, false)) throw std::runtime_error("no template");
    return false;
  });
});

TEST_F(WayThroughLevelsTest, WhateverFailsAfterALevelLeadsHome) {
  for (const bool isWon : {true, false}) {
    ASSERT_TRUE(EnterLevel(User::Instance().MaxLevel));
    s_isBroken = true;
    if (isWon) {
      Win();
      Windows::Click("NormalBtn");
    } else {
      RunOutOfMoves();
      Windows::Click("CloseBtn");
    }
    EXPECT_TRUE(Comes([] { return IsAtHome(); }));
    EXPECT_FALSE(s_isBroken);
    Windows::Wait(5);
    if (isWon) BuildTheFirst();
  }
}

// --- a level in which the game was closed ---

struct ClosedGameTest : WayThroughLevelsTest {
  ClosedGameTest() : WayThroughLevelsTest(true, 18) {}
};

TEST_F(ClosedGameTest, ItsLevelBringsToEventsWhatOthersDo) {
  const auto seasonPoints = [] {
    const User& user = User::Instance();
    return user.SeasonActivityRewardLevel * 1000 + user.SeasonActivityIntegralCount;
  };
  app::ChooseLevel(18);
  AppStateManager::Instance().SwitchState(app::ENState::enPrepare);
  ASSERT_TRUE(LevelBegins(18));
  Move();
  Windows::Wait(1);
  End();
  home::HomePageIconManager::Instance().RegisterAll({});  // a new process knows none yet
  Start(false);
  ASSERT_TRUE(LevelBegins(18));
  const int before = seasonPoints();
  Win();
  EXPECT_GT(seasonPoints(), before);
}

// He was away for more than a week, and finds his level first.
TEST_F(ClosedGameTest, ItsLevelTakesNoWelcomeAway) {
  app::ChooseLevel(18);
  AppStateManager::Instance().SwitchState(app::ENState::enPrepare);
  ASSERT_TRUE(LevelBegins(18));
  Move();
  Windows::Wait(1);
  End();
  events::BackGiftData::Instance().Clear();
  const tests::SilentServer server;  // it tells the time only later
  const core::StoppedClock later(core::DateTime::UtcNow().AddDays(8));
  Start(false);
  ASSERT_TRUE(LevelBegins(18));
  for (int i = 0; i < 2; ++i) User::Instance().StoreAll();  // the game is paused
  User::Instance().FixAppTime(core::DateTime::UtcNow());
  app::LeaveToHome();  // where it is soon known whether he has played elsewhere
  EXPECT_TRUE(Comes([] { return events::BackGiftData::Instance().RewardList.Count() == 7; }));
}

// The game was killed before the first had landed.
TEST_F(WayThroughLevelsTest, AnEventThatPaysAsTheGameStartsLeavesWhatWasParked) {
  struct {
    void OnRow(int row) {
      if (row == 1602) rewards::DelayRewardManager::Instance().AddDelayReward(Coins(5));
    }
    static rewards::DelayRewardData Coins(int count) {
      return {.BoosterID = rewards::BoostProductId::Coin, .BoosterCount = count, .FromWay = "an event"};
    }
  } event;
  const auto listener = engine::On<&decltype(event)::OnRow>(&event);
  const int coins = User::Instance().Gems;
  User::Instance().UserDelayRewardFormatStr = engine::ToJson(std::vector{event.Coins(100)}).Dump();
  End();
  core::EventDispatcher::AddListener(activities::event::OnTimeSyntaxActivityInitData, listener);
  Start(true);
  core::EventDispatcher::RemoveListener(activities::event::OnTimeSyntaxActivityInitData, listener);
  EXPECT_EQ(User::Instance().Gems, coins + 105);
}

}  // namespace
