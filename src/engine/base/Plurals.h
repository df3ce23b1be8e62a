#pragma once
// Words that go with a number. A text has all of a word's forms, and FormatText takes the one that its language wants:
//
//   "{0} {0|win|wins} to go"                       1 win to go, 2 wins to go
//   "Осталось: {0} {0|победа|победы|побед}"        1 победа, 3 победы, 5 побед
//
// The word stands alone; the number has its own place.
#include <cstddef>
#include <cstdint>
#include <string_view>

namespace engine {

// How many forms a word has in a language ("ru": 3), and which of them goes with a number.
size_t CountPluralForms(std::string_view language);
size_t PluralForm(std::string_view language, uint64_t number);

}  // namespace engine
