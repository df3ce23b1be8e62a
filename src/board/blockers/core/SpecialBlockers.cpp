/*
 * Plays the looks and sounds of the special pieces from birth to landing, and pays out coins for a
 * converted booster when one is destroyed. SpecialBlocker holds the flow and asks Clips() for the
 * names, so a kind mainly supplies its table. While m_createTimer runs, the birth clip isn't
 * replaced by those for falling and landing. The lollipops add a colour and an activation that
 * goes over into a loop.
 */
#include "board/blockers/core/SpecialBlockers.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kAboveBeams = 1000;  // of its own light

}  // namespace

void SpecialBlocker::OnCreated(const config::LevelBlockData*) {
  if (!Mono()) return;
  Mono()->PlayLoop(Clips().idle);
  // This birth has a shake of its own and doesn't start m_createTimer, so falling clips may play
  // at once.
  if (BornEffectType == BornEffect::samecolor) {
    PlaySameColorCrushShakeAnim(true);
  } else if (BornEffectType != BornEffect::none) {
    PlayBirth();
  }
}

void SpecialBlocker::PlayBirth() {
  PlayAppearSound();
  PlayBornEffect();
  float length = Mono()->Play(Clips().birth);
  Mono()->GoOn();
  // Nothing has to happen at the end: StartFalling and OnPlayDropEndAnimation only ask whether the
  // timer still runs.
  m_createTimer.Start(length, [] {});
}

void SpecialBlocker::PlayAppearSound() { Level().Stage().PlayOneShot(Clips().appearSound); }

bool SpecialBlocker::IsDestroyPlayCrushParticle() const { return Mono() && Mono()->GetNode().IsActive(); }

void SpecialBlocker::StartFalling() {
  Blocker::StartFalling();
  if (Mono() && !m_createTimer) Mono()->Play(Clips().fall);
}

void SpecialBlocker::OnPlayDropEndAnimation(Direction) {
  if (m_createTimer) return;
  Mono()->Play(Clips().land);
  Mono()->GoOn();
}

Blocker* SpecialBlocker::DestroyStage(Tiled* tiled) {
  // The coins start from the cell's position, so they are sent before RealDestroy.
  if (int coins = Level().GetBoosterConvertCoins(Id()); coins > 0 && SelfTiled) {
    Level().Map().CollectConvertCoins(*this, coins, SelfTiled->Position());
  }
  return RealDestroy(tiled);
}

const SpecialClips& LineBlocker::Clips() const {
  static constexpr SpecialClips horizontal{"H_Creation", "H_Idle", "H_Fall_Loop", "H_Fall_End", 71};
  static constexpr SpecialClips vertical{"V_Creation", "V_Idle", "V_Fall_Loop", "V_Fall_End", 71};
  return IsHLineBlocker(Id()) ? horizontal : vertical;
}

const SpecialClips& AreaBlocker::Clips() const {
  static constexpr SpecialClips clips{"ele_anim_areablock_creat", "ele_anim_area_idle",
                                      "ele_anim_areablock_startfall", "ele_anim_areablock_endfall", 70};
  return clips;
}

void SquareBlocker::OnCreated(const config::LevelBlockData* saved) {
  SpecialBlocker::OnCreated(saved);
  // Only a piece made without level data reports itself, and only while the target is open. It
  // must already have its cell.
  if (!saved && !Level().IsTargetCompleted) Level().OnKiteArrived(*SelfTiled);
}

int SquareBlocker::IconNow() {
  constexpr int kSuperIcon = 913019;
  return Level().SuperCardBuff.SuperPropeller ? kSuperIcon
                                              : int(GetBlockData(BlockerID::squareid)->data.IconId);
}

void SquareBlocker::OnShown() {
  SpecialBlocker::OnShown();
  Mono()->ShowIcon(IconNow());
}

const SpecialClips& SquareBlocker::Clips() const {
  static constexpr SpecialClips clips{"ele_anim_squareblock_creat", "ele_anim_squareblock_idle",
                                      "ele_anim_squareblock_startfall", "ele_anim_squareblock_endfall", 72};
  return clips;
}

const SpecialClips& SameColorBlocker::Clips() const {
  static constexpr SpecialClips clips{"Creation", "Idle", "", "Fall_End", 73};
  return clips;
}

void SameColorBlocker::Reborn(int id, int parent) {
  SpecialBlocker::Reborn(id, parent);
  // Otherwise Color() would still name what the piece cleared before it was reborn.
  m_color = 0;
}

void SameColorBlocker::Activate(std::string_view clip) {
  if (!Mono()) return;
  ChangeSortLayer("Effect");
  Mono()->ChangeSortLayerOrder(kAboveBeams);
  // Play returns the length of the clip, so the loop follows right after it. The view may be gone
  // by then, hence the second check.
  m_activationTimer.Start(Mono()->Play(clip), [this] {
    if (Mono()) Mono()->Play("Activation_Loop");
  });
}

void SameColorBlocker::PlayCrushAnimation(EffectIdx idx) {
  if (idx == EffectIdx::ready) Activate("Activation");
  if (idx == EffectIdx::close && Mono()) Mono()->Play("Activation_Close");
}

void SuperSameColorBlocker::PlayCrushAnimation(EffectIdx idx) {
  // The base class does nothing for ready1; the other values are left to it.
  if (idx == EffectIdx::ready1) {
    Activate("Activation_Again");
  } else {
    SameColorBlocker::PlayCrushAnimation(idx);
  }
}

}  // namespace board
