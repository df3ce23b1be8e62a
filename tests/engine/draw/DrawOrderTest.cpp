/*
 * Checks in what order renderers are drawn, how their quads are merged into batches, and how
 * cameras map the screen to the world. The order tests use renderers that write down their names
 * instead of painting, and compare the resulting sequence. The batch tests feed a draw list
 * directly and look at what Finish returns. Scene and loop are global, so tests that create nodes
 * reset them.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteMask.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"
#include "engine/window/Window.h"

namespace {

using namespace engine;

struct Marked : Renderer {
  std::vector<std::string>* drawn;
  void Draw(DrawList&) override { drawn->push_back(GetNode().Name()); }
  Rect Bounds() const override { return {}; }
};

struct DrawOrderTest : testing::Test {
  void SetUp() override { Loop::Reset(); }
  void TearDown() override { Loop::Reset(); }

  Marked* Add(const char* name, SortingLayer layer, int order, Node* parent = nullptr) {
    auto* renderer = Node::Create(name, parent)->Add<Marked>();
    renderer->sortingLayer = layer;
    renderer->sortingOrder = order;
    renderer->drawn = &m_drawn;
    return renderer;
  }
  std::string Drawn(const ObjectFilter& filter = {}, uint32_t cameraLayers = ~0u) {
    m_drawn.clear();
    DrawList list;
    list.Start({-10, -10, 20, 20}, 100);
    // Settle comes before Draw, so that nodes added, moved or regrouped since the last call are
    // taken in.
    DrawOrder::Settle();
    DrawOrder::Draw(list, filter, cameraLayers);
    std::string names;
    for (const std::string& name : m_drawn) names += name + " ";
    return names;
  }
  std::vector<std::string> m_drawn;
};

TEST_F(DrawOrderTest, LayerThenOrderThenDistanceThenWhoCameFirst) {
  Add("effect", "Effect", -5);
  Add("second", "Block", 3);
  Add("third", "Block", 3);
  Add("far", "Block", 3)->GetNode().SetLocalPosition({0, 0, 2});
  Add("low", "Block", -32768);
  Add("high", "Block", 32767);
  Add("plain", {}, 900);
  // "plain" has the order 900 but lies in the default layer, which comes before Block. Among the
  // three with order 3 the farthest is drawn first, the other two in order of creation. The
  // extreme values must not wrap around in the sort key.
  EXPECT_EQ(Drawn(), "plain low far second third high effect ");
}

TEST_F(DrawOrderTest, ManyAreSortedLikeFew) {
  std::vector<std::pair<int, int>> expected;
  for (int i = 0; i < 2000; ++i) {
    // Scatters the orders between -2500 and 2502: 0 gives -2500, 1 gives 416, 2 gives -1671. As
    // 5003 is prime and i stays below it, no two are the same.
    const int order = i * 7919 % 5003 - 2500;
    Add(std::to_string(i).c_str(), "Block", order);
    expected.emplace_back(order, i);
  }
  std::sort(expected.begin(), expected.end());
  std::string names;
  for (const auto& each : expected) names += std::to_string(each.second) + " ";
  EXPECT_EQ(Drawn(), names);
}

TEST_F(DrawOrderTest, AGroupIsDrawnTogetherAtItsOwnPlace) {
  Add("below", "Block", 0);
  Add("above", "Block", 10);
  Node* box = Node::Create("box");
  auto* group = box->Add<SortingGroup>();
  group->sortingLayer = "Block";
  group->sortingOrder = 5;
  Add("lid", "Effect", 9, box);
  Add("floor", "Default", -9, box);
  Node* inner = Node::Create("inner", box);
  inner->Add<SortingGroup>()->sortingLayer = "Block";
  Marked* gem = Add("gem", "UITop", 0, inner);
  // From outside, the box counts as one thing in Block at 5, between 0 and 10. Layers of its
  // members only sort them among themselves: floor in Default, the inner group in Block, lid in
  // Effect. UITop can't lift the gem out of its group.
  EXPECT_EQ(Drawn(), "below floor gem lid above ");

  gem->GetNode().SetParent(nullptr);
  EXPECT_EQ(Drawn(), "below floor lid above gem ");
  // Without the group its members compete with everything else, so "floor" in Default at -9 falls
  // to the very front.
  group->SetEnabled(false);
  EXPECT_EQ(Drawn(), "floor below above lid gem ");
}

TEST_F(DrawOrderTest, AFilterChoosesByLayerRangeAndMaterial) {
  Add("board", "Block", 0)->GetNode().SetLayer(3);
  Add("window", "UI", 0);
  auto rippling = std::make_shared<Material>();
  rippling->pass = "Ripple";
  Add("ripple", "Effect", 0)->material = rippling;
  Add("marked", "Effect", 0)->renderingLayers = 2;
  // "ripple" is missing although its layer is allowed: a material with a pass of its own is drawn
  // only when the filter asks for that pass.
  EXPECT_EQ(Drawn({}, ~(1u << 3)), "marked window ");
  // The layers named in the filter replace those of the camera, which here sees none.
  EXPECT_EQ(Drawn({.nodeLayers = 1u << 3}, 0), "board ");
  EXPECT_EQ(Drawn({.materialPass = "Ripple"}), "ripple ");
  EXPECT_EQ(Drawn({.renderingLayers = ~2u, .lastSortingLayer = SortingLayer("Effect").Value()}), "board ");
}

TEST_F(DrawOrderTest, OneThatFailsLeavesNothingOpen) {
  struct Faulty : Renderer {
    void Draw(DrawList& list) override {
      list.PushClip({0, 0, 1, 1});
      throw std::runtime_error("no paint");
    }
    Rect Bounds() const override { return {}; }
  };
  Node::Create("faulty")->Add<Faulty>();
  LogCapture log;
  DrawList list;
  list.Start({-10, -10, 20, 20}, 100);
  DrawOrder::Settle();
  DrawOrder::Draw(list, {}, ~0u);
  EXPECT_TRUE(log.Has("no paint"));
  // The clip pushed before the exception has been taken off again, so there is nothing left to
  // pop.
  EXPECT_THROW(list.PopClip(), std::logic_error);
}

// ---------------------------------------------------------------- batches

struct DrawListTest : testing::Test {
  void SetUp() override { m_list.Start({0, 0, 100, 100}, 1); }
  void Quad(const Texture& texture, float x, float y) {
    const Vertex corners[] = {{{x, y}}, {{x, y + 1}}, {{x + 1, y + 1}}, {{x + 1, y}}};
    m_list.AddQuads(corners, texture);
  }
  DrawList m_list;
  // The two textures look alike, but they are separate objects and so can't share a batch.
  std::shared_ptr<Texture> m_icons = Texture::Create(Picture(4, 4)),
                           m_letters = Texture::Create(Picture(4, 4));
};

TEST_F(DrawListTest, RowsOfIconsAndLettersAreDrawnInTwoCalls) {
  // Icons cover x from 1 to 2 and letters from 3 to 4. As they never overlap, the alternating
  // calls may be reordered into one batch per texture, each with 20 quads of 6 indices.
  for (float row = 0; row < 20; ++row) Quad(*m_icons, 1, row * 2), Quad(*m_letters, 3, row * 2);
  const auto batches = m_list.Finish();
  ASSERT_EQ(batches.size(), 2u);
  EXPECT_EQ(batches[0].indexCount, 20u * 6);
}

TEST_F(DrawListTest, WhatLiesOnTopStaysOnTop) {
  // Each quad overlaps the one before it. Moving the second icon into the first batch would put it
  // under the letter, so three batches remain.
  Quad(*m_icons, 1, 1), Quad(*m_letters, 1.5f, 1), Quad(*m_icons, 1.8f, 1);
  EXPECT_EQ(m_list.Finish().size(), 3u);
}

TEST_F(DrawListTest, ClipsNarrowEachOtherAndHideWhatLiesOutside) {
  m_list.PushClip({10, 10, 20, 20});
  m_list.PushClip({25, 0, 20, 20});
  Quad(*m_icons, 12, 12);
  Quad(*m_icons, 26, 12);
  m_list.PopClip();
  m_list.PopClip();
  const auto batches = m_list.Finish();
  ASSERT_EQ(batches.size(), 1u);
  EXPECT_EQ(batches[0].indexCount, 6u);
  // The clips span x 10 to 30 and 25 to 45, y 10 to 30 and 0 to 20, and share x 25 to 30, y 10 to
  // 20. The quad at 12 lies outside and is dropped; the one at 26 is kept. A batch refers to its
  // clip by index, which holds after the pops.
  EXPECT_EQ(m_list.Clips()[size_t(batches[0].clip)], (Rect{25, 10, 5, 10}));
}

// ---------------------------------------------------------------- cameras

TEST(CameraTest, TurnsScreenPointsIntoPlacesAndBack) {
  Loop::Reset();
  Window::SetSize({1080, 1920});
  auto* base = Node::Create("main")->Add<Camera>();
  base->viewport = {0, 0.5f, 1, 0.5f};
  Node* node = Node::Create("overlay");
  node->SetLocalPosition({3, 4, -10});
  auto* camera = node->Add<Camera>();
  camera->type = CameraType::Overlay;
  camera->orthographicSize = 4.8f;
  EXPECT_EQ(camera->BaseCamera(), nullptr);
  // The size is half the height, so the view is 9.6 high and 9.6 * 1080 / 1920 = 5.4 wide.
  EXPECT_NEAR(camera->View().width, 5.4f, 1e-4) << "alone it would fill the window";

  base->stack.push_back(camera);
  EXPECT_EQ(camera->BaseCamera(), base);
  // In a stack the overlay takes over the base's upper half of the window. That is 1080 by 960, so
  // the view widens to 9.6 * 1080 / 960 = 10.8, half of which is the 5.4 below.
  EXPECT_EQ(camera->PixelRect(), (Rect{0, 960, 1080, 960}));
  const Vec3 corner = camera->ScreenToWorldPoint({0, 960, 10});
  EXPECT_NEAR(corner.x, 3 - 5.4f, 1e-4);
  EXPECT_NEAR(corner.y, 4 - 4.8f, 1e-4);
  EXPECT_NEAR(corner.z, 0, 1e-4);
  const Vec3 middle = camera->WorldToScreenPoint({3, 4, 0});
  EXPECT_NEAR(middle.x, 540, 1e-2);
  EXPECT_NEAR(middle.y, 1440, 1e-2);
  EXPECT_NEAR(middle.z, 10, 1e-4);
  const Vec3 quarter = camera->WorldToViewportPoint({3, 1.6f, 0});
  // The view begins at y = 4 - 4.8 = -0.8, so 1.6 lies 2.4 above its lower edge, and 2.4 / 9.6 =
  // 0.25.
  EXPECT_NEAR(quarter.y, 0.25f, 1e-4);
  Loop::Reset();
}

}  // namespace
