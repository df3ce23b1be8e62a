// What home shows around the play button.
#include <gmock/gmock.h>

#include <cmath>

#include "app/device/Platform.h"
#include "app/LevelEntry.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "assets/ContentSupply.h"
#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "core/ActionManager.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "engine/content/Content.h"
#include "engine/window/Window.h"
#include "events/activitybuff/ActivityBuffMgr.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "home/buffs/HomeBuffs.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "home/UICtrlUserProperty.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "net/offline/NetWorkImprovementManager.h"
#include "net/offline/UICtrlConnectionLost.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/ui/RewardTarget.h"
#include "rewards/ui/RewardWindows.h"
#include "social/teams/UICtrlTeamNote.h"
#include "support/Content.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/core/UIEvents.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/PlaceIn.h"

namespace {

using core::EventDispatcher;
using level::InfiniteLevelsManager;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

struct HomePageTest : tests::Windows, tests::PlayerData {
  HomePageTest() {
    user().MaxLevel = 5;
    home::UICtrlHomepage::OpenUI();
    Step(2);
  }
  ~HomePageTest() override { ui::GUIManager::Instance().CloseAllUI(); }
  static areas::MiniBuildManager& ShowPlace(int diamonds) {
    tests::LoadTables({"MiniBuildTable", "MiniBuildAreasTable", "MiniBuildAreasConsumeTable"});
    engine::Node* world = engine::Node::Create("World");
    areas::AreaScene::Instance().Start(*world, *world->Add<engine::Camera>());
    areas::MiniBuildManager& build = areas::MiniBuildManager::Instance();
    user().OpenMaxLevel = 40;
    user().MiniBuildGuideStep = -1;
    build.OnRelaunch();
    areas::AreaScene::Instance().ShowCurrentArea();
    user().AddMiniBuildCurrency(diamonds);
    return build;
  }
};

// On the way to a buff: see CoinBuffTest.
TEST_F(HomePageTest, ShowsWhatMakesLevelsPayMore) {
  struct {
    const char* name;
    int doubled, coins, events;  // seconds that each buff still runs
    std::string tagTime, clock;  // empty: not shown
    ui::UIPopDefinitionEnum opens;
  } const cases[] = {
      {"none", 0, 0, 0, "", "", UNDEFINED},
      {"double for some time", 120, 0, 0, "02:00", "", UNDEFINED},
      {"coins", 0, 300, 0, "", "05:00", COIN_BUFF_MAIN},
      {"the one that ends first", 120, 30, 60, "", "01:00", COIN_BUFF_MAIN},
      {"what events collect", 0, 0, 90, "", "01:30", ACTIVITY_BUFF_MAIN},
  };
  const int64_t now = int64_t(core::TimeUtils::GetTotalSecondsFromAppTime());
  const auto run = [now](auto& buff, int seconds) {
    buff.isBuffActivated = seconds > 0;
    buff.finishTime = seconds > 0 ? now + seconds : 0;
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    run(events::CoinBuffData::Instance(), c.coins);
    run(events::ActivityBuffData::Instance(), c.events);
    boosters::BuffSystemManager::Instance().ClearRepayBuff();
    boosters::BuffSystemManager::Instance().AddRepayBuff(c.doubled);
    Step();
    EXPECT_EQ(IsShown("BuffRemainTime_Txt") ? TextOf("BuffRemainTime_Txt") : "", c.tagTime);
    EXPECT_EQ(IsShown("TimeTxtProSimple") ? TextOf("TimeTxtProSimple") : "", c.clock);
    EXPECT_EQ(IsShown("ActivityBuff_Btn"), c.opens != UNDEFINED);
    if (c.opens != UNDEFINED) Click("ActivityBuff_Btn");
    for (const auto page : {COIN_BUFF_MAIN, ACTIVITY_BUFF_MAIN}) {
      EXPECT_EQ(AutoPopUIManager::Instance().HasPop(page), page == c.opens);
      AutoPopUIManager::Instance().CancelUI(int(page));
    }
  }
}

// Its counters are out of sight then.
TEST_F(HomePageTest, WhatIsWonOnAnotherPageFliesToTheTabOfHome) {
  home::UICtrlHomepage::UICtrl()->DestroyImmediately();  // there it is a page among others
  home::UICtrlTab* tabs = home::UICtrlTab::OpenUI();
  const auto goesToTab = [&] {
    const auto* coins = rewards::RewardTarget::Find(rewards::ItemType::Coin);
    return coins && coins->GetNode().IsChildOf(tabs->TabRect(home::EnTabTag::enHome)->GetNode());
  };
  Step(2);
  EXPECT_FALSE(goesToTab());
  tabs->Jump2PageDirectly(home::EnTabTag::enLeaderBoard);
  Step(2);
  EXPECT_TRUE(goesToTab());
}

// Boosters fly to Play, which is back by then.
TEST_F(HomePageTest, APrizePageHasTheOnlyGreenButton) {
  home::UICtrlHomepage::UICtrl()->DestroyImmediately();
  home::UICtrlTab::OpenUI();
  Step(2);
  const auto* buttons = Find("gameLevel_Button")->GetInParent<engine::CanvasGroup>();
  EXPECT_EQ(buttons->GetAlpha(), 1);
  rewards::UICtrlCommonReward::OpenUI({.RewardDataList = {{rewards::BoostProductId::HammerMallet, 1}}});
  Wait(1.5f);
  EXPECT_EQ(buttons->GetAlpha(), 0);
  Click("NormalBtn");
  Wait(0.3f);
  EXPECT_EQ(buttons->GetAlpha(), 1);
}

TEST_F(HomePageTest, TheHeadKeepsItsSizeWhenAFrameArrives) {
  home::UICtrlTab::OpenUI();
  home::UICtrlUserProperty::OpenUI();
  Step(2);
  const engine::Node& head = *Find("HeadRoot");
  const float size = head.LocalScale().x;
  EventDispatcher::Notify(rewards::event::OnOneRewardArriveHaveTrail, rewards::ItemType::HeadFrame);
  EXPECT_GT(head.LocalScale().x, size);
  Wait(0.5f);
  EXPECT_FLOAT_EQ(head.LocalScale().x, size);
}

TEST_F(HomePageTest, ThePlaceFitsAPhoneThatWasFoldedInALevel) {
  ShowPlace(0);
  const auto resize = [](engine::Vec2 size) {
    engine::Window::SetSize(size);
    EventDispatcher::Notify(ui::event::OnScreenResolutionChanged);
    Step(2);
  };
  const auto place = [] {
    const engine::Node& areas = *engine::Scene::Find("World/Areas");
    return std::pair(std::lround(areas.Position().y * 1000), std::lround(areas.LocalScale().x * 1000));
  };
  constexpr engine::Vec2 kFolded{1080, 2400}, kOpen{1800, 2000};
  const engine::Vec2 usual = engine::Window::Size();
  home::UICtrlTab::OpenUI();
  resize(kOpen);
  const auto open = place();
  resize(kFolded);
  EXPECT_NE(place(), open);
  home::UICtrlTab::CloseUI();
  areas::AreaScene::Instance().OnChangeBuildsActive(false);
  resize(kOpen);
  areas::AreaScene::Instance().OnChangeBuildsActive(true);
  home::UICtrlTab::OpenUI();
  Step(2);
  EXPECT_EQ(place(), open);
  engine::Window::SetSize(usual);
}

TEST_F(HomePageTest, ANoteFromTheTeamLeavesThePlayButtonFree) {
  home::UICtrlHomepage::UICtrl()->DestroyImmediately();
  const home::UICtrlTab* tabs = home::UICtrlTab::OpenUI();
  Step(2);
  social::TeamNote note;
  note.text = "A gift from your team!";
  note.icon = "ui_team_gift";
  note.AttachRect = tabs->TabRect(home::EnTabTag::enTeam);
  note.ArrowDirection = ui::EArrowDirection::Down;
  note.ArrowLength = social::UICtrlTeamNote::kArrow;
  const ui::UIViewBase& page = *social::UICtrlTeamNote::OpenUI(std::move(note))->View();
  Wait(0.5f);
  const auto placeOf = [&](const char* name) {
    return ui::PlaceIn(page, *engine::RectTransform::Of(*Find(name)));
  };
  EXPECT_LE(placeOf("ViewRect").Top(), placeOf("gameLevel_Button").y);
  EXPECT_GE(placeOf("ViewRect").y, placeOf("TabMainBg_rect").Top());
}

TEST_F(HomePageTest, EndlessLevelsTakeThePlaceOfBuilding) {
  EXPECT_FALSE(IsShown("InfiniteLevelBtn"));
  tests::LoadTables(
      {"InfiniteLevelProgressRewardTable", "InfiniteLevelDefaultLevelTable", "GlobalConfigTable"});
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  user().MaxLevel = app::LevelCount() + 1;
  levels.Refresh();
  user().InfiniteLevelPlayerGroupRank = R"([{"user_id": "rival", "current_badge": 3}])";
  EventDispatcher::Notify(level::event::OnInfiniteLevelRankChange);
  EXPECT_EQ(TextOf("InfiniteLevelRank_txt_simple"), "2");
  levels.SetBtnGuideSeen();
  level::LevelManager::Instance().SetLevel(level::MakeLevel({}, level::INFINITE_LEVEL_OFFSET + 61));
  for (int i = 0; i < 4; ++i) levels.OnLevelEnds(activities::LevelEnd::Won);
  const int fifth = levels.GetCurLevelNumber() - level::INFINITE_LEVEL_OFFSET;
  const std::string path = engine::Format("levels/{:06}.txt", fifth);
  const auto file = config::EncodeContent(path, tests::ReadContent(path));
  engine::Content::AddBuiltIn(file.name, file.bytes);
  EventDispatcher::Notify(home::event::OnRefreshHomepageUI);
  EXPECT_EQ(TextOf("gameLevel_Text_simple"), "Endless level 5");
  EXPECT_TRUE(IsShown("LevelKindTag")) << "each fifth is hard";
  levels.OnLevelEnds(activities::LevelEnd::Won);

  EventDispatcher::Notify(home::event::OnRefreshHomepageUI);
  EXPECT_EQ(TextOf("gameLevel_Text_simple"), "Endless level 6");
  EXPECT_EQ(TextOf("InfiniteLevelRank_txt_simple"), "1");
  EXPECT_EQ(TextOf("InfiniteLevelRewardCountRoot"), "2");

  levels.Refresh();  // the cups are to fly
  user().InfiniteLevelPlayerGroupRank = R"([{"user_id": "rival", "current_badge": 99}])";
  EventDispatcher::Notify(level::event::OnInfiniteLevelRankChange);
  EXPECT_EQ(TextOf("InfiniteLevelRank_txt_simple"), "1");
  EventDispatcher::Notify(level::event::OnInfiniteLevelCollectAnimEnd);
  EXPECT_EQ(TextOf("InfiniteLevelRank_txt_simple"), "2");
  AutoPopUIManager::Instance().CancelUI(int(MAIN_INFINITELEVEL_CUPS_FLY));

  Click("InfiniteLevelBtn");
  EXPECT_TRUE(AutoPopUIManager::Instance().HasPop(MAIN_INFINITELEVEL_CONTEST));
  AutoPopUIManager::Instance().CancelUI(int(MAIN_INFINITELEVEL_CONTEST));
}

TEST_F(HomePageTest, TheHammerCountsWhatCanStillBeBuilt) {
  areas::MiniBuildManager& build = ShowPlace(0);
  user().AddMiniBuildCurrency(build.GetCurBuildList().front().BuildPrice);
  EXPECT_TRUE(IsShown("BuildTaskTips_objNormal"));
  EXPECT_EQ(TextOf("BuildTaskTips_objNormal"), "1");
  ASSERT_TRUE(build.PayTask(build.GetCurBuildList().front().Cfg->BuildId));
  EXPECT_FALSE(IsShown("BuildTaskTips_objNormal"));
}

// The next place has to be fetched first.
struct OnlyTheFirstPlace : assets::ContentSupply {
  bool IsGroupReady(std::string_view) override { return false; }
  engine::Task<bool> DownloadGroup(std::string, assets::DownloadPriority, bool) override { co_return false; }
};

TEST_F(HomePageTest, OfflineTheBuildButtonSaysWhatIsMissing) {
  areas::MiniBuildManager& build = ShowPlace(1000);
  while (!build.IsAllBuildTaskFinish()) {
    ASSERT_TRUE(build.PayTask(build.GetCurBuildList().front().Cfg->BuildId));
    build.ResetUserBuildFinishTask();
  }
  assets::AssetManager::SetSupply(std::make_unique<OnlyTheFirstPlace>());
  const auto setOnline = [](bool isOnline) {
    app::Platform::Instance().OnConnectivityChanged(isOnline);
    core::ActionManager::Instance().OnUpdate();
    Step();
  };
  EventDispatcher::Notify(home::event::OnRefreshHomepageUI);
  EXPECT_FALSE(IsShown("NetWordTag_obj"));
  setOnline(false);
  EXPECT_TRUE(IsShown("NetWordTag_obj"));
  Click("BuildIconNormal");
  Wait(0.5f);
  EXPECT_NE(net::UICtrlConnectionLost::UICtrl(), nullptr);
  Click("OKBtn_btn");
  Wait(0.5f);
  EXPECT_EQ(net::UICtrlConnectionLost::UICtrl(), nullptr);

  setOnline(true);
  EXPECT_FALSE(IsShown("NetWordTag_obj"));
  Click("BuildIconNormal");
  EXPECT_EQ(TextOf("CommonText_txt_simple"), config::GameTable::GetStr(20755)) << "it is on its way";
  assets::AssetManager::SetSupply(nullptr);
}

}  // namespace
