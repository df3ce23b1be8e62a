/*
 * Finds rude words and web addresses in what players type, and either puts stars over them or says
 * that they are there. FindWords and FindAddresses both give byte ranges; Replace lays them over
 * each other in one mask, while IsForbidden asks only whether there are any. FindWords searches a
 * lowered copy but its ranges are used on the typed text, so Lower must leave each byte at its
 * place.
 */
#include "social/WordFilter.h"

#include "core/utils/Texts.h"

#include <algorithm>
#include <cctype>
#include <utility>
#include <vector>

#include "engine/base/Letters.h"

namespace social {

// Thai, Chinese and Japanese letters give false, so there a word ends at once: é (U+00E9) is
// within the first range, 中 (U+4E2D) in neither.
bool IsWordAt(std::string_view text, size_t at) {
  constexpr std::u32string_view kSigns = U"×÷،؛؟۔।॥";
  if (at >= text.size()) return false;
  const char32_t letter = engine::NextLetter(text, at);
  if (letter < 0x80) return std::isalnum(int(letter));
  const bool isOfScript = (letter >= 0xC0 && letter < 0xE00) || (letter >= 0x1E00 && letter < 0x2000);
  return isOfScript && kSigns.find(letter) == kSigns.npos;
}

bool IsWordBefore(std::string_view text, size_t at) {
  if (at == 0) return false;
  while (--at > 0 && (uint8_t(text[at]) & 0xC0) == 0x80) {}
  return IsWordAt(text, at);
}

namespace {

bool IsLetter(char c) { return uint8_t(c) >= 0x80 || std::isalnum(uint8_t(c)); }

// Read as it is meant: "5H1T" is "shit".
char Plain(char c) {
  // Paired by position: '5' is at 4 in both and becomes 's'. Only the typed side is read so, thus
  // a table word holding one of these signs never matches.
  constexpr std::string_view kInstead = "0134578@$!", kMeant = "oieastbasi";
  const size_t at = kInstead.find(c);
  return at != kInstead.npos ? kMeant[at] : c;
}

struct Found {
  size_t begin = 0, end = 0;
};

// The word from there on, whatever stands between its letters.
bool ReadsAs(std::string_view word, const std::string& text, size_t at, bool isWithinWords, Found& found) {
  found.begin = at;
  const bool startsInWord = at > 0 && IsLetter(text[at - 1]);
  if (startsInWord && !isWithinWords) return false;
  size_t i = 0;
  int gaps = 0;
  // A run of signs counts once: "f.-u" has one gap. A wrong letter ends the try instead.
  for (bool isInGap = false; at < text.size() && i < word.size(); ++at) {
    if (Plain(text[at]) == word[i]) {
      ++i;
      isInGap = false;
    } else if (i == 0 || IsLetter(text[at])) {
      return false;
    } else if (!std::exchange(isInGap, true)) {
      ++gaps;
    }
  }
  found.end = at;
  // "as if it" isn't meant; "f u c k" is: either no letter stands alone, or all do.
  const bool isSpelled = gaps == 0 || gaps == engine::CountLetters(word) - 1;
  return i == word.size() && isSpelled && (isWithinWords || at == text.size() || !IsLetter(text[at]));
}

std::vector<Found> FindWords(const std::string& typed) {
  const std::string text = core::Utils::Lower(typed);
  std::vector<Found> all;
  Found found;
  for (size_t at = 0; at < text.size(); ++at) {
    for (const BadWordTableData& row : GameTable::BadWordTableAsset.Rows()) {
      if (!ReadsAs(row.Word, text, at, row.IsWithinWords == 1, found)) continue;
      all.push_back(found);
      // Goes on behind the find, so finds never overlap, and the first matching row of the table
      // wins.
      at = found.end - 1;
      break;
    }
  }
  return all;
}

// "www.some.where", "some.com/here"; but not "bem...com certeza", "bien.comment" or a laughing "www..."
// Where words aren't parted by blanks, the next one begins right behind it.
bool IsAddress(std::string_view word) {
  const auto has = [&](std::string_view sign, bool isEnding, bool goesOn) {
    for (size_t at = word.find(sign); at != word.npos; at = word.find(sign, at + 1)) {
      const bool isAtItsPlace = isEnding ? at > 0 && IsLetter(word[at - 1]) : !IsWordBefore(word, at);
      // A failed place isn't the end: in "a.community.com" the first ".com" goes on with a letter,
      // the second doesn't.
      if (isAtItsPlace && IsWordAt(word, at + sign.size()) == goesOn) return true;
    }
    return false;
  };
  return word.find("://") != word.npos || has("www.", false, true) || has(".io/", true, true) ||
         has(".gg/", true, true) || has(".me/", true, true) || has(".com", true, false) ||
         has(".net", true, false) || has(".org", true, false) || has(".ru", true, false);
}

std::vector<Found> FindAddresses(const std::string& text) {
  std::vector<Found> all;
  for (size_t begin = 0, end; begin < text.size(); begin = end + 1) {
    end = std::min(text.find_first_of(" \n\t", begin), text.size());
    if (IsAddress(core::Utils::Lower(text.substr(begin, end - begin)))) all.push_back({begin, end});
  }
  return all;
}

}  // namespace

std::string WordFilter::Replace(const std::string& text) {
  std::vector<bool> isHidden(text.size());
  for (const auto& all : {FindWords(text), FindAddresses(text)}) {
    for (const Found& found : all)
      std::fill(isHidden.begin() + long(found.begin), isHidden.begin() + long(found.end), true);
  }
  std::string fine;
  for (size_t at = 0; at < text.size(); ++at) {
    // One star for each letter, not byte: a hidden "é" has two bytes and gives one. Signs between
    // the letters get theirs too, so "f u c k" becomes seven stars.
    const bool beginsLetter = (uint8_t(text[at]) & 0xC0) != 0x80;
    if (!isHidden[at]) {
      fine += text[at];
    } else if (beginsLetter) {
      fine += '*';
    }
  }
  return fine;
}

bool WordFilter::IsForbidden(const std::string& text) {
  return !FindWords(text).empty() || !FindAddresses(text).empty();
}

bool WordFilter::IsForbiddenName(const std::string& text) {
  const auto signs = std::ranges::count_if(text, [](char c) { return !IsLetter(c) && c != ' '; });
  // More than half of the bytes: "a!!" is forbidden (4 > 3), "ab!!" isn't (4 > 4).
  return IsForbidden(text) || size_t(signs) * 2 > text.size();
}

std::string WordFilter::WithoutMarkup(std::string text) {
  std::ranges::replace(text, '<', '(');
  std::ranges::replace(text, '>', ')');
  return text;
}

}  // namespace social
