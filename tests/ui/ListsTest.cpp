// Endless lists and what stands beside them.
#include <gmock/gmock.h>

#include <set>

#include "engine/content/Template.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "support/Windows.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/core/WindowList.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/GUIInfiniteScrollViewCompanions.h"
#include "ui/widgets/lists/GUIRankAnimBehaviour.h"
#include "ui/widgets/lists/GUIScrollRect.h"

namespace {

using engine::Node;
using engine::RectTransform;
using engine::Vec2;
using namespace ui;
using testing::ElementsAre;

// Its size depends on its index when it is of kind 1.
struct Row : engine::Component, IInfiniteScrollViewItem, IGUIRankAnimItem {
  // Shared by all rows, so the ListsTest constructor sets both back to zero. Tests then compare
  // how many cells were built with how many were destroyed.
  static inline int made = 0, ended = 0;
  // Follows Index on a refresh, but RefreshWithOldIndex overwrites it with the index it is handed.
  // That is how the climb test reads the number on the floating copy.
  int place = -1;  // as it shows it
  Row() { ++made; }
  // Gives null once the component is no longer alive, instead of asking its node for a rectangle.
  RectTransform* Rect() const override { return IsAlive() ? RectTransform::Of(GetNode()) : nullptr; }
  void RefreshSize(int index) override {
    // Even rows are 150 tall and odd ones 50, so with gaps of 10 a pair takes 160 + 60 = 220. Rows
    // of another kind keep the 100 from MakeRow.
    if (ItemType == 1) Rect()->SetSize({100, index % 2 ? 50.0f : 150.0f});
  }
  void OnRefresh() override { RefreshSize(Index), place = Index; }
  void RefreshWithOldIndex(int oldIndex) override { place = oldIndex; }
  void OnDestroy() override { ++ended; }
};

Row* MakeRow(Node* root) {
  Node* node = Node::Create("Row", root);
  RectTransform::Ensure(*node).SetSize({100, 100});
  return node->Add<Row>();
}

struct UIViewPlayerRow : UIViewBase {
  TEXTS(NameText);
  BUTTONS(VisitBtn);
};
class UICtrlPlayerRow : public UICtrlBase<UICtrlPlayerRow, UIViewPlayerRow, GUIInfiniteScrollViewItemBase<>> {
 public:
  using UICtrlBase::uiview;
  // -1 means that no row was clicked yet. Being static, it keeps its value from one test to the
  // next.
  static inline int visited = -1;
  void RegisterEvent() override {
    // Index is read at the click and not when the handler is added, so a cell that is used again
    // reports the entry it shows now.
    AddUIClickEvent(uiview->VisitBtn, [this] { visited = Index; });
  }
  void OnRefresh() override { uiview->NameText->SetString("Player " + std::to_string(Index)); }
};

struct ListsTest : tests::Windows {
  ListsTest() { Row::made = Row::ended = 0; }
  Node* canvas = engine::Scene::Find("UIRoot/CanvasMain");
  // Registers the text under the same name at each call, so the caller gets its own template only
  // because the newest text is the one that Load finds.
  Node* Make(const char* json) {
    engine::Content::AddBuiltIn("templates/Piece", json);
    return engine::Load<engine::Template>("Piece")->Instantiate(canvas);
  }
  // 400 × 500, with rows of 100 and 10 between them.
  GUIInfiniteScrollView* MakeList(std::string_view axis = "") {
    std::string json = R"({ "components": { "RectTransform": { "size": [400, 500] },
        "GUIScrollRect": { "content": "Content" AXIS }, "InvisibleGraphic": {},
        "GUIInfiniteScrollView": { "EachItemOffset": 10, "BottomCellParent": "Bottom", "TopCellParent": "Top" },
        "GUIInfiniteScrollViewItemAnim": { "ItemAnimCurves": [[[0, 500], [0.2, 0]]] },
        "GUIRankAnimBehaviour": { "FloatCellParent": "Top" } },
      "children": [ { "name": "Content", "components": { "RectTransform": { "size": [400, 100] } } },
        { "name": "Top", "components": { "RectTransform": { "anchor": "top", "size": [0, 0] } } },
        { "name": "Bottom", "components": { "RectTransform": { "anchor": "bottom", "size": [0, 0] } } } ] })";
    // The axis text lands right after the "content" field, so it has to be empty or begin with a
    // comma.
    json.replace(json.find("AXIS"), 4, axis);
    return Make(json.c_str())->Get<GUIInfiniteScrollView>();
  }
  // Keeps the order in which the list holds its cells, so ElementsAre checks that order as well.
  static std::vector<int> Shown(const GUIInfiniteScrollView& list) {
    std::vector<int> shown;
    for (const auto* cell : list.Items()) shown.push_back(cell->Index);
    return shown;
  }
};

