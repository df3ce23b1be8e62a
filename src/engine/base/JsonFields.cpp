/*
 * Reads JSON values into the basic types and writes them back; these are the leaves that the
 * templates of the header reach when they go through a struct, a list or a map. A value that
 * doesn't fit throws through FailField, which carries its line. Vectors and rectangles share one
 * helper for their lists of numbers.
 */
#include "engine/base/JsonFields.h"

#include <cstdio>
#include <cstdlib>

namespace engine {
namespace {

// So many numbers of a list; the rest of `out` stays when fewer are allowed and given.
void Numbers(const Json& json, float* out, size_t least, size_t most) {
  // `out` is the first of `most` floats that must lie one after another, so x, y, z or x, y,
  // width, height have to keep their order and type.
  const auto& items = json.Items();
  if (!json.IsArray() || items.size() < least || items.size() > most) {
    FailField(json, "a list of " + std::to_string(most) + " numbers was expected");
  }
  for (size_t i = 0; i < items.size(); ++i) FromJson(items[i], out[i]);
}

}  // namespace

void FromJson(const Json& json, bool& out, FieldLinks*) {
  if (!json.IsBool()) FailField(json, "true or false was expected");
  out = json.AsBool();
}

void FromJson(const Json& json, std::string& out, FieldLinks*) {
  if (!json.IsString()) FailField(json, "a text was expected");
  out = json.AsString();
}

void FromJson(const Json& json, Vec2& out, FieldLinks*) { Numbers(json, &out.x, 2, 2); }
void FromJson(const Json& json, Vec3& out, FieldLinks*) { Numbers(json, &out.x, 2, 3); }
void FromJson(const Json& json, Rect& out, FieldLinks*) { Numbers(json, &out.x, 4, 4); }

void FromJson(const Json& json, Color& out, FieldLinks*) {
  const std::string& text = json.AsString();
  char* end = nullptr;
  unsigned long value = text.empty() ? 0 : std::strtoul(text.c_str() + 1, &end, 16);
  bool hasAlpha = text.size() == 9;
  // An empty text has to be tested first: `end` is still null then. "#27406BCC" gives 0x27406BCC,
  // of which the upper 24 bits are the colour and the last byte, 204, an alpha of 0.8.
  if (text.empty() || text[0] != '#' || (text.size() != 7 && !hasAlpha) || *end) {
    FailField(json, "a colour such as \"#27406B\" was expected");
  }
  out = Color::Hex(uint32_t(hasAlpha ? value >> 8 : value), hasAlpha ? float(value & 255) / 255 : 1);
}

void FromJson(const Json& json, Json& out, FieldLinks*) { out = json; }

int IndexFromJson(const Json& json, std::span<const char* const> names) {
  std::string all;
  for (size_t i = 0; i < names.size(); ++i) {
    // The place in `names` is the value of the enum, so the order of the names matters.
    if (json.AsString() == names[i]) return int(i);
    all.append(i > 0 ? ", " : "").append(names[i]);
  }
  FailField(json, "one of these words was expected: " + all);
}

Json ToJson(bool value) { return value; }
Json ToJson(const std::string& value) { return value; }
Json ToJson(Vec2 v) { return Json::Array{double(v.x), double(v.y)}; }
Json ToJson(Vec3 v) { return Json::Array{double(v.x), double(v.y), double(v.z)}; }
Json ToJson(Rect r) { return Json::Array{double(r.x), double(r.y), double(r.width), double(r.height)}; }
Json ToJson(Color color) {
  uint32_t c = color.Packed();
  char text[10];
  // Red is the lowest byte of the packed value, so the bytes are written from the low end up. Nine
  // characters and the closing zero fill `text` exactly.
  std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", c & 255, c >> 8 & 255, c >> 16 & 255, c >> 24);
  return text;
}
Json ToJson(const Json& value) { return value; }

}  // namespace engine
