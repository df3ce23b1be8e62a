/*
 * Splits a text at a separator and reads the pieces in order as texts or numbers. Each read moves
 * on by one value, so callers must read in the order of writing.
 */
#include "activities/race/RacerText.h"

#include <charconv>

#include "config/BinaryHelper.h"

namespace activities {

std::vector<std::string> SplitText(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  // With <= a separator at the end still yields its empty piece: "a;" gives "a" and "", and an
  // empty text gives one empty piece.
  for (size_t at = 0; at <= text.size();) {
    const size_t end = std::min(text.find(separator, at), text.size());
    pieces.emplace_back(text.substr(at, end - at));
    at = end + 1;
  }
  return pieces;
}

static bool Parse(const std::string& text, int64_t& value) {
  const char* end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, value);
  // The whole text must be the number: "12x" and an empty text both fail.
  return error == std::errc() && stop == end;
}

std::string RacerText::Text() { return m_at < m_values.size() ? m_values[m_at++] : std::string(); }

int64_t RacerText::Long() {
  const std::string text = Text();
  int64_t value = 0;
  if (!Parse(text, value)) throw config::DataError("\"" + text + "\" is no number of a racer");
  return value;
}

int RacerText::IntOr0() {
  int64_t value = 0;
  return Parse(Text(), value) ? int(value) : 0;
}

}  // namespace activities
