/*
 * Checks when meshes are built again, how effects rewrite them, and which graphics a draw leaves
 * out because they are out of view. CountTriangles draws the canvas into the fixture's list; tests
 * then read that list, or the counters and flags that small Graphic subclasses set while they are
 * built or drawn. These tell of the last draw, so a change needs another CountTriangles before it
 * can be seen there. Effects are read off the mesh itself, without a draw.
 */
#include "engine/draw/DrawList.h"
#include "engine/ui/Graphic.h"

#include <random>

#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/TextGraphic.h"
#include "support/InterfacePage.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

struct GraphicTest : tests::InterfacePage {
  // As a frame draws it.
  size_t CountTriangles() {
    list.Start({0, 0, 1080, 1920}, 1);
    canvas->Draw(list);
    list.Finish();
    return list.Indices().size() / 3;
  }
  DrawList list;
};

struct Counted : Graphic {
  int built = 0;
  void FillMesh(GraphicMesh& mesh) override {
    ++built;
    mesh.AddQuad(Rectangle().LocalRect(), {0, 0, 1, 1}, color->Packed());
  }
};

struct Lifted : MeshEffect {
  void ModifyMesh(GraphicMesh& mesh) override {
    for (Vertex& vertex : mesh.vertices) vertex.position.y += 10;
  }
};

TEST_F(GraphicTest, AMeshIsBuiltAgainOnlyAfterAChange) {
  auto* graphic = Node::Create("a", &canvas->GetNode())->Add<Counted>();
  CountTriangles();
  // The mesh is in local coordinates, so a move needs no new one, and a colour equal to the old is
  // no change. The new colour and the new width further down make the second and third build.
  graphic->GetNode().SetLocalPosition({50, 0});
  graphic->color = Color();
  CountTriangles();
  EXPECT_EQ(graphic->built, 1);
  graphic->color = Color::Hex(0x123456);
  CountTriangles();
  graphic->Rectangle().SetWidth(30);
  CountTriangles();
  EXPECT_EQ(graphic->built, 3);
}

TEST_F(GraphicTest, EffectsRewriteMeshesAndLettersWhileTheyRun) {
  tests::AddFonts();
  auto* graphic = Node::Create("a", &canvas->GetNode())->Add<Counted>();
  auto* text = Node::Create("b", &canvas->GetNode())->Add<TextGraphic>();
  text->text = "A";
  const float boxBefore = graphic->Mesh().vertices[0].position.y;
  const float letterBefore = text->Block().Corners().at(0).position.y;
  auto* boxEffect = graphic->GetNode().Add<Lifted>();
  auto* letterEffect = text->GetNode().Add<Lifted>();
  EXPECT_EQ(graphic->Mesh().vertices[0].position.y, boxBefore + 10);
  EXPECT_EQ(text->Block().Corners()[0].position.y, letterBefore + 10);
  // One effect is switched off and the other destroyed: either way the old corners have to come
  // back.
  boxEffect->SetEnabled(false);
  letterEffect->Destroy();
  EXPECT_EQ(graphic->Mesh().vertices[0].position.y, boxBefore);
  EXPECT_EQ(text->Block().Corners()[0].position.y, letterBefore);
  Content::Reset();
}

TEST_F(GraphicTest, WhatIsOutOfViewIsPassedOver) {
  // Static, since a class inside a function can't use the function's ordinary variables.
  static int drawn;
  struct Row : Counted {
    void Draw(DrawList& list, float alpha) override { ++drawn, Counted::Draw(list, alpha); }
  };
  RectTransform& view = Box("view", {0, 0, 200, 150});
  view.GetNode().Add<RectMask>();
  // Row i covers i * 100 to i * 100 + 100 of the list. Shifted by -20, the view shows 20 to 170,
  // which is rows 0 and 1; shifted by -5075 it shows 5075 to 5225, rows 50 to 52.
  RectTransform& list = Box("list", {0, -20, 200, 10000}, &view.GetNode());
  std::vector<RectTransform*> rows;
  for (int i = 0; i < 100; ++i) {
    Node* row = Node::Create("row", &list.GetNode());
    rows.push_back(&row->Add<Row>()->Rectangle());
    rows.back()->SetAnchors({0.5f, 0});
    rows.back()->SetAnchoredPosition({0, float(i) * 100 + 50});
  }
  auto countDrawn = [&] { return drawn = 0, CountTriangles(), drawn; };
  EXPECT_EQ(countDrawn(), 2);
  list.SetAnchoredPosition({0, -5000 - 75});
  EXPECT_EQ(countDrawn(), 3);
  Box("sash", {0, 0, 10, 6000}, &rows[0]->GetNode());
  EXPECT_EQ(countDrawn(), 4) << "something that belongs to it reaches into view";
  // Row 51 goes. Row 99 now lies at 5050 to 5150, and row 98, blown up to a height of 20000 around
  // 9850, reaches the view as well: 4 - 1 + 2 = 5.
  rows[51]->GetNode().SetActive(false);
  rows[99]->SetAnchoredPosition({0, 5100});
  rows[98]->GetNode().SetLocalScale(200);
  EXPECT_EQ(countDrawn(), 5);
}

