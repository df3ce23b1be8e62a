// Obstacles over several cells, and pieces, that do something elsewhere on the board once they are open.
#include <algorithm>

#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/multi/SlotBlocker.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/progress/TargetsLeft.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// With its upper left corner at row 1, column 1; nothing matches by itself.
std::string At11(int id) {
  return PlainLevel(R"(  b y b y b y
  y {)" + std::to_string(id) +
                    R"(} . . b y
  b . . . y b
  y b y b y b
  b y b y b y)");
}

// Nothing steps between the hits, so all of them land in the same frame. The caller has to call
// Step or Rest to see what they set off.
void HitAt11(BoardGame& game, int times) {
  for (int i = 0; i < times; ++i) Hit(game.At(1, 1));
}

// Each obstacle first takes all its hits but one and must still be there at rest; only the last
// hit may open it. The snow house, for instance, stands after three hits and throws three penguins
// with the fourth.
TEST(LargeSpawnersTest, ThrowWithTheirLastHitAndGo) {
  const struct {
    int id, hits, child, count;
  } cases[] = {{BlockerID::penguin_snow_house_id, 4, BlockerID::penguin, 3},
               {BlockerID::penguin_snow_house_1_id, 1, BlockerID::penguin, 3},
               {BlockerID::candy_jar_c_id, 3, BlockerID::candy_jar_bear_id, 3},
               {BlockerID::bread_machine_id, 4, BlockerID::wrapped_bread_id, 2},
               {BlockerID::wrapped_bread_id, 2, BlockerID::bread_id, 2}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.id);
    BoardGame game(At11(c.id));
    HitAt11(game, c.hits - 1);
    game.Rest();
    EXPECT_EQ(game.Count(c.id), 1);
    HitAt11(game, 1);
    game.Step(110);  // before anything can leave at the lower edge
    EXPECT_EQ(game.Count(c.child), c.count) << game.Picture();
    game.Rest();
    EXPECT_EQ(game.Count(c.id), 0);
    EXPECT_EQ(game.Faults(), "") << game.Picture();
  }
}

// It would be torn apart there.
TEST(LargeSpawnersTest, NoLoafLandsOnABelt) {
  // Several seeds are tried, as one run could miss the belts by mere chance.
  for (int seed = 1; seed <= 5; ++seed) {
    BoardGame game(
        At11(BlockerID::bread_machine_id) + "\n\nbelts\n> > > > > >\n. . . . . .\n. . . . . .\n< < < < < <\n",
        seed);
    HitAt11(game, 4);
    game.Step(110);
    // This also keeps the loop below from passing emptily: without loaves on the board, no belt
    // could hold one.
    EXPECT_EQ(game.Count(BlockerID::wrapped_bread_id), 2) << game.Picture();
    for (const auto& tiled : game.Map().TiledArray())
      EXPECT_FALSE(tiled->TiledTableData().conveyerData && tiled->MiddleBlocker()) << game.Picture();
  }
}

// Four hits throw three cats. After the first round 3 of the 5 wanted are there, so the bag fills
// again; after the second there are 6, and it closes. Eight more hits, enough for two rounds, must
// then change nothing.
TEST(CatBagTest, FillsAgainUntilTheLevelHasItsCats) {
  BoardGame game("target 369 5\n" + At11(BlockerID::cat_bag_id));
  HitAt11(game, 4);
  game.Rest();
  EXPECT_EQ(game.Count(BlockerID::cat_c_id), 3) << game.Picture();
  HitAt11(game, 4);
  game.Rest();
  EXPECT_EQ(game.Count(BlockerID::cat_c_id), 6);
  HitAt11(game, 8);
  game.Rest();
  EXPECT_EQ(game.Count(BlockerID::cat_c_id), 6) << "it is closed";
  EXPECT_EQ(game.Faults(), "");
}

