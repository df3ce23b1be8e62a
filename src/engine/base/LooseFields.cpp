/*
 * Reads whole numbers, flags and texts from JSON whose kinds may differ from what is wanted, and
 * leaves `out` alone where nothing fits. Flags go through the number reader, so "1" counts as
 * true.
 */
#include "engine/base/LooseFields.h"

#include <charconv>

namespace engine {

bool ReadLoosely(const Json& json, int64_t& out) {
  if (json.IsNumber()) {
    out = json.AsInt(out);
    return true;
  }
  const std::string& text = json.AsString();
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be used up: "12" is read, "12a" is not.
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return false;
  out = number;
  return true;
}

void ReadLoosely(const Json& json, bool& out) {
  int64_t number = 0;
  if (json.IsBool()) {
    out = json.AsBool();
  } else if (ReadLoosely(json, number)) {
    out = number != 0;
  }
}

void ReadLoosely(const Json& json, std::string& out) {
  constexpr size_t kLongest = 1000;  // bytes
  if (json.IsInt()) {
    out = std::to_string(json.AsInt());
  } else if (json.IsString()) {
    out = CutText(json.AsString(), kLongest);
  }
}

// Cutting "aé", three bytes, to two would split the é, so the cut moves back and leaves "a".
std::string CutText(std::string text, size_t bytes) {
  if (text.size() <= bytes) return text;
  while (bytes > 0 && (uint8_t(text[bytes]) & 0xC0) == 0x80) --bytes;  // in the middle of a letter
  text.resize(bytes);
  return text;
}

}  // namespace engine
