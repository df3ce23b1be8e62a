/*
 * Picks the language by the phone's language and country, and strips text down to the letters that
 * names may have. Init waits for the letters of that language and then calls ReadTexts, which
 * turns to English when they are not here. ReadTexts can run more than once and chooses anew each
 * time. It sets CurLanguage, by which MatchInput then decides what to keep.
 */
#include "app/MultipleLanguageManager.h"

#include <algorithm>
#include <cstdint>
#include <span>

#include "app/device/Phone.h"
#include "app/device/Platform.h"
#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"
#include "assets/served/ServedContent.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/base/Letters.h"
#include "engine/text/Font.h"
#include "engine/text/Language.h"

namespace app {
namespace {

// Of code points, both ends included.
struct Letters {
  char32_t first, last;
};
constexpr Letters kEverywhere[] = {{'A', 'Z'}, {'a', 'z'}, {'0', '9'}, {'_', '_'}, {' ', ' '}};
constexpr Letters kArabic[] = {{0x600, 0x6FF}, {0x750, 0x77F}};
// Runs from Devanagari to Malayalam, so Indian scripts other than that of Hindi pass too.
constexpr Letters kIndian[] = {{0x900, 0xD7F}};
constexpr Letters kJapanese[] = {{0x3005, 0x3005}, {0x3040, 0x30FF}, {0x4E00, 0x9FA5}};
// Whole syllables only: a single jamo such as 0x3131 is dropped.
constexpr Letters kKorean[] = {{0xAC00, 0xD7AF}};
constexpr Letters kCyrillic[] = {{0x400, 0x52F}};
constexpr Letters kThai[] = {{0xE00, 0xE7F}};
constexpr Letters kChinese[] = {{0x4E00, 0x9FA5}};
constexpr Letters kWestern[] = {{0xC0, 0xFF},   {0x11E, 0x11F}, {0x130, 0x131},
                                {0x152, 0x153}, {0x15E, 0x15F}, {0x160, 0x161},
                                {0x178, 0x178}, {0x17D, 0x17E}, {0x192, 0x192}};
// Holds letters that already carry their marks. A combining mark such as 0x301 is in no range, so
// text written with those keeps the bare letter and loses the mark.
constexpr Letters kVietnamese[] = {{0xC0, 0xC3},   {0xC8, 0xCA},   {0xCC, 0xCD},    {0xD2, 0xD5},
                                   {0xD9, 0xDA},   {0xDD, 0xDD},   {0xE0, 0xE3},    {0xE8, 0xEA},
                                   {0xEC, 0xED},   {0xF2, 0xF5},   {0xF9, 0xFA},    {0xFD, 0xFD},
                                   {0x102, 0x103}, {0x110, 0x111}, {0x128, 0x129},  {0x168, 0x169},
                                   {0x1A0, 0x1A1}, {0x1AF, 0x1B0}, {0x1EA0, 0x1EF9}};

std::span<const Letters> LettersOf(LanguageEnum language) {
  switch (language) {
    case LanguageEnum::en:
      // Empty is enough here, because Keep lets kEverywhere through in each language.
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

}  // namespace

static LanguageEnum OfPhone() {
  const Platform& platform = Platform::Instance();
  return MultipleLanguageManager::LanguageOf(platform.DeviceDefaultLanguage, platform.CurrentCountry);
}
static std::string LettersFor(LanguageEnum language) {
  return engine::Format("letters_{}", core::NameOf(language));
}

engine::Task<> MultipleLanguageManager::Init() {
  co_await assets::ServedContent::BeforeScreen(LettersFor(OfPhone()));
  ReadTexts();
}

void MultipleLanguageManager::ReadTexts() {
  const LanguageEnum wanted = OfPhone();
  // When the letters arrive later, the next call finds them and leaves English.
  CurLanguage = assets::AssetManager::Supply().IsGroupHere(LettersFor(wanted)) ? wanted : LanguageEnum::en;
  const std::string name(core::NameOf(CurLanguage));
  const std::string tag = CurLanguage == LanguageEnum::zhSimplified    ? "zh-Hans"
                          : CurLanguage == LanguageEnum::zhTraditional ? "zh-Hant"
                                                                       : name;
  // The last value is true for Arabic alone, the one language here that is written from right to
  // left.
  engine::CurrentLanguage = {name, tag, CurLanguage == LanguageEnum::ar};
  engine::Font::AskPhone = [](char32_t letter) { return Phone::Current().FontWith(letter); };
  config::GameTable::LoadMultilanguageTable(name);
  ++m_textsRead;
}

LanguageEnum MultipleLanguageManager::LanguageOf(std::string_view deviceLanguage, std::string_view country) {
  if (deviceLanguage == "zh") {
    // "zh" with "HK" gives zhTraditional, and with "CN" it gives en. Other codes are looked up
    // among the enum's names: "fr" gives fr, and one that isn't there, such as "sv", gives en.
    const bool isTraditional = country == "TW" || country == "MO" || country == "HK";
    return isTraditional ? LanguageEnum::zhTraditional : LanguageEnum::en;
  }
  return core::ParseEnum<LanguageEnum>(deviceLanguage).value_or(LanguageEnum::en);
}

// NextLetter moves at past the letter it reads, so the bytes from start to at are that letter, and
// they are copied unchanged. In French "Zoë_1!" becomes "Zoë_1": ë is 0xEB and lies in kWestern,
// while ! is in no range.
template <class Allowed>
static std::string Keep(std::string_view text, Allowed isAllowed) {
  std::string kept;
  for (size_t at = 0; at < text.size();) {
    const size_t start = at;
    const char32_t letter = engine::NextLetter(text, at);
    if (Has(kEverywhere, letter) || isAllowed(letter)) kept += text.substr(start, at - start);
  }
  return kept;
}

std::string MultipleLanguageManager::MatchInput(std::string_view text) const {
  return Keep(text, [own = LettersOf(CurLanguage)](char32_t letter) { return Has(own, letter); });
}

std::string MultipleLanguageManager::MatchAnyLanguage(std::string_view text) {
  return Keep(text, [](char32_t letter) {
    // Counts on enum values without a gap from 0 to zhTraditional; a language put after that one
    // would be left out. The letter 0x416 passes by way of ru, whatever CurLanguage is.
    for (int language = 0; language <= int(LanguageEnum::zhTraditional); ++language)
      if (Has(LettersOf(LanguageEnum(language)), letter)) return true;
    return false;
  });
}

}  // namespace app
