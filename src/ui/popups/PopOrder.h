#pragma once
// The places of pop-ups within their group: by their priority, and of those with the same one, what ends soon comes
// first.
//
//   AutoPopConfig page = ...;
//   PutByEnd(page, RemainTime());  // or PutFirst(page)
#include <algorithm>

#include "ui/popups/AutoPopController.h"

namespace ui {

inline constexpr int kMinutesOfADay = 24 * 60;

inline int OrderOfPriority(int priority) { return AutoPopConfig::FREE_POP_GROUP - priority * kMinutesOfADay; }

inline void PutByEnd(AutoPopConfig& pop, double secondsLeft) {
  pop.GroupInternalOrder -= kMinutesOfADay - int(std::clamp<double>(secondsLeft / 60, 1, kMinutesOfADay));
}

// Before all others of its priority.
inline void PutFirst(AutoPopConfig& pop) { pop.GroupInternalOrder -= kMinutesOfADay; }

}  // namespace ui
