// The first levels lead a new player.
#include <gmock/gmock.h>

#include "analytics/ReportListener.h"
#include "board/blockers/core/BlockerKinds.h"
#include "board/flights/CollectAnimation.h"
#include "board/moves/FSM.h"
#include "boosters/obstacles/ObstacleInfoTable.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/guides/UICtrlNewGuide.h"
#include "level/windows/screen/UICtrlGame.h"
#include "pack/Lessons.h"
#include "support/LevelWindows.h"
#include "support/Plans.h"

namespace {

using namespace level;

// Loads the table of guides before each test, so that one that puts in its own steps doesn't
// change the next.
struct NewbieGuideTest : tests::LevelWindows {
  NewbieGuideTest() {
    config::GameTable::NewbieGuideTableAsset.Load(
        config::EncodeContent("levels/NewbieGuideTable.json",
                              tests::ReadContent("levels/NewbieGuideTable.json"))
            .bytes);
  }
  // Hides the method of the base class, which it calls and then gives half a second for the guide
  // to appear. The file name is put together for numbers of one digit only.
  void BeginLevel(int number) {
    const std::string file = "levels/00000" + std::to_string(number) + ".txt";
    level.SetLevel(MakeLevel(config::ParseLevel(tests::ReadContent(file)), number));
    LevelWindows::BeginLevel();
    Wait(0.5f);
  }
  // Asks the guide about a swap of two cells. The second cell is handed over as a pointer, as it
  // may be null for a move that has no direction.
  bool MayMove(int fromRow, int fromColumn, int toRow, int toColumn) {
    return NewbieGuideManager::Instance().MayMove(*level.Map().GetTiled(fromRow, fromColumn),
                                                  level.Map().GetTiled(toRow, toColumn));
  }
};

TEST_F(NewbieGuideTest, LetsOnlyTheShownSwipeThrough) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view name, const analytics::Parameters& parameters) override {
      for (const auto& [key, value] : parameters) {
        // Keeps the number of each finished step in order, so a step that is reported twice would
        // show.
        if (name == "game_guide_finish" && key == "game_guide_step") finished += value + " ";
      }
    }
    std::string finished;
  } reports;
  BeginLevel(1);
  ASSERT_NE(UICtrlNewGuide::UICtrl(), nullptr);
  // The shown swap is allowed from both of its ends, but the same piece may not go to another
  // side, and no other pair may move.
  EXPECT_TRUE(MayMove(2, 3, 1, 3));
  EXPECT_TRUE(MayMove(1, 3, 2, 3));
  EXPECT_FALSE(MayMove(2, 3, 2, 2));
  EXPECT_FALSE(MayMove(0, 0, 0, 1));
  // Keeps the node itself, so that the same one can be checked again after the guide has gone.
  const auto& boosters = UICtrlGame::UICtrl()->View()->BottomFather_obj->GetNode();
  EXPECT_FALSE(boosters.IsActive()) << "the text stands there";

  level.OnBeginDrag(2, 3, board::Direction::Up);
  Step(2);
  EXPECT_EQ(UICtrlNewGuide::UICtrl(), nullptr);
  EXPECT_EQ(reports.finished, "1 ");
  ASSERT_TRUE(RunUntilShown("TapAny_obj"));  // what is to be collected
  Click("ContinueBtn");
  EXPECT_EQ(UICtrlNewGuide::UICtrl(), nullptr);
  EXPECT_EQ(reports.finished, "1 2 ");
  EXPECT_THAT(user.NewGuid.Get(), testing::ElementsAre(1));
  EXPECT_EQ(user.LastGuideLevel, 1) << "the levels after it are calm";
  EXPECT_TRUE(MayMove(0, 0, 0, 1));
  EXPECT_TRUE(boosters.IsActive());
}

TEST_F(NewbieGuideTest, NothingComesInBelowTheBoardBeforeALesson) {
  level.SetLevel(MakeLevel(config::ParseLevel(tests::ReadContent("levels/000001.txt")), 1));
  ASSERT_TRUE(level.PrepareGame(1));
  level.SetStage(std::make_unique<ScreenStage>());
  UICtrlGame::OpenUI();
  level.PlayGame();
  // The start is written out here instead of using BeginLevel, which lets half a second pass
  // unseen; this way each step can be checked.
  EndOfLevel(inLevel.Token()).Start();
  const auto isBottomShown = [] {
    // There may be no screen yet in the first steps, which counts as not shown.
    return UICtrlGame::UICtrl() && UICtrlGame::UICtrl()->View()->BottomFather_obj->GetNode().IsActive();
  };
  for (int step = 0; step < 600 && !UICtrlNewGuide::UICtrl(); ++step) {
    ASSERT_FALSE(isBottomShown()) << step;
    Step();
  }
  // The loop also ends after 600 steps, so this makes sure that it ended because of the guide.
  ASSERT_TRUE(UICtrlNewGuide::UICtrl());
  Click("SkipBtn_Btn");
  Wait(1);
  EXPECT_TRUE(isBottomShown());
}

