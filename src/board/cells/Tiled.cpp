/*
 * Keeps what lies in one cell, a movable piece and a list of other blockers by layer, and answers
 * whether it can fall, be swapped, be hit or be crossed. Refresh() loads the level's record and
 * resets the state, and OnQuit() empties the cell. MatchBlocker() picks what a hit reaches first.
 * RefreshDisplay() has to run after a covering blocker comes or goes, since it shows or hides the
 * layers below and, once they are uncovered, sets off falling and matches again.
 */
#include "board/cells/Tiled.h"

#include <algorithm>

#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/falling/FallingManager.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMono.h"
#include "config/level/LevelTiledData.h"
#include "engine/scene/Node.h"

namespace board {
namespace {

using D = Direction;

// What lies that way for a cell that falls up, left or right; row by the way it falls, column by the local
// way.
constexpr D kTurned[5][9] = {
    {},
    {D::None, D::Down, D::Up, D::Left, D::Right, D::LeftDown, D::LeftUp, D::RightDown, D::RightUp},
    {D::None, D::Up, D::Down, D::Right, D::Left, D::RightUp, D::RightDown, D::LeftUp, D::LeftDown},
    {D::None, D::Left, D::Right, D::Up, D::Down, D::LeftUp, D::RightUp, D::LeftDown, D::RightDown},
    {D::None, D::Right, D::Left, D::Down, D::Up, D::RightDown, D::LeftDown, D::RightUp, D::LeftUp},
};

}  // namespace

Tiled::Tiled(TiledMap& map, int row, int col, int guid)
    : m_row(row),
      m_col(col),
      m_guid(guid),
      m_map(map),
      m_localPosition(float(col) * WIDTH, float(-row) * HEIGHT) {}

Tiled::~Tiled() = default;

void Tiled::Refresh(const config::LevelTiledData& record) {
  m_record = &record;
  m_isSaved = m_isCovered = false;
  m_valid = record.IsValidTiled();
  m_fallingDir = record.moveDirectionData ? Direction(record.direction) : Direction::Down;
  m_specialTimer.Stop();
  // Drops the pointers without calling OnDestroyObj(); OnQuit() makes those calls, so it has to
  // come first while blockers are left.
  BlockerList.clear();
  m_straight = m_slant = {};
  m_specialBlockerIdx = 0;
  m_stickyBlockerId = -1;
  m_markCount = 0;
  m_isNeedGen = true;
  m_leftBorder = m_topBorder = false;
  PrevTiledGuid = NextTiledGuid = -1;
  BeTriggerTiled = TryArrivingTiled = nullptr;
  EnterPoint = nullptr;
  m_addSelectTiledCount = 0;
  SquareEffectTiledBlkGUID = -1;
  IsChanged = TempStopFalling = BeforeNoCheckMatch = IsObstructionBlock = false;
  ForbidFindEnterPoint = JamJumpEntry = IsFakePosByMovableMulti = false;
  IsDisplay = true;
  DropIDList.clear();
  IsRecycle = !record.recylceList.empty();
  for (int id : record.recylceList) m_map.AddRecycleTiled(id, m_guid);
}

void Tiled::OnQuit() {
  m_specialTimer.Stop();
  if (Blocker* piece = std::exchange(CanMoveBlocker, nullptr)) {
    // An obstacle over several cells goes with its parts; while it falls it has none.
    if (!piece->IsMovableMultiTiledBlk() || !piece->IsEndFall()) piece->OnDestroyObj(true);
  }
  // Each blocker leaves the list before it is destroyed, and the loop holds even if that call
  // changes the list.
  while (!BlockerList.empty()) {
    Blocker* blocker = BlockerList.back();
    BlockerList.pop_back();
    blocker->OnDestroyObj(true);
  }
}

engine::Vec3 Tiled::Position() const { return m_map.Position() + m_localPosition; }

Blocker* Tiled::At(BlockLayer layer) const {
  for (Blocker* blocker : BlockerList) {
    if (blocker->Layer() == layer) return blocker;
  }
  return nullptr;
}

Blocker* Tiled::MatchBlocker() const {
  if (BlockerList.empty()) {
    // A movable obstacle over several cells counts here only while it falls.
    return CanMoveBlocker && (CanMoveBlocker->Falling || !CanMoveBlocker->IsMovableMultiTiledBlk())
               ? CanMoveBlocker
               : nullptr;
  }
  Blocker* last[8]{};
  // The last blocker of a layer wins, while At() returns the first. A layer's number has to be
  // below 8, the size of the array.
  for (Blocker* blocker : BlockerList) last[size_t(blocker->Layer())] = blocker;
  if (Blocker* cover = last[size_t(BlockLayer::TopTop)]) return cover;
  if (Blocker* cover = last[size_t(BlockLayer::Top)]) return cover;
  if (CanMoveBlocker && (CanMoveBlocker->Falling || !CanMoveBlocker->IsMovableMultiTiledBlk()))
    return CanMoveBlocker;
  if (Blocker* middle = last[size_t(BlockLayer::Middle)]) return middle;
  // The floor is reached only when no layer above gave an answer, and it counts only if it can
  // take damage.
  Blocker* bottom = last[size_t(BlockLayer::Bottom)];
  return bottom && bottom->CanReceiveGameplayDamage() ? bottom : nullptr;
}

Tiled* Tiled::LocalNeighbor(Direction d) const {
  // For a cell that falls left, local Left gives Up and local Down gives Left. The table's columns
  // end at RightUp, so belt ways and Center mustn't be passed.
  return m_fallingDir > D::Right ? nullptr : Neighbor(kTurned[size_t(m_fallingDir)][size_t(d)]);
}
Tiled* Tiled::GetPrevTiled() const { return m_map.GetTiledByGUID(PrevTiledGuid); }
Tiled* Tiled::GetNextTiled() const { return m_map.GetTiledByGUID(NextTiledGuid); }

bool Tiled::Occupy() const {
  if (!m_valid) return false;
  if (CanMoveBlocker && CanMoveBlocker->Occupy()) return true;
  return std::any_of(BlockerList.begin(), BlockerList.end(), [](const Blocker* b) { return b->Occupy(); });
}
bool Tiled::HasForbidMove() const {
  return std::any_of(BlockerList.begin(), BlockerList.end(),
                     [](const Blocker* b) { return b->ForbidMove(); });
}
bool Tiled::HasForbidSwitch() const {
  return std::any_of(BlockerList.begin(), BlockerList.end(),
                     [](const Blocker* b) { return b->ForbidSwitch(); });
}
bool Tiled::CanMove() const {
  return m_valid && CanMoveBlocker && CanMoveBlocker->CanMove() && !MiddleBlocker() && !HasForbidMove();
}
// A mark by itself bars the swap but not CanMove(), and a middle blocker by itself bars CanMove()
// but not the swap.
bool Tiled::CanSwitch() const {
  return m_valid && !Marked() && CanMoveBlocker && !CanMoveBlocker->ForbidSwitch() && !HasForbidSwitch();
}

// A cell keeps the walls of its left and top edges; the others are its neighbours'.
Blocker* Tiled::GetEliminableBorder(int id) const {
  // The first blocker with this id decides, and one that doesn't forbid crossing counts as no
  // wall.
  for (Blocker* blocker : BlockerList) {
    if (blocker->Id() == id) return blocker->ForbidCross() ? blocker : nullptr;
  }
  return nullptr;
}
bool Tiled::IsLeftWalled() const { return m_leftBorder || GetEliminableBorder(BlockerID::left_candy); }
bool Tiled::IsTopWalled() const { return m_topBorder || GetEliminableBorder(BlockerID::top_candy); }

// True means that no wall stands that way. Down and Right ask the neighbour, which keeps that
// wall, and a missing neighbour counts as open; ways other than these four give false.
bool Tiled::SwitchDirectionHaveBorderBlocker(Direction d) const {
  switch (d) {
    case D::Down:
      return !GetNeighborBottom() || !GetNeighborBottom()->IsTopWalled();
    case D::Up:
      return !IsTopWalled();
    case D::Left:
      return !IsLeftWalled();
    case D::Right:
      return !GetNeighborRight() || !GetNeighborRight()->IsLeftWalled();
    default:
      return false;
  }
}

bool Tiled::IsCanSwitchNoMatchBlocker() const {
  if (IsFakePosByMovableMulti) return false;
  Blocker* first = MatchBlocker();
  return !first || first->Layer() == BlockLayer::Bottom;
}

bool Tiled::IsCanCrushBottomBlocker() const {
  Blocker* first = MatchBlocker();
  return !first || first->IsCanCrushBottomBlocker();
}

// A cell with a DropIDList of its own is neither end of a teleport.
bool Tiled::IsTeleportIn() const { return m_record->IsTeleportIn && DropIDList.empty(); }
bool Tiled::IsTeleportOut() const { return m_record->IsTeleportOut && DropIDList.empty(); }
bool Tiled::IsEnterPoint() const { return m_record->IsEnterPoint && !ForbidFindEnterPoint && !Marked(); }
bool Tiled::CheckIsRecycleTiled() const { return m_map.CheckRecycleBlocker(*this); }

void Tiled::RecyleIngredients() {
  if (!IsLocked() && CheckIsRecycleTiled()) DestroyBlocker(CanMoveBlocker->Id(), false, false);
}

void Tiled::StopFalling(Direction toDir) {
  if (CanMoveBlocker) CanMoveBlocker->StopFalling(toDir);
  // The piece has come to rest first; after this call it may be gone from the cell.
  RecyleIngredients();
}

Blocker* Tiled::FindBlockerByTargetDataId(int targetId) const {
  int id = IsIceCreamBucket(targetId) ? int(BlockerID::ice_cream_ball) : targetId;
  auto counts = [&](const Blocker* blocker) {
    // Goes up through the parents, so a target with a parent's id is met by its children too. The
    // walk ends at an id without a row.
    for (const BlockScriptableData* row = &blocker->TableData(); row;
         row = GetBlockData(row->data.ParentId)) {
      if (row->id() == id) return true;
    }
    return false;
  };
  if (CanMoveBlocker && counts(CanMoveBlocker)) return CanMoveBlocker;
  auto at = std::find_if(BlockerList.begin(), BlockerList.end(), counts);
  return at == BlockerList.end() ? nullptr : *at;
}

void Tiled::RefreshDisplay() {
  // Coverage is worked out anew from the top layer down: a blocker that hides the cell switches
  // off those after it, not itself. With no cover before or now, SetActive() isn't called.
  const bool wasCovered = std::exchange(m_isCovered, false);
  for (Blocker* blocker : {TopTopBlocker(), TopBlocker(), CanMoveBlocker, MiddleBlocker(), BottomBlocker(),
                           BelowBottomBlocker()}) {
    if (!blocker) continue;
    if (m_isCovered || wasCovered) blocker->SetActive(!m_isCovered);
    m_isCovered |= blocker->HidesCell();
  }
  // Goes on only when the last cover has just gone: what was hidden may now fall or match.
  if (!wasCovered || m_isCovered) return;
  if (auto* floor = dynamic_cast<JoinedBackgroundBlocker*>(BottomBlocker())) floor->RefreshNearBg();
  CheckTriggerFall(true);
  DelayCheckCanMove(0);
}

void Tiled::PlayLightAnimation() {
  if (Mono) Mono->PlayLight();
}

void Tiled::SetActive(bool active) {
  if (CanMoveBlocker) CanMoveBlocker->SetActive(active);
  for (Blocker* blocker : BlockerList) blocker->SetActive(active);
  if (Mono) Mono->GetNode().SetActive(active);
}

}  // namespace board
