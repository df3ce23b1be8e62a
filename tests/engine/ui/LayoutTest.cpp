/*
 * Checks where lines, grids and fitted boxes put their children and how large they become. Most
 * tests build boxes, change a property, run a Frame or Layout::Settle and compare places read off
 * from the upper left corner. Sizes are not brought up to date at the moment of a change, so one
 * of the two has to come before the check. Further tests change the tree from inside a resize,
 * compare settling in part with settling everything, and use a layout that can't come to rest.
 */
#include "engine/ui/LayoutGroup.h"

#include <random>

#include "engine/base/Log.h"
#include "engine/ui/TextGraphic.h"
#include "support/InterfacePage.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

struct LayoutTest : tests::InterfacePage {
  // Of the parent's upper left corner, y down: as one reads it.
  static Rect ReadOff(const RectTransform& rectangle) {
    // The node needs a parent with a RectTransform, as it is used unchecked. The child's lower
    // left corner is found in the parent's space first, then x is taken from the parent's left
    // edge and y from its top down to the child's top.
    const RectTransform& parent = *RectTransform::ParentOf(rectangle.GetNode());
    const Vec2 low = rectangle.GetNode().LocalPosition().XY() + rectangle.LocalRect().Min();
    return {low.x - parent.LocalRect().x, parent.LocalRect().Top() - low.y - rectangle.Size().y,
            rectangle.Size().x, rectangle.Size().y};
  }
};

TEST_F(LayoutTest, ALineSharesItsRoom) {
  RectTransform& line = Box("line", {0, 0, 400, 100});
  auto* layout = line.GetNode().Add<HorizontalLayout>();
  // The order is left, bottom, right, top: the first box starts 10 from the left and 15 from the
  // top, and the second at 10 + 50 + 10 = 70.
  layout->padding = Margin{10, 5, 20, 15};
  layout->spacing = 10;
  RectTransform& a = Box("a", {0, 0, 50, 30}, &line.GetNode());
  RectTransform& b = Box("b", {0, 0, 70, 40}, &line.GetNode());
  Frame();
  EXPECT_EQ(ReadOff(a), (Rect{10, 15, 50, 30}));
  EXPECT_EQ(ReadOff(b), (Rect{70, 15, 70, 40}));

  // The boxes and the gap take 50 + 10 + 70 = 130 and end 20 before the right edge, so the first
  // starts at 380 - 130 = 250. Its top is at 100 - 5 - 30 = 65.
  layout->align = Align::BottomRight;
  Frame();
  EXPECT_EQ(ReadOff(a), (Rect{250, 65, 50, 30}));

  // The first asks for 100, the second for twice the share of what is left.
  layout->controlWidth = true;
  auto* first = a.GetNode().Add<LayoutElement>();
  first->preferredWidth = 100;
  first->flexibleWidth = 1;
  // Padding and spacing leave 400 - 30 - 10 = 360. The first takes its 100, and the other 260 are
  // shared 1 to 2. The second names no preferred width, and its former 70 no longer counts.
  b.GetNode().Add<LayoutElement>()->flexibleWidth = 2;
  Frame();
  EXPECT_EQ(a.Size().x, 100 + 260 / 3.0f);
  EXPECT_EQ(b.Size().x, 2 * 260 / 3.0f);

  // Who is ignored takes no spacing either, so the second gets all of 400 - 30 = 370.
  first->ignore = true;
  a.SetAnchoredPosition({500, 0});
  Frame();
  EXPECT_EQ(a.GetAnchoredPosition().x, 500) << "who asks to be left out stays where it is";
  EXPECT_EQ(b.Size().x, 370);
}

// Opens something when its node gets another size, and needs the new places at once.
struct Opener : Component {
  Node* line = nullptr;
  int opened = 0;
  void OnResized() {
    // Each call may lead to another, as Settle runs inside the resize; after eight new nodes it
    // stops.
    if (opened++ >= 8) return;
    Node::Create("new", line)->Add<LayoutElement>()->preferredWidth = 20;
    Layout::Settle();
  }
};

