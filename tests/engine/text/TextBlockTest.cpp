/*
 * Lays out texts with real fonts and checks lines, letters, icons, links and cursor places, mostly
 * without painting. Fonts and the font list are loaded once for the whole suite, so content that
 * one test adds stays there for those after it. A test changes m_settings, calls Settle to lay the
 * text out in a box, and compares the returned lines or asks m_block for details. Boxes are often
 * measured with PreferredSize, so the tests depend on proportions rather than on widths written
 * down. The last test alone builds a scene and paints it.
 */
#include <gtest/gtest.h>

#include "engine/base/Letters.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"
#include "engine/text/FontList.h"
#include "engine/text/Language.h"
#include "engine/text/TextRenderer.h"
#include "engine/text/TextShaper.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

struct TextBlockTest : testing::Test {
  static void SetUpTestSuite() {
    Content::Reset();
    tests::AddFonts();
    // In the list below, letters holds pairs, the first and last sign of a range; a doubled sign
    // is a range of one. "Late" is listed without a file until a test adds one.
    for (const char* name :
         {"BalooBhaijaan2-ExtraBold", "Mitr-Bold", "MPlusRounded-Japanese", "NotoSans-Simplified"})
      AddFont(name);
    // Of 设置, the Japanese font has the second sign alone.
    Content::AddBuiltIn(std::string(ListedFont::File), R"([{"name": "Baloo2-ExtraBold"},
        {"name": "BalooBhaijaan2-ExtraBold", "language": "ar", "letters": "\u0600\u06FF"},
        {"name": "Mitr-Bold", "language": "th", "letters": "\u0E00\u0E7F"},
        {"name": "MPlusRounded-Japanese", "language": "ja", "letters": "\u3000\u30FF置置"},
        {"name": "NotoSans-Simplified", "language": "zhSimplified", "letters": "置置设设"},
        {"name": "Late", "language": "ko", "letters": "가가"}])");
  }
  static void TearDownTestSuite() { Content::Reset(); }
  // A file can be added under another name, which lets a test supply a listed font later.
  static void AddFont(const std::string& file, const std::string& name = {}) {
    auto bytes = Files::Read((tests::SourceFolder() / "content/fonts" / (file + ".ttf")).string());
    Content::AddBuiltIn("fonts/" + (name.empty() ? file : name), std::move(bytes.value()));
  }
  // The language is global. Resetting it in the destructor also works when an ASSERT leaves a test
  // early.
  ~TextBlockTest() override { CurrentLanguage = {}; }

  // What stands on each line, as its characters lie from left to right.
  static std::vector<std::u32string> Lines(const TextBlock& block, const std::string& text) {
    // The map sorts the letters by their x, so right-to-left text comes out as it is seen, not as
    // it is stored. Spaces have no corners and are left out, which is why "swap two" reads as
    // "swaptwo"; a line without letters stays as an empty string.
    std::vector<std::map<float, char32_t>> lines(size_t(block.LineCount()));
    for (const TextBlock::Character& character : block.Characters()) {
      if (character.corner < 0) continue;
      auto at = size_t(character.byte);
      lines[size_t(character.line)][character.box.x] = NextLetter(text, at);
    }
    std::vector<std::u32string> result;
    for (const auto& line : lines) {
      result.emplace_back();
      for (const auto& letter : line) result.back() += letter.second;
    }
    return result;
  }
  // Settings stay as they are from one call to the next within a test. The default box is so large
  // that nothing has to wrap in it.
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
  // With no space to break at, the word itself is cut, here into four pieces.
  EXPECT_EQ(Settle("swaptwopieces", {0, 0, width / 2, 500}).size(), 4u);
  m_settings.wrap = false;
  EXPECT_EQ(Settle("swap two pieces", {0, 0, width, 500}).size(), 1u);
}

TEST_F(TextBlockTest, NoWordStandsAloneOnTheLastCentredLine) {
  const Rect box{0, 0, TextBlock::PreferredSize({.text = "match three or more"}).x, 500};
  // Filling the first line would leave "pieces" alone on the second. Centred text moves "or more"
  // down as well, while left-aligned text fills its lines in turn.
  EXPECT_EQ(Settle("match three or more pieces", box), (Words{U"matchthree", U"ormorepieces"}));
  m_settings.align = TextAlign::Left;
  EXPECT_EQ(Settle("match three or more pieces", box), (Words{U"matchthreeormore", U"pieces"}));
}

