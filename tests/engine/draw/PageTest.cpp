/*
 * Draws small scenes on a page of 240 by 160 pixels and checks either the whole page by name
 * through Expect or single pixels whose color can be worked out. The fixture sets up a camera and
 * helpers that show sprites, and a test then captures a picture or runs frames by hand. Many tests
 * follow sheets, the textures behind sprites: when they reach the chip, when they leave it, and
 * what is seen until they are there. What is shared beyond one test, such as Content, KeepSheets
 * and LetSheetsComeLater, is set back by the tests that change it.
 */
#include <gtest/gtest.h>

#include <functional>
#include <set>

#include "engine/content/Package.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CameraPass.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/Distortion.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sheets.h"
#include "engine/draw/SpriteMask.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Register.h"
#include "support/Comes.h"
#include "support/Pictures.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace engine;
using Pixel = Picture::Pixel;

// One unit is ten pixels, the lower left corner is (0, 0).
struct PageTest : testing::Test {
  void SetUp() override {
    // The camera is made after the reset. Its background has the channels 74, 167 and 230, which
    // the tests compare with wherever nothing covers the page.
    Loop::Reset();
    m_camera = AddCamera(CameraType::Base);
    m_camera->background = Color::Hex(0x4AA7E6);
  }
  void TearDown() override { Loop::Reset(); }

  // Half the height of the view is 8 units, so it spans 16 units on 160 pixels, ten pixels for
  // each. Centered at (12, 8), it reaches from (0, 0) to (24, 16).
  Camera* AddCamera(CameraType type) {
    Node* node = Node::Create("camera");
    node->SetPosition({12, 8});
    auto* camera = node->Add<Camera>();
    camera->type = type;
    camera->orthographicSize = 8;
    return camera;
  }
  // Returns the renderer so that a test can still turn, scale or hide it before the next frame is
  // drawn.
  SpriteRenderer* Show(Asset<Sprite> sprite, float x, float y, Color color = {}) {
    Node* node = Node::Create("sprite");
    node->SetPosition({x, y});
    auto* renderer = node->Add<SpriteRenderer>();
    renderer->sprite = std::move(sprite);
    renderer->color = color;
    return renderer;
  }
  // An arrow head on a box: no two of its corners look alike.
  static Asset<Sprite> Arrow() {
    // Later conditions paint over earlier ones, so the corner where both bands meet is green and
    // not red. Row 0 is the upper edge. The thirty pixels make three units, and the borders of 6
    // at the end match the width of the painted bands.
    Picture picture(30, 30, {255, 255, 255, 60});
    for (int y = 0; y < 30; ++y) {
      for (int x = 0; x < 30; ++x) {
        if (x < 6) picture.At(x, y) = {238, 63, 80, 255};
        if (y < 6) picture.At(x, y) = {72, 181, 44, 255};
        if (x + y > 30 && x < 24 && y < 24) picture.At(x, y) = {39, 64, 107, 255};
      }
    }
    return Sprite::Create(Texture::Create(std::move(picture), Texture::Filter::Linear), {}, {0.5f, 0.5f}, 10,
                          {6, 6, 6, 6});
  }
  static Asset<Sprite> Disc() {
    Picture picture(60, 60);
    for (int y = 0; y < 60; ++y) {
      for (int x = 0; x < 60; ++x) {
        // 29.5 lies midway between pixel 0 and pixel 59, which keeps the disc even on all sides.
        // At ten pixels per unit its radius is 2.9 units.
        if (std::hypot(x - 29.5, y - 29.5) < 29) picture.At(x, y) = {255, 255, 255, 255};
      }
    }
    return Sprite::Create(Texture::Create(std::move(picture)), {}, {0.5f, 0.5f}, 10);
  }
  // With its pivot at the lower left corner and a size of one unit, the position is that corner
  // and the local scale is the size: at (2, 3) and scaled by 6 and 4 it ends at (8, 7).
  static Asset<Sprite> Box() { return Sprite::Create(Texture::White(), {}, {0, 0}, 1); }
  // Takes units and turns y around, since pictures count rows from the top: (12, 8) is column 120
  // and row 160 - 1 - 80 = 79. Points must lie below 24 and 16, as y = 16 would already give row
  // -1.
  Pixel At(const Picture& picture, float x, float y) {
    return picture.At(int(x * 10), picture.Height() - 1 - int(y * 10));
  }

  // Made before SetUp and destroyed after TearDown, like any member of a fixture, so it outlasts
  // the scene that is drawn on it.
  tests::OffscreenPage m_page{240, 160};
  Camera* m_camera = nullptr;
};

