// The Flower Garden: its doors, the book, and a machine that grows the golden tulip.
#include "activities/merge/flowergarden/MergeRushActivityWindows.h"

#include <map>
#include <random>

#include "activities/TimeActivityControllerManager.h"
#include "support/MergePlayer.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace {

using namespace activities;
using core::DateTime;
using enum MergeStep::Kind;

// The references lead to singletons, while `topics` is a member and so is built before the
// constructor's body. The settings are therefore in place when `Begin` runs. Level, clock and page
// filter have to be set before that call too.
struct FlowerGardenTest : tests::TimedEvents {
  MergeRushActivityManager& garden = MergeRushActivityManager::Instance();
  MergeRushActivityData& data = MergeRushActivityData::Instance();
  tests::Topics topics;

  explicit FlowerGardenTest(const std::string& settings = "{}")
      : TimedEvents({"MergeRushActivityItemTable", "MergeRushActivityMapTable", "TimeActivityExtendTable"}),
        topics(settings) {
    user().MaxLevel = 50;
    user().FixAppTime(DateTime(2026, 3, 18, 12));  // a Wednesday
    // The filter is static and would outlast the test, so the destructor clears it.
    TimeActivityControllerManager::OnlyPagesOf = garden.Def.ActivityName;
    Begin();
  }
  ~FlowerGardenTest() override { TimeActivityControllerManager::OnlyPagesOf.clear(); }
  // Nothing but these in the bed, and the door in its middle; by cell.
  void Set(const std::vector<std::pair<int, int>>& items) {
    for (auto& cell : data.boardData->items.List()) cell->itemId = cell->blockItemId = 0;
    data.boardData->items[12].blockItemId = 40;
    for (const auto& [index, item] : items) data.boardData->items[index].blockItemId = item;
    data.freeItems.Clear();
  }
  int At(int index) const { return garden.CellAt(index)->item; }
};

TEST_F(FlowerGardenTest, AKeyOpensTheDoorAndWhatGrowsInTheOpenComesAlong) {
  // Two of 4 make a 5, which is beyond the progress of 4 set below, and that opens the door. The
  // 3, the 41 and the 14 lie in the open and have to come along.
  Set({{0, 4}, {1, 4}, {2, 3}, {3, 41}, {4, 14}});
  data.boardData->items[5].blockItemId = 3,
  data.boardData->items[5].itemId = 1;  // under ice: it stays behind
  data.curProgress = 4;
  EXPECT_TRUE(garden.Drag(12, 6).empty()) << "a door stays where it is";
  // The door takes nothing either: a 3 dropped on it yields no steps.
  EXPECT_TRUE(garden.Drag(2, 12).empty());
  const MergeSteps steps = garden.Drag(0, 1);
  const auto opened = std::ranges::find(steps, MapOpened, &MergeStep::kind);
  ASSERT_NE(opened, steps.end());
  EXPECT_EQ(opened->cell, 12);
  EXPECT_EQ(garden.GetCurMapIndex(), 2);
  EXPECT_EQ(garden.GetCurMapMaxLevel(), 8);
  // This is a copy, so sorting it leaves the basket alone. It holds the new 5 and the three open
  // items; neither number of the iced cell adds to it.
  std::vector<int> basket = data.freeItems.List();
  std::ranges::sort(basket);
  EXPECT_EQ(basket, (std::vector{3, 5, 14, 41}));
  EXPECT_EQ(steps.back().kind, Placed) << "what the merge shakes out lies behind the door already";
  EXPECT_EQ(At(17), 40) << "the next door";
  EXPECT_EQ(At(0), 27);
}

// The last of them lies there, and nothing of those between.
TEST_F(FlowerGardenTest, ALeapOpensTheFarthestMap) {
  // Two of 10 make an 11, far beyond the progress of 2, so several doors are passed with one
  // merge.
  Set({{0, 10}, {1, 10}});
  data.curProgress = 2;
  const MergeSteps steps = garden.Drag(0, 1);
  EXPECT_EQ(std::ranges::count(steps, MapOpened, &MergeStep::kind), 1);
  EXPECT_EQ(garden.GetCurMapIndex(), 4);
  EXPECT_EQ(At(12), 8);
  // The second map lays a 14 in its bed. Had it been laid out and swept on the way, that 14 would
  // be in the basket.
  EXPECT_EQ(std::ranges::count(data.freeItems.List(), 14), 0);
}

struct OtherFlowerGardenTest : FlowerGardenTest {
  // The settings go to the base constructor, as they must be known before the garden begins. The
  // "x" can't be read and falls out of the list, while 99 stays.
  OtherFlowerGardenTest() : FlowerGardenTest(R"({"poster-9mk8bkmle": {"map_setting_config": "1,x,99,4"}})") {}
};