TEST_F(GraphicTest, AListFadesOutWhereItGoesOnBeyondItsEdge) {
  RectTransform& view = Box("view", {0, 0, 200, 300});
  RectTransform& content = Box("content", {0, 0, 200, 300}, &view.GetNode());
  Box("held", {0, 0, 200, 300}, &view.GetNode());
  view.GetNode().Add<ScrollRect>()->content = &content;
  view.GetNode().Add<RectMask>();
  const auto fading = [&] {
    CountTriangles();
    return std::ranges::count_if(list.Vertices(),
                                 [](const Vertex& corner) { return corner.color >> 24 < 255; });
  };
  EXPECT_EQ(fading(), 0) << "all of it is in sight";
  // Now the content reaches from -100 to 400, 100 beyond either edge of the view.
  content.SetSize({200, 500});
  content.SetAnchoredPosition({0, -100});
  EXPECT_EQ(fading(), 4) << "two corners at either edge, and none of what lies over the list";
}

TEST_F(GraphicTest, NothingInViewIsEverPassedOver) {
  struct Seen : Counted {
    bool isDrawn = false;
    void Draw(DrawList&, float) override { isDrawn = true; }
  };
  // A fixed seed, so that a round that fails does so again on the next run.
  std::minstd_rand random(7);
  auto pick = [&](int count) { return int(random() % unsigned(count)); };
  // Entries turn null when their node is destroyed and are taken out as the next round begins. The
  // canvas's own node is spared by the switch below, so there is always one to pick.
  std::vector<Ref<Node>> nodes{&canvas->GetNode()};
  const Rect view{0, 0, 1080, 1920};
  for (int round = 0; round < 3000; ++round) {
    std::erase_if(nodes, [](const Ref<Node>& node) { return !node; });
    Node& node = *nodes[size_t(pick(int(nodes.size())))];
    Node& other = *nodes[size_t(pick(int(nodes.size())))];
    const bool isTop = &node == &canvas->GetNode();
    // The canvas only gets children. Below 60 nodes, 5 picks of 14 add one; from 60 on the picks
    // end at 8, so nodes are changed or destroyed but none is added.
    switch (isTop ? 9 : pick(nodes.size() < 60 ? 14 : 9)) {
      case 0:
      case 1:
        node.SetLocalPosition({float(pick(6000) - 3000), float(pick(6000) - 3000)});
        break;
      case 2:
        node.SetActive(!node.IsActive());
        break;
      case 3:
        node.SetLocalScale(float(pick(3)) * 0.3f + 0.5f);
        break;
      case 4:
        node.SetLocalAngle(float(pick(4)) * 30);
        break;
      case 5:
        RectTransform::Ensure(node).SetSize({float(pick(400)), float(pick(400))});
        break;
      case 6:
        RectTransform::Ensure(node).SetAnchors({0, 0}, {1, 1});
        break;
      case 7:
        // A node put under its own descendant would close a loop in the tree.
        if (!other.IsChildOf(node)) node.SetParent(&other, pick(2) == 0);
        break;
      case 8:
        if (pick(5) == 0) node.Destroy();
        break;
      default:
        Node* child = Node::Create("node", &node, pick(5) > 0);
        if (pick(4) > 0) child->Add<Seen>();
        if (pick(40) > 0) RectTransform::Ensure(*child);
        nodes.push_back(child);
    }

    for (Seen* seen : canvas->GetNode().AllInChildren<Seen>()) seen->isDrawn = false;
    CountTriangles();
    for (Seen* seen : canvas->GetNode().AllInChildren<Seen>()) {
      const Rect& rect = seen->Rectangle().LocalRect();
      if (rect.width <= 0 || rect.height <= 0) continue;
      // This is the upright box around the rect, so a turned one counts as in view as soon as its
      // box does. Drawing too much passes; only leaving out something in view fails.
      const Rect box = WorldBounds(seen->GetNode().World(), rect);
      const bool inView = box.x < view.Right() && box.Right() > 0 && box.y < view.Top() && box.Top() > 0;
      ASSERT_TRUE(seen->isDrawn || !inView) << "round " << round;
    }
  }
}

}  // namespace