TEST_F(PageTest, SpritesTurnMirrorStretchAndRepeat) {
  const Asset<Sprite> arrow = Arrow();
  Show(arrow, 2, 14);
  Show(arrow, 6, 14)->flipX = true;
  Show(arrow, 10, 14)->flipY = true;
  Show(arrow, 14, 14, Color::Hex(0xFFD76A, 0.5f));
  Show(arrow, 19, 13)->GetNode().SetLocalAngle(30);
  auto* sliced = Show(arrow, 4.5f, 7);
  sliced->drawMode = SpriteDrawMode::Sliced;
  sliced->size = {7, 8};
  auto* tiled = Show(arrow, 14, 7);
  tiled->drawMode = SpriteDrawMode::Tiled;
  tiled->size = {9, 7};
  tiled->flipX = true;
  // Narrower than its two side borders, which take 0.6 units each and so 1.2 together, while only
  // 0.8 are there.
  auto* tiny = Show(arrow, 21, 7);
  tiny->drawMode = SpriteDrawMode::Sliced;
  tiny->size = {0.8f, 4};
  m_page.Expect("Sprites");
}

TEST_F(PageTest, AWeakChipDrawsFewerPixelsOfTheSamePage) {
  Show(Box(), 2, 3, Color::Hex(0xEE3F50))->GetNode().SetLocalScale({6, 4, 1});
  Drawing::SetDetail({.resolution = 0.5f});
  const Picture seen = Drawing::Capture();
  // Set back before the first assertion, because a failing ASSERT leaves the test at once and
  // later tests would be drawn with half the detail.
  Drawing::SetDetail({});
  ASSERT_EQ(seen.Width(), 240);
  const Pixel box{238, 63, 80, 255}, ground{74, 167, 230, 255};
  // The box spans 2 to 8 and 3 to 7. Each point keeps at least 0.3 units, three pixels, away from
  // its edges, where a coarser drawing may mix box and ground.
  for (const Vec2 inside : {Vec2{2.3f, 3.3f}, Vec2{7.7f, 3.3f}, Vec2{7.7f, 6.7f}})
    EXPECT_EQ(At(seen, inside.x, inside.y), box) << inside.x << ", " << inside.y;
  for (const Vec2 beside : {Vec2{1.7f, 5}, Vec2{8.3f, 5}, Vec2{5, 7.3f}, Vec2{23.5f, 15.5f}})
    EXPECT_EQ(At(seen, beside.x, beside.y), ground) << beside.x << ", " << beside.y;
}

TEST_F(PageTest, FilesAreDrawnAsTheyWerePainted) {
  // Half transparent blue under a solid red edge: wrong handling of transparency shows in the one,
  // a picture upside down in the other.
  Picture picture(20, 20, {0, 0, 255, 128});
  for (int x = 0; x < 20; ++x) picture.At(x, 0) = picture.At(x, 1) = {255, 0, 0, 255};  // its upper edge
  const std::string files[] = {picture.ToPng(), picture.ToWebp(100)};
  for (int i = 0; i < 2; ++i) {
    const std::string name = "Page" + std::to_string(i);
    Content::AddBuiltIn("pictures/" + name, files[i]);
    SpriteData data{.picture = name, .width = 20, .height = 20, .pixelsPerUnit = 10};
    Content::AddBuiltIn("sprites/" + name, data.Encode());
    Show(Load<Sprite>(name), float(3 + 4 * i), 3);
  }
  const Picture seen = Drawing::Capture();
  for (float x : {3.0f, 7.0f}) {
    // The sprite is two units high around y = 3, so its two red rows lie between 3.8 and 4.
    EXPECT_EQ(At(seen, x, 3.9f), (Pixel{255, 0, 0, 255}));
    // Alpha 128 lets 127 / 255 of the ground through: red is 74 * 0.498 = 37, blue is 128 + 230 *
    // 0.498 = 243.
    const Pixel mixed = At(seen, x, 2.5f);
    EXPECT_NEAR(mixed.r, 37, 1);
    EXPECT_NEAR(mixed.b, 243, 1);
  }
  Content::Reset();
}

