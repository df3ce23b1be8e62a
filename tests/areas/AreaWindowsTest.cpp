// The player's way through an area with his fingers: pays at the markers, takes the gift, sees the film, and
// opens the next place.
#include "app/LevelEntry.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "areas/UICtrlAreasBuildVideo.h"
#include "areas/UICtrlAreasFinish.h"
#include "areas/UICtrlCurrencyTips.h"
#include "areas/UICtrlMiniBuildNew.h"
#include "areas/UICtrlMiniBuildUnlock.h"
#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "config/TableFormat.h"
#include "config/tables/FixHouseTables.h"
#include "engine/content/Content.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Loop.h"
#include "home/HomepageManager.h"
#include "home/UICtrlTab.h"
#include "level/infinite/InfiniteLevelBg.h"
#include "level/infinite/InfiniteLevelWindows.h"
#include "support/Content.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/DialogLines.h"

namespace {

using namespace areas;

// Plays with the game's real tables, so the numbers in the tests, such as eight buildings for 80
// diamonds or a gift of 260 coins, change with that content.
struct AreaWindowsTest : tests::PlayerData, tests::Windows {
  AreaWindowsTest() {
    for (const char* name : {"MiniBuildTable", "MiniBuildAreasTable", "MiniBuildAreasConsumeTable"}) {
      const std::string path = std::string("tables/") + name + ".json";
      const config::TableConfig* table = config::GameTable::FindTable(name);
      // The JSON is first brought into the form that the game loads, so the tables come in by the
      // same way.
      table->load(table->table, config::EncodeContent(path, tests::ReadContent(path)).bytes);
    }
    config::GameTable::FixHouseDialogTableAsset = {};  // nobody speaks
    // Windows lie in the scene's world, as they do in the game.
    engine::Node* world = engine::Node::Create("World");
    // The windows and the area share one camera, so markers and buildings are seen alike.
    auto* camera = world->Add<engine::Camera>();
    ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Main)->GetInParent<engine::Canvas>()->camera = camera;
    AreaScene::Instance().Start(*world, *camera);
    Step(2);
    app::CountLevelsAnew();
    user().OpenMaxLevel = 40;
    user().MiniBuildGuideStep = -1;
    // Comes last, when the tables are loaded and the player's values set.
    build().OnRelaunch();
  }
  static MiniBuildManager& build() { return MiniBuildManager::Instance(); }
};

TEST_F(AreaWindowsTest, FromTheFirstTapToTheNextArea) {
  // Exactly enough for the eight taps: the count below has to reach 0.
  user().AddMiniBuildCurrency(80);
  UICtrlMiniBuildNew::OpenUI();
  for (int taps = 0; taps < 8; ++taps) {
    // Long enough for a building to be finished and the next marker to come back.
    Wait(6);
    ASSERT_TRUE(IsShown("BuildBtn")) << taps;
    Click("BuildBtn");
  }
  EXPECT_EQ(build().GetCurrencyCount(), 0);
  // Read before the gift opens, so that the difference is the gift alone.
  const int coins = user().Gems;
  Wait(14);  // the gift opens by itself, too
  Click("NormalBtn");
  Wait(4);
  EXPECT_EQ(user().Gems, coins + 260);
  Wait(12);  // the celebration, and the film
  EXPECT_FALSE(UICtrlAreasBuildVideo::UICtrl());
  EXPECT_FALSE(UICtrlMiniBuildNew::UICtrl());
  Wait(1);
  // The player moves on to area 2 only by this tap, not by finishing area 1.
  Click("UnlockBtn");
  EXPECT_EQ(user().MiniBuildCurAreasId, 2);
}

TEST_F(AreaWindowsTest, LeavingAtAnyMomentLosesNothing) {
  // From just after the tap to late in the show, so that the window is torn down in different
  // phases of it.
  for (float seconds : {0.05f, 0.6f, 1.3f, 2.5f, 3.6f}) {
    user().AddMiniBuildCurrency(10);
    UICtrlMiniBuildNew::OpenUI();
    Wait(1);
    // Taken before the tap, since the payment counts at once and not when the building has grown.
    const int built = build().CurAreasFinishTaskCount();
    Click("BuildBtn");
    Wait(seconds);
    // Gone without its usual way of closing, so no animation gets the chance to finish the work.
    UICtrlMiniBuildNew::UICtrl()->DestroyImmediately();
    EXPECT_EQ(build().GetCurAreasBuildFinishCount(), built + 1);
    Wait(3);
  }
}

