#pragma once
// Takes a text with tags apart: its letters, and what the tags say about each.
#include <string_view>
#include <vector>

#include "engine/content/Content.h"
#include "engine/draw/Sprite.h"
#include "engine/text/TextBlock.h"

namespace engine {

// What a stretch of letters has in common.
struct TextStyle {
  Color color;
  float scale = 1;  // of the text's own font size
  bool bold = false, italic = false;
  int link = -1;             // in TaggedText::links
  Asset<TextLook> gradient;  // of which only the gradient is used
  bool operator==(const TextStyle&) const = default;
};

struct TaggedText {
  struct Letter {
    char32_t code;
    int byte;       // where it starts in the text
    int style;      // in styles
    int icon = -1;  // in icons: stands in the letter's place
  };
  struct Icon {
    Asset<Sprite> sprite;  // null: an empty place
    Vec2 size;             // as a share of the letter's size
  };
  std::vector<Letter> letters;
  std::vector<TextStyle> styles;
  std::vector<Icon> icons;
  std::vector<std::string> links;
};

TaggedText ReadTags(const TextSettings& settings);

bool IsPicture(char32_t letter);  // an arrow, a sign, a face: no script's letter
// The game's own picture of a face, a hand or a heart that somebody types, "emoji_👍" among its sprites: a font gives
// shapes without colours. Null for all other letters.
Asset<Sprite> PictureOf(char32_t letter);

}  // namespace engine
