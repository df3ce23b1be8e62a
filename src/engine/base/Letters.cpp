/*
 * Reads, writes, counts and cuts UTF-8 by code points. Counting and cutting rest on one test: a
 * byte whose top bits are 10 continues a letter, and every other byte begins one. NextLetter reads
 * its first byte unchecked, so `at` must be inside the text.
 */
#include "engine/base/Letters.h"

#include <algorithm>
#include <cstdint>

namespace engine {

static bool IsWithinLetter(char byte) { return (uint8_t(byte) & 0xC0) == 0x80; }

char32_t NextLetter(std::string_view text, size_t& at) {
  const auto first = uint8_t(text[at++]);
  if (first < 0x80) return first;
  const int more = first >= 0xF0 && first < 0xF8   ? 3
                   : first >= 0xE0 && first < 0xF0 ? 2
                   : first >= 0xC2                 ? 1
                                                   : 0;
  // Keeps the payload of the first byte: C3 A9 has one more byte, so 3 << 6 | 0x29 gives 0xE9.
  char32_t code = char32_t(first & (0x3F >> more));
  for (int i = 0; i < more; ++i) {
    // The unfitting byte isn't consumed; the next call begins with it.
    if (at >= text.size() || !IsWithinLetter(text[at])) return 0xFFFD;
    code = code << 6 | (uint8_t(text[at++]) & 0x3F);
  }
  return more && code <= 0x10FFFF ? code : 0xFFFD;
}

void AddLetter(char32_t letter, std::string& text) {
  if (letter < 0x80) {
    text += char(letter);
    return;
  }
  const int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
  // The shifted 0xFF00 leaves C0, E0 or F0 in its low byte, for one, two or three more bytes.
  text += char(uint8_t(0xFF00 >> (more + 1)) | letter >> (6 * more));
  for (int i = more - 1; i >= 0; --i) text += char(0x80 | (letter >> (6 * i) & 0x3F));
}

int CountLetters(std::string_view text) {
  return int(std::ranges::count_if(text, [](char byte) { return !IsWithinLetter(byte); }));
}

std::string_view FirstLetters(std::string_view text, int count) {
  size_t end = 0;
  for (; end < text.size(); ++end) {
    if (!IsWithinLetter(text[end]) && count-- == 0) break;
  }
  return text.substr(0, end);
}

}  // namespace engine
