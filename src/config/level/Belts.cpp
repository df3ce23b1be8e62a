#include "config/level/Belts.h"

#include <vector>

#include "config/level/TiledGuids.h"

namespace config {
namespace {

constexpr std::string_view kWays = ".v^<>";
constexpr int8_t kClock[] = {0, 6, 12, 9, 3};  // the same, as level files count them

LevelConveyerData& BeltOf(LevelScriptableData& level, int guid) { return *level.GetTiled(guid).conveyerData; }

// The next cell that way, when it belongs to a belt; -1 otherwise.
int NextOf(LevelScriptableData& level, int guid) {
  const int next = CellBeside(level, guid, BeltOf(level, guid).flowDirection);
  return next >= 0 && level.GetTiled(next).conveyerData ? next : -1;
}

// `before` says which cell feeds each; where two flow together the belt of the second ends.
void LinkBelt(LevelScriptableData& level, int first, const std::vector<int>& before) {
  level.conveyerList.push_back(first);
  BeltOf(level, first).isStartNote = true;
  for (int guid = first;;) {
    LevelConveyerData& cell = BeltOf(level, guid);
    const int previous = before[size_t(guid)], next = NextOf(level, guid);
    cell.blockerMoveDirection = kClock[cell.flowDirection];
    cell.isCornerNote = previous >= 0 && BeltOf(level, previous).flowDirection != cell.flowDirection;
    const bool goesOn = next >= 0 && next != first && before[size_t(next)] == guid;
    cell.nextTiledGUID = goesOn ? next : first;
    if (!goesOn) {
      // A ring has no doors: where it begins it also ends.
      BeltOf(level, next == first ? first : guid).isEndNote = true;
      return;
    }
    guid = next;
  }
}

}  // namespace

int FindBeltWay(std::string_view word) {
  if (word == "-") return 0;
  const size_t way = word.size() == 1 ? kWays.find(word[0]) : std::string_view::npos;
  return way == std::string_view::npos ? -1 : int(way);
}

void LinkBelts(LevelScriptableData& level) {
  std::vector<int> cells, before(level.tiledData.size(), -1);
  for (int guid = 0; guid < int(level.tiledData.size()); ++guid) {
    if (level.GetTiled(guid).conveyerData) cells.push_back(guid);
  }
  for (int guid : cells) {
    const int next = NextOf(level, guid);
    if (next >= 0 && before[size_t(next)] < 0) before[size_t(next)] = guid;
  }
  for (int guid : cells) {
    if (before[size_t(guid)] < 0) LinkBelt(level, guid, before);
  }
  for (int guid : cells) {
    if (BeltOf(level, guid).nextTiledGUID < 0) LinkBelt(level, guid, before);
  }
}

}  // namespace config
