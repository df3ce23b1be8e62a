/*
 * Builds up to four arms of parts along the level's paths, takes hits on them and ends in a burst
 * that spreads juice. LayOver makes the summed lengths of the arms the hit points. DestroyCom
 * sorts a hit by its group: an arm loses its far cell, while a hit on the machine waits and then
 * falls to an arm drawn by lot. HitArm counts at once and queues the drain; BeginDrain and
 * EndDrain play it and free the cell. So left and CurHP run ahead of parts and cells while candies
 * still roll, and Burst waits for both.
 */
#include "board/blockers/multi/CandiesBlocker.h"

#include <algorithm>
#include <numeric>

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/PathComBlocker.h"
#include "board/blockers/core/StageIcon.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr float kDrains = 0.5f, kDrainsLast = 0.2f, kRing = 0.08f;  // seconds
constexpr int kSoundDrains = 549, kSoundCandiesBurst = 551;
constexpr int kMachine = -1;  // as a group of parts
constexpr int kJuiceStages = 4, kMachineOrder = 6;
constexpr const char* kNames[] = {"ArmUp", "ArmDown", "ArmLeft", "ArmRight"};

void PourInto(Tiled& tiled, int machineGuid, Direction way) {
  const Blocker* middle = tiled.MiddleBlocker();
  if (!tiled.IsValidTiled() || tiled.TopTopBlocker() ||
      (middle && HasTrait(middle->Id(), KindTrait::NeverDestroyed)))
    return;
  Blocker* floor = tiled.BottomBlocker();
  auto* juice = dynamic_cast<IJuiceFloor*>(floor);
  if (!juice) return;
  // The floor is told the source and the way before it is destroyed, so that it knows them when it
  // breaks.
  juice->ExpectJuice(machineGuid, way);
  floor->SetMatchEffectType(EffectType::LineCrush);
  floor->Destroy(&tiled);
}

}  // namespace

void CandiesBlocker::Reborn(int id, int parent) {
  MultiTiledBlocker::Reborn(id, parent);
  for (Arm& arm : m_arms) {
    arm.parts.clear();
    arm.left = 0;
    arm.cells = -1;
  }
  m_cells = m_machineHits = 0;
}

void CandiesBlocker::Remember(BlockerMemory& memory) {
  // Lengths are enough: LayOver cuts the arms down to them, and LayArm derives the hits left from
  // that.
  for (size_t i = 0; i < m_arms.size(); ++i) memory(kNames[i], m_arms[i].cells);
}

// --- the arms ---

void CandiesBlocker::LayOver(Tiled& anchor) {
  // This part joins no arm, which is how HitGroupOf tells the machine from its arms.
  AddCom<PathComBlocker>(anchor);
  Level().ForbidSquareTiledList.push_back(&anchor);  // planes fly at its arms
  const auto& own = anchor.TiledTableData().candiesPathData;
  for (size_t i = 0; own && i < m_arms.size(); ++i) {
    Tiled* first = anchor.Neighbor(kSides[i]);
    const auto* start = first && first->TiledTableData().candiesPathData
                            ? &*first->TiledTableData().candiesPathData
                            : nullptr;
    // A neighbouring path cell that names another cell as its predecessor isn't the start of an
    // arm of this machine. A negative preGuid names none and passes.
    if (!start || (start->preGuid >= 0 && start->preGuid != anchor.Guid())) continue;
    std::vector<Tiled*> cells =
        FollowPath(*first, [](const auto& cell) { return NextOf(cell.candiesPathData); });
    // The arm ends before the first cell that is the machine itself, has no path or belongs to
    // another group.
    auto end = std::find_if(cells.begin(), cells.end(), [&](const Tiled* tiled) {
      const auto& path = tiled->TiledTableData().candiesPathData;
      return tiled == &anchor || !path || path->groupId != own->groupId;
    });
    cells.erase(end, cells.end());
    // Counted before the cut to the remembered length, as ShowJuice needs the full size. Two arms
    // of 4, one of them already down to 2, give 8 here and 6 hit points.
    m_cells += int(cells.size());
    if (m_arms[i].cells >= 0) cells.resize(std::min(cells.size(), size_t(m_arms[i].cells)));
    LayArm(m_arms[i], cells);
  }
  SetHP(std::accumulate(m_arms.begin(), m_arms.end(), 0,
                        [](int sum, const Arm& arm) { return sum + arm.left; }));
  ShowJuice();
}