TEST_F(NewbieGuideTest, TheNextStepWaitsUntilNothingFliesOverTheBoard) {
  BeginLevel(1);
  // A flight that doesn't end by itself, so the test decides how long the guide has to wait.
  engine::Node* flight = engine::Node::Create("Flight");
  flight->Add<board::CollectAnimation>();
  level.OnBeginDrag(2, 3, board::Direction::Up);
  Step(2);
  ASSERT_TRUE(engine::Loop::RunUntil([] { return board::FSM::Instance().IsFinished(); }, 6000));
  // The move is over by now, and the flight is the only thing left that holds the next step back.
  Step(5);
  EXPECT_EQ(UICtrlNewGuide::UICtrl(), nullptr);
  flight->Destroy();
  EXPECT_TRUE(engine::Loop::RunUntil([] { return UICtrlNewGuide::UICtrl() != nullptr; }, 10));
}

// Boosters and wins in a row bring special pieces before it is shown.
struct LessonMoveTest : NewbieGuideTest, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Levels, LessonMoveTest, testing::Values(16, 21, 26, 32, 36, 46, 51, 54));
TEST_P(LessonMoveTest, NoPieceThatIsGivenComesInBetween) {
  LoadTable("ObstacleInfoTable", config::GameTable::ObstacleInfoTableAsset);
  const int lesson = user.MaxLevel = GetParam();
  const config::LevelScriptableData data = tests::ReadLevel(lesson);
  // Has to be in place before the level begins, and stays in scope while the board is looked at.
  const tests::Planned planned(tests::PlanOfTry(lesson, data));
  auto& steps = config::GameTable::NewbieGuideTableAsset;
  // Replaces the table loaded by the fixture with the steps worked out for this very board.
  steps.Load(NewbieGuideTable::Encode(pack::StepsOfLesson(lesson, data)));
  user.SelectedBoostList = {1, 2, 3};
  level.SetLevel(MakeLevel(data, lesson));
  LevelWindows::BeginLevel();
  // Makes sure that the given pieces are really there, as the check of the cells below would pass
  // without them too.
  EXPECT_EQ(level.Map().GetAllBlockByType(board::BlockType::SpecialBlock).size(), 4u);
  for (const engine::Vec2 cell : steps.Lookup(NewbieGuideTable::Key(lesson, 2))->HandleBoxPosLst) {
    // A cell may hold no piece that can move, hence the null check before its kind is asked for.
    const board::Blocker* piece = level.Map().GetTiled(int(cell.x), int(cell.y))->CanMoveBlocker;
    EXPECT_FALSE(piece && board::IsSpecialPiece(piece->Id())) << cell.x << " " << cell.y;
  }
}

// One lesson: the push that makes a special piece, and the row where the guide must then point to
// it.
struct SpecialPiece {
  int level, row, column;  // of the piece that is pushed
  board::Direction way;
  int madeAt;  // row, in column 3; a bomb falls into the gap below it
};
struct SpecialPieceGuideTest : NewbieGuideTest, testing::WithParamInterface<SpecialPiece> {};
INSTANTIATE_TEST_SUITE_P(Levels, SpecialPieceGuideTest,
                         testing::Values(SpecialPiece{3, 3, 4, board::Direction::Left, 3},
                                         SpecialPiece{4, 2, 3, board::Direction::Down, 3},
                                         SpecialPiece{5, 2, 3, board::Direction::Down, 5},
                                         SpecialPiece{6, 2, 3, board::Direction::Down, 3}));

