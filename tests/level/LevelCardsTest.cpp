// The boosters on the cards before and after a level, and the settings during it.
#include <gmock/gmock.h>

#include <limits>

#include "app/StoredLevelRecord.h"
#include "config/RemoteConfig.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/loop/Time.h"
#include "events/supercolorbomb/SuperColorActivityManager.h"
#include "level/GameAcceleration.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/UICtrlSettings.h"
#include "rewards/BackpackManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "rewards/ui/RewardWindows.h"
#include "support/AdvertFilms.h"
#include "support/LevelWindows.h"
#include "support/Player.h"
#include "ui/guides/CommonGuideHelper.h"

namespace {

using namespace level;
using rewards::BackpackManager;
using testing::ElementsAre;
namespace BoostProductId = rewards::BoostProductId;

// Opens the cards before and after a level and the settings during it, and uses them as a player
// does, by clicks on named buttons. What comes of it is read from Way, which tells whether the
// level was entered, and from the user's lives, chosen boosters and free boosters. These data are
// shared with the game, so the fixture first sets the remote switches, the level and the backpack,
// and each test adds only what it needs. Most tests wait after opening a window, so that it stands
// before it is clicked.
constexpr int kUnlimitedColorBomb = 12, kUnlimitedBomb = 13;

struct LevelCardsTest : tests::LevelWindows {
  // This refers to the game's own list, not to a copy, so the constructor has to empty it.
  storage::StorageList<int>& freeBoosters = app::LevelRecordData::Instance().freeBoosters;

