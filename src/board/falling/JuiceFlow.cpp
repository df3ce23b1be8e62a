/*
 * Keeps track of where juice comes from while swaps, effects and matches pass over the floor.
 * Bring notes the source under the guid of the cell it goes to; Take moves that note to m_sources
 * as an effect begins and tells whether the effect carries juice. Pour comes after Take, since it
 * reads the source back for each floor hit. PourMatch handles all floors of a match together and
 * fills just one of them itself.
 */
#include "board/falling/JuiceFlow.h"

#include <algorithm>

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

IJuiceFloor* FloorOf(const Tiled& tiled) { return dynamic_cast<IJuiceFloor*>(tiled.BottomBlocker()); }

// Boosters bring their own.
bool IsAlwaysJuicy(EffectType type) {
  return type == EffectType::HammerMallet || type == EffectType::BoostTNT ||
         type == EffectType::BoostCrossLine || type == EffectType::GreedyMonster;
}

// These pass over the floor without wetting it.
bool IsAlwaysDry(EffectType type) {
  return type == EffectType::Magician || type == EffectType::SpringGuardCrush ||
         type == EffectType::FlamethrowerExplore;
}

// Seen from the origin: along its row, else up or down.
Direction WayFrom(const Tiled& origin, const Tiled& to) {
  if (&origin == &to) return Direction::None;
  if (origin.Row() == to.Row()) return to.Col() > origin.Col() ? Direction::Right : Direction::Left;
  // Rows count downwards, and a diagonal goes by its row: from row 2, column 2 to row 4, column 5
  // is Down.
  return to.Row() > origin.Row() ? Direction::Down : Direction::Up;
}

}  // namespace

JuiceFlow& Juice() { return Level().Shared<JuiceFlow>(); }

bool JuiceFlow::IsOn(const Tiled& tiled) {
  const IJuiceFloor* floor = FloorOf(tiled);
  return floor && floor->HasJuice();
}

bool JuiceFlow::IsAmong(const std::vector<Blocker*>& hits) {
  return std::any_of(hits.begin(), hits.end(), [](const Blocker* hit) {
    const auto* floor = dynamic_cast<const IJuiceFloor*>(hit);
    return floor && floor->HasJuice();
  });
}

void JuiceFlow::Fill(const Tiled& tiled) {
  IJuiceFloor* floor = FloorOf(tiled);
  if (floor && !floor->HasJuice() && tiled.IsCanCrushBottomBlocker()) floor->Fill(Direction::None);
}

void JuiceFlow::OnSwapped(const Tiled& src, const Tiled& dest) {
  for (const Tiled* cell : {&src, &dest})
    m_carrying.erase(cell->Guid());  // other pieces that were hit still wait
  if (!IsOn(src) && !IsOn(dest)) return;
  // A juicy cell is its own source, and a dry one takes the other cell as its source.
  for (auto [cell, other] : {std::pair(&src, &dest), {&dest, &src}})
    Bring(IsOn(*cell) ? *cell : *other, *cell);
}

void JuiceFlow::Bring(const Tiled& from, const Tiled& to) { m_carrying[to.Guid()] = from.Guid(); }

bool JuiceFlow::Take(EffectType type, const Tiled& origin) {
  // Taken out of the map, so what was brought serves one effect only, even one that stays dry.
  const auto carried = m_carrying.extract(origin.Guid());
  if (!carried.empty()) m_sources[origin.Guid()] = carried.mapped();
  return IsAlwaysJuicy(type) || (!IsAlwaysDry(type) && (!carried.empty() || IsOn(origin)));
}

int JuiceFlow::SourceOf(const Tiled& origin) const {
  auto at = m_sources.find(origin.Guid());
  return at == m_sources.end() ? origin.Guid() : at->second;
}

void JuiceFlow::Pour(const Tiled& origin, const Blocker& hit) {
  if (!hit.SelfTiled) return;
  // A hit without colour isn't a floor to wet; its cell carries the juice on to whatever it sets
  // off.
  if (hit.IsNoColor()) return Bring(origin, *hit.SelfTiled);
  IJuiceFloor* floor = FloorOf(*hit.SelfTiled);
  if (floor && hit.SelfTiled->BottomBlocker() == &hit)
    floor->ExpectJuice(SourceOf(origin), WayFrom(origin, *hit.SelfTiled));
}

void JuiceFlow::PourMatch(const Tiled& origin, const std::vector<Blocker*>& hits, bool carries) const {
  std::vector<IJuiceFloor*> floors;
  const Tiled* start = nullptr;
  for (const Blocker* hit : hits) {
    IJuiceFloor* floor = hit->SelfTiled ? FloorOf(*hit->SelfTiled) : nullptr;
    // One floor may lie under several hits and must join only once.
    if (!floor || std::find(floors.begin(), floors.end(), floor) != floors.end()) continue;
    floors.push_back(floor);
    // The first juicy floor is the start, but the origin of a match that carries juice overrides
    // it whatever the order of hits.
    if ((carries && hit->SelfTiled == &origin) || (!start && floor->HasJuice())) start = hit->SelfTiled;
  }
  if (!start) return;
  // All join before the start is filled, since a floor passes juice on only to those of its match.
  for (IJuiceFloor* floor : floors) floor->JoinMatch();
  Direction way = Direction::None;  // away from where it came
  for (Direction side : {Direction::Right, Direction::Left, Direction::Up, Direction::Down}) {
    const Tiled* neighbour = start->Neighbor(side);
    // If the source is the left neighbour, the juice runs to the right; if it is no neighbour at
    // all, the way stays None.
    if (way != Direction::None || !neighbour || neighbour->Guid() != SourceOf(*start)) continue;
    way = WayFrom(*neighbour, *start);
  }
  FloorOf(*start)->Fill(way);
}

}  // namespace board