TEST_F(ListsTest, TenThousandRowsTakeAScreenful) {
  auto* list = MakeList();
  list->InitWithIndex(10000, 0, MakeRow);
  // A row and its gap take 110. Row 4 starts at 440, inside the view of 500, and row 5 would start
  // at 550, so five cells are enough.
  EXPECT_THAT(Shown(*list), ElementsAre(0, 1, 2, 3, 4));
  EXPECT_EQ(list->GetItemByDataIndex(2)->Rect()->GetAnchoredPosition(), Vec2(0, -220));
  list->JumpToIndex(9999);
  // The view now begins at 1,099,500. Row 9995 reaches from 1,099,450 to 1,099,550 and still shows
  // its lower half, while row 9994 ended at 1,099,440.
  EXPECT_THAT(Shown(*list), ElementsAre(9995, 9996, 9997, 9998, 9999));
  EXPECT_TRUE(list->IsItemInViewport(9999));
  EXPECT_EQ(list->CurPos(), 10000 * 110 - 500);

  bool there = false;
  // With Top the row's upper edge meets the upper edge of the view, so the goal is 9979 × 110
  // without any centring. The two waits look at it before and after its half second.
  list->ScrollToIndex(
      9979, [&] { there = true; }, 0.5f, ScrollFocusPosition::Top);
  Wait(0.3f);
  EXPECT_FALSE(there);
  Wait(0.3f);
  EXPECT_TRUE(there);
  EXPECT_EQ(list->CurPos(), 9979 * 110);
  EXPECT_TRUE(list->IsItemInViewport(9979));
  EXPECT_LE(Row::made, 8) << "cells are used again";
  list->GetNode().Destroy();
  // Destroying the list must end the spare cells too, not just those on show, or the two counts
  // would differ.
  EXPECT_EQ(Row::ended, Row::made);
}

TEST_F(ListsTest, ItsCellsMayBeWindowsThatNobodyHasDrawn) {
  WindowList::All().Add<UICtrlPlayerRow>();
  Node* node = engine::Instantiate("GUIInfiniteScrollView", canvas);
  auto* list = node->Get<GUIInfiniteScrollView>();
  // The list asks this function for a cell and gets a whole child window, which works because the
  // window derives from the item base that the list expects.
  list->InitWithIndex(1000, 500, [](Node* root) { return UICtrlPlayerRow::OpenChildUI(root); });
  Step(2);
  EXPECT_EQ(list->Items().size(), 7u);
  auto* row = dynamic_cast<UICtrlPlayerRow*>(list->GetItemByDataIndex(500));
  ASSERT_TRUE(row);
  EXPECT_EQ(*row->uiview->NameText->text, "Player 500");
  row->uiview->VisitBtn->Click();
  EXPECT_EQ(UICtrlPlayerRow::visited, 500);
  // The list still holds this cell when it goes. The steps give it time to notice, and the refresh
  // must then work without the lost one.
  row->DestroyImmediately();  // a row that goes by itself is replaced
  Step(2);
  list->RefreshAllItem();
  EXPECT_TRUE(list->GetItemByDataIndex(500));
}

TEST_F(ListsTest, CellsFollowTheAxisAndItsEnd) {
  struct Case {
    const char* axis;
    bool fromBottom;
    Vec2 place;     // of the third cell
    Vec2 scrolled;  // the content, with the last one in the middle
  };
  // The third cell lies 2 × 110 = 220 along the axis, with its sign turned when the list starts
  // from the far end. Ten rows take 1100, so the content can move by 1100 - 500 = 600 vertically
  // and 1100 - 400 = 700 horizontally. Centring the last row would ask for more, and the jump
  // stops at that limit.
  for (const Case& c : {Case{"", false, {0, -220}, {0, 600}}, Case{"", true, {0, 220}, {0, -600}},
                        Case{R"(, "horizontal": true, "vertical": false)", false, {220, 0}, {-700, 0}},
                        Case{R"(, "horizontal": true, "vertical": false)", true, {-220, 0}, {700, 0}}}) {
    SCOPED_TRACE(testing::Message() << c.axis << c.fromBottom);
    auto* list = MakeList(c.axis);
    // Comes before InitWithIndex, so that the first layout already runs from the other end.
    if (c.fromBottom) list->StartFromBottom();
    list->InitWithIndex(10, 0, MakeRow);
    EXPECT_EQ(list->GetItemByDataIndex(2)->Rect()->GetAnchoredPosition(), c.place);
    list->JumpToIndex(9);
    EXPECT_EQ(list->ContentRect().GetAnchoredPosition(), c.scrolled);
    EXPECT_EQ(list->LastItemIndexInView(), 9);
  }
}