TEST_F(PageTest, TheSheetSeenLongestAgoLeavesAndComesBackWhenItIsSeenAgain) {
  // The picture and its two smaller copies: 4096 + 1024 + 256 = 5376.
  constexpr size_t kBytes = 64 * 64 + 32 * 32 + 16 * 16;  // a byte for each pixel
  const std::string green = ChipPicture::Of(Picture(64, 64, {40, 200, 80, 255}), 2).InBlocks(4).Encode();
  // Makes 10752 + 4300 = 15052 bytes. Two sheets need 10752 and fit, a third would bring them to
  // 16128, so one has to leave.
  KeepSheets(2 * kBytes + kBytes * 4 / 5);  // two of them, also where the chip keeps them unpacked
  SpriteRenderer* shown = nullptr;
  // Hides the sprite shown before and only then runs a frame, so that in this frame just the new
  // sheet is in sight. All names share the same bytes but are sheets of their own.
  const auto show = [&](const std::string& name) {
    Content::AddBuiltIn("pictures/" + name, green);
    SpriteData data{.picture = name, .width = 64, .height = 64, .pixelsPerUnit = 10};
    Content::AddBuiltIn("sprites/" + name, data.Encode());
    if (shown) shown->GetNode().SetActive(false);
    shown = Show(Load<Sprite>(name), 12, 8);
    Loop::RunFrame(0.02);
  };
  // Gathers the names in a set, so the tests don't depend on the order in which the sheets are
  // listed.
  const auto onChip = [] {
    std::set<std::string> names;
    for (const Sheet& sheet : SheetsOnChip()) names.insert(sheet.name);
    return names;
  };
  using Names = std::set<std::string>;
  show("Meadow");
  // Kept because shown moves on with the next call, and this sprite is needed again once its sheet
  // has left.
  SpriteRenderer* meadow = shown;
  ASSERT_EQ(onChip(), Names{"Meadow"});
  EXPECT_EQ(SheetsOnChip()[0].bytes, kBytes);
  show("Hill");
  EXPECT_EQ(onChip(), (Names{"Hill", "Meadow"})) << "it may come back at once";
  // Meadow was last seen two pictures ago, Hill only one, so Meadow makes room.
  show("Wood");
  EXPECT_EQ(onChip(), (Names{"Hill", "Wood"}));
  // No room at all is left for sheets out of sight, so Hill goes too. What is being shown stays,
  // whatever the limit.
  KeepSheets(0);
  Loop::RunFrame(0.02);
  EXPECT_EQ(onChip(), Names{"Wood"}) << "it is in sight";

  shown->GetNode().SetActive(false);
  meadow->GetNode().SetActive(true);
  // Meadow's sheet was gone, and here it has to be back within the very picture that needs it. The
  // tolerance of 2 allows for what packing into blocks changes.
  const Pixel seen = At(Drawing::Capture(), 12, 8);
  EXPECT_NEAR(seen.r, 40, 2);
  EXPECT_NEAR(seen.g, 200, 2);
  KeepSheets();
  Content::Reset();
}

TEST_F(PageTest, ASheetComesBackAsItWasThoughANewerPackageHasAnotherOne) {
  const tests::TemporaryFolder folder;
  // Writes a package with a picture and a sprite both named Hill and mounts it. Names start with a
  // slash because they are joined to the folder's path as they are.
  const auto mount = [&](const char* name, Picture::Pixel color) {
    PackageWriter writer;
    writer.Add("pictures/Hill", Picture(64, 64, color).ToPng());
    writer.Add("sprites/Hill",
               SpriteData{.picture = "Hill", .width = 64, .height = 64, .pixelsPerUnit = 10}.Encode());
    writer.Write(folder.Path() + name);
    Content::Mount(folder.Path() + name);
  };
  mount("/old", {40, 200, 80, 255});
  // Loaded while only the old package is mounted, so this sprite belongs to the green picture from
  // here on.
  Node& hill = Show(Load<Sprite>("Hill"), 12, 8)->GetNode();
  mount("/new", {200, 40, 80, 255});
  UnmountPackage(folder.Path() + "/old");
  KeepSheets(0);
  // Seen, hidden, seen: with no room kept for hidden sheets, the middle frame drops it from the
  // chip, and the last one has to send it again although its package is unmounted.
  for (const bool isSeen : {true, false, true}) {
    hill.SetActive(isSeen);
    Loop::RunFrame(0.02);
  }
  EXPECT_EQ(At(Drawing::Capture(), 12, 8), (Pixel{40, 200, 80, 255}));
  // Loading the same name anew finds the newer package. The higher order lays this sprite over the
  // old one, which stays at the same place.
  Show(Load<Sprite>("Hill"), 12, 8)->sortingOrder = 1;
  EXPECT_EQ(At(Drawing::Capture(), 12, 8), (Pixel{200, 40, 80, 255}));
  KeepSheets();
  Content::Reset();
}

// Sheets go to software drivers as pixels; phones take the blocks, some rows at a time.
class BlockTexture : public Texture {
 public:
  // The base class gets only the size and the filter. The pixels are packed into blocks of the
  // given side here, but nothing is sent until a handle is asked for.
  BlockTexture(const Picture& picture, int side)
      : Texture(picture.Width(), picture.Height(), Filter::Smooth),
        m_blocks(ChipPicture::Of(picture, 2).InBlocks(side)) {}
  uint32_t GpuHandle() const override {
    // Sends the blocks once; later calls return the handle that was made then.
    if (m_handle) return m_handle;
    m_session = Gpu::Session();
    // Three levels: the picture and the two smaller copies that the constructor asked for with its
    // 2.
    m_handle = Gpu::Get().CreateTexture(Width(), Height(), 3, FormatOf(m_blocks), m_filter);
    constexpr size_t kAtOnce = 1000;
    // The loop has no body, as the call does the work: next carries the place reached from one
    // call to the following one, until SendRows returns false.
    for (NextRows next; SendRows(m_handle, m_blocks, next, kAtOnce);) continue;
    return m_handle;
  }

 private:
  const ChipPicture m_blocks;
};

