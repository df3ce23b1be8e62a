// The windows before, during and after a level, as a player uses them.
#include <gmock/gmock.h>

#include "app/EventDispatcher.h"
#include "board/TiledMap.h"
#include "config/ContentSource.h"
#include "config/level/LevelSource.h"
#include "config/TableFormat.h"
#include "core/TimerManager.h"
#include "engine/content/Content.h"
#include "engine/loop/Loop.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/AddMovesManager.h"
#include "level/windows/GameCompleteManager.h"
#include "level/windows/LevelServices.h"
#include "level/windows/LevelWays.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/SaveDialogManager.h"
#include "level/windows/ScreenStage.h"
#include "level/windows/UICtrlAddFive.h"
#include "level/windows/UICtrlGame.h"
#include "level/windows/UICtrlGameComplete.h"
#include "level/windows/UICtrlGameCompleteFly.h"
#include "level/windows/UICtrlGameFailed.h"
#include "level/windows/UICtrlHalfWayQuit.h"
#include "level/windows/UICtrlMenuPlay.h"
#include "player/User.h"
#include "support/BoardGame.h"
#include "support/TemporaryFolder.h"
#include "support/Windows.h"

namespace {

using namespace level;
using player::User;
using testing::ElementsAre;

constexpr const char* kLevel =
    "moves 9\ntarget red 3\ntarget blue 2\ncolors red green blue yellow\n"
    "board\ng b r y g\nr r g r b\ny b y b g\n. . . . .\n";

// Lives, adverts and events as a test wants them.
struct Services : LevelServices {
  bool hasLife = true, paysForAdvert = false;
  std::set<SaveDialogTypeEnum> atStake;
  int bought = 0;
  bool HasLife() override { return hasLife; }
  void ShowBuyLives() override { ++bought; }
  bool IsAdvertOffered(Place place) override { return paysForAdvert && place == Place::DoubleFrom; }
  bool IsAdvertReady(Place) override { return true; }
  void ShowAdvert(Place, std::function<void(bool)> answer) override { answer(true); }
  std::optional<SaveDialogCommonData> AtStake(SaveDialogTypeEnum type) override {
    if (!atStake.count(type)) return {};
    return SaveDialogCommonData{"ui_common_star", "3"};
  }
};

struct LevelWindowsTest : tests::Windows {
  tests::TemporaryFolder folder;
  Services services;
  LevelManager& level = LevelManager::Instance();
  std::string ways;  // that were taken

  LevelWindowsTest() {
    tests::LoadBoardTables();
    for (const char* name : {"AddMovesTable", "SaveDialogTable"}) LoadTable(name);
    LevelServices::SetCurrent(&services);
    Ways = {.PlayLevel = [this](int n) { ways += "play " + std::to_string(n); },
            .RetryLevel = [this] { ways += "retry"; },
            .LeaveToHome = [this] { ways += "home"; },
            .NextLevel = [this] { ways += "next"; }};
    level.SetLevel(MakeLevel(config::ParseLevel(kLevel), 12));
    engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) {
                                                      LevelManager::OnFixedUpdate();
                                                      core::TimerManager::Instance().OnFixedUpdate();
                                                    }});
  }
  ~LevelWindowsTest() override {
    ui::GUIManager::Instance().CloseAllUI();
    level.OnQuit(false);
    level.SetStage(nullptr);
    LevelServices::SetCurrent(nullptr);
    Ways = {};
    User::Reset();
  }
  static void LoadTable(const std::string& name) {
    const std::string path = "tables/" + name + ".json";
    const std::string bytes = config::EncodeContent(path, tests::ReadContent(path)).bytes;
    if (name == "AddMovesTable") {
      config::LoadTable(config::GameTable::AddMovesTableAsset, bytes);
    } else {
      config::LoadTable(config::GameTable::SaveDialogTableAsset, bytes);
    }
  }
  void PlayLastMove(const std::string& target) {
    std::string source = kLevel;
    source.replace(0, source.find("colors"), "moves 1\ntarget " + target + "\n");
    level.SetLevel(MakeLevel(config::ParseLevel(source), 12));
    BeginLevel();
    const board::TiledMap& map = level.Map();
    level.OnBeginDrag(map.BoardTopRow(), map.BoardLeftCol() + 2, board::Direction::Down);
  }
  static bool RunUntilShown(std::string_view name) {
    return engine::Loop::RunUntil([&] { return IsShown(name); }, 6000);
  }
  static int NodesShown(std::string_view name) {
    int count = 0;
    for (const auto& window : ui::GUIManager::Instance().UIList()) {
      for (auto* part : window->View()->GetNode().AllInChildren<engine::RectTransform>()) {
        count += part->GetNode().Name() == name;
      }
    }
    return count;
  }
  // The board stands under its screen, and the first move may be made.
  void BeginLevel() {
    ASSERT_TRUE(level.PrepareGame(1));
    level.SetStage(std::make_unique<ScreenStage>());
    UICtrlGame::OpenUI();
    level.PlayGame();
    Wait(4);
    ASSERT_TRUE(level.IsReady());
  }
};