TEST_F(ListsTest, KindsHaveSizesOfTheirOwn) {
  // Both settings have to lead to the same positions, so one set of expectations serves for the
  // two.
  for (const bool optimized : {true, false}) {
    auto* list = MakeList();
    list->UseStaticOptimize = optimized;
    list->InitWithMulti(
        1000, 100, [](int, Node* root) { return MakeRow(root); }, [](int) { return 1; }, {},
        ScrollFocusPosition::Top);
    // A hundred rows lie above entry 100, which makes 50 pairs of one tall and one short row: 50 ×
    // 220 = 11000.
    EXPECT_EQ(list->CurPos(), 50 * (160 + 60));
    // Row 99 ends at 10990, just before the view, and is kept all the same. Row 104 starts at
    // 11440 and is the last one to reach into the view, which ends at 11500.
    EXPECT_THAT(Shown(*list), ElementsAre(99, 100, 101, 102, 103, 104));
    EXPECT_EQ(list->GetItemByDataIndex(102)->Rect()->GetAnchoredPosition().y, -51 * 220);
    EXPECT_EQ(list->GetItemByDataIndex(103)->Rect()->Size().y, 50);
  }
}

TEST_F(ListsTest, AnEmptiedListIsEmptyAndRestsAtItsStart) {
  auto* list = MakeList();
  list->InitWithIndex(50, 49, MakeRow);
  // The list stands at its very end when its entries vanish, so its position is far outside what
  // is left. The jump that follows must do no harm without entries.
  list->RefreshCount(0);
  list->JumpToIndex(0);
  EXPECT_TRUE(list->Items().empty());
  // -1 says that there is no such entry, which sets it apart from a distance of 0.
  EXPECT_EQ(list->Distance2Index(0), -1);
  Wait(1);
  EXPECT_NEAR(list->CurPos(), 0, 1);
  list->RefreshCount(2);
  list->JumpToIndex(1);
  // Two rows take 220 of the 500, so there is nowhere to scroll to and the jump leaves the list at
  // its start.
  EXPECT_EQ(list->CurPos(), 0) << "shorter than the view";
  EXPECT_THAT(Shown(*list), ElementsAre(0, 1));
}

TEST_F(ListsTest, EveryScrollEndsAndTellsOnlyTheLastWhoAsked) {
  auto* list = MakeList();
  list->InitWithIndex(100, 0, MakeRow);
  std::string told;
  // The text is captured as a pointer by value and must outlive the scroll, which string literals
  // do. The string told is captured by reference.
  const auto tell = [&](const char* what) { return [&told, what] { told += what; }; };
  list->ScrollToIndex(50, tell("first "));
  // Takes the place of the scroll to 50 before that has ended, and the first callback is dropped
  // for good, not called late.
  list->ScrollToIndex(20, tell("second "), 0.1f);
  Wait(2);
  EXPECT_EQ(told, "second ");
  // A move this slow changes the position by tiny fractions per step. It must still count as
  // finished when its second is over.
  list->ScrollToTargetPos(list->CurPos() + 0.4f, tell("short "), 1);  // less than a unit a second
  Wait(1.1f);
  EXPECT_EQ(told, "second short ");
  // Returns how long the scroll will take. When the row is already in view, as in the second call,
  // it returns 0, and the callback isn't called at all.
  EXPECT_EQ(list->ScrollToIndexIfNeeded(0, tell("up "), 0.1f), 0.1f);
  Wait(0.2f);
  EXPECT_EQ(list->ScrollToIndexIfNeeded(0, tell("never ")), 0);
  list->ScrollToIndex(90, tell("dropped "));
  // Puts the list at its goal at once. With false the waiting callback is thrown away, so "dropped
  // " is missing from the final text.
  list->FinishScroll(false);
  EXPECT_TRUE(list->IsItemInViewport(90));
  // This scroll has no goal of its own: it runs until the function returns true, here when the
  // seconds it is handed exceed 0.1.
  list->ScrollByFunc([&](float seconds) { return seconds > 0.1f; }, tell("by function"));
  Wait(0.3f);
  EXPECT_EQ(told, "second short up by function");
}

