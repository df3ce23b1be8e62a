#include "core/utils/Texts.h"

#include <hb.h>

#include <charconv>
#include <cstdlib>
#include <stdexcept>

#include "core/DebugView.h"
#include "core/GameServices.h"
#include "engine/base/Letters.h"
#include "engine/files/Preferences.h"

namespace core::Utils {

std::vector<std::string_view> Split(std::string_view text, std::string_view by) {
  std::vector<std::string_view> parts;
  for (size_t at; (at = text.find(by)) != std::string_view::npos; text.remove_prefix(at + by.size())) {
    parts.push_back(text.substr(0, at));
  }
  parts.push_back(text);
  return parts;
}

// Of Latin and Cyrillic letters; the others have one form, or are rare. A small letter takes as many bytes.
static char32_t SmallLetter(char32_t c) {
  const auto isIn = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
  if (isIn('A', 'Z') || (isIn(0xC0, 0xDE) && c != 0xD7) || isIn(0x410, 0x42F)) return c + 0x20;
  if (isIn(0x400, 0x40F)) return c + 0x50;
  const bool isEvenLarge =
      (isIn(0x100, 0x137) && c != 0x130) || isIn(0x14A, 0x177) || isIn(0x1A0, 0x1A5) || isIn(0x1E00, 0x1EFF);
  const bool isOddLarge = isIn(0x139, 0x148) || isIn(0x179, 0x17E) || c == 0x1AF;
  return (isEvenLarge && c % 2 == 0) || (isOddLarge && c % 2 == 1) ? c + 1 : c;
}

std::string Lower(std::string_view text) {
  std::string lower;
  for (size_t at = 0; at < text.size();) engine::AddLetter(SmallLetter(engine::NextLetter(text, at)), lower);
  return lower;
}

namespace {

int ParseNumber(std::string_view text) {  // 0 for anything but a number
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

struct Version {
  std::string_view number;
  bool isBeta = false;
  int beta = 0;
};

Version ParseVersion(std::string_view text) {
  std::vector<std::string_view> parts = Split(text, "-beta");
  if (parts.size() == 1) return {text};
  return {parts[0], true, ParseNumber(parts[1])};
}

VersionComparisonResult Compare(int a, int b) {
  return a < b   ? VersionComparisonResult::Lesser
         : a > b ? VersionComparisonResult::Greater
                 : VersionComparisonResult::Equal;
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

// The last letter of a text, of UTF-8, and what kind it is.
struct LastLetter {
  size_t bytes = 0;
  hb_unicode_general_category_t kind = HB_UNICODE_GENERAL_CATEGORY_UNASSIGNED;
};

LastLetter FindLastLetter(std::string_view text) {
  LastLetter last;
  uint32_t code = 0;
  for (int shift = 0; last.bytes < text.size(); shift += 6) {
    unsigned char byte = text[text.size() - ++last.bytes];
    if ((byte & 0xC0) != 0x80) {
      code |= uint32_t(byte < 0x80 ? byte : byte & (0x7F >> last.bytes)) << shift;
      break;
    }
    code |= uint32_t(byte & 0x3F) << shift;
  }
  if (last.bytes > 0) last.kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), code);
  return last;
}

// The currency that ends a text: letters, or one sign.
std::string_view FindCurrency(std::string_view text) {
  LastLetter last = FindLastLetter(text);
  if (last.kind == HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR) {
    text.remove_suffix(last.bytes);
    last = FindLastLetter(text);
  }
  if (last.kind == HB_UNICODE_GENERAL_CATEGORY_CURRENCY_SYMBOL) return text.substr(text.size() - last.bytes);
  size_t start = text.size();
  while (start > 0 && IsLetter(text[start - 1])) --start;
  return text.substr(start);
}

// As the player's country writes it.
std::string GroupDigits(int64_t number) {
  constexpr int kSeparatorText = 953000;
  std::string text = std::to_string(number);
  const int first = number < 0 ? 1 : 0, last = int(text.size()) - 3;
  if (last <= first) return text;
  const std::string separator = GameServices::Current().Text(kSeparatorText);
  for (int at = last; at > first; at -= 3) text.insert(size_t(at), separator);
  return text;
}

constexpr const char* kPeriodicActivities[] = {"Accumulate_Reward", "Streak_Reward", "SweetAttack"};

}  // namespace

std::string GetNumberString(int64_t number) { return GroupDigits(number); }
std::string GetProgressString(int done, int all) {
  return GetNumberString(done) + "/" + GetNumberString(all);
}

std::string GetCalenderStr(int index) {
  const char* end = index == 1 ? "st" : index == 2 ? "nd" : index == 3 ? "rd" : "th";
  return std::to_string(index) + end;
}

std::string EnglishStringOmit(std::string_view str, int length) {
  size_t end = 0;
  for (int letters = 0; end < str.size(); ++end) {
    bool isFirstByte = (str[end] & 0xC0) != 0x80;
    if (isFirstByte && letters++ == length) break;
  }
  bool fits = end == str.size();
  if (fits || GameServices::Current().DeviceLanguage() != "en") return std::string(str);
  return std::string(str.substr(0, end)) + ".";
}

bool TryGetCurrency(std::string_view str, float tablePrice, std::string& currency, float& value) {
  for (size_t at = 0; at < str.size(); ++at) {
    if (!IsDigit(str[at])) continue;
    std::string_view found = FindCurrency(str.substr(0, at));
    size_t end = at;
    while (end < str.size() && IsDigit(str[end])) ++end;
    if (found.empty()) {
      at = end;
      continue;
    }
    if (end + 1 < str.size() && str[end] == '.' && IsDigit(str[end + 1])) {
      end += end + 2 < str.size() && IsDigit(str[end + 2]) ? 3 : 2;
    }
    currency = found;
    value = std::strtof(std::string(str.substr(at, end - at)).c_str(), nullptr);
    return true;
  }
  currency = "$";
  value = tablePrice;
  return false;
}

std::map<std::string, std::string> SplitPrefsDataDic(std::string_view key) {
  std::map<std::string, std::string> pairs;
  std::string text = key.empty() ? "" : engine::Preferences::GetString(key);
  if (text.empty()) return pairs;
  for (std::string_view entry : Split(text, ";")) {
    std::vector<std::string_view> parts = Split(entry, ",");
    if (parts.size() < 2 || !pairs.emplace(parts[0], parts[1]).second) {
      throw std::invalid_argument("the preference " + std::string(key) + " is no list of pairs: " + text);
    }
  }
  return pairs;
}

VersionComparisonResult CompareVersions(std::string_view versionA, std::string_view versionB) {
  Version a = ParseVersion(versionA), b = ParseVersion(versionB);
  if (a.number == b.number) {
    if (a.isBeta != b.isBeta)
      return a.isBeta ? VersionComparisonResult::Lesser : VersionComparisonResult::Greater;
    return Compare(a.beta, b.beta);
  }
  std::vector<std::string_view> partsA = Split(a.number, "."), partsB = Split(b.number, ".");
  partsA.resize(std::max(partsA.size(), partsB.size()));
  partsB.resize(partsA.size());
  for (size_t i = 0; i < partsA.size(); ++i) {
    auto result = Compare(ParseNumber(partsA[i]), ParseNumber(partsB[i]));
    if (result != VersionComparisonResult::Equal) return result;
  }
  return VersionComparisonResult::Equal;
}

std::string ChangePA_ID2Name(int activity_id) {
  if (activity_id >= 0 && activity_id < int(std::size(kPeriodicActivities)))
    return kPeriodicActivities[activity_id];
  DebugView::Assert("Found Unknown ID!Check Periodic Activity ID");
  return "UnknownID";
}

int ChangePA_Name2ID(std::string_view activity_name) {
  for (int id = 0; id < int(std::size(kPeriodicActivities)); ++id) {
    if (activity_name == kPeriodicActivities[id]) return id;
  }
  DebugView::Assert("Found Unknown Name!Check Periodic Activity Name");
  return -1;
}

}  // namespace core::Utils

std::string core::Utility::Number2Thousand(int number) { return core::Utils::GroupDigits(number); }
