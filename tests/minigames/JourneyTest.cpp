// Small boards clear what is lined up, and each of the twelve journeys leads to its end, whatever the player does.
#include <gmock/gmock.h>

#include <random>

#include "core/GameServices.h"
#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/window/Window.h"
#include "minigames/BaseMiniGamesController.h"
#include "minigames/journey/ConquerGameBase.h"
#include "minigames/journey/ConquerLevelDataTable.h"
#include "support/Content.h"
#include "support/Windows.h"

namespace {

using namespace minigames;
using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

// A drawing's cells: "#" are those that go. Its first row is what the board holds.
struct Match {
  const char* name;
  std::vector<int> pieces;
  // Cells are counted row by row, nine to a row: 10 is row 1, column 1.
  int orign;
  // In any order; empty if nothing goes.
  std::vector<int> cleared;
};

// Takes the first nine characters of each row, which must be digits and may not be fewer. Rows
// that are left out make a smaller board.
std::vector<int> Board(std::initializer_list<const char*> rows) {
  std::vector<int> pieces;
  for (const char* row : rows) {
    for (int col = 0; col < ConquerLevelTileds::COLS; ++col) pieces.push_back(row[col] - '0');
  }
  return pieces;
}

TEST(JourneyBoard, ClearsWhatIsLinedUp) {
  // Lines are looked for through the given cell only. In the corner, cell 0 lies on both lines and
  // takes five, while cell 2 lies on the upper one and takes three. In "four with one more below",
  // the column through cell 1 is two long, so cell 10 stays. A square needs no line of three, and
  // the row through its corner may add one more to it.
  const Match cases[] = {
      {"three in a row", Board({"111200000"}), 1, {0, 1, 2}},
      {"the corner of two lines takes both",
       Board({"111000000", "100000000", "100000000"}),
       0,
       {0, 1, 2, 9, 18}},
      {"the far end takes its own line", Board({"111000000", "100000000", "100000000"}), 2, {0, 1, 2}},
      {"four, crossed by three", Board({"010000000", "111100000", "010000000"}), 10, {1, 9, 10, 11, 12, 19}},
      {"four with one more below", Board({"111100000", "010000000"}), 1, {0, 1, 2, 3}},
      {"a square", Board({"110000000", "110000000"}), 0, {0, 1, 9, 10}},
      {"a square with one more beside it", Board({"111000000", "110000000"}), 0, {0, 1, 2, 9, 10}},
      {"three round a corner are nothing", Board({"110000000", "100000000"}), 0, {}},
  };
  for (const Match& each : cases) {
    ConquerLevelTileds tileds(each.pieces);
    EXPECT_THAT(tileds.CheckMatch(each.orign), UnorderedElementsAreArray(each.cleared)) << each.name;
  }
}

TEST(JourneyBoard, FindsTheSwapsThatClearSomething) {
  const ConquerLevelTileds tileds(Board({"121300000", "212300000"}));
  // Swapping cells 1 and 10 turns 121 over 212 into 111 over 222. Although both rows clear, the
  // swap is listed once, with the lower cell first.
  EXPECT_THAT(tileds.FindMoves(), ElementsAre(std::pair(1, 10)));
}

// What looks at the picture; windows have a camera of their own.
struct Eye final : core::WithoutGame {
  // The game asks the current services for its camera, so this one has to be in place before a
  // scene starts, and must be taken out again before it is gone.
  Eye() { SetCurrent(this); }
  ~Eye() override { SetCurrent(nullptr); }
  engine::Camera* Camera2D() override { return camera.Get(); }
  engine::Ref<engine::Camera> camera = engine::Node::Create("Eye")->Add<engine::Camera>();
};

struct JourneyTest : tests::Windows {
  JourneyTest() {
    core::EventDispatcher::AddListener(minigames::event::OnMiniGameComplicated,
                                       engine::On<&JourneyTest::OnEnd>(this));
    core::EventDispatcher::AddListener(minigames::event::OnMiniGameDecided,
                                       engine::On<&JourneyTest::OnDecided>(this));
  }
  ~JourneyTest() override {
    // The dispatcher outlives the fixture and would go on calling it. What is removed has to be
    // the same method and object as was added.
    core::EventDispatcher::RemoveListener(minigames::event::OnMiniGameComplicated,
                                          engine::On<&JourneyTest::OnEnd>(this));
    core::EventDispatcher::RemoveListener(minigames::event::OnMiniGameDecided,
                                          engine::On<&JourneyTest::OnDecided>(this));
  }
  void OnEnd(bool isWon) { isWon ? ++wins : ++losses; }
  // Keeps how many wins had been told when the outcome was decided: 0 if the end came later, as it
  // should, and -1 if nothing was decided at all.
  void OnDecided(bool) { winsAtLastBoard = wins; }

  // Makes one table for each board in the journey's file, numbered from 1, before the scene that
  // needs them is created. The game belongs to the scene, so the reference is good until that is
  // destroyed.
  ConquerGameBase& Start(int number) {
    const std::string file = "journeys/" + std::to_string(number) + ".txt";
    int board = 0;
    for (const ConquerLevelDataTable& table : ParseJourneyBoards(tests::ReadContent(file), file))
      engine::Content::AddBuiltIn("tables/" + ConquerLevelDataTable::NameOf(number, ++board),
                                  table.ToBytes());
    scene = engine::Instantiate("ConquerLevel" + std::to_string(number));
    auto& game = *scene->Get<ConquerGameBase>();
    game.SetCameraPos();
    game.OnStartGame();
    return game;
  }

