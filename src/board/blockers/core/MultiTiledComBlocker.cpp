/*
 * Lets each covered cell behave as if the whole obstacle lay in it. A part keeps its cell and the
 * IsForbibCom flag, and passes questions and hits to its owner, which holds the shared state. Init
 * must set that owner before the part is used; without one the answers are mostly false, zero or
 * null. The subclasses differ in which hits they let through to DestroyCom and RealDestroyCom.
 */
#include "board/blockers/core/MultiTiledComBlocker.h"

#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {

void MultiTiledComBlocker::Reborn(int id, int parent) {
  // Parts are used again, so neither the former owner nor its closing flag may carry over.
  m_entity = {};
  IsForbibCom = false;
  Blocker::Reborn(id, parent);
}

void MultiTiledComBlocker::Init(MultiTiledBlocker& owner) { m_entity = &owner; }

MultiTiledBlocker* MultiTiledComBlocker::Owner() const { return m_entity.Get(); }

Blocker& MultiTiledComBlocker::Entity() {
  MultiTiledBlocker* owner = Owner();
  // Without an owner it stands for itself, so callers get a valid reference either way.
  return owner ? static_cast<Blocker&>(*owner) : *this;
}

void MultiTiledComBlocker::RemoveCom(bool isFalling) {
  if (!SelfTiled) return;
  // Cleared before the cell is told, so that whatever this sets off finds the part already without
  // a cell; a second call returns above.
  Tiled* tiled = std::exchange(SelfTiled, nullptr);
  tiled->RemoveBlocker(this, isFalling);
  tiled->NotifyBlockerLogicalDestroyed();
}

void MultiTiledComBlocker::OnDestroyObj(bool /*isQuit*/) {
  SelfTiled = nullptr;
  if (MultiTiledBlocker* owner = Owner()) owner->OnComQuit(*this);
}

// --- what the obstacle answers ---

int MultiTiledComBlocker::Color() const { return Owner() ? Owner()->Color() : 0; }
bool MultiTiledComBlocker::MarkMatch() const { return Owner() && Owner()->MarkMatch(); }
void MultiTiledComBlocker::SetMarkMatch(bool hit) {
  if (Owner()) Owner()->SetMarkMatch(hit);
}
EffectType MultiTiledComBlocker::MatchEffectType() const {
  return Owner() ? Owner()->MatchEffectType() : EffectType::None;
}
void MultiTiledComBlocker::SetMatchEffectType(EffectType type) {
  if (Owner()) Owner()->SetMatchEffectType(type);
}
void MultiTiledComBlocker::DecrHP() {
  if (Owner() && SelfTiled) Owner()->DecrHP();  // one that has left its cell hits nothing any more
}
bool MultiTiledComBlocker::CanMatch() const {
  const MultiTiledBlocker* owner = Owner();
  // Both must agree: the owner must not be gone, and the part's own base rules must allow it.
  return !IsForbibCom && owner && !owner->IsGone() && Blocker::CanMatch();
}
bool MultiTiledComBlocker::TakesBoosters() const {
  return !IsForbibCom && Owner() && Owner()->TakesBoosters();
}
bool MultiTiledComBlocker::HidesCell() const { return !IsForbibCom && Owner() && Owner()->HidesCell(); }
Blocker::Selectable MultiTiledComBlocker::IsCanSelectTiled() const {
  return Owner() && !IsForbibCom ? Owner()->IsCanSelectTiled() : Selectable{};
}
bool MultiTiledComBlocker::CheckMulSelectWithSquare() const {
  return Owner() && Owner()->CheckMulSelectWithSquare();
}
bool MultiTiledComBlocker::CheckSquareTarget() const { return Owner() && Owner()->CheckSquareTarget(); }
bool MultiTiledComBlocker::GetTiledSquareTargetSame() const {
  return IsSquareTargetSameEntity() && Owner() && Owner()->GetTiledSquareTargetSame();
}
bool MultiTiledComBlocker::IsSpecialMatchTarget(int targetId) const {
  return Owner() && Owner()->IsSpecialMatchTarget(targetId);
}
bool MultiTiledComBlocker::CheckCanAddDestroy(int guid) {
  // A part about to leave is refused before the owner is asked, so the effect isn't recorded. The
  // part passes itself along because the owner may count by groups of parts.
  return !IsForbibCom && Owner() && Owner()->CheckCanAddDestroy(guid, *this);
}
void MultiTiledComBlocker::ForgetTriggerEffect(int guid) {
  if (Owner()) Owner()->ForgetTriggerEffect(guid);
}

