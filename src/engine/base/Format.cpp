#include "engine/base/Format.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <cstdlib>
#include <ranges>
#include <type_traits>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Plurals.h"
#include "engine/text/Language.h"

namespace engine {
namespace {

// The first number of a text, whatever groups its digits: 1500 for "1,500" and "1 500".
uint64_t FirstNumber(std::string_view text) {
  uint64_t number = 0;
  bool hasBegun = false;
  for (const char c : text) {
    if (c >= '0' && c <= '9') {
      number = number * 10 + uint64_t(c - '0');
      hasBegun = true;
    } else if (hasBegun && uint8_t(c) < 0x80 && c != ',' && c != '.' && c != ' ' && c != '\'') {
      break;
    }
  }
  return number;
}

struct Number {
  template <class Value>
  uint64_t operator()(const Value& value) const {
    if constexpr (std::is_arithmetic_v<Value>) {
      return uint64_t(std::abs(double(value)));
    } else if constexpr (std::constructible_from<fmt::string_view, Value>) {
      const fmt::string_view text(value);
      return FirstNumber({text.data(), text.size()});
    } else {
      throw fmt::format_error("a word goes with what is no number");
    }
  }
};

// "{0} {0|win|wins}" for 3: "{0} wins".
std::string ChooseWords(std::string_view pattern, const fmt::format_args& args) {
  std::string text;
  for (size_t open; (open = pattern.find('{')) != std::string_view::npos;) {
    const size_t close = std::min(pattern.find('}', open), pattern.size());
    std::string_view place = pattern.substr(open + 1, close - open - 1);
    const size_t digits = std::min(place.find_first_not_of("0123456789"), place.size());
    if (digits == 0 || digits == place.size() || place[digits] != '|') {
      text += pattern.substr(0, open + 1);
      pattern.remove_prefix(open + 1);
      continue;
    }
    std::vector<std::string_view> forms;
    for (const auto form : place.substr(digits + 1) | std::views::split('|'))
      forms.emplace_back(form.begin(), form.end());
    const auto value = args.get(std::atoi(place.data()));
    if (!value) throw fmt::format_error("argument not found");
    // A text that isn't translated yet has the two forms of English.
    const bool isTranslated = CountPluralForms(CurrentLanguage.name) == forms.size();
    const std::string_view language = isTranslated ? std::string_view(CurrentLanguage.name) : "en";
    text += pattern.substr(0, open);
    text += forms[std::min(PluralForm(language, fmt::visit_format_arg(Number(), value)), forms.size() - 1)];
    pattern.remove_prefix(std::min(close + 1, pattern.size()));
  }
  return text += pattern;
}

}  // namespace

std::string FormatTextArgs(std::string_view pattern, fmt::format_args args) {
  try {
    if (pattern.find('|') == std::string_view::npos) return fmt::vformat(pattern, args);
    return fmt::vformat(ChooseWords(pattern, args), args);
  } catch (const fmt::format_error& e) {
    LogError("text \"" + std::string(pattern) + "\" can't be filled: " + e.what());
    return std::string(pattern);
  }
}

}  // namespace engine