TEST_F(ListsTest, ThePinnedCellIsSeenWhileItsRowIsNot) {
  auto* list = MakeList();
  list->InitWithIndex(100, 0, MakeRow);
  Row *top = nullptr, *bottom = nullptr;
  // The tests read both pointers from the first case on, although one of the cells is hidden then.
  // So both cells must have been made by that time, shown or not.
  list->EnableTopCell(30, [&](Node* root) { return top = MakeRow(root); });
  list->EnableBottomCell(30, [&](Node* root) { return bottom = MakeRow(root); });
  struct Case {
    int index;
    bool above, below;
  };
  // Row 30 starts at 3300. From row 0 it lies below the view, so the bottom cell stands in for it,
  // and from row 60 it lies above, so the top one does. With the row itself in view, neither is
  // needed.
  for (const Case& c : {Case{0, false, true}, {30, false, false}, {60, true, false}}) {
    list->JumpToIndex(c.index);
    Step(2);
    EXPECT_EQ(top->GetNode().IsActive(), c.above) << c.index;
    EXPECT_EQ(bottom->GetNode().IsActive(), c.below) << c.index;
  }
  // Besides answering true, the call starts a scroll to entry 30, which is why the row is in view
  // after the wait.
  EXPECT_TRUE(top->LeadsToItsEntry());
  Wait(1.5f);
  ASSERT_TRUE(list->IsItemInViewport(30));
  EXPECT_FALSE(list->GetItemByDataIndex(30)->LeadsToItsEntry()) << "it is the row itself";
}

TEST_F(ListsTest, CellsMakeRoomForANewOne) {
  auto* list = MakeList();
  list->InitWithIndex(20, 0, MakeRow);
  int ended = 0;
  list->DoInsertItemAnimation(*list->GetItemByDataIndex(1), 0.2f, nullptr, [&] { ++ended; });
  Wait(0.1f);
  // Row 2 moves from -220 to -330, one row and its gap further down. The bounds leave out both
  // ends, so a jump to either of them would fail here.
  const float halfway = list->GetItemByDataIndex(2)->Rect()->GetAnchoredPosition().y;
  EXPECT_LT(halfway, -230);
  EXPECT_GT(halfway, -320);
  EXPECT_EQ(ended, 0);
  Wait(0.2f);
  EXPECT_EQ(list->GetItemByDataIndex(2)->Rect()->GetAnchoredPosition().y, -330);
  EXPECT_EQ(ended, 1);
}

TEST_F(ListsTest, RowsComeInOneAfterAnother) {
  auto* list = MakeList();
  list->ItemAnim->InitWithDefaultItemAnim();
  int ended = 0;
  list->ItemAnim->PlayItemAnim(0.1f, [&] { ++ended; });
  // The callback comes within the call itself. A caller that goes on only after the animation
  // would otherwise be stuck on an empty list.
  EXPECT_EQ(ended, 1) << "an empty list has nothing to wait for";
  list->InitWithIndex(100, 0, MakeRow);
  const auto aside = [&](int index) {
    return list->GetItemByDataIndex(index)->Rect()->GetAnchoredPosition().x;
  };
  // Row n starts n × 0.1 seconds in and needs 0.2 to come from 500 to 0. After 0.25 seconds row 0
  // has arrived, row 1 is due at 0.3, and row 4 hasn't started. Row 4 arrives at 0.6, and the
  // callback follows.
  list->ItemAnim->PlayItemAnim(0.1f, [&] { ++ended; });
  EXPECT_EQ(aside(4), 500);
  Wait(0.25f);
  EXPECT_EQ(aside(0), 0);
  EXPECT_GT(aside(1), 0);
  EXPECT_EQ(aside(4), 500);
  EXPECT_EQ(ended, 1);
  Wait(0.4f);
  EXPECT_EQ(aside(4), 0);
  EXPECT_EQ(ended, 2);
  list->ItemAnim->PlayItemAnim(0.1f);
  // Hiding the list in mid-animation must put the rows where they belong, or they would stand
  // aside when it is shown again.
  list->GetNode().SetActive(false);
  EXPECT_EQ(aside(4), 0) << "hidden on its way";
}

