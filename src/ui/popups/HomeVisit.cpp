/*
 * Decides whether a pop-up of the main scene must wait, from what OnOpened has noted about those
 * already shown. The budget shared with BetweenLevels is asked in PutsOff and charged in OnOpened,
 * both times through RoomFor.
 */
#include "ui/popups/HomeVisit.h"

#include <algorithm>

#include "ui/popups/BetweenLevels.h"

namespace ui {

static int RoomFor(const AutoPopConfig& pop) {
  return HomeVisit::NewEventOf(pop) != 0 ? BetweenLevels::New : 1;
}

bool HomeVisit::PutsOff(const AutoPopConfig& next) const {
  constexpr int kMost = 2;
  constexpr int kGreetings[] = {Results, News, Events, Offers, Questions};
  if (next.Scene != UIPopSceneEnum::Main || next.IsClickPoped || !next.MayWait) return false;
  if (std::ranges::count(kGreetings, next.Group) == 0) return false;
  // Events, offers and questions wait once m_hasOffered is set; results and news don't. An event
  // itself doesn't set it.
  return m_isOver || m_windows >= kMost || !BetweenLevels::HasRoomFor(RoomFor(next)) ||
         (next.Group <= Events && m_hasOffered) || (next.Group == Offers && m_isAtRest);
}

// Who has just seen how an event ended is offered nothing: neither its next round nor a bargain.
void HomeVisit::OnOpened(const AutoPopConfig& pop) {
  if (pop.Scene != UIPopSceneEnum::Main) return;
  const bool isWindow = pop.Group >= Questions && pop.Group <= Gifts;
  // Gifts count here as windows although PutsOff never holds them back.
  if (isWindow) ++m_windows, BetweenLevels::OnShown(BetweenLevels::AtHome, RoomFor(pop));
  m_hasOffered |= isWindow && (pop.Group <= Offers || pop.Group == Results);
  m_isOver |= pop.IsClickPoped || pop.Group == News;
}

}  // namespace ui
