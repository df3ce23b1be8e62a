// What several obstacles lean on: covers that hide, sheets in groups, spawners, collectors, paths and lines.
// Each with the smallest kind that shows it.
#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/core/SpoutBaseBlocker.h"
#include "board/falling/FallingManager.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "core/Register.h"
#include "engine/Engine.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// Two colours alternate like a chessboard, so nothing matches before a test acts. The '?' stands
// at row 2, column 2, counted from zero at the top, which is why so many tests ask for At(2, 2).
constexpr const char* kBoard = R"(  b y b y b
  y b y b y
  b y ? y b
  y b y b y
  b y b y b)";

std::string With(const std::string& cell) {
  std::string picture = kBoard;
  picture.replace(picture.find('?'), 1, cell);
  return PlainLevel(picture);
}

// An id without rows of its own, for a kind of this test.
template <class Kind>
void Teach(int id, const std::string& columns) {
  // The columns are the inside of a JSON object without its braces: id 7 with "HP": 1 gives {"ID":
  // 7, "HP": 1}. Factory and row have to be there before a test builds the id.
  BlockerManager::Instance().Register({id}, MakeBlocker<Kind>);
  AddBlockRow(id, "{\"ID\": " + std::to_string(id) + ", " + columns + "}");
}

// --- a cover ---

struct Lid : Blocker {
  explicit Lid(int id) : Blocker(id) {}
  bool HidesCell() const override { return !IsGone(); }
  void OnShown() override {}
};

TEST(CoverTest, HidesWhatLiesUnderItUntilItIsGone) {
  BoardGame game(With("r"), 1, {.isShown = true});
  Teach<Lid>(BlockerID::tile_id, R"("Layer": 3, "HP": 1, "PassiveMatch": 1)");
  Tiled& tiled = game.At(2, 2);
  auto isSeen = [&] { return tiled.CanMoveBlocker->Mono()->GetNode().IsActive(); };
  EXPECT_TRUE(isSeen());
  tiled.UpdateToSpecial(BlockerID::tile_id, {});
  EXPECT_FALSE(isSeen());
  // The two cells exchange their pieces under the lid: the newcomer has to vanish and the one that
  // left has to appear again, though the lid itself hasn't changed.
  tiled.SwitchCanMoveBlocker(game.At(1, 2), true);
  EXPECT_FALSE(isSeen()) << "nor what comes in later";
  EXPECT_TRUE(game.At(1, 2).CanMoveBlocker->Mono()->GetNode().IsActive());
  Hit(tiled);
  EXPECT_TRUE(isSeen());
  game.Rest();
  EXPECT_EQ(game.Faults(), "");
}

// --- hits ---

// A blast has hit it, and bursts a moment later; meanwhile another one has taken the piece below.
TEST(HitTest, WhatWithstandsABlastFallsIntoTheGapBelow) {
  for (const int id : {BlockerID::movable_suitbox_id, BlockerID::cream_machine_new_id}) {
    BoardGame game(PlainLevel("b y b y b\ny b {" + std::to_string(id) + "} b y\nb y b y b\ny b y b y\n"));
    Blocker& first = *game.At(1, 2).MatchBlocker();
    const Blocker* piece = &first.Entity();
    // Half a hit: the stage is taken off, but Destroy, which concludes it, comes only after thirty
    // steps. In between the piece must hold its place although the cell below is already empty.
    first.DecrHP();
    game.At(2, 2).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
    game.Step(30);
    EXPECT_EQ(game.At(2, 2).CanMoveBlocker, nullptr) << "it waits\n" << game.Picture();
    first.Destroy(first.SelfTiled);
    game.Step(5);
    EXPECT_EQ(game.At(2, 2).CanMoveBlocker, piece) << game.Picture();
    game.Rest();
    EXPECT_EQ(game.Faults(), "") << game.Picture();
  }
}

// --- sheets ---

