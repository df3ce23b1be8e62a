/*
 * Keeps the font list parsed and answers from it which fonts cover given letters and in which
 * order to try them. ForGapsOf hands out pointers into the list that All keeps, so they hold only
 * until the list is read anew.
 */
#include "engine/text/FontList.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Letters.h"
#include "engine/content/Content.h"
#include "engine/text/Language.h"

namespace engine {

const std::vector<ListedFont>& ListedFont::All() {
  static auto& kept = *new std::vector<ListedFont>;
  static const char* file = nullptr;  // that it was read from
  const auto json = Content::Find(File);
  // The address of the content's bytes stands for their version: while it stays the same nothing
  // is parsed, and when the file is gone the list is emptied.
  if (file == (json ? json->data() : nullptr)) return kept;
  file = json ? json->data() : nullptr;
  kept.clear();
  if (json) Guarded(File, [&] { FromJson(Json::Parse(*json, File), kept); });
  for (ListedFont& font : kept) {
    for (size_t at = 0; at < font.letters.size();) {
      const char32_t first = NextLetter(font.letters, at);
      // "AZaz" becomes (A, Z) and (a, z); an odd letter at the end becomes a stretch of its own.
      font.m_stretches.emplace_back(first, at < font.letters.size() ? NextLetter(font.letters, at) : first);
    }
  }
  return kept;
}

bool ListedFont::HasAll(std::span<const char32_t> wanted) const {
  return std::ranges::all_of(wanted, [this](char32_t letter) {
    // Needs the stretches in ascending order: only the last one that starts at or before the
    // letter is tested. With A-Z and a-z, '[' is tested against A-Z, lies beyond Z and is refused.
    const auto after =
        std::ranges::upper_bound(m_stretches, letter, {}, [](const auto& each) { return each.first; });
    return after != m_stretches.begin() && letter <= std::prev(after)->second;
  });
}

bool ListedFont::IsOneWeight() {
  const auto isOwn = [](const ListedFont& each) { return each.language == CurrentLanguage.name; };
  return !CurrentLanguage.name.empty() && std::ranges::any_of(All(), isOwn) &&
         std::ranges::none_of(All(),
                              [&](const ListedFont& each) { return isOwn(each) && !each.beside.empty(); });
}

std::vector<const ListedFont*> ListedFont::ForGapsOf(std::string_view font) {
  std::vector<const ListedFont*> fonts;
  for (const ListedFont& each : All())
    if (each.name != font) fonts.push_back(&each);
  const auto distance = [font](const ListedFont* each) {
    // Language comes before weight: the worst font of the player's language scores 2, the best of
    // another 10. Equal scores keep the list's order.
    const int fromWeight = each->beside == font ? 0 : each->beside.empty() ? 1 : 2;
    return (each->language == CurrentLanguage.name ? 0 : 10) + fromWeight;
  };
  std::ranges::stable_sort(fonts, {}, distance);
  return fonts;
}

}  // namespace engine
