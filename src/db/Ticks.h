#pragma once
#include "core/time/DateTime.h"

namespace db {

// The date of a moment as rows keep it. 0 is never, and so is what lies in no calendar, as in a damaged row.
inline core::DateTime DateOf(int64_t ticks, core::DateTimeKind kind = core::DateTimeKind::Unspecified) {
  constexpr int64_t kYear10000 = 3'155'378'976'000'000'000;
  return ticks > 0 && ticks < kYear10000 ? core::DateTime::FromTicks(ticks, kind) : core::DateTime();
}

}  // namespace db
