/*
 * Checks the vertices that an image yields once gray, tint or mirror effects sit on its node, and
 * the helper nodes that the mirror of a sprite makes. The image tests ask Image::Mesh() anew after
 * a change and need no loop step, whereas the sprite test has to run steps before the child nodes
 * follow the mirror type. Shared state lies in the loop, which is reset before and after each
 * test.
 */
#include <gtest/gtest.h>

#include "core/effects/GrayEffect.h"
#include "core/effects/Mirror.h"
#include "core/effects/SpriteMirror.h"
#include "core/effects/UIColorEffect.h"
#include "engine/loop/Loop.h"

namespace {

using namespace engine;

struct EffectsTest : testing::Test {
  void SetUp() override { Loop::Reset(); }
  void TearDown() override { Loop::Reset(); }

  // An image of 200 × 100 with its lower left corner at (0, 0).
  Image& MakeImage() {
    Node* node = Node::Create("Image");
    auto* image = node->Add<Image>();
    image->Rectangle().SetPivot({0, 0});
    image->Rectangle().SetSize({200, 100});
    return *image;
  }
  // Red lies in the lowest byte and alpha in the highest, so Bytes(76, 76, 76, 128) is 0x804C4C4C.
  static uint32_t Bytes(int r, int g, int b, int a) { return uint32_t(r | g << 8 | b << 16 | a << 24); }
  // The vertex at first seeds both corners, so count must be at least 1 and the range must lie
  // within the mesh.
  static Rect BoundsOf(const GraphicMesh& mesh, size_t first, size_t count) {
    Vec2 low = mesh.vertices[first].position.XY(), high = low;
    for (size_t i = first; i < first + count; ++i) {
      Vec3 at = mesh.vertices[i].position;
      low = {std::min(low.x, at.x), std::min(low.y, at.y)},
      high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }
};

TEST_F(EffectsTest, GrayIsAsBrightAsTheColour) {
  Image& image = MakeImage();
  auto* gray = image.GetNode().Add<core::GrayEffect>();
  image.color = Color{1, 0, 0, 128 / 255.0f};
  // With IsGray off the half transparent red isn't in the vertices at all: they are opaque white.
  EXPECT_EQ(image.Mesh().vertices[0].color, Bytes(255, 255, 255, 255));
  gray->IsGray = true;
  // Red has a weight of 0.299 in the usual brightness formula, and 0.299 × 255 is about 76. Alpha
  // is kept.
  EXPECT_EQ(image.Mesh().vertices[0].color, Bytes(76, 76, 76, 128));
}

TEST_F(EffectsTest, BrightnessAndTintAddUp) {
  Image& image = MakeImage();
  auto* effect = image.GetNode().Add<core::UIColorEffect>();
  image.color = Color::Hex(0x6464C8);
  effect->EnableBrightness = true;
  effect->SetBrightness(1.005f);
  // So small a step away from 1 doesn't count, and 3 below is cut to the upper bound 2.
  EXPECT_EQ(effect->Brightness(), 1);
  effect->SetBrightness(3);
  EXPECT_EQ(effect->Brightness(), 2);
  // Brightness 2 doubles each channel: 100 gives 200, while 200 would give 400 and stops at 255.
  EXPECT_EQ(image.Mesh().vertices[0].color, Bytes(200, 200, 255, 255));
  effect->SetAlpha(-1);
  EXPECT_EQ(image.Mesh().vertices[0].color, Bytes(200, 200, 255, 0));
  effect->SetEnabled(false);
  EXPECT_EQ(image.Mesh().vertices[0].color, Bytes(100, 100, 200, 255));
}

TEST_F(EffectsTest, AnImageIsCompletedByItsMirrorImages) {
  Image& image = MakeImage();
  auto* mirror = image.GetNode().Add<core::Mirror>();
  const GraphicMesh* mesh = &image.Mesh();
  ASSERT_EQ(mesh->vertices.size(), 8u);
  EXPECT_EQ(BoundsOf(*mesh, 0, 4), (Rect{0, 0, 100, 100}));
  EXPECT_EQ(BoundsOf(*mesh, 4, 4), (Rect{100, 0, 100, 100}));
  // The seam shows the same edge of the picture from both sides.
  for (const Vertex& vertex : mesh->vertices) EXPECT_EQ(vertex.uv.x > 0.5f, vertex.position.x == 100);

  mirror->mirrorType = core::MirrorType::QuarterLeftTop;
  mesh = &image.Mesh();
  ASSERT_EQ(mesh->vertices.size(), 16u);
  // The picture itself takes the upper left quarter. Vertices 4 to 7 are the quarter below it, and
  // 8 to 15 are the right half with two more images.
  EXPECT_EQ(BoundsOf(*mesh, 0, 4), (Rect{0, 50, 100, 50}));
  EXPECT_EQ(BoundsOf(*mesh, 4, 4), (Rect{0, 0, 100, 50}));
  EXPECT_EQ(BoundsOf(*mesh, 8, 8), (Rect{100, 0, 100, 100}));
}

TEST_F(EffectsTest, ASpriteIsCompletedByItsMirrorImages) {
  Picture picture(200, 100);
  Node* node = Node::Create("Gate");
  auto* sprite = node->Add<SpriteRenderer>();
  // 2 × 1 units, pivot at the left edge.
  sprite->sprite = Sprite::Create(Texture::Create(picture), {}, {0, 0.5f});
  auto* mirror = node->Add<core::SpriteMirror>();
  mirror->mirrorType = core::SpriteMirrorType::Both;
  Loop::RunSteps(1);
  ASSERT_EQ(node->ChildCount(), 3);
  auto* across = node->Find("Gate_MirrorH")->Get<SpriteRenderer>();
  EXPECT_TRUE(across->flipX && !across->flipY);
  // The original covers x from 0 to 2. A copy flipped about its left pivot reaches 2 units to the
  // left of x = 4, so it fills 2 to 4.
  EXPECT_EQ(across->GetNode().LocalPosition(), Vec3(4, 0));
  EXPECT_EQ(node->Find("Gate_MirrorD")->LocalPosition(), Vec3(4, 1));

  mirror->mirrorType = core::SpriteMirrorType::Vertical;
  // The three copies of Both must shrink to the single one that Vertical needs.
  Loop::RunSteps(2);
  ASSERT_EQ(node->ChildCount(), 1);
  mirror->SetEnabled(false);
  Loop::RunSteps(1);
  EXPECT_EQ(node->ChildCount(), 0);
}

}  // namespace