TEST_F(PageTest, BlocksOfAnySizeReachTheChipRowByRow) {
  Picture picture(71, 67);  // no multiple of any side
  // Red tells left from right, green top from bottom, and blue grows by 2 with each row, so that a
  // row sent to a wrong place shows. Its largest value is 2 * 66 = 132, which fits a byte.
  for (int y = 0; y < 67; ++y) {
    for (int x = 0; x < 71; ++x)
      picture.At(x, y) = {uint8_t(x < 36 ? 220 : 20), uint8_t(y < 34 ? 220 : 20), uint8_t(2 * y), 255};
  }
  for (int side : {4, 5, 6}) {
    for (float size : {1.0f, 0.5f, 0.25f}) {  // each has a copy of its own
      SCOPED_TRACE(std::to_string(side) + ", drawn at " + std::to_string(size));
      SpriteRenderer* shown =
          Show(Sprite::Create(std::make_shared<BlockTexture>(picture, side), {}, {0.5f, 0.5f}, 10), 12, 8);
      shown->GetNode().SetLocalScale(size);
      const Picture seen = Drawing::Capture();
      // At full size the picture reaches 3.55 units to each side and 3.35 up and down, so the
      // outer points lie close to its edges. Multiplied by size, they meet the same spots of the
      // picture at each scale.
      for (float x : {-3.0f, -1.0f, 1.0f, 3.0f}) {
        for (float y : {-2.9f, -1.0f, 1.0f, 2.9f}) {
          const Pixel pixel = At(seen, 12 + x * size, 8 + y * size);
          EXPECT_NEAR(pixel.r, x < 0 ? 220 : 20, 12) << x << ", " << y;
          EXPECT_NEAR(pixel.g, y > 0 ? 220 : 20, 12) << x << ", " << y;
          // Row 33.5 is the middle and a unit is ten rows, so y lies on row 33.5 - 10 * y, and
          // blue is twice that: 9 at y = 2.9 and 125 at y = -2.9.
          EXPECT_NEAR(pixel.b, 67 - 20 * y, 12) << x << ", " << y;
        }
      }
      // The next one is shown at the same place, so this one must be gone before it.
      shown->GetNode().Destroy();
      Loop::RunFrame(0.02);
    }
  }
}

// Runs one frame after another until the condition holds. If it doesn't come about, the test fails
// but goes on, so the lines that set things back at its end still run.
void RunUntil(const std::function<bool()>& isDone) {
  EXPECT_TRUE(tests::Comes(isDone, [] { Loop::RunFrame(0.02); }));
}

TEST_F(PageTest, NoFrameWaitsForASheetAndWhatItShowsAppearsWhole) {
  tests::AddLake();
  LetSheetsComeLater(true);
  // Without room for hidden sheets, one hidden frame is enough to send the lake off the chip,
  // which the second visit needs.
  KeepSheets(0);
  SpriteRenderer* lake = Show(Load<Sprite>("Lake"), 12, 8);
  for (int visit = 0; visit < 2; ++visit) {  // it has left the chip before the second one
    // The first picture is taken without waiting: where the lake will be there is only ground.
    const Pixel nothing = At(Drawing::Capture(), 12, 8);
    EXPECT_EQ(nothing, (Pixel{74, 167, 230, 255}));
    const auto isHere = [&] { return AreSheetsHere(lake->GetNode()); };
    EXPECT_FALSE(isHere());
    RunUntil(isHere);
    const Picture seen = Drawing::Capture();
    // Three heights, because a sheet that arrives in rows could be there in one part and not in
    // another. The lake's blue of 200 is far enough from the ground's 230 for a tolerance of 3.
    for (float y : {6.1f, 8.0f, 9.9f}) EXPECT_NEAR(At(seen, 12, y).b, 200, 3) << "at " << y;
    lake->GetNode().SetActive(false);
    // This frame sees the lake hidden. Without it the sheet would still be on the chip when the
    // next visit begins.
    Loop::RunFrame(0.02);
    lake->GetNode().SetActive(true);
  }
  KeepSheets();
  LetSheetsComeLater(false);
  Content::Reset();
}

TEST_F(PageTest, WhatLiesOnSomethingComesWithIt) {
  tests::AddLake();
  LetSheetsComeLater(true);
  SpriteRenderer* lake = Show(Load<Sprite>("Lake"), 12, 8);
  SpriteRenderer* boat = Show(Box(), 12, 8, Color::Hex(0xFF0000));
  boat->sortingOrder = 1;
  // Being its child is what ties the boat to the lake. Its own texture is plain white and would be
  // no reason to wait.
  boat->GetNode().SetParent(&lake->GetNode());
  EXPECT_EQ(At(Drawing::Capture(), 12, 8), (Pixel{74, 167, 230, 255})) << "no boat without its lake";
  RunUntil([&] { return AreSheetsHere(lake->GetNode()); });
  EXPECT_EQ(At(Drawing::Capture(), 12, 8), (Pixel{255, 0, 0, 255}));
  LetSheetsComeLater(false);
  Content::Reset();
}

