// The player's finger on the board.
#include "board/moves/FSM.h"
#include "board/view/TiledMapMono.h"
#include "engine/draw/Camera.h"
#include "engine/input/GameInput.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"

namespace tests {
namespace {

using engine::GameInput;
using engine::Vec2;

// Sends touches the whole way, from a point on the screen through the input and the camera to the
// board. Input and loop are shared by the program, so both are set up before a test and cleared
// after it.
struct TouchTest : testing::Test {
  using Kind = engine::WindowEvent::Kind;
  TouchTest() : page(540, 960), game(PlainLevel("g b r y g\nr r g r b\ny b y b g\n. . . . H\n")) {
    GameInput::Reset();
    engine::Loop::Parts() = {.pointers = &GameInput::Tick, .input = &GameInput::TickFixed};
    engine::Node* scene = engine::Node::Create("Level");
    engine::Node* eye = engine::Node::Create("Camera");
    eye->SetLocalPosition({0, 0, -10});
    camera = eye->Add<engine::Camera>();
    game.Level().ShowIn(scene, camera);
    game.Level().AgainGame();
    game.Rest();
  }
  ~TouchTest() override {
    engine::Loop::Parts() = {};
    GameInput::Reset();
  }
  // Goes by where the piece in the cell is now; during a fall that may not be the cell's own
  // place.
  Vec2 ScreenOf(int row, int col) {
    const engine::Vec3 at = camera->WorldToScreenPoint(game.At(row, col).Position());
    return {at.x, at.y};
  }
  void Feed(Kind kind, Vec2 at) {
    engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
    // Two steps after each event, so the board meets press, move and release one after the other.
    game.Step(2);
  }
  // The way is in screen pixels, with y growing upwards: {0, -40} is a swipe down.
  void Swipe(int row, int col, Vec2 way) {
    const Vec2 at = ScreenOf(row, col);
    Feed(Kind::PointerDown, at);
    Feed(Kind::PointerMove, {at.x + way.x, at.y + way.y});
    Feed(Kind::PointerUp, {at.x + way.x, at.y + way.y});
    game.Rest();
  }
  void Tap(int row, int col) {
    Feed(Kind::PointerDown, ScreenOf(row, col));
    Feed(Kind::PointerUp, ScreenOf(row, col));
    game.Rest();
  }
  // The level starts with nine moves, and a swap that matches nothing gives its move back or never
  // takes it.
  int MovesMade() { return 9 - game.Level().CurrentLevelLimit(); }

