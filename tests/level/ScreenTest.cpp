// The screen over the board, and what the level waits for there.
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelSource.h"
#include "core/TimerManager.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/motion/Skeleton.h"
#include "engine/ui/Canvas.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/end/UICtrlSkipComplete.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/ScreenStage.h"
#include "level/windows/screen/UICtrlGame.h"
#include "level/windows/screen/UICtrlGameLite.h"
#include "level/windows/screen/UICtrlSettings.h"
#include "support/BoardGame.h"
#include "support/Windows.h"
#include "ui/core/UIEvents.h"

namespace {

using namespace level;
using board::LevelPlayState;
using core::EventDispatcher;

constexpr int kRed = 8, kGreen = 9, kBlue = 10;  // block ids

// Runs a real level under its real screen. The level manager is a singleton that outlives each
// test, so the destructor has to quit the level and take the stage away again.
struct ScreenTest : tests::Windows {
  LevelManager& level = LevelManager::Instance();

  ScreenTest() {
    tests::LoadBoardTables();
    // Waiting in a test moves the level and the timers only through this handler: on each step the
    // level goes first, then the timers.
    engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) {
                                                      LevelManager::OnFixedUpdate();
                                                      core::TimerManager::Instance().OnFixedUpdate();
                                                    }});
    level.SetStage(std::make_unique<ScreenStage>());
  }
  ~ScreenTest() override {
    // The level quits while its stage still stands; only then is the stage released.
    level.OnQuit(false);
    level.SetStage(nullptr);
  }
  // Up to the moment when the targets are shown.
  void Begin(std::string_view targets, std::string_view below = "") {
    // The text is put together as nine moves, the targets, the colors and a board of five by five.
    // What is in below follows the last row directly: it may add rows to this board, or begin with
    // an empty line and add further boards.
    level.SetLevel(MakeLevel(config::ParseLevel("moves 9\n" + std::string(targets) +
                                                "colors red green blue yellow\nboard\n"
                                                ". . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n" +
                                                std::string(below))));
    ASSERT_TRUE(level.PrepareGame(3));
    // The screen opens between preparing and playing, so it is already up when the level starts.
    UICtrlGame::OpenUI();
    level.PlayGame();
  }
  std::string Slots() {  // what each target shows; "done" for a tick
    std::string all;
    // Each slot adds one word and a space, hence the trailing space in the expected strings.
    for (auto* view : Find("TargetList")->AllInChildren<UIViewTarget>()) {
      all += view->check->IsActive() ? "done " : *view->targetNum->text + " ";
    }
    return all;
  }
};

TEST_F(ScreenTest, TheLevelBeginsOnceItsTargetsWereSeen) {
  Begin("target red 5\ntarget green 2\n");
  EXPECT_EQ(level.GameState(), LevelPlayState::enFlyAnim);
  Wait(0.5f);
  EXPECT_EQ(level.GameState(), LevelPlayState::enFlyAnim);
  // Half a second is too early and one and a half are enough; the other tests wait 1.5 for this
  // reason before they touch the level.
  Wait(1);
  EXPECT_EQ(level.GameState(), LevelPlayState::enPlay);
  EXPECT_EQ(TextOf("LimitRoot_trans"), "9");
  EXPECT_EQ(Slots(), "5 2 ");

  // Told again, as after moves that were added: the level doesn't begin anew.
  level.OnSwitchPlayState(LevelPlayState::enNone);
  EventDispatcher::Notify(level::event::OnTargetTipsHasDone);
  EXPECT_EQ(level.GameState(), LevelPlayState::enNone);
}

TEST_F(ScreenTest, TargetsCountDownToATick) {
  Begin("target red 5\ntarget green 2\n");
  Wait(1.5f);
  auto collect = [](int id, int count) {
    EventDispatcher::Notify(board::event::TargetCountChange, id, count, true);
  };
  // Five less three leaves 2 on the first slot, and the second stays as it was.
  collect(kRed, 3);
  collect(kBlue, 1);  // nobody asked for it
  EXPECT_EQ(Slots(), "2 2 ");
  // Four arrive where two were wanted: the slot shows its tick and no number below zero.
  collect(kGreen, 4);
  EXPECT_EQ(Slots(), "2 done ");
}