TEST_F(PageTest, APlaceIsAskedForBeforeItIsSeen) {
  tests::AddLake();
  tests::AddLake("Pond");
  LetSheetsComeLater(true);
  Node* window = Node::Create("window", &Node::Create("canvas")->Add<Canvas>()->GetNode());
  RectTransform::Ensure(*window).FillParent();
  auto* group = window->Add<CanvasGroup>();
  // Nothing of the window can be seen now, yet its sheets are already missed below and then
  // arrive.
  group->alpha = 0;
  auto* picture = Node::Create("picture", window)->Add<Image>();
  picture->sprite = Load<Sprite>("Lake");
  picture->Rectangle().FillParent();
  Node* hidden = Node::Create("hidden", window);
  auto* hiddenGroup = hidden->Add<CanvasGroup>();
  hiddenGroup->alpha = 0;
  hiddenGroup->blocksRaycasts = false;
  Node::Create("picture", hidden)->Add<Image>()->sprite = Load<Sprite>("Pond");

  EXPECT_FALSE(AreSheetsHere(*window));
  RunUntil([&] { return AreSheetsHere(*window); });
  group->alpha = 1;
  Loop::RunFrame(0.02);
  // Only one frame has passed since the window became visible. Had the lake been asked for no
  // sooner than that, it could still be missing here.
  EXPECT_EQ(Drawing::LastFrame().holes, 0);
  EXPECT_NEAR(At(Drawing::Capture(), 12, 8).b, 200, 3);
  LetSheetsComeLater(false);
  // The loop, which ran the canvas, is reset ahead of the interface and the content. TearDown
  // resets it once more.
  Loop::Reset();
  ResetInterface();
  Content::Reset();
}

TEST_F(PageTest, NoFrameWaitsForManyNewLetters) {
  tests::AddFonts();
  const auto font = Load<Font>("Baloo2-ExtraBold");
  ASSERT_TRUE(font);
  LetSheetsComeLater(true);
  constexpr uint32_t kFirst = 40, kCount = 20;
  // Counting also asks for all twenty glyphs, 40 to 59, so repeating it is what brings them. A
  // width of 0 means that a glyph isn't there yet.
  const auto countThere = [&] {
    int there = 0;
    for (uint32_t glyph = kFirst; glyph < kFirst + kCount; ++glyph)
      there += GlyphAtlas::Uv(*font, glyph).width > 0;
    return there;
  };
  // The first round comes back with fewer than half of them, so it didn't wait until all were
  // made.
  EXPECT_LT(countThere(), 10);
  RunUntil([&] { return countThere() == int(kCount); });
  LetSheetsComeLater(false);
  Content::Reset();
}

// More letters than there is room for: each font has its own. Those in sight aren't made again, which would take long.
TEST_F(PageTest, LettersInSightStayAsNewOnesNeedTheirRoom) {
  tests::AddFonts();
  const Asset<Font> title = Load<Font>("Baloo2-ExtraBold");
  const std::string file(Content::Find("fonts/Baloo2-ExtraBold").value());
  constexpr uint32_t kFirst = 40, kEach = 100;
  Rect seen;
  int moves = 0;
  for (int i = 0; i < 24; ++i) {
    // Decoding the same file again gives a new font each time. 24 fonts with 100 glyphs each ask
    // for 2400 places.
    const auto font = Font::Decode("other", file);
    for (uint32_t glyph = kFirst; glyph < kFirst + kEach; ++glyph) {
      // A frame for every ten glyphs, so that time passes and letters that are no longer asked for
      // can count as out of sight.
      if (glyph % 10 == 0) Loop::RunFrame(0.02);
      GlyphAtlas::Uv(*font, glyph);
      // Asked for in every step, which keeps this one letter in use while the others come and go.
      const Rect uv = GlyphAtlas::Uv(*title, kFirst);
      // Puts the new place into seen and compares it with the one before. The first place differs
      // from the empty Rect and counts as a move. While the width is 0, seen isn't touched, so a
      // gap between two equal places doesn't count.
      if (uv.width > 0 && !(std::exchange(seen, uv) == uv)) ++moves;
    }
  }
  EXPECT_LE(moves, 2) << "once as it came, once as the texture grew";
  Content::Reset();
}

// Who reads "Leve 1" takes it for a mistake.
TEST_F(PageTest, ATextIsSeenWithAllOfItsNewLetters) {
  tests::AddFonts();
  LetSheetsComeLater(true);
  Node* node = Node::Create("title");
  node->SetPosition({12, 8});
  auto* title = node->Add<TextRenderer>();
  title->fontSize = 2;
  // Counts the pixels that differ from the ground. Each call draws a new picture.
  const auto countPainted = [] {
    const Picture seen = Drawing::Capture();
    int painted = 0;
    for (int y = 0; y < seen.Height(); ++y)
      for (int x = 0; x < seen.Width(); ++x) painted += !(seen.At(x, y) == Pixel{74, 167, 230, 255});
    return painted;
  };
  title->text = "o";
  RunUntil([&] { return countPainted() > 0; });
  // Shares no letter with the small "o" before, so each of its letters is new and nothing at all
  // may be seen at first.
  title->text = "QUICK FOX";
  EXPECT_EQ(countPainted(), 0);
  RunUntil([&] { return countPainted() > 0; });
  // Taken as soon as anything shows. Once letters no longer come later, the text is surely whole,
  // and an equal count then proves that none was missing here.
  const int painted = countPainted();
  LetSheetsComeLater(false);
  EXPECT_EQ(painted, countPainted());
  Content::Reset();
}