TEST_F(ListsTest, APlayerClimbsTwentyPlaces) {
  auto* list = MakeList();
  list->InitWithIndex(10000, 0, MakeRow);
  std::string told;
  const auto tell = [&told](const char* what, float seconds) {
    // The comma first notes the phase and then returns its seconds, so told records when the climb
    // asks for each length.
    return [&told, what, seconds](IInfiniteScrollViewItem&) { return told += what, seconds; };
  };
  auto* climb = list->RankAnim.Get();
  climb->Init(tell("up ", 0.2f), tell("down ", 0.2f));
  // Brings the list from entry 0 to the old place by itself. The climb starts only with Switch().
  ASSERT_TRUE(climb->PrepareSwitch(9029, 9009, [&] { told += "there"; }));
  auto* mine = dynamic_cast<Row*>(climb->FloatItem());
  EXPECT_EQ(mine->place, 9029);
  EXPECT_FALSE(list->GetItemByDataIndex(9028)->Rect()->GetNode().IsActive()) << "a copy shows its old place";
  climb->Switch();
  Wait(0.8f);
  EXPECT_EQ(told, "up ");
  EXPECT_LT(mine->place, 9028);
  EXPECT_GT(mine->place, 9009);
  Wait(2.5f);
  EXPECT_EQ(told, "up down there");
  EXPECT_EQ(mine->place, 9009);
  EXPECT_FALSE(mine->GetNode().IsActive());
  // Rows that were hidden to make way for the floating copy must be back, whichever cells show
  // them by now.
  for (const auto* cell : list->Items()) EXPECT_TRUE(cell->Rect()->GetNode().IsActive()) << cell->Index;
  EXPECT_TRUE(list->IsItemInViewport(9009));
  // MakeRow builds the floating copy as well, so this limit covers it together with the list's own
  // cells.
  EXPECT_LE(Row::made, 20);

  ASSERT_TRUE(climb->PrepareSwitch(60, 40, [&] { told += "never"; }));
  climb->Switch();
  Wait(0.5f);
  // Hiding in the first phase ends the climb without "down " and without its callback, yet the
  // hidden rows have to come back.
  climb->OnHide();
  Wait(3);
  EXPECT_EQ(told, "up down thereup ");
  for (const auto* cell : list->Items()) EXPECT_TRUE(cell->Rect()->GetNode().IsActive()) << cell->Index;

  told.clear();
  ASSERT_TRUE(climb->PrepareSwitch(9029, 9009, [&] { told += "there"; }));
  climb->Switch();
  Wait(0.8f);
  // Another scroll takes over the list during the climb. The climb must still go through its
  // second phase and call back, not wait for a scroll that was replaced.
  list->ScrollToIndex(9009);  // he has tapped his row on its way
  Wait(4);
  EXPECT_EQ(told, "up down there");

  told.clear();
  // An empty callback is allowed, so only the two phases are told this time.
  ASSERT_TRUE(climb->PrepareSwitch(9029, 9009, {}));
  climb->Switch();
  Wait(0.8f);
  engine::Input::Feed({.kind = engine::WindowEvent::Kind::PointerDown, .position = {540, 960}, .pointer = 0});
  Wait(2);
  EXPECT_TRUE(list->IsItemInViewport(9009)) << "with a finger on the list";
  // Releases the same pointer 0 that was pressed above, so that the press doesn't stay open.
  engine::Input::Feed({.kind = engine::WindowEvent::Kind::PointerUp, .position = {540, 960}, .pointer = 0});
  Wait(2);
  EXPECT_EQ(told, "up down ");
}

