#include <gtest/gtest.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"
#include "engine/text/TextRenderer.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

struct TextBlockTest : testing::Test {
  static void SetUpTestSuite() { Content::Reset(), tests::AddFonts(); }
  static void TearDownTestSuite() { Content::Reset(); }

  // What stands on each line, as its characters lie from left to right.
  static std::vector<std::u32string> Lines(const TextBlock& block, const std::string& text) {
    std::vector<std::map<float, char32_t>> lines(size_t(block.LineCount()));
    for (const TextBlock::Character& character : block.Characters()) {
      if (character.corner < 0) continue;
      char32_t letter = uint8_t(text[size_t(character.byte)]);
      if (letter >= 0xC0) letter = (letter & 0x1F) << 6 | (uint8_t(text[size_t(character.byte) + 1]) & 0x3F);
      lines[size_t(character.line)][character.box.x] = letter;
    }
    std::vector<std::u32string> result;
    for (const auto& line : lines) {
      result.emplace_back();
      for (const auto& letter : line) result.back() += letter.second;
    }
    return result;
  }
  std::vector<std::u32string> Settle(const std::string& text, Rect box = {0, 0, 10000, 10000}) {
    m_settings.text = text;
    m_block.Set(m_settings, box);
    return Lines(m_block, text);
  }
  TextSettings m_settings;
  TextBlock m_block;
};

using Words = std::vector<std::u32string>;

TEST_F(TextBlockTest, BreaksBetweenWordsAndAWordOnlyWhenItMust) {
  const float width = TextBlock::PreferredSize({.text = "swap two"}).x;
  EXPECT_EQ(Settle("swap two pieces\n\nnow", {0, 0, width, 500}),
            (Words{U"swaptwo", U"pieces", U"", U"now"}));
  EXPECT_EQ(Settle("swaptwopieces", {0, 0, width / 2, 500}).size(), 4u);
  m_settings.wrap = false;
  EXPECT_EQ(Settle("swap two pieces", {0, 0, width, 500}).size(), 1u);
}

TEST_F(TextBlockTest, NoWordStandsAloneOnTheLastCentredLine) {
  const Rect box{0, 0, TextBlock::PreferredSize({.text = "match three or more"}).x, 500};
  EXPECT_EQ(Settle("match three or more pieces", box), (Words{U"matchthree", U"ormorepieces"}));
  m_settings.align = TextAlign::Left;
  EXPECT_EQ(Settle("match three or more pieces", box), (Words{U"matchthreeormore", U"pieces"}));
}

TEST_F(TextBlockTest, ATextFitsTheSizeThatItAskedFor) {
  for (const char* text : {"Play", "Choose your boosters and swap", "one\ntwo", "a<size=80>b</size> c"}) {
    m_settings.text = text;
    for (float limit : {0.0f, 200.0f}) {
      const Vec2 size = TextBlock::PreferredSize(m_settings, limit);
      m_block.Set(m_settings, {0, 0, size.x, size.y});
      EXPECT_NEAR(m_block.Bounds().height, size.y, 0.01f) << text;
      EXPECT_NEAR(m_block.Bounds().width, size.x, 0.01f) << text;
    }
  }
  EXPECT_EQ(TextBlock::PreferredSize({}), Vec2());
}

TEST_F(TextBlockTest, AutoSizeTakesTheLargestThatFits) {
  m_settings.autoSize = true;
  m_settings.minFontSize = 10, m_settings.maxFontSize = 90;
  Settle("Extraordinary", {0, 0, 200, 100});
  const float size = m_block.FontSize();
  EXPECT_GT(size, 20);
  EXPECT_LT(size, 60);
  EXPECT_EQ(m_block.LineCount(), 1) << "a word is made smaller, not broken";
  m_settings.autoSize = false;
  m_settings.fontSize = size * 1.03f;
  EXPECT_GT(TextBlock::PreferredSize(m_settings).x, 200);

  m_settings.autoSize = true;
  Settle("ok", {0, 0, 500, 500});
  EXPECT_EQ(m_block.FontSize(), 90);
  Settle("Extraordinary", {0, 0, 20, 10});
  EXPECT_EQ(m_block.FontSize(), 10);
}

