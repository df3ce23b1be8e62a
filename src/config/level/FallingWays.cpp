/*
 * Turns drawn portals and arrows into the linked ways along which pieces fall. SetPortals and
 * SetFalls mark the cells first; LinkFallingWays then works out which cell feeds which, refuses
 * circles, and chains the turned cells into numbered groups, kept both in each cell's
 * moveDirectionData and as guids in moveDirectionList. A board on which pieces only fall straight
 * down is left without links.
 */
#include "config/level/FallingWays.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <utility>

#include "config/level/Belts.h"
#include "config/level/TiledGuids.h"
#include "engine/base/Format.h"

namespace config {
namespace {

constexpr int kDown = 1;
// Indexed by direction: 1 and 2 are opposites, and so are 3 and 4.
constexpr int kOpposite[] = {0, 2, 1, 4, 3};

// The cell into which this one hands its piece; -1 where the way ends.
int FallsInto(const LevelScriptableData& level, int guid) {
  const LevelTiledData& cell = level.GetTiled(guid);
  // A portal's entry ignores its own direction and leads to the exit with the same number,
  // wherever that is.
  if (cell.IsTeleportIn) {
    return int(std::ranges::find(level.tiledData, cell.teleportIn, &LevelTiledData::teleportOut) -
               level.tiledData.begin());
  }
  const int next = CellBeside(level, guid, cell.direction);
  // An exit is fed by its portal alone, so a neighbour's way ends in front of it, as at the edge
  // or an invalid cell.
  const bool isOpen = next >= 0 && level.GetTiled(next).IsValidTiled() && !level.GetTiled(next).IsTeleportOut;
  return isOpen ? next : -1;
}

void CheckForCircles(const std::vector<int>& next) {
  for (int first = 0; first < int(next.size()); ++first) {
    // The limit on steps matters when a way runs into a circle that does not contain its first
    // cell. With next = {1, 2, 1}, the walk from 0 gives up after three steps, and the walk from 1
    // comes back to 1 and throws.
    int guid = next[size_t(first)];
    for (size_t steps = 0; guid >= 0 && guid != first && steps < next.size(); ++steps)
      guid = next[size_t(guid)];
    if (guid == first) throw std::runtime_error("pieces would fall in a circle here, and never rest");
  }
}

}  // namespace

void SetPortals(LevelScriptableData& level, const CellWords& words) {
  std::string ends;
  for (size_t guid = 0; guid < words.size(); ++guid) {
    if (words[guid] == ".") continue;
    const unsigned char letter = static_cast<unsigned char>(words[guid][0]);
    if (words[guid].size() != 1 || !std::isalpha(letter))
      throw std::runtime_error(engine::Format("a portal has a letter, not \"{}\"", words[guid]));
    const int pair = std::tolower(letter) - 'a';
    LevelTiledData& cell = level.GetTiled(int(guid));
    cell.IsTeleportIn = std::islower(letter);
    cell.IsTeleportOut = !cell.IsTeleportIn;
    (cell.IsTeleportIn ? cell.teleportIn : cell.teleportOut) = pair;
    ends += char(letter);
  }
  // Checked after the whole board is read, since a letter's partner may stand further on. "aA"
  // passes; "a" alone or "aAA" throws.
  for (char end : ends) {
    const char other = char(std::islower(end) ? std::toupper(end) : std::tolower(end));
    if (std::ranges::count(ends, end) != 1 || std::ranges::count(ends, other) != 1)
      throw std::runtime_error(
          engine::Format("the portal {} needs one way in, small, and one out, a capital", end));
  }
}

void SetFalls(LevelScriptableData& level, const CellWords& words) {
  for (size_t guid = 0; guid < words.size(); ++guid) {
    if (words[guid] == ".") continue;
    const int way = FindBeltWay(words[guid]);
    if (way <= kDown)
      throw std::runtime_error(
          engine::Format("pieces fall down, or by an arrow: > < ^, not \"{}\"", words[guid]));
    level.GetTiled(int(guid)).direction = way;
  }
}

bool HasFallingWays(const LevelScriptableData& level) {
  return std::ranges::any_of(level.tiledData, [](const LevelTiledData& cell) {
    return cell.IsTeleportIn || cell.direction != kDown;
  });
}

void LinkFallingWays(LevelScriptableData& level) {
  if (!HasFallingWays(level)) return;
  const int count = int(level.tiledData.size());
  std::vector<int> next(size_t(count), -1), before = next;
  for (int guid = 0; guid < count; ++guid) {
    if (level.GetTiled(guid).IsValidTiled()) next[size_t(guid)] = FallsInto(level, guid);
  }
  CheckForCircles(next);
  // Where two ways meet, the one that goes straight on comes first.
  for (int guid = 0; guid < count; ++guid) {
    const int to = next[size_t(guid)];
    if (to < 0) continue;
    // On four columns and two rows of valid cells, with right arrows on 5 and 6, cell 6 takes 5 as
    // its feeder instead of 2, because 5 is straight behind it; cell 7 still falls down and keeps
    // 3.
    const int behind = CellBeside(level, to, kOpposite[level.GetTiled(to).direction]);
    if (before[size_t(to)] < 0 || guid == behind) before[size_t(to)] = guid;
  }
  const auto isTurned = [&](int guid) { return guid >= 0 && level.GetTiled(guid).direction != kDown; };
  // The cell after a turned one belongs to the way too, provided that the turned one is its
  // recorded feeder.
  const auto isOnWay = [&](int guid) { return isTurned(guid) || isTurned(before[size_t(guid)]); };
  int groups = 0;
  for (int first = 0; first < count; ++first) {
    // A group starts only at the head of a way, so no cell is numbered from its middle.
    if (!isOnWay(first) || (before[size_t(first)] >= 0 && isOnWay(before[size_t(first)]))) continue;
    LevelMoveDirectionData step{.groupId = ++groups, .preTiledGUID = before[size_t(first)]};
    // Stops where the next cell has another feeder, as that cell belongs to the other way.
    for (int guid = first; guid >= 0 && isOnWay(guid) && before[size_t(guid)] == step.preTiledGUID;) {
      step.nextTiledGUID = next[size_t(guid)];
      level.GetTiled(guid).moveDirectionData = step;
      level.moveDirectionList.push_back(guid);
      ++step.sortNumber;
      step.preTiledGUID = std::exchange(guid, step.nextTiledGUID);
    }
  }
}

}  // namespace config