TEST_F(ListsTest, RowsStandAloneThoughHeScrollsDuringAClimb) {
  auto* list = MakeList();
  list->InitWithIndex(10000, 0, MakeRow);
  auto* climb = list->RankAnim.Get();
  climb->Init([](auto&) { return 1.0f; }, [](auto&) { return 0.2f; });
  ASSERT_TRUE(climb->PrepareSwitch(60, 40, {}));
  climb->Switch();
  // The jumps come while the climb is under way and move the list off its path, with two steps
  // after each jump for the cells to follow.
  for (const int index : {80, 58}) list->JumpToIndex(index), Step(2);
  std::set<float> places;
  // Goes through the content's children and not through Items(), so a cell that the list has lost
  // track of would be found too.
  for (const Node* row : list->ContentRect().GetNode().Children()) {
    if (!row->IsActive()) continue;
    // insert() reports false for a height that is already taken, which means two rows lie on top
    // of each other.
    EXPECT_TRUE(places.insert(RectTransform::Of(*row)->GetAnchoredPosition().y).second);
  }
  EXPECT_GE(places.size(), 5u);
}

TEST_F(ListsTest, ADragAcrossTheListPagesWhatIsAround) {
  Node* node = Make(R"({ "components": { "RectTransform": { "size": [1000, 1000] },
        "GUIScrollRect": { "content": "Pages", "horizontal": true, "vertical": false } },
      "children": [ { "name": "Pages", "components": { "RectTransform": { "size": [3000, 1000] } }, "children": [
        { "name": "List", "components": { "RectTransform": { "size": [1000, 1000] }, "InvisibleGraphic": {},
            "GUIScrollRect": { "content": "Pages/List/Rows", "Parent": "" } },
          "children": [ { "name": "Rows", "components": { "RectTransform": { "size": [1000, 3000] } } } ] } ] } ] })");
  auto* pages = RectTransform::Of(*node->Find("Pages"));
  auto* rows = RectTransform::Of(*node->Find("Pages/List/Rows"));
  // Every event is followed by two steps, so the press, the two moves and the release are handled
  // one after another.
  const auto drag = [&](Vec2 way) {
    using Kind = engine::WindowEvent::Kind;
    const Vec2 middle{540, 960};
    const auto feed = [](Kind kind, Vec2 at) {
      engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
      Step(2);
    };
    feed(Kind::PointerDown, middle);
    feed(Kind::PointerMove, middle + way * 0.5f);
    feed(Kind::PointerMove, middle + way);
    feed(Kind::PointerUp, middle + way);
  };
  // Equally far along both axes: the inner list keeps the drag, and the pages around it don't
  // move.
  drag({200, 200});
  EXPECT_EQ(pages->GetAnchoredPosition().x, 0);
  EXPECT_GT(rows->GetAnchoredPosition().y, 100);
  // Lets the inner list come to rest, since the exact comparison below would fail while it still
  // glides.
  Wait(2);
  const float row = rows->GetAnchoredPosition().y;
  // Mostly sideways, so the whole drag goes to the pages. The inner list must not take even the 60
  // that run along its own axis.
  drag({200, 60});
  EXPECT_GT(pages->GetAnchoredPosition().x, 100);
  EXPECT_EQ(rows->GetAnchoredPosition().y, row);
}

// The finger that stops a gliding list wasn't meant for what lies there.
TEST_F(ListsTest, WhatStopsItPressesNothing) {
  WindowList::All().Add<UICtrlPlayerRow>();
  Node* node = engine::Instantiate("GUIInfiniteScrollView", canvas);
  auto* list = node->Get<GUIInfiniteScrollView>();
  list->InitWithIndex(1000, 500, [](Node* root) { return UICtrlPlayerRow::OpenChildUI(root); });
  Step(2);
  using Kind = engine::WindowEvent::Kind;
  const auto feed = [](Kind kind, Vec2 at) {
    engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
  };
  const auto tap = [&] {
    // Picks the cell anew at each tap, because the cells change their entries while the list
    // moves.
    const auto* row = dynamic_cast<UICtrlPlayerRow*>(list->Items()[list->Items().size() / 2]);
    TapAt(engine::Canvas::MiddleOnScreen(row->uiview->VisitBtn->GetNode()));
  };
  const Vec2 middle{540, 960};
  const auto flick = [&] {
    feed(Kind::PointerDown, middle);
    // One move of 60 per step gives the list a speed to glide on with after the release, which a
    // single leap might not.
    for (int i = 1; i <= 5; ++i) Step(), feed(Kind::PointerMove, middle + Vec2{0, 60.0f * float(i)});
    Step();
    feed(Kind::PointerUp, middle + Vec2{0, 300});
    Step(5);
  };
  UICtrlPlayerRow::visited = -1;
  flick();
  const float gliding = list->CurPos();
  Step();
  // Without this the tap below would prove nothing, as the list might have come to rest already.
  ASSERT_NE(list->CurPos(), gliding);
  tap();
  EXPECT_EQ(UICtrlPlayerRow::visited, -1);
  const float stopped = list->CurPos();
  Wait(1);
  EXPECT_EQ(list->CurPos(), stopped);
  // The same tap on a list at rest does press the button, so the first one was swallowed because
  // of the glide.
  tap();
  EXPECT_GE(UICtrlPlayerRow::visited, 0);

  flick();  // it can be caught and dragged on
  const float caught = list->CurPos();
  flick();
  EXPECT_NE(list->CurPos(), caught);
}

