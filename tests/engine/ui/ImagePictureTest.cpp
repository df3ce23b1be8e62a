/*
 * Draws images in their various modes and checks the pixels. The first test lays out a sheet of
 * sprites, fills, masks and a darkened strip and hands it to the page's Expect as one picture; the
 * second reads single pixels to see how nested groups fade. Both build a canvas of their own on an
 * OffscreenPage, and places have to be settled before a picture is taken. Each calls
 * InterfacePage::Forget before and after.
 */
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteMask.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "support/InterfacePage.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

// A frame with a red lower left and a green upper right corner. Its empty edges, 10 pixels on the left and 20
// at the top, are cut off, and what lies beside it in its picture is black.
Asset<Sprite> Frame() {
  // Rows count from the top here, so y >= 40 is the lower part. The sprite is the upper left 70 by
  // 60 of the picture; the black beside it would show up if too much were sampled.
  Picture picture(80, 80, {0, 0, 0, 255});
  for (int y = 0; y < 60; ++y) {
    for (int x = 0; x < 70; ++x) {
      const bool edge = x < 10 || y < 10 || x >= 60 || y >= 50;
      picture.At(x, y) = edge ? Picture::Pixel{39, 64, 107, 255} : Picture::Pixel{255, 215, 106, 255};
      if (x < 20 && y >= 40) picture.At(x, y) = {238, 63, 80, 255};
      if (x >= 50 && y < 20) picture.At(x, y) = {72, 181, 44, 255};
    }
  }
  Content::AddBuiltIn("pictures/Frame", picture.ToPng());
  // The borders are measured on the full 80 by 80, cut edges included: left is 10 cut and 20 of
  // red, top is 20 cut and 20 of green. Bottom and right have nothing cut, so 20 is just the
  // coloured corner.
  Content::AddBuiltIn("sprites/Frame", SpriteData{.picture = "Frame",
                                                  .width = 70,
                                                  .height = 60,
                                                  .fullWidth = 80,
                                                  .fullHeight = 80,
                                                  .cutLeft = 10,
                                                  .cutTop = 20,
                                                  .left = 30,
                                                  .bottom = 20,
                                                  .right = 20,
                                                  .top = 40}
                                           .Encode());
  return Load<Sprite>("Frame");
}

TEST(ImagePicture, EveryWayToShowASprite) {
  tests::InterfacePage::Forget();
  Content::Reset();
  tests::OffscreenPage page(540, 540);
  auto* canvas = Node::Create("Canvas")->Add<Canvas>();
  canvas->referenceSize = {1080, 1080};
  auto* ground = Node::Create("Ground", &canvas->GetNode())->Add<Image>();
  ground->color = Color::Hex(0xBFF0FF);
  ground->Rectangle().FillParent();
  int count = 0;
  // Sets images in rows of five from the upper left corner, 210 apart. The eighth, with count at
  // 7, comes to x = 2 * 210 + 120 = 540 and y = -210 - 120 = -330. It returns the image so that
  // the caller can set what is special about it.
  auto show = [&](ImageType type, Vec2 size = {160, 160}) {
    auto* image = Node::Create("Image", &canvas->GetNode())->Add<Image>();
    image->sprite = Frame();
    image->type = type;
    image->Rectangle().SetAnchors({0, 1});
    image->Rectangle().SetSize(size);
    image->Rectangle().SetAnchoredPosition({float(count % 5) * 210 + 120, -float(count / 5) * 210 - 120});
    ++count;
    return image;
  };
  show(ImageType::Simple);
  show(ImageType::Simple, {180, 120})->preserveAspect = true;
  show(ImageType::Sliced, {190, 190});
  show(ImageType::Sliced, {190, 190})->fillCenter = false;
  // At a height of 40 the upper and lower borders, 40 and 20, no longer fit.
  show(ImageType::Sliced, {190, 40});
  show(ImageType::Tiled, {190, 190});
  show(ImageType::Simple)->GetNode().SetLocalAngle(30);
  auto* mask = show(ImageType::Simple);
  mask->GetNode().Add<RectMask>();
  auto* inner = Node::Create("Inner", &mask->GetNode())->Add<Image>();
  inner->color = Color::Hex(0xF0568A, 0.7f);
  inner->GetNode().SetLocalAngle(45);
  // Turned by 45 degrees, a square of 150 is about 212 across, so its corners stick out of the
  // mask's 160 and have to be cut.
  inner->Rectangle().SetSize({150, 150});
  show(ImageType::Simple)->sprite = nullptr;  // as one that is missing: nothing to see

  struct Fill {
    FillMethod method;
    FillOrigin origin;
    bool clockwise;
    float amount;
  };
  // The radial methods come twice, with another origin, direction and amount, since each of these
  // changes which part is left.
  for (const Fill& fill : {Fill{FillMethod::Horizontal, FillOrigin::Right, true, 0.7f},
                           Fill{FillMethod::Vertical, FillOrigin::Bottom, true, 0.7f},
                           Fill{FillMethod::Radial360, FillOrigin::Top, true, 0.3f},
                           Fill{FillMethod::Radial360, FillOrigin::Left, false, 0.8f},
                           Fill{FillMethod::Radial180, FillOrigin::Bottom, true, 0.5f},
                           Fill{FillMethod::Radial180, FillOrigin::Right, false, 0.35f},
                           Fill{FillMethod::Radial90, FillOrigin::BottomLeft, true, 0.5f},
                           Fill{FillMethod::Radial90, FillOrigin::TopRight, false, 0.75f}}) {
    Image* image = show(ImageType::Filled);
    image->fillMethod = fill.method;
    image->fillOrigin = fill.origin;
    image->fillClockwise = fill.clockwise;
    image->fillAmount = fill.amount;
  }

  // A canvas of its own in the same tree, dark but for a hole in the shape of a sprite.
  auto* dark = Node::Create("Dark", &canvas->GetNode())->Add<Canvas>();
  dark->overrideSorting = true;
  dark->sortingOrder = 1;
  // The strip along the lower edge, 230 high, is dark except where the mask below lies. The mask's
  // middle is 400 under that of the canvas, so 540 - 400 = 140 above the edge and inside the
  // strip.
  dark->maskInteraction = MaskInteraction::VisibleOutsideMask;
  dark->Rectangle().SetAnchors({0, 0}, {1, 0});
  dark->Rectangle().SetOffsets({0, 0}, {0, 230});
  auto* shade = Node::Create("Shade", &dark->GetNode())->Add<Image>();
  shade->color = Color::Hex(0x10254B, 0.69f);
  shade->Rectangle().FillParent();
  auto* hole = Node::Create("Hole", &canvas->GetNode())->Add<SpriteMask>();
  hole->sprite = Frame();
  hole->GetNode().SetLayer(Canvas::OverlayLayer);
  hole->GetNode().SetLocalPosition({0, -400});
  hole->GetNode().SetLocalScale(200);

  // No Loop::RunFrame comes here as in the next test, so the layout is settled by hand.
  Layout::Settle();
  page.Expect("Images");
  tests::InterfacePage::Forget();
  Content::Reset();
}

