/*
 * Builds belts from the chains of cells in the level data, then moves their contents in two
 * stages: the cells are changed at once, and the pictures slide after them. PlanHops settles which
 * cells take part, OnChangeTiledData lifts all loads before it sets any down, and PutLoad notes
 * the rides that MoveBlockers plays step by step. A running m_timer marks a move in progress, and
 * m_lastState is the state to finish after it. InitLevelConveyerList must come first, since
 * without belts a start finishes at once. Matching and falling wait for the separate call of
 * StartMatchCrush.
 */
#include "board/conveyors/ConveyerManager.h"

#include <algorithm>
#include <set>

#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/blockers/core/MovableMultitiledBlocker.h"
#include "board/cells/Contains.h"
#include "board/conveyors/ConveyorBlockerMono.h"
#include "board/falling/FallingManager.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSStates.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"

namespace board {
namespace {

using engine::Vec3;

constexpr float kBeforeSlide = 0.15f, kSlide = 0.25f;  // seconds

// The level counts ways as a clock does.
Vec3 WayOf(int clock) {
  switch (clock) {
    case 3:
      return {Tiled::WIDTH, 0};
    case 6:
      return {0, -Tiled::HEIGHT};
    case 9:
      return {-Tiled::WIDTH, 0};
    case 12:
      return {0, Tiled::HEIGHT};
    default:
      return {};
  }
}

// Diagonal neighbours give 2 and a cell with itself 0, so only cells that share an edge pass.
bool IsBeside(const Tiled& a, const Tiled& b) {
  return std::abs(a.Row() - b.Row()) + std::abs(a.Col() - b.Col()) == 1;
}

}  // namespace

// --- the belts ---

void ConveyerManager::InitLevelConveyerList() {
  m_conveyerList.clear();
  m_rides.clear();
  m_timer.Stop();
  m_lastState = nullptr;
  for (auto& clone : std::exchange(m_cloneBlockers, {})) {
    if (clone) clone->Destroy();
  }
  for (int guid : Level().CurrentLevelScriptableData->conveyerList) {
    Belt belt = FollowBelt(guid);
    // A single cell has nowhere to carry its load.
    if (belt.size() < 2) continue;
    ShowBelt(belt);
    m_conveyerList.push_back(std::move(belt));
  }
}

// A belt that isn't closed ends where it leads nowhere, or back into itself.
ConveyerManager::Belt ConveyerManager::FollowBelt(int guid) {
  Belt belt;
  const int first = guid;
  auto isOnBelt = [&](const Tiled* tiled) {
    return std::any_of(belt.begin(), belt.end(), [&](const Cell& cell) { return cell.tiled == tiled; });
  };
  // The first cell is taken before the end is tested, since guid equals `first` at the start. A
  // chain such as 1, 2, 3, 2 never returns to 1; isOnBelt ends it. Cells gathered up to a break
  // are kept as an open belt.
  do {
    Tiled* tiled = Level().Map().GetTiledByGUID(guid);
    if (!tiled || !tiled->IsValidTiled() || !tiled->TiledTableData().conveyerData || isOnBelt(tiled)) {
      core::DebugView::Assert(engine::Format("the belt at cell {0} isn't closed", first));
      break;
    }
    const config::LevelConveyerData& data = *tiled->TiledTableData().conveyerData;
    belt.push_back({tiled, WayOf(data.blockerMoveDirection), nullptr});
    guid = data.nextTiledGUID;
  } while (guid != first);
  return belt;
}

void ConveyerManager::ShowBelt(Belt& belt) {
  TiledMapMono* view = Level().Map().Mono();
  if (!view) return;
  // Decided by where the end cells lie, not by the links in the data: a closed chain whose ends
  // are apart still gets doors.
  const bool isRing = IsBeside(*belt.back().tiled, *belt.front().tiled);
  for (size_t i = 0; i < belt.size(); ++i) {
    const Cell& before = belt[i == 0 ? belt.size() - 1 : i - 1];
    // The first cell of an open belt has no cell before it to come from, so its own way serves and
    // it is drawn straight.
    const Vec3 in =
        i > 0 || isRing ? belt[i].tiled->LocalPosition() - before.tiled->LocalPosition() : belt[i].way;
    belt[i].view = view->AddToCell<ConveyorBlockerMono>(*belt[i].tiled);
    belt[i].view->Show(in, belt[i].way, belt[(i + 1) % belt.size()].way,
                       {.isIn = !isRing && i == 0, .isOut = !isRing && i + 1 == belt.size()});
  }
}

// --- a move ---

void ConveyerManager::StartConveyerAnimation(FSBase& state) {
  if (Level().UseBoostInGame || m_timer || m_conveyerList.empty()) return state.OnFinish();
  m_lastState = &state;
  m_rides.clear();
  // The contents change hands before the first step of the timer, so the board already reads as it
  // will after the slide.
  OnChangeTiledData();
  m_time = 0;
  m_timer.StartEach([this] { return MoveBlockers(); });
}

// Repeats until no more cells close, because each closed cell redirects the hops around it and may
// so hold back a large piece. In a belt A, B, C, D with C closed, B leads to D. Closed cells give
// no hops in later rounds, so the list only grows and the loop ends.
std::vector<ConveyerManager::Hop> ConveyerManager::PlanHops() const {
  std::vector<const Tiled*> closed;
  for (;;) {
    std::vector<Hop> hops;
    for (const Belt& belt : m_conveyerList) {
      std::vector<const Cell*> open;
      for (const Cell& cell : belt) {
        if (!Contains(closed, cell.tiled)) open.push_back(&cell);
      }
      if (open.size() < 2) continue;
      for (size_t i = 0; i < open.size(); ++i) hops.push_back({open[i], open[(i + 1) % open.size()]});
    }
    const size_t before = closed.size();
    for (const Hop& hop : hops) {
      if (!CanLeave(*hop.from->tiled, hops)) closed.push_back(hop.from->tiled);
    }
    if (closed.size() == before) return hops;
  }
}

bool ConveyerManager::CanLeave(Tiled& tiled, const std::vector<Hop>& hops) {
  const Blocker *piece = tiled.CanMoveBlocker, *middle = tiled.MiddleBlocker();
  if (!piece || !piece->IsMovableMultiTiledBlk()) return !middle || !middle->IsMultiTiledCom();
  auto next = [&](const Tiled* from) -> const Tiled* {
    auto hop = std::ranges::find(hops, from, [](const Hop& each) { return each.from->tiled; });
    return hop == hops.end() ? nullptr : hop->to->tiled;
  };
  // SelfTiled is the lower cell of a large piece. Both its cells must move and still stand one
  // above the other: from rows 5 and 4 of column 2 to the same rows of column 3 will do.
  const Tiled *lower = next(piece->SelfTiled), *upper = next(piece->SelfTiled->GetNeighborTop());
  return lower && upper && lower->GetNeighborTop() == upper;
}

void ConveyerManager::OnChangeTiledData() {
  const std::vector<Hop> hops = PlanHops();
  std::vector<Load> loads;
  // All loads are taken before any is put down; otherwise the second hop would pick up what the
  // first had just delivered.
  for (const Hop& hop : hops) {
    loads.push_back(TakeLoad(*hop.from->tiled));
    if (hop.from->view) hop.from->view->Run(kBeforeSlide, kSlide);
  }
  for (size_t i = 0; i < hops.size(); ++i) PutLoad(loads[i], *hops[i].from, *hops[i].to);
}

ConveyerManager::Load ConveyerManager::TakeLoad(Tiled& tiled) {
  Load load;
  load.piece = std::exchange(tiled.CanMoveBlocker, nullptr);
  if (auto* large = dynamic_cast<MovableMultitiledBlocker*>(load.piece)) {
    if (large->SelfTiled == &tiled) {
      large->LeaveCells();
    } else {
      load.piece = nullptr;  // its lower cell takes it along
    }
  }
  // A middle blocker travels only from a cell that gives no piece of its own; beside a piece it
  // stays. Obstacles over several cells and duck water stay too.
  for (Blocker* blocker :
       {load.piece ? nullptr : tiled.MiddleBlocker(), tiled.TopBlocker(), tiled.BottomBlocker()}) {
    if (!blocker || blocker->IsMultiTiledCom() || IsDuckWater(blocker->Id())) continue;
    tiled.RemoveBlocker(blocker, false);
    load.others.push_back(blocker);
  }
  return load;
}

void ConveyerManager::PutLoad(const Load& load, const Cell& from, const Cell& to) {
  // True for the hop from the end of an open belt to its start, and also where a closed cell is
  // leapt over.
  const bool isThroughDoor = !IsBeside(*from.tiled, *to.tiled);
  auto ride = [&](Blocker* blocker) {
    const Vec3 end = to.tiled->LocalPosition();
    if (isThroughDoor && blocker->Mono()) {
      // Copied while the blocker still stands in its old cell: the copy shrinks away there, as the
      // real one is moved to the entrance and grows.
      engine::Node* clone = blocker->Mono()->Copy();
      ConveyorBlockerMono::LeaveThroughDoor(*clone, from.way, kBeforeSlide, kSlide);
      m_cloneBlockers.emplace_back(clone);
    }
    m_rides.push_back(
        {blocker, isThroughDoor ? end - to.way : from.tiled->LocalPosition(), end, isThroughDoor});
    blocker->SetLocalPosition(m_rides.back().from);
    if (isThroughDoor && blocker->Mono()) {
      ConveyorBlockerMono::ComeThroughDoor(blocker->Mono()->GetNode(), kBeforeSlide, kSlide);
    }
  };
  if (load.piece) {
    to.tiled->CanMoveBlocker = load.piece;
    load.piece->SelfTiled = to.tiled;
    if (auto* large = dynamic_cast<MovableMultitiledBlocker*>(load.piece)) large->Stand();
    ride(load.piece);
  }
  for (Blocker* blocker : load.others) {
    to.tiled->AddBlocker(blocker);
    ride(blocker);
  }
}

bool ConveyerManager::MoveBlockers() {
  m_time += engine::Time::StepLength();
  // Stays 0 during the wait and ends at 1: at 0.275 seconds it is 0.5, at 0.4 the slide is over.
  const float part = std::clamp((m_time - kBeforeSlide) / kSlide, 0.0f, 1.0f);
  for (const Ride& ride : m_rides) {
    // A blocker may be destroyed during the slide; its ride is then passed over.
    if (ride.blocker && !ride.blocker->IsDestroy())
      ride.blocker->SetLocalPosition(part < 1 ? engine::Lerp(ride.from, ride.to, part) : ride.to);
  }
  if (part < 1) return true;
  // Once this timer has ended: the next belts may start from there.
  After(0, [this, state = m_lastState] {
    // Clearing comes before OnFinish, because a move started from there fills m_rides and
    // m_lastState anew. The state is captured by value for the same reason.
    OnArrived();
    state->OnFinish();
  });
  return false;
}

void ConveyerManager::OnArrived() {
  for (auto& clone : std::exchange(m_cloneBlockers, {})) {
    if (clone) clone->Destroy();
  }
  // Must look at the rides before they are cleared below.
  const bool hasMovedSheets = std::ranges::any_of(m_rides, [](const Ride& ride) {
    return dynamic_cast<const JoinedBackgroundBlocker*>(ride.blocker.Get());
  });
  if (hasMovedSheets) RedrawSheets();
  m_rides.clear();
  m_lastState = nullptr;
}

// On the belts and beside them: what lies there has lost or found a neighbour.
void ConveyerManager::RedrawSheets() const {
  using D = Direction;
  // A set, as neighbouring belt cells share most of their surroundings and each sheet's cell needs
  // one visit. Neighbours off the board arrive as null and are erased together.
  std::set<const Tiled*> cells;
  for (const Belt& belt : m_conveyerList) {
    for (const Cell& cell : belt) {
      cells.insert(cell.tiled);
      for (D way : {D::Up, D::Left, D::Down, D::Right, D::LeftUp, D::LeftDown, D::RightUp, D::RightDown})
        cells.insert(cell.tiled->Neighbor(way));
    }
  }
  cells.erase(nullptr);
  for (const Tiled* cell : cells) {
    for (Blocker* blocker : cell->BlockerList) {
      if (auto* joined = dynamic_cast<JoinedBackgroundBlocker*>(blocker)) joined->RefreshBg();
    }
  }
}

void ConveyerManager::StartMatchCrush() {
  using D = Direction;
  auto fallInto = [](Tiled* tiled) {
    if (tiled && tiled->IsValidTiled() && !tiled->CanMoveBlocker)
      FallingManager::Instance().TriggerFalling(tiled);
  };
  for (const Belt& belt : m_conveyerList) {
    for (const Cell& cell : belt) {
      if (cell.tiled->CheckIsRecycleTiled()) {
        cell.tiled->RecyleIngredients();
      } else if (cell.tiled->CanMoveBlocker) {
        StartCheck(*cell.tiled);
      }
      // Asked after recycling or the match check, so a cell emptied by them is refilled as well.
      fallInto(cell.tiled);
      for (D way : {D::Up, D::Left, D::Down, D::Right, D::LeftUp, D::LeftDown, D::RightUp, D::RightDown}) {
        fallInto(cell.tiled->Neighbor(way));
      }
    }
  }
}

}  // namespace board
