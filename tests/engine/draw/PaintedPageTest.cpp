/*
 * Checks that leaving out hidden or empty parts saves painting without changing what is seen. The
 * fixture fills the page with red, the tests lay solid, transparent, masked or dark things over
 * it, and CountPainted then tells how often a point was painted on average. It is read after the
 * picture it speaks of has been drawn. The tests with dark sheets draw live frames instead and
 * watch how soon, and how often, what lies behind is renewed.
 */
#include <gtest/gtest.h>

#include <functional>

#include "engine/base/JsonFields.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/Painted.h"
#include "engine/draw/SheetShape.h"
#include "engine/draw/SpriteMask.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "support/Pictures.h"

namespace {

using namespace engine;
using Pixel = Picture::Pixel;

constexpr Pixel kRedPixel{255, 0, 0, 255}, kBluePixel{0, 0, 255, 255};

// A red meadow that fills the window, 24 x 16 units, and what is laid over it.
struct PaintedPageTest : testing::Test {
  void SetUp() override {
    Loop::Reset();
    m_camera = AddCamera();
    m_below = Show({0, 0}, {24, 16}, kRedPixel);
  }
  void TearDown() override { Loop::Reset(); }

  static Camera* AddCamera() {
    Node* node = Node::Create("camera");
    node->SetPosition({12, 8});
    auto* camera = node->Add<Camera>();
    camera->orthographicSize = 8;
    return camera;
  }
  static SpriteRenderer* Show(Vec2 at, Vec2 size, Pixel color) {
    auto* renderer = Node::Create("sprite")->Add<SpriteRenderer>();
    renderer->GetNode().SetPosition(at);
    renderer->GetNode().SetLocalScale({size.x, size.y, 1});
    // Eight pixels at eight per unit make one unit with its pivot at the lower left, so the scale
    // set above is the size in units.
    renderer->sprite = Sprite::Create(Texture::Create(Picture(8, 8, color)), {}, {0, 0}, 8);
    return renderer;
  }
  // Black at 0.8 leaves a fifth of what lies behind it: 255 becomes 51, and 10 behind two such
  // sheets.
  static SpriteRenderer* ShowDark() {
    SpriteRenderer* sheet = Show({0, 0}, {24, 16}, {0, 0, 0, 255});
    sheet->color.a = 0.8f;
    return sheet;
  }
  // Moves the sprite to layer 1, which only the new overlay camera sees, and limits the lower
  // camera to layer 0, so that it isn't drawn twice.
  void MoveToCameraAbove(SpriteRenderer& renderer) {
    Camera* above = AddCamera();
    above->type = CameraType::Overlay;
    above->cullingMask = 2;
    m_camera->cullingMask = 1;
    m_camera->stack = {above};
    renderer.GetNode().SetLayer(1);
  }
  static Pixel At(const Picture& picture, Vec2 at) {
    return picture.At(int(at.x * 10), picture.Height() - 1 - int(at.y * 10));
  }

