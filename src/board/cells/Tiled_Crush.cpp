// What a hit on a cell reaches, what it does to the neighbours, and which pieces stand together.
#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/cells/Contains.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSStates.h"
#include "core/DebugView.h"

namespace board {
namespace {

using D = Direction;

// Whether a crushed piece of this state gives its colour to the neighbour that way.
bool Reaches(EnChangeColorState state, D way) {
  using S = EnChangeColorState;
  switch (state) {
    case S::Normal:
      return true;
    case S::NotHor:
      return way == D::Down || way == D::Up;
    case S::NotHorAndTop:
      return way != D::Up;
    case S::NotHorAndBottom:
      return way != D::Down;
    case S::NotVer:
      return way == D::Left || way == D::Right;
    case S::NotVerAndLeft:
      return way != D::Left;
    case S::NotVerAndRight:
      return way != D::Right;
    case S::NotAll:
      return false;
  }
  return false;
}

// One of the three traits is enough. With nothing in the middle the floor isn't kept.
bool KeepsFloor(const Blocker* middle) {
  return middle && (HasTrait(middle->Id(), KindTrait::KeepsFloor) ||
                    HasTrait(middle->Id(), KindTrait::NeverDestroyed) ||
                    HasTrait(middle->Id(), KindTrait::OneRowOrColumn));
}

}  // namespace

// Bottom, left, top, right; those behind a border that effects can break are left out.
template <class Visit>
void Tiled::ForEachOpenNeighbor(Visit visit) {
  for (D way : {D::Down, D::Left, D::Up, D::Right}) {
    Tiled* neighbor = Neighbor(way);
    if (!neighbor) continue;
    // Each edge is stored once, by the cell to its right or below it. Going left or up, this cell
    // holds the border; going right or down, the neighbour does. From cell A to B on its right, B
    // is asked for its left candy.
    bool own = way == D::Left || way == D::Up;
    int border = way == D::Left || way == D::Right ? BlockerID::left_candy : BlockerID::top_candy;
    if (!(own ? this : neighbor)->GetEliminableBorder(border)) visit(*neighbor, way);
  }
}

// The id says what is meant: the piece if it has that id, otherwise a blocker in the list. With
// isMatch the piece may still be spared; without, it is destroyed as long as it can take damage.
void Tiled::DestroyBlocker(int id, bool isMatch, bool destroyMiddle) {
  if (destroyMiddle) DestroyTopAndMiddleBlockers(id, false);
  // Read after the call above, which may have broken a wrapper or a cover and so changed the cell.
  Blocker* piece = CanMoveBlocker;
  // A moving obstacle over several cells is hit as a piece only where it can leave the board.
  if (!piece || piece->Id() != id || (piece->IsMovableMultiTiledBlk() && !CheckIsRecycleTiled())) {
    // From the back, so the highest layer wins if two blockers share the id.
    auto at =
        std::find_if(BlockerList.rbegin(), BlockerList.rend(), [&](Blocker* b) { return b->Id() == id; });
    if (at == BlockerList.rend() || !(*at)->CanReceiveGameplayDamage()) return;
    Blocker* blocker = *at;
    // A false from Destroy means that it has to be taken off the list here. No fall is triggered
    // by that.
    if (!blocker->Destroy(this)) RemoveBlocker(blocker, false);
    if (CanMoveBlocker && !CanMoveBlocker->MarkMatch()) CanMoveBlocker->DisableSameColorCrushAnim();
    return;
  }
  if (!piece->CanReceiveGameplayDamage()) return;
  if (isMatch) {
    if (piece->SurvivesMatch()) return;
    EffectType effect = piece->MatchEffectType();
    // Plain matches and same-colour effects are left out because TriggerAroundDestroyBlocker
    // already colours the chameleons for those.
    if (!piece->IsSticky() && effect != EffectType::BaseCrush && effect != EffectType::SameColor &&
        effect != EffectType::SuperSameColor) {
      SpreadColor(*piece);
    }
    // With a special piece waiting to be born, the old one stays until UpdateToSpecial takes it
    // away. A wrapped one takes its hit in DestroyTopAndMiddleBlockers.
    if (m_specialBlockerIdx >= 1 || piece->IsSticky()) return;
  }
  piece->Destroy(this);
}

// Chameleons beside a crushed piece take its colour.
void Tiled::SpreadColor(Blocker& piece) {
  auto hasChameleon = [](const Tiled* cell) {
    return cell && cell->CanMoveBlocker && IsChameleon(cell->CanMoveBlocker->Id());
  };
  bool vertical = IsVLineBlocker(piece.Id());
  // A chameleon at either side along the line's own axis makes this false. ChangeChameleonColor
  // then accepts base colours only, where a line without such a neighbour may pass on any.
  bool fromLine = IsLineBlocker(piece.Id()) && !hasChameleon(Neighbor(vertical ? D::Up : D::Left)) &&
                  !hasChameleon(Neighbor(vertical ? D::Down : D::Right));
  ForEachOpenNeighbor([&](Tiled& neighbor, D way) {
    if (Reaches(piece.ChangeColorState, way)) {
      neighbor.ChangeChameleonColor(piece.Color(), piece.MatchEffectType(), fromLine);
    }
  });
  // The restriction holds for one spread.
  piece.ChangeColorState = EnChangeColorState::Normal;
}

bool Tiled::ChangeChameleonColor(int color, EffectType effect, bool fromLine) {
  Blocker* piece = CanMoveBlocker;
  // A chameleon that can't be switched, under a lock for instance, keeps its colour.
  if (!piece || !IsChameleon(piece->Id()) || !CanSwitch() || (!fromLine && !IsBaseColor(color))) return false;
  // Already marked by this same effect: it goes with the colour it has.
  if (piece->MarkMatch() && piece->MatchEffectType() == effect) return false;
  if (piece->IsMarkLocked || piece->IsDestroy() || piece->Falling) return false;
  return piece->ChangeColor(color);
}

// True when a cover or a wrapper took the hit in place of the piece. The neighbours are reached
// from here as well, but only with checkTop false.
bool Tiled::DestroyTopAndMiddleBlockers(int id, bool checkTop) {
  Blocker* piece = CanMoveBlocker;
  if (!piece || piece->Id() != id || piece->PassiveMatch()) return false;
  Blocker* top = TopBlocker();
  // Only a bare piece passes its hit on; under a cover or in a wrapper the hit ends in this cell.
  if (!checkTop && !top && !piece->IsSticky() && !HasTrait(id, KindTrait::HitsNoNeighbors)) {
    EffectType effect = piece->MatchEffectType();
    ForEachOpenNeighbor([&](Tiled& neighbor, D) { neighbor.TriggerAroundDestroyBlocker(piece, effect); });
  }
  if (top) {
    // The cover takes the hit in its place; the piece may match again a little later.
    top->DecrHP();
    if (!top->Destroy(this)) RemoveBlocker(top, false);
    // A piece at 0 is lifted to 1, one at 2 keeps its 2.
    piece->CurHP = std::max(piece->CurHP, 1);  // it was hit before the cover came
    piece->SetMarkMatch(false);
    piece->DisableSameColorCrushAnim();
    IsChanged = true;
    piece->DelayCheck(0.2f);
    return true;
  }
  if (piece->IsSticky()) {
    piece->Destroy(this);
    // Sets the flag and returns true in one go.
    return IsChanged = true;
  }
  return false;
}

void Tiled::TriggerAroundDestroyBlocker(Blocker* trigger, EffectType effect) {
  if (!trigger) {
    core::DebugView::Assert("TriggerAroundDestroyBlocker error triggerBlocker is null");
    return;
  }
  // Keeps one match from counting twice. An obstacle with 3 HP beside two crushed pieces drops to
  // 2 at the first call, which notes the cell; the second call ends here.
  if (m_map.FindDestroyedTiled(*this)) return;
  Blocker* first = MatchBlocker();
  // A cover on top that neighbours can't hurt shields everything below it.
  if (first && (first->Layer() == BlockLayer::Top || first->Layer() == BlockLayer::TopTop) &&
      !first->PassiveMatch()) {
    return;
  }
  const bool sameColor = IsSameColorBaseDestroy(effect);
  const bool plain = effect == EffectType::BaseCrush || sameColor;
  // Taking the colour is all that happens to the chameleon; it isn't hit as well.
  if (plain && ChangeChameleonColor(trigger->Color(), EffectType::BaseCrush, false)) return;

  // Matters only for effects that aren't plain: these reach just what reacts to a near match, and
  // nothing under a TopTop cover.
  const bool near = !TopTopBlocker() && (!IsChameleon(trigger->Id()) || IsBaseColor(trigger->Color()));
  Blocker* chosen = nullptr;
  for (Blocker* blocker : BlockerList) {
    int id = blocker->Id();
    bool touched =
        plain || (near && blocker->NearMatch() && !blocker->IsTriggerEffect() && !blocker->IsSwitching());
    bool inTheWay = blocker->Layer() == BlockLayer::Middle || blocker->Layer() == BlockLayer::Top ||
                    HasTrait(id, KindTrait::LetsEffectsThrough);
    if (blocker->Falling || !touched || !inTheWay || !blocker->CanReceiveGameplayDamage() ||
        !blocker->PassiveMatch() || !(blocker->Occupy() || blocker->IsMultiTiledCom())) {
      continue;
    }
    // The highest layer takes the hit alone; among equals the first in the list stays chosen.
    if (!chosen || blocker->Layer() > chosen->Layer()) chosen = blocker;
  }
  if (chosen) {
    chosen->SetMatchEffectType(EffectType::None);
    // Such a blocker does its own counting: neither its HP nor the list of hit cells is touched
    // here.
    if (chosen->HasSpecialTriggerAroundDestroy()) {
      return chosen->SpecialTriggerAroundDestroy(sameColor, trigger->MatchGuid, trigger->Color());
    }
    // A refusal ends the call, so the piece beneath isn't hit in its stead.
    if (!chosen->CheckCanAddDestroy(trigger->MatchGuid)) return;
    // Asked before the hit, which may be the end of the obstacle.
    bool isPart = chosen->IsMultiTiledCom();
    chosen->DecrHP();
    if (!chosen->Destroy(this)) RemoveBlocker(chosen, false);
    // Same-colour effects and parts of larger obstacles aren't noted, so this cell stays open to
    // further hits; for the parts, CheckCanAddDestroy decides by the match.
    if (!sameColor && !isPart) m_map.AddDestroyedTiled(*this);
    if (CanMoveBlocker) CanMoveBlocker->DisableSameColorCrushAnim();
    return;
  }
  Blocker* piece = CanMoveBlocker;
  // Reached only when no blocker was chosen, so an obstacle always shields the piece.
  if (!piece || !piece->CanReceiveGameplayDamage() || (!plain && !piece->NearMatch())) return;
  if (!piece->PassiveMatch() || piece->Falling) return;
  piece->SetMatchEffectType(EffectType::None);
  // Noted ahead of the hit, so that anything it sets off finds this cell already counted.
  if (!(piece->CanBeBaseBlockerMultipleTimesDestroy() && sameColor)) m_map.AddDestroyedTiled(*this);
  piece->DecrHP();
  // As a match, so a piece that survives matches or waits for a special birth is spared; without
  // destroyMiddle, so the hit isn't passed on to the next neighbours.
  DestroyBlocker(piece->Id(), true, false);
}

void Tiled::DestroyAllBlockers(EffectType effect, bool withoutBottom) {
  auto crush = [&](Blocker* blocker) {
    if (!blocker || !blocker->CanReceiveGameplayDamage()) return;
    blocker->SetMatchEffectType(effect);
    // No HP are counted down here, unlike in a hit from beside.
    if (!blocker->OnRealDestroy(this)) RemoveBlocker(blocker, false);
  };
  // Whatever becomes of this cover, the layers under it and the piece are spared.
  if (Blocker* cover = TopTopBlocker()) {
    if (HasTrait(cover->Id(), KindTrait::LetsEffectsThrough) && !cover->IsMultiTiledCom()) crush(cover);
    return;
  }
  Blocker* top = TopBlocker();
  Blocker* middle = MiddleBlocker();
  if (middle && IsBoxingGlove(middle->Id())) return;
  // Decided before the obstacle in the middle is crushed, since it may be gone by the time the
  // floor's turn comes.
  const bool isFloorSpared = withoutBottom || KeepsFloor(middle);
  if (top && !HasTrait(top->Id(), KindTrait::StaysWhenCleared)) crush(top);
  if (middle && !HasTrait(middle->Id(), KindTrait::StaysWhenCleared)) crush(middle);
  if (!isFloorSpared) crush(BottomBlocker());

  Blocker* piece = CanMoveBlocker;
  if (!piece || HasTrait(piece->Id(), KindTrait::LeavesByExit) || piece->IsMovableMultiTiledBlk()) return;
  // Special pieces go off instead of being crushed, and only if they haven't been triggered yet.
  if (piece->IsNoColor()) {
    if (piece->CurHP > 0 && piece->IsNotTriggerMatched()) piece->OnTriggerEffect();
    return;
  }
  // From here on CanMatchCrush refuses the piece, so no match can claim it too.
  piece->SetMarkMatch(true);
  crush(piece);
}

void Tiled::CheckDestroyBlockers() {
  Blocker* middle = MiddleBlocker();
  if (!middle || !middle->IsCatcher()) return;
  Blocker* piece = CanMoveBlocker;
  // A spent catcher leaves a special piece alone; a coloured one is still taken.
  if (piece && piece->IsNoColor() && middle->IsGone()) return;  // what it has conjured meanwhile
  if (piece) piece->ImediateDestroyWithoutTriggerFalling(true, true, true);
  // The catcher pays with one hit even if the cell holds no piece.
  middle->DecrHP();
  middle->Destroy(this);
}

bool Tiled::CanMatchCrush() const {
  const Blocker* piece = CanMoveBlocker;
  if (!piece || piece->Falling || piece->CrushState || piece->MarkMatch() || piece->Color() < 1 ||
      piece->IsNoColor() || !piece->ActiveMatch()) {
    return false;
  }
  if (BlockerList.empty()) return true;
  const Blocker* top = TopBlocker();
  // A cover that is itself marked blocks the match as well, not just one that hides the piece.
  return !TopTopBlocker() && (!top || (!top->MarkMatch() && top->SubType() != BlockSubType::HideMiddle));
}

// Looser than CanMatchCrush: a piece that falls, is being crushed or is already marked still
// counts as this colour.
bool Tiled::GetIsMatchAround(int color) const {
  const Blocker* piece = CanMoveBlocker;
  if (!piece || piece->Color() != color || !piece->ActiveMatch()) return false;
  if (BlockerList.empty()) return true;
  const Blocker* top = TopBlocker();
  return !TopTopBlocker() && (!top || top->SubType() != BlockSubType::HideMiddle);
}

// A flood from this cell along straight runs of its colour. What only touches is dropped again; lines of
// three and squares stay.
std::vector<Blocker*>& Tiled::FindMatchesAround(std::vector<Blocker*>& found) {
  if (!CanMatchCrush()) return found;
  // Entered before the flood goes on, because FindMoreMatches turns back at pieces it finds in
  // here.
  found.push_back(CanMoveBlocker);
  int color = CanMoveBlocker->Color();
  for (D way : {D::Left, D::Right, D::Up, D::Down}) FindMoreMatches(way, color, found);
  // Last, since the filter looks at which neighbours have stayed in the list. The neighbours
  // reached in the flood have been through their own filter by then.
  FilterInvalidNeighbors(found);
  return found;
}

void Tiled::FindMoreMatches(Direction d, int color, std::vector<Blocker*>& found) {
  for (Tiled* cell = Neighbor(d); cell && cell->CanMatchCrush(); cell = cell->Neighbor(d)) {
    Blocker* piece = cell->CanMoveBlocker;
    // Another colour, a same-colour piece or one already found ends the run in this direction.
    if (piece->Color() != color || IsSameColor(piece->Id()) || Contains(found, piece)) return;
    cell->FindMatchesAround(found);
  }
}

void Tiled::FilterInvalidNeighbors(std::vector<Blocker*>& found) {
  int color = CanMoveBlocker->Color();
  const Blocker* beside[4];
  int count = 0;
  for (D way : {D::Left, D::Right, D::Up, D::Down}) {
    const Tiled* cell = Neighbor(way);
    if (!cell || !cell->CanMatchCrush() || cell->CanMoveBlocker->Color() != color) continue;
    beside[count++] = cell->CanMoveBlocker;
    const Tiled* further = cell->Neighbor(way);
    // Two more in one direction: this cell is the end of a line of three and stays.
    if (further && further->CanMatchCrush() && further->CanMoveBlocker->Color() == color) return;
  }
  // Three of four sides always include two opposite ones, so the cell is in the middle of a line.
  if (count > 2) return;
  // Two neighbours are either opposite, a line, or form a corner, which stays only if both did. In
  // a square each end has a second neighbour and is kept. In a bare corner of three pieces each
  // end has just one, is erased first, and the corner follows.
  if (count == 2 && Contains(found, beside[0]) && Contains(found, beside[1])) return;
  std::erase(found, CanMoveBlocker);
}

void Tiled::DelayCheckCanMove(float delay) {
  // Pieces without a colour are passed over; CanMatchCrush would refuse them anyway.
  if (CanMoveBlocker && !CanMoveBlocker->IsNoColor() && CanMoveBlocker->Color() > 0)
    CanMoveBlocker->DelayCheck(delay);
}

}  // namespace board