TEST_F(PageTest, AllSheetsOfAPlaceArriveAheadThoughOnlyAFewAreReadAtOnce) {
  // No sprite is shown in this test: holding the loaded ones is enough for their sheets to be sent
  // while frames run.
  std::vector<Asset<Sprite>> lakes;
  for (int i = 0; i < 6; ++i) {
    tests::AddLake("Lake" + std::to_string(i));
    lakes.push_back(Load<Sprite>("Lake" + std::to_string(i)));
  }
  RunUntil([&] { return SheetsOnChip().size() == lakes.size(); });
  // Checks the same again so that a failure also tells how many have arrived.
  EXPECT_EQ(SheetsOnChip().size(), lakes.size());
  lakes.clear();
  Content::Reset();
}

TEST_F(PageTest, TheScreenKeepsItsPictureForANewPlaceWhileTexturesAreDrawn) {
  tests::AddLake();
  tests::AddLake("Pond");
  LetSheetsComeLater(true);
  SpriteRenderer* old = Show(Box(), 11, 7, Color::Hex(0xFF0000));
  old->GetNode().SetLocalScale(2);
  // Draws the red box, which covers (12, 8), so that there is a picture to keep once the box is
  // hidden.
  Loop::RunFrame(0.02);
  old->GetNode().SetActive(false);
  constexpr int kLensLayer = 3;
  Show(Load<Sprite>("Lake"), 12, 8)->GetNode().SetLayer(kLensLayer);
  Show(Load<Sprite>("Pond"), 12, 8);
  KeepPictureUntilSheetsAreHere();
  Camera* lens = AddCamera(CameraType::Base);
  lens->order = m_camera->order + 1;
  // The lens sees only layer 3 and thus the lake. The pond stays on the screen's camera alone.
  lens->cullingMask = 1u << kLensLayer;
  lens->target = RenderTexture::Create(240, 160);
  // One frame serves both: the lens must have its lake whole, while the screen still waits.
  Loop::RunFrame(0.02);
  EXPECT_NEAR(At(lens->target->Read(), 12, 8).b, 200, 3) << "who draws onto a texture looks at it at once";
  EXPECT_EQ(At(Drawing::Capture(), 12, 8), (Pixel{255, 0, 0, 255})) << "the old place";
  lens->GetNode().Destroy();
  RunUntil([] { return AreSheetsHere(); });
  // Lake and pond lie at the same place with the same blue, so it doesn't matter which one is on
  // top.
  EXPECT_NEAR(At(Drawing::Capture(), 12, 8).b, 200, 3);
  LetSheetsComeLater(false);
  Content::Reset();
}

TEST_F(PageTest, MasksShowWhatLiesInAnyOfThemWithinTheirRange) {
  auto mask = [&](float x, float y) {
    Node* node = Node::Create("mask");
    node->SetPosition({x, y});
    auto* added = node->Add<SpriteMask>();
    added->sprite = Disc();
    return added;
  };
  // Shows a strip from y = 1 to 15 that starts at x, tall enough to pass behind each disc.
  auto show = [&](float x, float width, MaskInteraction interaction, int order, uint32_t color) {
    auto* renderer = Show(Box(), x, 1, Color::Hex(color));
    renderer->GetNode().SetLocalScale({width, 14, 1});
    renderer->maskInteraction = interaction;
    renderer->sortingOrder = order;
  };
  // These two are 3.6 units apart with a radius of 2.9 each, so they overlap, and their common
  // part must look like the rest.
  mask(5, 10);
  mask(8, 8);
  auto* upper = mask(5, 4);  // acts on what lies above order 3 only
  upper->isCustomRangeActive = true;
  upper->backSortingOrder = 3;
  upper->frontSortingOrder = 9;
  // Its order 1 is below the range of the upper mask, so the disc at (5, 4) shows nothing of the
  // red strip but does show the yellow one, which has order 4.
  show(0, 5, MaskInteraction::VisibleInsideMask, 1, 0xEE3F50);
  show(5, 7, MaskInteraction::VisibleInsideMask, 4, 0xFFD76A);
  // Lies beyond the first three discs, which end at 10.9 at most. Only the disc at 19 touches it,
  // from 16.1 up to the strip's end at 17.
  show(12, 5, MaskInteraction::VisibleInsideMask, 4, 0xFFFFFF);
  mask(19, 8);
  show(14, 9, MaskInteraction::VisibleOutsideMask, 2, 0x48B52C);
  m_page.Expect("Masks");
}