TEST(SlotTest, TurnsBackInAMoveWithoutAHit) {
  BoardGame game(R"(data GenericObstacleDataList {"TiledGuid": 0, "StartRandomIndex": 1}
)" + PlainLevel(R"(  {304} . . - b y b
  . . . - y r y
  - - - - r y r
  - - - - b y b)"));
  // The cast is to a reference, so a blocker of another class throws std::bad_cast here instead of
  // giving a null pointer that would be used below.
  auto& slot = dynamic_cast<SlotBlocker&>(game.At(0, 0).MiddleBlocker()->Entity());
  // Kept as a number before the hits, to compare with the prize after the slot has turned back.
  const int prize = slot.GetPopBlockerId();
  for (int i = 0; i < 3; ++i) Hit(game.At(0, 0));
  // Called by hand, since no frame runs between the hits and the check of CurHP.
  slot.OnBoardSettled();
  EXPECT_EQ(slot.CurHP, 1);
  // The red piece goes down between two others in row 2, columns 4 to 6. Column 3 lies between the
  // match and the slot, so the move counts as one without a hit on it.
  game.Swipe(1, 5, Direction::Down);  // far from it
  EXPECT_EQ(slot.CurHP, 3) << game.Picture();
  EXPECT_NE(slot.GetPopBlockerId(), prize);
}

TEST(DiscoBallTest, PaintsOneColourLikeAnother) {
  BoardGame game(PlainLevel(R"(  r b r b r b
  r {373} . r r b
  g . . r g r
  r r g r r y)"));
  for (int i = 0; i < 8; ++i) Hit(game.At(1, 1));
  // The three times add up to 2.7 seconds. At 0.016 seconds a step that makes 168 whole steps, and
  // five more give a small margin.
  game.Step(int((0.733f + 1.467f + 0.5f) / 0.016f) + 5);
  // The colours have to be read before the board rests. After that, the new reds may have matched
  // and other pieces may have fallen into these cells.
  for (auto [row, col] : {std::pair(0, 3), {0, 5}, {1, 5}})
    EXPECT_EQ(game.At(row, col).CanMoveBlocker->Id(), BlockerID::baseredid) << "was blue\n" << game.Picture();
  game.Rest();
  EXPECT_EQ(game.Count(BlockerID::disco_ball_id), 0);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

// The blue piece in the last corner is chained. It must turn red like the others and still have
// its top blocker once the board has come to rest.
TEST(DiscoBallTest, LetsGoOfAPieceInChains) {
  BoardGame game(PlainLevel(R"(  r b r b r b
  r {373} . r g y
  g . . y y b
  r r g r y b#)"));
  for (int i = 0; i < 8; ++i) Hit(game.At(1, 1));
  game.Rest();
  EXPECT_EQ(game.At(3, 5).CanMoveBlocker->Id(), BlockerID::baseredid) << "was blue\n" << game.Picture();
  EXPECT_NE(game.At(3, 5).TopBlocker(), nullptr);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

TEST(PlantTankTest, LeavesGrassAroundItAsFarAsTheBoardGoes) {
  const struct {
    int id, grass;
  } cases[] = {{BlockerID::plant_tank_a_1_id, BlockerID::bottom_a_id},
               {BlockerID::plant_tank_b_1_id, BlockerID::bottom_b_id}};
  for (const auto& c : cases) {
    BoardGame game("target 15 16\n" + PlainLevel("  {" + std::to_string(c.id) + R"(} . b{15} y b
  . . y b y
  b y b y b
  y b y b y)"));
    Hit(game.At(0, 0));
    game.Rest();
    // The tank covers rows and columns 0 and 1, and one cell further on makes 3 by 3 = 9; above
    // and to the left the board ends. For the first tank, the cell at (0, 2) had grass already and
    // has become the thicker kind, so Count finds 8 and the added 1 stands for that cell.
    EXPECT_EQ(game.Count(c.grass) + (c.grass == BlockerID::bottom_a_id), 9) << game.Picture();
    EXPECT_EQ(game.At(0, 2).BottomBlocker()->Id(), BlockerID::bottom_b_id) << "it has got thicker";
    LowerTargetsToWhatIsLeft();
    // The level asked for 16, more than the board can give. Lowering the targets brings that down
    // to the nine cells that have grass.
    EXPECT_EQ(game.Missing(15), 9);
    EXPECT_EQ(game.Faults(), "");
  }
}

// Purple is not in the list of colours, so it is a wrong one in every round. Each right colour
// must lower the id, and the last one marks the mortar as destroyed instead.
TEST(MortarTest, WantsOneColourAfterTheOther) {
  BoardGame game(At11(BlockerID::mortar_e_id) + "\n");
  const int colors[] = {BlockerID::baseblueid, BlockerID::baseredid, BlockerID::baseyellowid,
                        BlockerID::basegreenid, BlockerID::baseblueid};
  for (int color : colors) {
    const Blocker& mortar = game.At(1, 1).MiddleBlocker()->Entity();
    // Copied, because mortar is a reference to the live blocker, whose id changes with a hit.
    const int id = mortar.Id();
    CrushBeside(game.At(1, 1), BlockerID::basepurpleid);
    EXPECT_EQ(mortar.Id(), id) << "not this one";
    CrushBeside(game.At(1, 1), color);
    EXPECT_TRUE(mortar.Id() < id || mortar.IsTabDestroy);
  }
  game.Rest();
  EXPECT_EQ(game.At(1, 1).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(JackTest, BeesGoToDifferentPlaces) {
  // The only two cookies lie in opposite corners, so both can go only if the bees do not all
  // choose the same one. The target of 9 is more than the board holds.
  BoardGame game("target cookie 9\n" + PlainLevel(R"(  1 b y b y b y
  y b y b y b y
  b y b {29} _ y b
  y b y _ _ b y
  b y b y b y b
  y b y b y b 1)"));
  // One hit point is left, so the single hit below opens it.
  game.At(2, 3).MatchBlocker()->Entity().CurHP = 1;
  Hit(game.At(2, 3));
  game.Rest();
  EXPECT_EQ(game.Count(IsCookie), 0) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(JackTest, BeesEndWithASkippedLevel) {
  BoardGame game(At11(BlockerID::monster_jack));
  HitAt11(game, 4);
  game.Step(20);
  EXPECT_EQ(game.Count(BlockerID::monster_jack), 1) << "they are under way";
  // The level is skipped while the bees are in the air. The obstacle stays on the board until they
  // are done, so its being gone after 40 more steps shows that they came to an end.
  Level().OnSwitchPlayState(LevelPlayState::enSkipComplete);
  game.Step(40);
  EXPECT_EQ(game.Count(BlockerID::monster_jack), 0);
}

TEST(JellyfishTest, StrikesAsManyCellsAsItHasArms) {
  for (auto [id, arms] : {std::pair(BlockerID::jelly_fish, 8), {BlockerID::jelly_fish_2_id, 5}}) {
    BoardGame game("target cookie 30\n" + PlainLevel(R"(  b y b y b y
  y b {)" + std::to_string(id) +
                                                     R"(} b y b
  2 2 2 2 2 2
  2 2 2 2 2 2)"));
    for (int i = 0; i < 3; ++i) Hit(game.At(1, 2));
    // Steps up to the first frame in which a cookie has lost a layer, and no further than 200
    // steps if none does. The count that follows expects all arms to have struck in that same
    // frame.
    for (int i = 0; i < 200 && game.Count(BlockerID::cookies_a_id) < 1; ++i) game.Step();
    EXPECT_EQ(game.Count(BlockerID::cookies_a_id), arms) << game.Picture();
    game.Rest();
    EXPECT_EQ(game.Faults(), "");
  }
}

// So many that a level's limit of drops counts.
int Dragons(BoardGame& game) {
  // A dragon is either in the air, where only the counter knows it, or in a blocker on the board.
  // Both parts are needed for a steady sum.
  int count = Obstacles().DragonFlyingCount;
  for (const Blocker* blocker : game.Map().AllBlockers())
    count += blocker->CountsAsDrop(BlockerID::dragon_id);
  return count;
}

TEST(DragonEggTest, CountsAsTheDragonThatIsInIt) {
  BoardGame game(PlainLevel(R"(  b y b y b
  y b {382} b y
  b y b y b)"));
  // The sum must stay at one through all three stages: in the egg, in flight and landed. A gap in
  // the handover would give 0, and counting it in both places would give 2.
  EXPECT_EQ(Dragons(game), 1);
  Hit(game.At(1, 2));
  game.Step(5);
  EXPECT_EQ(Dragons(game), 1) << "in the air";
  game.Step(90);
  EXPECT_EQ(game.Count(BlockerID::dragon_id), 1) << game.Picture();
  EXPECT_EQ(Dragons(game), 1);
}

}  // namespace
}  // namespace tests