// The film may be left whenever the player likes; what follows is the same home.
TEST_F(AreaWindowsTest, TheFilmCanBeLeftAtAnyMoment) {
  // At 0 seconds the film is left before a single frame of it has run.
  for (float seconds : {0.0f, 0.5f, 2.0f, 5.0f, 9.0f}) {
    SCOPED_TRACE(seconds);
    UICtrlAreasBuildVideo::OpenUI({.AreasId = 1, .VideoOpenType = VideoOpenType::AreasFinish});
    Wait(seconds);
    PressBack();
    Wait(2);
    EXPECT_FALSE(UICtrlAreasBuildVideo::UICtrl());
    // The film showed area 1 for itself; afterwards the scene has to show the area where the
    // player is.
    EXPECT_EQ(AreaScene::Instance().DisplayAreasId(), user().MiniBuildCurAreasId);
  }
}

TEST_F(AreaWindowsTest, HalfWayAGiftOpensAndThenItGoesOn) {
  user().MiniBuildCurAreasId = 4;
  user().MiniBuildCurAreaIsPlayOpenDialog = 1;
  // The area was changed behind the manager's back, so it has to read everything again before it
  // is asked about tasks.
  build().RefreshAllData();
  user().AddMiniBuildCurrency(1000);
  // Half is rounded up: 7 buildings and 8 buildings both give 4.
  const int half = (build().GetCurAreasBuildCount() + 1) / 2, coins = user().Gems;
  // Stops one short of the half, so that the tap below reaches it. The list is asked anew each
  // time, as a paid task doesn't stay at its front.
  for (int i = 0; i < half - 1; ++i) build().PayTask(build().GetCurBuildList().front().Cfg->BuildId);
  // Settles what was paid without the window, so that the window starts from it as already built.
  build().ResetUserBuildFinishTask();
  user().MiniBuildCurrencyCount = build().GetCurBuildList().front().BuildPrice;  // for one of several markers
  UICtrlMiniBuildNew::OpenUI();
  Wait(2);
  Click("BuildBtn");
  // The gift comes after a show of unknown length, so it is looked for every half second, for at
  // most 30 seconds.
  for (int i = 0; i < 60 && !IsShown("NormalBtn"); ++i) Wait(0.5f);
  Click("NormalBtn");
  Wait(4);
  EXPECT_GT(user().Gems, coins);
  EXPECT_TRUE(IsShown("BuildBtn"));
}

TEST_F(AreaWindowsTest, ABuildingIsSeenFromNearUntilATapEndsIt) {
  user().AddMiniBuildCurrency(80);
  UICtrlMiniBuildNew::OpenUI();
  Wait(2);
  const engine::Node* page = engine::Scene::Find("World/Areas");
  // Taken before the payment, to compare the page with itself rather than with a fixed size.
  const float usual = page->LocalScale().x;
  Click("BuildBtn");
  Wait(2.2f);
  EXPECT_GT(page->LocalScale().x, 1.2f * usual);
  EXPECT_TRUE(UICtrlMiniBuildNew::IsPresenting());
  // Ends the show early: a second later the page has its usual size and the markers can be used
  // again.
  Click("HurryBtn");
  Wait(1);
  EXPECT_FLOAT_EQ(page->LocalScale().x, usual);
  EXPECT_FALSE(UICtrlMiniBuildNew::IsPresenting());
  Click("BuildBtn");
  // Counted right after the tap, without a wait: paying is enough.
  EXPECT_EQ(build().CurAreasFinishTaskCount(), 2);
}

