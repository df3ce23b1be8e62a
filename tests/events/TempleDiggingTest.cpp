// The digging: from the first guided dig to the last box, and what happens to it when the game is left.
#include "events/digging/TempleDiggingManager.h"

#include <random>
#include <set>

#include "analytics/ReportListener.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "events/digging/UICtrlTempleDigging.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Content.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// The remote topics are declared ahead of the three references, so they are in place before this
// fixture first asks for the manager and its data. The helpers below dig through the board
// directly, except Dig, which taps the cells on the page.
struct TempleDiggingTest : tests::TimedEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  TempleDiggingManager& digging = TempleDiggingManager::Instance();
  TempleDiggingActivityBoardData& board = TempleDiggingActivityBoardData::Instance();
  TempleDiggingActivityData& data = TempleDiggingActivityData::Instance();

  TempleDiggingTest() : TimedEvents({"TempleDiggingMapTable", "TempleDiggingTreasureTable"}) {
    user().MaxLevel = 19;
    user().FixAppTime(DateTime(2026, 4, 23, 12));  // a Thursday
  }
  // The loop number has to be set before Begin, which then opens a later run. The pickaxes are set
  // after it, so their number is exact whatever the run starts with.
  void BeginAgain(int pickaxes) {  // a run after the first, without the guide
    data.personalLoopNum = 1;
    Begin();
    data.pickaxeNum = pickaxes;
  }
  // All that lies under one animal; the last dig's result.
  DigResult FreeNext() {
    DigResult last;
    // Animals that are already free are skipped, and the first other one is dug out completely
    // before the method returns. With nothing left, the result is that of no dig at all.
    for (const auto& treasure : data.boardData->treasures.List()) {
      if (treasure->isCollected) continue;
      // Place and size are copied before digging: the last cell can finish the stage and bring a
      // new board, and the old animal must not be read after that. For the same reason the method
      // returns instead of going on with the list.
      const int left = treasure->x, top = treasure->y, width = treasure->width, height = treasure->height;
      for (int i = 0; i < width * height; ++i) {
        // Goes row by row. For an animal at (1, 2) that is 2 wide and 2 high, i = 3 gives (1 + 1,
        // 2 + 1), its lower right cell.
        DigResult dig = board.TryDigBlock(left + i % width, top + i / width);
        // A refused dig doesn't replace the last one that counted, which may carry the end of the
        // stage.
        if (dig.isDug) last = std::move(dig);
      }
      return last;
    }
    return last;
  }
  // His last run, with one cell left to dig: that one.
  TreasurePlace OpenBeforeLastDig() {
    BeginAgain(1000);
    while (data.currentStage < digging.GetMaxStage()) FinishStage();
    std::vector<TreasurePlace> cells;
    for (const auto& treasure : data.boardData->treasures.List()) {
      for (int i = 0; i < treasure->width * treasure->height; ++i)
        cells.push_back({treasure->x + i % treasure->width, treasure->y + i / treasure->width});
    }
    // The cell kept back belongs to the last animal in the list. All others are dug free, so this
    // one cell decides both the stage and the run.
    const TreasurePlace last = cells.back();
    cells.pop_back();
    for (const TreasurePlace& cell : cells) {
      // A cell can take several digs, so it is dug until no hp is left.
      while (board.TryDigBlock(cell.x, cell.y).hp > 0) {}
    }
    UICtrlTempleDigging::CloseUI();  // it has come by itself, with the first stage
    Wait(1);
    digging.OpenPageOnTap();
    Wait(1);
    return last;
  }
  void Dig(TreasurePlace cell) {
    // Five taps at most, as a cell may need more than one. The loop stops as soon as the run is
    // over, since the last dig ends it and further taps would have no aim.
    for (int digs = 0; digs < 5 && digging.IsRunning(); ++digs)
      Click(engine::Format("Dig{}{}", cell.x, cell.y)), Wait(0.3f);
    ASSERT_FALSE(digging.IsRunning());
  }
  StageEnd FinishStage() {
    for (;;) {
      // Ends when a dig closes the stage or when nothing could be dug, for want of pickaxes or
      // animals. In the second case the end that is returned names no stage, and the loop can't go
      // on forever.
      if (DigResult dig = FreeNext(); dig.end.stage > 0 || !dig.isDug) return dig.end;
    }
  }
};