TEST_F(PageTest, OverlaysPassesAndTexturesWorkTogether) {
  struct Copying : CameraPass {
    std::shared_ptr<RenderTexture> copy = RenderTexture::Create(24, 16);
    void Run(CameraFrame& frame) override {
      // The pass runs for the overlay as well, and without this check its picture would replace
      // the one copied before.
      if (!frame.isOverlay) frame.CopyTo(*copy);
    }
  } copying;
  struct Graying : CameraPass {
    void Run(CameraFrame& frame) override {
      if (frame.isOverlay) frame.Filter(Material("Gray", Blend::None));
    }
  } graying;
  struct Clipping : CameraPass {
    void Run(CameraFrame& frame) override {
      // The clip is a share of the page: a quarter of 24 units ends at x = 6. Layer 5 has to be
      // named here, as the masks of both cameras leave it out; the second call then draws what the
      // camera itself sees.
      frame.DrawObjects({.nodeLayers = 1u << 5, .clip = {0, 0, 0.25f, 1}});
      frame.DrawObjects();
    }
  } clipping;
  m_camera->cullingMask = 1;
  auto* overlay = AddCamera(CameraType::Overlay);
  overlay->cullingMask = 2;
  m_camera->stack.push_back(overlay);

  Show(Box(), 2, 2, Color::Hex(0xFF0000))->GetNode().SetLocalScale(4);
  auto* clipped = Show(Box(), 4, 10, Color::Hex(0x00FF00));
  clipped->GetNode().SetLocalScale(4);
  clipped->GetNode().SetLayer(5);
  auto* above = Show(Box(), 10, 2, Color::Hex(0x0000FF));
  above->GetNode().SetLocalScale(4);
  above->GetNode().SetLayer(1);

  CameraPass::Add(CameraPass::Stage::Objects, &clipping);
  CameraPass::Add(CameraPass::Stage::AfterObjects, &copying);
  Picture picture = Drawing::Capture();
  EXPECT_EQ(At(picture, 3, 3), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(At(picture, 5, 11), (Pixel{0, 255, 0, 255}));
  EXPECT_EQ(At(picture, 7, 11), (Pixel{74, 167, 230, 255})) << "beyond the clip";
  EXPECT_EQ(At(picture, 11, 3), (Pixel{0, 0, 255, 255}));
  const Picture small = copying.copy->Read();
  // The copy has one pixel for each unit, so (3, 3) is found in row 16 - 1 - 3 = 12.
  EXPECT_EQ(small.At(3, 12), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(small.At(11, 12), (Pixel{74, 167, 230, 255})) << "copied before the overlay was drawn";

  CameraPass::Add(CameraPass::Stage::AfterObjects, &graying);
  picture = Drawing::Capture();
  // Red turns into 0.299 * 255 = 76 and blue into 0.114 * 255 = 29. The red box belongs to the
  // lower camera, so the filter reaches all that has been drawn so far.
  EXPECT_EQ(At(picture, 3, 3), (Pixel{76, 76, 76, 255}));
  EXPECT_EQ(At(picture, 11, 3), (Pixel{29, 29, 29, 255}));
}

// It sees what lies behind it, and what lies before it hides it.
TEST_F(PageTest, ADistortionShowsThePictureSoFar) {
  // Reads the picture mirrored from left to right: the point at x = 20 of 24 shows what lies at 4,
  // which is inside the red box from 2 to 6.
  Content::AddBuiltIn("shaders/Mirror",
                      "uniform sampler2D _SceneColor;\n"
                      "vec4 Paint() { return texture(_SceneColor, vec2(1.0 - place.x, place.y)); }");
  auto mirror = std::make_shared<Material>("Mirror");
  mirror->pass = Distortion::Pass;
  auto show = [&](float x, uint32_t color, const char* layer) {
    SpriteRenderer* renderer = Show(Box(), x, 2, Color::Hex(color));
    renderer->GetNode().SetLocalScale(4);
    renderer->sortingLayer = layer;
    return renderer;
  };
  show(2, 0xFF0000, "Block");
  auto* glass = show(18, 0xFFFFFF, "Effect");
  glass->material = mirror;
  EXPECT_EQ(At(Drawing::Capture(), 20, 4), (Pixel{74, 167, 230, 255})) << "nothing asks for it yet";
  glass->GetNode().Add<Distortion>();
  EXPECT_EQ(At(Drawing::Capture(), 20, 4), (Pixel{255, 0, 0, 255}));
  EXPECT_TRUE(Distortion::HoldsCopy());
  // Lies on a layer above the glass at the same place, so it hides the glass and isn't part of
  // what the glass shows.
  show(18, 0x00FF00, "UI");
  EXPECT_EQ(At(Drawing::Capture(), 20, 4), (Pixel{0, 255, 0, 255}));
  EXPECT_EQ(Distortion::LayersSeenBy(*m_camera).size(), 1u);
  glass->sortingLayer = "UI";
  EXPECT_TRUE(Distortion::LayersSeenBy(*m_camera).empty()) << "windows stay as they are";
  Content::Reset();
}

TEST_F(PageTest, ACameraDrawsIntoATextureThatOthersShow) {
  auto texture = RenderTexture::Create(60, 40);
  auto* other = AddCamera(CameraType::Base);
  // Drawn before the main camera, so the texture is filled by the time the sprite shows it in the
  // same picture.
  other->order = -1;
  other->target = texture;
  other->background = {0, 0, 0, 0};
  other->cullingMask = 2;
  auto* hidden = Show(Box(), 0, 8, Color::Hex(0xFF0000));
  hidden->GetNode().SetLocalScale({12, 8, 1});
  hidden->GetNode().SetLayer(1);
  m_camera->cullingMask = 1;
  // The texture has the proportions of the page and is shown 6 by 4 units large, from (2, 2) to
  // (8, 6). The red box fills the upper left quarter of its view and so appears from (2, 4) to (5,
  // 6).
  Show(Sprite::Create(texture, {}, {0, 0}, 10), 2, 2);
  const Picture picture = Drawing::Capture();
  EXPECT_EQ(At(picture, 3, 5), (Pixel{255, 0, 0, 255})) << "its upper left part";
  EXPECT_EQ(At(picture, 3, 3), (Pixel{74, 167, 230, 255})) << "transparent";
  EXPECT_EQ(At(picture, 7, 5), (Pixel{74, 167, 230, 255}));
}

TEST_F(PageTest, AMaterialPaintsWithItsOwnShaderAndProperties) {
  Content::AddBuiltIn("shaders/Swap",
                      "uniform vec4 _Color; uniform sampler2D _Back;\n"
                      "vec4 Paint() { return vec4(_Color.gbr, 1.0) * texture(_Back, uv); }");
  // The color is (255, 128, 0), and the shader takes green, blue, red from it, which gives (128,
  // 0, 255).
  Content::AddBuiltIn("materials/Swapped", R"({"shader": "Swap", "colors": {"_Color": "#FF8000"}})");
  auto mesh = std::make_shared<Mesh>();
  // Moved by (1, 1), the triangle holds (2, 2), but (8, 8) is (7, 7) for the mesh and lies beyond
  // its slope, where x + y = 8.
  mesh->vertices = {{{0, 0}}, {{0, 8}}, {{8, 0}}};
  mesh->triangles = {0, 1, 2};
  Node* node = Node::Create("mesh");
  node->SetPosition({1, 1});
  auto* renderer = node->Add<MeshRenderer>();
  renderer->mesh = mesh;
  renderer->material = Load<Material>("Swapped");
  EXPECT_EQ(At(Drawing::Capture(), 2, 2), (Pixel{128, 0, 255, 255}));
  EXPECT_EQ(At(Drawing::Capture(), 8, 8), (Pixel{74, 167, 230, 255}));

  // The material sets no _Back of its own, so the global texture applies and multiplies the color
  // to black. Taking it back with null restores the full color, as the red further down shows.
  Material::SetGlobalTexture("_Back", Texture::Black());
  EXPECT_EQ(At(Drawing::Capture(), 2, 2), (Pixel{0, 0, 0, 255}));
  Material::SetGlobalTexture("_Back", nullptr);

  // Works on a copy, so that the new color doesn't change the material that was loaded.
  auto own = std::make_shared<Material>(*renderer->material);
  own->SetColor("_Color", Color::Hex(0x00FF00));
  renderer->material = own;
  EXPECT_EQ(At(Drawing::Capture(), 2, 2), (Pixel{255, 0, 0, 255}));
  Content::Reset();
}

// Whether the next frame is drawn again by itself.
bool IsDrawn() {
  Loop::RunFrame(0.016);
  return Drawing::HasChanged();
}

TEST_F(PageTest, WhatLooksTheSameIsNotDrawnAgain) {
  auto picture = Texture::Create(Picture(8, 8, {255, 0, 0, 255}));
  auto* sprite = Show(Sprite::Create(picture, {}, {0, 0}, 1), 2, 2);
  auto glow = std::make_shared<Material>("Gray");
  sprite->material = glow;
  struct Change {
    const char* name;
    std::function<void()> make;
  };
  const Change changes[] = {
      {"a place",
       [&] {
         sprite->GetNode().SetPosition({3, 2});
       }},
      {"a picture",
       [&] {
         // Changes the pixels in place: sprite and texture remain the same objects, so comparing
         // those alone would miss it.
         picture->Update(Picture(8, 8, {0, 255, 0, 255}));
       }},
      {"a material", [&] { glow->SetNumber("_Glow", 2); }},
      {"the camera", [&] { m_camera->background = Color::Hex(0x00FF00); }},
      {"the screen lost it", [] { Drawing::DrawAnew(); }},
  };
  for (const Change& change : changes) {
    // Waits until the scene rests, so that the next drawing can only come from the change. It
    // would never end with something that moves by itself, which is why the pulsing shader comes
    // after this loop.
    while (IsDrawn()) {}
    change.make();
    EXPECT_TRUE(IsDrawn()) << change.name;
  }
  Content::AddBuiltIn("shaders/Pulse", "vec4 Paint() { return color * fract(time); }");
  sprite->material = std::make_shared<Material>("Pulse");
  for (int i = 0; i < 4; ++i) EXPECT_TRUE(IsDrawn()) << "it changes by itself";
  sprite->material = nullptr;
  // Gives the scene three frames to settle after the shader is gone; from then on nothing may be
  // drawn.
  for (int i = 0; i < 3; ++i) IsDrawn();
  EXPECT_FALSE(IsDrawn());
  Content::Reset();
}

}  // namespace
