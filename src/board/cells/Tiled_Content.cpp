// What a cell starts with, and how special pieces are born in it.
#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/core/water/DuckWaterSpreadManager.h"
#include "board/cells/Tiled.h"
#include "board/falling/DropColors.h"
#include "board/falling/FallingManager.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMono.h"
#include "config/level/LevelTiledData.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"

namespace board {
namespace {

constexpr float kSpecialBirth = 0.22f;  // seconds until the other pieces have flown in
constexpr int kVibrateReplaced = 120;

// It only says how a large obstacle begins in that cell: which macaron a box has, whether an animal stands.
bool IsMark(int id) {
  return In(id, BlockerID::marcaron_a_id, BlockerID::marcaron_f_id) || id == BlockerID::hit_dog_2x2_open ||
         id == BlockerID::hit_dog_2x2_close || id == BlockerID::hit_penguin_2x2_close;
}

// In the order of the layers, so that a board is the same whenever what lies on it came.
void Insert(std::vector<Blocker*>& list, Blocker* blocker) {
  // Behind its equals: a second blocker of a layer goes after the first, and At() goes on
  // returning the one that came earlier. The search relies on the list being sorted already, so
  // whatever enters BlockerList has to come through here.
  auto behind = std::upper_bound(list.begin(), list.end(), blocker,
                                 [](const Blocker* a, const Blocker* b) { return a->Layer() < b->Layer(); });
  list.insert(behind, blocker);
}

}  // namespace

// Ropes become mere flags, set anew on each call; candies become blockers of their own, which
// GetEliminableBorder can be asked for. A cell keeps just its left and top edges; the right and
// bottom ones belong to the neighbours there.
void Tiled::GenerateBorder() {
  if (!m_valid) return;
  auto has = [&](int id) {
    return std::any_of(m_record->borderDataList.begin(), m_record->borderDataList.end(),
                       [&](const config::LevelBlockData& border) { return border.id == id; });
  };
  m_leftBorder = has(BlockerID::left_rope);
  m_topBorder = has(BlockerID::top_rope);
  for (const config::LevelBlockData& border : m_record->borderDataList) {
    if (border.id != BlockerID::left_candy && border.id != BlockerID::top_candy) continue;
    Blocker* blocker = BlockerManager::Instance().Build(border.id, this);
    bool left = border.id == BlockerID::left_candy;
    // On the edge, not in the middle: half of 1.16, so 0.58 to the left or 0.58 up from the
    // centre.
    blocker->SetLocalPosition(m_localPosition +
                              (left ? engine::Vec3(-WIDTH / 2, 0) : engine::Vec3(0, HEIGHT / 2)));
    Insert(BlockerList, blocker);
  }
}

// Two passes, because the record may list the piece before or after its wrapper. The first finds
// out what is wrapped, the second builds.
void Tiled::GenerateBlocker() {
  if (!m_valid) return;
  bool filled = false;
  int wrapped = -1;  // the piece inside a wrapper
  for (const config::LevelBlockData& entry : m_record->blockDataList) {
    const BlockScriptableData* row = GetBlockData(entry.id);
    if (!row) continue;
    if (row->HasAction(FirstActionType::Sticky)) m_stickyBlockerId = entry.id;
    if (row->HasAction(FirstActionType::Move)) {
      wrapped = entry.id == BlockerID::random_base_block_id ? Level().Colors.RandomBaseBlockID() : entry.id;
    }
  }
  for (const config::LevelBlockData& entry : m_record->blockDataList) {
    const BlockScriptableData* row = GetBlockData(entry.id);
    if (!row && IsMark(entry.id)) continue;
    if (!row) {
      core::DebugView::Assert(
          engine::Format("cell {0} holds the block {1}, which has no row", m_guid, entry.id));
      continue;
    }
    // With a wrapper in the cell the moving piece isn't built by itself: its id goes into the
    // wrapper as the parent. Obstacles over several cells wait for GenerateMultiTiledBlocker.
    if (row->isMultiTiled() || (row->HasAction(FirstActionType::Move) && m_stickyBlockerId > 0)) continue;
    int parent = -1;
    if (row->HasAction(FirstActionType::Sticky)) {
      // In a saved record the wrapper's own colour field tells what is inside, and it overrides
      // what the first pass found.
      if (m_isSaved) wrapped = entry.color;
      if (wrapped < 0) wrapped = Level().Colors.NoMatchColor(*this);
      // No colour to be had yet: the wrapper stays unbuilt and m_stickyBlockerId stays set.
      // IsNeedGen() is false meanwhile, and GenerateCanMoveBlocker() without an id makes wrapper
      // and content together.
      if (wrapped < 0) continue;
      parent = wrapped;
    }
    Blocker* blocker = BlockerManager::Instance().Build(entry.id, this, parent, BornEffect::none,
                                                        m_isSaved ? &entry : nullptr);
    if (blocker->CanMove() || blocker->IsSticky()) {
      CanMoveBlocker = blocker;
      filled = true;
      // A saved blocker was handed its whole entry in Build, so the colour is set here for a fresh
      // level only.
      if (entry.color > 0 && !m_isSaved) blocker->ChangeColor(entry.color);
    } else {
      Insert(BlockerList, blocker);
      // An obstacle in the middle takes the place of a piece. A cover doesn't count here, so a
      // piece is still made under it.
      filled |= blocker->Occupy() && blocker->Layer() == BlockLayer::Middle;
    }
  }
  if (CanMoveBlocker) m_stickyBlockerId = -1;
  m_isNeedGen = !filled && m_record->type != config::TiledType::Empty;
}

void Tiled::GenerateMultiTiledBlocker() {
  for (const config::LevelBlockData& entry : m_record->blockDataList) {
    const BlockScriptableData* row = GetBlockData(entry.id);
    if (!row || !row->isMultiTiled()) continue;
    const config::LevelBlockData* saved = m_isSaved ? &entry : nullptr;
    BlockerManager::Instance().Build(entry.id, this, -1, BornEffect::none, saved)->LayOver(*this);
  }
}

void Tiled::GenerateCanMoveBlocker() {
  // The bare flag and not IsNeedGen(), which says no while a wrapper waits, and this is the method
  // that has to build that wrapper.
  if (!m_isNeedGen) return;
  int color = Level().Colors.NoMatchColor(*this);
  // The colour serves in two ways: as the parent inside a wrapper, or, without one, as the id of
  // the piece itself.
  CanMoveBlocker = m_stickyBlockerId > 0 ? BlockerManager::Instance().Build(m_stickyBlockerId, this, color)
                                         : BlockerManager::Instance().Build(color, this);
  m_stickyBlockerId = -1;
  m_isNeedGen = false;
}

void Tiled::GenerateCanMoveBlocker(int id) {
  // A waiting wrapper is neither used nor forgotten here; a caller that must respect it asks
  // IsNeedGen() first.
  if (!m_isNeedGen) return;
  CanMoveBlocker = BlockerManager::Instance().Build(id, this);
  m_isNeedGen = false;
}

Blocker* Tiled::ForceGenerateCanMoveBlocker(const config::LevelBlockData& piece) {
  // Never replaces anything: a cell that has a piece, or isn't open for one, is left as it was.
  if (!m_valid || CanMoveBlocker || !IsCanSwitchNoMatchBlocker()) return nullptr;
  m_isNeedGen = false;
  return CanMoveBlocker = BlockerManager::Instance().BuildAgain(piece, this);
}

void Tiled::AddBlocker(Blocker* blocker) {
  // Wider than at the start of a level: an occupying cover laid on later also ends the need for a
  // piece.
  if (blocker->Occupy() && (blocker->Layer() == BlockLayer::Middle || blocker->Layer() == BlockLayer::Top)) {
    m_isNeedGen = false;
  }
  Insert(BlockerList, blocker);
  blocker->SelfTiled = this;
  // After the insertion, so that the refresh already finds the new cover in the list.
  if (blocker->HidesCell()) RefreshDisplay();
}

void Tiled::RemoveBlocker(Blocker* blocker, bool isNotify) {
  // Just the pointer leaves the list; the blocker itself is still read below. One that isn't
  // listed changes nothing.
  std::erase(BlockerList, blocker);
  if (m_isCovered) RefreshDisplay();
  // Only an occupying obstacle in the middle kept pieces out, so only its going opens the way for
  // a fall.
  if (isNotify && blocker->Occupy() && blocker->Layer() == BlockLayer::Middle) {
    FallingManager::Instance().TriggerFalling(this);
  }
}

void Tiled::SwitchCanMoveBlocker(Tiled& other, bool setLocalPosition) {
  // Either side may be empty, which makes this a plain move into the free cell.
  std::swap(CanMoveBlocker, other.CanMoveBlocker);
  for (Tiled* cell : {this, &other}) {
    if (!cell->CanMoveBlocker) continue;
    cell->CanMoveBlocker->SelfTiled = cell;
    if (setLocalPosition) cell->CanMoveBlocker->SetLocalPosition(cell->m_localPosition);
    // Where just one of the two cells is covered, the pieces trade visibility too: the one now
    // under the cover is hidden, the other shown. With both alike nothing needs to change.
    if (m_isCovered != other.m_isCovered) cell->CanMoveBlocker->SetActive(!cell->m_isCovered);
  }
}

void Tiled::NotifyBlockerLogicalDestroyed() { DuckWaterSpreadManager::Instance().RequestCheck(*this); }

void Tiled::SetSpecialID(int id) { m_specialBlockerIdx = id; }

void Tiled::DelayUpdateToSpecial() {
  // A second call while the timer runs doesn't begin the wait anew. The id is read when the time
  // is up, so the last SetSpecialID before then decides what is born.
  if (m_specialTimer) return;
  m_specialTimer.StartHolding(kSpecialBirth, [this] {
    UpdateToSpecial(m_specialBlockerIdx,
                    {.bornEffect = BornEffect::commonBorn, .playRebound = false, .needTarget = false});
    // Not before the birth: as long as the id is set, DestroyBlocker leaves a matched piece
    // standing here for UpdateToSpecial to replace.
    SetSpecialID(0);
    CheckTriggerFall(false);
  });
}

// The old piece makes room at once; a cover or a floor is laid over or under it instead.
Blocker* Tiled::UpdateToSpecial(int id, const Birth& birth) {
  const BlockScriptableData* row = GetBlockData(id);
  Blocker* old = CanMoveBlocker;
  Blocker* born = nullptr;
  if (!row) {
    // Even an unknown id costs the old piece its place; the caller gets null and the cell stays
    // without a piece.
    if (old) old->ImediateDestroyWithoutTriggerFalling(birth.needTarget, birth.isShowDes, birth.needFalling);
    core::DebugView::Assert(engine::Format("UpdateToSpecial GetBlockData(id) == null id:{0}", id));
    return nullptr;
  }
  engine::Guarded("UpdateToSpecial", [&] {
    BlockerManager& blockers = BlockerManager::Instance();
    if (row->layer() == BlockLayer::Top || row->layer() == BlockLayer::Bottom) {
      born = blockers.Build(id, this, -1, birth.bornEffect);
      // This leaves the lambda only; IsChanged is still reset below. The piece in the cell isn't
      // touched on this path.
      return AddBlocker(born);
    }
    // Taken before the old piece is destroyed, as ComposeSpecial needs to know what the new one
    // came from. An empty cell counts as red.
    int base = old ? old->Id() : int(BlockerID::baseredid);
    if (old) {
      if (birth.needTriggerVibrate && old->IsBaseBlocker()) Level().Stage().Vibrate(kVibrateReplaced);
      old->ImediateDestroyWithoutTriggerFalling(birth.needTarget, birth.isShowDes, birth.needFalling);
    }
    // What moves or wraps goes into the slot of the piece, anything else into BlockerList.
    if (row->HasAction(FirstActionType::Move) || row->HasAction(FirstActionType::Sticky)) {
      born = CanMoveBlocker = blockers.ComposeSpecial(id, base, this, birth.bornEffect);
      Level().Stage().OnComposeSpecial(id);
      if (birth.playRebound) born->PlayFlyEndAnimation(Direction::Down);
    } else {
      born = blockers.Build(id, this, -1, birth.bornEffect);
      AddBlocker(born);
    }
  });
  IsChanged = false;
  return born;
}

}  // namespace board