TEST_F(LevelWindowsTest, TheStartCardLeadsIntoTheLevelOnce) {
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  EXPECT_EQ(TextOf("TitleTexts_simple"), "Level 12");
  EXPECT_EQ(TextOf("targetNum"), "3");
  PressBack();  // while it pops in
  Wait(0.5f);
  Click("NormalBtn");
  EXPECT_EQ(ways, "play 12");
  EXPECT_FALSE(IsShown("NormalBtn"));

  services.hasLife = false;
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  User::Instance().SelectedBoostList = {1};
  Wait(0.5f);
  Click("NormalBtn");
  EXPECT_EQ(ways, "play 12");
  EXPECT_EQ(services.bought, 1);
  EXPECT_TRUE(User::Instance().SelectedBoostList.empty());
}

TEST_F(LevelWindowsTest, TheTargetsAreShownBeforeTheFirstMove) {
  ASSERT_TRUE(level.PrepareGame(1));
  level.SetStage(std::make_unique<ScreenStage>());
  UICtrlGame::OpenUI();
  EXPECT_FALSE(IsShown("Limit_BitmapTxt"));
  level.PlayGame();
  Wait(0.5f);
  EXPECT_EQ(level.GameState(), board::LevelPlayState::enFlyAnim);
  EXPECT_EQ(TextOf("Limit_BitmapTxt"), "9");
  Wait(4);
  EXPECT_TRUE(level.IsReady());
  // Told once more, it doesn't begin anew.
  app::EventDispatcher::Notify(event::OnTargetTipsHasDone);
  EXPECT_TRUE(level.IsReady());
}

// The second row gets four strawberries.
TEST_F(LevelWindowsTest, AWonLevelEndsWithItsReward) {
  PlayLastMove("red 3");
  EXPECT_TRUE(RunUntilShown("GetCoinMono"));
  EXPECT_EQ(level.State, board::CurLevelState::Win);
  EXPECT_EQ(TextOf("GetCoinMono"), std::to_string(level.GetCurrentLevelCoinCount()));
  Wait(0.5f);
  Click("NormalBtn");
  EXPECT_EQ(ways, "next");
}

TEST_F(LevelWindowsTest, ALevelWithoutMovesIsLostOnceTheyAreDeclined) {
  PlayLastMove("red 99");
  EXPECT_TRUE(RunUntilShown("ShowPos"));  // the word that says so
  EXPECT_TRUE(RunUntilShown("RewardRoot_rect"));
  EXPECT_EQ(level.State, board::CurLevelState::None);
  Wait(0.5f);
  Click("CloseBtn");
  Wait(0.1f);
  EXPECT_EQ(level.State, board::CurLevelState::Lose);
  EXPECT_TRUE(level.IsOver());
}

TEST_F(LevelWindowsTest, MovesAreOfferedFiveTimesAtMost) {
  User::Instance().CurLevelGetExtraStepCount = 5;
  PlayLastMove("red 99");
  EXPECT_TRUE(engine::Loop::RunUntil([this] { return level.IsOver(); }, 6000));
  EXPECT_EQ(level.State, board::CurLevelState::Lose);
  EXPECT_FALSE(IsShown("RewardRoot_rect"));
  User::Instance().CurLevelGetExtraStepCount = 0;
}

TEST_F(LevelWindowsTest, CoinsOfAWinRaiseTheCounterAtHome) {
  ASSERT_TRUE(level.PrepareGame(1));
  level.CollectCoin = 30;
  GameCompleteManager::Instance().CheckReward();
  level.OnQuit(true);
  User::Instance().Gems = 130;
  engine::Node* counter = engine::Node::Create("Counter");
  auto* label = counter->Add<ui::SimpleTextMeshPro>();
  int next = 0;
  UICtrlGameCompleteFly::ShowFlyWindow(*counter, [&] { ++next; });
  EXPECT_EQ(*label->text, "100");
  EXPECT_EQ(next, 0);
  Wait(3);
  EXPECT_EQ(*label->text, "130");
  EXPECT_EQ(next, 1);
  UICtrlGameCompleteFly::ShowFlyWindow(*counter, [&] { ++next; });  // they were shown
  EXPECT_EQ(next, 2);
  EXPECT_EQ(*label->text, "130");
}

TEST_F(LevelWindowsTest, MovesArriveInFiveParts) {
  BeginLevel();
  std::vector<int> seen{level.CurrentLevelLimit()};
  app::EventDispatcher::Notify(event::OnGettedAddFiveRevard, 12, true);
  for (int i = 0; i < 100; ++i) {
    Step();
    if (level.CurrentLevelLimit() != seen.back()) seen.push_back(level.CurrentLevelLimit());
  }
  EXPECT_THAT(seen, ElementsAre(9, 11, 13, 15, 17, 21));
  EXPECT_EQ(level.AwardMoves, 12);
  EXPECT_EQ(TextOf("Limit_BitmapTxt"), "21");
}