  Eye eye;
  // Declared after the eye, so it is let go before the eye is.
  engine::Ref<engine::Node> scene;
  int wins = 0, losses = 0, winsAtLastBoard = -1;
};

// 3720 steps. It limits each wait, so that a journey that gets stuck fails a check instead of
// running forever.
constexpr int kAMinute = 60 * 62;  // steps

TEST_F(JourneyTest, EachLeadsToItsEnd) {
  for (int number = 1; number <= 12; ++number) {
    wins = 0, winsAtLastBoard = -1;
    Start(number).PlayByItself(3);
    for (int step = 0; step < kAMinute && !wins; ++step) Step();
    EXPECT_EQ(wins, 1) << "journey " << number;
    // The decision must have been told before the win was counted.
    EXPECT_EQ(winsAtLastBoard, 0) << "nobody leaves while she walks her last steps";
    scene->DestroyNow();
  }
}

TEST_F(JourneyTest, EachBoardLiesOnTheScreenWhenItsTurnComes) {
  const engine::Vec2 usual = engine::Window::Size();
  for (const engine::Vec2 screen : {engine::Vec2{1536, 2048}, {1080, 1920}, {1080, 2400}}) {
    engine::Window::SetSize(screen);
    for (int number = 1; number <= 12; ++number) {
      wins = 0;
      ConquerGameBase& game = Start(number);
      game.PlayByItself(3);
      for (const auto& map : game.Maps()) {
        // While she walks, the camera is on its way too. Once she stands, it is this board's turn.
        for (int step = 0; step < kAMinute && game.IsRoleMove(); ++step) Step();
        Wait(1.5f);  // the camera comes to rest
        constexpr float kCell = ConquerLevelMap::TiledSize;
        const engine::Rect seen = eye.camera->View();
        // PositionOf gives the middle of a cell, so the board's edge is half a cell further left.
        const float left = map->PositionOf(0).x - kCell / 2, width = ConquerLevelTileds::COLS * kCell;
        EXPECT_GE(left, seen.x) << screen.y << ", journey " << number;
        EXPECT_LE(left + width, seen.Right()) << screen.y << ", journey " << number;
        EXPECT_NEAR(left + width / 2, seen.Center().x, 0.5f) << screen.y << ", journey " << number;
        // She sets off when the board is done, and only then is it the next one's turn.
        for (int step = 0; step < kAMinute && !game.IsRoleMove(); ++step) Step();
      }
      scene->DestroyNow();
    }
  }
  engine::Window::SetSize(usual);
}

TEST_F(JourneyTest, OnAPhoneThatIsFoldedItGoesOnWhereItWas) {
  const engine::Vec2 usual = engine::Window::Size();
  constexpr float kCell = ConquerLevelMap::TiledSize, kWidth = ConquerLevelTileds::COLS * kCell;
  for (int number = 1; number <= 12; ++number) {
    engine::Window::SetSize({1536, 2048});
    ConquerGameBase& game = Start(number);
    game.PlayByItself(3);
    for (const auto& map : game.Maps()) {
      for (int step = 0; step < kAMinute && game.IsRoleMove(); ++step) Step();
      Wait(1.5f);
      // The phone is folded and opened again at each board, so the second size is the one it began
      // with.
      for (const engine::Vec2 screen : {engine::Vec2{1080, 2400}, {1536, 2048}}) {
        engine::Window::SetSize(screen);
        game.OnNewScreen();
        // Read right after OnNewScreen, without a wait: the camera has to be there at once and may
        // not glide.
        const engine::Rect seen = eye.camera->View();
        const float left = map->PositionOf(0).x - kCell / 2;
        EXPECT_GE(left, seen.x) << screen.y << ", journey " << number;
        EXPECT_LE(left + kWidth, seen.Right()) << screen.y << ", journey " << number;
        EXPECT_NEAR(left + kWidth / 2, seen.Center().x, 0.5f) << screen.y << ", journey " << number;
      }
      for (int step = 0; step < kAMinute && !game.IsRoleMove(); ++step) Step();
    }
    scene->DestroyNow();
  }
  engine::Window::SetSize(usual);
}

// Also on boards whose turn it isn't, and while pieces are on their way.
TEST_F(JourneyTest, AnySwapsLeadToTheEndOnce) {
  // With a fixed seed and a plain remainder, the swaps are the same in each run.
  std::mt19937 chance(7);
  const auto draw = [&chance](int below) { return int(chance() % unsigned(below)); };
  ConquerGameBase& game = Start(1);
  for (int step = 0; step < 10 * kAMinute && !wins; ++step) {
    const auto& maps = game.Maps();
    ConquerLevelMap& map = *maps[size_t(draw(int(maps.size())))];
    // Ends one before the last cell, so that guid + 1 is still on the board. It may lie in the
    // next row, as 9 does after 8, so swaps of cells that don't touch are tried as well.
    const int guid = draw(map.Tileds().Count() - 1);
    if (step % 5 == 0) map.SwitchBlocker(guid, guid + 1);
    // The limit keeps the lower cell within the first three rows: 17 + 9 is 26.
    if (step % 7 == 0 && guid < 18) map.SwitchBlocker(guid, guid + ConquerLevelTileds::COLS);
    Step();
  }
  // Goes on for a while after the win, so that a second end would be counted.
  Step(kAMinute);
  EXPECT_EQ(wins, 1);
  EXPECT_EQ(losses, 0);
}

}  // namespace