// Not by its place in the list.
TEST_F(OtherFlowerGardenTest, AMapIsFoundByItsId) {
  EXPECT_EQ(data.mapIds.List(), (std::vector{1, 99, 4}));
  EXPECT_EQ(garden.GetCurMapMaxLevel(), 11);
  Set({{0, 10}, {1, 10}});
  data.curProgress = 10;
  garden.Drag(0, 1);
  // The id 4 stands third in this list, so a search by place would give another map. The bed has
  // the same 8 in cell 12 that the leap above finds.
  EXPECT_EQ(garden.GetCurMapId(), 4);
  EXPECT_EQ(At(12), 8);
}

TEST_F(FlowerGardenTest, ItHasADoubleWithoutAnySettings) {
  Set({});
  garden.AddResourceItemNum(40);
  data.unlockItems.Add(8);
  data.unlockItems.Add(9);
  EXPECT_TRUE(garden.IsPopDoubleNew());
  // One tap then takes four seeds, 40 down to 36, and yields a 3 at once: one seed gives a 1, two
  // give a 2, four give a 3.
  garden.SetPopDoubleFlag(4);
  EXPECT_EQ(garden.TapSource().front().item, 3);
  EXPECT_EQ(garden.GetFreeNum(), 36);
  garden.SetPopDoubleFlag(8);
  EXPECT_EQ(garden.GetEffectivePopDoubleFlag(), 4);
  // The seeds that were left go with the basket, so after the next line there are just two, fewer
  // than the four a tap would take.
  data.freeItems.Clear();
  garden.AddResourceItemNum(2);
  EXPECT_EQ(garden.TapSource().front().item, 1) << "too few for more, yet one of them comes";
}

TEST_F(FlowerGardenTest, ItsPageComesForManySeedsAlsoIfTheGameEndsBeforeHome) {
  data.analysisData->durationOpenLevel = user().MaxLevel;
  Wait(2);
  // Pages that came up by themselves are closed, so that the one found later must come from the
  // seeds.
  ui::GUIManager::Instance().CloseAllUI();
  garden.AddResourceItemNum(50);
  // In the first round the game ends after the level, before home could show the page. The second
  // round plays a level again and goes home below.
  for (const bool isKilled : {true, false}) {
    GoTo(app::ENState::enGamePlay);
    garden.SyncRealData();
    if (isKilled) {
      StartAnew();
      ui::GUIManager::Instance().CloseAllUI();
    }
  }
  GoTo(app::ENState::enMain);
  Wait(2);
  EXPECT_TRUE(UICtrlMergeRushActivityMain::UICtrl());
  ui::GUIManager::Instance().CloseAllUI();
  GoTo(app::ENState::enGamePlay);
  garden.SyncRealData();
  GoTo(app::ENState::enMain);
  Wait(2);
  EXPECT_FALSE(UICtrlMergeRushActivityMain::UICtrl()) << "once";
}

TEST_F(FlowerGardenTest, TheBookPaysForEachNewPlantOnce) {
  Set({{0, 1}, {1, 1}, {2, 26}, {3, 21}});
  garden.Drag(0, 1);
  // The coins are counted after the merge, so only the book and the taps can change them.
  const int coins = user().Gems;
  EXPECT_TRUE(garden.IsItemWaitReward(2));
  EXPECT_EQ(garden.TryClaimCatalogReward(2).size(), 1u);
  EXPECT_TRUE(garden.TryClaimCatalogReward(2).empty());
  EXPECT_TRUE(garden.TryClaimCatalogReward(9).empty());
  EXPECT_EQ(user().Gems, coins + 5);
  EXPECT_EQ(garden.Tap(2).front().rewards.size(), 2u) << "two boosters";
  EXPECT_EQ(garden.Tap(3).front().rewards.size(), 1u) << "the fountain";
  // Five are from the book, which leaves 300 for the fountain.
  EXPECT_EQ(user().Gems, coins + 305);
}

