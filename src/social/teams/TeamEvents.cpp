/*
 * Gathers what events of teams have registered, once, at the first call of All, and sorts it.
 * WarningText and OpenBanner rely on that order: the first entry that is due or open is also the
 * lowest.
 */
#include "social/teams/TeamEvents.h"

#include <algorithm>

namespace social {

const TeamEvents& TeamEvents::All() {
  static const TeamEvents all = [] {
    TeamEvents events;
    core::Registration<TeamEvents>::FillAll(events);
    std::ranges::sort(events.Warnings, {}, &Warning::textId);
    std::ranges::sort(events.Banners, {}, &Banner::place);
    return events;
  }();
  return all;
}

int TeamEvents::WarningText() const {
  const auto due = std::ranges::find_if(Warnings, [](const Warning& warning) { return warning.IsDue(); });
  return due == Warnings.end() ? 0 : due->textId;
}

const TeamEvents::Banner* TeamEvents::OpenBanner() const {
  const auto open = std::ranges::find_if(Banners, [](const Banner& banner) { return banner.IsOpen(); });
  return open == Banners.end() ? nullptr : &*open;
}

}  // namespace social
