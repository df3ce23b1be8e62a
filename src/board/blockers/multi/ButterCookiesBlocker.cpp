/*
 * Keeps a tin whose hit points are its cookies plus one for the lid. A hit on a part lowers the
 * hit points first, then DestroyCom hands out whatever cookies are due by the new count. The guid
 * of the hit that took the lid off is kept, so that its other cells can't take cookies too.
 */
#include "board/blockers/multi/ButterCookiesBlocker.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundCookie = 210, kSoundLastCookie = 433, kSoundDoor = 590;
constexpr int kCookiesOfLargest = 6;

}  // namespace

void ButterCookiesBlocker::Reborn(int id, int parent) {
  FilledBoxBlocker::Reborn(id, parent);
  m_hasDoor = true;
  m_openedBy = m_taken = 0;
}

void ButterCookiesBlocker::OnCreated(const config::LevelBlockData* saved) {
  FilledBoxBlocker::OnCreated(saved);
  // With 4 cookies the full tin has 5 hit points. At 5 the lid is on and nothing is taken; at 3 it
  // is off and 4 - 3 = 1 cookie is gone.
  m_hasDoor = CurHP > CookieCount();
  m_taken = m_hasDoor ? 0 : CookieCount() - CurHP;
  ShowAnew();
}

void ButterCookiesBlocker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  AddCom<ButterCookiesComBlocker>(tiled);
}

// A tin of 4 starts at 6 - 4 = 2 and uses the places 2 to 5.
int ButterCookiesBlocker::FirstCookie() const { return kCookiesOfLargest - CookieCount(); }

void ButterCookiesBlocker::OnShown() {
  FilledBoxBlocker::OnShown();
  ShowThings(FirstCookie() + m_taken, CookieCount() - m_taken);
  Mono()->ShowPart("Door", m_hasDoor);
}

bool ButterCookiesBlocker::TakesHitOf(int guid) {
  if (guid == m_openedBy) return false;
  // Noted while the lid is on, and not changed afterwards: a later match passes here once for each
  // cell it touches.
  if (m_hasDoor) m_openedBy = guid;
  return true;
}

void ButterCookiesBlocker::OpenDoor() {
  m_hasDoor = false;
  ShowEffect("ButterCookiesBlockDoorDestroy");
  Level().Stage().PlayLimitSound(kSoundDoor);
  if (Mono()) Mono()->ShowPart("Door", false);
}

Blocker* ButterCookiesBlocker::DestroyCom(MultiTiledComBlocker& part) {
  PlayCommonAnimation(m_taken % 2 ? "ele_anim_buttercookies_2" : "ele_anim_buttercookies_1");
  if (m_hasDoor) OpenDoor();
  // Catches up with CurHP, so one call can give none or several. With 4 cookies, the hit that
  // leaves 4 points takes just the lid, and a drop from 4 to 2 takes two cookies.
  for (; m_taken < CookieCount() - CurHP; ++m_taken) {
    const int cookie = FirstCookie() + m_taken;
    Level().Map().CheckCollect(*this, ThingPosition(cookie));
    TakeOut(cookie, "ButterCookiesBlockDestroy");
    Level().Stage().PlayLimitSound(CurHP < 1 ? kSoundLastCookie : kSoundCookie);
  }
  return EndOrTakeMore(part, CurHP < 1);
}

// --- its parts ---

bool ButterCookiesComBlocker::CheckCanAddDestroy(int guid) {
  auto* tin = static_cast<ButterCookiesBlocker*>(Owner());
  return tin && tin->TakesHitOf(guid);
}

void ButterCookiesComBlocker::SpecialTriggerAroundDestroy(bool isSameColor, int guid, int /*color*/) {
  // A hit of the same colour passes without a look at its guid. Others need a guid from 0 up that
  // the tin accepts, and asking may record it as the opener.
  if (!isSameColor && (guid < 0 || !CheckCanAddDestroy(guid))) return;
  DecrHP();
  Destroy(SelfTiled);
}

}  // namespace board