TEST_F(ScreenTest, SaysHowManyBoardsALevelHas) {
  // The empty line ends the first board, and two more follow it: three in all, the first being
  // played.
  Begin("target red 5\n", "\nnext\nboard\n. . .\n. . .\n. . .\n\nnext\nboard\n. . .\n. . .\n. . .\n");
  ASSERT_TRUE(Find("Boards_obj"));
  EXPECT_EQ(TextOf("BoardText"), "1/3");
}

TEST_F(ScreenTest, MovesArriveInFiveParts) {
  struct Case {
    int count;
    std::vector<int> seen;
  };
  // Twelve in five parts are two each, with the rest in the last: from 9 to 11, 13, 15, 17 and
  // then four more to 21. Three divided by five is zero, so nothing is seen until the last part
  // brings all three and the limit is 12.
  for (const Case& c : {Case{12, {11, 13, 15, 17, 21}}, Case{3, {12}}}) {
    SCOPED_TRACE(c.count);
    Begin("target red 5\n");
    Wait(1.5f);
    EventDispatcher::Notify(level::event::OnGettedAddFiveRevard, c.count, true);
    std::vector<int> seen;
    for (int i = 0, last = 9; i < 100; ++i) {
      Step();
      if (std::exchange(last, level.CurrentLevelLimit()) != last) seen.push_back(last);
    }
    EXPECT_EQ(seen, c.seen);
    EXPECT_EQ(level.CurUseStep(), 0);  // none of them counts as used
    // The next case begins a level of its own and opens the screen again.
    UICtrlGame::CloseUI();
  }
}

// Fifteen moves come in parts of three: three of them are no reason to worry.
TEST_F(ScreenTest, TheFigureIsCalmOnceMovesWereAdded) {
  Begin("target red 5\n");
  Wait(1.5f);
  // Looks the figure up anew at each call and gives the name of the animation it is playing now.
  const auto figure = [] {
    return Find("TopMonsterRig")->GetInChildren<engine::Skeleton>()->Current()->Name();
  };
  // Three moves left are enough to make the figure nervous. The first part added to zero below
  // gives the same three, and this time it must not stay so.
  level.SetCurrentLevelLimit(3);
  EXPECT_EQ(figure(), "monster_idle_nervous_start");
  level.SetCurrentLevelLimit(0);
  EventDispatcher::Notify(level::event::OnGettedAddFiveRevard, 15, true);
  Wait(3);
  EXPECT_EQ(level.CurrentLevelLimit(), 15);
  EXPECT_EQ(figure().find("nervous"), std::string::npos) << figure();
}

TEST_F(ScreenTest, TheFigureTurnsToTheNextBoard) {
  Begin("target red 5\n");
  Wait(1.5f);
  const auto figure = [] {
    return Find("TopMonsterRig")->GetInChildren<engine::Skeleton>()->Current()->Name();
  };
  auto& target = level.TargetDataList->front();
  // The notice alone doesn't change the level's data, so the target is set to nothing missing by
  // hand before the screen is told.
  target.needCollect = 0;
  EventDispatcher::Notify(board::event::TargetCountChange, kRed, 5, false);
  EXPECT_EQ(figure(), "monster_success");
  // The next board has something to collect again; the figure must leave its success and look to
  // the front.
  target.needCollect = 5;
  UICtrlGame::UICtrl()->OnNextBoard();
  EXPECT_EQ(figure(), "monster_idle_lookfront");
}

TEST_F(ScreenTest, AWindowKeepsTheFingerFromTheBoard) {
  Begin("target red 5\n");
  Wait(1.5f);
  // The finger goes to the position of the main layer's page, turned into screen coordinates by
  // the canvas the page lies in.
  const engine::Node& page = *ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Main);
  const auto* canvas = page.GetInParent<engine::Canvas>();
  // Feeds one event, lets one step take it in and then asks the stage, as the board would. With a
  // window open both the press and the release must be taken.
  const auto isTaken = [&](engine::WindowEvent::Kind kind) {
    engine::Input::Feed({.kind = kind, .position = canvas->WorldToScreen(page.Position()), .pointer = 0});
    Step();
    return level.Stage().IsPointerTaken();
  };
  using enum engine::WindowEvent::Kind;
  EXPECT_FALSE(isTaken(PointerDown));
  EXPECT_FALSE(isTaken(PointerUp));
  UICtrlSettings::OpenUI();
  Wait(0.5f);
  EXPECT_TRUE(isTaken(PointerDown));
  EXPECT_TRUE(isTaken(PointerUp));
}

TEST_F(ScreenTest, TwoTapsSkipTheBonusOnce) {
  Begin("target red 5\n");
  Wait(1.5f);
  UICtrlSkipComplete::OpenUI();
  Wait(0.6f);
  Click("skipButton");
  EXPECT_EQ(level.GameState(), LevelPlayState::enSkipComplete);
  // The state is put back by hand, so that a second switch to skipping would show.
  level.OnSwitchPlayState(LevelPlayState::enNone);
  // The button may have gone after the first tap; if it is still there, a tap on it must do
  // nothing.
  if (IsShown("skipButton")) Click("skipButton");
  EXPECT_EQ(level.GameState(), LevelPlayState::enNone);
  Wait(1);
  EXPECT_EQ(UICtrlSkipComplete::UICtrl(), nullptr);
}

TEST_F(ScreenTest, PiecesFlyToWhereTheSmallScreenShowsTheirTarget) {
  Begin("target red 5\n");
  const auto* camera = engine::Node::Create("Camera")->Add<engine::Camera>();
  ASSERT_TRUE(UICtrlGameLite::OpenUI());
  Wait(1.5f);
  engine::Vec3 place;
  ASSERT_TRUE(UICtrlGameLite::TryGetCurrentTargetPos(kRed, place));
  // Two ways to the same pixel: the place given to flying pieces goes through the board's camera,
  // the target on the small screen through its own canvas. They may differ by one pixel at most.
  const engine::Vec3 flight = camera->WorldToScreenPoint(place);
  const engine::Node& shown = *Find("target_Parent");
  const engine::Vec2 target = shown.GetInParent<engine::Canvas>()->WorldToScreen(shown.Position());
  EXPECT_NEAR(flight.x, target.x, 1);
  EXPECT_NEAR(flight.y, target.y, 1);
}

TEST_F(ScreenTest, TheWayBackWaitsForTheBoard) {
  // Three rows are added below the five, so the bottom row is known. Swiping its first piece to
  // the right turns b y r g b into y b r g b, which lines up nothing in the row or in the columns
  // above, so the move is undone and costs nothing.
  Begin("target red 5\n", "r g b y r\ng b y r g\nb y r g b\n");
  auto* lite = UICtrlGameLite::OpenUI();
  ASSERT_TRUE(lite);
  EXPECT_EQ(*lite->View()->targetNum->text, "0/5");
  EventDispatcher::Notify(board::event::TargetCountChange, kRed, 2, false);
  EXPECT_EQ(TextOf("target_Parent"), "3") << "what is missing, as in all levels";
  const auto canGoBack = [&] { return *lite->View()->BackButton->interactable; };
  Wait(1.5f);
  EXPECT_TRUE(canGoBack());
  const board::TiledMap& map = level.Map();
  level.OnBeginDrag(map.BoardBottomRow(), map.BoardLeftCol(), board::Direction::Right);
  // The two pieces are still on their way, and while they are the button must not work.
  Wait(0.1f);
  EXPECT_FALSE(canGoBack());
  Wait(2);
  EXPECT_EQ(level.CurrentLevelLimit(), 9) << "nothing came of it";
  EXPECT_TRUE(canGoBack());

  engine::Vec3 seen, hidden;
  EXPECT_TRUE(UICtrlGameLite::TryGetCurrentTargetPos(kRed, seen));
  lite->Hide();
  Wait(0.5f);
  EXPECT_FALSE(canGoBack());
  // Asked again while the small screen is hidden: the height must be the one it had when shown. A
  // color that is no target has no place at all.
  EXPECT_TRUE(UICtrlGameLite::TryGetCurrentTargetPos(kRed, hidden));
  EXPECT_NEAR(seen.y, hidden.y, 0.01f);
  EXPECT_FALSE(UICtrlGameLite::TryGetCurrentTargetPos(kGreen, hidden));
}

// An event's panel, on which the figure sits.
struct SeatPanel : EventPanel {
  // The screen makes the panel and destroys it, so what the test sets and reads is static and
  // outlives it.
  static inline bool isOpen = false;
  static inline std::string heard;
  static inline engine::Ref<engine::Node> seat;
  explicit SeatPanel(engine::Node& place) { seat = engine::Node::Create("Seat", &place); }
  engine::Node* Root() override { return seat.Get(); }
  void OnWindowOpens() override { heard += "opens "; }
  void OnWindowOpened() override { heard += "opened "; }
  void OnGameUIStateBusy() override { heard += "busy "; }
  void OnGameUIStateFree() override { heard += "free "; }
  void OnLevelPass() override { heard += "won "; }
  // The figure is hung on the same node that is the panel's root, so it has to leave before the
  // panel goes.
  engine::Node* RoleMount() override { return seat.Get(); }
  ~SeatPanel() override { seat->DestroyNow(); }
};
// The maker stays registered for the whole program. While isOpen is false it gives no panel, so
// the other tests run without one.
const core::Registration<EventPanelList> s_seatPanel([](EventPanelList& panels) {
  panels.Add(EventPanelKind::UltimateProgress, [](PopPositionType, engine::Node& place) -> EventPanelPtr {
    return SeatPanel::isOpen ? std::make_unique<SeatPanel>(place) : nullptr;
  });
});

TEST_F(ScreenTest, EventsHearWhatHappensOnTheScreen) {
  SeatPanel::isOpen = true;
  Begin("target red 5\n");
  Wait(1.5f);
  EXPECT_EQ(Find("TopMonsterRig")->Parent(), SeatPanel::seat.Get());

  const auto tell = [](const char* window, bool isShown) {
    EventDispatcher::Notify(ui::event::UIShowHide, window, isShown);
  };
  // The guide is shown and never hidden, yet the panel is told it is free: guides don't count as
  // windows here. The two real windows overlap and make one busy and one free between them, not
  // two of each.
  tell("UICtrlCommonGuide", true);
  tell("UICtrlSettings", true);
  tell("UICtrlHalfWayQuitNormal", true);
  tell("UICtrlSettings", false);
  tell("UICtrlHalfWayQuitNormal", false);
  EventDispatcher::Notify(board::event::LevelPassBeforeBonus);
  EXPECT_EQ(SeatPanel::heard, "opens opened busy free won ");

  SeatPanel::isOpen = false;
  UICtrlGame::CloseUI();
  Begin("target red 5\n");  // the next level, without the event
  Wait(1.5f);
  // The figure sat on a panel that is gone; it must be back on the screen all the same.
  EXPECT_TRUE(IsShown("TopMonsterRig"));
}

TEST_F(ScreenTest, AGuideShowsTheUpperPanelAndPutsItBack) {
  Begin("target red 5\n");
  Wait(1.5f);
  const engine::Node& panel = *Find("TopFather_obj");
  // Parent and position are kept from before the guide. Lifting the panel to the upper layer must
  // not move it, and finishing must return it to this very parent.
  const engine::Node* home = panel.Parent();
  const engine::Vec3 place = panel.Position();
  UICtrlGame::UICtrl()->StartGuideTopPanel();
  Step();
  EXPECT_EQ(panel.GetInParent<engine::Canvas>()->sortingLayer, engine::SortingLayer("UITop"));
  EXPECT_EQ(panel.Position(), place);
  UICtrlGame::UICtrl()->FinishGuideTopPanel();
  Step();
  EXPECT_EQ(panel.Parent(), home);
  EXPECT_EQ(panel.Position(), place);
}

}  // namespace
