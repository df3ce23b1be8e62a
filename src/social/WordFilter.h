#pragma once
// What players write for others: rude words become stars, and can't be names. They stand in the table BadWordTable;
// spelling them apart or with digits doesn't help.
//
//   const std::string fine = WordFilter::Replace(typed);
#include <string>
#include <string_view>

#include "config/Table.h"

namespace social {

struct BadWordTableData {
  int ID = 0;
  std::string Word;       // small letters
  int IsWithinWords = 0;  // 1: also as a part of a longer word
  FIELDS(ID, Word, IsWithinWords)
};

// Whether a word goes on there, or up to there: of a script whose words are parted by blanks.
bool IsWordAt(std::string_view text, size_t at);
bool IsWordBefore(std::string_view text, size_t at);

// Names and texts of others are cut to so many bytes, whatever comes.
inline constexpr size_t kLongestName = 48, kLongestText = 400;

class WordFilter {
 public:
  static std::string Replace(const std::string& text);
  static bool IsForbidden(const std::string& text);      // holds such a word, or an address
  static bool IsForbiddenName(const std::string& text);  // or mostly signs
  static std::string WithoutMarkup(std::string text);    // for labels whose own texts have some
};

namespace GameTable {
inline config::Table<BadWordTableData> BadWordTableAsset;
}

}  // namespace social
