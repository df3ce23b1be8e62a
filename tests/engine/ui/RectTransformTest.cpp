/*
 * Checks how anchors, pivots, offsets and sizes give a rectangle its place, and how the topmost
 * canvas fits itself to the window or to a camera. The tests compare places counted from the
 * parent's lower left corner, then change the parent, the window or the camera and compare again.
 * Parents are mostly 400 × 300, so the expected numbers can be worked out by hand.
 */
#include "engine/ui/RectTransform.h"

#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Register.h"
#include "support/InterfacePage.h"

namespace {

using namespace engine;

struct RectTransformTest : tests::InterfacePage {
  // Of the parent's lower left corner.
  static Rect PlaceOf(const RectTransform& rectangle) {
    const RectTransform& parent = *RectTransform::ParentOf(rectangle.GetNode());
    // A node's position is that of its pivot, and both rectangles are measured from their own
    // pivots. A centred box of 100 × 50 in a parent of 400 × 300 has its pivot at (200, 150) and
    // its corner at (-50, -25) from there, which gives (150, 125).
    const Vec2 low =
        rectangle.GetNode().LocalPosition().XY() + rectangle.LocalRect().Min() - parent.LocalRect().Min();
    return {low.x, low.y, rectangle.Size().x, rectangle.Size().y};
  }
  static void ExpectRect(const Rect& found, const Rect& expected) {
    EXPECT_NEAR(found.x, expected.x, 0.01f);
    EXPECT_NEAR(found.y, expected.y, 0.01f);
    EXPECT_NEAR(found.width, expected.width, 0.01f);
    EXPECT_NEAR(found.height, expected.height, 0.01f);
  }
};

TEST_F(RectTransformTest, TemplatesPlaceByAnchorsAndFollowTheParent) {
  struct Case {
    const char* fields;
    Rect small, large;  // in a parent of 400 × 300, then of 800 × 300
  };
  // Margins go left, bottom, right, top: 400 - 10 - 30 = 360 wide and 300 - 20 - 40 = 240 high.
  // Where the anchors lie apart, the size is added to the span between them: 0.25 to 0.5 of 400 is
  // 100, and 20 more make 120; of 800 it is 200 + 20 = 220. With the pivot at the top right, the
  // corner is 400 - 10 - 100 = 290.
  const Case cases[] = {
      {R"("size": [100, 50])", {150, 125, 100, 50}, {350, 125, 100, 50}},
      {R"("anchor": "topRight", "pivot": [1, 1], "position": [-10, -20], "size": [100, 50])",
       {290, 230, 100, 50},
       {690, 230, 100, 50}},
      {R"("anchor": "fill", "margin": [10, 20, 30, 40])", {10, 20, 360, 240}, {10, 20, 760, 240}},
      {R"("anchor": "fillTop", "margin": 10, "pivot": [0.5, 1], "size": [0, 60])",
       {10, 240, 380, 60},
       {10, 240, 780, 60}},
      {R"("anchor": [0.25, 0, 0.5, 0], "pivot": [0, 0], "size": [20, 30])",
       {100, 0, 120, 30},
       {200, 0, 220, 30}},
  };
  RegisterInterface();
  for (const Case& c : cases) {
    SCOPED_TRACE(c.fields);
    RectTransform& parent = Box("parent", {0, 0, 400, 300});
    // The cases share one template name, so the former case's template is cleared away first.
    Content::Reset();
    Content::AddBuiltIn(
        "templates/Case",
        std::string("{\"components\": {\"Image\": {}, \"RectTransform\": {") + c.fields + "}}}");
    Node* made = Instantiate("Case", &parent.GetNode());
    ASSERT_TRUE(made);
    ExpectRect(PlaceOf(*RectTransform::Of(*made)), c.small);
    // Copied before the parent grows: the copy must have taken over the anchors and not just the
    // place they gave.
    Node* copy = CopyNode(*made, &parent.GetNode());
    parent.SetWidth(800);
    ExpectRect(PlaceOf(*RectTransform::Of(*made)), c.large);
    ExpectRect(PlaceOf(*RectTransform::Of(*copy)), c.large);
  }
}

TEST_F(RectTransformTest, TheNodesPositionAndTheAnchoredOneSayTheSamePlace) {
  RectTransform& parent = Box("parent", {0, 0, 400, 300});
  RectTransform& child = Box("child", {10, 20, 100, 50}, &parent.GetNode());
  // The anchored position (10, 20) is kept and now counts from the parent's lower right corner, so
  // the node moves to 400 + 10.
  child.SetAnchors({1, 0});
  EXPECT_EQ(child.GetNode().LocalPosition(), Vec3(410, 20));
  child.GetNode().SetLocalPosition({300, 30});
  EXPECT_EQ(child.GetAnchoredPosition(), (Vec2{-100, 30}));
  // The child stays 100 to the left of the right edge: 500 - 100 = 400.
  parent.SetWidth(500);
  EXPECT_EQ(child.GetNode().LocalPosition(), Vec3(400, 30)) << "it keeps to its anchor";

  RectTransform& other = Box("other", {50, 0, 200, 100});
  // The child is at 400 in the world and the new parent starts at 50, which leaves 350. That
  // parent is 200 wide, so the anchor on its right edge is 150 away.
  child.GetNode().SetParent(&other.GetNode());
  EXPECT_NEAR(child.GetNode().LocalPosition().x, 350, 0.01f) << "it stays where it was in the world";
  EXPECT_NEAR(child.GetAnchoredPosition().x, 150, 0.01f);
  child.GetNode().SetParent(&parent.GetNode(), false);
  EXPECT_NEAR(child.GetAnchoredPosition().x, 150, 0.01f) << "it has the same place in its new parent";
}

TEST_F(RectTransformTest, OffsetsAndSizesAreReadAsTheyWereSet) {
  RectTransform& parent = Box("parent", {0, 0, 400, 300});
  RectTransform& child = Box("child", {}, &parent.GetNode());
  child.SetAnchors({0, 0}, {1, 1});
  // An uneven pivot, so that a mistake in how offsets are shared out around it can't cancel itself
  // out.
  child.SetPivot({0.3f, 0.8f});
  child.SetOffsetMin({10, 20});
  child.SetOffsetMax({-30, -40});
  EXPECT_NEAR(child.OffsetMin().x, 10, 1e-3f);
  EXPECT_NEAR(child.OffsetMax().y, -40, 1e-3f);
  ExpectRect(PlaceOf(child), {10, 20, 360, 240});
  // The anchors span the whole parent, so the difference to it is what is stored: 100 - 400 and
  // 100 - 300.
  child.SetSize({100, 100});
  EXPECT_EQ(child.SizeDelta(), (Vec2{-300, -200}));
}

TEST_F(RectTransformTest, TheTopmostCanvasKeepsItsReferenceSizeInSight) {
  struct Case {
    Vec2 window, size;
  };
  // The smaller of the two scales against 1080 × 1920 wins, and the other side gets more room. For
  // 1536 × 2048 they are 1.42 and 1.07, so the height stays 1920 and the width becomes 1536 /
  // 1.0667 = 1440.
  for (const Case& c :
       {Case{{540, 960}, {1080, 1920}}, Case{{1080, 2400}, {1080, 2400}}, Case{{1536, 2048}, {1440, 1920}}}) {
    Window::SetSize(c.window);
    Frame();
    EXPECT_NEAR(canvas->Rectangle().Size().x, c.size.x, 0.5f);
    EXPECT_NEAR(canvas->Rectangle().Size().y, c.size.y, 0.5f);
    // Corner 2 is the upper right one; it must land on the window's right edge.
    EXPECT_NEAR(canvas->WorldToScreen(canvas->Rectangle().WorldCorners()[2]).x, c.window.x, 0.5f);
  }
  Window::SetSize({1080, 1920});
}

TEST_F(RectTransformTest, ACanvasFollowsTheCameraThatDrawsIt) {
  Node* eye = Node::Create("camera");
  eye->SetPosition({30, -40, -10});
  auto* camera = eye->Add<Camera>();
  Box("box", {100, 200, 50, 50});
  canvas->camera = camera;
  Frame();
  // The canvas is centred on the camera and shrinks to what it sees, 10.8 × 19.2 units for 1080 ×
  // 1920 pixels, or 100 pixels to a unit.
  ExpectRect(canvas->Bounds(), {30 - 5.4f, -40 - 9.6f, 10.8f, 19.2f});
  // Hits are still asked for in window pixels: the box spans 100 to 150, so 120 is in it and 160
  // is not.
  ASSERT_EQ(EventSystem::HitsAt({120, 220}).size(), 1u);
  EXPECT_TRUE(EventSystem::HitsAt({160, 220}).empty());
  const Vec2 corner =
      canvas->WorldToScreen(RectTransform::Of(*canvas->GetNode().Child(0))->WorldCorners()[0]);
  EXPECT_NEAR(corner.x, 100, 0.01f);
  EXPECT_NEAR(corner.y, 200, 0.01f);
}

}  // namespace