// --- those that can be hit ---

Blocker* MultiTiledDestroyableComBlocker::DestroyStage(Tiled* /*tiled*/) {
  if (!Owner() || !SelfTiled) return nullptr;
  // An owner that is already ending takes no further stage; the part just returns itself. Null is
  // for a part without an owner or a cell.
  return Owner()->IsGone() ? this : Owner()->DestroyCom(*this);
}
Blocker* MultiTiledDestroyableComBlocker::DestroyAll(Tiled* /*tiled*/) {
  if (!Owner() || !SelfTiled) return nullptr;
  return Owner()->IsGone() ? this : Owner()->RealDestroyCom(*this);
}

void CommonDestroyableComBlocker::SpecialTriggerAroundDestroy(bool isSameColor, int guid, int /*color*/) {
  // A hit of the same colour skips the record and counts each time. Otherwise guid 3 touching two
  // parts of one group counts at the first and stops here at the second.
  if (!isSameColor && (!CheckCanAddDestroy(guid) || guid < 1)) return;
  // The hit point goes first, so the owner's count is already lower when the stage is destroyed.
  DecrHP();
  Destroy(SelfTiled);
}

void CommonColorDestroyableComBlocker::SpecialTriggerAroundDestroy(bool /*isSameColor*/, int /*guid*/,
                                                                   int color) {
  // Colour alone decides, and no guid is recorded: two calls with the right colour are two hits.
  if (color != Color()) return;
  DecrHP();
  Destroy(SelfTiled);
}

Blocker* DynamicRemoveComBlocker::DestroyStage(Tiled* tiled) {
  // Parts go one by one here, so one that is closing must not pass another hit to an owner that
  // still stands.
  return IsForbibCom ? nullptr : MultiTiledDestroyableComBlocker::DestroyStage(tiled);
}

void DynamicRemoveComBlocker::SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color) {
  // For a gem pillar the colour is compared before the guid is recorded, so a wrong colour doesn't
  // use up the effect.
  if (IsForbibCom || (IsGemPillar(Id()) && color != Color())) return;
  if (!isSameColor && (!CheckCanAddDestroy(guid) || guid < 0)) return;
  DecrHP();
  Destroy(SelfTiled);
}

// --- those that can't ---

Blocker* MultiTiledNotDestroyableComBlocker::DestroyAll(Tiled* /*tiled*/) {
  // The part can't be hit, but the obstacle can still be removed whole; what happens is up to the
  // owner's override, as the base does nothing.
  if (Owner()) Owner()->RealDestroyComSelf();
  return this;
}

bool MultiTiledNotDestroyableComBlocker::CheckSquareTarget() const {
  // False just for a collector that has nothing to collect at the moment.
  return !Owner() || !Owner()->CollectsPieces() || !Owner()->PiecesToCollect().empty();
}

Tiled* MultiTiledNotDestroyableComBlocker::GetSquareTargetTiled() {
  const auto* collector = dynamic_cast<const CollectorBlocker*>(Owner());
  if (!collector || !collector->CollectsPieces()) return nullptr;  // some take what no plane can bring
  const std::vector<Tiled*> tileds = collector->SquareTargets();
  // One of the candidates by chance; an empty list is caught first, as there would be no index to
  // draw.
  return tileds.empty() ? nullptr : tileds[size_t(Level().RandomRange(0, int(tileds.size())))];
}

}  // namespace board
