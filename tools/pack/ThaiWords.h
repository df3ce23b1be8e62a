#pragma once
// Thai is written without spaces between words. Lines end between words all the same, so packed texts say where those are.
#include <string>

namespace pack {

std::string SeparateThaiWords(std::string_view text);  // by U+200B, which takes no room

}  // namespace pack
