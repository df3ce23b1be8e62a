// Houses are built step by step, finished and paid once, however the game ended before.
#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"
#include "board/moves/PossibleMoves.h"
#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "config/TableFormat.h"
#include "engine/base/Format.h"
#include "engine/content/Content.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/guides/UICtrlNewGuide.h"
#include "level/windows/LevelReport.h"
#include "minigames/house/StoryMiniGameContext.h"
#include "minigames/house/StoryMiniGameData.h"
#include "minigames/house/StoryMiniGameManager.h"
#include "minigames/house/StoryMiniGameWindows.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "support/BoardGame.h"
#include "support/Player.h"
#include "support/ReportsOf.h"
#include "support/Windows.h"

namespace {

using namespace minigames;

constexpr int kCottage = 1;

// The tables are loaded anew for each test, so one may change them. Levels aren't among them: a
// test that wants to play one calls LoadFirstLevel.
struct HouseTest : tests::Windows, tests::PlayerData {
  HouseTest() {
    tests::LoadRewardTables();
    tests::LoadTables({"StoryMiniGameTable", "StoryMiniGameSceneTable", "StoryMiniGameStepTable",
                       "StoryMiniGameStepTransitionTable"});
    StoryMiniGameData::Instance().Clear();  // of the player before
  }
  static void LoadFirstLevel() {
    tests::LoadBoardTables();
    const std::string file = "levels/trials/700801.txt";
    engine::Content::AddBuiltIn("levels/trials/700801",
                                config::EncodeContent(file, tests::ReadContent(file)).bytes);
  }
  static StoryMiniGameManager& Houses() { return StoryMiniGameManager::Instance(); }
  // Coins that were granted and still wait to be handed out, so a test needn't wait for them to
  // fly.
  static int Coins() { return rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Coin); }
};

TEST_F(HouseTest, StepAfterStepIsBuiltAndTheWholePaidOnce) {
  StoryMiniGameContext house(kCottage);
  EXPECT_TRUE(house.House().IsVisible("StoryCottageRoofOld"));
  // Asked for before Start, and for one step: after the wait the roof is new, the walls are still
  // old and nothing is paid.
  house.PlayByItself(1);
  house.Start();
  Wait(8);
  EXPECT_TRUE(house.House().IsVisible("StoryCottageRoof"));
  EXPECT_FALSE(house.House().IsVisible("StoryCottageRoofOld"));
  EXPECT_TRUE(house.House().IsVisible("StoryCottageWallsOld"));
  EXPECT_EQ(StoryMiniGameManager::GetCompletedStepOrders(kCottage), std::vector{1});
  EXPECT_EQ(Coins(), 0);

  // With the one from before, these four make the five steps of the cottage, and the last one
  // brings the 100 coins.
  house.PlayByItself(4);
  Wait(30);
  EXPECT_TRUE(house.House().IsVisible("StoryCottageCharacter_After")) << "somebody moves in";
  EXPECT_TRUE(StoryMiniGameManager::IsGameCompleted(kCottage));
  EXPECT_EQ(Coins(), 100);
  // Told a second time that the house is complete, the manager must not pay again.
  Houses().OnSceneCompleted(kCottage);
  EXPECT_EQ(Coins(), 100);
}

TEST_F(HouseTest, TheListHasAPictureOfEachStep) {
  const std::string drawing = tests::ReadContent("drawings/house_pictures.svg");
  for (const auto* house : StoryMiniGameManager::GetAllStoryMiniGames()) {
    const size_t steps = config::GameTable::StoryMiniGameStepTableAsset.GetSortedSteps(house->SceneID).size();
    // Pictures are numbered by the steps built so far, from 1 to one less than all: a house of
    // five steps needs _1 to _4. The quotes belong to what is searched, so that _1 isn't found in
    // _10.
    for (size_t built = 1; built < steps; ++built) {
      const std::string picture = engine::Format("\"{}_{}\"", house->AreaPlayListBeforeBg, built);
      EXPECT_NE(drawing.find(picture), std::string::npos) << picture;
    }
  }
}

TEST_F(HouseTest, OneWhosePicturesAreStillToComeCanBeHelpedOnceTheyAreHere) {
  // Says that one group of pictures is missing until isHere is set, and that any other is ready.
  struct Far : assets::ContentSupply {
    bool IsGroupReady(std::string_view group) override { return isHere || group != "storyminigame_scene1"; }
    bool isHere = false;
  };
  auto owned = std::make_unique<Far>();
  // The manager takes over the supply, and this reference is kept to change isHere later. It isn't
  // used after SetSupply(nullptr) below.
  Far& supply = *owned;
  assets::AssetManager::SetSupply(std::move(owned));
  // With the second house locked, a HelpBtn can only be that of the first, whose pictures are
  // missing.
  player::User::Instance().MaxLevel = 20;  // the second one is locked
  UICtrlStoryMiniGameAreaList::OpenUI();
  Wait(1);
  EXPECT_FALSE(IsShown("HelpBtn"));
  // The list isn't opened again: the window that is open has to notice by itself.
  supply.isHere = true;
  Wait(2);
  EXPECT_TRUE(IsShown("HelpBtn"));
  assets::AssetManager::SetSupply(nullptr);
}

