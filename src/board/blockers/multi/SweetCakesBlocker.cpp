/*
 * Keeps the picture in step with CurHP. The cakes already gone are ten minus CurHP, and m_taken
 * remembers how many of them have been taken out of the picture.
 */
#include "board/blockers/multi/SweetCakesBlocker.h"

#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr int kSoundLastCake = 10005, kSoundCake = 10006;
constexpr int kCakes = 10;

}  // namespace

void SweetCakesBlocker::OnCreated(const config::LevelBlockData* saved) {
  FilledBoxBlocker::OnCreated(saved);
  m_taken = kCakes - CurHP;
}

void SweetCakesBlocker::OnShown() {
  FilledBoxBlocker::OnShown();
  ShowThings(kCakes - CurHP, CurHP);
}

Blocker* SweetCakesBlocker::DestroyCom(MultiTiledComBlocker& part) {
  PlayCommonAnimation("ele_anim_cupboardblock");
  // With m_taken at 2 and CurHP now 7, only cake 2 is taken out and m_taken becomes 3.
  for (; m_taken < kCakes - CurHP; ++m_taken)
    TakeOut(m_taken, CurHP < 1 ? "CupboardBlockDestroy" : "CupDestroy");
  Level().Stage().PlayLimitSound(CurHP < 1 ? kSoundLastCake : kSoundCake);
  return EndOrTakeMore(part, CurHP < 1);
}

}  // namespace board
