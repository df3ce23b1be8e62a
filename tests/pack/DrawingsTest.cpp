// Sprites drawn by hand.
#include <gmock/gmock.h>

#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "pack/PackFixture.h"

namespace {

using namespace engine;
using testing::ElementsAre;

struct DrawingsTest : tests::PackFixture {
  // The colour in the middle of a sprite, as "RRGGBB"; the package holds nothing else.
  std::string Middle(const std::string& name) {
    SpriteData data;
    FromJson(Json::Parse(Content::Find("sprites/" + name).value_or("{}")), data);
    auto page = Picture::Decode(data.picture, Content::Find("pictures/" + data.picture).value_or(""));
    // The sprite's corner lies somewhere on the page, so half its size is added to reach its
    // middle.
    const auto pixel = page->At(data.x + data.width / 2, data.y + data.height / 2);
    char text[8];
    // Keeps the upper four bits of each channel and doubles them, so that small losses in the
    // picture don't matter: 250 / 16 * 17 = 255 gives FF, and 9 gives 00.
    std::snprintf(text, sizeof text, "%02X%02X%02X", pixel.r / 16 * 17, pixel.g / 16 * 17, pixel.b / 16 * 17);
    return text;
  }
};

TEST_F(DrawingsTest, EachGroupIsASpriteInTheFrameOfItsFile) {
  Write("looks.json", R"({ "icon": { "with": { "icon": "⭐" }, "layers": [{ "icon": "$icon" }] } })");
  // crate_a stands in this list and in the drawing below, to see which of them wins.
  Write("sprites.json", R"({ "A": { "sprites": { "crate_a": "🍓", "other": "🍓" } } })");
  // Three ids in here must not become sprites: one in a comment, one in defs and one inside
  // another group.
  Write("drawings/crate.svg", R"(<?xml version="1.0"?>
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">
      <!-- <g id="forgotten"/> -->
      <defs><g id="board"><rect width="100" height="100" fill="#00FF00"/></g></defs>
      <g id="crate_a"><use href="#board"/><g id="nail"/></g>
      <g id="crate_b"><rect x="50" y="50" width="50" height="50" fill="#0000FF"/></g>
    </svg>)");
  // A drawing without groups becomes one sprite, named after its file. 1f353 is the code point of
  // 🍓; the folders before it don't exist here, so the file name alone has to be enough.
  Write("drawings/berry.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40">
      <image href="any/where/1f353.webp" width="40" height="40"/></svg>)");
  // Shows a drawing that itself shows an icon. The editor's own attributes must not disturb the
  // packing.
  Write("drawings/basket.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"
      xmlns:editor="http://editor.example" editor:docname="basket.svg">
      <image href="berry.svg" width="40" height="40"/></svg>)");
  // data-from lends this file the parts of crate.svg. crate_b is a drawn group over there, not one
  // from its defs.
  Write("drawings/lid.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">
      <defs data-from="crate"/><g id="lid"><use href="#crate_b"/></g></svg>)");
  ASSERT_THAT(Pack(pack::PackSprites), ElementsAre());
  EXPECT_EQ(Middle("lid"), "0000FF") << "a part of another drawing";
  EXPECT_EQ(Middle("basket"), "FF0000") << "another drawing, with its icon";
  EXPECT_EQ(Middle("crate_a"), "00FF00") << "the drawing goes before the list";
  EXPECT_EQ(Middle("crate_b"), "0000FF");
  EXPECT_EQ(Middle("berry"), "FF0000");
  EXPECT_FALSE(Content::Find("sprites/nail") || Content::Find("sprites/board") ||
               Content::Find("sprites/forgotten"));
  SpriteData data;
  FromJson(Json::Parse(*Content::Find("sprites/crate_b")), data);
  // The sprite is 1.25 times as large as its drawing, so 100 units make 125. The blue square
  // begins at 50, which makes 62.5, and 62 are cut off on the left.
  EXPECT_EQ(data.fullWidth, 125) << "what is clear counts, so that stages lie on each other";
  EXPECT_EQ(data.cutLeft, 62);
}

// table shows purse, and purse shows the sign coin. Only the sign is written anew between the two
// runs, so the second run has to follow both steps to find that the two drawings changed.
TEST_F(DrawingsTest, WhatIsBorrowedChangesItToo) {
  const auto square = [](const char* color) {
    return Format(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40">
      <rect width="40" height="40" fill="{0}"/></svg>)", color);
  };
  const auto link = [](const char* file) {
    return Format(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40">
      <image href="{}" width="40" height="40"/></svg>)", file);
  };
  Write("signs/coin.svg", square("red"));
  // The link says webp, but it is the sign in signs/coin.svg that is shown.
  Write("drawings/purse.svg", link("coin.webp"));
  Write("drawings/table.svg", link("purse.svg"));
  ASSERT_THAT(Pack(pack::PackSprites), ElementsAre());
  EXPECT_EQ(Middle("table"), "FF0000");
  Write("signs/coin.svg", square("blue"));
  ASSERT_THAT(Pack(pack::PackSprites), ElementsAre());
  EXPECT_EQ(Middle("purse"), "0000FF");
  EXPECT_EQ(Middle("table"), "0000FF");
}

// One mistake to a file, all of them told in one run and in the order of the file names. a.svg has
// none: it only holds the name that b.svg uses again.
TEST_F(DrawingsTest, MistakesAreNamed) {
  // The tag is left open, so that each file adds its viewBox and c.svg can do without.
  const std::string head = R"(<svg xmlns="http://www.w3.org/2000/svg")";
  Write("drawings/a.svg", head + R"( viewBox="0 0 9 9"><g id="same"/></svg>)");
  Write("drawings/b.svg", head + R"( viewBox="0 0 9 9"><g id="same"/></svg>)");
  Write("drawings/c.svg", head + "><g id=\"frameless\"/></svg>");
  Write("drawings/d.svg", head + R"( viewBox="0 0 9 9"><image href="1f984.webp"/></svg>)");
  Write("drawings/e.svg", head + R"( viewBox="0 0 9 9"><text>A</text></svg>)");
  Write("drawings/f.svg", head + R"( viewBox="0 0 9 9"><image href="nobody.svg"/></svg>)");
  Write("drawings/g.svg", head + R"( viewBox="0 0 9 9"><image href="g.svg"/></svg>)");
  Write("drawings/h.svg", head + R"( viewBox="0 0 9 9"><defs data-from="h"/></svg>)");
  Write("drawings/i.svg", head + R"( viewBox="0 0 9 9"><image href="torn.webp"/></svg>)");
  // The group is never closed. The exact complaint about it isn't fixed here, so the last
  // expectation compares only how the message begins.
  Write("signs/torn.svg", head + R"( viewBox="0 0 9 9"><g></svg>)");
  EXPECT_THAT(Pack(pack::PackSprites),
              ElementsAre("content/drawings/b.svg: \"same\" is drawn in content/drawings/a.svg already",
                          "content/drawings/c.svg: it has no viewBox",
                          "content/drawings/d.svg: there is no icon 1f984",
                          "content/drawings/e.svg: letters must be drawn as paths",
                          "content/drawings/f.svg: there is no drawing nobody",
                          "content/drawings/g.svg: it shows itself",
                          "content/drawings/h.svg: it takes parts from itself",
                          testing::StartsWith("content/drawings/i.svg: the sign torn: ")));
}

// This check follows references: neither file has a viewBox, and that goes unmentioned here.
TEST_F(DrawingsTest, ColoursAndPartsThatNobodyHasAreNamed) {
  Write("drawings/box.svg", R"(<svg><defs><g id="board"/></defs><g id="box"><use href="#board"/></g></svg>)");
  // The raw string needs a delimiter of its own, as the bracket and quote after url(#wood) would
  // end a plain one. wood is the file's own and board comes from box.svg; gold and lid are in
  // neither.
  Write("drawings/crate.svg", R"svg(<svg><defs data-from="box"/><linearGradient id="wood"/>
      <path fill="url(#wood)"/><use href="#board"/><path fill="url(#gold)"/><use href="#lid"/></svg>)svg");
  EXPECT_THAT(Pack(pack::CheckDrawings),
              ElementsAre("content/drawings/crate.svg: nothing there is called #gold",
                          "content/drawings/crate.svg: nothing there is called #lid"));
}

}  // namespace
