// The way of the water to the ducks, and what it costs to clear it.
#include <sstream>

#include "board/blockers/core/water/DuckWaterChaseBoardContext.h"
#include "level/windows/LevelReport.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;
using Mode = DuckWaterChasePlanningMode;

// "d" a duck, joined to those beside it; "~" water; "D" both; a digit is what the cell costs; "A" a part of
// an obstacle that costs 2, "B" of one that costs 3 from there and 1 elsewhere ("b"); "-" no cell.
std::vector<DuckWaterChaseCell> Cells(const std::string& picture) {
  std::vector<DuckWaterChaseCell> cells;
  std::istringstream rows(picture);
  std::string row;
  std::map<std::pair<int, int>, int> ducks;
  for (int r = 0; rows >> row; ++r) {
    for (int c = 0; c < int(row.size()); ++c) {
      const char sign = row[size_t(c)];
      if (sign == '-') continue;
      DuckWaterChaseCell cell{.TiledId = r * 9 + c, .Row = r, .Col = c};
      cell.IsDuck = sign == 'd' || sign == 'D';
      cell.IsWater = sign == '~' || sign == 'D';
      if (sign >= '0' && sign <= '9') cell.LocalCompletionCost = float(sign - '0');
      if (sign == 'A') cell.SharedCompletionCosts[{{}, 1}] = 2;
      if (sign == 'B') cell.SharedCompletionCosts[{{}, 2}] = 3;
      if (sign == 'b') cell.SharedCompletionCosts[{{}, 2}] = 1;
      if (cell.IsDuck) ducks[{r, c}] = cell.TiledId;
      cells.push_back(cell);
    }
  }
  for (DuckWaterChaseCell& cell : cells) {
    for (auto [r, c] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
      const auto beside = ducks.find({cell.Row + r, cell.Col + c});
      if (cell.IsDuck && beside != ducks.end()) cell.ConnectedDuckTiledIds.push_back(beside->second);
    }
  }
  return cells;
}

std::string Describe(const DuckWaterChasePlan& plan) {
  std::ostringstream text;
  for (const auto& pair : plan.Pairs) {
    for (int id : pair.PathTiledIds) text << id / 9 << id % 9 << " ";
    text << "costs " << pair.PathCompletionCost << "; ";
  }
  return text.str();
}

TEST(DuckChaseTest, TakesTheNearestDuckOnTheCheapestOfTheShortestWays) {
  const struct {
    const char* cells;
    Mode mode;
    const char* plan;
  } cases[] = {
      {"d11 111", Mode::Grouped, ""},
      {"~11 111", Mode::Grouped, ""},
      {"~-d", Mode::Grouped, ""},
      {"~1d", Mode::Grouped, "00 01 02 costs 1; "},
      {"~2 1d", Mode::Grouped, "00 10 11 costs 1; "},
      {"~91d 0000", Mode::Grouped, "00 01 02 03 costs 10; "},  // a detour isn't looked at
      {"~AAd", Mode::Grouped, "00 01 02 03 costs 2; "},        // a thing is cleared once
      {"~bBd", Mode::Grouped, "00 01 02 03 costs 3; "},        // at the most that it costs on the way
      {"~5d 0-0 00d", Mode::Grouped, "00 01 02 costs 5; 00 10 20 21 22 costs 0; "},
      {"~1dd", Mode::Grouped, "00 01 02 costs 1; "},
      {"~1dd", Mode::Independent, "00 01 02 costs 1; 00 01 02 03 costs 1; "},
      {"D1", Mode::Grouped, "00 costs 0; "},
  };
  for (const auto& c : cases)
    EXPECT_EQ(Describe(BuildDuckWaterChasePlan(Cells(c.cells), c.mode)), c.plan) << c.cells;
}

TEST(DuckChaseTest, KnowsWhatLiesBetween) {
  const auto middle = [](Mode mode) {
    return BuildDuckWaterChasePlan(Cells("~000 0000 0d00 000d"), mode).GlobalMiddleTiledIds;
  };
  EXPECT_EQ(middle(Mode::Independent), (std::vector{1, 2, 3, 9, 10, 11, 12, 18, 20, 21, 27, 28, 29}));
  EXPECT_EQ(middle(Mode::Grouped), middle(Mode::Independent));
}

// Tens of thousands of ways lead across, and nearly each pays for other things.
TEST(DuckChaseTest, IsQuickOnABoardFullOfLargeObstacles) {
  std::vector<DuckWaterChaseCell> cells = Cells(
      "~00000000 000000000 000000000 000000000 000000000 000000000 "
      "000000000 000000000 000000000 000000000 00000000d");
  for (DuckWaterChaseCell& cell : cells) {
    const int obstacle = cell.Row * 5 + (cell.Col + cell.Row % 2) / 2;  // two cells each
    cell.SharedCompletionCosts[{{}, obstacle}] = float(1 + obstacle * 7 % 5);
  }
  EXPECT_EQ(BuildDuckWaterChasePlan(cells, Mode::Grouped).TotalPathCompletionCost(), 20);
}

// ---------------------------------------------------------------- on a board

float CostOfWay(const std::string& row) {
  BoardGame game("target duck 1\n" + PlainLevel(row + "\n  - r b -\n  - y g -\n"));
  return BuildRuntimePlan(game.Map(), Mode::Grouped).TotalPathCompletionCost();
}

TEST(CompletionCostsTest, CountWhatStandsInTheWay) {
  const struct {
    const char* between;
    float cost;
  } cases[] = {
      {"r r", 0},
      {"r= r", 0.5f},
      {"r% r", 1},
      {"H= r", 1.5f},
      {"3 r", 3},
      {"r# r", 2},
      {"r{268} r", 1},
      {"{275} r", 1.5f},
      {"r#, r", 2.5f},
      {"r{265}= r", 2.5f},
      // Over several cells, of which the way crosses two: paid for once.
      {"{214} r", 10},
      {"{156} r", 18},
      {"{152} r", 9},
      {"{266} r", 12},
      {"{232} r", 8},
      {"{329} r", 8},
      {"{198} r", 2},
      {"{359} r", 1},
      {"{363} r", 6},
  };
  for (const auto& c : cases)
    EXPECT_EQ(CostOfWay(std::string("  y~ ") + c.between + " d"), c.cost) << c.between;
}

// Of two boards, with three hits and one between the water and the ducks.
TEST(CompletionCostsTest, SayHowMuchOfALevelIsDone) {
  BoardGame game(
      "moves 9\ntarget duck 2\ncolors red green blue yellow\n"
      "board\n  y~ 3 d\n  -  r b\n  -  y g\n\nnext\nboard\n  y~ 1 d\n  - r b\n");
  std::vector<int> rates{level::CompletionRate()};
  for (int i = 0; i < 3; ++i) {
    Hit(game.At(0, 1));
    rates.push_back(level::CompletionRate());
  }
  EXPECT_EQ(rates, (std::vector{0, 25, 50, 75}));
}

// Of all the sand on the board a plane takes what keeps the water from a duck.
TEST(DuckChaseTest, SendsPlanesWhereTheyOpenTheWay) {
  for (int seed = 1; seed <= 5; ++seed) {
    BoardGame game("target duck 2\n" + PlainLevel(R"(  r= b= y= g= r= b=
  y~ g= d  b= y= g=
  b= y= b= r= b= y=
  g= r= g= b= S  r=
  r= b= y= g= r= d)"),
                   seed);
    game.Tap(3, 4);
    EXPECT_FALSE(game.Map().GetTargetDataStr().starts_with("393:2")) << game.Picture();
  }
}

}  // namespace
}  // namespace tests
