/*
 * Turns a phone's locale into the game's name for the language, and lets a desktop find a font for
 * a letter through fontconfig.
 */
#include "app/device/Phone.h"

#include <fontconfig/fontconfig.h>

#include <algorithm>
#include <vector>

#include "core/DebugView.h"

namespace app {

std::string LanguageOfLocale(std::string_view locale) {
  std::vector<std::string_view> parts;  // language, script, country: "zh-Hans-CN", "de_AT.UTF-8"
  for (std::string_view rest = locale; !rest.empty();) {
    // "de_AT.UTF-8" becomes de, AT, UTF and 8. The last part has no separator behind it, so both
    // ends are clipped to what is left.
    const size_t end = std::min(rest.find_first_of("-_.@#"), rest.size());
    parts.push_back(rest.substr(0, end));
    rest.remove_prefix(std::min(end + 1, rest.size()));
  }
  if (parts.empty()) return {};
  if (parts[0] == "in") return "id";
  const auto has = [&parts](std::string_view part) { return std::ranges::count(parts, part) > 0; };
  if (parts[0] == "zh") {  // the script decides, where it is named
    // Asked before the countries, so "zh-Hans-HK" is simplified. A bare "zh" matches nothing here
    // and is returned as it is.
    if (has("Hans")) return "zhSimplified";
    if (has("Hant") || has("TW") || has("HK") || has("MO")) return "zhTraditional";
    if (has("CN")) return "zhSimplified";
  }
  return std::string(parts[0]);
}

std::optional<engine::Font::PhonesFont> Desktop::FontWith(char32_t letter) {
  FcCharSet* letters = FcCharSetCreate();
  FcCharSetAddChar(letters, letter);
  FcPattern* wanted = FcPatternCreate();
  FcPatternAddCharSet(wanted, FC_CHARSET, letters);
  FcPatternAddBool(wanted, FC_SCALABLE, FcTrue);
  FcPatternAddBool(wanted, FC_COLOR, FcFalse);
  FcPatternAddInteger(wanted, FC_WEIGHT, FC_WEIGHT_BOLD);
  // FcFontMatch expects both substitutions to have been made on the pattern.
  FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
  FcDefaultSubstitute(wanted);
  FcResult result{};
  FcPattern* nearest = FcFontMatch(nullptr, wanted, &result);
  FcCharSet* has = nullptr;
  FcChar8* file = nullptr;
  int index = 0;
  std::optional<engine::Font::PhonesFont> found;
  // The match is merely the nearest font and may lack the letter, so its own set of letters is
  // asked. Both has and file belong to nearest: they aren't freed here, and mustn't be read after
  // it is destroyed.
  if (nearest && FcPatternGetCharSet(nearest, FC_CHARSET, 0, &has) == FcResultMatch &&
      FcCharSetHasChar(has, letter) && FcPatternGetString(nearest, FC_FILE, 0, &file) == FcResultMatch) {
    FcPatternGetInteger(nearest, FC_INDEX, 0, &index);
    found = {reinterpret_cast<const char*>(file), index & 0xFFFF};  // above: a variable font's instance
  }
  if (nearest) FcPatternDestroy(nearest);
  FcPatternDestroy(wanted);
  FcCharSetDestroy(letters);
  return found;
}

void Desktop::ShowReviewSheet() {
  core::DebugView::log("the phone's review sheet would open now", core::LogLevel::RatingPopup);
}

}  // namespace app