TEST_F(HouseTest, OneThatWasBuiltWhenTheGameWasClosedIsFinishedAsItOpens) {
  // The steps are marked, but nobody says that the house is complete, as if the game had ended in
  // between. Start has to find that out, and to pay.
  for (int step = 1; step <= 5; ++step) Houses().MarkStepCompleted(kCottage, step);
  StoryMiniGameContext house(kCottage);
  house.Start();
  Wait(3);
  EXPECT_TRUE(StoryMiniGameManager::IsGameCompleted(kCottage));
  EXPECT_EQ(Coins(), 100);
  // The progress of a finished house is dropped, and yet it still counts as completed, so that
  // can't be read from this list.
  EXPECT_TRUE(StoryMiniGameData::Instance().sceneProgressList.IsEmpty());
}

TEST_F(HouseTest, AStepWhoseLevelIsMissingIsOfferedAgain) {
  StoryMiniGameContext house(kCottage);
  house.Start();
  Wait(1);
  ASSERT_TRUE(IsShown("BuildBtn"));
  // The click finds no level to open. It must leave no current step behind, or the house would
  // wait for a level that isn't there.
  house.OnNodeClicked();
  Wait(1);
  EXPECT_TRUE(IsShown("BuildBtn"));
  EXPECT_FALSE(house.CurrentStep());
}

// A house that asks for it: today's come when nobody needs that any more.
TEST_F(HouseTest, ItsFirstLevelShowsAMoveAndTakesNoOther) {
  LoadFirstLevel();
  std::string houses = tests::ReadContent("tables/StoryMiniGameTable.json");
  // Puts the new member in front of the first "ID": 1, within the same object, so the text stays
  // valid JSON. If that were not found, insert would throw.
  houses.insert(houses.find("\"ID\": 1"), "\"NeedGuide\": true, ");
  const config::TableConfig* table = config::GameTable::FindTable("StoryMiniGameTable");
  table->load(table->table, config::EncodeContent("tables/StoryMiniGameTable.json", houses).bytes);
  const auto& guides = level::NewbieGuideManager::Instance();
  {
    // In a block of its own, so that the house is gone before the stage is taken away below.
    StoryMiniGameContext house(kCottage);
    house.Start();
    Wait(1);
    house.OnNodeClicked();
    Wait(3);
    ASSERT_TRUE(level::UICtrlNewGuide::UICtrl());
    board::TiledMap& map = level::LevelManager::Instance().Map();
    const auto moves = board::FindPossibleMoves(map);
    const auto mayBeDone = [&](const board::MatchTipsData& move) {
      return guides.MayMove(*move.Orign, move.Orign->Neighbor(move.TargetDirection));
    };
    EXPECT_GT(moves.size(), 2);
    // A swap is listed once for each of its two pieces, one going right and the other left, say.
    // So the one move shown may count twice, while the board offers more than two.
    EXPECT_LE(std::ranges::count_if(moves, mayBeDone), 2) << "that one, from both sides";
    Click("SkipBtn_Btn");
    Wait(1);
    EXPECT_FALSE(level::UICtrlNewGuide::UICtrl());
    // Nothing was swapped since the moves were found, so the same list can be asked again, now
    // without the guide.
    EXPECT_TRUE(std::ranges::all_of(moves, mayBeDone));
  }
  level::LevelManager::Instance().SetStage(nullptr);
}

TEST_F(HouseTest, EachTryBeginsWithItsTargetsAndAWinCountsAtOnce) {
  using End = StoryMiniGameContext::LevelEnd;
  LoadFirstLevel();
  level::LevelManager& level = level::LevelManager::Instance();
  level.OpenLevel = 37;  // the last one that he has played
  {
    StoryMiniGameContext house(kCottage);
    house.Start();
    Wait(1);
    house.OnNodeClicked();
    // Again opens the level anew by itself, while after Left the button has to be clicked, as at
    // the end of the loop. Won comes last, because it completes the step.
    for (const End end : {End::Again, End::Left, End::Won}) {
      Wait(1);
      ASSERT_TRUE(house.CurrentStep());
      EXPECT_GT(level.TargetDataList->front().pos.Length(), 0) << "what is collected knows where to fly";
      EXPECT_EQ(StoryMiniGameManager::GetCompletedStepOrders(kCottage), std::vector<int>());
      house.EndLevel(end);
      // Two steps and no longer wait: after Won, the house must have counted the step by then.
      Step(2);
      if (end == End::Left) house.OnNodeClicked();
    }
    EXPECT_EQ(StoryMiniGameManager::GetCompletedStepOrders(kCottage), std::vector{1});
  }
  const tests::ReportsOf bought("Bought");
  level::ReportLevel("Bought", {"game_current_level"});
  // The house and its trial are closed, so a report has to name the level set above and not that
  // of the trial.
  EXPECT_EQ(bought.told.at(0).at("game_current_level"), "37") << "of what he does at home";
  level.SetStage(nullptr);
}

}  // namespace
