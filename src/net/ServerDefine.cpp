#include "net/ServerDefine.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <optional>

namespace net::ServerDefine {
namespace {

using engine::Json;

std::string TextOf(const Json& value) {
  if (value.IsNull()) return {};
  return value.IsString() ? value.AsString() : value.Dump();
}

std::optional<int> ParseInt(std::string_view text) {
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

}  // namespace

std::string SafeGetString(const Json& node, std::string_view key, std::string_view fallback) {
  std::string text = TextOf(node[key]);
  return text.empty() ? std::string(fallback) : text;
}

int SafeGetInt(const Json& node, std::string_view key, int fallback) {
  const Json& value = node[key];
  if (!value.IsNumber()) return ParseInt(TextOf(value)).value_or(fallback);
  const int64_t number = value.AsInt(fallback);
  return int(number) == number ? int(number) : fallback;
}

bool SafeGetBool(const Json& node, std::string_view key, bool fallback) {
  std::string text = TextOf(node[key]);
  if (const auto number = ParseInt(text)) return *number != 0;
  std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
  return text == "true" || (text != "false" && fallback);
}

}  // namespace net::ServerDefine
