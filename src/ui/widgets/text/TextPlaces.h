#pragma once
// How much room each text of the game has. `match3 --places` opens all windows and writes it down for tools/texts, which
// tells translators what is too long.
//
//   TextPlaces places;
//   places.Look("UICtrlLife", window);   // once it stands there whole
//   Files::Write(file, engine::ToJson(places.All()).Dump());
#include <map>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Math.h"

namespace engine {
class Node;
}

namespace ui {

struct TextPlace {
  int id = 0;                       // of the text
  std::string where;                // "UICtrlLife/Card/Time/Desc_txt1"
  std::vector<std::string> values;  // that stood in it: "12" for "Level 12"
  std::string font;                 // none: the usual one
  float smallest = 0;               // letters that it may have
  bool wrap = true;
  // Of its box; where the box goes by its text, as far as that may reach without touching another.
  engine::Vec2 size;
  FIELDS(id, where, values, font, smallest, wrap, size)

  std::string Fill(const std::string& text) const;   // with its values
  float LargestSize(const std::string& text) const;  // of letters at which it fits
  bool HasRoomFor(const std::string& text) const { return LargestSize(text) >= smallest; }
};

class TextPlaces {
 public:
  void Look(const std::string& window, const engine::Node& root);
  std::vector<TextPlace> All() const;  // the tightest of each text, by its id

 private:
  struct Tightest {
    TextPlace place;
    bool isSure = false;  // no other text says the same in English
    float spare = 0;      // how much larger the letters of the English text could be
  };
  void Add(TextPlace place, bool isSure);
  std::map<int, Tightest> m_places;
};

}  // namespace ui