TEST_P(SpecialPieceGuideTest, ShowsItWhereItWasMade) {
  const SpecialPiece& made = GetParam();
  BeginLevel(made.level);
  level.OnBeginDrag(made.row, made.column, made.way);
  ASSERT_TRUE(engine::Loop::RunUntil([] { return !UICtrlNewGuide::UICtrl(); }, 100));
  // Between the two steps no guide is on the screen, yet moves stay blocked until the piece has
  // been shown.
  EXPECT_FALSE(MayMove(0, 0, 0, 1)) << "it would fall elsewhere";
  ASSERT_TRUE(engine::Loop::RunUntil([] { return UICtrlNewGuide::UICtrl() != nullptr; }, 6000));
  const bool isSwapped = made.level == 6;  // a lollipop wants to know its colour
  // A null second cell asks for the double click, which sets off the pieces of levels 3 to 5 but
  // not the lollipop of level 6.
  EXPECT_EQ(NewbieGuideManager::Instance().MayMove(*level.Map().GetTiled(made.madeAt, 3), nullptr),
            !isSwapped);
  // The lollipop may only be swapped to the right, which gives it a colour; for the other pieces
  // this swap is blocked.
  EXPECT_EQ(MayMove(3, 3, 3, 4), isSwapped);
  EXPECT_FALSE(MayMove(made.madeAt, 3, made.madeAt - 1, 3));

  if (isSwapped) {
    level.OnBeginDrag(3, 3, board::Direction::Right);
  } else {
    level.OnDoubleClick(made.madeAt, 3);
  }
  ASSERT_TRUE(engine::Loop::RunUntil([] { return !UICtrlNewGuide::UICtrl(); }, 100));
  EXPECT_TRUE(MayMove(0, 0, 0, 1)) << "nothing more is shown";
  // The guide's window closes with the move, but guiding ends only later, and the lesson is then
  // noted as seen.
  ASSERT_TRUE(engine::Loop::RunUntil([] { return !NewbieGuideManager::Instance().IsGuiding(); }, 6000));
  EXPECT_THAT(user.NewGuid.Get(), testing::ElementsAre(made.level));
}

// Pieces that are drawn by lot there would make something else of the move on some boards.
TEST_P(SpecialPieceGuideTest, AllPiecesBesideItAreChosen) {
  const SpecialPiece& made = GetParam();
  // Reads the level as it is drawn, not a board made from it, where the pieces drawn by lot would
  // already be filled in.
  const auto drawing =
      config::ParseLevel(tests::ReadContent("levels/00000" + std::to_string(made.level) + ".txt"));
  const auto* step = config::GameTable::NewbieGuideTableAsset.Lookup(NewbieGuideTable::Key(made.level, 1));
  for (const engine::Vec2 cell : step->HandleBoxPosLst) {
    // The piece under the hand leaves its cell, so what stands around that cell isn't checked.
    if (cell == step->HandOriPos) continue;
    for (const engine::Vec2 beside : {cell + engine::Vec2(0, 1), cell - engine::Vec2(0, 1),
                                      cell + engine::Vec2(1, 0), cell - engine::Vec2(1, 0)}) {
      // In these positions x is the row and y the column, and the cells are numbered row by row:
      // row 2, column 3 is 2 * MAX_COL + 3.
      const int guid = int(beside.x) * config::LevelScriptableData::MAX_COL + int(beside.y);
      const auto& blocks = drawing.GetTiled(guid).blockDataList;
      EXPECT_TRUE(std::ranges::any_of(blocks, board::IsBaseBlock, &config::LevelBlockData::id))
          << beside.x << ", " << beside.y;
    }
  }
}

// A house has no screen that would ask for a lesson of its own.
TEST_F(NewbieGuideTest, OneThatWasBrokenOffLeavesTheNextBoardFree) {
  BeginLevel(1);
  ASSERT_FALSE(MayMove(0, 0, 0, 1));
  // The guide is broken off by closing its window, without its step being done or skipped, and
  // then the level is left.
  ui::GUIManager::Instance().CloseAllUI();
  level.OnQuit(false);
  ASSERT_TRUE(level.PrepareGame(1));
  EXPECT_TRUE(MayMove(0, 0, 0, 1));
}

TEST_F(NewbieGuideTest, ASkippedGuideDoesntComeBack) {
  BeginLevel(1);
  Click("SkipBtn_Btn");
  EXPECT_FALSE(NewbieGuideManager::Instance().IsGuiding());
  // Tells the guide again that the level is shown, which is when it would begin anew if skipping
  // hadn't ended it for good.
  NewbieGuideManager::Instance().OnLevelShown();
  EXPECT_FALSE(NewbieGuideManager::Instance().IsGuiding());
}

// Its boards are others, and so are its guides.
TEST_F(NewbieGuideTest, ATriedVariantIsGuidedByItsOwnNumber) {
  // The level is 7 each time and only the file differs: 500037 is guided as 37, while 1000071
  // keeps the guide of level 7.
  for (const auto& [file, guide] : {std::pair(7, 7), {500037, 37}, {1000071, 7}}) {
    config::LevelScriptable played = MakeLevel(config::ParseLevel(tests::kSmallLevel), 7);
    played.RealLevelId = file;
    level.SetLevel(std::move(played));
    EXPECT_EQ(user.GuideLevel(), guide) << file;
  }
}

}  // namespace