TEST(SheetTest, IsAGroupThatGoesRingByRing) {
  // Sheets lie at (0,1), (1,1), (1,2), (1,3) and (2,4). Counted from (1,1), the rings are that
  // cell, then (0,1) with (1,2), then (1,3); (2,4) touches (1,3) only by a corner, so it comes at
  // the end as a ring of its own.
  BoardGame game(PlainLevel(R"(  b y{221} b y b
  y b{221} y{221} b{221} y
  b y b y b{221})"));
  auto* middle = dynamic_cast<JoinedBackgroundBlocker*>(game.At(1, 1).BottomBlocker());
  ASSERT_NE(middle, nullptr);
  std::vector<size_t> sizes;
  for (const auto& ring : middle->GroupByRings()) sizes.push_back(ring.size());
  EXPECT_EQ(sizes, (std::vector<size_t>{1, 2, 1, 1})) << "the last one isn't connected";
}

struct Carpet : JoinedBackgroundBlocker {
  explicit Carpet(int id) : JoinedBackgroundBlocker(id) {}
  std::string_view SheetSprite() const override { return "sheet_ice"; }
  // Notes its answer under the neighbour's guid, and each later question overwrites it, so the map
  // tells what the latest drawing saw. The map is mutable because this method is const.
  bool IsJoined(const Tiled& neighbour, int /*sheet*/) const override {
    joined[neighbour.Guid()] = SameOn(neighbour) != nullptr;
    return joined[neighbour.Guid()];
  }
  mutable std::map<int, bool> joined;  // as it was drawn last
};

struct CarpetTest : testing::Test {
  CarpetTest() {
    engine::Engine::Connect();
    core::RegisterComponents();
    engine::Content::AddBuiltIn("templates/JoinedBackground", ReadContent("templates/JoinedBackground.json"));
  }
  static Carpet& LayOn(Tiled& tiled) {
    Teach<Carpet>(BlockerID::bear_top_ice_a_id, R"("Layer": 1, "Type": 1, "HP": 1)");
    return static_cast<Carpet&>(*tiled.UpdateToSpecial(BlockerID::bear_top_ice_a_id, {}));
  }
  static int PicturesOf(const Blocker& blocker) {
    int shown = 0;
    for (auto* picture : blocker.Mono()->GetNode().AllInChildren<engine::SpriteRenderer>(false))
      shown += picture->GetNode().Name() == "Quarter";
    return shown;
  }
};

TEST_F(CarpetTest, ANewOneShowsNothingOfTheLastOne) {
  BoardGame game(With("b"), 1, {.isShown = true});
  Carpet& first = LayOn(game.At(0, 0));
  // Laying a sheet doesn't draw it yet; this does. The second sheet below isn't refreshed, so a
  // quarter it shows could only be left over from the first.
  first.RefreshBg();
  ASSERT_EQ(PicturesOf(first), 4);
  first.ImediateDestroyWithoutTriggerFalling(false, false, true);
  game.Rest();
  EXPECT_EQ(PicturesOf(LayOn(game.At(2, 2))), 0);
}

// One leaves at the end of the belt, and comes in at its beginning.
TEST_F(CarpetTest, IsDrawnAnewWhereABeltHasTakenItsNeighbour) {
  // The belt is the top row and runs right, so what lies at (0,3) goes round to (0,0). In the
  // bottom row r r g r, exchanging the last two makes three reds, and that move sets the belt
  // going.
  BoardGame game(
      "moves 9\ntarget red 99\ncolors red green blue yellow\nboard\n"
      "b y b y\ny b y b\nb y g p\nr r g r\n\nbelts\n> > > >\n",
      1, {.isShown = true});
  LayOn(game.At(0, 3));
  Carpet& below = LayOn(game.At(1, 3));
  below.RefreshBg();
  ASSERT_TRUE(below.joined[game.At(0, 3).Guid()]);
  game.Swipe(3, 2, Direction::Right);
  ASSERT_TRUE(game.At(0, 0).BottomBlocker()) << game.Picture();
  EXPECT_FALSE(below.joined[game.At(0, 3).Guid()]);
}

// --- a spawner ---

struct Thrower : SpoutBaseBlocker {
  explicit Thrower(int id) : SpoutBaseBlocker(id) {}
  const Style& GetStyle() const override {
    static constexpr Style style{.Pop_Time = 0.1f, .PopEnd_Time = 0.2f, .Use_Min_Fly_Time = true};
    return style;
  }
  // Asks for two with a stock of one: TakeFromStock still says yes, the stock is spent, and both
  // neighbours get a cookie. Returning itself keeps the spawner until OnPopSuccessEnd ends it.
  Blocker* DestroyStage(Tiled*) override {
    hasGiven = TakeFromStock(2);
    PopOnto({SelfTiled->GetNeighborLeft(), SelfTiled->GetNeighborRight()}, BlockerID::cookies_e_id);
    return this;
  }
  void OnPopSuccessEnd() override { End(); }  // long before anything has landed
  void OnSpent() override { ++spent; }
  static inline bool hasGiven = false;
  static inline int spent = 0;
};

TEST(SpawnerTest, WhatFliesLandsThoughItsSpawnerIsGone) {
  BoardGame game(With("r"));
  Teach<Thrower>(BlockerID::easter_basket_id,
                 R"("Layer": 2, "Type": 1, "HP": 1, "PassiveMatch": 1, "Occupy": 1, "ForbidSwitch": 1,
                    "ForbidGravity": 1)");
  game.At(2, 2).UpdateToSpecial(BlockerID::easter_basket_id, {.needFalling = false});
  // Set by hand because this level has no target that would fill the stock; without one it is
  // empty, as the next test shows.
  Obstacles().EasterBasketPopCount = 1;
  Hit(game.At(2, 2));
  EXPECT_TRUE(Thrower::hasGiven);
  EXPECT_EQ(Thrower::spent, 1) << "the stock is empty";
  // The cookies are still in the air now. The delay that is counted for them keeps the board from
  // moving on before they land.
  game.Step(20);
  EXPECT_GT(FallingManager::Instance().DelayCount(), 0) << "the board waits";
  game.Rest();
  for (int col : {1, 3}) {
    ASSERT_NE(game.At(2, col).MiddleBlocker(), nullptr) << game.Picture();
    EXPECT_TRUE(IsCookie(game.At(2, col).MiddleBlocker()->Id()));
  }
  EXPECT_EQ(game.Faults(), "");
}

TEST(SpawnerTest, MayGiveWhatTheTargetsNeed) {
  BoardGame game("target purple 7\n" + With("r"));
  EXPECT_EQ(Obstacles().JellyPotPopCount, 7);
  EXPECT_FALSE(IsSpent(BlockerID::jellypot_f_id));
  EXPECT_TRUE(IsSpent(BlockerID::easter_basket_id));
}

// --- a collector ---

struct Hungry : CollectorBlocker {
  explicit Hungry(int id) : CollectorBlocker(id) {}
  bool Takes(const Blocker& piece) const override { return IsCookie(piece.Id()); }
  int UsualCount() const override { return 1; }
  // The first meal asks for one more piece, the second ends it. End() is cast to void because both
  // branches of the conditional need one type.
  void OnFull() override { ++meals == 2 ? void(End()) : CollectAgain(1); }
  int meals = 0;
};

TEST(CollectorTest, MayLieOverAllElseAndCollectAgain) {
  BoardGame game(PlainLevel(R"(  b y b y b
  y b y b y
  b y 1 1 b
  y b y b y)"));
  Teach<Hungry>(BlockerID::suitcase_id, R"("Layer": 7, "Type": 1, "HP": 1, "MultiTiled": 1)");
  BlockerManager::Instance().Build(BlockerID::suitcase_id, &game.At(0, 0))->LayOver(game.At(0, 0));
  Blocker* cover = game.At(0, 0).TopTopBlocker();
  ASSERT_NE(cover, nullptr) << game.Picture();
  for (int col : {2, 3}) {
    EXPECT_NE(game.At(0, 0).TopTopBlocker(), nullptr);
    Hit(game.At(2, col));
    game.Rest();
  }
  EXPECT_EQ(game.At(0, 0).TopTopBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// --- paths ---

TEST(PathTest, EndsWhereItWouldGoInACircle) {
  BoardGame game(std::string(R"(data 1 ivyPathData {"nextGuid": 2}
data 2 ivyPathData {"nextGuid": 11}
data 11 ivyPathData {"nextGuid": 1}
)") + With("r"));
  auto next = [](const config::LevelTiledData& cell) { return NextOf(cell.ivyPathData); };
  TiledMap& map = game.Map();
  // 1 leads to 2, 2 to 11 and 11 back to 1. The walk stops before it would add 1 again, so it has
  // three cells; a cell that leads nowhere is a path of itself alone.
  EXPECT_EQ(FollowPath(*map.GetTiledByGUID(1), next).size(), 3u);
  EXPECT_EQ(FollowPath(*map.GetTiledByGUID(3), next).size(), 1u) << "a cell without a record";
  EXPECT_EQ(WayTo(*map.GetTiledByGUID(2), *map.GetTiledByGUID(11)), Direction::Down);
}

TEST(PathTest, PiecesAreTurnedToWhatTheyJoin) {
  using D = Direction;
  const struct {
    D one, other;
    PathPiece::Shape shape;
    // Counterclockwise from the unturned picture: an end looks up, a straight piece lies across, a
    // corner joins down and right. Turned by 90, down becomes right and right becomes up, hence 90
    // for the corner of up and right.
    float angle;
  } cases[] = {{D::None, D::Up, PathPiece::End, 0},       {D::Down, D::None, PathPiece::End, 180},
               {D::None, D::Right, PathPiece::End, -90},  {D::Left, D::Right, PathPiece::Straight, 0},
               {D::Down, D::Up, PathPiece::Straight, 90}, {D::Down, D::Right, PathPiece::Corner, 0},
               {D::Up, D::Right, PathPiece::Corner, 90},  {D::Left, D::Up, PathPiece::Corner, 180},
               {D::Left, D::Down, PathPiece::Corner, -90}};
  for (const auto& c : cases) {
    // The order of the two ends must not matter, so every case is asked both ways.
    for (auto [one, other] : {std::pair(c.one, c.other), {c.other, c.one}}) {
      const PathPiece piece = PieceBetween(one, other);
      EXPECT_EQ(piece.shape, c.shape) << int(one) << " " << int(other);
      EXPECT_EQ(piece.angle, c.angle) << int(one) << " " << int(other);
    }
  }
}

// --- juice ---

struct Puddle : Blocker, IJuiceFloor {
  explicit Puddle(int id) : Blocker(id) {}
  bool HasJuice() const override { return isFull; }
  void ExpectJuice(int fromGuid, Direction way) override { from = fromGuid, expected = way; }
  void JoinMatch() override { isMatched = true; }
  void Fill(Direction way) override { begun = way; }
  bool isFull = false, isMatched = false;
  int from = -1;
  Direction expected = Direction::Center, begun = Direction::Center;
};

TEST(JuiceTest, FlowsOnWithSwapsMatchesAndEffects) {
  BoardGame game(PlainLevel(R"(  b y r b y
  r r y r b
  y b g y b)"));
  Teach<Puddle>(BlockerID::grape_juice_id, R"("Layer": 1, "Type": 1, "HP": 1, "PassiveMatch": 1)");
  std::vector<Puddle*> floors;
  for (int col = 0; col < 5; ++col)
    floors.push_back(static_cast<Puddle*>(game.At(1, col).UpdateToSpecial(BlockerID::grape_juice_id, {})));
  floors[3]->isFull = true;

  Tiled &full = game.At(1, 3), &empty = game.At(1, 2);
  // Tells the juice of a swap without moving a piece. The empty cell now counts as fed from the
  // full one, but for a single effect: the second Take finds nothing.
  Juice().OnSwapped(full, empty);
  EXPECT_TRUE(Juice().Take(EffectType::AreaCrush, empty));
  EXPECT_FALSE(Juice().Take(EffectType::AreaCrush, empty)) << "once";
  Juice().Pour(empty, *floors[0]);
  // The source is the full cell at column 3, not column 2 where the effect began, and column 0
  // lies to the left of it.
  EXPECT_EQ(floors[0]->from, full.Guid()) << "it came from there";
  EXPECT_EQ(floors[0]->expected, Direction::Left);

  Juice().Bring(full, game.At(0, 0));  // a special piece there has just been hit
  Juice().OnSwapped(full, empty);
  EXPECT_TRUE(Juice().Take(EffectType::AreaCrush, game.At(0, 0)));

  floors[2]->isFull = true;
  // The red at (0,2) comes down between the reds of row 1 and makes r r r r b: floors 0 to 3 are
  // in the match, floor 4 isn't.
  game.Swipe(0, 2, Direction::Down);  // four in a row, over juice
  EXPECT_TRUE(floors[0]->isMatched && floors[3]->isMatched && !floors[4]->isMatched) << game.Picture();
  EXPECT_NE(floors[2]->begun, Direction::Center);
}

TEST(JuiceTest, FlowsOnBehindABoxingGlove) {
  BoardGame game("data BoxingGloveBlockerDataList {\"Num\": 1, \"Direction\": 4, \"TiledGuid\": 0}\n" +
                 PlainLevel("  {206} _ b y b\n  b y b y r\n  y b y b y"));
  Teach<Puddle>(BlockerID::grape_juice_id, R"("Layer": 1, "Type": 1, "HP": 1, "PassiveMatch": 1)");
  std::vector<Puddle*> floors;
  for (int col = 2; col < 5; ++col)
    floors.push_back(static_cast<Puddle*>(game.At(0, col).UpdateToSpecial(BlockerID::grape_juice_id, {})));
  floors[1]->isFull = true;
  // Num is 1, so this single piece is enough to send the glove along the top row to the right. It
  // passes column 2 dry, takes up juice at column 3 and announces it to column 4.
  game.At(0, 0).MatchBlocker()->Entity().TryCollect(*game.At(1, 4).CanMoveBlocker);
  game.Rest();
  EXPECT_EQ(floors[0]->from, -1) << "before it reached the juice";
  EXPECT_EQ(floors[2]->from, game.At(0, 3).Guid());
  EXPECT_EQ(floors[2]->expected, Direction::Right);
}

// --- lines ---

TEST(LineTest, GoesWithTheFirstHitWhenNobodySaysHowLongItIs) {
  BoardGame game(With("{216}"));
  Hit(game.At(2, 2));
  game.Rest();
  EXPECT_EQ(game.At(2, 2).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests
