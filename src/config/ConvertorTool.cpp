/*
 * Splits separated texts into lists and joins lists into texts. ForEachPiece does the cutting for
 * all readers, ParseNumber converts strictly, and Join writes. Numbers go through from_chars and
 * to_chars, which ignore the locale.
 */
#include "config/ConvertorTool.h"

#include <algorithm>
#include <charconv>

#include "config/BinaryHelper.h"

namespace config {
namespace {

// An empty text has no pieces, but a separator at the end is followed by an empty one: "1," gives
// "1" and "".
template <class Take>
void ForEachPiece(std::string_view text, char separator, Take take) {
  if (text.empty()) return;
  for (size_t at = 0; at <= text.size();) {
    size_t end = std::min(text.find(separator, at), text.size());
    take(text.substr(at, end - at));
    at = end + 1;
  }
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view kSpaces = " \t\r\n\v\f";
  size_t start = text.find_first_not_of(kSpaces);
  if (start == std::string_view::npos) return {};
  return text.substr(start, text.find_last_not_of(kSpaces) + 1 - start);
}

template <class T>
T ParseNumber(std::string_view piece) {
  std::string digits(Trim(piece));
  if constexpr (std::is_floating_point_v<T>) {  // "1,000.5"
    // Only commas before the decimal point are dropped. One behind it stays and makes the number
    // fail.
    auto grouped = digits.begin() + std::ptrdiff_t(std::min(digits.find('.'), digits.size()));
    digits.erase(std::remove(digits.begin(), grouped, ','), grouped);
  }
  // from_chars takes a minus but no plus, so a leading plus is skipped. "+-5" keeps its plus and
  // is refused.
  bool hasPlus = digits.size() > 1 && digits[0] == '+' && digits[1] != '-';
  const char* end = digits.data() + digits.size();
  T value{};
  auto [stop, error] = std::from_chars(digits.data() + hasPlus, end, value);
  // Reading must reach the end, so "12a" fails although 12 was read; a number too large for T
  // fails as well.
  if (error != std::errc() || stop != end) throw DataError("\"" + std::string(piece) + "\" is no number");
  return value;
}

template <class T>
std::vector<T> ParseList(std::string_view text, char separator) {
  std::vector<T> list;
  ForEachPiece(text, separator, [&](std::string_view piece) {
    // Judged before trimming: a piece of nothing but spaces is passed on and throws.
    if (!piece.empty()) list.push_back(ParseNumber<T>(piece));
  });
  return list;
}

template <class T>
std::string Join(const std::vector<T>& list, char separator) {
  std::string text;
  for (const T& item : list) {
    // The first item is told by its address, not by an empty text, so a leading empty string still
    // gets its separator: {"", "a"} gives ",a".
    if (&item != list.data()) text += separator;
    if constexpr (std::is_arithmetic_v<T>) {
      char digits[32];
      text.append(digits, std::to_chars(digits, digits + sizeof digits, item).ptr);
    } else {
      text += item;
    }
  }
  return text;
}

}  // namespace

std::vector<int> ConvertorTool::StringToList_Int(std::string_view text, char separator) {
  return ParseList<int>(text, separator);
}

std::vector<float> ConvertorTool::StringToList_Float(std::string_view text, char separator) {
  return ParseList<float>(text, separator);
}

std::vector<std::string> ConvertorTool::StringToList_String(std::string_view text, char separator) {
  std::vector<std::string> list;
  ForEachPiece(text, separator, [&](std::string_view piece) {
    if (!piece.empty()) list.emplace_back(piece);
  });
  return list;
}

// "1,,2" throws here, where StringToList_Int gives 1 and 2. An empty text still gives an empty
// list.
std::vector<int> ConvertorTool::StringToArray_Int(std::string_view text, char separator) {
  std::vector<int> list;
  ForEachPiece(text, separator, [&](std::string_view piece) { list.push_back(ParseNumber<int>(piece)); });
  return list;
}

std::string ConvertorTool::ListToString(const std::vector<int>& list, char separator) {
  return Join(list, separator);
}

std::string ConvertorTool::ListToString(const std::vector<float>& list, char separator) {
  return Join(list, separator);
}

std::string ConvertorTool::ListToString(const std::vector<std::string>& list, char separator) {
  return Join(list, separator);
}

}  // namespace config