TEST_F(TextBlockTest, StandsWhereItsAlignmentSays) {
  struct Case {
    TextAlign align;
    TextVerticalAlign vertical;
    float x, y;  // of the middle of the text
  };
  const Vec2 size = TextBlock::PreferredSize({.text = "Hi"});
  const Case cases[] = {{TextAlign::Left, TextVerticalAlign::Top, 100 + size.x / 2, 400 - size.y / 2},
                        {TextAlign::Center, TextVerticalAlign::Middle, 200, 300},
                        {TextAlign::Right, TextVerticalAlign::Bottom, 300 - size.x / 2, 200 + size.y / 2}};
  for (const Case& c : cases) {
    m_settings.align = c.align, m_settings.verticalAlign = c.vertical;
    Settle("Hi", {100, 200, 200, 200});
    EXPECT_NEAR(m_block.Bounds().Center().x, c.x, 0.01f);
    EXPECT_NEAR(m_block.Bounds().Center().y, c.y, 0.01f);
  }
}

TEST_F(TextBlockTest, TagsChangeLettersAndAreNotCounted) {
  m_settings.color = Color::Hex(0xFFFFFF, 0.5f);
  Settle("a<color=#FF0000>b<size=100>c</color>d</size><alpha=#00>e<b>f</b> <i>1 < 2</i><nonsense>");
  const auto& characters = m_block.Characters();
  const auto& corners = m_block.Corners();
  ASSERT_EQ(characters.size(), 6u + 1 + 5 + 10);
  auto color = [&](size_t i) { return corners[size_t(characters[i].corner)].color; };
  auto height = [&](size_t i) {
    const auto first = corners.begin() + characters[i].corner;
    return first[1].position.y - first[0].position.y;
  };
  EXPECT_EQ(color(0), 0x80FFFFFFu);
  EXPECT_EQ(color(1), 0x800000FFu);
  EXPECT_EQ(color(2), 0x800000FFu);
  EXPECT_EQ(color(3), 0x80FFFFFFu);
  EXPECT_EQ(color(4), 0x00FFFFFFu);
  EXPECT_GT(height(2), height(0) * 1.5f);
  EXPECT_GT(height(3), height(2)) << "d is higher than c, and as large";
  EXPECT_EQ(characters[6].corner, -1) << "a space";
  EXPECT_EQ(characters[12].byte, int(m_block.Characters().back().byte) - 9) << "what is no tag is shown";

  m_settings.richText = false;
  Settle("<b>x</b>");
  EXPECT_EQ(m_block.Characters().size(), 8u);
}

TEST_F(TextBlockTest, LinksAreFoundOnEveryLineThatTheyCover) {
  const float width = TextBlock::PreferredSize({.text = "read our"}).x;
  m_settings.align = TextAlign::Left;
  Settle("read <link=terms>our terms</link> now", {0, 0, width, 500});
  ASSERT_EQ(m_block.Links().size(), 1u);
  const TextBlock::Link& link = m_block.Links()[0];
  EXPECT_EQ(link.name, "terms");
  EXPECT_EQ(link.characterCount, 9);
  ASSERT_EQ(link.boxes.size(), 2u);
  EXPECT_EQ(m_block.LinkAt(link.boxes[0].Center()), 0);
  EXPECT_EQ(m_block.LinkAt(link.boxes[1].Center()), 0);
  EXPECT_EQ(m_block.LinkAt({1, link.boxes[0].Center().y}), -1);
}

TEST_F(TextBlockTest, IconsStandAmongTheLetters) {
  Content::AddBuiltIn("pictures/Coins", Picture(60, 30).ToPng());
  Content::AddBuiltIn("sprites/Coin", SpriteData{.picture = "Coins", .width = 60, .height = 30}.Encode());
  Settle("a<sprite name=\"Coin\">b<quad size=20 width=3/>c");
  ASSERT_EQ(m_block.Icons().size(), 2u);
  const TextBlock::Icon &coin = m_block.Icons()[0], &place = m_block.Icons()[1];
  EXPECT_EQ(coin.box.Size(), (Vec2{100, 50})) << "as high as the letters, in its own proportions";
  EXPECT_TRUE(coin.sprite);
  EXPECT_EQ(coin.character, 1);
  EXPECT_NEAR(coin.box.Right(), m_block.Characters()[2].box.x, 0.01f);
  EXPECT_NEAR(place.box.width, 60, 0.01f);
  EXPECT_NEAR(place.box.height, 20, 0.01f);
  EXPECT_FALSE(place.sprite);
}

