// The Sweet Bakery as its player has it: with a finger, while things still move, and as its time runs out.
#include "activities/merge/bakery/Merge3ActivityWindows.h"
#include "activities/merge/UICtrlMergeUpgrade.h"
#include "activities/TimeActivityControllerManager.h"
#include "engine/content/Content.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "home/profile/HeadTables.h"
#include "rewards/RewardManager.h"
#include "support/MergePlayer.h"
#include "support/OverHome.h"
#include "support/TimedEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlEarnTips.h"

namespace {

using namespace activities;
using core::DateTime;
using Kind = engine::WindowEvent::Kind;

struct BakeryTest : tests::TimedEvents {
  Merge3ActivityManager& bakery = Merge3ActivityManager::Instance();
  Merge3ActivityData& data = Merge3ActivityData::Instance();

  BakeryTest()
      : TimedEvents({"Merge3ActivityItemTable", "Merge3ActivityMapTable", "TimeActivityExtendTable"}) {
    user().MaxLevel = 50;
    user().FixAppTime(DateTime(2026, 4, 1, 12));  // a Wednesday
    TimeActivityControllerManager::OnlyPagesOf = bakery.Def.ActivityName;
    Begin();
  }
  ~BakeryTest() override { TimeActivityControllerManager::OnlyPagesOf.clear(); }
  void Open(int guideStep = 7) {
    data.curGuideStep = guideStep;
    data.popRewardFlag = true;
    bakery.OpenPageOnTap();
    Wait(1.2f);
    ASSERT_TRUE(UICtrlMerge3ActivityMain::UICtrl());
  }
  static void DrawClouds() {
    for (const char* piece : {"bank", "shadow", "puff1", "puff2", "puff3", "puff4"}) {
      const std::string name = std::string("ui_merge3activity_cloud_") + piece;
      engine::Content::AddBuiltIn("pictures/" + name, engine::Picture(8, 8, {255, 255, 255, 255}).ToPng());
      engine::Content::AddBuiltIn("sprites/" + name,
                                  engine::SpriteData{.picture = name, .width = 8, .height = 8}.Encode());
    }
  }
  UIItemMergeBoard& Board() const { return *UICtrlMerge3ActivityMain::UICtrl()->View()->Board; }
  engine::Vec2 ScreenOf(int cell) const {
    return Board().GetNode().GetInParent<engine::Canvas>()->WorldToScreen(Board().WorldOf(cell));
  }
  static void Feed(Kind kind, engine::Vec2 at) {
    engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
    Step();
  }
  void Tap(const char* name) const {  // whatever lies over it
    const engine::Node& node = *Find(name);
    const engine::Vec2 at = node.GetInParent<engine::Canvas>()->WorldToScreen(node.Position());
    Feed(Kind::PointerDown, at);
    Feed(Kind::PointerUp, at);
  }
  void Take(int from, int to) {
    Feed(Kind::PointerDown, ScreenOf(from));
    Feed(Kind::PointerMove, ScreenOf(to) - engine::Vec2{0, 30});
    Wait(0.3f);  // the thing has come to the finger
  }
  void Push(int from, int to) {
    Take(from, to);
    Feed(Kind::PointerUp, ScreenOf(to) - engine::Vec2{0, 30});
  }
};

TEST_F(BakeryTest, TheWardrobeShowsItsFrameWhileItRuns) {
  tests::LoadTables({"GlobalConfigTable"});  // tells which frame is the season's
  home::HeadIconChooseTableData frame{.HeadIconId = bakery.GetLookId(rewards::ItemType::HeadFrame),
                                      .Type = home::HeadIconType::restrictedFrame,
                                      .ActivityId = "4711|50",
                                      .StartTime = "2026"};
  ASSERT_GT(frame.HeadIconId, 0);
  EXPECT_TRUE(frame.IsVisible());
  ++frame.HeadIconId;
  EXPECT_FALSE(frame.IsVisible()) << "it gives another one";
  --frame.HeadIconId;
  user().FixAppTime(DateTime(2026, 4, 8, 12));
  Check(), Check();
  EXPECT_FALSE(frame.IsVisible());
}

TEST_F(BakeryTest, AFrameThatHeHasAlreadyBringsCoins) {
  tests::LoadTables({"GlobalConfigTable", "HeadIconTable", "HeadIconChooseTable", "RewardReplaceTable"});
  for (const int frame : {10050, 10051, 10052}) {
    const rewards::RewardList prize{{frame, 1}};
    rewards::RewardManager::Instance().SendReward(prize, "test");
    const int coins = user().Gems;
    rewards::RewardManager::Instance().SendReward(prize, "test");
    EXPECT_EQ(user().Gems, coins + 100) << frame;
  }
}

TEST_F(BakeryTest, TheLastRowsComeInWithoutClouds) {
  constexpr int kLastMove = 9;  // the region that it opens
  tests::MergePlayer machine{bakery};
  const auto playUpTo = [&](int region) {
    while (bakery.CurRegion() < region) {
      if (!machine.Act()) bakery.AddResourceItemNum(5);
    }
  };
  playUpTo(kLastMove - 1);
  Open();
  machine.onAct = [&](const MergeSteps& steps) { Board().Play(steps); };
  playUpTo(kLastMove);
  const MergeCell last = bakery.Cells().back();
  ASSERT_FALSE(bakery.IsClouded(last));
  for (int step = 0; step < 3000 && !Board().PlaceOf(last.index); ++step) Step();
  int things = 0;
  for (const MergeCell& cell : bakery.Cells()) {
    const UIItemMergeBlock* thing = Board().BlockAt(cell.index);
    if (!thing || cell.index / bakery.Geometry().columns != last.index / bakery.Geometry().columns) continue;
    EXPECT_TRUE(thing->GetNode().IsActive()) << cell.index;
    ++things;
  }
  EXPECT_GT(things, 0);
  Wait(5);
}

TEST_F(BakeryTest, TheGuideLeadsFromTheFirstLogToTheCake) {
  Open(1);
  EXPECT_TRUE(ui::CommonGuideHelper::IsGuiding());
  Tap("Oven1");
  Wait(1.5f);
  ASSERT_EQ(bakery.GetResourceItemNum(), 0);
  ASSERT_EQ(data.curGuideStep, 2);
  const auto pair = bakery.FindPair();
  ASSERT_TRUE(pair);
  Push(pair->first, 8);
  EXPECT_EQ(bakery.GetCurProgress(), 1) << "only the one push that it shows";
  Wait(0.5f);
  Push(pair->first, pair->second);
  EXPECT_EQ(bakery.GetCurProgress(), 2);
  for (int i = 0; i < 4 && data.curGuideStep < 5; ++i) {  // what is only told goes by any tap
    Wait(1.5f);
    Feed(Kind::PointerDown, {30, 30});
    Feed(Kind::PointerUp, {30, 30});
  }
  Wait(1);
  EXPECT_EQ(data.curGuideStep, 5);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
}

TEST_F(BakeryTest, WhatASecondOvenBringsIsToldOnceItsPageIsClosed) {
  data.boardData->items[8].itemId = 24;
  data.leftResourceItemNum = 3;
  Open(5);
  Feed(Kind::PointerDown, ScreenOf(8));
  Feed(Kind::PointerUp, ScreenOf(8));
  Wait(3);
  ASSERT_TRUE(UICtrlMergeUpgrade::UICtrl());
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  Click("ContinueBtn");
  Wait(2);
  EXPECT_EQ(TextOf("ContentText").substr(0, 8), "Now each");
}

TEST_F(BakeryTest, AThingHangsOnTheFingerAndTheNextOneMayFollowAtOnce) {
  for (const auto& [cell, item] : {std::pair(8, 1), {10, 1}, {15, 2}, {17, 2}})
    data.boardData->items[cell].itemId = item;
  Open();
  Take(8, 10);
  EXPECT_TRUE(Board().IsHolding());
  const engine::Vec3 at = Board().BlockAt(8)->GetNode().Position(), place = Board().WorldOf(10);
  EXPECT_LT(std::abs(at.x - place.x), Board().CellSize() / 4);
  Feed(Kind::PointerUp, ScreenOf(10));
  Push(15, 17);  // while the first still swells
  EXPECT_EQ(bakery.CellAt(10)->item, 2);
  EXPECT_EQ(bakery.CellAt(17)->item, 3);
  Wait(1);
  for (const MergeCell& cell : bakery.Cells())
    EXPECT_EQ(Board().BlockAt(cell.index) ? Board().BlockAt(cell.index)->Item() : 0, cell.item) << cell.index;
  Take(17, 8);
  engine::EventSystem::CancelAll();
  Step();
  EXPECT_EQ(bakery.CellAt(17)->item, 3) << "the phone took the pointer away";
}

TEST_F(BakeryTest, LetGoBetweenItsTwinAndAStrangerAThingIsPushedOntoItsTwin) {
  for (const auto& [cell, item] : {std::pair(8, 1), {16, 2}, {17, 1}})
    data.boardData->items[cell].itemId = item;
  Open();
  const auto letGoAt = [&](float share) {
    Take(8, 16);
    const engine::Vec2 at = ScreenOf(16) + (ScreenOf(17) - ScreenOf(16)) * share - engine::Vec2{0, 30};
    Feed(Kind::PointerMove, at);
    Wait(0.1f);
    Feed(Kind::PointerUp, at);
    Wait(0.5f);
  };
  letGoAt(0.05f);
  EXPECT_EQ(bakery.CellAt(16)->item, 1) << "right over the stranger they change places";
  EXPECT_EQ(bakery.CellAt(8)->item, 2);
  bakery.Drag(8, 16);
  Board().Build(bakery);
  letGoAt(0.4f);
  EXPECT_EQ(bakery.CellAt(16)->item, 2);
  EXPECT_EQ(bakery.CellAt(17)->item, 2) << "made of both";
}

TEST_F(BakeryTest, AThingThatIsTappedTellsWhatTwoOfItMake) {
  data.boardData->items[16].itemId = 1;
  Open();
  Feed(Kind::PointerDown, ScreenOf(16));
  Feed(Kind::PointerUp, ScreenOf(16));
  Wait(0.5f);
  ASSERT_TRUE(ui::UICtrlCommonTips::UICtrl());
  EXPECT_NE(ui::UICtrlCommonTips::UICtrl()->View()->DescText2->text->find(bakery.GetItemIcon(2)),
            std::string::npos);
  Push(16, 17);
  EXPECT_EQ(bakery.CellAt(16)->item, 0) << "the bubble is in nobody's way";
}

TEST_F(BakeryTest, WhoHoldsAThingAsCloudsLiftThenSeesWhatLiftsTheNext) {
  const int step = bakery.StepOpening(bakery.CurRegion()), region = bakery.CurRegion();
  data.boardData->items[8].itemId = data.boardData->items[10].itemId = step - 1;
  data.boardData->items[15].itemId = 1;
  data.curProgress = step - 1;
  Open();
  Push(8, 10);
  ASSERT_EQ(bakery.CurRegion(), region + 1);
  Take(15, 17);
  Wait(4);
  ASSERT_TRUE(Board().IsHolding());
  Feed(Kind::PointerUp, ScreenOf(17));
  EXPECT_TRUE(Board().Badge());
}

// A key flies, clouds lift and the counter moves on: what is seen in the end is what is kept.
// While anything moves, each frame is drawn anew.
TEST_F(BakeryTest, CloudsDriftForSomeSecondsAfterATouchThenStandStill) {
  DrawClouds();
  Open();
  const auto reach = [this] { return Board().Clouds->Mesh().Bounds(); };
  const auto moves = [&](float seconds) {
    const engine::Rect before = reach();
    Wait(seconds);
    return !(reach() == before);
  };
  Wait(6);
  EXPECT_FALSE(moves(2));
  const engine::Rect rests = reach();
  Feed(Kind::PointerDown, ScreenOf(24));
  Feed(Kind::PointerUp, ScreenOf(24));
  EXPECT_TRUE(moves(1));
  Wait(6);
  EXPECT_TRUE(reach() == rests);
}

TEST_F(BakeryTest, CloudsHaveShadowsAndPuffsOnlyWhereTheyEnd) {
  DrawClouds();
  Open();
  MergeClouds& clouds = *Board().Clouds;
  MergeClouds::Regions nine;
  for (int cell = 0; cell < 9; ++cell) nine[{cell / 3, cell % 3}] = 1;
  const struct {
    const char* what;
    MergeClouds::Regions regions;
    size_t pieces;                   // of the bank: nine of a cell at its border
    size_t shadows, sides, corners;  // on how many cells; a cell with one neighbour is a cloud of three puffs
  } cases[] = {
      {"on what is open", {{{0, 0}, 1}}, 9, 5, 3, 0},
      {"four are one", {{{0, 0}, 1}, {{0, 1}, 1}, {{1, 0}, 1}, {{1, 1}, 1}}, 36, 10, 8, 8},
      {"a later region lies below", {{{0, 0}, 1}, {{0, 1}, 2}, {{1, 0}, 1}, {{1, 1}, 1}}, 36, 13, 10, 7},
      {"and throws none on this one", {{{0, 0}, 2}, {{0, 1}, 1}, {{1, 0}, 1}, {{1, 1}, 1}}, 36, 12, 10, 7},
      {"later ones are one bank", {{{0, 0}, 1}, {{0, 2}, 2}, {{0, 3}, 3}}, 27, 14, 9, 2},
      {"the inside is whole", nine, 73, 16, 12, 12}};
  for (const auto& [what, regions, pieces, shadows, sides, corners] : cases) {
    clouds.Show(regions, {});
    EXPECT_EQ(clouds.Mesh().vertices.size(), 4 * (pieces + shadows + sides + corners)) << what;
  }
}

TEST_F(BakeryTest, ThePageFollowsWhateverHappens) {
  Open();
  tests::MergePlayer machine{bakery};
  machine.onAct = [&](const MergeSteps& steps) { Board().Play(steps); };
  for (int act = 0; act < 3000 && !bakery.IsAllFinished(); ++act) {
    if (!machine.Act()) bakery.AddResourceItemNum(5);
    if (act % 7 == 0) Step(3);
    if (bakery.IsAllFinished()) break;
  }
  Wait(6);  // until all clouds have lifted that waited for each other
  for (const char* seen : {"NormalBtn", "EquipBtn"}) Wait(4), Click(seen);  // then the board goes on
  Wait(25);
  EXPECT_TRUE(bakery.IsAllFinished());
  EXPECT_FALSE(Board().IsBusy());
  for (const MergeCell& cell : bakery.Cells())
    EXPECT_EQ(Board().BlockAt(cell.index) ? Board().BlockAt(cell.index)->Item() : 0, cell.item) << cell.index;
}

TEST_F(BakeryTest, ItsTimeMayEndDuringADrag) {
  data.boardData->items[8].itemId = data.boardData->items[10].itemId = 22;
  Open();
  Take(8, 10);
  user().FixAppTime(DateTime(2026, 4, 7, 12));
  Check();
  Feed(Kind::PointerUp, ScreenOf(10));
  EXPECT_EQ(bakery.CellAt(10)->item, 23);
  EXPECT_TRUE(bakery.IsSettling()) << "a log is left";
  const int coins = user().Gems;
  Click("CloseBtn");
  Wait(1);
  ASSERT_TRUE(ui::UICtrlCommonQuit::UICtrl());
  Click("No_Btn");  // leave
  Wait(1);
  Check();
  EXPECT_EQ(bakery.State(), ActivityState::OFF);
  EXPECT_TRUE(bakery.Cells().empty());
  StartAnew();
  EXPECT_EQ(user().Gems, coins + 200) << "paid once";
}

TEST_F(BakeryTest, ItsTimeMayEndDuringAGuide) {
  Open(1);
  ASSERT_TRUE(ui::CommonGuideHelper::IsGuiding());
  user().FixAppTime(DateTime(2026, 4, 7, 12));
  Check();
  Tap("Oven1");
  Wait(2);
  EXPECT_EQ(bakery.GetResourceItemNum(), 0);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding()) << "nothing more is explained";
  tests::LetClocksRunOut();  // and the page leaves
  Click("okBtn");
  Wait(1);
  Check();
  EXPECT_EQ(bakery.State(), ActivityState::OFF);
}