TEST_F(LevelWindowsTest, GoingOnIsPaidOnceAndAnsweredOnce) {
  BeginLevel();
  User& user = User::Instance();
  std::string answers;
  const auto answer = [&](bool taken) { answers += taken ? "taken " : "declined "; };

  user.Gems = 1000;
  level.Stage().OfferMoves(answer);
  Wait(0.5f);
  Click("NormalBtn");
  Wait(2);
  EXPECT_EQ(user.Gems, 100);
  EXPECT_EQ(level.CurrentLevelLimit(), 14);
  EXPECT_EQ(answers, "taken ");

  level.Stage().OfferMoves(answer);  // and now the player is too poor
  Wait(0.5f);
  Click("NormalBtn");
  EXPECT_EQ(user.Gems, 100);
  EXPECT_TRUE(IsShown("RewardRoot_rect"));
  Click("CloseBtn");
  EXPECT_EQ(answers, "taken declined ");
  EXPECT_FALSE(IsShown("RewardRoot_rect"));
}

TEST_F(LevelWindowsTest, GivingUpNamesWhatWouldBeLostFirst) {
  BeginLevel();
  services.atStake = {SaveDialogTypeEnum::LevelStreak};
  UICtrlHalfWayQuit::OpenUI();
  Wait(0.5f);
  Click("GiveUpBtn");
  EXPECT_TRUE(IsShown("SaveDialogTxt"));
  Click("GiveUpBtn");  // too soon to have been read
  EXPECT_EQ(level.State, board::CurLevelState::None);
  Wait(0.6f);
  Click("GiveUpBtn");
  EXPECT_EQ(level.State, board::CurLevelState::GiveUp);
  EXPECT_FALSE(IsShown("GiveUpBtn"));
}

TEST_F(LevelWindowsTest, WhatCountsMostIsNamed) {
  using enum SaveDialogTypeEnum;
  struct Case {
    std::set<SaveDialogTypeEnum> atStake;
    std::vector<SaveDialogTypeEnum> named;
  };
  for (const Case& c : {Case{{}, {}}, Case{{LevelStreak, AbyssalQuest}, {AbyssalQuest}},  // is always alone
                        Case{{StreakWinTop, LevelStreak}, {LevelStreak, StreakWinTop}},
                        Case{{SeasonUnlockBox, SeasonUnlockReward}, {SeasonUnlockBox}},
                        Case{{SeasonUnlockReward}, {SeasonUnlockReward}}}) {
    services.atStake = c.atStake;
    EXPECT_EQ(SaveDialogManager::Instance().ShouldShow(), !c.named.empty());
    std::vector<SaveDialogTypeEnum> named;
    for (const auto& entry : SaveDialogManager::Instance().SavaDialogList()) named.push_back(entry.type);
    EXPECT_EQ(named, c.named);
  }
}

TEST_F(LevelWindowsTest, ALostLevelShowsWhatWasReached) {
  ASSERT_TRUE(level.PrepareGame(1));
  (*level.TargetDataList)[0].needCollect = 0;
  UICtrlGameFailed::OpenUI();
  EXPECT_THAT(NodesShown("check"), 1);
  EXPECT_THAT(NodesShown("uncheck"), 1);
  Wait(0.5f);
  services.hasLife = false;
  Click("NormalBtn");
  EXPECT_EQ(ways, "");
  EXPECT_EQ(services.bought, 1);
  services.hasLife = true;
  Click("NormalBtn");
  EXPECT_EQ(ways, "retry");
}

TEST_F(LevelWindowsTest, AnAdvertDoublesTheCoinsOfAWin) {
  ASSERT_TRUE(level.PrepareGame(1));
  level.CollectCoin = 40;
  level.OpenLevel = 20;  // from here on adverts are offered
  services.paysForAdvert = true;
  User& user = User::Instance();
  user.Gems = 7;
  UICtrlGameComplete::OpenUI();
  Wait(1);
  EXPECT_EQ(TextOf("GetCoinMono"), "40");
  Click("ADBtn");
  Wait(3);
  EXPECT_EQ(user.Gems, 47);
  EXPECT_EQ(GameCompleteManager::Instance().TotalRewardCoinCount(), 80);
  EXPECT_EQ(ways, "next");
}

TEST(AddMovesManagerTest, MoreFailuresGiveMoreMoves) {
  const std::vector<int> times{0, 2, 3, 4};
  for (const auto& [failures, index] : {std::pair{0, 0}, {1, 0}, {2, 1}, {3, 2}, {9, 3}}) {
    EXPECT_EQ(AddMovesManager::IndexOfFailedTimes(times, failures), index) << failures;
  }
  EXPECT_EQ(AddMovesManager::GetSecondGroupName(4), "Add_5th");
  EXPECT_EQ(AddMovesManager::GetSecondGroupName(5), "Add_1st");
}

}  // namespace
