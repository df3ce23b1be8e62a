/*
 * Translates between the names and values of an enum by reading its list of items as text. Each
 * lookup walks the list from the start, counting as C++ does, and stops at the first match. So of
 * two names with one value, the first is found.
 */
#include "core/NamedEnum.h"

#include <charconv>

namespace core {
namespace {

std::string_view Trim(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  return text;
}

// Calls `visit` with each name and its value until it returns true.
template <class Visit>
void EachItem(std::string_view items, Visit visit) {
  // An item without a number takes the last value plus one: "a, b = 0x10, c" gives 0, 16 and 17.
  int64_t value = 0;
  while (!items.empty()) {
    size_t comma = std::min(items.find(','), items.size());
    std::string_view item = items.substr(0, comma);
    // The last item has no comma behind it, so the step is limited to what is left.
    items.remove_prefix(std::min(comma + 1, items.size()));
    size_t equals = item.find('=');
    if (equals != std::string_view::npos) {
      std::string_view number = Trim(item.substr(equals + 1));
      bool hex = number.starts_with("0x");
      if (hex) number.remove_prefix(2);
      // When no number can be read, `value` stays as it was and the count goes on.
      std::from_chars(number.data(), number.data() + number.size(), value, hex ? 16 : 10);
      item = item.substr(0, equals);
    }
    if (visit(Trim(item), value)) return;
    ++value;
  }
}

}  // namespace

// A value without a name comes back as its decimal digits, so the result is never empty.
std::string FindEnumName(std::string_view items, int64_t value) {
  std::string found;
  EachItem(items, [&](std::string_view name, int64_t v) { return v == value && (found = name, true); });
  return found.empty() ? std::to_string(value) : found;
}

std::optional<int64_t> FindEnumValue(std::string_view items, std::string_view wanted) {
  std::optional<int64_t> found;
  EachItem(items, [&](std::string_view name, int64_t v) { return name == wanted && (found = v, true); });
  return found;
}

}  // namespace core