TEST_F(TempleDiggingTest, TheGuideFreesTheFirstAnimal) {
  Begin();
  Wait(1);
  ASSERT_TRUE(UICtrlTempleDigging::UICtrl()) << "its page opens at the level that it opens with";
  EXPECT_EQ(TextOf("PickaxeCount_txt"), "2");
  // The name of a cell is its x followed by its y, so this is x = 0, y = 2.
  Click("Dig02");
  Wait(1.5f);
  Click("Dig03");
  Wait(2);
  // Two pickaxes at the start, one for each of the two guided taps.
  EXPECT_EQ(TextOf("PickaxeCount_txt"), "0");
  EXPECT_EQ(data.currentStage, 2) << "the first chamber and its box are his";
  EXPECT_EQ(data.guideStep, 2);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding()) << "its gifts are to be seen first";
  Wait(4);
  EXPECT_TRUE(ui::CommonGuideHelper::IsGuiding());
  PressBack();
  EXPECT_TRUE(UICtrlTempleDigging::UICtrl()) << "it is still being explained";
}

TEST_F(TempleDiggingTest, WhoTapsAheadOfTheHandFreesItToo) {
  Begin();
  Wait(1);
  Click("Dig02");
  Wait(0.1f);
  // The tap comes 0.1 seconds after the first dig, on a cell the guide doesn't mean. The count
  // stays at 2 - 1 = 1, which leaves the pickaxe for Dig03; spent here, the first animal could not
  // be freed.
  Click("Dig10");
  EXPECT_EQ(TextOf("PickaxeCount_txt"), "1") << "the last one isn't for that";
  Click("Dig03");
  Wait(2);
  EXPECT_EQ(data.currentStage, 2);
  EXPECT_EQ(data.guideStep, 2);
  Wait(4);
  EXPECT_TRUE(ui::CommonGuideHelper::IsGuiding()) << "the lesson goes on";
}

TEST_F(TempleDiggingTest, EachWonLevelBringsAPickaxeAndEachDigTakesOne) {
  BeginAgain(0);
  EXPECT_FALSE(board.TryDigBlock(0, 0).isDug);
  GoTo(ENState::enGamePlay);
  // Called during play, this stands for one won level.
  digging.SyncRealData();
  EXPECT_EQ(data.pickaxeNum, 1);
  EXPECT_TRUE(board.TryDigBlock(0, 0).isDug);
  EXPECT_FALSE(board.TryDigBlock(0, 0).isDug) << "there is a hole";
  EXPECT_EQ(data.pickaxeNum, 0);
  // With a pickaxe in hand, the next refusal can only come from the place outside the board, and
  // it must not cost anything.
  data.pickaxeNum = 1;
  EXPECT_FALSE(board.TryDigBlock(-1, 4).isDug);
  EXPECT_EQ(data.pickaxeNum, 1);
}

TEST_F(TempleDiggingTest, AFullGateGivesItsBoxOnceAndOpensTheNextChamber) {
  BeginAgain(200);
  // What is left is counted in chambers here: one finished chamber lowers it by one.
  const int all = digging.LeftToDo(), coins = user().Gems;
  const StageEnd end = FinishStage();
  EXPECT_EQ(end.type, TempleDiggingFinishAnimationType::Upgrade);
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_EQ(data.currentStage, 2);
  EXPECT_EQ(digging.LeftToDo(), all - 1);
  // A restart must neither lose the new stage nor pay the first box's 100 coins again.
  StartAnew();
  EXPECT_EQ(data.currentStage, 2);
  EXPECT_EQ(user().Gems, coins + 100);
  // Stages 2 to 4 each report their own number; the fifth reports Finished instead of Upgrade.
  for (int stage = 2; stage < 5; ++stage) EXPECT_EQ(FinishStage().stage, stage);
  EXPECT_EQ(FinishStage().type, TempleDiggingFinishAnimationType::Finished);
  EXPECT_EQ(digging.State(), ActivityState::OFF) << "for the rest of its time";
  // The run's time isn't over yet, so this check could open it again if the finish weren't kept.
  Check();
  EXPECT_EQ(digging.State(), ActivityState::OFF);
}

TEST_F(TempleDiggingTest, WhatIsLeftAtTheEndMayBeSpentOrGivenUp) {
  BeginAgain(3);
  data.currentRoundPopped = true;
  // Four days later the run's time is over, but three pickaxes are left, and they keep the event
  // open.
  user().FixAppTime(DateTime(2026, 4, 27, 1));
  Check();
  Check();
  ASSERT_TRUE(UICtrlTempleDigging::UICtrl()) << "its page comes once more";
  EXPECT_TRUE(digging.IsOpen());
  Click("CloseBtn");
  Wait(1);
  ASSERT_TRUE(ui::UICtrlCommonQuit::UICtrl());
  EXPECT_EQ(TextOf("TicketRemain_Text_simple"), "3");
  Click("Yes_Btn");  // stay
  Wait(1);
  ASSERT_TRUE(UICtrlTempleDigging::UICtrl());
  StartAnew();
  Check();
  ASSERT_TRUE(UICtrlTempleDigging::UICtrl()) << "and after a new start";
  Click("CloseBtn");
  Wait(1);
  Click("No_Btn");  // leave
  Wait(1);
  // Giving up is final: a further check must not bring the page back.
  Check();
  EXPECT_EQ(digging.State(), ActivityState::OFF);
  EXPECT_FALSE(UICtrlTempleDigging::UICtrl());
}

