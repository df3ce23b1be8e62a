/*
 * Checks that pictures survive a trip through PNG, WebP and block-compressed sheets, and that
 * damaged bytes are refused. The sprite tests put a picture and an encoded sprite into Content,
 * load the sprite by its short name and compare its rectangles. Content is shared by the whole
 * program, so the fixture empties it before and after each test.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"

namespace {

using namespace engine;

// Cells of four by four pixels alternate between opaque and half transparent, so a codec that
// loses alpha is noticed too. Pixel (4, 0) gives 1 + 0, which is odd, and becomes {250, 60, 12,
// 255}. The casts wrap from 86 pixels a side on, since 86 * 3 = 258.
Picture Checkers(int width, int height) {
  Picture picture(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      picture.At(x, y) = (x / 4 + y / 4) % 2 ? Picture::Pixel{250, 60, uint8_t(x * 3), 255}
                                             : Picture::Pixel{20, uint8_t(y * 3), 200, 128};
    }
  }
  return picture;
}

TEST(PictureTest, WhatIsWrittenIsReadBackExactly) {
  const Picture picture = Checkers(37, 21);
  for (const std::string& bytes : {picture.ToPng(), picture.ToWebp(100)}) {
    const PictureSize size = ReadPictureSize(bytes);
    EXPECT_EQ(size.width, 37);
    EXPECT_EQ(size.height, 21);
    EXPECT_EQ(Picture::Decode("", bytes)->Pixels(), picture.Pixels());
  }
}

TEST(PictureTest, InBlocksItLooksTheSame) {
  Picture soft(61, 45);  // a light that fades: gradients and alpha, and sides that no block divides
  for (int y = 0; y < 45; ++y) {
    for (int x = 0; x < 61; ++x)
      soft.At(x, y) = {250, uint8_t(120 + 2 * x), uint8_t(4 * y), uint8_t(255 - 3 * y)};
  }
  for (const auto& [side, most] : {std::pair(4, 4), std::pair(5, 7), std::pair(6, 8)}) {
    const std::string bytes = ChipPicture::Of(soft, 2).InBlocks(side).Encode();
    const auto read = Picture::Decode("", bytes);
    // A width of 61 leaves one pixel over with blocks of 4, 5 or 6, and the padding must not show
    // in the decoded size.
    ASSERT_EQ(std::pair(read->Width(), read->Height()), std::pair(61, 45));
    int worst = 0;
    for (size_t i = 0; i < soft.Pixels().size(); ++i) {
      const Picture::Pixel a = soft.Pixels()[i], b = read->Pixels()[i];
      // A colour error counts in proportion to alpha, in whole numbers: 9 off at alpha 123 is 9 *
      // 123 / 255 = 4. Alpha itself is compared unweighted below.
      const auto gap = [&](int x, int y) { return std::abs(x - y) * a.a / 255; };  // as far as it is seen
      worst = std::max({worst, gap(a.r, b.r), gap(a.g, b.g), gap(a.b, b.b), std::abs(a.a - b.a)});
    }
    EXPECT_LE(worst, most) << side;
  }
}

TEST(PictureTest, DamagedBytesAreRefused) {
  const std::string png = Checkers(64, 64).ToPng(), webp = Checkers(64, 64).ToWebp();
  const std::string sheet = ChipPicture::Of(Checkers(64, 64), 2).InBlocks(4).Encode();
  std::string huge = png;
  // A width of 64 becomes 0x7F000040, over two thousand million pixels, which has to end in the
  // same exception as a cut file.
  huge[16] = 0x7F;  // the highest byte of its width
  for (const std::string& bytes :
       {std::string(), std::string("hello"), png.substr(0, png.size() / 2), webp.substr(0, webp.size() / 2),
        sheet.substr(0, sheet.size() / 2), sheet.substr(0, 6), huge}) {
    EXPECT_THROW(Picture::Decode("", bytes), std::runtime_error) << bytes.size();
  }
}

struct SpriteTest : testing::Test {
  void SetUp() override {
    Content::Reset();
    Content::AddBuiltIn("pictures/Page", Picture(100, 200).ToPng());
  }
  void TearDown() override { Content::Reset(); }
};

TEST_F(SpriteTest, KeepsItsSizeAndPivotWhenItsEmptyEdgesWereCutOff) {
  SpriteData data{.picture = "Page", .x = 10, .y = 20, .width = 30, .height = 40};
  data.fullWidth = 50, data.fullHeight = 60, data.cutLeft = 5, data.cutTop = 8;
  data.pivot = {0, 0};
  data.pixelsPerUnit = 10;
  Content::AddBuiltIn("sprites/Gem", data.Encode());
  auto sprite = Load<Sprite>("Gem");
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->Bounds(), (Rect{0, 0, 5, 6}));
  // In units, with y upwards: 5 / 10 from the left, and (60 - 8 - 40) / 10 = 1.2 from the bottom
  // of the uncut sprite.
  EXPECT_EQ(sprite->DrawnBounds(), (Rect{0.5f, 1.2f, 3, 4}));
  // The data counts y from the top of the page and the uv from its bottom: (200 - 20 - 40) / 200 =
  // 0.7.
  EXPECT_EQ(sprite->DrawnUv(), (Rect{0.1f, 0.7f, 0.3f, 0.2f}));
  // The uncut rectangle begins 5 pixels further left and 8 higher, at (5, 12), so its lower edge
  // is at 72 and y is (200 - 72) / 200 = 0.64.
  const Rect full = sprite->FullUv();
  EXPECT_NEAR(full.x, 0.05f, 1e-6);
  EXPECT_NEAR(full.y, 0.64f, 1e-6);
  EXPECT_NEAR(full.height, 0.3f, 1e-6);
}

TEST_F(SpriteTest, WithoutItsPictureThereIsNone) {
  Content::AddBuiltIn("sprites/Lost", SpriteData{.picture = "Nowhere"}.Encode());
  // Has to exist before the load, which writes the message.
  LogCapture log;
  EXPECT_FALSE(Load<Sprite>("Lost"));
  EXPECT_TRUE(log.Has("there is no picture \"Nowhere\""));
}

}  // namespace