TEST(ImagePicture, WhatFadesTogetherIsSeenThroughAsAWhole) {
  tests::InterfacePage::Forget();
  tests::OffscreenPage page(100, 100);
  auto* canvas = Node::Create("Canvas")->Add<Canvas>();
  canvas->referenceSize = {100, 100};
  auto box = [](const char* name, Node& parent, Vec2 at, uint32_t color) {
    auto* image = Node::Create(name, &parent)->Add<Image>();
    image->color = Color::Hex(color);
    image->Rectangle().SetSize({40, 40});
    image->Rectangle().SetAnchoredPosition(at);
    return image;
  };
  Node* window = Node::Create("Window", &canvas->GetNode());
  window->Add<CanvasGroup>()->alpha = 0.5f;
  box("Card", *window, {0, 0}, 0xFF0000);
  auto* button = box("Button", *window, {20, 20}, 0x0000FF);
  button->GetNode().Add<CanvasGroup>()->alpha = 0.5f;
  // RunFrame lays out through this hook, so it has to be set first.
  Loop::Parts().layout = &Layout::Settle;
  Loop::RunFrame(0.016);
  const Picture seen = Drawing::Capture();
  // Rows of a picture count from the top, places on the canvas from the bottom: a height of 60 is
  // row 39.
  auto at = [&](int x, int y) { return seen.At(x, 99 - y); };
  auto isNear = [](Picture::Pixel a, int r, int b) { return std::abs(a.r - r) < 3 && std::abs(a.b - b) < 3; };
  EXPECT_TRUE(isNear(at(40, 40), 128, 0)) << "the card over black";
  // The card covers 30 to 70 and the button 50 to 90, so both lie here. Inside the window the
  // button at half gives 128 red and 128 blue, and the window at half makes that 64 and 64. Were
  // each faded alone, the red of the card would shine through at 96.
  EXPECT_TRUE(isNear(at(60, 60), 64, 64))
      << "the button, half seen through, over the card, and both over black";
  EXPECT_TRUE(isNear(at(80, 80), 0, 64)) << "the button alone";
  EXPECT_TRUE(isNear(at(20, 20), 0, 0));

  // As a task does, between two layouts.
  box("Late", canvas->GetNode(), {}, 0x0000FF)->Rectangle().FillParent();
  // No frame has run since the box was made. Its 40 by 40 in the middle would not reach this
  // corner, so blue here means that the stretched size was laid out for the capture.
  EXPECT_EQ(Drawing::Capture().At(2, 2).b, 255) << "a picture is taken of what is laid out";
  tests::InterfacePage::Forget();
}

}  // namespace