TEST_F(ListsTest, StaysWhereItIsWhenItsEntriesChange) {
  auto* list = MakeList();
  list->InitWithIndex(100, 50, MakeRow, ScrollFocusPosition::Top);
  constexpr float kRow = 110, kView = 500;
  // The cases build on each other. From 5500 the list stays put for 99 and 300 entries, goes back
  // to the new end 20 × 110 - 500 = 1700 for 20, and to 0 for 2, which are shorter than the view.
  // With 50 entries again it stays at 0 and doesn't return to where it once was.
  const std::pair<int, float> cases[] = {
      {99, 50 * kRow}, {300, 50 * kRow}, {20, 20 * kRow - kView}, {2, 0}, {50, 0}};
  for (const auto& [count, place] : cases) {
    list->ShowAnew(count);
    EXPECT_EQ(list->CurPos(), place) << count;
    EXPECT_FALSE(list->Items().empty());
  }
}

TEST_F(ListsTest, ASecondRowThatLeavesCarriesTheOthersOn) {
  auto* list = MakeList();
  list->InitWithIndex(20, 0, MakeRow);
  for (const int leaving : {0, 1}) {
    // The second row leaves when the first is half way through its 0.3 seconds. Both shifts must
    // add up: row 3 goes from -330 by 2 × 110 to -110.
    list->DoRemoveItemAnimation(*list->GetItemByDataIndex(leaving), 0.3f);
    Wait(0.15f);
  }
  Wait(0.5f);
  EXPECT_EQ(list->GetItemByDataIndex(3)->Rect()->GetAnchoredPosition().y, -110);
}

TEST_F(ListsTest, StaysUnderTheFingerWhoeverElseMovesIt) {
  auto* list = MakeList();
  list->InitWithIndex(100, 50, MakeRow, ScrollFocusPosition::Top);
  using Kind = engine::WindowEvent::Kind;
  const auto feed = [](Kind kind, float y) {
    engine::Input::Feed({.kind = kind, .position = {540, y}, .pointer = 0});
    Step(2);
  };
  feed(Kind::PointerDown, 900);
  feed(Kind::PointerMove, 960);
  const float dragged = list->CurPos();
  constexpr float kNewRows = 330;
  // Somebody else moves the content by three rows during the drag. The next move of 10 must count
  // from there and not pull the list back to where the finger began.
  list->ContentRect().SetAnchoredPosition({0, dragged + kNewRows});
  Step(2);
  feed(Kind::PointerMove, 970);
  EXPECT_NEAR(list->CurPos(), dragged + kNewRows, 11);
  // The finger rests before it lets go, so no speed of its own is left. The leap of 330 must not
  // be taken for speed either.
  Wait(0.5f);
  feed(Kind::PointerUp, 970);
  Wait(0.5f);
  EXPECT_NEAR(list->CurPos(), dragged + kNewRows, 11) << "nor does it fly on";

  list->ScrollToIndex(0);
  Wait(0.3f);
  // A scroll without a callback gives way to the finger and stays where it was caught. The one
  // below has a callback and runs to its end under the finger.
  feed(Kind::PointerDown, 900);
  const float caught = list->CurPos();
  Wait(0.5f);
  EXPECT_EQ(list->CurPos(), caught);
  feed(Kind::PointerUp, 900);
  bool isThere = false;
  list->ScrollToIndex(0, [&] { isThere = true; });
  feed(Kind::PointerDown, 900);
  Wait(1.5f);
  EXPECT_TRUE(isThere) << "somebody waits for it";
  feed(Kind::PointerUp, 900);
}

}  // namespace
