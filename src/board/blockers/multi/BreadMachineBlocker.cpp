/*
 * Picks two pairs of neighbouring open cells by lot and sends a loaf to each. ChooseTargets hands
 * the base class the first cell of each pair and notes in a level-wide map which way the second
 * lies. EndOf, IconFor and OnPopSucCallBack read that map by the first cell's guid, so the entry
 * must be there before the flight is set up and stay until the landing, which erases it.
 */
#include "board/blockers/multi/BreadMachineBlocker.h"

#include <algorithm>
#include <map>

#include "board/blockers/multi/WrappedBreadBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

// Two free cells beside each other, on which a loaf may lie.
struct FindResultData {
  Tiled* FirstTiled;
  enum Direction Direction;
  Tiled* SecondTiled() const { return FirstTiled->Neighbor(Direction); }
  bool Overlaps(const FindResultData& other) const {
    return FirstTiled == other.FirstTiled || FirstTiled == other.SecondTiled() ||
           SecondTiled() == other.FirstTiled || SecondTiled() == other.SecondTiled();
  }
};

// Which way the loaves lie that are in the air, by the guids of their first cells. A machine is gone before
// they land.
struct FlyingLoaves {
  std::map<int, Direction> ways;
};
std::map<int, Direction>& Flying() { return Level().Shared<FlyingLoaves>().ways; }

bool IsOpen(const Tiled& tiled) {
  const std::vector<int>& never = Level().CurrentLevelScriptableData->CantAsBreadTargetList;
  return !tiled.IsTeleportIn() && !tiled.IsTeleportOut() && !tiled.TiledTableData().conveyerData &&
         std::find(never.begin(), never.end(), tiled.Guid()) == never.end();
}

std::vector<FindResultData> AllPairs() {
  TiledMap& map = Level().Map();
  std::vector<Tiled*> open = map.GetAllBlockByType(BlockType::BaseBlock, Level().SelectTiledList);
  const std::vector<Tiled*>& empty = map.GetAllNoMatchBlockerTileds(Level().SelectTiledList);
  open.insert(open.end(), empty.begin(), empty.end());
  std::erase_if(open, [](const Tiled* tiled) { return !IsOpen(*tiled); });
  // The position in this list decides what a random number picks, so the order by guid makes the
  // draw independent of the order in which the map hands out its cells.
  std::sort(open.begin(), open.end(), [](const Tiled* a, const Tiled* b) { return a->Guid() < b->Guid(); });
  std::vector<FindResultData> pairs;
  for (Tiled* tiled : open) {
    // Two ways are enough to meet each pair once: of two cells side by side the left one yields
    // {left, Right}, and the right one doesn't yield it again.
    for (Direction way : {Direction::Right, Direction::Down}) {
      // At the edge there is no neighbour, and null isn't in the list, so such a pair drops out
      // here as well.
      const bool isFree = std::find(open.begin(), open.end(), tiled->Neighbor(way)) != open.end();
      if (isFree && tiled->SwitchDirectionHaveBorderBlocker(way)) pairs.push_back({tiled, way});
    }
  }
  return pairs;
}

FindResultData TakeByLot(std::vector<FindResultData>& pairs) {
  // The list must not be empty; both callers check that first.
  auto chosen = pairs.begin() + Level().RandomRange(0, int(pairs.size()));
  const FindResultData pair = *chosen;
  pairs.erase(chosen);
  return pair;
}

// A first pair that leaves no room for a second gives way to the next.
std::vector<FindResultData> ChooseTwoPairs() {
  // Each round takes one pair out for good, so the loop ends. With three open cells A, B, C in a
  // row the pairs are AB and BC, which share B: both are tried, and the result is empty. It is two
  // pairs or none, not a single one.
  for (std::vector<FindResultData> pairs = AllPairs(); !pairs.empty();) {
    const FindResultData first = TakeByLot(pairs);
    std::vector<FindResultData> others = pairs;
    std::erase_if(others, [&](const FindResultData& other) { return other.Overlaps(first); });
    if (!others.empty()) return {first, TakeByLot(others)};
  }
  return {};
}

}  // namespace

const Spout::Style& BreadMachineBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.3f, .PopEnd_Time = 0.3f, .PopFail_Time = 0, .LandSound = 410};
  return style;
}

// The cells that come first are the targets; those beside them are reserved here.
std::vector<Tiled*> BreadMachineBlocker::ChooseTargets() {
  std::vector<Tiled*> firsts;
  for (const FindResultData& pair : ChooseTwoPairs()) {
    firsts.push_back(pair.FirstTiled);
    Flying()[pair.FirstTiled->Guid()] = pair.Direction;
    Tiled& second = *pair.SecondTiled();
    Level().Reserve(second);
    // Marked by hand, as the base class is told of the first cells alone. OnPopSucCallBack undoes
    // the marks on both cells.
    if (second.CanMoveBlocker) second.CanMoveBlocker->Marked = true;
  }
  return firsts;
}

engine::Vec3 BreadMachineBlocker::EndOf(const Tiled& to) const {
  // Halfway between the two cells, where the middle of the loaf comes to lie. The lookup would add
  // an entry for an unknown guid, so it is meant for cells from ChooseTargets.
  return (to.Position() + to.Neighbor(Flying()[to.Guid()])->Position()) / 2;
}

int BreadMachineBlocker::IconFor(const Tiled& to, int /*childId*/) const {
  return WrappedBreadBlocker::LoafIcon(Flying()[to.Guid()] == Direction::Down);
}

void BreadMachineBlocker::OnPopSucCallBack(Tiled& tiled, int /*childId*/) {
  const Direction way = Flying()[tiled.Guid()];
  // The way is copied out before this. With the entry gone, a later loaf can use the same first
  // cell.
  Flying().erase(tiled.Guid());
  WrappedBreadBlocker::LayOnto(tiled, way);
  RemoveTargetTiledMarked(*tiled.Neighbor(way));
  RemoveTargetTiledMarked(tiled);
}

}  // namespace board
