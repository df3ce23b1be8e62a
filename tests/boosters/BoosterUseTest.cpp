// Boosters below the board, as the player buys and uses them.
#include "board/map/BoardEvents.h"
#include "boosters/BoostUseManager.h"
#include "boosters/hints/BoostTipsManager.h"
#include "boosters/use/UICtrlBoostItem.h"
#include "engine/input/Input.h"
#include "level/windows/LevelWindowEvents.h"
#include "rewards/BackpackManager.h"
#include "support/LevelWindows.h"

namespace {

using namespace boosters;
using rewards::BackpackManager;

// Plays the booster buttons in the window of a level: a tap buys one with gems or takes one from
// the backpack, then it is aimed at a cell, and it leaves the backpack only when it hits. The
// fixture lays a small level for a player who has come far enough; the tests fill the purse, call
// BeginLevel, and act through Click, raw pointer events or Aim. Wait and Step in between let the
// window and the board go on, and gems, backpack count and IsUseBoost show how far a booster has
// come.
struct BoosterUseTest : tests::LevelWindows {
  BoosterUseTest() {
    user.MaxLevel = 40;
    level.SetLevel(
        level::MakeLevel(config::ParseLevel("moves 9\ntarget red 99\ncolors red green blue yellow\nboard\n"
                                            "g b r y g\nr r g r b\ny b y b g\n. . - . .\n"),
                         12));
    BackpackManager::Instance().Init();
  }
  static int Count(int id) { return BackpackManager::Instance().GetBackpackItemCount(id); }
  // Goes straight to the manager, past the pointer input. Row and column count from the top left
  // of the shown board, so the map's own offsets are added.
  void Aim(int row, int col) {
    const board::TiledMap& map = level.Map();
    BoostUseManager::Instance().UseAt(map.GetTiled(row + map.BoardTopRow(), col + map.BoardLeftCol()));
  }
  // Unlike Aim, this is a pointer press, at the middle of the window. The two steps after each
  // event let it be handled before the next one.
  static void PressBoard() {
    using Kind = engine::WindowEvent::Kind;
    const engine::Vec2 at = engine::Window::Size() * 0.5f;
    for (Kind kind : {Kind::PointerDown, Kind::PointerUp}) {
      engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
      Step(2);
    }
  }
  static engine::Vec2 PlaceOf(const char* name) {
    const engine::Node* button = Find(name);
    // A button's position is in the space of its canvas, but pointer events are fed in screen
    // places. If there is no such button the result is the zero vector.
    return button ? button->GetInParent<engine::Canvas>()->WorldToScreen(button->Position()) : engine::Vec2();
  }
  int Spent(int before) const { return before - user.Gems; }
};

TEST_F(BoosterUseTest, OneIsBoughtAndSpentWhenItHits) {
  struct Case {
    const char* button;
    int id, price;
  };
  for (const Case& c :
       {Case{"Hammer", BoostProductId::HammerMallet, 300},
        Case{"Cross", BoostProductId::CrossFirecracker, 500}, Case{"Shuffle", BoostProductId::Winnower, 600},
        Case{"Area", BoostProductId::TNT, 900}}) {
    SCOPED_TRACE(c.button);
    // Filled anew in each round, so that Spent always counts from 2000.
    user.Gems = 2000;
    BeginLevel();
    const int moves = level.CurrentLevelLimit();
    Click(c.button);
    Wait(0.3f);
    // The price is paid at the tap, and the booster lies in the backpack until it hits; only then
    // does the count go from 1 to 0, with no second payment.
    EXPECT_EQ(Spent(2000), c.price);
    EXPECT_EQ(Count(c.id), 1);

    Aim(0, 0);
    EXPECT_EQ(Count(c.id), 1) << "it hasn't hit yet";
    Wait(6);
    EXPECT_EQ(Count(c.id), 0);
    EXPECT_EQ(Spent(2000), c.price);
    // A booster costs no move.
    EXPECT_EQ(level.CurrentLevelLimit(), moves);
    EXPECT_FALSE(BoostUseManager::Instance().IsUseBoost());
    EXPECT_FALSE(IsShown("topContent_Obj"));
    // The next round begins a level again, so this one is quit and its window closed first.
    level.OnQuit(false);
    level::UICtrlGame::CloseUI();
  }
}

TEST_F(BoosterUseTest, TheCellWhereOneEndsTheLevelIsMarkedUntilItHits) {
  level.SetLevel(
      level::MakeLevel(config::ParseLevel("moves 3\ntarget cookie\ncolors red green blue yellow\nboard\n"
                                          "1 - r g b y\n- - g b y r\nr g b y r g\n"),
                       40));
  // Just the price of one hammer.
  user.Gems = 300;
  BeginLevel();
  const auto isMarked = [] { return BoostTipsManager::Instance().BoostTipShow(); };
  // No move has been made, so the test itself sends the event that the board has come to rest; the
  // mark is expected after it.
  core::EventDispatcher::Notify(board::event::OneStepHasStabled);
  Wait(1);
  ASSERT_TRUE(isMarked());
  const engine::Vec2 button = PlaceOf("Hammer");
  // Press and release are fed apart, so that the mark can be checked while the finger is still
  // down.
  engine::Input::Feed({.kind = engine::WindowEvent::Kind::PointerDown, .position = button, .pointer = 0});
  Step(5);
  EXPECT_TRUE(isMarked()) << "he takes it up";
  engine::Input::Feed({.kind = engine::WindowEvent::Kind::PointerUp, .position = button, .pointer = 0});
  Wait(0.3f);
  ASSERT_TRUE(BoostUseManager::Instance().IsUseBoost());
  EXPECT_TRUE(isMarked()) << "he looks for the cell";
  Aim(0, 0);
  Wait(3);
  EXPECT_FALSE(isMarked());
}

TEST_F(BoosterUseTest, OneThatIsPutAwayIsKept) {
  user.Gems = 300;
  BeginLevel();
  Click("Hammer");
  Wait(0.3f);
  PressBack();
  // It was paid for at the tap, so putting it away leaves it in the backpack.
  EXPECT_EQ(Count(BoostProductId::HammerMallet), 1);
  EXPECT_FALSE(IsShown("topContent_Obj"));
  Click("Hammer");  // takes it up again
  Wait(0.3f);
  EXPECT_TRUE(IsShown("topContent_Obj"));
  // The second tap took the one in stock: only the first cost 300.
  EXPECT_EQ(user.Gems, 0);
  level.OnQuit(false);
  // Leaving the level with the booster in hand doesn't spend it either.
  EXPECT_EQ(Count(BoostProductId::HammerMallet), 1);
}

// It is aimed at no cell: any tap but that on its own button puts it away.
TEST_F(BoosterUseTest, TheShuffleIsPutAwayByATapOnTheBoard) {
  user.Gems = 600;
  BeginLevel();
  Click("Shuffle");
  Wait(0.5f);
  // Must hold before the tap, or the check that it was put away would pass with nothing ever taken
  // up.
  ASSERT_TRUE(BoostUseManager::Instance().IsUseBoost());
  const engine::Vec2 screen = engine::Window::Size();
  TapAt({screen.x * 0.5f, screen.y * 0.59f});  // beside the button
  Wait(0.1f);
  EXPECT_FALSE(BoostUseManager::Instance().IsUseBoost());
  EXPECT_EQ(Count(BoostProductId::Winnower), 1);
}

// All of it has happened before the board's next step.
TEST_F(BoosterUseTest, AQuickTapTakesOneUpAndSoDoesADoubleTap) {
  using Kind = engine::WindowEvent::Kind;
  for (int taps : {1, 2}) {
    SCOPED_TRACE(taps);
    user.Gems = 300;
    BeginLevel();
    const engine::Vec2 at = PlaceOf("Hammer");
    for (int i = 0; i < taps; ++i) {
      for (Kind kind : {Kind::PointerDown, Kind::PointerUp}) {
        engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
        // Each event gets a frame of 0.001, so even the four events of a double tap come to 0.004.
        engine::Loop::RunFrame(0.001);
      }
    }
    Wait(1);
    // The second of two quick taps must not put away what the first one took up.
    EXPECT_TRUE(BoostUseManager::Instance().IsUseBoost());
    level.OnQuit(false);
    level::UICtrlGame::CloseUI();
  }
}

// The player is ahead of the board: what he taps while pieces fall is taken up once they rest. The last tap
// counts, and whatever else he begins.
TEST_F(BoosterUseTest, ATapWhileTheBoardIsBusyIsKept) {
  user.Gems = 5000;
  BeginLevel();
  Click("Hammer");
  Wait(0.3f);
  Aim(1, 1);
  // Short enough that the hammer is still at work when the next buttons are tapped.
  Wait(0.1f);
  // Both taps are only remembered, and the later one replaces the earlier: the area booster for
  // 900 is never bought, and once the board rests the cross is, which makes 300 + 500 = 800.
  Click("Area");
  Click("Cross");
  EXPECT_TRUE(BoostUseManager::Instance().IsPlaying());
  EXPECT_EQ(Spent(5000), 300) << "nothing is bought yet";
  Wait(2);
  EXPECT_TRUE(BoostUseManager::Instance().IsUseBoost());
  EXPECT_FALSE(BoostUseManager::Instance().IsPlaying()) << "the second one waits for its aim";
  EXPECT_EQ(Spent(5000), 800);

  Aim(1, 1);
  Wait(0.1f);
  Click("Area");
  // A press on the board after the tap withdraws it, so the area booster isn't taken up after the
  // cross and the sum stays at 800.
  PressBoard();
  Wait(4);
  EXPECT_FALSE(BoostUseManager::Instance().IsUseBoost());
  EXPECT_EQ(Spent(5000), 800);
}

// Who has read no price pays none.
TEST_F(BoosterUseTest, ATapForTheLastOneBuysNoOther) {
  user.Gems = 5000;
  rewards::BackpackItem item =
      *BackpackManager::Instance().GetDBBackpackItemById(BoostProductId::HammerMallet);
  // Exactly one in stock: the first tap takes it without paying, and the count goes to 0 when it
  // hits.
  item.count = 1;
  user.SetItem(item);
  BeginLevel();
  Click("Hammer");
  Wait(0.3f);
  Aim(1, 1);
  Wait(0.1f);
  Click("Hammer");  // "1" still stands there
  Wait(3);
  EXPECT_EQ(Spent(5000), 0);
  EXPECT_FALSE(BoostUseManager::Instance().IsUseBoost());
  // By now the hammer has hit and the stock is empty, so the same tap does buy one.
  Click("Hammer");
  EXPECT_EQ(Spent(5000), 300);
}

TEST_F(BoosterUseTest, OneThatRunsOutDuringALevelShowsThePriceOfAnother) {
  constexpr int kHammerForADay = 25;
  BackpackManager::Instance().UnlockAndAddItem(kHammerForADay, 1, "test");
  BeginLevel();
  const engine::Node* price = Find("Hammer")->FindDeep("PurchaseGroup_obj");
  ASSERT_TRUE(price);
  // While one is in stock the button shows no price.
  EXPECT_FALSE(price->IsActive());
  rewards::BackpackItem hammer = *BackpackManager::Instance().GetDBBackpackItemById(kHammerForADay);
  hammer.deadlineTime = 1;  // long ago
  user.SetItem(hammer);
  // The item has only been stored with a deadline that is over; the button has to find out within
  // these two steps.
  Step(2);
  EXPECT_TRUE(price->IsActive());
}

// It is settled as the level is won, long before its button goes.
TEST_F(BoosterUseTest, AFreeOneStaysFreeToTheEnd) {
  BeginLevel();
  const engine::Ref<const engine::Node> free = Find("Hammer")->FindDeep("FreeRoot_obj");
  ASSERT_TRUE(free);
  BackpackManager::Instance().FreeItemType = ItemType::HammerMallet;
  Step(2);
  EXPECT_TRUE(free->IsActive());
  // The win comes before the free type is taken away. From then on the button must keep its free
  // look, though the manager no longer names the hammer.
  level.State = board::CurLevelState::Win;
  BackpackManager::Instance().FreeItemType = ItemType::none;
  Step(1);  // then this level, which is won without a bonus, leaves with its buttons
  EXPECT_TRUE(free->IsActive());
}

TEST_F(BoosterUseTest, AButtonThatComesUnderTheFingerBuysNothing) {
  user.Gems = 5000;
  BeginLevel();
  core::EventDispatcher::Notify(level::event::OnHideGameBottomPanel);  // a lesson lies there
  Wait(2);
  core::EventDispatcher::Notify(level::event::OnShowGameBottomPanel);
  // The panel was called back only 0.8 seconds ago, so a tap now buys nothing. After one more
  // second the same tap is accepted and costs 300.
  Wait(0.8f);
  Click("Hammer");
  EXPECT_EQ(Spent(5000), 0);
  Wait(1);
  Click("Hammer");
  EXPECT_EQ(Spent(5000), 300);
}

// Some cells can't be aimed at: the booster waits for a better one.
TEST_F(BoosterUseTest, AForbiddenCellCostsNothing) {
  user.Gems = 300;
  BeginLevel();
  Click("Hammer");
  // Row 3, column 2 is the hole in the fixture's board. The hammer stays in hand there and in the
  // backpack, until a real cell is aimed at.
  Aim(3, 2);
  Wait(2);
  EXPECT_TRUE(BoostUseManager::Instance().IsUseBoost());
  EXPECT_EQ(Count(BoostProductId::HammerMallet), 1);
  Aim(1, 1);
  Wait(3);
  EXPECT_EQ(Count(BoostProductId::HammerMallet), 0);
}

TEST_F(BoosterUseTest, NothingIsTakenUpWithoutCoinsOrBeforeItsLevel) {
  // One gem short of the hammer's 300.
  user.Gems = 299;
  BeginLevel();
  Click("Hammer");
  EXPECT_EQ(user.Gems, 299);
  EXPECT_FALSE(BoostUseManager::Instance().IsUseBoost());
  Wait(1);
  PressBack();  // out of the shop
  Wait(1);

  // Now there is more than the 900 it costs, so the lock alone has to hold the purchase back.
  user.Gems = 5000;
  rewards::BackpackItem item = *BackpackManager::Instance().GetDBBackpackItemById(BoostProductId::TNT);
  item.isLocked = true;
  user.SetItem(item);
  Click("Area");
  EXPECT_EQ(user.Gems, 5000);
  EXPECT_FALSE(BoostUseManager::Instance().IsUseBoost());
}

}  // namespace