  OffscreenPage page;
  BoardGame game;
  engine::Camera* camera;
};

TEST_F(TouchTest, ASwipeMovesAPiece) {
  Swipe(0, 2, {0, -20});
  EXPECT_EQ(MovesMade(), 0);  // too short
  Swipe(0, 2, {0, -40});
  EXPECT_EQ(MovesMade(), 1);
}

TEST_F(TouchTest, TwoTapsSwapNeighbours) {
  Tap(1, 2);
  Tap(3, 2);  // not beside it: chosen in its place
  // The piece chosen last is two rows away, so this tap only chooses again. The next one is beside
  // it and swaps.
  Tap(1, 2);
  EXPECT_EQ(MovesMade(), 0);
  Tap(0, 2);
  EXPECT_EQ(MovesMade(), 1);
}

// A booster looks for its aim, and may clear the chosen piece.
TEST_F(TouchTest, NothingStaysChosenWhileTheFingerIsForSomethingElse) {
  struct Aiming : board::LevelStage {
    // While the stage takes the pointer, the board must drop its choice.
    bool IsPointerTaken() override { return true; }
  };
  Tap(1, 2);
  game.Level().SetStage(std::make_unique<Aiming>());
  game.Step(2);
  game.Level().SetStage(nullptr);
  // Right beside the piece tapped first: had that stayed chosen, this would swap them and make a
  // match.
  Tap(0, 2);
  EXPECT_EQ(MovesMade(), 0);
}

TEST_F(TouchTest, ASwipeGoesWhereItPointsThoughAPieceBesideItIsChosen) {
  Tap(0, 1);
  // Swapping with the chosen piece on the left would match nothing and cost no move, so one move
  // made proves that the swipe went down.
  Swipe(0, 2, {0, -40});
  EXPECT_EQ(MovesMade(), 1);
}

TEST_F(TouchTest, AQuickSwipeIsNoTap) {
  Feed(Kind::PointerDown, ScreenOf(0, 2));
  // There is no move event between the two; the release over another cell is enough for a swipe.
  Feed(Kind::PointerUp, ScreenOf(1, 2));
  game.Rest();
  EXPECT_EQ(MovesMade(), 1);
}

// The first one finds nothing; the board is busy until its pieces are back.
TEST_F(TouchTest, AQuickSecondSwipeIsNotLost) {
  // The first swipe turns y b y b g into y b y g b and matches nothing. The second is fed without
  // waiting for rest, and the one move counted is its own.
  for (auto [row, col, way] : {std::tuple(2, 3, Vec2{40, 0}), {0, 2, Vec2{0, -40}}}) {
    const Vec2 at = ScreenOf(row, col);
    Feed(Kind::PointerDown, at);
    Feed(Kind::PointerMove, {at.x + way.x, at.y + way.y});
    Feed(Kind::PointerUp, {at.x + way.x, at.y + way.y});
  }
  game.Rest();
  EXPECT_EQ(MovesMade(), 1);
}

// The board is busy with the first one, and the finger has left it by then.
TEST_F(TouchTest, ASwipeMayEndOverTheGoals) {
  struct Goals : board::LevelStage {
    // Taken only in the frame in which the finger lifts, as if it had ended over the goals.
    bool IsPointerTaken() override { return GameInput::Frame().Up; }
  };
  game.Level().SetStage(std::make_unique<Goals>());
  for (auto [row, col, way] : {std::tuple(2, 3, Vec2{40, 0}), {0, 2, Vec2{0, -40}}}) {
    const Vec2 at = ScreenOf(row, col);
    Feed(Kind::PointerDown, at);
    Feed(Kind::PointerUp, {at.x + way.x, at.y + way.y});
  }
  game.Rest();
  EXPECT_EQ(MovesMade(), 1);
}

TEST_F(TouchTest, APieceThatIsSwipedAsItFallsMovesOnceItHasLanded) {
  game.Refill("b y r g y\ny g b y b\nr r b r y\n");
  // Leaves a hole into which the r above falls. Once landed, it can swap down into r r b r and
  // make four.
  game.At(1, 2).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
  game.Step(2);
  const Vec2 at = ScreenOf(1, 2);
  Feed(Kind::PointerDown, at);
  Feed(Kind::PointerMove, {at.x, at.y - 40});
  // Makes sure the swipe really came during the fall; otherwise the test would prove nothing.
  ASSERT_TRUE(game.At(1, 2).CanMoveBlocker->Falling);
  Feed(Kind::PointerUp, {at.x, at.y - 40});
  game.Rest();
  EXPECT_EQ(MovesMade(), 1) << game.Picture();
}

TEST_F(TouchTest, ATapSetsASpecialPieceOff) {
  Tap(3, 4);
  EXPECT_EQ(MovesMade(), 1);
}

// It may fall before the finger comes down, or under it.
TEST_F(TouchTest, ASpecialPieceThatFallsIsTappedAllTheSame) {
  // With 0 the finger is down before the pieces below are removed; with 2 the fall has begun when
  // it comes.
  for (int stepsBefore : {0, 2}) {
    SCOPED_TRACE(stepsBefore);
    game.Refill("b y r g H\ny g b y b\nr b g r y\ng y b g r\n");
    // The same level goes on through both rounds, so moves are counted from here.
    const int before = MovesMade();
    const board::Blocker* special = game.At(0, 4).CanMoveBlocker;
    // The point is taken before anything falls, and the finger stays there for the whole tap.
    const Vec2 at = ScreenOf(0, 4);
    if (stepsBefore == 0) Feed(Kind::PointerDown, at);
    for (int row : {1, 2, 3})
      game.At(row, 4).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
    game.Step(stepsBefore);
    if (stepsBefore > 0) {
      ASSERT_NE(game.At(0, 4).CanMoveBlocker, special) << "it has left its cell, and is still seen there";
      Feed(Kind::PointerDown, at);
    }
    Feed(Kind::PointerUp, at);
    game.Rest();
    EXPECT_EQ(MovesMade(), before + 1) << game.Picture();
  }
}

// All of it has happened before the board's next step, and what was tapped has gone.
TEST_F(TouchTest, AQuickTapOnTheInterfaceIsNotForThePieceBelow) {
  for (bool isCovered : {true, false}) {
    SCOPED_TRACE(isCovered);
    engine::Canvas* canvas = engine::Node::Create("Canvas")->Add<engine::Canvas>();
    canvas->GetNode().Add<engine::GraphicRaycaster>();
    engine::Node* cover = engine::Node::Create("Cover", &canvas->GetNode());
    cover->Add<engine::RectTransform>()->SetSize({5000, 5000});
    cover->Add<engine::InvisibleGraphic>();
    cover->SetActive(isCovered);
    // Only the input ticks here and the board makes no step, so press and release are both over
    // before it looks.
    for (Kind kind : {Kind::PointerDown, Kind::PointerUp}) {
      engine::Input::Feed({.kind = kind, .position = ScreenOf(3, 4), .pointer = 0});
      GameInput::Tick();
    }
    // The cover is gone before the board steps, so whether the tap was the interface's has to be
    // known from the moment of the touch. Without the cover the same tap sets the piece off.
    canvas->GetNode().Destroy();
    game.Rest();
    EXPECT_EQ(MovesMade(), isCovered ? 0 : 1);
  }
}

TEST_F(TouchTest, NothingStaysChosenOnceTheLevelIsWon) {
  // Gives the mark a template under the name that isMarked looks for among the board's children.
  engine::Content::AddBuiltIn("templates/BlockChoose", R"({"name": "BlockChoose"})");
  const auto isMarked = [&] {
    return std::ranges::any_of(game.Map().Mono()->GetNode().Children(), [](const engine::Node* child) {
      return child->Name() == "BlockChoose" && child->IsActive();
    });
  };
  // Changes the count by the difference that leaves three reds missing; the swipe below lines up
  // four.
  game.Map().ChangeTargetCount(board::BlockerID::baseredid, 3 - game.Missing(board::BlockerID::baseredid));
  game.Level().OnBeginDrag(game.Map().BoardTopRow(), game.Map().BoardLeftCol() + 2, board::Direction::Down);
  game.Step(2);
  // Chosen while the winning match is still being played out, so there is a mark to take away.
  Feed(Kind::PointerDown, ScreenOf(2, 0));
  Feed(Kind::PointerUp, ScreenOf(2, 0));
  EXPECT_TRUE(isMarked());
  // Running out of moves ends the loop as well, so a level that isn't won fails the check below
  // and doesn't hang.
  while (game.Level().State == board::CurLevelState::None && game.Level().CurrentLevelLimit() > 0)
    game.Step();
  game.Step();
  ASSERT_EQ(game.Level().State, board::CurLevelState::Win);
  EXPECT_FALSE(isMarked());
}

TEST_F(TouchTest, ACancelledFingerDoesNothing) {
  const Vec2 at = ScreenOf(0, 2);
  Feed(Kind::PointerDown, at);
  GameInput::Cancel();
  // Twice the way that is enough for a swipe, so only the cancelling can be why no move is made.
  Feed(Kind::PointerMove, {at.x, at.y - 80});
  Feed(Kind::PointerUp, {at.x, at.y - 80});
  game.Rest();
  EXPECT_EQ(MovesMade(), 0);
}

}  // namespace
}  // namespace tests
