/*
 * Feeds made-up touches to a page of boxes and checks which nodes are hit and what they are told,
 * in which order. The listeners append words to one shared string, and a test compares that string
 * with the whole expected sequence, so a missing, extra or misplaced call fails alike. Reading the
 * string through Heard also empties it, so an expectation covers what came since the last reading;
 * a bare call to Heard drops what a test doesn't care about.
 */
#include "engine/ui/PointerEvents.h"

#include "engine/base/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Selectable.h"
#include "engine/window/Window.h"
#include "support/InterfacePage.h"

namespace {

using namespace engine;

std::string s_heard;

struct Listener : Component,
                  PointerEnterHandler,
                  PointerExitHandler,
                  PointerDownHandler,
                  PointerUpHandler,
                  PointerClickHandler {
  // Entries are parted by one space with none in front, and a cancelled event ends in "!", as in
  // "card.down card.up!".
  void Note(const char* what, const PointerEvent& event) {
    s_heard += (s_heard.empty() ? "" : " ") + GetNode().Name() + "." + what + (event.isCancelled ? "!" : "");
  }
  void OnPointerEnter(PointerEvent& e) override { Note("enter", e); }
  void OnPointerExit(PointerEvent& e) override { Note("exit", e); }
  void OnPointerDown(PointerEvent& e) override { Note("down", e); }
  void OnPointerUp(PointerEvent& e) override { Note("up", e); }
  void OnPointerClick(PointerEvent& e) override { Note("click", e); }
};

// Its entries start with a space even when nothing was heard before, so a test that compares them
// exactly needs some other entry in front.
struct DragListener : Component, DragHandler {
  void OnBeginDrag(PointerEvent&) override { s_heard += " " + GetNode().Name() + ".begin"; }
  void OnEndDrag(PointerEvent&) override { s_heard += " " + GetNode().Name() + ".end"; }
};

struct PointerTest : tests::InterfacePage {
  void SetUp() override {
    InterfacePage::SetUp();
    // The string is global and outlives a test, so what the last one left unread would show up
    // here.
    s_heard.clear();
  }
  static std::string Heard() { return std::exchange(s_heard, {}); }
  // The names are joined without a separator in the order of the hits, so "bdca" reads as b on top
  // and a at the bottom; hence the one-letter names.
  static std::string HitsAt(Vec2 point) {
    std::string names;
    for (const PointerHit& hit : EventSystem::HitsAt(point)) names += hit.node->Name();
    return names;
  }
  // The new canvas fills its parent, so boxes in it have the same coordinates as boxes on the
  // page. With no parent given it goes into the page's own canvas, where its order counts instead
  // of its place among its siblings.
  Canvas& AddCanvas(const char* name, int order, Node* parent = nullptr) {
    Node* node = Node::Create(name, parent ? parent : &canvas->GetNode());
    RectTransform::Ensure(*node).FillParent();
    auto* inner = node->Add<Canvas>();
    inner->overrideSorting = true;
    inner->sortingOrder = order;
    node->Add<GraphicRaycaster>();
    return *inner;
  }
};

TEST_F(PointerTest, TheTopmostIsHitFirst) {
  // The orders 10, 30 and 20 differ from the order of creation, so a search that went by the tree
  // alone would give another result.
  Canvas& low = AddCanvas("low", 10);
  Canvas& high = AddCanvas("high", 30);
  Canvas& middle = AddCanvas("middle", 20);
  Box("a", {0, 0, 500, 500}, &low.GetNode());
  Node& b = Box("b", {0, 0, 500, 500}, &high.GetNode()).GetNode();
  RectTransform& c = Box("c", {0, 0, 300, 300}, &middle.GetNode());
  // It spans 100 to 400 while c ends at 300: the point 350 is outside c and still in d.
  Box("d", {100, 100, 300, 300}, &c.GetNode());
  EXPECT_EQ(HitsAt({200, 200}), "bdca");
  EXPECT_EQ(HitsAt({350, 350}), "bda") << "a child may reach over its parent";
  EXPECT_EQ(HitsAt({600, 600}), "");

  auto* group = b.Add<CanvasGroup>();
  group->blocksRaycasts = false;
  EXPECT_EQ(HitsAt({200, 200}), "dca");
  group->blocksRaycasts = true;
  group->alpha = 0;
  EXPECT_EQ(HitsAt({200, 200}), "dca") << "what can't be seen can't be hit";
  c.GetNode().Add<RectMask>();
  EXPECT_EQ(HitsAt({350, 350}), "a") << "nor what a mask cuts off";
  // A box turns about its lower left corner, so a quarter turn carries c, and d with it, to the
  // left of x = 0.
  c.GetNode().SetLocalAngle(90);
  EXPECT_EQ(HitsAt({200, 200}), "a") << "it has turned away";
  // Switched off before c is turned back: c and d lie under the point again, and the raycaster is
  // what keeps them from being hit.
  middle.GetNode().Get<GraphicRaycaster>()->SetEnabled(false);
  c.GetNode().SetLocalAngle(0);
  EXPECT_EQ(HitsAt({200, 200}), "a") << "its canvas hears of no pointer";
}

TEST_F(PointerTest, APressIsToldFromEnterToClick) {
  Node& card = Box("card", {0, 0, 400, 400}).GetNode();
  card.Add<Listener>();
  Node& icon = Box("icon", {0, 0, 100, 100}, &card).GetNode();
  // The finger is on the icon, which has no listener yet, so the press goes up to the card.
  Tap({50, 50});
  EXPECT_EQ(Heard(), "card.enter card.down card.up card.click card.exit")
      << "a node hears for what lies in it";

  icon.Add<Listener>();
  Frame(35);  // no double tap
  Touch({50, 50});
  // The point is outside the icon but still in the card. The release goes to the icon, which took
  // the press, and the card is left when the finger is gone.
  Lift({300, 300});
  EXPECT_EQ(Heard(), "icon.enter card.enter icon.down icon.exit icon.up card.exit")
      << "released elsewhere: no click";

  Touch({50, 50});
  Heard();
  // The pressed node vanishes under the finger: it gets neither its release nor its exit, while
  // the card, entered by the same touch, still gets its exit.
  icon.Destroy();
  Lift({900, 900});
  EXPECT_EQ(Heard(), "card.exit") << "what was above it is still told";
}

TEST_F(PointerTest, ADragTakesThePressAwayFromAButtonInAList) {
  RectTransform& view = Box("view", {0, 0, 400, 400});
  auto* scroll = view.GetNode().Add<ScrollRect>();
  // The content's top is at -600 + 1000 = 400, level with the view's. The button at 700 in it
  // therefore shows from 100 to 200 in the view, under the finger at 110.
  RectTransform& content = Box("content", {0, -600, 400, 1000}, &view.GetNode());
  scroll->content = &content;
  Node& button = Box("button", {0, 700, 400, 100}, &content.GetNode()).GetNode();
  button.Add<Listener>();
  Touch({200, 110});
  Move({200, 115});
  EXPECT_EQ(Heard(), "button.enter button.down") << "a finger trembles";
  EXPECT_EQ(content.GetAnchoredPosition().y, -600);
  Move({200, 150});
  Move({200, 190});
  // The drag ends the button's press at once, with the finger still down; the exit waits for the
  // lift.
  EXPECT_EQ(Heard(), "button.up");
  // The content has moved by 65 while the finger went 80 from where it pressed: the first 15 are
  // not caught up. Between -600 and 0 the content covers the whole view, so no end of the list
  // plays a part here.
  EXPECT_EQ(content.GetAnchoredPosition().y, -535);
  Lift({200, 190});
  EXPECT_EQ(Heard(), "button.exit") << "no click";
}

TEST_F(PointerTest, AWindowMayCloseItselfInItsOwnClick) {
  struct Closer : Component {
    void Close() {
      GetNode().Destroy();
      GetNode().SetActive(false);  // still there until the end of the frame
    }
  };
  Node& window = Box("window", {0, 0, 400, 400}).GetNode();
  Node& button = Box("close", {0, 0, 100, 100}, &window).GetNode();
  // The button is added before the listener on the same node, so the window is closed before the
  // listener's turn for the same click comes.
  button.Add<Button>()->Clicked.Add(On<&Closer::Close>(window.Add<Closer>()));
  button.Add<Listener>();
  Ref<Node> alive = &window;
  LogCapture log;
  Tap({50, 50});
  EXPECT_FALSE(alive);
  EXPECT_EQ(Heard(), "close.enter close.down close.up") << "who is gone hears no more";
  // Nothing is left at this point; a second tap must find nothing and log nothing.
  Tap({50, 50});
  EXPECT_TRUE(log.Lines().empty());
}

TEST_F(PointerTest, ACancelledPressIsReleasedButNotClicked) {
  Node& card = Box("card", {0, 0, 400, 400}).GetNode();
  card.Add<Listener>();
  card.Add<DragListener>();
  Touch({50, 50});
  Move({150, 150});
  // The card takes both the press and the drag, so the drag's beginning left its press alone,
  // unlike that of the button in the list. The cancel ends both, and the finger itself is still
  // down.
  GameInput::Cancel();
  EXPECT_EQ(Heard(), "card.enter card.down card.begin card.up! card.end card.exit!");
  Move({160, 160});
  Lift({160, 160});
  EXPECT_EQ(Heard(), "") << "the finger is ignored until it is lifted";
  Tap({50, 50});
  EXPECT_EQ(Heard(), "card.enter card.down card.up card.click card.exit");
}

TEST_F(PointerTest, TwoFingersPressTwoThings) {
  Box("a", {0, 0, 100, 100}).GetNode().Add<Listener>();
  Box("b", {200, 0, 100, 100}).GetNode().Add<Listener>();
  Touch({50, 50}, 0);
  Touch({250, 50}, 1);
  Heard();
  // The second finger goes first: its release must reach b and leave the press on a untouched.
  Lift({250, 50}, 1);
  EXPECT_EQ(Heard(), "b.up b.click b.exit");
  Lift({50, 50}, 0);
  EXPECT_EQ(Heard(), "a.up a.click a.exit");
}

TEST_F(PointerTest, AnythingMayBeClickedByAQuickTapWithinOneFrame) {
  Box("a", {0, 0, 100, 100}).GetNode().Add<Listener>();
  // Both events are fed before a frame runs, so the press and its release are handled without a
  // frame between them.
  Feed(Kind::PointerDown, {50, 50});
  Feed(Kind::PointerUp, {50, 50});
  Frame(2);
  EXPECT_EQ(Heard(), "a.enter a.down a.up a.click a.exit");
}

// Each writes down its clicks alone.
struct ClickListener : Component, PointerClickHandler {
  void OnPointerClick(PointerEvent&) override { s_heard += GetNode().Name() + " "; }
};

TEST_F(PointerTest, TheSecondTapOfADoubleOneIsNotForWhatHasComeThere) {
  Box("play", {0, 0, 200, 200}).GetNode().Add<ClickListener>();
  Box("beside", {200, 0, 200, 200}).GetNode().Add<ClickListener>();
  // Both boxes were there before the first tap, so four quick taps count as four clicks, though
  // 170 and 230 are close together.
  for (const Vec2 at : {Vec2{170, 50}, Vec2{170, 50}, Vec2{230, 50}, Vec2{170, 50}}) Tap(at);
  EXPECT_EQ(Heard(), "play play beside play ") << "what is meant counts, however quick";

  RectTransform& card = Box("card", {0, 0, 1000, 1000});
  card.GetNode().Add<ClickListener>();
  Frame(15);
  // The card came after the last tap at {170, 50}, and this one is soon after it and about 14
  // away, so it is taken for the second half of a double tap and dropped.
  Tap({160, 60});
  EXPECT_EQ(Heard(), "");
  Tap({600, 600});
  EXPECT_EQ(Heard(), "card ") << "a finger doesn't stray so far";
  card.GetNode().Destroy();
  Frame(2);
  Tap({170, 50});
  Box("shop", {0, 0, 1000, 1000}).GetNode().Add<ClickListener>();
  Frame(35);
  Tap({170, 50});
  EXPECT_EQ(Heard(), "play shop ") << "after half a second it is meant";
}

// On an unfolded phone, whose page is wider, but hardly larger.
TEST_F(PointerTest, WhatIsTakenQuicklyOneAfterTheOtherIsAllTaken) {
  struct Taken : ClickListener {
    void OnPointerClick(PointerEvent& event) override {
      ClickListener::OnPointerClick(event);
      GetNode().Destroy();
    }
  };
  const Vec2 usual = Window::Size();
  Window::SetSize({1536, 2048});
  Frame(2);
  constexpr float kApart = 120;
  for (int i = 0; i < 3; ++i) Box("gift", {kApart * float(i), 0, kApart, kApart}).GetNode().Add<Taken>();
  // Taps are in window pixels and boxes in canvas units. At this size the scale is 1536 / 1440, so
  // the middles 60, 180 and 300 become 64, 192 and 320.
  for (int i = 0; i < 3; ++i) Tap(Vec2{kApart * (float(i) + 0.5f), 50} * canvas->ScaleFactor());
  EXPECT_EQ(Heard(), "gift gift gift ");
  // The size belongs to the window and not to this test. A failed EXPECT doesn't leave the
  // function, so it is put back in that case too.
  Window::SetSize(usual);
}

TEST_F(PointerTest, AListThatHasJustComeCanBeScrolledAtOnce) {
  Box("open", {0, 0, 200, 200}).GetNode().Add<ClickListener>();
  Tap({50, 50});
  Node& list = Box("list", {0, 0, 400, 400}).GetNode();
  list.Add<DragListener>();
  Box("row", {0, 0, 400, 100}, &list).GetNode().Add<Listener>();
  Heard();
  // The list came after the tap at this very point, so the row is entered but not pressed. The
  // drag is not held back with the press and starts once the finger has moved.
  Touch({50, 50});
  Move({50, 90});
  Lift({50, 90});
  EXPECT_EQ(Heard(), "row.enter list.begin list.end row.exit");
}

}  // namespace