// Who pays the second before the first has begun to grow sees both, and hears about both.
TEST_F(AreaWindowsTest, TwoBuiltAtOnceAreSeenFromAfarAndBothTalkedOf) {
  // The fixture has emptied this table. These rows give a line to buildings 2 and 3, the two that
  // are paid together below.
  config::GameTable::FixHouseDialogTableAsset.Load(config::FixHouseDialogTable::Encode(engine::Json::Parse(
      R"([{ "ID": 1, "AreaID": 1, "BuildID": 2, "DialogContent": "1" }, { "ID": 2, "AreaID": 1, "BuildID": 3, "DialogContent": "2" }])")));
  config::FixHouseDialogContentTable lines;
  // The same words from two speakers, 910910 and 910911.
  for (int id : {1, 2}) lines.Add({.ID = id, .DialogContent = 910904, .RoleName = 910909 + id});
  config::GameTable::FixHouseDialogContentTableAsset = std::move(lines);
  user().AddMiniBuildCurrency(80);
  // With building 1 out of the way, more than one marker is offered.
  build().PayTask(1);
  build().ResetUserBuildFinishTask();
  UICtrlMiniBuildNew::OpenUI();
  Wait(2);
  const engine::Node* page = engine::Scene::Find("World/Areas");
  const float usual = page->LocalScale().x;
  Click("BuildBtn");
  // Markers share one name and are found by it. The first is renamed, so that the next tap reaches
  // another one.
  Find("BuildBtn")->SetName("Paid");
  Click("BuildBtn");
  int heard = 0;
  for (int i = 0; i < 60; ++i) {
    Wait(0.2f);
    // For a single building the page comes nearer; for two it has to keep its size all the time.
    EXPECT_FLOAT_EQ(page->LocalScale().x, usual);
    if (!ui::UICtrlCommonDialog::UICtrl()) continue;
    ++heard;
    ui::UICtrlCommonDialog::Skip();
    // Gives the closed conversation time to go, so that it isn't counted again in the next round.
    Wait(0.5f);
  }
  EXPECT_EQ(heard, 2);
}

TEST_F(AreaWindowsTest, AllThatWasBoughtAtOnceStandsBeforeTheJoy) {
  user().MiniBuildCurAreasId = 2;
  user().MiniBuildCurAreaIsPlayOpenDialog = 1;
  build().RefreshAllData();
  user().AddMiniBuildCurrency(1000);
  UICtrlMiniBuildNew::OpenUI();
  Wait(2);
  Click("RapidBuildBtn");
  // Runs until the celebration opens. Should the building window close without it, the check
  // inside fails, where the loop would otherwise never end.
  while (!UICtrlAreasFinish::UICtrl()) {
    ASSERT_TRUE(UICtrlMiniBuildNew::UICtrl());
    Wait(0.2f);
  }
  for (const char* part : {"BeachJetty/1", "BeachLighthouse/1"}) {
    const engine::Node* built = engine::Scene::Find(std::string("World/Areas/Area/") + part);
    ASSERT_TRUE(built) << part;
    // Looked at in the very moment the celebration appears: a part still growing would have a
    // smaller scale.
    EXPECT_FLOAT_EQ(built->LocalScale().x, 1) << part;
  }
}

