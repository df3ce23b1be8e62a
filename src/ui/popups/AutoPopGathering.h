#pragma once
// While one lives, pop-ups of home only arrive. A frame later they come in the order of their places: so the end of a
// race comes before the page of another event, whichever was told first.

namespace ui {

class AutoPopGathering {
 public:
  AutoPopGathering() { ++s_count; }
  ~AutoPopGathering() { --s_count; }
  AutoPopGathering(const AutoPopGathering&) = delete;
  static bool IsOn() { return s_count > 0; }

 private:
  static inline int s_count = 0;
};

}  // namespace ui