TEST_F(BakeryTest, TheCakeWinsTheLastPrizeAndTheEventEnds) {
  data.boardData->items[8].itemId = data.boardData->items[10].itemId = 12;
  data.curProgress = 12;
  data.curUnlockingCloudRegion = 9;
  data.leftResourceItemNum = 3;
  Open();
  Push(8, 10);
  bool isFree = false;
  bakery.WhenPageIsIdle = [&isFree] { isFree = true; };
  for (const char* button : {"NormalBtn", "EquipBtn", "CloseBtn"}) {  // box, frame, and the page
    Wait(5);
    EXPECT_EQ(isFree, button == std::string("CloseBtn")) << button << ": the pass would lie over it";
    Click(button);
  }
  Wait(1);
  ASSERT_TRUE(ui::UICtrlCommonQuit::UICtrl()) << "three logs would be lost";
  Click("Yes_Btn");  // stay
  Wait(1);
  EXPECT_EQ(bakery.State(), ActivityState::ON);
  StartAnew();
  Wait(2);
  EXPECT_EQ(bakery.GetResourceItemNum(), 3) << "the game was closed there";
  ASSERT_TRUE(UICtrlMerge3ActivityMain::UICtrl()) << "the page comes back for them";
  data.leftResourceItemNum = 0;
  Click("CloseBtn");
  Wait(1);
  EXPECT_EQ(bakery.State(), ActivityState::OFF);
  Check();
  EXPECT_EQ(bakery.State(), ActivityState::OFF) << "for the rest of its time";
  EXPECT_FALSE(UICtrlMerge3ActivityMain::UICtrl());
}

