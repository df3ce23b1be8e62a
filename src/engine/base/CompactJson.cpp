#include "engine/base/CompactJson.h"

namespace engine {
namespace {

constexpr size_t kWidth = 130;

std::string Quoted(std::string_view text) { return Json(text).Dump(); }

std::string OnOneLine(const Json& json) {
  std::string out;
  const auto next = [&] { return out.empty() ? "" : ", "; };
  if (json.IsArray()) {
    for (const Json& item : json.Items()) out += next() + OnOneLine(item);
    return "[" + out + "]";
  }
  if (!json.IsObject()) return json.Dump();
  for (const auto& [key, value] : json.Members()) out += next() + Quoted(key) + ": " + OnOneLine(value);
  return out.empty() ? "{}" : "{ " + out + " }";
}

// `indent` is that of the line on which it begins, behind `before`.
void Write(std::string& out, const Json& json, size_t indent, size_t before) {
  const std::string line = OnOneLine(json);
  if (indent + before + line.size() <= kWidth) {
    out += line;
    return;
  }
  const std::string start(indent + 2, ' ');
  const bool isObject = json.IsObject();
  out += isObject ? "{" : "[";
  const char* separator = "\n";
  for (const Json& item : json.Items()) {
    out += separator + start;
    Write(out, item, indent + 2, 0);
    separator = ",\n";
  }
  for (const auto& [key, value] : json.Members()) {
    out += separator + start + Quoted(key) + ": ";
    Write(out, value, indent + 2, key.size() + 4);
    separator = ",\n";
  }
  out += "\n" + std::string(indent, ' ') + (isObject ? "}" : "]");
}

}  // namespace

std::string CompactJson(const Json& json) {
  std::string out;
  Write(out, json, 0, 0);
  return out + "\n";
}

}  // namespace engine
