#pragma once
// The small sign at a tab, made of all that waits on its page.
#include "home/HomePages.h"

namespace home {

struct TabSign {
  enum class Kind { None, Red, Green };
  Kind kind = Kind::None;
  int count = 0;  // 0: an exclamation mark instead
  bool isHighlighted = false;
  double clock = 0;  // seconds that something there still lasts
  bool operator==(const TabSign&) const = default;
};

TabSign SignOf(EnTabTag tag);

}  // namespace home