  tests::OffscreenPage m_page{240, 160};
  Camera* m_camera = nullptr;
  SpriteRenderer* m_below = nullptr;
};

TEST_F(PaintedPageTest, WhatLiesUnderSomethingSolidIsNotPainted) {
  constexpr Vec2 kAll{24, 16};
  // The times are averages over the page of 24 by 16 units. A card of 12 by 8 covers a quarter of
  // it: solid, it gives 0.75 for the red around it and 0.25 for itself, thus 1.
  const struct {
    const char* what;
    double times;  // that each point is painted
    std::function<void()> lay;
    Pixel middle = kBluePixel, corner = kBluePixel;
  } cases[] = {
      {"a page over all", 1,
       [&] {
         Show({0, 0}, kAll, kBluePixel);
       }},
      {"two halves of a page", 1,
       [&] {
         Show({0, 0}, {12, 16}, kBluePixel), Show({12, 0}, {12, 16}, kBluePixel);
       }},
      {"a card", 1,
       [&] {
         Show({6, 4}, {12, 8}, kBluePixel);
       },
       kBluePixel, kRedPixel},
      {"a card halfway out", 1,
       [&] {
         Show({6, -8}, {12, 17}, kBluePixel);
       },
       kBluePixel, kRedPixel},
      {"a page above the camera's", 1,
       [&] {
         MoveToCameraAbove(*Show({0, 0}, kAll, kBluePixel));
       }},
      {"a page one can see through",
       2,
       [&] {
         Show({0, 0}, kAll, {0, 0, 255, 128});
       },
       {127, 0, 128, 255},
       {127, 0, 128, 255}},
      {"a page that fades",
       2,
       [&] {
         Show({0, 0}, kAll, kBluePixel)->color.a = 0.5f;
       },
       {127, 0, 128, 255},
       {127, 0, 128, 255}},
      {"light",
       2,
       [&] {
         Show({0, 0}, kAll, kBluePixel)->material = std::make_shared<Material>("Sprite", Blend::Add);
       },
       {255, 0, 255, 255},
       {255, 0, 255, 255}},
      {"a page with a mask", 2.25,
       [&] {
         // A page cut by a mask hides nothing for certain, so red and blue are both painted
         // everywhere, and the mask adds its quarter: 1 + 1 + 0.25.
         Show({0, 0}, kAll, kBluePixel)->maskInteraction = MaskInteraction::VisibleInsideMask;
         Node* hole = Node::Create("mask");
         hole->SetPosition({6, 4});
         hole->SetLocalScale({12, 8, 1});
         hole->Add<SpriteMask>()->sprite = m_below->sprite;
       },
       kBluePixel, kRedPixel},
      {"a dark sheet, behind which all is painted on a quarter of the points",
       1.5,
       [&] { ShowDark(); },
       {51, 0, 0, 255},
       {51, 0, 0, 255}},
      {"a card between two dark sheets",
       2,
       [&] {
         ShowDark();
         Show({6, 4}, {12, 8}, kBluePixel);
         ShowDark();
       },
       {0, 0, 51, 255},
       {10, 0, 0, 255}},
      {"a dark sheet of a camera above",
       1.5,
       [&] { MoveToCameraAbove(*ShowDark()); },
       {51, 0, 0, 255},
       {51, 0, 0, 255}},
      {"a page over a dark sheet", 1,
       [&] {
         ShowDark();
         Show({0, 0}, kAll, kBluePixel);
       }},
      {"light that turns behind a card",
       1.75,
       [&] {
         // Turned by 45 degrees, the square stands on its corner at (12, -27) and still covers the
         // whole page. Red and light are both painted on the three quarters beside the card: 2 *
         // 0.75 + 0.25 = 1.75.
         SpriteRenderer* light = Show({12, -27}, {50, 50}, {0, 255, 0, 128});
         light->GetNode().SetLocalAngle(45);
         Show({6, 4}, {12, 8}, kBluePixel);
       },
       kBluePixel,
       {127, 128, 0, 255}},
      {"a page that nobody sees", 1,
       [&] {
         Show({0, 0}, kAll, kBluePixel)->color.a = 0;
       },
       kRedPixel, kRedPixel},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    // Each case starts again from the red page alone. The cases reach m_below through the fixture,
    // so they find the new one that SetUp makes.
    TearDown();
    SetUp();
    each.lay();
    const Picture seen = Drawing::Capture();
    // (12, 8) lies within each card, (1, 15) beside it.
    for (const auto& [at, wanted] : {std::pair(Vec2{12, 8}, each.middle), {Vec2{1, 15}, each.corner}}) {
      const Pixel pixel = At(seen, at);
      EXPECT_NEAR(pixel.r, wanted.r, 2);
      EXPECT_NEAR(pixel.b, wanted.b, 2);
    }
    EXPECT_NEAR(CountPainted().times, each.times, 0.01);
  }
}

TEST_F(PaintedPageTest, WhatMovesBehindADarkSheetIsSeenThereSoonAndThenAllRests) {
  ShowDark();
  Drawing::DrawFrame();
  // Reads a single point, one unit from the left edge and halfway up, out of what was drawn last.
  const auto redAtLeft = [] { return ReadPicture(0, {10, 80, 1, 1}).At(0, 0).r; };
  EXPECT_NEAR(redAtLeft(), 51, 2);
  // The left half is now without the meadow, so its red has to fall from 51 to 0.
  m_below->GetNode().SetPosition({12, 0});
  // What lies behind the sheet may be renewed some frames late, so this draws on until the
  // condition ends. After five seconds it gives up, and the checks behind it then fail instead of
  // the test hanging.
  const auto drawWhile = [](auto condition) {
    for (const double start = Time::Real(); condition() && Time::Real() < start + 5;) {
      Drawing::DrawFrame();
      Gpu::Get().WaitForLastFrame();
    }
  };
  drawWhile([&] { return redAtLeft() > 0; });
  EXPECT_EQ(redAtLeft(), 0);
  Drawing::DrawFrame();
  drawWhile(&Drawing::HasChanged);
  EXPECT_FALSE(Drawing::HasChanged());
}

TEST_F(PaintedPageTest, WhileOnlyWhatLiesBehindADarkSheetMovesTenPicturesASecondAreEnough) {
  ShowDark();
  Drawing::DrawFrame();
  int drawn = 0;
  const double start = Time::Real();
  while (Time::Real() < start + 0.35) {
    m_below->GetNode().SetPosition({float(Time::Real() - start), 0});
    Drawing::DrawFrame();
    Gpu::Get().WaitForLastFrame();
    // Adds 1 for each frame that changed the screen. Ten a second make 3.5 in 0.35 seconds, hence
    // at most 4.
    drawn += Drawing::HasChanged();
  }
  EXPECT_GE(drawn, 1);
  EXPECT_LE(drawn, 4);
}

TEST_F(PaintedPageTest, ADarkSheetThatAPageHidesChangesNothingBehindAnother) {
  SpriteRenderer* hidden = ShowDark();
  // Puts the sheet below the red meadow and the blue page, so whether it is there or not must not
  // matter: behind the upper sheet the blue stays at 51.
  hidden->sortingOrder = -1;
  hidden->GetNode().SetActive(false);
  Show({0, 0}, {24, 16}, kBluePixel);
  ShowDark();
  for (const bool isThere : {false, true, false}) {
    hidden->GetNode().SetActive(isThere);
    Drawing::DrawFrame();
    EXPECT_NEAR(ReadPicture(0, {10, 80, 1, 1}).At(0, 0).b, 51, 2);
  }
}

// A frame looks the same when its middle is left out, also behind a card, and turned.
TEST_F(PaintedPageTest, APictureIsPaintedOnlyWhereItHasSomething) {
  constexpr int kSide = 256, kEdge = 32, kInner = kSide - 2 * kEdge;
  Picture frame(kSide, kSide, {0, 0, 255, 200});
  // Empties the middle row by row and leaves a border of 32 pixels.
  for (int y = kEdge; y < kSide - kEdge; ++y) std::fill_n(&frame.At(kEdge, y), kInner, Pixel{});
  constexpr int kFilled = kEdge + 2,
                kEmpty = kSide - 2 * kFilled;  // edges are mixed with what lies beside them
  SheetShape shape;
  // The whole picture first, then the four strips that hold something: above, left, right and
  // below. They leave out 188 by 188 pixels in the middle.
  shape.airy.push_back({{0, 0, kSide, kSide},
                        {{0, 0, kSide, kFilled},
                         {0, kFilled, kFilled, kEmpty},
                         {kSide - kFilled, kFilled, kFilled, kEmpty},
                         {0, kSide - kFilled, kSide, kFilled}}});
  // Only the name Known gets a shape. Whole has the same pixels without one and serves as the
  // measure.
  Content::AddBuiltIn("shapes/Known", ToJson(shape).Dump());
  for (const float turn : {0.f, 33.f}) {
    SCOPED_TRACE(turn);
    Picture pictures[2];
    double times[2];
    for (const std::string name : {"Whole", "Known"}) {
      Content::AddBuiltIn("pictures/" + name, frame.ToPng());
      Content::AddBuiltIn(
          "sprites/" + name,
          SpriteData{.picture = name, .width = kSide, .height = kSide, .pixelsPerUnit = 16}.Encode());
      auto* shown = Node::Create("frame")->Add<SpriteRenderer>();
      shown->GetNode().SetPosition({12, 8});
      shown->GetNode().SetLocalAngle(turn);
      shown->sprite = Load<Sprite>(name);
      SpriteRenderer* card = Show({2, 6}, {6, 5}, kBluePixel);
      const size_t i = name == "Known";
      pictures[i] = Drawing::Capture();
      times[i] = CountPainted().times;
      shown->GetNode().Destroy();
      card->GetNode().Destroy();
      Loop::RunFrame(0.02);
    }
    // The empty middle is 11.75 units wide, 138 of the page's 384 square units or 0.36. The card
    // hides 0.02 of that anyway, so about 0.34 are saved when the frame isn't turned.
    EXPECT_LT(times[1], times[0] - 0.3);
    for (size_t i = 0; i < pictures[0].Pixels().size(); ++i)
      ASSERT_NEAR(pictures[0].Pixels()[i].b, pictures[1].Pixels()[i].b, 1) << i;
  }
  Content::Reset();
}

}  // namespace
