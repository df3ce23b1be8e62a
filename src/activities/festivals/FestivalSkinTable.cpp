/*
 * Picks the festival that runs now and the one that starts next. Both lookups first drop rows of
 * another group, feature or country, then compare dates parsed afresh from the row's text. Where
 * two rows compete, one limited to the player's country wins over one for everybody.
 */
#include "activities/festivals/FestivalSkinTable.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace activities {
namespace {

// Makes codes comparable: " us\t" becomes "US", and a blank one becomes empty.
std::string Trimmed(const std::string& code) {
  const size_t begin = code.find_first_not_of(" \t"), end = code.find_last_not_of(" \t");
  std::string text = begin == code.npos ? "" : code.substr(begin, end - begin + 1);
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  return text;
}

// Blank codes don't count, so a row listing nothing else holds everywhere.
bool HasCountryRestriction(const FestivalSkinTableData& row) {
  return std::ranges::any_of(row.country_codes, [](const auto& code) { return !Trimmed(code).empty(); });
}

bool IsCountrySupported(const FestivalSkinTableData& row, const std::string& country) {
  if (!HasCountryRestriction(row)) return true;
  const std::string mine = Trimmed(country);
  // A player whose country is unknown gets no restricted row; without the first test an empty
  // country would match a blank code in the list.
  return !mine.empty() && std::ranges::count(row.country_codes, mine, Trimmed) > 0;
}

bool IsCandidate(const FestivalSkinTableData& row, const FestivalQuery& query) {
  // A query for None takes rows of any feature, while a row without features answers no other
  // query.
  const bool isFor = query.feature == FestivalSkinFeatureId::None ||
                     std::ranges::count(row.features, int(query.feature)) > 0;
  return row.group_id == query.group && isFor && IsCountrySupported(row, query.country);
}

core::DateTime Parse(const FestivalSkinTableData& row, const std::string& text) {
  core::DateTime time;
  if (!core::DateTime::TryParse(text, time))
    engine::LogWarning("Failed to parse festival skin table id=" + std::to_string(row.id) +
                       " timeStr=" + text);
  return time;
}

}  // namespace

core::DateTime FestivalSkinTableData::ParsedStartTime() const { return Parse(*this, start_time); }
core::DateTime FestivalSkinTableData::ParsedEndTime() const { return Parse(*this, end_time); }

// The start belongs to the festival and the end doesn't, so of two back to back just one is active
// at the border. The first restricted match returns at once; one for all is remembered in case
// none follows.
const FestivalSkinTableData* FestivalSkinTable::GetActiveFestival(const FestivalQuery& query) const {
  const FestivalSkinTableData* forAll = nullptr;
  for (const FestivalSkinTableData& row : Rows()) {
    if (!IsCandidate(row, query) || query.time < row.ParsedStartTime() || query.time >= row.ParsedEndTime())
      continue;
    if (HasCountryRestriction(row)) return &row;
    if (!forAll) forAll = &row;
  }
  return forAll;
}

const FestivalSkinTableData* FestivalSkinTable::GetNextFestival(const FestivalQuery& query) const {
  const FestivalSkinTableData* next = nullptr;
  for (const FestivalSkinTableData& row : Rows()) {
    // A festival that starts at this very moment counts as active, not as next.
    if (!IsCandidate(row, query) || row.ParsedStartTime() <= query.time) continue;
    const bool isSooner = !next || row.ParsedStartTime() < next->ParsedStartTime();
    // An earlier start goes first whatever the country. At equal starts a restricted row replaces
    // an unrestricted one; otherwise the row higher in the table stays.
    const bool isNearer = next && row.ParsedStartTime() == next->ParsedStartTime() &&
                          HasCountryRestriction(row) && !HasCountryRestriction(*next);
    if (isSooner || isNearer) next = &row;
  }
  return next;
}

}  // namespace activities
