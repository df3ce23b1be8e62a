/*
 * Chooses path, duration and sizes of a flight from the id of the block, and can tell whether a
 * CollectAnimation is still active. The tests form one chain in which the first match wins, so
 * their order matters where an id fits several. What a branch doesn't set keeps the value that the
 * caller gave.
 */
#include "board/flights/CollectFlights.h"

#include <algorithm>
#include <cmath>

#include "board/blockers/core/BlockerKinds.h"
#include "board/flights/CollectAnimation.h"

namespace board {
namespace {

using Type = CollectCurveType;

const engine::Vec3 kDragonPerch(0, 2.05f);  // it lands above its place on the panel
constexpr float kPanelDepth = 100;          // the panel lies so far before the board

void SetScales(CollectData& flight, float first, float largest, float last) {
  flight.OrginScaleX = flight.OrginScaleY = first;
  flight.MaxScale = largest;
  flight.FinalScale = last;
}

// Gets up, and walks or flaps to the panel.
void SetWalk(CollectData& flight, float seconds, float wait) {
  flight.CurveType = Type::enPenguinCollect;
  flight.CBTime = seconds;
  // The wait is part of the seconds, not added to them: 1.8 with a wait of 0.8 leaves 1 second of
  // movement.
  flight.WaitFly = wait;
}

}  // namespace

bool IsAnythingFlying() {
  const auto flights = engine::Scene::All<CollectAnimation>();
  return std::ranges::any_of(flights,
                             [](const auto* flight) { return flight->GetNode().IsActiveInHierarchy(); });
}

void SetCollectFlight(int id, CollectData& flight) {
  const float way = (flight.EndPos - flight.StartPos).Length();
  if (IsGummyBear(id)) {
    const bool isSmall = !In(id, 93, 96);
    flight.CurveType = Type::enGummyBearCollect;
    SetScales(flight, isSmall ? 0.5f : 1.25f, isSmall ? 0.85f : 1.7f, 0.33f);
  } else if (IsMacaronBoxBlocker(id)) {
    flight.CurveType = Type::enMacaronBoxCollect;
  } else if (IsPenguin(id) || IsMovablePenguinIce(id)) {
    SetWalk(flight, 1.8f, 0.8f);
    if (IsDragon(id)) flight.EndPos = flight.EndPos + kDragonPerch;
  } else if (IsClawMachine(id) || IsClawMachineClose(id)) {
    flight.CurveType = Type::enClawMachineCollect;
    // The distance is taken in depth too, so the time hardly grows with the way: 10 across gives
    // 100.499, and so about 0.199 seconds.
    flight.CBTime = (std::hypot(way, kPanelDepth) - 100.1868f) * 0.06f + 0.18f;
    SetScales(flight, 1.3f, 1.3f, 1);
  } else if (IsBat(id)) {
    SetWalk(flight, 1.25f, 0.32f);
  } else if (id == BlockerID::movable_suitbox_id) {
    // A way of 8 takes 0.62 seconds; below 7.15 and above 10.4 the limits hold.
    SetWalk(flight, std::clamp(way / 13, 0.55f, 0.8f), 0);
  } else if (IsMap(id)) {
    SetWalk(flight, 1.45f, 1);
  } else if (IsMammoth(id)) {
    SetWalk(flight, 1.5f, 0.8f);
    SetScales(flight, 1, 1.3f, 0.5f);
  } else if (IsSacredStone(id)) {
    const bool isLarge = In(id, 344, 345);
    flight.CurveType = Type::enSacredStoneCollect;
    // The limits are reached at ways of about 9.8 and 13.7; between them the speed is the same.
    flight.CBTime = std::clamp(way / 48.9f, 0.2f, 0.28f);
    SetScales(flight, 1.19f, 1.6f, isLarge ? 0.25f : 0.5f);
    flight.ShadowStartPos = {0.16f, -0.19f};
    flight.ShadowOffset = {0.25f, -0.55f};
  }
}

}  // namespace board