TEST_F(TempleDiggingTest, ReportsOfItsLastPageNameItsOwnRun) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view event, const analytics::Parameters& values) override {
      for (const auto& [name, value] : values)
        if (event == "templedigging_show" && name == "event_loop") runs.push_back(value);
    }
    std::vector<std::string> runs;
  } reports;
  BeginAgain(3);
  digging.OpenPageOnTap("icon");
  Wait(1);
  End();
  // By now the clock stands in a later run, but the page still belongs to the old one. Its second
  // report must therefore carry the same event_loop as the first.
  user().FixAppTime(user().AppTime.Get().AddDays(60));
  Begin();
  EXPECT_TRUE(Comes<UICtrlTempleDigging>());
  ASSERT_EQ(reports.runs.size(), 2u);
  EXPECT_EQ(reports.runs[1], reports.runs[0]);
}

TEST_F(TempleDiggingTest, WithoutABoardItEnds) {
  TempleDiggingMapTable table;
  table.Add({.ID = 1, .Stage = 1, .Size = 2, .ConfigID = 1, .TreasureList = {3, 4}});
  // The one-row table takes the place of the loaded one, so GenerateMap has no other board to fall
  // back on.
  std::swap(config::GameTable::TempleDiggingMapTableAsset, table);
  EXPECT_EQ(FindDiggingMistakes().size(), 1u);
  // Must exist before the run begins, because the message is written while the board is being
  // made.
  engine::LogCapture log;
  BeginAgain(0);
  EXPECT_TRUE(log.Has("[TempleDigging]GenerateMap"));
  EXPECT_EQ(digging.State(), ActivityState::OFF);
  EXPECT_FALSE(digging.IsOpen());
}

// Ten wins a day. The player digs anywhere, leaves the page while something still moves, and now and then the game
// is closed at once.
TEST_F(TempleDiggingTest, AMachinePlaysFourRunsWithoutLosingAnything) {
  // The seed is fixed and std::mt19937 yields the same numbers everywhere, so a failing day can be
  // played again. The remainder below is used because the standard's distributions may differ
  // between libraries.
  std::mt19937 luck(7);
  const auto draw = [&](int below) { return int(luck() % unsigned(below)); };
  const int coinsBefore = user().Gems;
  // Remembers which boxes have been added to the expected coins, as a collected box is seen again
  // on each later pass.
  std::set<std::pair<int, int>> boxes;  // run and stage
  data.guideStep = 4;
  int run = 0, opened = 0, coins = 0, earned = 0;
  Begin();
  // 224 days, in which four runs are expected to open.
  for (int day = 0; day < 4 * 56; ++day) {
    user().FixAppTime(DateTime(2026, 4, 23, 12).AddSeconds(day * 86400.0));
    GoTo(ENState::enMain);
    Check();
    if (!digging.IsRunning()) continue;
    // Stores the present run's number and compares the former one with it. At first 0 meets the
    // first run's number, so a run is counted and earned starts from the pickaxes that the run
    // brings along.
    if (std::exchange(run, data.personalLoopNum.Get()) != data.personalLoopNum)
      ++opened, earned = data.pickaxeNum;
    GoTo(ENState::enGamePlay);
    const int before = data.pickaxeNum;
    for (int win = 0; win < 10; ++win) digging.SyncRealData();
    // The gain is measured, not taken to be ten.
    earned += data.pickaxeNum - before;
    GoTo(ENState::enMain);
    Wait(1);
    if (!UICtrlTempleDigging::UICtrl()) digging.OpenPageOnTap(), Wait(1);
    while (digging.IsRunning() && data.pickaxeNum > 0) {
      const std::string cell = "Dig" + std::to_string(draw(6)) + std::to_string(draw(6));
      // Draws from 0 to 5 can name a cell that this board lacks or that is not to be seen now;
      // such a turn only lets time pass.
      if (UICtrlTempleDigging::UICtrl() && IsShown(cell)) Click(cell);
      // One to six steps, so that many taps fall into a movement that is still going on.
      Step(1 + draw(6));
      for (int i = 0; i < data.treasureBoxCollected.Count(); ++i) {
        // The insertion fails for a box already counted. Index 0 is the box of stage 1, whose
        // bundle is 4501.
        if (!data.treasureBoxCollected[i] || !boxes.emplace(data.personalLoopNum, i + 1).second) continue;
        for (const auto& reward : rewards::RewardManager::Instance().GetRewardBundle(4501 + i)) {
          if (reward.rewardId == 11) coins += reward.rewardNum;
        }
      }
      // Holds after every turn, also after a restart: with 12 earned and 5 used, 7 must be in
      // hand. A dig that was saved without its price, or the reverse, breaks the sum.
      ASSERT_EQ(data.pickaxeNum + data.analysisData->pickaxeConsumedCount, earned) << "day " << day;
      ASSERT_EQ(user().Gems, coinsBefore + coins) << "day " << day;
      if (draw(25) == 0) StartAnew();
      // After a restart or a step back the page may be gone, and without it no cell could be
      // tapped.
      if (digging.IsRunning() && !UICtrlTempleDigging::UICtrl()) digging.OpenPageOnTap(), Wait(1);
      if (draw(12) == 0 && UICtrlTempleDigging::UICtrl()) PressBack(), Wait(0.5f);
    }
  }
  EXPECT_EQ(opened, 4);
  EXPECT_GT(boxes.size(), 6u);
}