TEST_F(TextBlockTest, ATextFitsTheSizeThatItAskedFor) {
  for (const char* text : {"Play", "Choose your boosters and swap", "one\ntwo", "a<size=80>b</size> c"}) {
    m_settings.text = text;
    for (float limit : {0.0f, 200.0f}) {
      const Vec2 size = TextBlock::PreferredSize(m_settings, limit);
      // The text is laid out again in exactly the box it asked for. Were that box too narrow by a
      // hair, a line would break once more and the height would no longer match.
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
  // Three percent more must already be too wide, so the size found lies within 3 % of the largest
  // possible one.
  m_settings.fontSize = size * 1.03f;
  EXPECT_GT(TextBlock::PreferredSize(m_settings).x, 200);

  m_settings.autoSize = true;
  Settle("ok", {0, 0, 500, 500});
  EXPECT_EQ(m_block.FontSize(), 90);
  // The smallest size holds even if the text doesn't fit: a word that fills 200 at a size below 60
  // still needs more than 33 at size 10, and the box has 20.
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
  // The box spans 100 to 300 across and 200 to 400 upwards, so its top is y = 400 and a text at
  // the top has its middle half a height below that.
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
  // The colour is closed before the size that was opened inside it, so tags may overlap: c is red
  // and large, d is white again but still large.
  Settle("a<color=#FF0000>b<size=100>c</color>d</size><alpha=#00>e<b>f</b> <i>1 < 2</i><nonsense>");
  const auto& characters = m_block.Characters();
  const auto& corners = m_block.Corners();
  // Six letters a to f, one space, the five characters of "1 < 2" and the ten of the unknown tag,
  // which stays as text.
  ASSERT_EQ(characters.size(), 6u + 1 + 5 + 10);
  auto color = [&](size_t i) { return corners[size_t(characters[i].corner)].color; };
  auto height = [&](size_t i) {
    // A letter has four corners in a row; the first is at its bottom and the second above it.
    const auto first = corners.begin() + characters[i].corner;
    return first[1].position.y - first[0].position.y;
  };
  // Colours are packed with alpha in the highest byte and red in the lowest, so red at half
  // strength is 0x800000FF. A colour tag without alpha keeps the 0.5 of the settings.
  EXPECT_EQ(color(0), 0x80FFFFFFu);
  EXPECT_EQ(color(1), 0x800000FFu);
  EXPECT_EQ(color(2), 0x800000FFu);
  EXPECT_EQ(color(3), 0x80FFFFFFu);
  EXPECT_EQ(color(4), 0x00FFFFFFu);
  EXPECT_GT(height(2), height(0) * 1.5f);
  EXPECT_GT(height(3), height(2)) << "d is higher than c, and as large";
  EXPECT_EQ(characters[6].corner, -1) << "a space";
  // Character 12 is the "<" of the unknown tag and the last one is its ">", nine bytes further on.
  EXPECT_EQ(characters[12].byte, int(m_block.Characters().back().byte) - 9) << "what is no tag is shown";

  m_settings.richText = false;
  Settle("<b>x</b>");
  EXPECT_EQ(m_block.Characters().size(), 8u);
}

TEST_F(TextBlockTest, LinksAreFoundOnEveryLineThatTheyCover) {
  const float width = TextBlock::PreferredSize({.text = "read our"}).x;
  m_settings.align = TextAlign::Left;
  // The line is as wide as "read our", so it breaks inside the link: one box covers "our", the
  // other "terms". The nine characters include the space between them.
  Settle("read <link=terms>our terms</link> now", {0, 0, width, 500});
  ASSERT_EQ(m_block.Links().size(), 1u);
  const TextBlock::Link& link = m_block.Links()[0];
  EXPECT_EQ(link.name, "terms");
  EXPECT_EQ(link.characterCount, 9);
  ASSERT_EQ(link.boxes.size(), 2u);
  EXPECT_EQ(m_block.LinkAt(link.boxes[0].Center()), 0);
  EXPECT_EQ(m_block.LinkAt(link.boxes[1].Center()), 0);
  // With the text on the left, x = 1 falls on "read", which stands before the link.
  EXPECT_EQ(m_block.LinkAt({1, link.boxes[0].Center().y}), -1);
}

TEST_F(TextBlockTest, IconsStandAmongTheLetters) {
  Content::AddBuiltIn("pictures/Coins", Picture(60, 30).ToPng());
  Content::AddBuiltIn("sprites/Coin", SpriteData{.picture = "Coins", .width = 60, .height = 30}.Encode());
  Settle("a<sprite name=\"Coin\">b<quad size=20 width=3/>c");
  ASSERT_EQ(m_block.Icons().size(), 2u);
  const TextBlock::Icon &coin = m_block.Icons()[0], &place = m_block.Icons()[1];
  // The picture is twice as wide as high, so a height of 50 gives a width of 100.
  EXPECT_EQ(coin.box.Size(), (Vec2{100, 50})) << "as high as the letters, in its own proportions";
  EXPECT_TRUE(coin.sprite);
  // An icon counts as one character: a is 0, the coin 1 and b 2.
  EXPECT_EQ(coin.character, 1);
  EXPECT_NEAR(coin.box.Right(), m_block.Characters()[2].box.x, 0.01f);
  // The width of a quad is a multiple of its size: 3 * 20 = 60. It has no sprite and merely keeps
  // a place free.
  EXPECT_NEAR(place.box.width, 60, 0.01f);
  EXPECT_NEAR(place.box.height, 20, 0.01f);
  EXPECT_FALSE(place.sprite);
}

TEST_F(TextBlockTest, FacesThatPlayersTypeAreTheGamesOwn) {
  Content::AddBuiltIn("pictures/Coins", Picture(30, 30).ToPng());
  Content::AddBuiltIn("sprites/emoji_👍", SpriteData{.picture = "Coins", .width = 30, .height = 30}.Encode());
  m_settings.richText = false;
  // The first sign has a sprite named after it and becomes an icon even with rich text off; the
  // second has none and adds no icon. After "o" and "k" the icon is character 2.
  Settle("ok👍 👌");
  ASSERT_EQ(m_block.Icons().size(), 1u);
  EXPECT_EQ(m_block.Icons()[0].character, 2);
}

TEST_F(TextBlockTest, WhatDoesNotFitEndsWithDots) {
  m_settings.overflow = TextOverflow::Ellipsis;
  m_settings.wrap = false;
  const float width = TextBlock::PreferredSize({.text = "Aurora"}).x;
  Settle("Aurora", {0, 0, width, 100});
  EXPECT_EQ(m_block.Corners().size(), 6u * 4) << "it fits";
  Settle("Aurora Borealis", {0, 0, width, 100});
  // The dots must fit into the width too, but no more letters may go than needed: over 70 % of the
  // width stays filled.
  EXPECT_LE(m_block.Bounds().width, width + 0.01f);
  EXPECT_GT(m_block.Bounds().width, width * 0.7f);
  m_settings.wrap = true;
  // With wrapping on, the height is the limit: the text would need more lines, and is cut to the
  // two that have room.
  Settle("one two three four five six seven eight", {0, 0, 150, 130});
  EXPECT_EQ(m_block.LineCount(), 2);
}

TEST_F(TextBlockTest, TextsRunAsTheirLanguageDoes) {
  // The expected strings list the letters from left to right as seen, so Arabic words appear
  // reversed while 12 keeps its order. An editor that reorders Arabic may show these literals
  // differently from how they are stored.
  EXPECT_EQ(Settle("اب 12 ج"), Words{U"ج12با"}) << "an Arabic name in another language's game";
  EXPECT_EQ(Settle("ab اب!"), Words{U"abبا!"});
  const Rect box{0, 0, 10000, 100};
  m_settings.align = TextAlign::Left;
  CurrentLanguage = {"ar", "ar", true};
  // The language now sets the direction of the whole line: "ab" is read first and stands on the
  // right, still in its own order, and the mark ends up on the far left.
  EXPECT_EQ(Settle("ab اب!", box), Words{U"!باab"});
  EXPECT_EQ(Settle("+5 اب-9", box), Words{U"9-با+5"}) << "a sign stands before its number, a hyphen doesn't";
  // The box is 10000 wide, so 5000 is its middle, and the text has moved to the right half.
  EXPECT_GT(m_block.Bounds().x, 5000) << "Left is where reading begins";
  m_settings.wrap = false;
  Settle("ab اب!", box);
  EXPECT_LT(m_block.Bounds().x, 5000) << "beside its picture";
  // With rich text off, the direction comes from the text instead of the language; this one begins
  // with Latin letters and runs to the right.
  m_settings.richText = false;  // written by a player
  EXPECT_EQ(Settle("ab اب!"), Words{U"abبا!"});
}

TEST_F(TextBlockTest, LinesEndWhereTheLanguageLetsThem) {
  m_settings.align = TextAlign::Left;
  // The column fits gives the line its width: as much as would go on the first line by width
  // alone. The lines show the earlier break that is chosen: an opening bracket ends no line, a
  // long-vowel mark begins none, and a katakana word stays with its ending or with the polite
  // prefix before it. In Thai, U+200B marks a possible break; a typed text has no such marks and
  // is broken before the vowel that leads the next syllable.
  const struct {
    const char *text, *fits;
    Words lines;
    bool isTyped = false;
  } cases[] = {
      {"あいう「えお」", "あいう「", {U"あいう", U"「えお」"}},
      {"あいうえーお", "あいうえ", {U"あいう", U"えーお"}},
      {"ここをタップしてね", "ここをタップ", {U"ここを", U"タップしてね"}},
      {"ここをタップしてね", "ここをタップし", {U"ここを", U"タップしてね"}},
      {"レモンをおレモンに", "レモンをお", {U"レモンを", U"おレモンに"}},
      {"タップしてレモンだ", "タップして", {U"タップして", U"レモンだ"}},
      {"これはレモンパイ", "これはレ", {U"これはレ", U"モンパイ"}},  // a third line would be needed
      {"แมว\u200Bนอน", "แมวนอ", {U"แมว", U"นอน"}},
      {"แมวเมา", "แมวเ", {U"แมว", U"เมา"}, true},
  };
  for (const auto& each : cases) {
    m_settings.richText = !each.isTyped;
    const float width = TextBlock::PreferredSize({.text = each.fits}).x;
    EXPECT_EQ(Settle(each.text, {0, 0, width, 500}), each.lines) << each.text;
  }
}

// The game's own texts say where their words end; a single word is made smaller instead.
TEST_F(TextBlockTest, AThaiArticleOfTheServersEndsItsLinesBetweenSyllables) {
  CurrentLanguage = {"th", "th", false};
  // The signs of the first set are written after or around a consonant and mustn't begin a line;
  // those of the second are written before the consonant they belong to and mustn't end one.
  constexpr std::u32string_view kBeginsNone = U"ะาำๅๆฯิีึืุู่้็์", kEndsNone = U"เแโใไ";
  const std::string article = "เพนกวินตัวน้อยยังคอยมองหามันอยู่เพราะเธอไม่เคยลืมที่ไหนเลย";
  // Three widths make the breaks fall in different places of the same article.
  for (const float width : {200.f, 230.f, 260.f}) {
    for (const std::u32string& line : Settle(article, {0, 0, width, 10000})) {
      EXPECT_EQ(kBeginsNone.find(line.front()), kBeginsNone.npos) << width;
      EXPECT_EQ(kEndsNone.find(line.back()), kEndsNone.npos) << width;
    }
  }
  m_settings.autoSize = true;
  EXPECT_EQ(Settle("สิ่งก่อสร้าง", {0, 0, 100, 300}).size(), 1u);
}

TEST_F(TextBlockTest, AWordIsWrittenInOneFontAndTheLanguagesOwnComesFirst) {
  // All letters are passed at once, so the answer is one font for the whole word, or an empty name
  // if there is none.
  const auto fontOf = [](std::u32string_view letters) {
    const Asset<Font> font = Font::Default()->Fallback({letters.data(), letters.size()});
    return font ? font->Name() : "";
  };
  // No language is set, so the order of the list decides, and the Japanese font stands before the
  // Chinese one. For the word 设置 it drops out, since it lacks the first sign.
  EXPECT_EQ(fontOf(U"置"), "MPlusRounded-Japanese");
  EXPECT_EQ(fontOf(U"设置"), "NotoSans-Simplified");
  CurrentLanguage.name = "zhSimplified";
  EXPECT_EQ(fontOf(U"置"), "NotoSans-Simplified");
  EXPECT_EQ(fontOf(U"가"), "");
  Settle("a가");
  // Just the four corners of the "a": a sign without a font adds none.
  EXPECT_EQ(m_block.Corners().size(), 4u) << "no box in its place";
  // The same sign was asked for in vain above, so that failure mustn't be remembered once the font
  // is there.
  AddFont("GoRound-Korean", "Late");
  EXPECT_EQ(fontOf(U"가"), "Late") << "fetched meanwhile";
}

TEST_F(TextBlockTest, AWordIsSpelledTheSameBehindALatinName) {
  const struct {
    const char *font, *word;
  } cases[] = {{"Baloo2-ExtraBold", "मि"},
               {"Baloo2-ExtraBold", "क्षत्रिय"},
               {"Mitr-Bold", "น้ำที่"},
               {"BalooBhaijaan2-ExtraBold", "السلام"}};
  for (const auto& [font, word] : cases) {
    const auto shapes = [&](const std::string& text) {
      std::vector<std::tuple<uint32_t, float, float>> found;
      for (const auto& glyph : ShapeText({.text = text, .font = Load<Font>(font)}).glyphs)
        found.emplace_back(glyph.glyph, glyph.offset.x, glyph.offset.y);
      return found;
    };
    // Latin letters, a figure and a colon stand before the word, and none of them may change the
    // way its glyphs are chosen and joined.
    auto behind = shapes(std::string("Mia 5: ") + word);
    const auto alone = shapes(word);
    // This keeps the erase below within its range. It drops the glyphs of the name, so that what
    // remains can be compared with the word alone.
    ASSERT_GE(behind.size(), alone.size());
    behind.erase(behind.begin(), behind.end() - ptrdiff_t(alone.size()));
    EXPECT_EQ(behind, alone) << word;
  }
}

TEST_F(TextBlockTest, FiguresAreAsHeavyAsTheLettersAroundThem) {
  const auto widthOf = [](const char* text, const char* font) {
    return TextBlock::PreferredSize({.text = text, .font = Load<Font>(font)}).x;
  };
  const struct {
    const char *language, *text;
    bool isAsHeavy;
  } cases[] = {{"zhSimplified", "设700", true}, {"zhSimplified", "700", false}, {"en", "设700", false}};
  for (const auto& each : cases) {
    CurrentLanguage.name = each.language;
    // Equal widths in both weights mean that the figures come from the substitute font, as the
    // Chinese sign does. This happens just when the language is Chinese and a Chinese sign stands
    // beside them; otherwise they are drawn in the font asked for, and the widths differ.
    const bool isAsHeavy = widthOf(each.text, "Baloo2-SemiBold") == widthOf(each.text, "Baloo2-ExtraBold");
    EXPECT_EQ(isAsHeavy, each.isAsHeavy) << each.language << " " << each.text;
  }
}

TEST_F(TextBlockTest, ACursorFindsItsPlaceAndBack) {
  m_settings.align = TextAlign::Left;
  const struct {
    std::string text;
    std::vector<int> bytes;
    float forward;  // into the letter that follows
  } cases[] = {{"für\nalle", {0, 1, 3, 4, 5, 8}, 0.1f}, {"ابج", {0, 2, 4}, -0.1f}};
  for (const auto& each : cases) {
    Settle(each.text);
    for (int byte : each.bytes) {
      const Rect cursor = m_block.CursorAt(byte);
      EXPECT_EQ(m_block.ByteAt({cursor.x + each.forward, cursor.Center().y}), byte) << each.text;
    }
    // A point far beyond the end of the last line, at the bottom of the box, gives the end of the
    // text.
    EXPECT_EQ(m_block.ByteAt({9999 * each.forward, 0}), int(each.text.size())) << each.text;
  }
}

TEST_F(TextBlockTest, DamagedLettersDoNoHarm) {
  // Among these are a two-byte letter and a four-byte one cut short, a byte that UTF-8 never uses,
  // tags with an empty or negative value, a closing tag without an opening one, and a sprite that
  // doesn't exist.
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
  // This is half the height seen, so 400 units fill the 400 rows and one unit is one pixel.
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
  // Returns the renderer so that the caller can still change it before the page is painted.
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
  // Seven of eight characters, the space among them, leave "Level 1".
  show("Level 12", 60, {90, 0}, nullptr)->visibleCharacters = 7;
  auto* small = show("Collect <color=#FFD76A>3 hearts</color> to win", 30, {0, -70}, nullptr);
  small->font = Load<Font>("Baloo2-SemiBold");
  show("Fade", 90, {-140, -140}, ink)->color.a = 0.5f;
  auto* bent = show("Moved", 60, {110, -140}, ink);
  // Bends the finished letters by moving their corners: one at x = 50 rises by 2500 / 250 = 10,
  // and one at x = 0 stays.
  for (Vertex& corner : bent->Block().Corners())
    corner.position.y += corner.position.x * corner.position.x / 250;
  page.Expect("Letters");
  Loop::Reset();
}

}  // namespace
