#pragma once
// The fonts that the game has, in order, with the letters of each: so none is opened in vain. tools/pack makes the list out
// of content/fonts.json.
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Fields.h"

namespace engine {

struct ListedFont {
  static constexpr std::string_view File = "settings/Fonts";  // the list as JSON

  std::string name, language;  // without a language it is one that texts name
  std::string beside;          // the font whose gaps it fills best
  std::string letters;         // the first and the last of each stretch: "AZaz"
  FIELDS(name, language, beside, letters)

  bool HasAll(std::span<const char32_t> wanted) const;
  // Those of the player's language first. Empty where content has no list.
  static std::vector<const ListedFont*> ForGapsOf(std::string_view font);
  static const std::vector<ListedFont>& All();
  static bool IsOneWeight();  // the player's language has no lighter font beside its first

 private:
  std::vector<std::pair<char32_t, char32_t>> m_stretches;
};

}  // namespace engine
