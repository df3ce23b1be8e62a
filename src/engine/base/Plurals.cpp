/*
 * Chooses which form of a word goes with a number, by language. RuleOf pairs the count of forms
 * with the function that picks one, and the two must agree: the index has to stay below the count.
 * Languages not named there get two forms, with the first for 1 alone.
 */
#include "engine/base/Plurals.h"

namespace engine {
namespace {

struct Rule {
  size_t forms;
  size_t (*form)(uint64_t number);
};

size_t Never(uint64_t) { return 0; }
size_t OneAlone(uint64_t number) { return number == 1 ? 0 : 1; }
size_t OneAndNone(uint64_t number) { return number <= 1 ? 0 : 1; }

size_t Russian(uint64_t number) {  // 21 победа, 22 победы, 11 and 25 побед
  const uint64_t last = number % 10, lastTwo = number % 100;
  // The teens go first, or their last digit would mislead: 112 takes form 2, but 122 takes form 1.
  if (lastTwo > 10 && lastTwo < 15) return 2;
  return last == 1 ? 0 : last > 1 && last < 5 ? 1 : 2;
}

size_t Arabic(uint64_t number) {  // none, one, a pair, 3 to 10, 11 to 99, and whole hundreds
  const uint64_t lastTwo = number % 100;
  if (number < 3) return size_t(number);
  // From 3 on, lastTwo is below 3 only past a hundred: 102 gives 5, 103 gives 3, 111 gives 4.
  return lastTwo < 3 ? 5 : lastTwo <= 10 ? 3 : 4;
}

Rule RuleOf(std::string_view language) {
  const auto isOne = [language](auto... names) { return ((language == names) || ...); };
  if (isOne("ja", "ko", "th", "vi", "id", "zhSimplified", "zhTraditional")) return {1, Never};
  if (isOne("fr", "pt", "hi")) return {2, OneAndNone};
  if (language == "ru") return {3, Russian};
  if (language == "ar") return {6, Arabic};
  return {2, OneAlone};
}

}  // namespace

size_t CountPluralForms(std::string_view language) { return RuleOf(language).forms; }
size_t PluralForm(std::string_view language, uint64_t number) { return RuleOf(language).form(number); }

}  // namespace engine
