// Boosters chosen before a level: where they come onto the board, and what they cost.
#include "app/LevelRecord.h"
#include "boosters/BoosterReports.h"
#include "boosters/BoostUseManager.h"
#include "boosters/placement/PlacementPlans.h"
#include "level/MachinePlayer.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "support/BoardGame.h"
#include "support/Plans.h"
#include "support/Player.h"

namespace tests {
namespace {

using namespace boosters;
using rewards::BackpackManager;

// Tests the boosters picked before a level: the pieces they bring, the cells these take, and when
// the stock pays. SelectedBoostList has to be filled before the BoardGame is built, since the
// pieces are placed as the game begins; SettlementSelectedBoosts then takes from the backpack what
// was placed and played with, and empties the list. Other tests ask PlacementPlans::Find for cells
// over many seeds, as one lucky board would prove little, or add pieces while the level is in
// play.
constexpr const char* kBoard = "g b r y g\nr r g r b\ny b y b g\n. . . . .\n. . . . .\n";

struct PlacementTest : Player {
  PlacementTest() {
    user().MaxLevel = 40;
    for (int id : {1, 2, 3}) BackpackManager::Instance().UnlockAndAddItem(id, 5, "test");
  }
  // How many of each are left.
  static std::string Stock() {
    // One digit for each id, 555 at the start. A place in the string is an id only while no count
    // reaches 10.
    std::string stock;
    for (int id : {1, 2, 3}) stock += std::to_string(BackpackManager::Instance().GetBackpackItemCount(id));
    return stock;
  }
};

// Counts the characters of the picture that are among the letters, so that HV finds a line piece
// of either direction.
int CountOnBoard(const std::string& picture, const std::string& letters) {
  return int(std::count_if(picture.begin(), picture.end(),
                           [&](char c) { return letters.find(c) != std::string::npos; }));
}

TEST_F(PlacementTest, OnlyThoseThatWerePlayedWithAreSpent) {
  const std::string before = Stock();
  for (bool isPlayed : {false, true}) {
    // Filled again in each round, because the settlement empties it.
    user().SelectedBoostList = {1, 2, 3};
    BoardGame game(PlainLevel(kBoard));
    const std::string picture = game.Picture();
    // Three boosters bring four pieces: one C, one B, one H or V, and one S.
    EXPECT_EQ(CountOnBoard(picture, "C"), 1) << picture;
    EXPECT_EQ(CountOnBoard(picture, "B"), 1) << picture;
    EXPECT_EQ(CountOnBoard(picture, "HV"), 1) << picture;
    EXPECT_EQ(CountOnBoard(picture, "S"), 1) << picture;
    // A lowered limit makes the level one that was played. In the first round it stays untouched,
    // and the stock must still read 555 after the settlement.
    if (isPlayed) game.Level().SetCurrentLevelLimit(8);
    BackpackManager::Instance().SettlementSelectedBoosts();
    EXPECT_EQ(Stock() == before, !isPlayed);
    EXPECT_TRUE(user().SelectedBoostList.empty());
  }
}

// Pieces fall into an empty cell first. Who goes on with a level has no boosters to come.
TEST_F(PlacementTest, NothingIsKeptOfTheLevelBeforeTheyStand) {
  // Stands in for the level record and notes how many colourless pieces the board holds at the
  // first save. It has to exist before the game is built, or that save would be missed.
  struct FirstRecord : app::LevelRecord {
    FirstRecord() { SetCurrent(this); }
    ~FirstRecord() override { SetCurrent(nullptr); }
    void Save(int /*movesToCome*/) override {
      // The count is -1 until the first save; later ones are ignored, because by then the pieces
      // would stand anyway.
      if (specials >= 0) return;
      const auto& cells = level::LevelManager::Instance().Map().TiledArray();
      specials = int(std::count_if(cells.begin(), cells.end(), [](const auto& tiled) {
        return tiled->CanMoveBlocker && tiled->CanMoveBlocker->IsNoColor();
      }));
    }
    int specials = -1;
  } record;
  user().SelectedBoostList = {2};
  BoardGame game(PlainLevel("g b r y g\nr r _ r b\ny b y b g\n. . . . .\n. . . . .\n"));
  EXPECT_EQ(record.specials, CountOnBoard(game.Picture(), "CBHVS"));
  // Without this, a board on which no piece was ever placed would pass with 0 on both sides.
  EXPECT_GT(record.specials, 0);
}

// One that is free for a while is another product.
TEST_F(PlacementTest, ReportsTellFreeOnesFromTheCardToTheEnd) {
  constexpr int kFreeLollipop = 12;
  user().SelectedBoostList = {kFreeLollipop};
  BoardGame game(PlainLevel(kBoard));
  for (int moves : {0, 8}) {
    // The limit is what is left: the total less 0 at the start, then less 8. Both times the report
    // must name the same booster.
    game.Level().SetCurrentLevelLimit(game.Level().TotalMoves() - moves);
    EXPECT_EQ(ReportValue("booster_colorbomb_use"), "1") << moves;
    EXPECT_EQ(ReportValue("booster_bomb_use"), "0") << moves;
  }
}

// Two cells can hold one booster's piece; the others stay with the player.
TEST_F(PlacementTest, WhatFindsNoCellIsNotSpent) {
  const std::string before = Stock();
  user().SelectedBoostList = {1, 2, 3};
  // Three of the five cells are line pieces already, so only r and g can be taken, too few for all
  // three boosters.
  BoardGame game("moves 9\ntarget red 99\ncolors red green blue yellow\nboard\nH V r g H\n");
  game.Level().SetCurrentLevelLimit(8);
  BackpackManager::Instance().SettlementSelectedBoosts();
  int spent = 0;
  // The difference of two digit characters is the number spent, as '5' - '4' is 1.
  for (size_t i = 0; i < 3; ++i) spent += before[i] - Stock()[i];
  EXPECT_EQ(spent, 2) << game.Picture();
}

// A level of several boards is one level.
TEST_F(PlacementTest, TheNextBoardStillKnowsWhatItCosts) {
  const std::string before = Stock();
  user().SelectedBoostList = {2};
  BoardGame game(
      "moves 9\ntarget red 3\ncolors red green blue yellow\nboard\ng b r y g\nr r g r b\ny b y b g\n"
      "b g b y b\n\nnext\ntarget red 99\nboard\n. . . . .\n. . . . .\n. . . . .\n");
  // One piece of each target is enough, so that the machine gets through the first board within
  // five moves.
  for (auto& target : *game.Level().TargetDataList) target.needCollect = 1;
  for (int move = 0; move < 5 && game.Level().UnlockMapIndex == 0; ++move) {
    level::MachinePlayer::Play(game.Level(), level::MachinePlayer().Choose(game.Level()));
    game.Rest();
  }
  ASSERT_EQ(game.Level().UnlockMapIndex, 1);
  BackpackManager::Instance().SettlementSelectedBoosts();
  // Place 1 of the string belongs to id 2. The booster was placed on the first board and must be
  // paid for although the level has moved on to the second.
  EXPECT_EQ(before[1] - Stock()[1], 1);
}

TEST_F(PlacementTest, PiecesSpareTheMatchesThatAreThere) {
  // Every piece but those of the last row can make a match by one swap.
  for (int seed = 1; seed <= 20; ++seed) {
    BoardGame game(PlainLevel("r g r r b\ng r g b g\n"), seed);
    const auto cells = PlacementPlans::Find(PlanType::PlanC, {PieceKind::Area});
    ASSERT_EQ(cells.size(), 1u);
    const board::Tiled& chosen = *cells.begin()->second;
    const int col = chosen.Col() - game.Map().BoardLeftCol(), row = chosen.Row() - game.Map().BoardTopRow();
    // The red below column 1 moved up would join the reds at columns 0, 2 and 3 of the top row, so
    // the piece must not take one of those. Columns 1 and 4 and the whole last row are accepted.
    EXPECT_TRUE(!(row == 0 && col != 4 && col != 1)) << row << " " << col << "\n" << game.Picture();
  }
}

TEST_F(PlacementTest, PlansKeepPiecesApartOrTogether) {
  for (int seed = 1; seed <= 30; ++seed) {
    BoardGame game(PlainLevel(". . . . . . . .\n. . . . . . . .\n. . . . . . . .\n. . . . . . . .\n"), seed);
    const auto apart = PlacementPlans::Find(PlanType::PlanA, {PieceKind::SameColor, PieceKind::SameColor});
    ASSERT_EQ(apart.size(), 2u);
    // Two colour bombs may stand neither in the same column nor in neighbouring ones.
    EXPECT_GT(std::abs(apart.at(0)->Col() - apart.at(1)->Col()), 1);

    const auto beside = PlacementPlans::Find(PlanType::PlanD, {PieceKind::Line, PieceKind::SameColor});
    ASSERT_EQ(beside.size(), 2u);
    // Steps across and down add up to 1 only for cells that share a side; a diagonal gives 2.
    EXPECT_EQ(std::abs(beside.at(0)->Col() - beside.at(1)->Col()) +
                  std::abs(beside.at(0)->Row() - beside.at(1)->Row()),
              1);
  }
}

// Side by side, a lollipop and a bomb would win the level at once.
TEST_F(PlacementTest, WhatAPlayerIsGivenLiesApart) {
  const config::LevelScriptableData level = ReadLevel(25);
  const Planned planned(PlanOfTry(25, level));
  // One list serves all 20 boards, because nothing is settled between them.
  user().SelectedBoostList = {1, 2, 3};
  for (int seed = 1; seed <= 20; ++seed) {
    BoardGame game(level, seed);
    const auto pieces = game.Map().GetAllBlockByType(board::BlockType::SpecialBlock);
    EXPECT_EQ(pieces.size(), 4u);
    for (const board::Tiled* piece : pieces) {
      for (board::Direction way : board::kSides)
        EXPECT_EQ(std::ranges::count(pieces, piece->Neighbor(way)), 0) << game.Picture();
    }
  }
}

TEST_F(PlacementTest, PiecesThatComeWithMovesTakeCellsOfTheirOwn) {
  BoardGame game(PlainLevel(kBoard));
  // The launch list is shared, so it is emptied of what an earlier level may have left.
  BoostUseManager::ResetAddFiveBoostLaunchList();
  for (ItemType type : {ItemType::SingleBomb, ItemType::SingleLineCrush, ItemType::SingleRocket,
                        ItemType::SameColor, ItemType::AddStep}) {
    BoostUseManager::AddBoostInGame(type);
  }
  game.Step(100);
  // Five are added, but AddStep brings no piece. Fewer than four would mean that two had gone to
  // the same cell.
  EXPECT_EQ(CountOnBoard(game.Picture(), "BHVSC"), 4) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests
