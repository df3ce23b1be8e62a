// Obstacles of one cell that throw things onto others.
#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/single/GiftBoxNewBlocker.h"
#include "board/falling/ISpoutBlocker.h"
#include "board/flights/CollectAnimation.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// The spawner stands in the middle; nothing matches by itself.
std::string Around(int id) {
  return PlainLevel(R"(  b y b y b
  y b y b y
  b y {)" + std::to_string(id) +
                    R"(} y b
  y b y b y
  b y b y b)");
}

// No step passes between the hits, so a spawner may get several at the same moment.
void HitMiddle(BoardGame& game, int times) {
  for (int i = 0; i < times; ++i) Hit(game.At(2, 2));
}

TEST(SpawnersTest, ThrowWithTheLastHitAndBeginAnew) {
  const struct {
    int id;
    // Gives the spawner a stock of nine, enough for more than one throw; the jelly monster throws
    // without a target.
    const char* target;
    int child, count;
  } cases[] = {{BlockerID::easter_basket_id, "target 250 9\n", BlockerID::easter_egg_id, 3},
               {BlockerID::ice_machine_id, "target 353 9\n", BlockerID::ice_a_id, 3},
               {BlockerID::mystery_cave_id, "target 15 9\n", BlockerID::bottom_b_id, 3},
               {BlockerID::jellymonster_a_id, "", BlockerID::baseredid, 3},
               {BlockerID::jellypot_f_id, "target purple 9\n", BlockerID::basepurpleid, 3}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.id);
    BoardGame game(c.target + Around(c.id));
    // Two of the three stages go and nothing may fly yet. The third hit throws; the fourth comes
    // too early for the new round and is lost, so CurHP ends at 3 and not at 2.
    HitMiddle(game, 2);
    game.Step(60);
    EXPECT_EQ(game.Count(c.child), 0);
    HitMiddle(game, 2);  // the second of these comes while it throws
    game.Rest();
    EXPECT_EQ(game.Count(c.child), c.count) << game.Picture();
    Blocker* spawner = game.At(2, 2).MiddleBlocker();
    ASSERT_NE(spawner, nullptr);
    EXPECT_EQ(spawner->CurHP, 3);
    EXPECT_EQ(game.Faults(), "");
  }
}

TEST(SpawnersTest, CloseOnceTheLevelHasAllThatItWants) {
  BoardGame game("target 250 3\n" + Around(BlockerID::easter_basket_id));
  HitMiddle(game, 3);
  game.Rest();
  EXPECT_FALSE(game.At(2, 2).MiddleBlocker()->CheckSquareTarget());
  // Six hits would be two more throws, but the stock of three went with the first one, so the
  // count stays at 3.
  HitMiddle(game, 6);
  game.Rest();
  EXPECT_EQ(game.Count(BlockerID::easter_egg_id), 3);
}

TEST(IceMachineTest, LeavesOnceTheLevelHasAllItsIce) {
  BoardGame game("target 353 3\n" + Around(BlockerID::ice_machine_id));
  HitMiddle(game, 3);
  game.Rest();
  // The basket above stays when nothing more is wanted; this one must clear its cell.
  EXPECT_EQ(game.At(2, 2).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.Count(BlockerID::ice_a_id), 3);
  EXPECT_EQ(game.Faults(), "");
}

TEST(SpawnersTest, TryAgainWithTheNextHitWhenThereIsNoRoom) {
  // Only two ordinary pieces, b and y, are on this board, too few for three eggs. The third hit
  // then leaves the basket at 1 instead of starting anew, so the next hit can try again, and the
  // stock keeps its nine.
  BoardGame game("target 250 9\n" + PlainLevel("  {2} {249} {2}\n  b y {2}"));
  Hit(game.At(0, 1));
  Hit(game.At(0, 1));
  Hit(game.At(0, 1));
  game.Rest();
  EXPECT_EQ(game.At(0, 1).MiddleBlocker()->CurHP, 1);
  EXPECT_EQ(game.Count(BlockerID::easter_egg_id), 0);
  EXPECT_EQ(Obstacles().EasterBasketPopCount, 9) << "nothing was given";
  EXPECT_EQ(game.Faults(), "");
}

TEST(JellyMonsterTest, LeavesPiecesOfItsOwnColourAlone) {
  BoardGame game(PlainLevel(R"(  r r b r r
  r b {70} r r
  r r {2} r r)"));
  for (int i = 0; i < 3; ++i) Hit(game.At(1, 2));
  // Only two steps, because PopTiledList is read while the throw is still under way. The blue
  // pieces at (0,2) and (1,1) are the only ordinary ones that aren't red, so two cells are chosen
  // instead of the usual three.
  game.Step(2);
  auto* monster = dynamic_cast<ISpoutBlocker*>(game.At(1, 2).MiddleBlocker());
  EXPECT_EQ(monster->PopTiledList.size(), 2u);
  for (const Tiled* tiled : monster->PopTiledList)
    EXPECT_EQ(tiled->CanMoveBlocker->Id(), BlockerID::baseblueid);
}

TEST(PopcornBucketTest, PopsWithEachHitAndGoesEmpty) {
  BoardGame game("data SplitList {\"BlockId\": 35, \"SplitNum\": 4}\n" +
                 Around(BlockerID::popcorn_bucket_c_id));
  for (int hit = 1; hit <= 3; ++hit) {
    HitMiddle(game, 1);
    game.Rest();
    EXPECT_EQ(game.Count(BlockerID::popcorn_id), 4 * hit) << game.Picture();
  }
  EXPECT_EQ(game.Count(BlockerID::popcorn_bucket_a_id), 0);
  EXPECT_EQ(game.Faults(), "");
}

TEST(BubbleMachineTest, BlowsOnceTheMoveIsOver) {
  BoardGame game("target 40 9\n" + PlainLevel(R"(  b y g y b
  y b {41} b y
  b r y r b
  r b r b y)"));
  for (int i = 0; i < 2; ++i) Hit(game.At(1, 2));
  // The red rises between the two of row 2 and makes r r r right under the machine. Swipe plays
  // the move to its end, so the bubbles are counted without a Rest.
  game.Swipe(3, 2, Direction::Up);  // the match beside it is the third hit
  EXPECT_EQ(game.Count(BlockerID::bubble_id), 3) << game.Picture();
  EXPECT_EQ(game.At(1, 2).MiddleBlocker()->CurHP, 3);
  EXPECT_EQ(game.Faults(), "");
}

TEST(BubbleMachineTest, TakesNoBoosterOnceTheLevelHasItsBubbles) {
  BoardGame game("target 40 9\n" + Around(BlockerID::bubble_machine_id));
  EXPECT_TRUE(game.At(2, 2).CheckCanUseBoost());
  game.Level().TargetDataList->front().needCollect = 0;
  EXPECT_FALSE(game.At(2, 2).CheckCanUseBoost());
}

TEST(GiftBoxTest, ThrowsWhatItsPageSaysWhereTheLevelWantsItFirst) {
  const std::string page = R"(data GiftBoxPageDataList {"GiftBoxDataList": [{"BlockId": 23, "Count": 2}]}
)";
  BoardGame game(page + Around(BlockerID::gift_box_a_id));
  Tiled &first = game.At(0, 0), &second = game.At(4, 4);
  // Opposite corners, which a free choice would hardly hit by chance; the two pieces of the page
  // have to go there first.
  Obstacles().GiftBoxFirstTargetList = {first.Guid(), second.Guid()};
  HitMiddle(game, 1);
  game.Step(90);
  for (const Tiled* tiled : {&first, &second}) EXPECT_TRUE(IsHLineBlocker(tiled->CanMoveBlocker->Id()));
  EXPECT_TRUE(Obstacles().GiftBoxFirstTargetList.empty()) << "each once";
  game.Rest();
  EXPECT_EQ(game.Count(BlockerID::gift_box_a_id), 0);
}

TEST(GiftBoxTest, TheVioletOneBecomesASpecialPiece) {
  BoardGame game(Around(BlockerID::gift_box_new_a_id));
  HitMiddle(game, 1);
  game.Rest();
  ASSERT_NE(game.At(2, 2).CanMoveBlocker, nullptr);
  EXPECT_TRUE(IsLineBlocker(game.At(2, 2).CanMoveBlocker->Id())) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
  EXPECT_EQ(GiftBoxNewBlocker::GetPopBlockId(3), BlockerID::multicolor);
  // Asked fifty times, since an answer drawn by chance could miss the excluded one once.
  for (int i = 0; i < 50; ++i) EXPECT_NE(GiftBoxNewBlocker::GetPopBlockId(6), BlockerID::multicolor);
}

TEST(FurnaceTest, ItsLastFlameFliesToThePanel) {
  BoardGame game("target 225 1\n" + PlainLevel("  b y b\n  y {225} y\n  b y b"), 1, {.isShown = true});
  game.Map().OnGetTargetPos(*game.Level().TargetDataList, {});
  Hit(game.At(1, 1));
  // Stops at 300 steps, so a flame that doesn't arrive fails the test instead of hanging it. One
  // step after the count reaches zero the flying picture must still exist.
  for (int step = 0; game.Missing(225) > 0 && step < 300; ++step) game.Step();
  game.Step();
  EXPECT_EQ(game.Missing(225), 0);
  EXPECT_FALSE(game.Map().Mono()->GetNode().AllInChildren<CollectAnimation>().empty());
}

// A red hat under other pieces: they slide past it until a red one comes.
TEST(MagicHatTest, TakesPiecesOfItsColour) {
  // One entry with a weight leaves no choice: whatever the hat conjures is id 23, the horizontal
  // piece counted below.
  BoardGame game("data MagicBatWeight {\"BlockId\": 23, \"WeightRightValue\": 1}\n" +
                 PlainLevel("  b y b\n  y {77} y\n  b y b"));
  EXPECT_EQ(game.Count(IsMagicHat), 1) << game.Picture();
  game.At(0, 1).UpdateToSpecial(BlockerID::baseredid, {});
  // The piece was changed where it lay; this asks its cell to look for a fall, so the red one can
  // reach the hat.
  game.At(0, 1).CheckTriggerFall(false);
  game.Rest();
  EXPECT_EQ(game.Count(IsMagicHat), 0) << game.Picture();
  EXPECT_EQ(game.Count(int(BlockerID::horizontal)), 1) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(MagicHatTest, WhatItConjuresStaysThoughAPieceFallsIn) {
  BoardGame game("data MagicBatWeight {\"BlockId\": 23, \"WeightRightValue\": 1}\n" +
                 PlainLevel("  b y b\n  y {77} y\n  b y b"));
  game.At(0, 1).UpdateToSpecial(BlockerID::baseredid, {});
  game.At(0, 1).CheckTriggerFall(false);
  while (!game.At(1, 1).CanMoveBlocker) game.Step();
  // A piece has just come into the hat's cell. A hit at this moment must not cost the conjured
  // one: a single horizontal piece has to remain.
  Hit(game.At(1, 1));
  game.Rest();
  EXPECT_EQ(game.Count(IsMagicHat), 0) << game.Picture();
  EXPECT_EQ(game.Count(int(BlockerID::horizontal)), 1) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests
