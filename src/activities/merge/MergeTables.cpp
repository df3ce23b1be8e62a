/*
 * Turns the text of item and map rows into numbers and checks the maps made of them. A piece that
 * is no number stays apart from a 0 until MergeIds drops it or MergeGrid refuses it or writes 0.
 * Strict reading throws at the first fault, whereas FindMergeMistakes gathers a line for each one.
 */
#include "activities/merge/MergeTables.h"

#include <charconv>
#include <optional>

#include "engine/base/Format.h"

namespace activities {
namespace {

// All but the blanks around it must be a number: " 12 " gives 12, while "12a", an empty piece or
// one too large for an int gives nothing.
std::optional<int> NumberIn(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  const size_t begin = text.find_first_not_of(kBlanks);
  if (begin == text.npos) return {};
  text = text.substr(begin, text.find_last_not_of(kBlanks) + 1 - begin);
  if (text.starts_with('+')) text.remove_prefix(1);
  int number = 0;
  const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || stop != text.data() + text.size()) return {};
  return number;
}

std::vector<std::optional<int>> Numbers(std::string_view text, char separator) {
  std::vector<std::optional<int>> numbers;
  // The size itself is included, so that a piece after the last separator counts: "1,,2," gives
  // four entries, the second and fourth empty.
  for (size_t at = 0; at <= text.size();) {
    const size_t end = std::min(text.find(separator, at), text.size());
    numbers.push_back(NumberIn(text.substr(at, end - at)));
    at = end + 1;
  }
  return numbers;
}

}  // namespace

int MergeItem::GetRewardID(int themeId) const {
  if (Rewards.empty()) return 0;
  // Themes count from 1, and one beyond the list gets the first bundle: of 2301 and 2302, theme 3
  // gets 2301.
  return themeId >= 1 && size_t(themeId) <= Rewards.size() ? Rewards[size_t(themeId) - 1] : Rewards.front();
}

std::vector<int> MergeIds(std::string_view text, char separator) {
  std::vector<int> ids;
  for (const auto& number : Numbers(text, separator))
    if (number) ids.push_back(*number);
  return ids;
}

std::vector<int> MergeGrid(const std::vector<std::string>& lines, int columns, int rows, bool bottomFirst,
                           bool isStrict, char separator) {
  std::vector<int> grid(size_t(columns * rows), 0);
  if (lines.empty()) return grid;
  if (isStrict && int(lines.size()) < rows) throw config::DataError("a map has too few lines");
  for (int line = 0; line < std::min(rows, int(lines.size())); ++line) {
    const auto numbers = Numbers(lines[size_t(line)], separator);
    const int row = bottomFirst ? rows - 1 - line : line;
    for (int column = 0; column < columns; ++column) {
      const auto number = size_t(column) < numbers.size() ? numbers[size_t(column)] : std::nullopt;
      if (isStrict && !number) throw config::DataError("\"" + lines[size_t(line)] + "\" is no line of a map");
      grid[size_t(row * columns + column)] = number.value_or(0);
    }
  }
  return grid;
}

std::vector<std::vector<int>> MergeLocks(const std::vector<std::string>& groups, bool isStrict) {
  std::vector<std::vector<int>> locks;
  for (const std::string& group : groups) {
    locks.push_back(MergeIds(group, ','));
    // MergeIds leaves out what is no number, so the counts differ then: "3,,4" has three pieces
    // but two ids.
    const auto pieces = size_t(std::ranges::count(group, ',')) + 1;
    if (isStrict && locks.back().size() != pieces)
      throw config::DataError("\"" + group + "\" names no cells");
  }
  return locks;
}

const std::vector<int>* MergeMap::GetLockPos(int region) const {
  return region >= 1 && size_t(region) <= locks.size() ? &locks[size_t(region) - 1] : nullptr;
}

std::vector<std::string> FindMergeMistakes(int mapId, const MergeMap& map,
                                           const std::function<const MergeItem*(int)>& itemOf) {
  std::vector<std::string> mistakes;
  // The index of items also reads masks and regions, so these must be at least as long.
  for (size_t i = 0; i < map.items.size(); ++i) {
    if (map.items[i] != 0 && !itemOf(map.items[i]))
      mistakes.push_back(engine::Format("map {}: there is no item {} for cell {}", mapId, map.items[i], i));
    if (map.masks[i] > 0 && map.items[i] == 0)
      mistakes.push_back(engine::Format("map {}: nothing can free cell {}", mapId, i));
    if (map.regions[i] > 0 && !map.GetLockPos(map.regions[i]))
      mistakes.push_back(engine::Format("map {}: region {} has no badge", mapId, map.regions[i]));
  }
  return mistakes;
}

}  // namespace activities
