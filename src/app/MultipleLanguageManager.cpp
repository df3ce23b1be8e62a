#include "app/MultipleLanguageManager.h"

#include <algorithm>
#include <cstdint>
#include <span>

#include "app/device/Platform.h"
#include "config/GameTable.h"

namespace app {
namespace {

// Of code points, both ends included.
struct Letters {
  char32_t first, last;
};
constexpr Letters kEverywhere[] = {{'A', 'Z'}, {'a', 'z'}, {'0', '9'}, {'_', '_'}, {' ', ' '}};
constexpr Letters kArabic[] = {{0x600, 0x6FF}, {0x750, 0x77F}};
constexpr Letters kIndian[] = {{0x900, 0xD7F}};
constexpr Letters kJapanese[] = {{0x3040, 0x30FF}, {0x4E00, 0x9FA5}};
constexpr Letters kKorean[] = {{0xAC00, 0xD7AF}};
constexpr Letters kCyrillic[] = {{0x400, 0x52F}};
constexpr Letters kThai[] = {{0xE00, 0xE7F}};
constexpr Letters kChinese[] = {{0x4E00, 0x9FA5}};
constexpr Letters kWestern[] = {{0xC0, 0xFF},   {0x152, 0x153}, {0x160, 0x161},
                                {0x178, 0x178}, {0x17D, 0x17E}, {0x192, 0x192}};
constexpr Letters kVietnamese[] = {{0xC0, 0xC3},   {0xC8, 0xCA},   {0xCC, 0xCD},    {0xD2, 0xD5},
                                   {0xD9, 0xDA},   {0xDD, 0xDD},   {0xE0, 0xE3},    {0xE8, 0xEA},
                                   {0xEC, 0xED},   {0xF2, 0xF5},   {0xF9, 0xFA},    {0xFD, 0xFD},
                                   {0x102, 0x103}, {0x110, 0x111}, {0x128, 0x129},  {0x168, 0x169},
                                   {0x1A0, 0x1A1}, {0x1AF, 0x1B0}, {0x1EA0, 0x1EF9}};

std::span<const Letters> LettersOf(LanguageEnum language) {
  switch (language) {
    case LanguageEnum::en:
      return {};
    case LanguageEnum::ar:
      return kArabic;
    case LanguageEnum::hi:
      return kIndian;
    case LanguageEnum::ja:
      return kJapanese;
    case LanguageEnum::ko:
      return kKorean;
    case LanguageEnum::ru:
      return kCyrillic;
    case LanguageEnum::th:
      return kThai;
    case LanguageEnum::vi:
      return kVietnamese;
    case LanguageEnum::zhSimplified:
    case LanguageEnum::zhTraditional:
      return kChinese;
    default:
      return kWestern;
  }
}

bool Has(std::span<const Letters> letters, char32_t letter) {
  return std::any_of(letters.begin(), letters.end(),
                     [letter](const Letters& each) { return letter >= each.first && letter <= each.last; });
}

// The bytes of the letter at the front of a text that isn't empty.
std::string_view FirstLetter(std::string_view text) {
  size_t size = 1;
  while (size < text.size() && (uint8_t(text[size]) & 0xC0) == 0x80) ++size;
  return text.substr(0, size);
}

char32_t CodePoint(std::string_view letter) {
  const auto first = uint8_t(letter[0]);
  if (letter.size() == 1) return first < 0x80 ? first : 0;
  char32_t code = first & (0x7F >> letter.size());
  for (char byte : letter.substr(1)) code = code << 6 | (uint8_t(byte) & 0x3F);
  return code;
}

}  // namespace

void MultipleLanguageManager::Init() {
  const Platform& platform = Platform::Instance();
  CurLanguage = LanguageOf(platform.DeviceDefaultLanguage, platform.CurrentCountry);
  config::GameTable::LoadMultilanguageTable(core::NameOf(CurLanguage));
}

LanguageEnum MultipleLanguageManager::LanguageOf(std::string_view deviceLanguage, std::string_view country) {
  if (deviceLanguage == "zh") {
    const bool isTraditional = country == "TW" || country == "MO" || country == "HK";
    return isTraditional ? LanguageEnum::zhTraditional : LanguageEnum::en;
  }
  return core::ParseEnum<LanguageEnum>(deviceLanguage).value_or(LanguageEnum::en);
}

std::string MultipleLanguageManager::MatchInput(std::string_view text) const {
  const auto own = LettersOf(CurLanguage);
  std::string kept;
  while (!text.empty()) {
    const std::string_view letter = FirstLetter(text);
    const char32_t code = CodePoint(letter);
    if (Has(kEverywhere, code) || Has(own, code)) kept += letter;
    text.remove_prefix(letter.size());
  }
  return kept;
}

}  // namespace app
