/*
 * Reads one field of a JSON answer as text, number or yes and no, and gives the caller's fallback
 * when nothing usable is there.
 */
#include "net/ServerDefine.h"

#include <algorithm>
#include <cctype>

#include "core/utils/Texts.h"
#include "engine/base/LooseFields.h"

namespace net::ServerDefine {
namespace {

using engine::Json;

// Null gives an empty text, anything else but a string its JSON: 7 becomes "7".
std::string TextOf(const Json& value) {
  if (value.IsNull()) return {};
  return value.IsString() ? value.AsString() : value.Dump();
}

}  // namespace

std::string SafeGetString(const Json& node, std::string_view key, std::string_view fallback) {
  std::string text = TextOf(node[key]);
  return text.empty() ? std::string(fallback) : text;
}

int SafeGetInt(const Json& node, std::string_view key, int fallback) {
  engine::ReadLoosely(node[key], fallback);
  return fallback;
}

// A number decides first, 0 being false and 2 true; of words only true and false count, in
// capitals or not.
bool SafeGetBool(const Json& node, std::string_view key, bool fallback) {
  int64_t number = 0;
  if (engine::ReadLoosely(node[key], number)) return number != 0;
  const std::string text = core::Utils::Lower(TextOf(node[key]));
  return text == "true" || (text != "false" && fallback);
}

}  // namespace net::ServerDefine
