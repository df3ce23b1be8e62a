#include "board/falling/JuiceFlow.h"

#include <algorithm>

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

IJuiceFloor* FloorOf(const Tiled& tiled) { return dynamic_cast<IJuiceFloor*>(tiled.BottomBlocker()); }

bool IsJuicy(const Tiled& tiled) {
  const IJuiceFloor* floor = FloorOf(tiled);
  return floor && floor->HasJuice();
}

// Of what an effect has hit: the floor, where that can hold juice.
IJuiceFloor* FloorAmong(Blocker& hit) {
  return hit.SelfTiled && hit.Layer() == BlockLayer::Bottom ? dynamic_cast<IJuiceFloor*>(&hit) : nullptr;
}

// Seen from the origin: along its row, else up or down.
Direction WayFrom(const Tiled& origin, const Tiled& to) {
  if (&origin == &to) return Direction::None;
  if (origin.Row() == to.Row()) return to.Col() > origin.Col() ? Direction::Right : Direction::Left;
  return to.Row() > origin.Row() ? Direction::Down : Direction::Up;
}

}  // namespace

JuiceFlow& Juice() { return Level().Shared<JuiceFlow>(); }

void JuiceFlow::OnSwapped(const Tiled& src, const Tiled& dest) {
  m_carrying.clear();
  if (!IsJuicy(src) && !IsJuicy(dest)) return;
  for (auto [cell, other] : {std::pair(&src, &dest), {&dest, &src}})
    m_carrying[cell->Guid()] = (IsJuicy(*cell) ? cell : other)->Guid();
}

void JuiceFlow::OnBurst(const Tiled& tiled) {
  if (IsJuicy(tiled)) m_carrying[tiled.Guid()] = tiled.Guid();
}

bool JuiceFlow::Take(const Tiled& origin) {
  const auto carried = m_carrying.extract(origin.Guid());
  if (carried.empty()) return false;
  m_sources[origin.Guid()] = carried.mapped();
  return true;
}

int JuiceFlow::SourceOf(const Tiled& origin) const {
  auto at = m_sources.find(origin.Guid());
  return at == m_sources.end() ? origin.Guid() : at->second;
}

void JuiceFlow::Pour(const Tiled& origin, const std::vector<Blocker*>& hits) const {
  for (Blocker* hit : hits) {
    IJuiceFloor* floor = FloorAmong(*hit);
    if (floor) floor->ExpectJuice(SourceOf(origin), WayFrom(origin, *hit->SelfTiled));
  }
}

void JuiceFlow::PourMatch(const Tiled& origin, const std::vector<Blocker*>& hits, bool carries) const {
  std::vector<IJuiceFloor*> floors;
  const Tiled* start = nullptr;
  for (const Blocker* hit : hits) {
    IJuiceFloor* floor = hit->SelfTiled ? FloorOf(*hit->SelfTiled) : nullptr;
    if (!floor || std::find(floors.begin(), floors.end(), floor) != floors.end()) continue;
    floors.push_back(floor);
    if ((carries && hit->SelfTiled == &origin) || (!start && floor->HasJuice())) start = hit->SelfTiled;
  }
  if (!start) return;
  for (IJuiceFloor* floor : floors) floor->JoinMatch();
  Direction way = Direction::None;  // away from where it came
  for (Direction side : {Direction::Right, Direction::Left, Direction::Up, Direction::Down}) {
    const Tiled* neighbour = start->Neighbor(side);
    if (way != Direction::None || !neighbour || neighbour->Guid() != SourceOf(*start)) continue;
    way = WayFrom(*neighbour, *start);
  }
  FloorOf(*start)->BeginMatch(way);
}

}  // namespace board
