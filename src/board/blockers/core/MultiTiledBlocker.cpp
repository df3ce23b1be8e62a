/*
 * Keeps an obstacle and the parts in its cells in step. LayOver creates the parts, and Attach ties
 * each to its owner and its cell. A hit on a part comes back through DestroyCom, which takes a
 * stage or ends the whole, while the list of effect and group pairs keeps one effect from counting
 * twice. Parts come from BlockerManager and go back to it, singly by ReleaseCom or together in
 * OnDestroyObj.
 */
#include "board/blockers/core/MultiTiledBlocker.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {

void MultiTiledBlocker::OnCreated(const config::LevelBlockData*) {
  m_triggerEffectGuidList.clear();
  const Area area = GetArea();
  // The picture is centred on the area, not on the upper left cell: two rows by two columns shift
  // it half a cell right and half a cell down.
  SetLocalPosition(SelfTiled->LocalPosition() + engine::Vec3(float(area.cols - 1) * Tiled::WIDTH / 2,
                                                             -float(area.rows - 1) * Tiled::HEIGHT / 2));
}

void MultiTiledBlocker::LayOver(Tiled& anchor) {
  const Area area = GetArea();
  // Counts row by row: with three columns, i = 4 is one row down and one column right. Cells that
  // are missing or not valid get no part, so there may be fewer parts than the area has cells.
  for (int i = 0; i < area.rows * area.cols; ++i) {
    Tiled* tiled = Level().Map().GetTiled(anchor.Row() + i / area.cols, anchor.Col() + i % area.cols);
    if (tiled && tiled->IsValidTiled()) GenerateMultiTiledComBlocker(*tiled);
  }
}

void MultiTiledBlocker::Attach(MultiTiledComBlocker& part, Tiled& tiled) {
  // The owner comes first, because a part in a cell answers nearly everything through it.
  part.Init(*this);
  part.CurHP = std::max(CurHP, 1);
  tiled.AddBlocker(&part);
  m_selfComList.push_back(&part);
}

void MultiTiledBlocker::SetHP(int hits) {
  CurHP = hits;
  for (MultiTiledComBlocker* part : m_selfComList) part->CurHP = std::max(hits, 1);
}

// --- hits ---

Blocker* MultiTiledBlocker::EndOrTakeMore(MultiTiledComBlocker& part, bool isLast) {
  if (isLast) {
    End();
  } else {
    SetMarkMatch(false);
  }
  return &part;
}

void MultiTiledBlocker::DecrHP() {
  Blocker::DecrHP();
  for (MultiTiledComBlocker* part : m_selfComList) part->CurHP = CurHP;
}

bool MultiTiledBlocker::CheckCanAddDestroy(int guid) { return AddTriggerEffect({guid, 0}); }
bool MultiTiledBlocker::CheckCanAddDestroy(int guid, const MultiTiledComBlocker& part) {
  return AddTriggerEffect({guid, HitGroupOf(part)});
}
// With guid 7, a second part of group 0 is refused, but a part of group 1 still counts. The pair
// stays until ForgetTriggerEffect removes it.
bool MultiTiledBlocker::AddTriggerEffect(const TriggerEffect& effect) {
  auto& effects = m_triggerEffectGuidList;
  if (std::find(effects.begin(), effects.end(), effect) != effects.end()) return false;
  effects.push_back(effect);
  return true;
}
void MultiTiledBlocker::ForgetTriggerEffect(int guid) {
  std::erase_if(m_triggerEffectGuidList,
                [guid](const TriggerEffect& effect) { return guid == 0 || effect.guid == guid; });
}

int MultiTiledBlocker::LastEffectOn(int group) const {
  const auto& effects = m_triggerEffectGuidList;
  // Searched from the back, as new pairs are appended: after {5, 0}, {6, 1}, {7, 0}, group 0 gives
  // 7, and 5 once 7 is forgotten.
  auto last = std::find_if(effects.rbegin(), effects.rend(),
                           [group](const TriggerEffect& effect) { return effect.group == group; });
  return last == effects.rend() ? 0 : last->guid;
}
bool MultiTiledBlocker::HasHitOtherGroups(int guid, int group) const {
  return std::any_of(
      m_triggerEffectGuidList.begin(), m_triggerEffectGuidList.end(),
      [&](const TriggerEffect& effect) { return effect.guid == guid && effect.group != group; });
}

