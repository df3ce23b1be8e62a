/*
 * Asks each registered show in turn until one takes over; if none does, play goes on at once.
 */
#include "level/BeforePlay.h"

#include <algorithm>

#include "core/Registration.h"

namespace level {

void ShowBeforePlay(const std::function<void()>& then) {
  // Filled at the first call and then kept.
  static const BeforePlayList all = [] {
    BeforePlayList list;
    core::Registration<BeforePlayList>::FillAll(list);
    return list;
  }();
  if (std::ranges::none_of(all, [&](auto show) { return show(then); })) then();
}

}  // namespace level
