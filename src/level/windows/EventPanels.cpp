/*
 * Lets features register functions for panels, stakes, streaks and the start of a level, so that
 * callers needn't know the features. Lookups ask them in the order in which they were added, and
 * the first one with an answer wins.
 */
#include "level/windows/EventPanels.h"

#include <algorithm>

namespace level {

const EventPanelList& EventPanelList::All() {
  // Filled once, at the first call, and constant from then on; whatever registers must have done
  // so before that.
  static const EventPanelList all = [] {
    EventPanelList list;
    core::Registration<EventPanelList>::FillAll(list);
    return list;
  }();
  return all;
}

EventPanelList::EventPanelList() = default;
EventPanelList::~EventPanelList() = default;

void EventPanelList::Add(EventPanelKind kind, Open open) { m_panels.push_back({kind, open}); }
void EventPanelList::AddStake(SaveDialogTypeEnum type, Stake stake) { m_stakes.push_back({type, stake}); }
void EventPanelList::AddStreak(WinStreak (*streak)()) { m_streaks.push_back(streak); }
void EventPanelList::AddBeforeLevel(bool (*intercept)()) { m_beforeLevel.push_back(intercept); }

EventPanelPtr EventPanelList::Attach(EventPanelKind kind, PopPositionType position,
                                     engine::Node& place) const {
  for (const auto& [ofKind, open] : m_panels) {
    if (ofKind != kind) continue;
    // A function may decline by returning null; the next one of the same kind is then asked.
    if (EventPanelPtr panel = open(position, place)) return panel;
  }
  return nullptr;
}

std::optional<LevelStake> EventPanelList::AtStake(SaveDialogTypeEnum type) const {
  for (const auto& [ofType, stake] : m_stakes) {
    if (ofType != type) continue;
    // Here too an empty answer passes the question on to the next of this type.
    if (auto atStake = stake()) return atStake;
  }
  return {};
}

WinStreak EventPanelList::Streak() const {
  for (auto streak : m_streaks) {
    if (const WinStreak now = streak(); now != WinStreak::None) return now;
  }
  return WinStreak::None;
}

bool EventPanelList::InterceptMenuPlay() const {
  // Stops at the first that returns true, so later ones aren't called at all. With none
  // registered, play goes ahead.
  return std::ranges::any_of(m_beforeLevel, [](auto intercept) { return intercept(); });
}

}  // namespace level
