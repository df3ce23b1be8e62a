// The boosters on the cards before and after a level, and the settings during it.
#include <gmock/gmock.h>

#include "config/RemoteConfig.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/loop/Time.h"
#include "level/GameAcceleration.h"
#include "level/windows/before/PreBoosters.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/UICtrlSettings.h"
#include "support/LevelWindows.h"

namespace {

using namespace level;
using testing::ElementsAre;

// Each slot notes its type when it calls for attention.
struct Boosters : PreBoosters {
  struct Slot : PreBoosterSlot {
    Boosters& all;
    int type = -1;
    explicit Slot(Boosters& all) : all(all) {}
    void OnInitBoost(int itemType) override { type = itemType; }
    int Count() const override { return 1; }
    bool IsUnlimited() const override { return type == all.unlimited; }
    bool IsCurrentSelected() const override { return type == all.selected; }
    void AddUnlimtedBoostToList() override { all.joined += IsUnlimited(); }
    void UpdateCountInUI(int count) override { all.counts.push_back(count); }
    void PlayRemindAni() override { all.reminded.push_back(type); }
    void CloseRemindEffect() override {}
    void PlayLimitedBoostSelectAnim() override {}
  };
  int unlimited = -1, selected = -1, joined = 0;
  std::vector<int> reminded, counts;
  Unlock due = Unlock::None;
  bool isExplained = false;
  std::vector<std::unique_ptr<Slot>> slots;
  PreBoosterSlot* OpenSlot(engine::Node&) override {
    return slots.emplace_back(std::make_unique<Slot>(*this)).get();
  }
  Unlock UnlockDue() override { return due; }
  void OpenGuide(engine::Node&, Unlock) override { isExplained = true; }
  std::vector<int> UnlockAll() override { return {3, 3, 3}; }
};

struct LevelCardsTest : tests::LevelWindows {
  struct : player::PlayedLevel {
    int OpenLevel() override { return 12; }
  } playedLevel;
  Boosters boosters;
  LevelCardsTest() {
    engine::Content::AddBuiltIn("tables/remoteconfig", config::RemoteConfig::Encode(R"({
        "BoostPreGameRemindSwitch": true, "BoostPreGameRemindMinLevel": 1, "BoostPreGameRemindContinuousFail": 3})"));
    PreBoosters::SetCurrent(&boosters);
    player::PlayedLevel::SetCurrent(&playedLevel);
  }
  ~LevelCardsTest() override {
    PreBoosters::SetCurrent(nullptr);
    player::PlayedLevel::SetCurrent(nullptr);
  }
};

TEST_F(LevelCardsTest, BoostersRemindAPlayerWhoKeepsFailing) {
  constexpr int kLine = 2, kBomb = 1, kSameColor = 0;
  struct Case {
    int failures, unlimited, selected;
    std::vector<int> reminded;
  };
  for (const Case& c : {Case{2, -1, -1, {}}, Case{3, -1, -1, {kLine, kBomb, kSameColor}},
                        Case{3, kBomb, -1, {kLine, kSameColor}}, Case{3, -1, kLine, {}}}) {
    user.MaxLevel = 12;
    user.MaxLevelFailCount() = c.failures;
    boosters.unlimited = c.unlimited;
    boosters.selected = c.selected;
    boosters.reminded.clear();
    UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
    Wait(2);
    EXPECT_EQ(boosters.reminded, c.reminded);
    Click("CloseBtn_btn");
    Wait(0.5f);
  }
}

TEST_F(LevelCardsTest, NewBoostersAreExplainedBeforeTheLevel) {
  boosters.due = PreBoosters::Unlock::ByLevel;
  boosters.unlimited = 0;
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  EXPECT_TRUE(boosters.isExplained);
  Click("NormalBtn");
  EXPECT_EQ(Way(), "");
  app::EventDispatcher::Notify(event::OnPreBoosterGuideShown);
  app::EventDispatcher::Notify(event::OnPreBoostUnlock);
  EXPECT_THAT(boosters.counts, ElementsAre(3, 3, 3));
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
  EXPECT_EQ(boosters.joined, 1);
}

TEST_F(LevelCardsTest, BoughtBoostersRemindOnlyOnceTheyAreUnlocked) {
  user.MaxLevel = 12;
  user.MaxLevelFailCount() = 3;
  boosters.due = PreBoosters::Unlock::ByPurchase;
  UICtrlGameFailed::OpenUI();
  Wait(0.7f);
  EXPECT_TRUE(boosters.isExplained);
  app::EventDispatcher::Notify(event::OnPreBoosterGuideShown);
  Wait(2);
  EXPECT_TRUE(boosters.reminded.empty());
  app::EventDispatcher::Notify(event::OnPreBoostUnlock);
  Wait(2);
  EXPECT_EQ(boosters.reminded.size(), 3u);
}

TEST_F(LevelCardsTest, AnAdvertThatComesToNothingLeavesTheWayIn) {
  boosters.unlimited = 0;
  adverts.offered = {adverts::place::FreeBooster};
  adverts.areWatched = false;
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("ADBtn");
  EXPECT_FALSE(IsShown("ADBtn"));
  EXPECT_EQ(Way(), "");
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
  EXPECT_EQ(boosters.joined, 1);
}

// It takes the place of the targets, and explains itself once the card stands.
TEST_F(LevelCardsTest, TheCardWaitsForAnEventsProgressToExplainItself) {
  static bool isGuiding;
  isGuiding = false;
  struct Progress : EventPanel {
    engine::Node* Root() override { return nullptr; }
    void OnWindowOpened() override { isGuiding = true; }
    bool IsGuiding() override { return isGuiding; }
  };
  struct : LevelEvents {
    EventPanelPtr Attach(EventPanelKind kind, PopPositionType, engine::Node&) override {
      return kind == EventPanelKind::BuffProgress ? std::make_unique<Progress>() : nullptr;
    }
  } streak;
  LevelEvents::SetCurrent(&streak);
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  EXPECT_FALSE(IsShown("TargetGroupBorad"));
  Wait(0.5f);
  Click("NormalBtn");
  PressBack();
  EXPECT_EQ(Way(), "");
  isGuiding = false;
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
  LevelEvents::SetCurrent(&events);
}

TEST_F(LevelCardsTest, TheFreeLifePaysForAnotherTry) {
  struct : tests::LevelServicesForTest {
    bool IsFreeLifeDue() override { return true; }
    bool SpendLife() override { return false; }
  } none;
  LevelServices::SetCurrent(&none);
  ASSERT_TRUE(level.PrepareGame(1));
  UICtrlGameFailed::OpenUI();
  Wait(1);
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
  LevelServices::SetCurrent(&services);
}

TEST_F(LevelCardsTest, ABoosterForAnAdvertLeavesTheLevelToBePaid) {
  struct : tests::LevelServicesForTest {
    int lives = 1;
    bool SpendLife() override { return lives-- > 0; }
  } paid;
  adverts.offered = {adverts::place::FreeBooster};
  LevelServices::SetCurrent(&paid);
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("ADBtn");
  EXPECT_EQ(Way(), "level");
  EXPECT_EQ(paid.lives, 0);
  LevelServices::SetCurrent(&services);
}

TEST_F(LevelCardsTest, TheSoundIsAsItsSwitchShows) {
  BeginLevel();
  user.Sound = 1;
  UICtrlSettings::OpenUI();
  Wait(0.5f);
  Click("SoundGroup_obj");  // off, and on again before it has gone
  Click("SoundGroup_obj");
  EXPECT_FALSE(IsShown("SoundOff_obj"));
  Wait(0.5f);
  EXPECT_GT(user.Sound, 0);
  Click("SoundGroup_obj");
  UICtrlSettings::CloseUI();
  EXPECT_LT(user.Sound, 0);
}

TEST_F(LevelCardsTest, ThePlayerChoosesHowFastTheGameRuns) {
  LoadTable("GlobalConfigTable", config::GameTable::GlobalConfigAsset);
  GameAccelerationData::Instance().inGameTipsGuideFinished = false;
  BeginLevel();
  UICtrlSettings::OpenUI();
  Wait(0.5f);
  EXPECT_TRUE(IsShown("GameSpeedTips_obj"));
  std::vector<float> scales;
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

}  // namespace