// However far the key has flown: the next garden is there, and nothing is doubled or lost.
TEST_F(FlowerGardenTest, TheGameMayEndAtAnyMomentOfTheWayThroughTheDoor) {
  // The rounds cut the way short after 0, 0.1 and so on up to 2.5 seconds. Progress and bed are
  // put back each time, so the same door opens again and leads to the second map.
  for (int tenths = 0; tenths < 26; ++tenths) {
    data.curGuideStep = 4;
    data.popRewardFlag = true;
    garden.OpenPageOnTap();
    Wait(1.2f);
    auto* page = UICtrlMergeRushActivityMain::UICtrl();
    ASSERT_TRUE(page);
    data.curProgress = 4;
    Set({{0, 4}, {1, 4}, {2, 3}});
    // `Set` has changed the data behind the page, so the board is built anew before it plays.
    // `Drag` completes the whole change at once and `Play` only shows it, which is why ending the
    // game in between can't leave half a garden.
    page->View()->Board->Build(garden);
    page->View()->Board->Play(garden.Drag(0, 1));
    Wait(float(tenths) / 10);
    // A copy, as the restart loads the data again.
    const std::vector<int> basket = data.freeItems.List();
    ASSERT_EQ(std::ranges::count(basket, 5), 1);
    StartAnew();
    ASSERT_EQ(data.freeItems.List(), basket) << tenths;
    ASSERT_EQ(garden.GetCurMapIndex(), 2);
    ASSERT_EQ(At(17), 40);
    ASSERT_EQ(At(1), 14);
  }
}

TEST_F(FlowerGardenTest, ItsTimeMayEndOnTheWayThroughTheDoor) {
  data.curGuideStep = 4;
  data.popRewardFlag = true;
  garden.OpenPageOnTap();
  Wait(1.2f);
  UIItemMergeBoard& board = *UICtrlMergeRushActivityMain::UICtrl()->View()->Board;
  data.curProgress = 4;
  Set({{0, 4}, {1, 4}, {3, 31}});
  board.Build(garden);
  board.Play(garden.Drag(0, 1));
  Wait(1);
  EXPECT_TRUE(board.IsBusy());
  // The clock leaps past the end of the event while the board is still playing the way through the
  // door.
  user().FixAppTime(DateTime(2026, 3, 24, 12));
  Check();
  EXPECT_TRUE(garden.IsSettling()) << "the basket isn't empty";
  Wait(3);
  EXPECT_FALSE(board.IsBusy());
  // Both numbers are taken before he leaves, because leaving pays: five coins for each plant still
  // unclaimed in the book, and 200 for the rest. The comparison comes only after another start, so
  // a second payment would show.
  const int coins = user().Gems, found = data.unlockItemsWaitReward.Count();
  Click("CloseBtn");
  Wait(1);
  ASSERT_TRUE(ui::UICtrlCommonQuit::UICtrl());
  Click("No_Btn");  // leave
  Wait(1);
  Check();
  EXPECT_EQ(garden.State(), ActivityState::OFF);
  EXPECT_TRUE(garden.Cells().empty());
  StartAnew();
  EXPECT_EQ(user().Gems, coins + 200 + 5 * found) << "paid once";
}

TEST_F(FlowerGardenTest, ThePageFollowsThroughAllDoorsAlsoWhereNoneIsLeft) {
  data.curGuideStep = 4;
  data.popRewardFlag = true;
  garden.OpenPageOnTap();
  Wait(1.2f);
  UIItemMergeBoard& board = *UICtrlMergeRushActivityMain::UICtrl()->View()->Board;
  data.boardData->items[12].blockItemId = 0;  // the first door is gone
  tests::MergePlayer machine{garden};
  // The machine acts on the garden, and the page learns of it only through these steps.
  machine.onAct = [&](const MergeSteps& steps) { board.Play(steps); };
  for (int act = 0; act < 3000 && !garden.IsAllFinished(); ++act) {
    // When no move is left, five seeds keep it going. The limit of 3000 acts ends the loop if the
    // garden is never finished.
    if (!machine.Act()) garden.AddResourceItemNum(5);
    // The page gets three steps of time for seven acts, so moves pile up while earlier ones still
    // play.
    if (act % 7 == 0) Step(3);
  }
  Wait(25);
  EXPECT_TRUE(garden.IsAllFinished());
  EXPECT_FALSE(board.IsBusy());
  // Cell by cell the page has to match the garden; no block counts as 0, like an empty cell.
  for (const MergeCell& cell : garden.Cells())
    EXPECT_EQ(board.BlockAt(cell.index) ? board.BlockAt(cell.index)->Item() : 0, cell.item) << cell.index;
}

struct GardenRestart : MergeRushActivityManager {
  // `Begin` can be named here through the derived class, while the pointer's type still belongs to
  // the base class. It therefore works on the real garden, and no `GardenRestart` is ever made.
  static void Do(MergeRushActivityManager& garden) { (garden.*&GardenRestart::Begin)(1, 1, 4031, 1); }
};

TEST_F(FlowerGardenTest, AMachineGrowsTheTulipInFiveDaysAndIsNeverStuck) {
  // The restart is handed over as a function, so the helper can begin the garden anew by itself.
  tests::ExpectWinsToTheLastStep(
      garden, [this] { GardenRestart::Do(garden); }, 45, 95);
}

}  // namespace