// Whether or not somebody builds at that moment.
TEST_F(AreaWindowsTest, AConversationEndsOnceAfterItsLastLine) {
  config::FixHouseDialogContentTable lines;
  for (int id : {1, 2})
    lines.Add({.ID = id, .DialogContent = 910904, .RoleName = 910910, .RolePos = id == 2});
  config::GameTable::FixHouseDialogContentTableAsset = std::move(lines);
  const struct {
    const char* lines;
    // Two lines need 2 x 2 = 4 taps. A list with something unreadable in it, as "1;x", or with a
    // line the table doesn't have, as "7", shows nothing and needs none, but its end still has to
    // be told, since others wait for it.
    int taps;  // each line is completed, and left
  } cases[] = {{"1;2", 4}, {"1", 2}, {"1;x", 0}, {"7", 0}, {"", 0}};
  for (const auto& [content, taps] : cases) {
    SCOPED_TRACE(content);
    int ends = 0;
    ui::UICtrlCommonDialog::Say(
        {.Lines = ui::ReadDialogLines(content, config::GameTable::FixHouseDialogContentTableAsset),
         .EndAction = [&] { ++ends; }});
    for (int i = 0; i < taps; ++i) {
      Wait(0.2f);
      // Checked before each tap, so the end can't come before the last line is left.
      EXPECT_EQ(ends, 0);
      Click("Next_Button");
    }
    Wait(1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(ui::UICtrlCommonDialog::UICtrl());
  }
}

TEST_F(AreaWindowsTest, ASecondConversationComesAfterTheFirst) {
  std::string heard;
  for (const char* line : {"a", "b"}) {
    // The line is copied into the callback, which may run after the loop has moved on; the text
    // that is heard outlives both conversations and is only referred to.
    ui::UICtrlCommonDialog::Say({.Lines = {{.Text = line, .Perform = [&heard, line] { heard += line; }}},
                                 .EndAction = [&heard] { heard += "."; }});
  }
  Wait(0.2f);
  // Both conversations were asked for in the same moment, but the second hasn't begun.
  EXPECT_EQ(heard, "a");
  Click("Next_Button");
  Wait(0.2f);
  EXPECT_EQ(heard, "a.b");
  // Skipping also performs the end, and does so at once: the last point is there without a wait.
  ui::UICtrlCommonDialog::Skip();
  EXPECT_EQ(heard, "a.b.");
}

TEST_F(AreaWindowsTest, AHandPointsTheWayBackOnceAfterTheFirstBuilding) {
  const auto isLedBack = [] { return ui::CommonGuideHelper::IsType(ui::EnGuideType::enBuildTask); };
  const auto visit = [] {
    UICtrlMiniBuildNew::OpenUI();
    Wait(3);
  };
  // A visit without a building must not bring the hand.
  visit();
  EXPECT_FALSE(isLedBack());
  user().AddMiniBuildCurrency(10);
  Click("BuildBtn");
  Wait(10);
  EXPECT_TRUE(isLedBack());
  // The guide is put away before the next visit, so that a hand seen then would be a new one.
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  UICtrlMiniBuildNew::UICtrl()->DestroyImmediately();
  Wait(1);
  visit();
  EXPECT_FALSE(isLedBack());
}

TEST_F(AreaWindowsTest, HomePointsAtPlayAfterTheFirstBuilding) {
  home::UICtrlTab::OpenUI();
  user().AddMiniBuildCurrency(10);
  UICtrlMiniBuildNew::OpenUI();
  Wait(3);
  Click("BuildBtn");
  Wait(10);
  Click("BackBtn");
  // Leaving the window only makes the hint due. It counts as given when the hand has been seen,
  // which is why the same question is answered with no three seconds later.
  EXPECT_TRUE(home::HomepageManager::IsGuideEnterGame()) << "it wasn't seen yet";
  Wait(3);
  EXPECT_TRUE(ui::CommonGuideHelper::IsType(ui::EnGuideType::enEnterGame));
  EXPECT_FALSE(home::HomepageManager::IsGuideEnterGame());
  ui::CommonGuideHelper::TryCloseGuide();
  // This window was opened by the test itself and is closed again for the next one.
  home::UICtrlTab::CloseUI();
}

TEST_F(AreaWindowsTest, WhoHasTooFewDiamondsIsToldOnce) {
  engine::Content::AddBuiltIn("levels/000001", "");  // in which he wins more
  UICtrlMiniBuildNew::OpenUI();
  Wait(1);
  Click("BuildBtn");
  Wait(1);
  EXPECT_TRUE(UICtrlCurrencyTips::UICtrl());
  // The tap has cost nothing and built nothing.
  EXPECT_EQ(build().CurAreasFinishTaskCount(), 0);
  // Sent away once, the hint must not return by itself, and the marker has to be there for another
  // try.
  PressBack();
  Wait(1);
  EXPECT_FALSE(UICtrlCurrencyTips::UICtrl());
  EXPECT_TRUE(IsShown("BuildBtn"));
}

TEST_F(AreaWindowsTest, WhoTapsASecondMarkerTooSoonSeesWhatHeHasBuilt) {
  engine::Content::AddBuiltIn("levels/000001", "");
  user().AddMiniBuildCurrency(80);
  build().PayTask(1);
  build().ResetUserBuildFinishTask();
  // Leaves exactly the price of building 2: with 70 in hand and a price of 10, it spends 60. The
  // first tap can then be paid and the second can't.
  user().SpendMiniBuildCurrency(build().GetCurrencyCount() - build().GetConfigByBuildId(2)->BuildPrice);
  UICtrlMiniBuildNew::OpenUI();
  Wait(2);
  Click("BuildBtn");
  Find("BuildBtn")->SetName("Paid");
  // The refused tap comes while the first building is still to be shown.
  Click("BuildBtn");
  Wait(2);
  EXPECT_EQ(build().GetCurrencyCount(), 0);
  // The hint waits until the building has been seen; it comes in the ten seconds that follow.
  EXPECT_FALSE(UICtrlCurrencyTips::UICtrl());
  Wait(10);
  EXPECT_TRUE(UICtrlCurrencyTips::UICtrl());
}

TEST_F(AreaWindowsTest, NobodyIsSentToEndlessLevelsForDiamonds) {
  user().InfiniteLevelActivityState = 2;  // a round runs
  UICtrlCurrencyTips::OpenUI();
  Wait(1);
  // The button that would lead into a level is missing, and only the one that closes the window is
  // left.
  EXPECT_FALSE(IsShown("PlayBtn"));
  Click("OkBtn");
  Wait(1);
  EXPECT_FALSE(UICtrlCurrencyTips::UICtrl());
}

// Its look follows the cup behind the shut gate.
TEST_F(AreaWindowsTest, TheMapOfARoundLiesOverThePlaceUntilSomebodyBuilds) {
  using level::InfiniteLevelsManager;
  AreaScene::Instance().ShowCurrentArea();
  // True only if the map is there and its picture is switched on, so a missing node counts as no
  // map.
  const auto ground = [] {
    const engine::Node* map = engine::Scene::Find("World/Areas/Area/InfiniteLevelBg/Ground");
    const auto* picture = map ? map->Get<engine::SpriteRenderer>() : nullptr;
    return picture && picture->IsEnabled();
  };
  EXPECT_FALSE(ground());
  // Opens a round; before this call there is none, and no map either.
  InfiniteLevelsManager::Instance().Refresh();
  ASSERT_TRUE(InfiniteLevelsManager::Instance().IsOpen());
  level::UICtrlInfiniteLevelBegin::OpenUI(level::InfiniteLevelGate::Begin);
  Wait(1.6f);
  Click("ContinueBtn_btn");
  Wait(0.5f);
  EXPECT_TRUE(level::UICtrlInfiniteLevelBegin::UICtrl()) << "the gate takes its time";
  Wait(3);
  EXPECT_FALSE(level::UICtrlInfiniteLevelBegin::UICtrl());
  EXPECT_TRUE(ground());
  // Building needs a free view of the place, so the map is hidden as long as this window is open
  // and comes back when it is gone.
  UICtrlMiniBuildNew::OpenUI();
  Wait(1);
  EXPECT_FALSE(ground());
  UICtrlMiniBuildNew::UICtrl()->DestroyImmediately();
  Wait(0.1f);
  EXPECT_TRUE(ground());
  // Ends the round in the player's data alone; the map learns of it by the refresh that follows.
  user().InfiniteLevelActivityState = 0;
  level::InfiniteLevelBg::Refresh();
  Wait(0.1f);
  EXPECT_FALSE(ground());
}

// Also what was built while its card was out of sight.
TEST_F(AreaWindowsTest, ThePageOfPlacesShowsWhatStandsThere) {
  AreaScene::Instance().OnChangeBuildsActive(true);
  home::UICtrlTab* tabs = home::UICtrlTab::OpenUI();
  Wait(1);
  user().AddMiniBuildCurrency(80);
  // Paid and settled while another page is in front, so the card gets no chance to see it happen.
  build().PayTask(1);
  build().ResetUserBuildFinishTask();
  Wait(1);
  tabs->Jump2PageDirectly(home::EnTabTag::enAreas);
  Wait(1);
  EXPECT_TRUE(IsShown("AreaAsBuilt"));
}

// A slow frame runs several of a level's steps before it draws anything.
TEST_F(AreaWindowsTest, TheAreaBehindABoardIsSeenUntilItsPictureIsTaken) {
  AreaScene& scene = AreaScene::Instance();
  // The area leaves the player's sight for a level, but has to stay until its picture can replace
  // it.
  scene.OnChangeBuildsActive(false);
  const engine::Node* area = engine::Scene::Find("World/Areas/Area");
  ASSERT_TRUE(area);
  engine::Loop::SetLevelRuns(true);
  // One long frame in which several steps run. Were the area switched off in one of them, the
  // picture would be taken of nothing.
  engine::Loop::RunFrame(0.1);
  EXPECT_TRUE(area->IsActive());
  for (int frames = 0; frames < 3; ++frames) engine::Loop::RunFrame(0.02);
  // Waits for the work on other threads, so that the next frame finds the picture ready whatever
  // the machine's speed.
  engine::FinishPool();  // it is softened there
  engine::Loop::RunFrame(0.02);
  EXPECT_TRUE(area->IsActive()) << "its picture is still fading in over it";
  // Twenty frames of 0.02 are 0.4 seconds, enough for the picture to cover the area, which is then
  // switched off.
  for (int frames = 0; frames < 20; ++frames) engine::Loop::RunFrame(0.02);
  EXPECT_FALSE(area->IsActive());
  engine::Loop::SetLevelRuns(false);
}

}  // namespace