void CandiesBlocker::LayArm(Arm& arm, const std::vector<Tiled*>& cells) {
  for (Tiled* tiled : cells) arm.parts.push_back(&AddCom<PathComBlocker>(*tiled));
  arm.left = arm.cells = int(cells.size());
  if (!Mono() || cells.empty()) return;
  // The pipe starts in the machine's own cell, so it has one cell more than the arm has parts.
  std::vector<Tiled*> pipe{SelfTiled};
  pipe.insert(pipe.end(), cells.begin(), cells.end());
  arm.pipe.Lay(TableData().data.IconId, pipe);
}

int CandiesBlocker::HitGroupOf(const MultiTiledComBlocker& part) const {
  auto at = std::find_if(m_arms.begin(), m_arms.end(), [&](const Arm& arm) {
    return std::find(arm.parts.begin(), arm.parts.end(), &part) != arm.parts.end();
  });
  return at == m_arms.end() ? kMachine : int(at - m_arms.begin());
}

bool CandiesBlocker::IsCandiesComBlkTail(const MultiTiledComBlocker& part) const {
  return std::any_of(m_arms.begin(), m_arms.end(),
                     [&](const Arm& arm) { return !arm.parts.empty() && arm.parts.back() == &part; });
}

// --- a hit ---

Blocker* CandiesBlocker::DestroyCom(MultiTiledComBlocker& part) {
  SetMarkMatch(false);  // the same move may hit it again
  const int arm = HitGroupOf(part);
  if (arm != kMachine) {
    HitArm(m_arms[size_t(arm)]);
  } else if (m_cells == 0) {
    Burst();  // it has no arms
  } else if (!HasHitOtherGroups(LastEffectOn(kMachine), kMachine)) {
    ++m_machineHits;
    // The wait lets hits on arms by the same effect come in first. Further hits on the machine
    // meanwhile add to m_machineHits, and HitMachine deals with them together.
    m_machineTimer.StartHolding(0, [this] { HitMachine(); });
  }
  return &part;
}

// One of its arms gives way, unless what hit the machine has hit an arm as well.
void CandiesBlocker::HitMachine() {
  const int effect = LastEffectOn(kMachine);
  const bool isSpared = HasHitOtherGroups(effect, kMachine);
  ForgetTriggerEffect(effect);
  // The count is emptied even if the arms were hit too, so those hits are dropped and not kept for
  // the next move.
  for (int hits = std::exchange(m_machineHits, 0); hits > 0 && !isSpared; --hits) {
    // Gathered anew for each hit, since the one before may have used up an arm.
    std::vector<Arm*> open;
    for (Arm& arm : m_arms) {
      if (arm.left > 0) open.push_back(&arm);
    }
    if (!open.empty()) HitArm(*open[size_t(Level().RandomRange(0, int(open.size())))]);
  }
}

void CandiesBlocker::HitArm(Arm& arm) {
  // Hits beyond the length are ignored, which keeps the number of queued drains within the number
  // of parts. An arm of 3 hit twice has left = 1 at once, but 3 parts until the first drain ends.
  if (arm.left < 1) return;
  --arm.left;
  SetHP(CurHP - 1);
  if (CurHP == 0) {
    // After the last hit every part is shut off at once, though some still have to drain.
    for (MultiTiledComBlocker* part : SelfComList()) {
      part->IsForbibCom = true;
      part->CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
    }
  }
  // The calls run later and refer to the arm by address, which holds because the arms lie in a
  // fixed array of the machine.
  arm.drains.Add([this, &arm] { return BeginDrain(arm); }, [this, &arm] { EndDrain(arm); });
}