TEST_F(TextBlockTest, WhatDoesNotFitEndsWithDots) {
  m_settings.overflow = TextOverflow::Ellipsis;
  m_settings.wrap = false;
  const float width = TextBlock::PreferredSize({.text = "Aurora"}).x;
  Settle("Aurora", {0, 0, width, 100});
  EXPECT_EQ(m_block.Corners().size(), 6u * 4) << "it fits";
  Settle("Aurora Borealis", {0, 0, width, 100});
  EXPECT_LE(m_block.Bounds().width, width + 0.01f);
  EXPECT_GT(m_block.Bounds().width, width * 0.7f);
  m_settings.wrap = true;
  Settle("one two three four five six seven eight", {0, 0, 150, 130});
  EXPECT_EQ(m_block.LineCount(), 2);
}

TEST_F(TextBlockTest, WritingFromRightToLeftStandsInItsOrder) {
  // Hebrew letters with a number among them; the font lacks them, but their order holds.
  EXPECT_EQ(Settle("אב 12 ג"), Words{U"ג12בא"});
  EXPECT_EQ(Settle("ab אב!"), Words{U"abבא!"});
}

TEST_F(TextBlockTest, ACursorFindsItsPlaceAndBack) {
  m_settings.align = TextAlign::Left;
  const std::string text = "für\nalle";
  Settle(text);
  for (int byte : {0, 1, 3, 4, 5, 8}) {
    const Rect cursor = m_block.CursorAt(byte);
    EXPECT_EQ(m_block.ByteAt({cursor.x + 0.1f, cursor.Center().y}), byte);
  }
  EXPECT_EQ(m_block.ByteAt({9999, 0}), int(text.size()));
}

TEST_F(TextBlockTest, DamagedLettersDoNoHarm) {
  for (const char* text : {"\xC3", "\xF0\x9F\x98", "a\xFFz", "<color=>", "<size=-3>x", "<", "</color>",
                           "<sprite name=\"No\">"}) {
    m_settings.text = text;
    EXPECT_NO_THROW(m_block.Set(m_settings, {0, 0, 100, 100})) << text;
  }
}

TEST_F(TextBlockTest, LettersAreSharpAtEverySize) {
  Loop::Reset();
  tests::OffscreenPage page(540, 400);
  auto* camera = Node::Create("camera")->Add<Camera>();
  camera->orthographicSize = 200;
  camera->background = Color::Hex(0x4AA7E6);
  auto ink = std::make_shared<TextLook>();
  ink->outlineWidth = 0.045f;
  auto gold = std::make_shared<TextLook>();
  gold->outlineWidth = 0.08f;
  gold->shadowOffset = {0, -0.05f};
  gold->shadowSoftness = 0.06f;
  gold->hasGradient = true;
  gold->gradientTop = Color::Hex(0xFFF6A8), gold->gradientBottom = Color::Hex(0xFF9A14);
  auto show = [](const char* text, float size, Vec2 at, Asset<TextLook> look) {
    Node* node = Node::Create("text");
    node->SetPosition(at);
    auto* renderer = node->Add<TextRenderer>();
    renderer->text = text;
    renderer->fontSize = size;
    renderer->look = std::move(look);
    return renderer;
  };
  show("24", 170, {-160, 110}, ink);
  show("+5", 170, {90, 110}, gold);
  show("Play", 84, {-160, 0}, ink)->GetNode().SetLocalAngle(12);
  show("Level 12", 60, {90, 0}, nullptr)->visibleCharacters = 7;
  auto* small = show("Collect <color=#FFD76A>3 hearts</color> to win", 30, {0, -70}, nullptr);
  small->font = Load<Font>("Baloo2-SemiBold");
  show("Fade", 90, {-140, -140}, ink)->color.a = 0.5f;
  auto* bent = show("Moved", 60, {110, -140}, ink);
  for (Vertex& corner : bent->Block().Corners())
    corner.position.y += corner.position.x * corner.position.x / 250;
  page.Expect("Letters");
  Loop::Reset();
}

}  // namespace
