/*
 * Finds what one strike hits on a cell, searching its layers from the top down, and takes a hit
 * point from the pieces it finds. The list holds those pieces, and is empty if a layer shields the
 * cell without taking the hit itself.
 */
#include "events/ultimate/UltimateStrike.h"

#include "board/blockers/core/KindTraits.h"
#include "board/cells/Tiled.h"

namespace events {
namespace {

using board::Blocker;

bool CanTakeHit(const Blocker* blocker) {
  return blocker && blocker->CurHP > 0 && blocker->CanReceiveGameplayDamage();
}

bool IsFree(const Blocker& piece) {
  return !piece.IsGone() && CanTakeHit(&piece) && !piece.Falling && !piece.CrushState && !piece.MarkMatch() &&
         !piece.IsSwitching();
}

bool ShrugsOff(int id) {
  return HasTrait(id, board::KindTrait::LeavesByExit) || HasTrait(id, board::KindTrait::OnlyBoosters);
}

}  // namespace

// From above: the first that can be hit takes it. Only a plain piece lets it through, to the floor.
std::vector<Blocker*> OnCheckMatchBlockers(board::Tiled& tiled) {
  std::vector<Blocker*> hit;
  const auto take = [&](Blocker* blocker, board::EffectType type) {
    blocker->DecrHP();
    blocker->SetMatchEffectType(type);
    hit.push_back(blocker);
  };
  constexpr auto kStrike = board::EffectType::SquareCrush;
  if (Blocker* cover = tiled.TopTopBlocker()) {
    if (HasTrait(cover->Id(), board::KindTrait::LetsEffectsThrough) && CanTakeHit(cover))
      take(cover, kStrike);
    // The cover ends the strike even if it took nothing.
    return hit;
  }
  if (Blocker* top = tiled.TopBlocker()) {
    if (CanTakeHit(top)) take(top, kStrike);
    return hit;
  }
  if (Blocker* middle = tiled.MiddleBlocker()) {
    const int id = middle->Id();
    const bool isShut =
        HasTrait(id, board::KindTrait::Closed) && HasTrait(id, board::KindTrait::NeverSelected);
    if (CanTakeHit(middle) && !isShut && (middle->CanMatch() || board::IsCandyJar(id))) take(middle, kStrike);
    return hit;
  }
  Blocker* piece = tiled.CanMoveBlocker;
  if (piece && IsFree(*piece)) {
    // Such a piece stops the strike unharmed, and shields the floor too. One that isn't free, say
    // a falling one, is passed by, and the floor below it can still be hit.
    if (ShrugsOff(piece->Id())) return hit;
    take(piece, board::EffectType::None);
    if (!piece->IsBaseBlocker()) return hit;
  }
  if (CanTakeHit(tiled.BottomBlocker())) take(tiled.BottomBlocker(), kStrike);
  return hit;
}

}  // namespace events
