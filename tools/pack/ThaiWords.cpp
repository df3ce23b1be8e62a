/*
 * Copies a text letter by letter and gathers each run of Thai letters on the way. When a run ends,
 * libthai finds its words, and U+200B goes between them; other letters pass unchanged.
 */
#include "pack/ThaiWords.h"

#include <thai/thwbrk.h>

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/base/Letters.h"

namespace pack {
namespace {

constexpr char32_t kWordEnd = 0x200B;

bool IsThaiLetter(char32_t letter) { return letter >= 0x0E00 && letter <= 0x0E7F; }

std::vector<int> FindWordEnds(const std::u32string& thai) {
  // Loading the dictionary takes place once, at the first run of Thai, and it is kept until the
  // program ends.
  static ThBrk* const finder = th_brk_new(nullptr);
  if (!finder) throw std::runtime_error("there is no Thai dictionary: install libthai-data");
  // The closing zero is copied too, since libthai reads up to it.
  const std::vector<thwchar_t> letters(thai.c_str(), thai.c_str() + thai.size() + 1);
  std::vector<int> ends(thai.size());
  // The result is the number of breaks found; a negative one would turn into a huge size.
  ends.resize(size_t(std::max(0, th_brk_wc_find_breaks(finder, letters.data(), ends.data(), ends.size()))));
  return ends;
}

}  // namespace

std::string SeparateThaiWords(std::string_view text) {
  std::string separated;
  std::u32string thai;  // that has no word ends yet
  const auto finish = [&] {
    const std::vector<int> ends = FindWordEnds(thai);
    for (size_t i = 0; i < thai.size(); ++i) {
      // Breaks come in rising order, as the binary search needs. None is written before the first
      // letter of a run.
      if (std::ranges::binary_search(ends, int(i)) && i > 0) engine::AddLetter(kWordEnd, separated);
      engine::AddLetter(thai[i], separated);
    }
    thai.clear();
  };
  for (size_t at = 0; at < text.size();) {
    const char32_t letter = engine::NextLetter(text, at);
    if (IsThaiLetter(letter)) {
      thai += letter;
      continue;
    }
    if (!thai.empty()) finish();
    // A word end that is already there closes the run but isn't copied, so marks never double.
    if (letter != kWordEnd) engine::AddLetter(letter, separated);
  }
  if (!thai.empty()) finish();
  return separated;
}

}  // namespace pack
