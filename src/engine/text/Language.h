#pragma once
// The language of the game's own texts: their letters, their direction and the ends of their lines go by it. What players
// have written (texts without tags) goes by its own first letter.
#include <string>

namespace engine {

struct Language {
  std::string name;  // as content has it: "zhSimplified"
  std::string tag;   // as fonts know it: "zh-Hans"
  bool isLeftwards = false;
};

inline Language CurrentLanguage;  // set before the first text is shown

}  // namespace engine