TEST_F(LayoutTest, WhoHearsOfANewSizeMayAddToTheSameLine) {
  RectTransform& line = Box("line", {0, 0, 400, 100});
  line.GetNode().Add<HorizontalLayout>()->controlWidth = true;
  RectTransform& first = Box("first", {0, 0, 50, 30}, &line.GetNode());
  auto* opener = first.GetNode().Add<Opener>();
  opener->line = &line.GetNode();
  first.Resized.Add(On<&Opener::OnResized>(opener));
  auto* element = first.GetNode().Add<LayoutElement>();
  for (float width : {100.0f, 120.0f, 140.0f}) {
    element->preferredWidth = width;
    Frame();
    EXPECT_EQ(first.Size().x, width);
    const int last = line.GetNode().ChildCount() - 1;
    // There is no spacing, so the last child stands behind the first and the last - 1 new ones
    // between them. With a width of 120 and two new ones that is 120 + 20 = 140.
    EXPECT_EQ(ReadOff(*RectTransform::Of(*line.GetNode().Child(last))).x, width + 20 * float(last - 1));
  }
}

TEST_F(LayoutTest, ContentGrowsWithWhatLiesInItAtAnyDepth) {
  RectTransform& list = Box("list", {0, 0, 300, 10});
  auto* layout = list.GetNode().Add<VerticalLayout>();
  layout->spacing = 10;
  layout->controlHeight = true;
  list.GetNode().Add<FitContent>()->height = FitMode::Preferred;
  std::vector<RectTransform*> tiles;
  for (int row = 0; row < 3; ++row) {
    RectTransform& line = Box("row", {0, 0, 300, 10}, &list.GetNode());
    // With 5 below and 5 above, a tile of 40 makes a row of 50. A tile of 100 makes 110, and the
    // list then 50 + 110 + 50 + 2 * 10 = 230.
    line.GetNode().Add<HorizontalLayout>()->padding = Margin{0, 5, 0, 5};
    tiles.push_back(&Box("tile", {0, 0, 40, 40}, &line.GetNode()));
  }
  Frame();
  EXPECT_EQ(list.Size().y, 3 * 50 + 2 * 10);
  tiles[1]->SetHeight(100);
  EXPECT_EQ(list.Size().y, 170) << "settled once a frame";
  Layout::Settle();
  EXPECT_EQ(list.Size().y, 230) << "or on demand";
  EXPECT_EQ(ReadOff(*RectTransform::Of(*list.GetNode().Child(2))), (Rect{0, 180, 300, 50}));

  // One row is hidden and one destroyed. Both have to take their spacing along, so only the middle
  // row's 110 remains.
  list.GetNode().Child(0)->SetActive(false);
  list.GetNode().Child(2)->Destroy();
  Frame();
  EXPECT_EQ(list.Size().y, 110);
}

TEST_F(LayoutTest, AGridFillsRowsOrColumnsFromItsCorner) {
  RectTransform& grid = Box("grid", {0, 0, 340, 500});
  auto* layout = grid.GetNode().Add<GridLayout>();
  layout->spacing = Vec2{10, 20};
  // The 7 by 7 is overruled by the grid's cells of 100. Three of them with gaps of 10 take 320 of
  // the 340, so the fourth cell begins the second row, 100 + 20 down.
  for (int i = 0; i < 5; ++i) Box("cell", {0, 0, 7, 7}, &grid.GetNode());
  auto place = [&](int index) { return ReadOff(*RectTransform::Of(*grid.GetNode().Child(index))).Min(); };
  Frame();
  EXPECT_EQ(place(2), (Vec2{220, 0}));
  EXPECT_EQ(place(3), (Vec2{0, 120}));
  layout->columns = 2;
  // Five cells in two columns make three rows, a block of 210 by 340 at the grid's upper left.
  // Filled from its lower right, the first cell stands at 110, 240 and the fifth alone in the top
  // row.
  layout->corner = Align::BottomRight;
  Frame();
  EXPECT_EQ(place(0), (Vec2{110, 240}));
  EXPECT_EQ(place(4), (Vec2{110, 0}));
  grid.GetNode().Add<FitContent>()->height = FitMode::Preferred;
  Frame();
  EXPECT_EQ(grid.Size().y, 340);
}

TEST_F(LayoutTest, ATextAsksForTheRoomThatItsLettersTake) {
  tests::AddFonts();
  RectTransform& bubble = Box("bubble", {0, 0, 300, 10});
  bubble.GetNode().Add<VerticalLayout>()->controlHeight = true;
  bubble.GetNode().Add<FitContent>()->height = FitMode::Preferred;
  auto* text = Node::Create("text", &bubble.GetNode())->Add<TextGraphic>();
  // Set by hand, since the layout controls only the height. At 300 the longer text breaks into two
  // lines, and at 1000 it fits into one.
  text->Rectangle().SetWidth(300);
  text->text = "Short";
  Frame();
  const float line = bubble.Size().y;
  EXPECT_GT(line, 50);
  text->text = "These are two lines";
  Frame();
  EXPECT_EQ(bubble.Size().y, 2 * line);
  text->Rectangle().SetWidth(1000);
  Frame();
  EXPECT_EQ(bubble.Size().y, line);
  Content::Reset();
}

