#include "ui/popups/HomeVisit.h"

#include <algorithm>

#include "ui/popups/BetweenLevels.h"

namespace ui {

static int RoomFor(int newEvent) { return newEvent != 0 ? BetweenLevels::New : 1; }

bool HomeVisit::PutsOff(const AutoPopConfig& next) const {
  constexpr int kMost = 2;
  constexpr int kGreetings[] = {Results, News, Events, Offers, Questions};
  if (next.Scene != UIPopSceneEnum::Main || next.IsClickPoped || !next.MayWait) return false;
  if (std::ranges::count(kGreetings, next.Group) == 0) return false;
  const int newEvent = NewEventOf(next);
  if (BetweenLevels::IsNews(newEvent)) return false;
  return m_isOver || m_windows >= kMost || !BetweenLevels::HasRoomFor(RoomFor(newEvent)) ||
         (next.Group <= Events && m_hasOffered);
}

// Who has just seen how an event ended is offered nothing: neither its next round nor a bargain.
void HomeVisit::OnOpened(const AutoPopConfig& pop) {
  if (pop.Scene != UIPopSceneEnum::Main) return;
  const bool isWindow = pop.Group >= Questions && pop.Group <= Gifts;
  const int newEvent = NewEventOf(pop);
  if (isWindow && !BetweenLevels::IsNews(newEvent))
    ++m_windows, BetweenLevels::OnShown(BetweenLevels::AtHome, RoomFor(newEvent));
  if (newEvent != 0) BetweenLevels::OnNews(newEvent);
  m_hasOffered |= isWindow && (pop.Group <= Offers || pop.Group == Results);
  m_isOver |= pop.IsClickPoped || pop.Group == News;
}

}  // namespace ui
