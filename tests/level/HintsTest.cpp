// What the board shows a player who hesitates: what is still to be collected, then a move.
#include "board/moves/MatchTipsManager.h"
#include "board/view/TiledMapMono.h"
#include "boosters/BoostUseManager.h"
#include "rewards/BackpackManager.h"
#include "support/LevelWindows.h"
#include "support/Obstacles.h"

namespace {

// Lets a level rest and counts the hints its board reports, to check what a hesitating player is
// shown and after how many seconds. Begin reads a small board from text, starts it, puts a Counter
// in place of the level's log and calls Rest, which starts the waiting anew and sets the count to
// zero. The tests then let time pass and look at the count or, through Lined, at the cells with a
// line around them.
struct HintsTest : tests::LevelWindows {
  struct Counter : board::MoveLog {
    explicit Counter(int& count) : count(count) {}
    void AddHint(bool) override { ++count; }
    int& count;
  };
  int hints = 0;

  HintsTest() {
    user.MaxLevel = 40;
    level.ShowIn(engine::Node::Create("Level"), nullptr);
  }
  ~HintsTest() override {
    level.OnQuit(false);
    level.ShowIn(nullptr, nullptr);
    // The Counter holds a reference to a member of this fixture, so the level must let go of it
    // before the fixture is gone.
    level.SetLog(nullptr);
  }
  void Begin(const std::string& source) {
    level.SetLevel(
        level::MakeLevel(config::ParseLevel("moves 9\ncolors red green blue yellow\n" + source), 12));
    BeginLevel();
    level.SetLog(std::make_unique<Counter>(hints));
    Rest();
  }
  void Rest() {  // as after a move
    level.Map().OneStepHasStabled();
    level.Map().Tips().Start();
    hints = 0;
  }
  // The cells around which a line goes, from the picture's upper left corner.
  std::string Lined() const {
    std::string cells;
    const board::TiledMap& map = level.Map();
    for (const auto& cell : map.TiledArray()) {
      for (const engine::Node* node : map.Mono()->GetNode().Children()) {
        const bool isHere = node->IsActive() && node->Name() == "HintLineEffect" &&
                            (node->LocalPosition() - cell->LocalPosition()).Length() < 0.1f;
        if (isHere)
          cells += engine::Format("{}{} ", cell->Row() - map.BoardTopRow(), cell->Col() - map.BoardLeftCol());
      }
    }
    return cells;
  }
};

TEST_F(HintsTest, WhoPutsABoosterAwayIsHelpedAgain) {
  rewards::BackpackManager::Instance().Init();
  user.Gems = 300;
  Begin("target red 99\nboard\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n");
  Wait(2);
  Click("Hammer");
  Wait(4);
  ASSERT_TRUE(boosters::BoostUseManager::Instance().IsUseBoost());
  EXPECT_EQ(hints, 0) << "one thing at a time";
  PressBack();
  Wait(3.2f);
  EXPECT_FALSE(boosters::BoostUseManager::Instance().IsUseBoost());
  EXPECT_EQ(hints, 1);
}

TEST_F(HintsTest, TheLastTargetsComeFirst) {
  Begin(
      "target 192 4\nboard\n{192} {192} {192} {192} .\n. . . . .\n. . . . .\n. . . . .\n\n"
      "groups lamps\n1 1 1 1 .\n. . . . .\n. . . . .\n. . . . .\n");
  // Columns 0 and 2 are hit, so of the four lamps in row 0 those at 01 and 03 are left for Lined.
  for (int column : {0, 2})
    tests::Hit(*level.Map().GetTiled(level.Map().BoardTopRow(), level.Map().BoardLeftCol() + column));
  Rest();
  Wait(3.2f);
  EXPECT_EQ(Lined(), "01 03 ") << "those that still burn";
  // After 6.2 seconds in all there is still no hint, after 7.7 there is one: the lines delay the
  // move.
  Wait(3);
  EXPECT_EQ(hints, 0);
  Wait(1.5f);
  EXPECT_EQ(hints, 1);
}

}  // namespace
