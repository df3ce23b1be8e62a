/*
 * Paints its own sprites, puts a game window together from three templates and compares the drawn
 * page with a stored picture. Sprites, looks and templates are put into the content by name first,
 * then the card is made and its list filled, laid out and scrolled. The same picture is expected
 * once more after the graphics context has been replaced, which shows that whatever was on the
 * chip is made anew.
 */
#include <SDL.h>

#include <cmath>

#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Register.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/TextGraphic.h"
#include "support/InterfacePage.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

// A box with round corners, painted from top to bottom in these colours.
struct BoxStyle {
  const char* name;
  float radius, edge;  // a white edge of that width
  // At least two, spread evenly over the height, since a row is mixed from one colour and the
  // next.
  std::vector<Color> colors;
};

// Takes 16 samples in a pixel and counts those in the round box and those within its edge as well.
// The first count gives the pixel's alpha, the share of the second in it the mix of edge and
// paint, so both outlines come out smooth.
void AddBoxSprite(const BoxStyle& style) {
  constexpr int kSize = 128, kFine = 4;
  Picture picture(kSize, kSize);
  for (int y = 0; y < kSize; ++y) {
    // Takes the middle of the row to a place between the colours. With four of them, row 64 gives
    // 64.5 / 128 * 3 = 1.51, about halfway from the second to the third.
    const float at = (float(y) + 0.5f) / kSize * float(style.colors.size() - 1);
    const auto band = std::min(size_t(at), style.colors.size() - 2);
    const Color paint = Lerp(style.colors[band], style.colors[band + 1], at - float(band));
    for (int x = 0; x < kSize; ++x) {
      int inside = 0, within = 0;
      for (int i = 0; i < kFine * kFine; ++i) {
        // The distance from the middle without its sign, so one corner's sum serves for all four.
        const float px = std::abs(float(x) + (float(i % kFine) + 0.5f) / kFine - kSize / 2.0f);
        const float py = std::abs(float(y) + (float(i / kFine) + 0.5f) / kFine - kSize / 2.0f);
        const float flat = kSize / 2.0f - style.radius;
        // The distance beyond the inner box whose corners are the centres of the rounding. With
        // radius 44 that box reaches 20 from the middle: a sample at (60, 10) is 40 beyond it and
        // inside, one at (60, 60) is 56.6 beyond it and outside. With an edge of 8 the first is on
        // the edge, as 40 is more than 36.
        const float out = std::hypot(std::max(px - flat, 0.0f), std::max(py - flat, 0.0f));
        inside += out < style.radius;
        within += out < style.radius - style.edge;
      }
      // A pixel without a sample inside would divide by zero; it becomes white and wholly clear.
      // Without an edge both counts are equal and the paint stands alone.
      const Color color = Lerp(Color(), paint, inside ? float(within) / float(inside) : 0);
      picture.At(x, y) = {uint8_t(color.r * 255), uint8_t(color.g * 255), uint8_t(color.b * 255),
                          uint8_t(inside * 255 / (kFine * kFine))};
    }
  }
  // A little more than the rounding, so that stretching leaves the corners alone. For radius 44 it
  // is 48 on each side, which leaves 32 of the 128 to stretch.
  const int border = int(style.radius) + 4;
  Content::AddBuiltIn(std::string("pictures/") + style.name, picture.ToPng());
  Content::AddBuiltIn(std::string("sprites/") + style.name, SpriteData{.picture = style.name,
                                                                       .width = kSize,
                                                                       .height = kSize,
                                                                       .left = border,
                                                                       .bottom = border,
                                                                       .right = border,
                                                                       .top = border}
                                                                .Encode());
}

// The card and its ribbon are a tinted lip with a face over it; the face's margin at the bottom
// lets a strip of the lip show. The button comes from a template of its own, and "at" changes the
// text of a node inside it by its path.
constexpr const char* kCard = R"({
  "name": "Card",
  "components": {"Image": {"sprite": "Lip", "type": "Sliced", "color": "#D9A860"},
                 "RectTransform": {"size": [900, 1240]}},
  "children": [
    {"name": "Face", "components": {"Image": {"sprite": "Card", "type": "Sliced"},
      "RectTransform": {"anchor": "fill", "margin": [0, 10, 0, 0]}}},
    {"name": "Ribbon", "position": [0, 20],
      "components": {"Image": {"sprite": "Lip", "type": "Sliced", "color": "#B02F62"},
        "RectTransform": {"anchor": "top", "size": [520, 162]}},
      "children": [{"name": "Face", "components": {"Image": {"sprite": "Ribbon", "type": "Sliced"},
          "RectTransform": {"anchor": "fill", "margin": [0, 12, 0, 0]}},
        "children": [{"name": "Title", "components": {"RectTransform": {"anchor": "fill", "margin": [50, 0, 50, 0]},
          "Text": {"text": "Level 12", "fontSize": 88, "look": "Title"}}}]}]},
    {"name": "List",
      "components": {"Image": {"sprite": "Well", "type": "Sliced"}, "ScrollRect": {"content": "List/Content"},
        "RectMask": {}, "RectTransform": {"anchor": "fill", "margin": [70, 300, 70, 150]}},
      "children": [{"name": "Content",
        "components": {"RectTransform": {"anchor": "fillTop", "margin": 0, "pivot": [0.5, 1]},
          "VerticalLayout": {"padding": 24, "spacing": 18, "controlWidth": true, "expandWidth": true},
          "FitContent": {"height": "Preferred"}}}]},
    {"use": "ButtonGreen", "name": "Play", "position": [0, 170],
      "at": {"Face/Label": {"Text": {"text": "Play"}}}}
  ]})";

