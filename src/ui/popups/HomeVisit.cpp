#include "ui/popups/HomeVisit.h"

#include <algorithm>

#include "ui/popups/BetweenLevels.h"

namespace ui {

static int NumberOfEvent(const AutoPopConfig& pop) { return pop.Id / 100; }
static int RoomFor(bool isNew) { return isNew ? BetweenLevels::New : 1; }

bool HomeVisit::PutsOff(const AutoPopConfig& next) const {
  constexpr int kMost = 2;
  constexpr int kGreetings[] = {Results, News, Events, Offers, Questions};
  if (next.Scene != UIPopSceneEnum::Main || next.IsClickPoped || !next.MayWait) return false;
  if (std::ranges::count(kGreetings, next.Group) == 0) return false;
  const bool isNew = next.Group == News;
  if (isNew && BetweenLevels::IsNews(NumberOfEvent(next))) return false;
  return m_isOver || m_windows >= kMost || !BetweenLevels::HasRoomFor(RoomFor(isNew)) ||
         (next.Group <= Events && m_hasOffered);
}

// Who has just seen how an event ended is offered nothing: neither its next round nor a bargain.
void HomeVisit::OnOpened(const AutoPopConfig& pop) {
  if (pop.Scene != UIPopSceneEnum::Main) return;
  const bool isWindow = pop.Group >= Questions && pop.Group <= Gifts, isNew = pop.Group == News;
  const bool goesOn = isNew && BetweenLevels::IsNews(NumberOfEvent(pop));
  if (isWindow && !goesOn) ++m_windows, BetweenLevels::OnShown(BetweenLevels::AtHome, RoomFor(isNew));
  if (isNew) BetweenLevels::OnNews(NumberOfEvent(pop));
  m_hasOffered |= isWindow && (pop.Group <= Offers || pop.Group == Results);
  m_isOver |= pop.IsClickPoped || isNew;
}

}  // namespace ui
