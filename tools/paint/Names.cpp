#include "paint/Names.h"

#include <cctype>
#include <cstdlib>
#include <stdexcept>

namespace pack {
namespace {

using engine::Json;

constexpr size_t kMost = 20000;  // names of one pattern; more is a slip of the keyboard

struct Choice {
  std::string part, value;
};

// What follows "7" or "c" when counting on; nothing for other texts, and after "z".
std::string Next(const std::string& text) {
  if (text.size() == 1 && text[0] >= 'a' && text[0] < 'z') return {char(text[0] + 1)};
  bool isNumber =
      !text.empty() && text.size() < 7 && text.find_first_not_of("0123456789") == std::string::npos;
  return isNumber ? std::to_string(std::atoi(text.c_str()) + 1) : "";
}

std::string Trimmed(const std::string& text) {
  size_t first = text.find_first_not_of(' ');
  return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(' ') - first + 1);
}

// "1..3", "a..f" or "1..=🐟 🐠 🐡"
void AddCounted(const std::string& from, const std::string& to, const std::string& values,
                std::vector<Choice>& choices) {
  std::string part = from, last;
  if (Next(from).empty()) throw std::runtime_error("a number or a letter was expected before \"..\"");
  if (values.empty()) {
    if (to.empty()) throw std::runtime_error("an end was expected after \"..\"");
    for (; last != to; part = Next(last)) {
      if (part.empty() || choices.size() > kMost)
        throw std::runtime_error("\"" + to + "\" doesn't follow " + from);
      choices.push_back({part, part});
      last = part;
    }
    return;
  }
  for (size_t at = 0; (at = values.find_first_not_of(' ', at)) != std::string::npos; part = Next(last)) {
    size_t end = std::min(values.find(' ', at), values.size());
    choices.push_back({part, values.substr(at, end - at)});
    last = part;
    at = end;
  }
  if (!to.empty() && last != to) throw std::runtime_error("the values don't end at " + to);
}

// One of the items between braces.
void AddChoices(const std::string& item, std::vector<Choice>& choices) {
  size_t equals = std::min(item.find('='), item.size()), dots = item.find("..");
  std::string part = Trimmed(item.substr(0, equals));
  std::string value = equals < item.size() ? Trimmed(item.substr(equals + 1)) : "";
  if (dots < equals) {
    AddCounted(part.substr(0, part.find("..")), part.substr(part.find("..") + 2), value, choices);
  } else {
    choices.push_back({part, equals < item.size() ? value : part});
  }
}

std::string Replaced(std::string text, const std::vector<std::string>& values) {
  for (size_t at = 0; (at = text.find('{', at)) != std::string::npos; ++at) {
    if (at + 2 >= text.size() || text[at + 2] != '}' || !std::isdigit(uint8_t(text[at + 1]))) continue;
    size_t index = size_t(text[at + 1] - '1');
    if (index >= values.size()) continue;
    text.replace(at, 3, values[index]);
    at += values[index].size() - 1;
  }
  return text;
}

}  // namespace

std::vector<ExpandedName> ExpandNames(const std::string& pattern) {
  std::vector<ExpandedName> names{{}};
  for (size_t at = 0; at < pattern.size();) {
    size_t open = std::min(pattern.find('{', at), pattern.size());
    for (ExpandedName& name : names) name.name += pattern.substr(at, open - at);
    if (open == pattern.size()) break;
    size_t close = pattern.find('}', open);
    if (close == std::string::npos) throw std::runtime_error("\"}\" is missing");

    std::vector<Choice> choices;
    for (size_t item = open + 1; item <= close;) {
      size_t end = std::min(pattern.find(',', item), close);
      AddChoices(pattern.substr(item, end - item), choices);
      item = end + 1;
    }
    if (names.size() * choices.size() > kMost) throw std::runtime_error("too many names");
    std::vector<ExpandedName> longer;
    for (const ExpandedName& name : names) {
      for (const Choice& choice : choices) {
        longer.push_back({name.name + choice.part, name.values});
        longer.back().values.push_back(choice.value);
      }
    }
    names = std::move(longer);
    at = close + 1;
  }
  return names;
}

Json FillIn(const Json& json, const std::vector<std::string>& values) {
  if (json.IsString()) {
    std::string text = Replaced(json.AsString(), values);
    bool isAlone = json.AsString().size() == 3 && text != json.AsString();
    char* end = nullptr;
    double number = std::strtod(text.c_str(), &end);
    if (isAlone && !text.empty() && *end == 0) return Json(number).AtLine(json.Line());
    return Json(std::move(text)).AtLine(json.Line());
  }
  if (json.IsArray()) {
    Json::Array items;
    for (const Json& item : json.Items()) items.push_back(FillIn(item, values));
    return Json(std::move(items)).AtLine(json.Line());
  }
  if (json.IsObject()) {
    Json::Object members;
    for (const auto& [key, value] : json.Members()) members.emplace_back(key, FillIn(value, values));
    return Json(std::move(members)).AtLine(json.Line());
  }
  return json;
}

}  // namespace pack
