#pragma once
// Where the player stands in an event: its manager answers, its page (EventPage.h) and its icon show it.
#include <vector>

#include "activities/ForEvents.h"

namespace activities {

enum class EventStageState { Locked, Running, Completed };

struct EventProgress {
  int cur = 0, total = 0;               // on the way to what comes next
  int seen = -1;                        // that the page has shown last: it counts on from there; -1: cur
  double remainTime = -1;               // seconds; below 0: there is no end to be shown
  int figure = 0;                       // which one holds the next prize, from 1 on; 0: all are broken
  std::vector<EventStageState> stages;  // in their order
  int Left() const { return total - cur; }
  bool IsReached() const { return cur >= total; }
};

}  // namespace activities
