#include "ui/popups/HomeVisit.h"

#include <algorithm>

#include "ui/popups/PrizesBeside.h"

namespace ui {

bool HomeVisit::PutsOff(const AutoPopConfig& next) const {
  constexpr int kMost = 2;
  constexpr int kGreetings[] = {Results, News, Events, Offers, Questions};
  if (next.Scene != UIPopSceneEnum::Main || next.IsClickPoped || !next.MayWait) return false;
  if (std::ranges::count(kGreetings, next.Group) == 0) return false;
  return m_isOver || m_windows + PrizesBeside::Pages() >= kMost || (next.Group <= Offers && m_hasOffered);
}

void HomeVisit::OnOpened(const AutoPopConfig& pop) {
  if (pop.Scene != UIPopSceneEnum::Main) return;
  const bool isWindow = pop.Group >= Questions && pop.Group <= Gifts;
  m_windows += isWindow;
  m_hasOffered |= isWindow && pop.Group <= Offers;
  m_isOver |= pop.IsClickPoped || pop.Group == News;
}

}  // namespace ui