TEST_F(TempleDiggingTest, EachAnimalHasAHollowInItsGate) {
  BeginAgain(1);
  digging.OpenPageOnTap();
  Wait(1);
  for (const auto* stage : digging.GetTreasureCfgLst()) {
    const auto* gate = ui::GUIManager::Instance().AddUIItem<UIItemTempleDiggingTopSlot>(
        stage->PrefabName, Find("StageSlotRoot_rect"));
    // Each animal of a stage needs a place to fly to, so a prefab must have as many hollows as its
    // stage lists treasures.
    EXPECT_EQ(gate->AllTreasurePos.size(), stage->TreasureList.size()) << stage->Stage;
  }
}

TEST_F(TempleDiggingTest, EveryBoardCanBePlayed) {
  EXPECT_TRUE(FindDiggingMistakes().empty());
  BeginAgain(0);
  for (int i = 0; i < 10'000; ++i) {
    // Goes through the stages in turn: with five of them, i = 4 gives stage 5 and i = 5 gives
    // stage 1 again.
    data.currentStage = i % digging.GetMaxStage() + 1;
    ASSERT_TRUE(board.GenerateMap());
    std::set<std::pair<int, int>> cells;
    size_t covered = 0;
    for (const auto& treasure : data.boardData->treasures.List()) {
      for (int y = treasure->y; y < treasure->y + treasure->height; ++y) {
        for (int x = treasure->x; x < treasure->x + treasure->width; ++x, ++covered) {
          // A missing block means that an animal reaches beyond the board.
          ASSERT_TRUE(board.GetBlockDataByPos(x, y));
          cells.emplace(x, y);
        }
      }
    }
    // The set holds each cell once, while covered counts it for each animal on it. Two animals of
    // four cells that share one would give 7 against 8.
    ASSERT_EQ(cells.size(), covered) << "two lie over each other";
  }
}

TEST_F(TempleDiggingTest, WhoLeavesWhileTheLastAnimalFliesSeesTheLastPrizeAtHome) {
  Dig(OpenBeforeLastDig());
  // The run has already ended in the data, but its prize hasn't been shown. Closing the page now
  // must not swallow it.
  Click("CloseBtn");
  EXPECT_TRUE(Comes<rewards::UICtrlCommonReward>());
}

TEST_F(TempleDiggingTest, TheLastPrizeComesOutOfTheBoxThatPromisedIt) {
  // Small red squares under the names of the golden box, added before the last dig so that they
  // can be found when the box opens.
  for (const std::string name : {"prize_box_gold_body", "prize_box_gold_lid"}) {
    engine::Content::AddBuiltIn("pictures/" + name, engine::Picture(8, 8, {255, 0, 0, 255}).ToPng());
    engine::Content::AddBuiltIn("sprites/" + name,
                                engine::SpriteData{.picture = name, .width = 8, .height = 8}.Encode());
  }
  Dig(OpenBeforeLastDig());
  ASSERT_TRUE(Comes<rewards::UICtrlCommonBoxReward>());
  const engine::Node* lid = rewards::UICtrlCommonBoxReward::UICtrl()->View()->Box->GetNode().Find("Lid");
  ASSERT_TRUE(lid);
  // The sprite's name tells which box was opened; another box's lid would also satisfy the search
  // for the node.
  EXPECT_EQ(lid->Get<engine::Image>()->sprite->Name(), "prize_box_gold_lid");
}

}  // namespace
