/*
 * Matches names against star patterns without recursion, by returning to the latest star.
 */
#include "engine/content/Presets.h"

namespace engine {

bool FitsPattern(std::string_view name, std::string_view pattern) {
  size_t n = 0, p = 0, star = std::string_view::npos, tried = 0;
  while (n < name.size()) {
    if (p < pattern.size() && pattern[p] == '*') {
      star = p++, tried = n;
    } else if (p < pattern.size() && pattern[p] == name[n]) {
      ++n, ++p;
    } else if (star != std::string_view::npos && name[tried] != '/') {
      // "a*c" on "abc": c fails at b, so the star takes b and c fits next.
      p = star + 1, n = ++tried;  // the star takes one letter more
    } else {
      return false;
    }
  }
  return pattern.find_first_not_of('*', p) == std::string_view::npos;
}

}  // namespace engine