// Face and label take no pointers, so a press anywhere on them goes to the root, where the button
// is. The label has no text here: whoever uses the template sets it.
constexpr const char* kButton = R"({
  "name": "ButtonGreen",
  "components": {"Image": {"sprite": "Lip", "type": "Sliced", "color": "#2F8A24"},
    "Button": {"face": "Face", "depth": 8}, "RectTransform": {"anchor": "bottom", "size": [600, 180]}},
  "children": [{"name": "Face", "components": {"Image": {"sprite": "Green", "type": "Sliced", "raycastTarget": false},
      "RectTransform": {"anchor": "fill", "margin": [0, 12, 0, 0]}},
    "children": [{"name": "Label", "components": {"RectTransform": {"anchor": "fill"},
      "Text": {"fontSize": 84, "look": "Title", "raycastTarget": false}}}]}]})";

// The width of 100 is a placeholder, as the list's layout stretches its rows; the height of 130 is
// kept.
constexpr const char* kRow = R"({
  "name": "Row",
  "components": {"Image": {"sprite": "Card", "type": "Sliced", "borderScale": 0.6},
    "RectTransform": {"size": [100, 130]}},
  "children": [
    {"name": "Name", "components": {"RectTransform": {"anchor": "fill", "margin": [40, 0, 200, 0]},
      "Text": {"align": "Left", "fontSize": 50, "color": "#8A5A2B", "font": "Baloo2-SemiBold"}}},
    {"name": "Share", "components": {"RectTransform": {"anchor": "right", "position": [-80, 0], "size": [90, 90]},
      "Image": {"sprite": "Green", "type": "Filled", "fillOrigin": "Top"}}}]})";

TEST(WindowPicture, ACardWithRibbonListAndButton) {
  tests::InterfacePage::Forget();
  tests::OffscreenPage page(540, 960);
  tests::AddFonts();
  RegisterInterface();
  auto hex = [](uint32_t rgb) { return Color::Hex(rgb); };
  // The lip is plain white without an edge, so the colour of an image tints it: one sprite serves
  // the card, the ribbon and the button.
  for (const BoxStyle& style : std::initializer_list<BoxStyle>{
           {"Lip", 44, 0, {{}, {}}},
           {"Card", 44, 8, {hex(0xFFFDF6), hex(0xFDEED3)}},
           {"Well", 36, 0, {hex(0xF6DDB2), hex(0xEFCB92)}},
           {"Ribbon", 40, 7, {hex(0xFFB1C8), hex(0xF0568A)}},
           {"Green", 44, 7, {hex(0xA8EE62), hex(0x63CF3B), hex(0x48B52C), hex(0x5CC737)}}}) {
    AddBoxSprite(style);
  }
  Content::AddBuiltIn("textlooks/Title", R"({"outlineWidth": 0.05})");
  Content::AddBuiltIn("templates/ButtonGreen", kButton);
  Content::AddBuiltIn("templates/Card", kCard);
  Content::AddBuiltIn("templates/Row", kRow);

  auto* canvas = Node::Create("Canvas")->Add<Canvas>();
  // Made before the card, so it is drawn behind it.
  auto* dim = Node::Create("Dim", &canvas->GetNode())->Add<Image>();
  dim->color = Color::Hex(0x4AA7E6);
  dim->Rectangle().FillParent();
  Node* card = Instantiate("Card", &canvas->GetNode());
  ASSERT_TRUE(card);
  Node* content = card->Find("List/Content");
  const char* names[] = {"Strawberry", "Clover", "Diamond", "Star", "Grapes", "Cherry", "Melon", "Lemon"};
  for (int i = 0; i < 8; ++i) {
    Node* row = Instantiate("Row", content);
    ASSERT_TRUE(row);
    row->Find("Name")->Get<TextGraphic>()->text = names[i];
    // The shares go from an eighth to the whole, so the picture shows the filling at eight
    // different heights.
    row->Find("Share")->Get<Image>()->fillAmount = float(i + 1) / 8;
  }
  // The scroll position is a share of what sticks out of the view, so the content needs its height
  // first. Eight rows with gaps and padding are 8 * 130 + 7 * 18 + 2 * 24 = 1214 high, in a view
  // of 1240 - 300 - 150 = 790.
  Layout::Settle();
  card->Find("List")->Get<ScrollRect>()->SetNormalizedPosition({0, 0.8f});
  page.Expect("Window");

  // A phone that is short of memory throws away all that lies on the chip.
  SDL_GLContext before = SDL_GL_GetCurrentContext();
  // SDL makes the new context current as it creates it, so the old one can be deleted right after.
  // Its textures, buffers and programs go with it.
  ASSERT_TRUE(SDL_GL_CreateContext(SDL_GL_GetCurrentWindow()));
  SDL_GL_DeleteContext(before);
  // The engine learns of the loss through this event, so it must be pumped before the page is
  // drawn again.
  SDL_Event reset{SDL_RENDER_DEVICE_RESET};
  SDL_PushEvent(&reset);
  Window::Pump();
  page.Expect("Window");
  tests::InterfacePage::Forget();
  Content::Reset();
}

}  // namespace