Blocker* MultiTiledBlocker::DestroyCom(MultiTiledComBlocker& part) {
  if (ParentId() < 1) {
    End();
  } else {
    PlayCrushParticle(true);
    StepDown();
    // Done after StepDown, so that the parts take the row of the stage just reached.
    for (MultiTiledComBlocker* other : m_selfComList) other->RefreshSelfTableData(Id());
    SetMarkMatch(false);  // the same move may hit it again
  }
  return &part;
}

Blocker* MultiTiledBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  // Goes down the chain until no stage follows, so that DestroyCom below takes its ending branch.
  // A kind that overrides DestroyCom is called with the last stage and no hit points.
  while (ParentId() > 0) {
    PlayCrushParticle(false);
    StepDown();
  }
  CurHP = 0;
  return DestroyCom(part);
}

Blocker* MultiTiledBlocker::DestroyAll(Tiled* tiled) {
  return m_selfComList.empty() ? RealDestroy(tiled) : RealDestroyCom(*m_selfComList.front());
}

int MultiTiledBlocker::SquareTargetStatus() const {
  int count = Blocker::SquareTargetStatus();
  for (const MultiTiledComBlocker* part : m_selfComList) count += part->SquareTargetStatus();
  return count;
}

bool MultiTiledBlocker::GetTiledSquareTargetSame() const {
  return std::any_of(m_selfComList.begin(), m_selfComList.end(), [](const MultiTiledComBlocker* part) {
    return part->SelfTiled && part->SelfTiled->GetIsSquareTarget();
  });
}

// --- the end ---

void MultiTiledBlocker::RemoveAllCom(bool isFalling) {
  for (MultiTiledComBlocker* part : m_selfComList) part->RemoveCom(isFalling);
}

void MultiTiledBlocker::ReleaseCom(MultiTiledComBlocker& part, bool isFalling) {
  // The part leaves its cell while it is still listed, and goes back to the manager last. Callers
  // must read its SelfTiled beforehand, since RemoveCom clears it.
  part.RemoveCom(isFalling);
  std::erase(m_selfComList, &part);
  BlockerManager::Instance().PushBlocker(&part);
}

void MultiTiledBlocker::ShowCells(const Parts& parts) {
  for (MultiTiledComBlocker* part : parts) {
    // Set before the redraw, since from then on the part's HidesCell is false.
    part->IsForbibCom = true;
    if (part->SelfTiled) part->SelfTiled->RefreshDisplay();
  }
}

void MultiTiledBlocker::FreeCells(const Parts& parts) {
  // Walks a copy: the caller may pass m_selfComList itself, from which ReleaseCom erases.
  for (MultiTiledComBlocker* part : Parts(parts)) {
    Tiled* tiled = part->SelfTiled;
    ReleaseCom(*part, false);
    if (!tiled) continue;
    tiled->CheckTriggerFall(true);
    tiled->DelayCheckCanMove(0);
  }
}

void MultiTiledBlocker::OnDestroyObj(bool isQuit) {
  // When the level is left the cells aren't touched; the parts are just given back.
  if (!isQuit) RemoveAllCom(true);
  for (MultiTiledComBlocker* part : m_selfComList) BlockerManager::Instance().PushBlocker(part);
  m_selfComList.clear();
  Blocker::OnDestroyObj(isQuit);
}

void MultiTiledBlocker::OnComQuit(MultiTiledComBlocker& part) {
  std::erase(m_selfComList, &part);
  BlockerManager::Instance().PushBlocker(&part);
  // Each part reports here, and the last one finds the list empty and ends the obstacle, exactly
  // once.
  if (m_selfComList.empty()) OnDestroyObj(true);
}

}  // namespace board