  LevelCardsTest() {
    engine::Content::AddBuiltIn("tables/remoteconfig", config::RemoteConfig::Encode(R"({
        "BoosterPreADSwitch": true, "BoosterPreADNewType": true,
        "BoostPreGameRemindSwitch": true, "BoostPreGameRemindMinLevel": 1, "BoostPreGameRemindContinuousFail": 3})"));
    user.MaxLevel = 12;
    freeBoosters.Clear();
    BackpackManager::Instance().Init();
  }
  static void Give(int booster) { BackpackManager::Instance().UnlockAndAddItem(booster, 1, "test"); }
  // Boosters of the card that jump for attention within two seconds, one after the other.
  static std::string Reminders() {
    std::string reminded;
    // 125 steps of 16 milliseconds make up the two seconds.
    for (int i = 0; i < 125; ++i) {
      Step();
      for (const char* name : {"Line", "Bomb", "SameColor"}) {
        const engine::Node* place = Find(name);
        const engine::Node* button = place ? place->FindDeep("click_Btn") : nullptr;
        // A name is noted the first time its button grows beyond the limit, so the text gives the
        // order of the first jumps, and later jumps add nothing. Boosters that are not on the card
        // are passed over.
        if (button && button->LocalScale().x > kJump && reminded.find(name) == std::string::npos)
          reminded += name + std::string(" ");
      }
    }
    return reminded;
  }
  static constexpr float kJump = 1.09f;  // one that costs nothing moves less
};

TEST_F(LevelCardsTest, BoostersRemindAPlayerWhoKeepsFailing) {
  for (int booster : {BoostProductId::SameColor, BoostProductId::FirecrackerAndBomb, BoostProductId::Rockets})
    Give(booster);
  struct Case {
    int failures;
    std::vector<int> selected;
    int given;
    const char* reminded;
  };
  // Two failures are one too few for the configured 3. With three all boosters jump, unless one is
  // already chosen. An unlimited bomb costs nothing, so it stays under the limit and only the
  // other two are noted. That case comes last because nothing in the loop takes the booster away
  // again.
  for (const Case& c :
       {Case{2, {}, 0, ""}, Case{3, {}, 0, "Line Bomb SameColor "}, Case{3, {BoostProductId::Rockets}, 0, ""},
        Case{3, {}, kUnlimitedBomb, "Line SameColor "}}) {
    user.MaxLevelFailCount() = c.failures;
    user.SelectedBoostList = c.selected;
    if (c.given) Give(c.given);
    UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
    EXPECT_EQ(Reminders(), c.reminded);
    Click("CloseBtn_btn");
    Wait(0.5f);
  }
}

TEST_F(LevelCardsTest, AnAdvertThatComesToNothingLeavesTheWayIn) {
  Give(kUnlimitedColorBomb);
  tests::AdvertFilms films;
  // The film ends without counting as watched. The offer then disappears and no level begins by
  // itself, but the usual button still works and takes the unlimited booster along.
  films.areWatched = false;
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("ADBtn");
  Wait(2);
  EXPECT_FALSE(IsShown("ADBtn"));
  EXPECT_EQ(Way(), "");
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
  EXPECT_EQ(user.SelectedBoostList, std::vector{kUnlimitedColorBomb});
}

TEST_F(LevelCardsTest, AHintThatNobodyHasSeenComesWithTheNextCard) {
  const auto isDue = [] {
    return ui::CommonGuideHelper::IsType(ui::EnGuideType::enSuperColorMenuPlayPreWarm);
  };
  // One level before the event starts is where its announcement belongs.
  user.MaxLevel = events::Poster_SuperColor::Instance().StartLevel() - 1;
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  ASSERT_TRUE(engine::Loop::RunUntil(isDue, 600)) << "he looks around first";
  // The card is closed as soon as the hint is due, so nobody has read it. It must vanish with the
  // card and still come with the next one, which means that becoming due doesn't count as seen.
  Click("CloseBtn_btn");
  EXPECT_FALSE(UICtrlMenuPlayBase::UICtrl() && UICtrlMenuPlayBase::UICtrl()->IsActive());
  Wait(2);
  EXPECT_FALSE(isDue());
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(2);
  EXPECT_TRUE(isDue());
  // The guide is shared by all tests and would otherwise stay open for the next.
  ui::CommonGuideHelper::TryCloseGuide();
}

// An event's progress, which explains itself once the card stands.
struct GuidedProgress : EventPanel {
  // The window makes and owns the panel, so a test can't reach it. Static flags let the test steer
  // it from outside.
  static inline bool isOpen = false, isGuiding = false;
  engine::Node* Root() override { return nullptr; }
  void OnWindowOpened() override { isGuiding = true; }
  bool IsGuiding() override { return isGuiding; }
};
// This adds the panel for all tests of the program. It gives nothing while isOpen is false, so the
// other tests see no such progress; the test that sets the flag has to clear it at its end.
const core::Registration<EventPanelList> s_guidedProgress([](EventPanelList& panels) {
  panels.Add(EventPanelKind::BuffProgress, [](PopPositionType, engine::Node&) -> EventPanelPtr {
    return GuidedProgress::isOpen ? std::make_unique<GuidedProgress>() : nullptr;
  });
});

TEST_F(LevelCardsTest, DucksOfAllBoardsAreOneTarget) {
  level.SetLevel(MakeLevel(config::ParseLevel(tests::ReadContent("levels/000138.txt")), 138));
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  EXPECT_EQ(TextOf("targetNum"), "6");
}

TEST_F(LevelCardsTest, TheCardWaitsForAnEventsProgressToExplainItself) {
  GuidedProgress::isOpen = true;
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  EXPECT_TRUE(IsShown("TargetGroupBorad")) << "the goal stands above it";
  Wait(0.5f);
  // While the panel explains itself, neither the start button nor going back may have an effect.
  // The same click enters the level once isGuiding is false.
  Click("NormalBtn");
  PressBack();
  EXPECT_EQ(Way(), "");
  GuidedProgress::isGuiding = false;
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
  GuidedProgress::isOpen = false;
}

TEST_F(LevelCardsTest, TheCardComesBackOnlyIfItHasMadeRoomForAPage) {
  const auto isShown = [] {
    const auto* card = UICtrlMenuPlayBase::UICtrl();
    return card && card->IsActive();
  };
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  // The card hides itself for the page and so returns with it. After the player has closed the
  // card, the same event must not bring it back.
  core::EventDispatcher::Notify(level::event::OnClickBuffProgressInfo);
  EXPECT_FALSE(isShown());
  core::EventDispatcher::Notify(level::event::OnActivityInfoPageReturn);
  EXPECT_TRUE(isShown());
  Wait(1);
  Click("CloseBtn_btn");
  Wait(1);
  core::EventDispatcher::Notify(
      level::event::OnActivityInfoPageReturn);  // of a page that an icon at home has opened
  EXPECT_FALSE(isShown());
}

TEST_F(LevelCardsTest, TheFreeLifePaysForAnotherTry) {
  tests::LoadTables({"FreeLiveTable", "RewardTable"});
  user.AppTime = core::DateTime::UtcNow();
  user.Lives = 0;
  ASSERT_TRUE(level.PrepareGame(1));
  UICtrlGameFailed::OpenUI();
  Wait(1);
  // Without lives this click leads to the free life instead of the level. The second click is on
  // the reward's window, and the try begins from there.
  Click("NormalBtn");
  EXPECT_EQ(Way(), "");
  Wait(1);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  Click("NormalBtn");
  Wait(2);
  EXPECT_EQ(Way(), "level");
}

TEST_F(LevelCardsTest, TheFreeLifeTakesTheBoostersAlongThatTheCardShows) {
  tests::LoadTables({"FreeLiveTable", "RewardTable"});
  user.AppTime = core::DateTime::UtcNow();
  user.Lives = 0;
  Give(kUnlimitedColorBomb);
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("NormalBtn");
  Wait(1);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  Click("NormalBtn");
  Wait(2);
  EXPECT_EQ(Way(), "level");
  // The way leads through the reward's window, and the choice made on the card must survive that
  // detour.
  EXPECT_EQ(user.SelectedBoostList, std::vector{kUnlimitedColorBomb});
}

TEST_F(LevelCardsTest, ABoosterForAnAdvertLeavesTheLevelToBePaid) {
  tests::AdvertFilms films;
  user.Lives = 1;
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("ADBtn");
  Wait(1);
  Click("ClickArea_obj");  // that shows which one
  EXPECT_EQ(Way(), "level");
  // The advert pays for the booster only, so the one life is still spent on the level.
  EXPECT_EQ(user.Lives, 0);
  EXPECT_EQ(freeBoosters.Count(), 1);

  // The first half has used the life and left a booster, so both are set back before the card is
  // opened again.
  user.Lives = 1;
  freeBoosters.Clear();
  // The card is destroyed while the film runs. The booster must be credited without it, so the
  // reward can't depend on the window that asked for it.
  films.meanwhile = [] { UICtrlMenuPlayBase::UICtrl()->DestroyImmediately(); };
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("ADBtn");
  Wait(1);
  EXPECT_EQ(freeBoosters.Count(), 1) << "for the next try";
}

TEST_F(LevelCardsTest, WhoseLivesRanOutDuringTheFilmIsOfferedSomeAndKeepsTheBooster) {
  tests::AdvertFilms films;
  user.Lives = 0;
  // Unlimited time lets him play with no lives at all. The film ends that time, so the lives must
  // be checked again after it: he is offered some, and the level doesn't begin.
  user.UnlimitedLifeTime = std::numeric_limits<int>::max();
  films.meanwhile = [this] { user.UnlimitedLifeTime = 0; };
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("ADBtn");
  Wait(1);
  Click("ClickArea_obj");
  EXPECT_EQ(Way(), "");
  ASSERT_TRUE(rewards::UICtrlLife::UICtrl());
  Wait(1);
  PressBack();
  EXPECT_EQ(freeBoosters.Count(), 1);
}

TEST_F(LevelCardsTest, TheSoundIsAsItsSwitchShows) {
  BeginLevel();
  user.Sound = 1;
  UICtrlSettings::OpenUI();
  Wait(0.5f);
  // The second click comes before the first has finished moving the switch. The picture and the
  // value must both end at on; a value above zero means on, one below zero off.
  Click("SoundGroup_obj");  // off, and on again before it has gone
  Click("SoundGroup_obj");
  EXPECT_FALSE(IsShown("SoundOff_obj"));
  Wait(0.5f);
  EXPECT_GT(user.Sound, 0);
  Click("SoundGroup_obj");
  // The window closes at once, without a wait, so the value must not depend on the switch having
  // come to rest.
  UICtrlSettings::CloseUI();
  EXPECT_LT(user.Sound, 0);
}

TEST_F(LevelCardsTest, TheSwitchesOfALevelLieOnTheirCard) {
  user.IsVibrateSupport = true;  // then they are five
  BeginLevel();
  UICtrlSettings::OpenUI();
  Wait(0.5f);
  const auto edges = [](const char* name) {
    const auto corners = engine::RectTransform::Of(*Find(name))->WorldCorners();
    // Two opposite corners are enough: the first gives the left edge and the third the right one.
    return std::pair(corners[0].x, corners[2].x);
  };
  const auto [left, right] = edges("Card");
  EXPECT_GT(edges("GameSpeedBtn_obj").first, left);
  EXPECT_LT(edges("ObstacleInfoBtn").second, right);
}

TEST_F(LevelCardsTest, ThePlayerChoosesHowFastTheGameRuns) {
  LoadTable("GlobalConfigTable", config::GameTable::GlobalConfigAsset);
  GameAccelerationData::Instance().inGameTipsGuideFinished = false;
  BeginLevel();
  UICtrlSettings::OpenUI();
  Wait(0.5f);
  EXPECT_TRUE(IsShown("GameSpeedTips_obj"));
  std::vector<float> scales;
  // Each click goes one speed further, from 1 to 1.25, to 1.5 and back to 1, so three clicks go
  // round once.
  for (int i = 0; i < 3; ++i) {
    Click("GameSpeedBtn_obj");
    scales.push_back(engine::Time::Scale());
  }
  EXPECT_THAT(scales, ElementsAre(1.25f, 1.5f, 1));
  EXPECT_FALSE(IsShown("GameSpeedTips_obj"));
  // From now on the remote configuration has no say in it.
  user.GameDefaultTimeScaleLevel = 3;
  Poster_GameAcceleration::Instance().RemoteValueGet();
  Poster_GameAcceleration::Instance().UpdateGameTimeScale();
  EXPECT_EQ(engine::Time::Scale(), 1);
}

// The level waits until the settings were seen, or the guide is gone in any other way.
TEST_F(LevelCardsTest, ANewPlayerIsShownOnceWhereTheSpeedIs) {
  const auto begin = [&] {
    level.SetLevel(MakeLevel(config::ParseLevel(tests::kSmallLevel), 12));
    ASSERT_TRUE(level.PrepareGame(1));
    level.SetStage(std::make_unique<ScreenStage>());
    UICtrlGame::OpenUI();
    level.PlayGame();
    Wait(4);
  };
  const auto end = [&] {
    EXPECT_TRUE(level.IsReady());
    level.OnQuit(false);
    UICtrlGame::CloseUI();
  };
  // With this flag false he counts as a player who was never shown the speed, so the level isn't
  // ready even after the four seconds in begin.
  GameAccelerationData::Instance().inGameGuideFinished = false;
  begin();
  EXPECT_FALSE(level.IsReady());
  Click("AlternativeBtn");
  Wait(0.5f);
  EXPECT_TRUE(IsShown("GameSpeedTips_obj"));
  EXPECT_FALSE(level.IsReady());
  Click("CloseBtn_obj");
  Wait(4);
  end();

  // The flag is set back to try the other way out: tapping the backdrop, without ever opening the
  // settings, must also let the level go on.
  GameAccelerationData::Instance().inGameGuideFinished = false;
  begin();
  EXPECT_FALSE(level.IsReady());
  for (int tap = 0; tap < 3; ++tap) Click("BlackBackdrop");
  Wait(4);
  end();

  // Here the flag is left as the last run made it, so the level must be ready after begin without
  // any tap.
  begin();  // it has been told
  end();
}

}  // namespace