TEST_F(BakeryTest, PlayEndsItAfterTheCakeAsTheCrossDoes) {
  data.curProgress = data.maxProgress;
  data.leftResourceItemNum = 0;
  Open();
  Click("SourceBtn");
  Wait(1);
  EXPECT_FALSE(ui::UICtrlEarnTips::UICtrl()) << "won levels bring nothing any more";
  Click("PlayBtn");
  Wait(1);
  EXPECT_EQ(bakery.State(), ActivityState::OFF);
}

TEST_F(BakeryTest, ItsTimeMayEndAfterTheCake) {
  data.curProgress = data.maxProgress;
  data.leftResourceItemNum = 3;
  Open();
  user().FixAppTime(DateTime(2026, 4, 7, 12));
  Check();
  ASSERT_TRUE(bakery.IsSettling()) << "three logs are left";
  Click("CloseBtn");
  Wait(1);
  Click("No_Btn");  // leave
  Wait(1);
  EXPECT_FALSE(ui::UICtrlCommonQuit::UICtrl()) << "asked once";
  Check();
  EXPECT_EQ(bakery.State(), ActivityState::OFF);
}

// Whenever the game is closed, all is there again: things, logs, and what waits.
TEST_F(BakeryTest, NothingIsLostOrDoubledByAKill) {
  tests::MergePlayer machine{bakery};
  for (int act = 0; act < 120; ++act) {
    if (!machine.Act()) bakery.AddResourceItemNum(3);
    const std::vector<MergeCell> cells = bakery.Cells();
    const int logs = bakery.GetResourceItemNum(), waiting = bakery.GetFreeNum(), coins = user().Gems;
    StartAnew();
    ASSERT_EQ(bakery.Cells(), cells) << act;
    ASSERT_EQ(bakery.GetResourceItemNum(), logs);
    ASSERT_EQ(bakery.GetFreeNum(), waiting);
    ASSERT_GE(user().Gems, coins);
  }
}

}  // namespace
