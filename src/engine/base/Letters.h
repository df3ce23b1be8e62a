#pragma once
// Letters of UTF-8 texts, of one to four bytes each.
#include <string>
#include <string_view>

namespace engine {

// The letter that begins there, and on to the next; a damaged one reads as the replacement character.
char32_t NextLetter(std::string_view text, size_t& at);
void AddLetter(char32_t letter, std::string& text);
int CountLetters(std::string_view text);
std::string_view FirstLetters(std::string_view text, int count);  // all, when it has no more

}  // namespace engine