float CandiesBlocker::BeginDrain(Arm& arm) {
  // It stays in the list until EndDrain, which takes the same one off; the queue must not overlap
  // two drains of one arm.
  MultiTiledComBlocker& last = *arm.parts.back();
  last.IsForbibCom = true;
  last.CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  const float seconds = arm.parts.size() > 1 ? kDrains : kDrainsLast;
  arm.pipe.Roll(seconds);
  PlayCommonAnimation("ele_anim_candies_end");
  Level().Stage().PlayLimitSound(kSoundDrains);
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect("CandiesGlassDestroy", last.SelfTiled->LocalPosition());
  return seconds;
}

void CandiesBlocker::EndDrain(Arm& arm) {
  MultiTiledComBlocker* last = arm.parts.back();
  arm.parts.pop_back();
  --arm.cells;
  arm.pipe.Shorten();
  FreeCells({last});
  ShowJuice();
  const bool isDraining =
      std::any_of(m_arms.begin(), m_arms.end(), [](const Arm& each) { return each.drains.Left() > 0; });
  // The hit points run out at the hit, so other arms may still be draining then. The one that
  // finishes last sets off the burst.
  if (CurHP < 1 && !isDraining) Burst();
}

// --- looks of the machine ---

void CandiesBlocker::OnShown() {
  MultiTiledBlocker::OnShown();
  Mono()->ChangeSortLayerOrder(kMachineOrder);
}

void CandiesBlocker::ShowJuice() {
  // Whole-number division, and m_cells must not be 0. Of 8 cells, 8 left give stage 4 - 32 / 8 =
  // 0, 7 give 4 - 28 / 8 = 1, and 1 gives 4 - 4 / 8 = 4.
  if (Mono() && m_cells > 0)
    Mono()->ShowIcon(StageIcon(TableData().data.IconId, kJuiceStages - kJuiceStages * CurHP / m_cells));
}

// --- its end ---

void CandiesBlocker::Burst() {
  IsTabDestroy = true;
  // Taken before the parts go and their cells open up.
  m_hold = FallingHold::Take();
  Level().Stage().PlayOneShot(kSoundCandiesBurst);
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect("CandiesDestroy", LocalPosition());
  RemoveAllCom(true);
  std::erase(Level().ForbidSquareTiledList, SelfTiled);
  SetActive(false);
  PourInto(*SelfTiled, SelfTiled->Guid(), Direction::None);
  m_juiceTimer.Start(kRing, [this] { PourRing(1); });
}

// Walks out from the machine anew for each distance and calls itself until no way reaches a cell.
// On a full board of nine by nine, a machine in the third column and fifth row pours up to
// distance 6, to the right; at 7 nothing is found and it ends.
void CandiesBlocker::PourRing(int distance) {
  bool isOnBoard = false;
  for (Direction way : {Direction::Right, Direction::Left, Direction::Down, Direction::Up}) {
    Tiled* tiled = SelfTiled;
    for (int i = 0; tiled && i < distance; ++i) tiled = tiled->Neighbor(way);
    if (!tiled) continue;
    isOnBoard = true;
    PourInto(*tiled, SelfTiled->Guid(), way);
  }
  if (!isOnBoard) return void(End());
  m_juiceTimer.Start(kRing, [this, distance] { PourRing(distance + 1); });
}

void CandiesBlocker::OnDestroyObj(bool isQuit) {
  // The pipes are views of their own, so they are cleared here besides what the base class does.
  for (Arm& arm : m_arms) arm.pipe.Clear();
  MultiTiledBlocker::OnDestroyObj(isQuit);
}

}  // namespace board