TEST_F(LayoutTest, WhatIsSettledInPassingIsAsIfAllWereSettledAnew) {
  std::minstd_rand random(3);
  auto pick = [&](int count) { return int(random() % unsigned(count)); };
  std::vector<Ref<Node>> groups, leaves;
  auto addGroup = [&](Node* parent) {
    RectTransform& box = Box("group", {0, 0, 600, 300}, parent);
    LinearLayout* layout = box.GetNode().Add<VerticalLayout>();
    // Half the groups swap their layout for the other kind, so a destroyed layout must leave
    // nothing behind that still arranges the children.
    if (pick(2)) {
      layout->Destroy();
      layout = box.GetNode().Add<HorizontalLayout>();
    }
    layout->controlWidth = layout->controlHeight = true;
    layout->align = Align(pick(9));
    groups.push_back(&box.GetNode());
    return &box.GetNode();
  };
  addGroup(nullptr)->Add<FitContent>()->height = FitMode::Preferred;
  for (int round = 0; round < 1000; ++round) {
    std::erase_if(groups, [](const Ref<Node>& node) { return !node; });
    std::erase_if(leaves, [](const Ref<Node>& node) { return !node; });
    // Taken out as plain pointers to the nodes, so they stay good when the vectors grow below.
    Node* group = groups[size_t(pick(int(groups.size())))].Get();
    Node* leaf = leaves.empty() ? nullptr : leaves[size_t(pick(int(leaves.size())))].Get();
    if (groups.size() < 12 && pick(5) == 0) addGroup(group);
    if (!leaf || (leaves.size() < 40 && pick(3) == 0)) {
      leaf = &Box("leaf", {}, group).GetNode();
      leaf->Add<LayoutElement>();
      leaves.push_back(leaf);
    }
    auto* element = leaf->Get<LayoutElement>();
    switch (pick(7)) {
      case 0:
        element->preferredWidth = float(pick(200));
        break;
      case 1:
        element->preferredHeight = float(pick(200));
        break;
      case 2:
        element->flexibleWidth = float(pick(3));
        break;
      case 3:
        element->ignore = pick(4) == 0;
        break;
      case 4:
        group->Get<LinearLayout>()->spacing = float(pick(20));
        break;
      case 5:
        leaf->SetActive(!leaf->IsActive());
        break;
      case 6:
        leaf->SetParent(group, false);
        break;
    }
    // The first Settle works from what the change itself has marked. Then every rectangle under
    // the first group, the root of all others, is marked and settled again; a place that differs
    // means that a change was not passed on far enough.
    Layout::Settle();
    const auto all = groups[0]->AllInChildren<RectTransform>();
    std::vector<Rect> before;
    for (RectTransform* each : all) before.push_back(ReadOff(*each));
    for (RectTransform* each : all) Layout::Changed(*each);
    Layout::Settle();
    for (size_t i = 0; i < all.size(); ++i) ASSERT_EQ(ReadOff(*all[i]), before[i]) << "round " << round;
  }
}

TEST_F(LayoutTest, LayoutsThatContradictEachOtherAreNamedAndGivenUp) {
  struct Restless : Component, LayoutDriver {
    void OnEnabled() override { RectTransform::Of(GetNode())->Parts().drivers.push_back(this); }
    // Widens its own box by 1 whenever the horizontal axis is arranged, so each pass makes the
    // next one necessary.
    void Arrange(int axis) override {
      RectTransform& own = *RectTransform::Of(GetNode());
      if (axis == 0) own.SetWidth(own.Size().x + 1);
    }
    bool ArrangesChildren() const override { return false; }
  };
  RectTransform& box = Box("Troublemaker", {0, 0, 10, 10});
  box.GetNode().Add<Restless>();
  // Listens before the change, so that the complaint can't come too early to be caught. Two frames
  // run, yet it may be logged only once.
  LogCapture log;
  Layout::Changed(box);
  Frame(2);
  EXPECT_TRUE(log.Has("Troublemaker never comes to rest"));
  EXPECT_EQ(log.Lines().size(), 1u);
}

}  // namespace
